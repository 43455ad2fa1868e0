/*
 * Applies the effects that a request has on a player's record and notes the resulting changes in
 * the response. GiveRewards hands out rewards, the Sell functions complete a sale, and NoteDeed
 * passes what happened to the quests and achievements. FinishAnswer belongs at the end, when the
 * other changes have been made, because it evaluates the player's final state.
 */
#include "game/devtools/localserver/LocalAnswer.h"

#include "data/rules/StepProgress.h"
#include "game/devtools/localdb/LocalAchievements.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Ref_StepType.h"

namespace LocalDB {

void GiveRewards(VtDBUser& user, const List<Reward>& rewards, ResLevelUpInfo& levelUps) {
    for (const Reward& reward : rewards) {
        // The kind decides which fields count: items use itemId and itemCnt, and the kinds handled
        // after them use statusValue.
        const auto kind = Ref_RewardType(reward.rewardType);
        if (kind == Ref_RewardType::GOODFEELING) continue;
        if (kind == Ref_RewardType::ITEM)
            AddItemToInventory(user, reward.itemId, reward.itemCnt, false, &levelUps);
        else if (kind == Ref_RewardType::STARJEWEL)
            AddStarJewel(*user.Profile, reward.statusValue);
        else
            GetRewardValue(user, &levelUps, kind, reward.statusValue);
    }
}

void NoteDeed(VtDBUser& user, Res_Base& response, Ref_StepType deed, int32_t itemId, int32_t count) {
    CheckQuest(user, response.ChangeQuestDict, {{deed}}, itemId, count);
    CheckAchievement(user, response.ChangeAchievementDict, {{deed}}, itemId, count);
}

void NoteGains(VtDBUser& user, Res_Base& response, Ref_StepType deed) {
    // Call this while ModifiedInfo still describes the gain. The loops run over a copy, because
    // NoteDeed passes the whole user on to functions that may change it.
    const VtPacketInventoryModifiedInfo changes = *user.Inventory->ModifiedInfo;
    for (const VtDBItem& stack : changes.AddItemList)
        NoteDeed(user, response, deed, stack.Item_ID, stack.ItemStackCount);
    // Notes the increase and not the new total: from 5 to 8 counts as 3. A stack that shrank is
    // not a gain and is skipped.
    for (const auto& [itemId, stack] : changes.UpdateStackList)
        if (stack.NewStack > stack.PrevStack) NoteDeed(user, response, deed, itemId, stack.NewStack - stack.PrevStack);
    for (const VtDBUniqItem& item : changes.AddUniqItemList) NoteDeed(user, response, deed, item.Item_ID);
}

bool SellStack(VtDBUser& user, Res_Base& response, int32_t itemId, int32_t count) {
    // The sale comes first, so a refused sale doesn't count towards a quest or achievement.
    if (!SellStackItem(user, itemId, count)) return false;
    NoteDeed(user, response, Ref_StepType::SELL_ITEM, itemId, count);
    return true;
}

bool SellCloth(VtDBUser& user, Res_Base& response, int64_t itemUniqueKey) {
    const VtDBUniqItem* item = user.Inventory->m_InventoryBuffItemDict.Find(itemUniqueKey);
    // The id is copied before the sale, because the item may be gone from the inventory
    // afterwards. For an unknown key it is 0, and SellUniqItem decides whether the sale fails.
    const int32_t itemId = item ? item->Item_ID : 0;
    if (!SellUniqItem(user, itemUniqueKey)) return false;
    NoteDeed(user, response, Ref_StepType::SELL_ITEM, itemId);
    return true;
}

static std::vector<Ref_StepType> ListKindsOfBelongings() {
    std::vector<Ref_StepType> kinds;
    // Goes through the enumeration's type description, so a new step type is included as soon as
    // LooksAtBelongings accepts it.
    for (const EnumValue& kind : TypeOf<Ref_StepType>().values)
        if (LooksAtBelongings(Ref_StepType(kind.value))) kinds.push_back(Ref_StepType(kind.value));
    return kinds;
}

// The caller must read levelBefore before it makes changes that can raise the level, or the
// comparison below misses the new level.
void FinishAnswer(VtDBUser& user, Res_Base& response, int32_t levelBefore) {
    // Built on the first call and then reused, because the list depends on the enumeration and not
    // on the player.
    static const std::vector<Ref_StepType> kinds = ListKindsOfBelongings();
    // This comes before the checks, so that they see the player's record with its results
    // included.
    VtNetFunction::GetLevelUpResultReward(user, response);
    UpdateUserInfo(user, eVtDBUpdate::DecoPoint, false);
    UpdateCollections(user);
    CheckQuest(user, response.ChangeQuestDict, kinds);
    CheckAchievement(user, response.ChangeAchievementDict, kinds);
    // Quests and achievements are searched again just when the level differs. From level 4 to 5
    // both searches run, but at an unchanged level 4 they are skipped.
    if (user.LevelInfo->UserLevel == levelBefore) return;
    FindEnableQuest(user, &response.ChangeQuestDict);
    FindEnableAchievement(user, &response.ChangeAchievementDict);
}

}  // namespace LocalDB
