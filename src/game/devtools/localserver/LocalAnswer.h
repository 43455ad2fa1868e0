// Functions with which the local server's request handlers change a player's record, and tell the client what changed.
#pragma once

#include "game/devtools/localserver/LocalUsers.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"
#include "generated/net/reward.h"
#include "net/VtCmdResult.h"

enum class Ref_StepType : int32_t;

namespace LocalDB {

// Gives the player the rewards of a table's row. Items that don't fit into the bag are mailed. Leaves out the
// affection of villagers, which REQ_GFInfo adds later.
void GiveRewards(VtDBUser& user, const List<Reward>& rewards, ResLevelUpInfo& levelUps);
// Advances the player's quests and achievements after the player has done something `count` times.
void NoteDeed(VtDBUser& user, Res_Base& response, Ref_StepType deed, int32_t itemId = 0, int32_t count = 1);
// Calls NoteDeed for each item that the request has put into the player's bag so far.
void NoteGains(VtDBUser& user, Res_Base& response, Ref_StepType deed);
// Sell from the bag, and count the sale for quests. False if the bag doesn't have enough, or the player wears the item.
bool SellStack(VtDBUser& user, Res_Base& response, int32_t itemId, int32_t count);
bool SellCloth(VtDBUser& user, Res_Base& response, int64_t itemUniqueKey);
// Called at the end of most requests. Updates quest steps that depend on the player's belongings. If the player has
// reached a new level, gives cash and opens new quests and achievements.
void FinishAnswer(VtDBUser& user, Res_Base& response, int32_t levelBefore);

}  // namespace LocalDB

// Loads the player's record, calls `rule` to change the record and fill the reply, and saves the record. If `rule`
// returns an error, nothing is saved. If the reply has a Result field, `rule` returns a value for this field.
template <class RES, class REQ, class Rule>
VtCmdResult AnswerPlayer(const REQ& req, const Rule& rule) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    user->Inventory->ModifiedInfo.Make();
    const int32_t levelBefore = user->LevelInfo->UserLevel;
    RES res;
    if constexpr (requires { res.Result; }) {
        res.Result = rule(*user, res);
        if (res.Result != decltype(res.Result)::Success) {
            static_cast<Res_Base&>(res) = Res_Base();  // don't report quest progress, since it isn't saved
            return VtCmdResult(std::move(res));
        }
    } else if (const Ref_CmdResult refusal = rule(*user, res); refusal != Ref_CmdResult::SUCCESS) {
        return VtCmdResult(refusal);
    }
    LocalDB::FinishAnswer(*user, res, levelBefore);
    if constexpr (requires { res.InventoryModifiedInfo; }) res.InventoryModifiedInfo = user->Inventory->ModifiedInfo;
    if constexpr (requires { res.stackItemInventory->AddItemList; })  // stackItemInventory's type depends on RES
        res.stackItemInventory = user->Inventory->ModifiedInfo;
    VtNetFunction::SaveUserInfo(*user, true);
    if constexpr (requires { res.Profile; })
        if (!res.Profile) res.Profile = user->Profile;
    if constexpr (requires { res.LevelInfo; })
        if (!res.LevelInfo) res.LevelInfo = user->LevelInfo;
    if constexpr (requires { res.Inventory; }) res.Inventory = user->Inventory;
    return VtCmdResult(std::move(res));
}
