#include "standin/game/player/Levels.h"

#include "data/indexes/VtNetGameData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/net/reward.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"
#include "standin/game/trade/Promotions.h"

void GiveExp(RequestContext& context, int64_t exp) {
    UserInfo& info = *context.player.info;
    UserGameData& data = info.gameData.Make();
    data.exp = std::min(data.exp + exp, std::max<int64_t>(data.exp, VtNetGameData::Get().MaxUserExp()));
    while (const Row<DBC_LevelTable> next = DBC_LevelTable::GetData(data.level + 1, false)) {
        if (next->UserExp > data.exp) break;
        data.level = info.profile.Make().level = next->UserLevel;
        AddTo(data.cashFree, next->RewCashValue);
        LevelUpInfo& reached = context.changes.levelUpInfos.emplace_back();
        reached.level = data.level;
        reached.reward.Make().rewardType = Reward::REWARD_TYPE_CASH;
        reached.reward->statusValue = next->RewCashValue;
    }
}

void KeepLevel(UserGameData& data) {
    if (const Row<DBC_LevelTable> level = DBC_LevelTable::GetData(data.level, false))
        data.exp = std::max<int64_t>(data.exp, level->UserExp);
}

// If the player rises several levels at once, the game shows only the report of the last level. So this report gets the
// gems of all levels, and the special offers that follow a level-up.
void CompleteLevelUps(RequestContext& context) {
    int32_t gems = 0;
    for (LevelUpInfo& reached : context.changes.levelUpInfos) {
        gems += reached.reward->statusValue;
        if (&reached == &context.changes.levelUpInfos.back()) {
            reached.reward->statusValue = gems;
            reached.userPopupPromotions = TakeLevelUpPromotions(context);
        }
        reached.exp = context.player.info->gameData->exp;
        reached.userMoney = GetMoney(*context.player.info->gameData);
    }
}
