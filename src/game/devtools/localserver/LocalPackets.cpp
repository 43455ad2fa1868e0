/*
 * Merges item changes and rewards into the records that the local server sends back. Both forms of
 * SummariseRewards pass the rows from GetRewards one by one to AddReward, which chooses the field
 * by the reward's type. AddUpdateStackList works apart from them. No state is kept between calls.
 */
#include "game/devtools/localserver/LocalPackets.h"

#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/packets.h"
#include "net/RewardColumns.h"

void AddUpdateStackList(VtPacketInventoryModifiedInfo& changes, int32_t itemID, int32_t prevStack, int32_t newStack) {
    // Must be asked before operator[] creates the entry. Changes from 5 to 3 and from 3 to 9 merge
    // into 5 and 9.
    const bool isFirst = !changes.UpdateStackList.Contains(itemID);
    VtPacketModifiedStack& stack = changes.UpdateStackList[itemID];
    if (isFirst) stack.PrevStack = prevStack;
    stack.NewStack = newStack;
}

void AddReward(VtPacketQuestRewardInfo& summary, const Reward& reward) {
    using enum Ref_RewardType;
    // A type that matches none of the lines below leaves the summary unchanged.
    const auto type = Ref_RewardType(reward.rewardType);
    if (type == EXP) summary.Exp = reward.statusValue;
    if (type == GOLD) summary.Gold = reward.statusValue;
    if (type == HEART) summary.Heart = reward.statusValue;
    if (type == CASH) summary.Cash = reward.statusValue;
    if (type == ITEM) summary.ItemList[reward.itemId] += reward.itemCnt;
    if (type == GOODFEELING) summary.NpcGfList[reward.gfNpcId] += reward.gfValue;
    if (type == ZONE) summary.ZoneID = reward.zoneId;
}

VtPacketQuestRewardInfo SummariseRewards(const DBC_QuestInfoTable& quest, bool IsGenderGirl) {
    VtPacketQuestRewardInfo summary;
    for (const Reward& reward : GetRewards(quest, IsGenderGirl)) AddReward(summary, reward);
    return summary;
}

VtPacketAchieveRewardInfo SummariseRewards(const DBC_AchieveInfoTable& achievement) {
    VtPacketAchieveRewardInfo summary;
    for (const Reward& reward : GetRewards(achievement)) AddReward(summary, reward);
    return summary;
}
