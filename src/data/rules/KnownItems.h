// The ids of items that the code refers to.
#pragma once

#include <cstdint>

namespace VtNetConstants {

// Star trees by colour. A home has StarTree_Base until the player has chosen a colour.
inline constexpr int32_t StarTree_Base = 3099;
inline constexpr int32_t StarTree_Red = 3000;
inline constexpr int32_t StarTree_Yellow = 3001;
inline constexpr int32_t StarTree_Blue = 3002;
inline constexpr int32_t StarTree_Green = 3003;

// Items that stand for an amount of money or experience, for example in a list of rewards.
inline constexpr int32_t GoldItem = 101, CashItem = 102, HeartItem = 103, ExpItem = 104;

// The sign at the parking spot of every home.
inline constexpr int32_t ParkingSign = 8008;

inline constexpr int32_t DEFAULT_ITEM_MAXSTACK = 99;  // used if the item's row gives none

}  // namespace VtNetConstants
