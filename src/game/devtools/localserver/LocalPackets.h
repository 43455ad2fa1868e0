// Fills the change records and reward summaries of the developer mode (schema/messages/packets.txt).
#pragma once

#include <cstdint>

#include "generated/data/fwd.h"

struct Reward;
struct VtPacketAchieveRewardInfo;
struct VtPacketInventoryModifiedInfo;
struct VtPacketQuestRewardInfo;

// Records that a countable item's count changed. Several changes of one item become one change, from the first old
// count to the last new one.
void AddUpdateStackList(VtPacketInventoryModifiedInfo& changes, int32_t itemID, int32_t prevStack, int32_t newStack);

// Puts one reward into a summary. Money and experience replace an earlier amount; counts of one item, or points of one
// NPC, add up.
void AddReward(VtPacketQuestRewardInfo& summary, const Reward& reward);

// The rewards of a quest's three slots, and the single one of an achievement.
VtPacketQuestRewardInfo SummariseRewards(const DBC_QuestInfoTable& quest, bool IsGenderGirl);
VtPacketAchieveRewardInfo SummariseRewards(const DBC_AchieveInfoTable& achievement);
