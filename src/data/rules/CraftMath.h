// The calculations for crafting, upgrades and reforms. The game and the stand-in server share them.
#pragma once

#include "engine/base/Containers.h"

struct DBC_CraftingData;

// ProductOf gives the id of a recipe's first product, or 0. YieldOf gives the number that one craft makes.
int32_t ProductOf(const DBC_CraftingData& recipe);
int32_t YieldOf(const DBC_CraftingData& recipe);
// Whether crafting requires a recipe item in the player's bag. If so, CraftObjGroupId is the id of the recipe item.
bool IsTaughtByItem(const DBC_CraftingData& recipe);
// The count of one item in a list of materials; 0 if the list lacks the item.
int32_t CountOf(int32_t itemId, const List<int32_t>& itemIds, const List<int32_t>& counts);

// The price of crafting makeCount times in one go. If makeCount is at least recipe.MultiStart, each craft costs extra.
// This extra rises with makeCount. `bendCount` and `rate` shape the rise.
int32_t CraftingPrice(const DBC_CraftingData& recipe, int32_t makeCount, float bendCount, float rate);
// Buffs lower a price, first by lessAmount and then by lessPercent. They never make it free, and never raise it.
int32_t BuffedCraftingPrice(int32_t price, int32_t lessAmount, int32_t lessPercent);
// The experience for crafting a recipe once. Easy recipes give less to players of a high level.
int32_t CraftingExp(const DBC_CraftingData& recipe, int32_t userLevel);
int32_t BuffedCraftingExp(int32_t exp, int32_t morePercent);
// How many times a recipe can be made in one go. Buffs add addCount, but only if the recipe's CraftMax is above 1.
int32_t MostCraftsAtOnce(const DBC_CraftingData& recipe, int32_t addCount);

// The price of finishing an upgrade at once: the full price times the remaining fraction of the time, rounded up.
int32_t UpgradePassPrice(float remainSeconds, int32_t fullPrice, float growthSeconds);

// An item's id without its reform grade.
int32_t BaseItemId(int32_t itemId);
// An item's id at the next reform grade, or 0 if the id would overflow.
int32_t NextReformItemId(int32_t itemId);
