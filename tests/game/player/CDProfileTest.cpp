/*
 * Checks the player's wallet, decoration points, photo slots and the records that fill them. JSON
 * is parsed by Read into server structs and handed to SetByDB or a setter; payments and sales then
 * change the amounts, and the getters are compared with totals worked out by hand. Tests on a
 * separate CDProfile look at its own values, while those on me->Profile also follow effects
 * outside it, on the HUD and the voyage data.
 */
#include "game/hud/CDHudDisplay.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/player/ClientData.h"
#include "game/player/PlayerTest.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/guild.h"

namespace {

using Profile = PlayerTest;
using enum Ref_PriceType;

TEST_F(Profile, CashIsPaidFromPaidCashFirst) {
    struct Case {
        int32_t price;
        bool isPaid;
        int32_t free, paid;
    };
    // The wallet holds 30 free and 80 paid cash. A price of 100 uses up the 80 paid and takes 20
    // of the free, leaving 10. 120 is more than the total of 110, and a negative price is refused
    // too, since it would otherwise add cash.
    for (const Case& c :
         {Case{100, true, 10, 0}, {50, true, 30, 30}, {80, true, 30, 0}, {120, false, 30, 80}, {-5, false, 30, 80}}) {
        CDProfile wallet;
        wallet.AddPrice(0, 30, 80, 0, 0);
        // With true as the last argument the payment is only tried: the answer is the same, but
        // the total must still be 110 afterwards.
        EXPECT_EQ(wallet.PaymentPrice(CASH, c.price, true), c.isPaid) << c.price;
        EXPECT_EQ(wallet.Cash(), 110) << c.price;
        EXPECT_EQ(wallet.PaymentPrice(CASH, c.price, false), c.isPaid) << c.price;
        EXPECT_EQ(std::tuple(wallet.Cash_Free(), wallet.Cash_Pay(), wallet.Cash()),
                  std::tuple(c.free, c.paid, c.free + c.paid));
    }
}

TEST_F(Profile, LargeAmountsNeverWrapAround) {
    CDProfile wallet;
    wallet.SetByDB(Read<UserMoney>(R"({"gold": 5000000000, "heart": 20, "starJewel": 20, "dBadge": 20, "mPoint": 20,
                                       "cashFree": 2000000000, "cashPay": 2000000000})"));
    // Cut to 32 bits this price would be 10, which each of these balances could pay. As
    // 4,294,967,306 it is above even the cash total of 4,000,000,000, so only gold can cover it.
    const int64_t price = (int64_t(1) << 32) + 10;
    for (const Ref_PriceType type : {HEART, STARJEWEL, DBADGE, CASH})
        EXPECT_FALSE(wallet.PaymentPriceForInt64(type, price, false)) << int(type);
    EXPECT_TRUE(wallet.PaymentPriceForInt64(GOLD, price, false));
    EXPECT_EQ(wallet.Gold(), 5'000'000'000 - price);
    // The price and the cash total both exceed INT32_MAX, so the sum needs 64 bits. The
    // 2,000,000,000 paid cash goes first and the other 1,000,000,000 comes from the free cash.
    EXPECT_TRUE(wallet.PaymentPriceForInt64(CASH, 3'000'000'000, false));
    EXPECT_EQ(wallet.Cash_Free(), 1'000'000'000);

    // These two currencies are refused here although 20 of each is held, so a caller must look at
    // the result.
    EXPECT_FALSE(wallet.PaymentPrice(MPOINT, 1, false));
    EXPECT_FALSE(wallet.SellPrice(DBADGE, 1));
    // 20 + INT32_MAX doesn't fit in 32 bits; the hearts stop at the maximum instead of turning
    // negative.
    EXPECT_TRUE(wallet.SellPrice(HEART, INT32_MAX));
    EXPECT_EQ(wallet.Heart(), INT32_MAX);
    EXPECT_TRUE(wallet.IsHeartMax());
}

TEST_F(Profile, TheHudFollowsTheWalletButNotTheEditModesCopy) {
    const CDHudDisplay& hud = *VtGlobalUserMgr::Get()->GetClientData()->MyHudDisplay;
    const auto money = Read<UserMoney>(R"({"gold": 70, "heart": 3, "cashFree": 4, "cashPay": 5, "starJewel": 6})");
    me->Profile->SetGold(100);
    // The difference is the new record minus the current value, 70 - 100, so it must be asked for
    // before SetByDB overwrites the gold.
    EXPECT_EQ(me->Profile->GetAdjustValue(money).gold, -30);
    me->Profile->SetByDB(money);
    me->Profile->SetDecoPoint(40);
    me->Profile->SetWrongPositionPenaltyPoint(15);
    EXPECT_EQ(std::tuple(hud.Gold->DisplayValue(), hud.Heart->DisplayValue(), hud.Cash->DisplayValue(),
                         hud.StarJewel->DisplayValue()),
              std::tuple(70, 3, 9, 6));

    // The edit mode works on a copy, so that trying out sales there leaves the real wallet and the
    // HUD alone. SellPrice adds the price: 70 + 30 = 100.
    CDEditModeProfile copy;
    copy.Init(*me->Profile);
    EXPECT_EQ(std::tuple(copy.Cash(), copy.DisplayDecoPoint(), copy.AbsCurDecoPoint()), std::tuple(9, 25, 40));
    copy.SellPrice(GOLD, 30);
    EXPECT_EQ(copy.Gold(), 100);
    EXPECT_EQ(hud.Gold->DisplayValue(), 70);
}

TEST_F(Profile, DecorationValuesAreDerivedForLabelsAndTheGauge) {
    CDProfile profile;
    profile.SetWrongPositionPenaltyPoint(7);
    profile.SetDecoPoint(Read<DecoInfo>(R"({"currentDecoPoint": 32, "maxDecoPoint": 107, "fieldComplexity": 20})"));
    // The penalty of 7 is taken from both ends: 32 - 7 = 25 points of 107 - 7 = 100 give 25
    // percent.
    EXPECT_EQ(std::tuple(profile.DisplayDecoPoint(), profile.DecoPointPercent(), profile.DecoPenaltyRate()),
              std::tuple(25, 25, 25));
    // A change is in range while the displayed points don't fall below zero. Measured against the
    // raw 32 points, -26 would pass.
    EXPECT_TRUE(profile.IsRangeDecoPoint(-25));
    EXPECT_FALSE(profile.IsRangeDecoPoint(-26));
    profile.SetPlusDecoPoint(5);
    // The new maximum of 5 is less than the penalty, so the displayed one is 5 - 7 = -2. The
    // absolute one stays at 1, and the percentage stops at 100.
    EXPECT_EQ(std::tuple(profile.AbsMaxDecoPoint(), profile.DisplayMaxDecoPoint(), profile.DecoPointPercent()),
              std::tuple(1, -2, 100));
}

TEST_F(Profile, TheMainPhotoFindsItsSlot) {
    CDProfile profile;
    EXPECT_TRUE(profile.IsEmptyProfileUrl());
    profile.SetByDB(Read<UserProfile>(R"({"profileUrl": "b", "profile2Url": "b", "profile4Url": "b",
                                          "profile5Url": "e", "showBirthday": false})"));
    // Slots 2 and 4 hold the same address as the main photo; the lower slot wins.
    EXPECT_EQ(profile.MainProfileUrlIdx(), 2);
    EXPECT_EQ(profile.Age(), "?");
    profile.SetMainProfileUrl("elsewhere");
    // An address found in no slot leaves the index where it was.
    EXPECT_EQ(profile.MainProfileUrlIdx(), 2);
    profile.ChangeMainProfileUrlByIdx(5);
    EXPECT_EQ(profile.GetMainProfileUrl(), "e");
    profile.SetProfileUrlByIdx(6, "f");
    // Slot 6 is out of range: writing to it is ignored and reading it gives an empty text.
    EXPECT_EQ(profile.GetProfileUrlByIdx(6), "");
    profile.SetMainProfileUrl("");
    EXPECT_EQ(profile.MainProfileUrlIdx(), 0);
}

TEST_F(Profile, OnlyACompleteRecordWithoutAnExpeditionEndsIt) {
    UserInfo sailing = info;
    sailing.userVoySeasonRecord.Make().ecount = 3;
    sailing.guildMember.Make().state = 2;
    sailing.decoInfo.Make();
    me->Profile->SetByDB(sailing);
    // An empty record means that nothing was sent, so the voyage count and the decoration info
    // must survive it. The full record in info carries neither, and there their absence clears
    // both, while the guild membership stays.
    me->Profile->SetByDB(UserInfo());
    EXPECT_TRUE(CDVoyage::Get()->seasonExploreCount() == 3 && me->Profile->ServerDecoInfo);
    me->Profile->SetByDB(info);
    EXPECT_FALSE(CDVoyage::Get()->seasonExploreCount() == 3 || me->Profile->ServerDecoInfo);
    EXPECT_TRUE(me->Profile->isJoinedGuild());
}

TEST_F(Profile, TheDeveloperRecordIsCopiedByName) {
    VtNetworkState::Kind = eVtNetworkKind::Client;
    CDProfile profile;
    profile.SetByDB(Read<VtDBProfile>(R"({"NickName": "Dev", "Cash_Free": 2, "Cash_Pay": 3, "DecoPoint": 8,
                                          "MainProfileUrlIdx": 2, "Profile2Url": "b", "StarTreeID": 3001})"));
    // The main photo is given as an index here, so it has to be looked up in slot 2. The cash is
    // the sum 2 + 3.
    EXPECT_EQ(std::tuple(profile.NickName(), profile.Cash(), profile.GetMainProfileUrl(), profile.StarTreeID),
              std::tuple("Dev", 5, "b", 3001));
    EXPECT_EQ(profile.ServerDecoInfo->currentDecoPoint, 8);
}

}  // namespace
