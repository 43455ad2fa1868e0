// Ids and counts of items that rules know.
#pragma once

#include <cstdint>

namespace VtNetConstants {

// Star trees by colour. The first stands for a player's own until one is chosen, and in the presets of fields.
inline constexpr int32_t StarTree_Base = 3099;
inline constexpr int32_t StarTree_Red = 3000;
inline constexpr int32_t StarTree_Yellow = 3001;
inline constexpr int32_t StarTree_Blue = 3002;
inline constexpr int32_t StarTree_Green = 3003;

// Items that stand for amounts.
inline constexpr int32_t GoldItem = 101, CashItem = 102, HeartItem = 103, ExpItem = 104;

// Every home has one.
inline constexpr int32_t ParkingSign = 8008;

inline constexpr int32_t DEFAULT_ITEM_MAXSTACK = 99;  // used if the item's row gives none

}  // namespace VtNetConstants
