// Writes item changes and rewards into the local server's replies. schema/messages/packets.txt defines the records.
#pragma once

#include <cstdint>

#include "generated/data/fwd.h"

struct Reward;
struct VtPacketAchieveRewardInfo;
struct VtPacketInventoryModifiedInfo;
struct VtPacketQuestRewardInfo;

// Records that a countable item's count changed. Several changes of one item are merged into one.
void AddUpdateStackList(VtPacketInventoryModifiedInfo& changes, int32_t itemID, int32_t prevStack, int32_t newStack);

// Adds a reward to a summary. Items and a villager's affection points add up, but a new amount of money or experience
// replaces the old one.
void AddReward(VtPacketQuestRewardInfo& summary, const Reward& reward);

// Makes a summary of all rewards of a quest or an achievement.
VtPacketQuestRewardInfo SummariseRewards(const DBC_QuestInfoTable& quest, bool IsGenderGirl);
VtPacketAchieveRewardInfo SummariseRewards(const DBC_AchieveInfoTable& achievement);
