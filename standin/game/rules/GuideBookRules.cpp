// The villagers in the guide book; the collected items are in AchievementRules.cpp.
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "standin/game/Checks.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"

namespace {

GetGFInfosRes GetVillagers(RequestContext& context, const GetGFInfosReq&) {
    GetGFInfosRes res;
    // The reply carries the villagers straight from the player's saved record, so whatever
    // MakeFriendsWithVillagers stored there shows up without further steps.
    res.npcGoodFeelExps = InfoOf(context).npcGoodFeelExps;
    return res;
}

const Rules rules{GetVillagers};

void MakeFriendsWithVillagers(RequestContext& context) {
    constexpr std::pair<int32_t, int32_t> affections[] = {{3, 420}, {4, 160}, {8, 60}};
    for (const auto& [npcId, points] : affections) {
        // Indexing creates the entry if the player doesn't have it yet. The id is stored inside
        // the entry too, so that key 3 holds a record with npcId 3.
        UserGFInfo& villager = context.player.info->npcGoodFeelExps[npcId];
        villager.npcId = npcId;
        villager.gfExp = points;
        villager.haveGotten = true;
    }
}
const StartsWith villagers(Account::Rich, MakeFriendsWithVillagers);

}  // namespace
