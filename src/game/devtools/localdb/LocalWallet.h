// A local player's balances and payments, and the sum of the home's decoration points.
#pragma once

#include <cstdint>

enum class Ref_PriceType : int32_t;
struct VtDBDecoInfo;
struct VtDBProfile;
struct VtDBUser;

namespace LocalDB {

// The Add functions stop at the largest possible balance. The Sub functions return false if the balance is too low.

void AddGold(VtDBProfile& profile, int64_t value);
void AddCash(VtDBProfile& profile, int32_t value);  // bought for real money
void AddCashfree(VtDBProfile& profile, int32_t value);
void AddHeart(VtDBProfile& profile, int32_t value);
void AddBadgePoint(VtDBProfile& profile, int32_t value);
void AddStarJewel(VtDBProfile& profile, int32_t value);
bool SubGold(VtDBProfile& profile, int64_t value);
bool SubCash(VtDBProfile& profile, int32_t value);
bool SubCashfree(VtDBProfile& profile, int32_t value);
bool SubHeart(VtDBProfile& profile, int32_t value);
bool SubBadgePoint(VtDBProfile& profile, int32_t value);
bool SubStarJewel(VtDBProfile& profile, int32_t value);

// Whether the player has enough gold, cash, hearts or star jewels for a price. Always true if priceType is DEFAULT, and
// always false for other currencies.
bool IsCanPayment(const VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue);
// Pays a price. Uses bought cash before free cash. False if the price is below 1, or if the player can't pay it.
bool PaymentPrice(VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue);
// Like PaymentPrice, but a price below 1 counts as paid.
bool PayIfNotFree(VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue);
// Adds gold, free cash, hearts or star jewels to the profile. False for other currencies.
bool AddPrice(VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue);

// Adds the decoration points of an object or a room to a home's sum.
void AddCalculateDecoPoint(VtDBDecoInfo& sum, int32_t point);
// Writes the home's decoration points into the profile. True if that changes anything.
bool ApplyDecoPoint(VtDBUser& user, const VtDBDecoInfo& sum);
// Whether the profile lists the decoration points, penalty and bonus of the home or villa with this key.
bool IsHasFieldDecoInfo(const VtDBProfile& profile, int32_t mainFieldKey);

}  // namespace LocalDB
