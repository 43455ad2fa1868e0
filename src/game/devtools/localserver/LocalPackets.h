// Fills the change records and reward summaries of the developer mode (schema/messages/packets.txt).
#pragma once

#include <cstdint>

#include "generated/data/fwd.h"

struct Reward;
struct VtPacketAchieveRewardInfo;
struct VtPacketInventoryModifiedInfo;
struct VtPacketQuestRewardInfo;

// Records that a countable item's count changed. Several changes of one item become one, from first to last.
void AddUpdateStackList(VtPacketInventoryModifiedInfo& changes, int32_t itemID, int32_t prevStack, int32_t newStack);

// Puts one reward into a summary. An amount replaces an earlier one of its kind; counts of one item or NPC add up.
void AddReward(VtPacketQuestRewardInfo& summary, const Reward& reward);

// The rewards of a quest's three slots, and the single one of an achievement.
VtPacketQuestRewardInfo SummariseRewards(const DBC_QuestInfoTable& quest, bool IsGenderGirl);
VtPacketAchieveRewardInfo SummariseRewards(const DBC_AchieveInfoTable& achievement);
