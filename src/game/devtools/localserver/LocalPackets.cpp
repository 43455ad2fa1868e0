#include "game/devtools/localserver/LocalPackets.h"

#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/packets.h"

void AddUpdateStackList(VtPacketInventoryModifiedInfo& changes, int32_t itemID, int32_t prevStack, int32_t newStack) {
    const bool isFirst = !changes.UpdateStackList.Contains(itemID);
    VtPacketModifiedStack& stack = changes.UpdateStackList[itemID];
    if (isFirst) stack.PrevStack = prevStack;
    stack.NewStack = newStack;
}

void AddReward(VtPacketQuestRewardInfo& summary, Ref_RewardType RewardType, int32_t StatusValue, int32_t ItemID,
               int32_t ItemCnt, int32_t GfNpcID, int32_t GfNpcValue, int32_t GfZoneID) {
    using enum Ref_RewardType;
    if (RewardType == EXP) summary.Exp = StatusValue;
    if (RewardType == GOLD) summary.Gold = StatusValue;
    if (RewardType == HEART) summary.Heart = StatusValue;
    if (RewardType == CASH) summary.Cash = StatusValue;
    if (RewardType == ITEM) summary.ItemList[ItemID] += ItemCnt;
    if (RewardType == GOODFEELING) summary.NpcGfList[GfNpcID] += GfNpcValue;
    if (RewardType == ZONE) summary.ZoneID = GfZoneID;
}

VtPacketQuestRewardInfo SummariseRewards(const DBC_QuestInfoTable& quest, bool IsGenderGirl) {
    const auto item = [&](bool dependsOnGender, int32_t usual, int32_t male) {
        return dependsOnGender && !IsGenderGirl ? male : usual;
    };
    VtPacketQuestRewardInfo summary;
    AddReward(summary, quest.RewType1, quest.RewStatusValue1,
              item(quest.IsGenderCheck1, quest.RewItemId1, quest.RewItemId1_Male), quest.RewItemCnt1, quest.RewGfNpcId1,
              quest.RewGfValue1, quest.RewZoneId1);
    AddReward(summary, quest.RewType2, quest.RewStatusValue2,
              item(quest.IsGenderCheck2, quest.RewItemId2, quest.RewItemId2_Male), quest.RewItemCnt2, quest.RewGfNpcId2,
              quest.RewGfValue2, quest.RewZoneId2);
    AddReward(summary, quest.RewType3, quest.RewStatusValue3,
              item(quest.IsGenderCheck3, quest.RewItemId3, quest.RewItemId3_Male), quest.RewItemCnt3, quest.RewGfNpcId3,
              quest.RewGfValue3, quest.RewZoneId3);
    return summary;
}

VtPacketAchieveRewardInfo SummariseRewards(const DBC_AchieveInfoTable& achievement) {
    VtPacketAchieveRewardInfo summary;
    AddReward(summary, achievement.RewType, achievement.RewStatusValue, achievement.RewItemId, achievement.RewItemCnt,
              0, 0, 0);
    return summary;
}
