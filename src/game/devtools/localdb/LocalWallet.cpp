/*
 * Changes the balances in a player's profile and works out the decoration totals stored there.
 * Additions go through saturating sums, and the Sub functions share Take, which checks before it
 * subtracts. Prices in a given currency use IsCanPayment and PaymentPrice, where cash is the sum
 * of two balances. Decoration points are first collected with AddCalculateDecoPoint, and then
 * ApplyDecoPoint writes the finished sum to the profile.
 */
#include "game/devtools/localdb/LocalWallet.h"

#include "data/indexes/VtNetGameData.h"
#include "data/rules/DecoMath.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbplayer.h"

namespace LocalDB {

template <class Balance>
static bool Take(Balance& balance, int64_t value) {
    // A negative value is refused because subtracting it would raise the balance. On failure the
    // balance is unchanged.
    if (value < 0 || balance < value) return false;
    // The result lies between 0 and the old balance, so converting it back to the balance's type
    // loses nothing.
    balance = Balance(balance - value);
    return true;
}

void AddGold(VtDBProfile& profile, int64_t value) { profile.Gold = SaturatingAdd(profile.Gold, value); }
void AddCash(VtDBProfile& profile, int32_t value) { profile.Cash_Pay = SaturatingAdd(profile.Cash_Pay, value); }
void AddCashfree(VtDBProfile& profile, int32_t value) { profile.Cash_Free = SaturatingAdd(profile.Cash_Free, value); }
void AddHeart(VtDBProfile& profile, int32_t value) { profile.Heart = SaturatingAdd(profile.Heart, value); }
void AddBadgePoint(VtDBProfile& profile, int32_t value) {
    profile.BadgePoint = SaturatingAdd(profile.BadgePoint, value);
}
void AddStarJewel(VtDBProfile& profile, int32_t value) {
    // The explicit int64_t makes this a 64-bit sum, although value has 32 bits.
    profile.StarJewel = SaturatingAdd<int64_t>(profile.StarJewel, value);
}
bool SubGold(VtDBProfile& profile, int64_t value) { return Take(profile.Gold, value); }
bool SubCash(VtDBProfile& profile, int32_t value) { return Take(profile.Cash_Pay, value); }
bool SubCashfree(VtDBProfile& profile, int32_t value) { return Take(profile.Cash_Free, value); }
bool SubHeart(VtDBProfile& profile, int32_t value) { return Take(profile.Heart, value); }
bool SubBadgePoint(VtDBProfile& profile, int32_t value) { return Take(profile.BadgePoint, value); }
bool SubStarJewel(VtDBProfile& profile, int32_t value) { return Take(profile.StarJewel, value); }

bool IsCanPayment(const VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue) {
    switch (priceType) {
        case Ref_PriceType::GOLD:
            return profile.Gold >= priceValue;
        case Ref_PriceType::CASH:
            // Widened before adding, because two 32-bit balances can overflow together:
            // 2,000,000,000 of each makes 4,000,000,000, which is above the 32-bit limit of
            // 2,147,483,647.
            return int64_t(profile.Cash_Free) + profile.Cash_Pay >= priceValue;
        case Ref_PriceType::HEART:
            return profile.Heart >= priceValue;
        case Ref_PriceType::STARJEWEL:
            return profile.StarJewel >= priceValue;
        case Ref_PriceType::DEFAULT:
            return true;
        default:
            return false;
    }
}

// Checks the whole price before it touches a balance, so a refused payment changes nothing. A
// DEFAULT price of 1 or more succeeds without taking anything.
bool PaymentPrice(VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue) {
    if (priceValue < 1 || !IsCanPayment(profile, priceType, priceValue)) return false;
    if (priceType == Ref_PriceType::GOLD) profile.Gold -= priceValue;
    // The cast is exact, because IsCanPayment has shown that the price is no larger than the
    // 32-bit balance.
    if (priceType == Ref_PriceType::HEART) profile.Heart -= int32_t(priceValue);
    if (priceType == Ref_PriceType::STARJEWEL) profile.StarJewel -= priceValue;
    if (priceType != Ref_PriceType::CASH) return true;
    // Takes what it can from bought cash and the rest from free cash. With 30 bought, 50 free and
    // a price of 45, it takes 30 and 15, which leaves 0 and 35.
    const int64_t bought = std::min<int64_t>(profile.Cash_Pay, priceValue);
    profile.Cash_Pay -= int32_t(bought);
    profile.Cash_Free -= int32_t(priceValue - bought);
    return true;
}

bool PayIfNotFree(VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue) {
    // A price below 1 returns before the currency is looked at, so it counts as paid even in a
    // currency that PaymentPrice refuses.
    return priceValue < 1 || PaymentPrice(profile, priceType, priceValue);
}

bool AddPrice(VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue) {
    switch (priceType) {
        case Ref_PriceType::GOLD:
            AddGold(profile, priceValue);
            return true;
        case Ref_PriceType::CASH:
            // Clamped instead of cast, because a cast could turn a large amount negative:
            // 3,000,000,000 would become -1,294,967,296.
            AddCashfree(profile, SaturateToInt32(priceValue));
            return true;
        case Ref_PriceType::HEART:
            AddHeart(profile, SaturateToInt32(priceValue));
            return true;
        case Ref_PriceType::STARJEWEL:
            AddStarJewel(profile, SaturateToInt32(priceValue));
            return true;
        // DEFAULT ends up here and returns false, although PaymentPrice accepts it.
        default:
            return false;
    }
}

// The minus sum holds negative numbers, so the net value is plus + minus. Points of 10, -3 and 5
// give 15 and -3, and a net value of 12.
void AddCalculateDecoPoint(VtDBDecoInfo& sum, int32_t point) {
    (point > 0 ? sum.m_DecoPointPlus : sum.m_DecoPointMinus) += point;
}

bool ApplyDecoPoint(VtDBUser& user, const VtDBDecoInfo& sum) {
    const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset();
    // The preset's points are added to this local total and not to sum, so applying the same sum
    // twice doesn't count them twice.
    const int32_t plus = sum.m_DecoPointPlus + (preset ? preset->DecoPoint : 0), minus = sum.m_DecoPointMinus;
    const float penalty =
        CrowdingPenalty(sum.m_UseTileCount, sum.m_TotalTileCount, GetBuffValue(user, Ref_BuffDesc::BN_DECOPENALTY));
    VtDBProfile& profile = *user.Profile;
    // The bonus rate isn't compared, because it is looked up from DecoPoint. It is refreshed below
    // when one of these four values differs.
    if (profile.DecoPoint == plus + minus && profile.PlusDecoPoint == plus && profile.MinusDecoPoint == minus &&
        profile.DecoPenalty == penalty)
        return false;
    profile.DecoPoint = plus + minus;
    profile.PlusDecoPoint = plus;
    profile.MinusDecoPoint = minus;
    profile.DecoPenalty = penalty;
    profile.DecoBonusRate = VtNetGameData::Get().GetDecoBonusRate(profile.DecoPoint);
    return true;
}

// The values are spread over five dictionaries with the same key. If one of them lacks the key,
// the information counts as missing.
bool IsHasFieldDecoInfo(const VtDBProfile& profile, int32_t mainFieldKey) {
    return profile.FieldDecoPointCurrentDic.Contains(mainFieldKey) &&
           profile.FieldDecoPointPlusDic.Contains(mainFieldKey) &&
           profile.FieldDecoPointMinusDic.Contains(mainFieldKey) &&
           profile.FieldDecoPenaltyDic.Contains(mainFieldKey) && profile.FieldDecoBonusRateDic.Contains(mainFieldKey);
}

}  // namespace LocalDB
