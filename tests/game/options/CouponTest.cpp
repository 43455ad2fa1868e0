// Tests the platform's popup for coupons, also on a slow connection and when the server's disk is full.
#include "data/text/VtString.h"
#include "engine/device/Files.h"
#include "game/GameTest.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/net/session.h"
#include "standin/game/player/Mails.h"
#include "standin/game/trade/Coupons.h"

class CouponTest : public GameTest {
protected:
    void SetUp() override { Play("open Setting_main\n tap Setting_main/Coupon"); }
    void Use(const std::string& code) { Play("tap CouponPopup/Code\n type " + code + "\n tap CouponPopup/Use"); }
    // The expected words come from the game's own table, so the tests don't depend on their
    // wording or language.
    void ExpectSaid(Ref_FreeBundleString text) {
        Play("expect CouponPopup/Message " + std::string(VtString::Get(text)));
    }
    // How many of the player's mails bring the coupon's 50 gems.
    long CountLetters() {
        // A mail without items is ruled out before items[0] is read. Items after the first are not
        // looked at.
        return std::ranges::count_if(Player().mails, [](const PzMessage& mail) {
            return !mail.items.empty() && mail.items[0].itemCode == "102" && mail.items[0].quantity == 50;
        });
    }
};

TEST_F(CouponTest, ACodeBringsOneLetterAlsoToAFullMailbox) {
    ChangePlayer([](RequestContext& context) {
        for (int i = 0; i < 120; ++i) SendMail(context, {.about = AboutKind(Ref_MailBox::Mailbox_Request)});
    });
    const int32_t gems = ServerWallet().cashFree;
    Use("VELMOR");
    ExpectSaid(Ref_FreeBundleString::Nimbo_Error_Coupon_Invalid);
    // Upper and lower case make no difference. VelMora is accepted, and after the restart velmora
    // is refused as the same code, already used.
    Use("VelMora");
    Play("tap Coupon_Success/One\n restart\n open Setting_main\n tap Setting_main/Coupon");
    Use("velmora");
    ExpectSaid(Ref_FreeBundleString::Nimbo_Error_Coupon_Used);
    EXPECT_EQ(CountLetters(), 1);
    Play(
        "back\n expect !CouponPopup\n expect Setting_main\n tap Setting_main/Close\n open Postbox_main\n tap "
        "Postbox_main/TakeAll");
    EXPECT_EQ(ServerWallet().cashFree, gems + 50);
}

TEST_F(CouponTest, ANewAccountOfTheSamePlayerCannotUseTheCouponAgain) {
    Use("velmora");
    Play("tap Coupon_Success/One");
    Server().Act(Player().playerId, LeaveMustDoReq());
    EXPECT_EQ(CountLetters(), 0);
    game.World().MakeHome(Player().playerId);
    // Leaving has deleted the mails, and MakeHome() starts anew under the same playerId. The
    // server still knows that this player has used the code, so no second letter arrives.
    EXPECT_EQ(RedeemCoupon(Server(), Player().playerId, "velmora"), int(Ref_FreeBundleString::Nimbo_Error_Coupon_Used));
    EXPECT_EQ(CountLetters(), 0);
}

TEST_F(CouponTest, OverASlowLineACodeIsUsedOnceAndThePlayerIsToldToWait) {
    // The line stalls for 15 seconds. After about 1 second the popup asks for patience, and after
    // 11 its text changes. After 21 the line works again, and the second try is refused because
    // the first request did get through.
    Play(
        "tap CouponPopup/Code\n type velmora\n line stall 15\n hurry tap CouponPopup/Use\n hurry tap at:360,780\n wait "
        "1");
    ExpectSaid(Ref_FreeBundleString::Nimbo_Error_CouponInProgressing);
    Play("wait 10");
    ExpectSaid(Ref_FreeBundleString::Nimbo_Error_CouponInProgressingStatic);
    Play("wait 10\n tap CouponPopup/Use");
    ExpectSaid(Ref_FreeBundleString::Nimbo_Error_Coupon_Used);
    EXPECT_EQ(CountLetters(), 1);
}

TEST_F(CouponTest, WithoutAConnectionThePlayerIsAskedToTryAgainLater) {
    // The request never reaches the server, so the code is still unused and works once the line is
    // back.
    Play("tap CouponPopup/Code\n type velmora\n line cut 20\n hurry tap CouponPopup/Use\n wait 1");
    ExpectSaid(Ref_FreeBundleString::Nimbo_Error_CouponTemporaryError);
    Play("until !Network_Wait\n wait 20\n tap CouponPopup/Use\n tap Coupon_Success/One");
    EXPECT_EQ(CountLetters(), 1);
}

TEST_F(CouponTest, WhenTheAnswerIsLostThePlayerIsSentToTheMailbox) {
    // The line is slow at first and is cut after 3 seconds, when the request has arrived but its
    // answer hasn't. The letter is therefore there, although the popup never learns of it.
    Play("tap CouponPopup/Code\n type velmora\n line 4\n hurry tap CouponPopup/Use\n wait 3\n line cut\n wait 0.5");
    ExpectSaid(Ref_FreeBundleString::Nimbo_Error_CouponInProgressingStatic);
    EXPECT_EQ(CountLetters(), 1);
}

TEST_F(CouponTest, ACodeIsNotUsedUpWhenTheServerCannotStoreIt) {
    // The failed write is expected here, so its error has to be allowed before the disk is full.
    AllowError("can't be written");
    Files::PretendFreeSpace(0);
    Use("velmora");
    ExpectSaid(Ref_FreeBundleString::Nimbo_Error_CouponServerError);
    Files::PretendFreeSpace(std::nullopt);
    // The code is still in the field and needs no typing. Success here shows that the failed
    // attempt has left no trace of a used code.
    Play("tap CouponPopup/Use\n tap Coupon_Success/One");
    EXPECT_EQ(CountLetters(), 1);
}
