#include "game/player/Wallets.h"

#include "game/edit/CDEditMode.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/net/player.h"

UserMoney SetWallet(CDUser& me, const Box<UserMoney>& money) {
    const UserMoney change = me.Profile->GetAdjustValue(money);
    me.Profile->SetByDB(money);
    return change;
}

UserMoney SetWallets(CDUser& me, const Box<UserMoney>& money) {
    const UserMoney change = SetWallet(me, money);
    // The difference alone, since the copy also has what unsaved sales will bring.
    CDEditMode::Get()->EditProfile->AddPrice(change.gold, change.cashFree, change.cashPay, change.starJewel,
                                             change.heart);
    return change;
}

void PayFromWallets(CDUser& me, Ref_PriceType priceType, int32_t price) {
    me.Profile->PaymentPrice(priceType, price, false);
    CDEditMode::Get()->EditProfile->PaymentPrice(priceType, price, false);
}
