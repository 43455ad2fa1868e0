/*
 * Takes from, adds to and copies out the balances in a player's UserGameData. Pay and Earn choose
 * the balance by currency, and GetMoney then reports the result for a reply. Prices and amounts
 * have 64 bits, so they are checked or limited before they reach a smaller balance.
 */
#include "standin/game/player/Wallet.h"

#include "core/settings/VtServerConstants.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/player.h"

UserMoney GetMoney(const UserGameData& data) {
    UserMoney money;
    money.gold = data.gold;
    money.heart = data.heart;
    money.starJewel = data.starJewel;
    money.cashFree = data.cashFree;
    money.cashPay = data.cashPay;
    money.mPoint = data.mPoint;
    money.dBadge = data.dBadge;
    return money;
}

bool Pay(UserGameData& data, Ref_PriceType currency, int64_t price) {
    // A price of 0 succeeds in any currency. A negative one fails, because subtracting it would
    // add money.
    if (price <= 0) return price == 0;
    const auto take = [price](auto& balance) {
        if (balance < price) return false;
        balance -= price;
        return true;
    };
    switch (currency) {
        case Ref_PriceType::GOLD:
            return take(data.gold);
        case Ref_PriceType::HEART:
            return take(data.heart);
        case Ref_PriceType::STARJEWEL:
            return take(data.starJewel);
        case Ref_PriceType::DBADGE:
            return take(data.dBadge);
        case Ref_PriceType::CASH:
            if (int64_t(data.cashPay) + data.cashFree < price) return false;
            // With 30 bought and 40 free cash, a price of 50 empties the bought cash and takes the
            // other 20 from the free cash.
            if (!take(data.cashPay)) data.cashFree -= int32_t(price - std::exchange(data.cashPay, 0));
            return true;
        default:
            return false;
    }
}

void Earn(UserGameData& data, Ref_PriceType currency, int64_t amount) {
    if (currency == Ref_PriceType::GOLD) AddTo(data.gold, amount);
    if (currency == Ref_PriceType::HEART) AddTo(data.heart, amount);
    if (currency == Ref_PriceType::STARJEWEL) AddTo(data.starJewel, amount);
    if (currency == Ref_PriceType::DBADGE) AddTo(data.dBadge, amount);
    if (currency == Ref_PriceType::MPOINT) AddTo(data.mPoint, amount);
    if (currency == Ref_PriceType::CASH) AddTo(data.cashFree, amount);
}

void GiveHearts(UserGameData& data, int64_t hearts) {
    // A balance above the limit is kept but can't grow. With a limit of 100 and 120 hearts, adding
    // 5 leaves 120, and taking 30 leaves 90.
    const int64_t most = std::max<int64_t>(data.heart, VtServerConstants::Get().USER_HEART_MAX());
    data.heart = int32_t(std::clamp<int64_t>(data.heart + hearts, 0, most));
}
