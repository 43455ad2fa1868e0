/*
 * Applies new balances to the profile and passes the same change on to the edit mode's copy.
 * SetWallets builds on SetWallet, which replaces the balances, and then hands the old ones to
 * UpdateEditWallet.
 */
#include "game/player/Wallets.h"

#include "game/edit/CDEditMode.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/net/player.h"

UserMoney SetWallet(CDUser& me, const Box<UserMoney>& money) {
    // Must come before SetByDB, which overwrites the balances that the change is measured against.
    const UserMoney change = me.Profile->GetAdjustValue(money);
    me.Profile->SetByDB(money);
    return change;
}

UserMoney SetWallets(CDUser& me, const Box<UserMoney>& money) {
    const UserMoney before = me.Profile->GetCurrentMoney();
    const UserMoney change = SetWallet(me, money);
    UpdateEditWallet(me, before);
    return change;
}

// Adds only what has changed since `before`, because the edit mode's wallet also holds the money from unsaved sales.
void UpdateEditWallet(const CDUser& me, const UserMoney& before) {
    // If the gold was 100 and is now 70, AddPrice gets -30, so the copy also falls by 30 whatever
    // it held.
    const UserMoney now = me.Profile->GetCurrentMoney();
    CDEditMode::Get()->EditProfile->AddPrice(now.gold - before.gold, now.cashFree - before.cashFree,
                                             now.cashPay - before.cashPay, now.starJewel - before.starJewel,
                                             now.heart - before.heart);
}

void PayFromWallets(CDUser& me, Ref_PriceType priceType, int32_t price) {
    me.Profile->PaymentPrice(priceType, price, false);
    CDEditMode::Get()->EditProfile->PaymentPrice(priceType, price, false);
}
