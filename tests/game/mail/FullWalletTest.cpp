/*
 * Plays scripts in the mailbox window against the game server, with mails whose contents exceed
 * what a player can hold. Each test first changes the player on the server and sends the mails,
 * then taps through the window. Taking all mails at once leaves those that don't fit, while taking
 * a single one tells the player why or asks for consent. Where a balance or an item count matters,
 * it is read from the server afterwards.
 */
#include "core/settings/VtServerConstants.h"
#include "data/rules/KnownItems.h"
#include "game/GameTest.h"
#include "generated/enums/Ref_MailBox.h"
#include "standin/game/player/Mails.h"

using FullWalletTest = GameTest;

TEST_F(FullWalletTest, HeartsThatDoNotFitStayInTheirMailUntilThePlayerAgreesToLoseThem) {
    const int32_t most = VtServerConstants::Get().USER_HEART_MAX();
    ChangePlayer([&](RequestContext& context) {
        context.player.info->gameData->heart = most - 10;
        for (const int32_t itemId : {VtNetConstants::GoldItem, VtNetConstants::HeartItem})
            SendMail(context, {.itemId = itemId, .quantity = 30, .about = AboutKind(Ref_MailBox::Mailbox_Regular_Get)});
    });
    // The gold fits and is taken. The 30 hearts don't, since there is room for 10, so at most one
    // row may remain.
    Play(R"(open Postbox_main
            tap Postbox_main/TakeAll
            tap MailBox_ConfirmAll_Failed/One
            expect !Postbox_main/Item[2])");
    EXPECT_EQ(ServerWallet().heart, most - 10);
    Play(R"(tap Postbox_main/Item/Take
            tap MailBox_Failed_Asset_Limit/Ok
            until Postbox_main/Empty)");
    // Agreeing takes the mail and fills the balance up to the limit; the other 20 hearts are lost.
    EXPECT_EQ(ServerWallet().heart, most);
}

TEST_F(FullWalletTest, ItemsStayInTheirMailWhileTheBagIsFull) {
    constexpr int32_t plank = 1041, ofAStack = 99;
    ChangePlayer([&](RequestContext& context) {
        UserInfo& info = *context.player.info;
        UserStackItem& planks = info.stackItemInventory[plank];
        planks.itemId = plank;
        // Fills every slot with a full stack, so that even a single plank would need a new slot.
        planks.count = ofAStack * info.currentSlotCountOfStackItemInventory;
        SendMail(context, {.itemId = plank, .quantity = 1, .about = AboutKind(Ref_MailBox::Mailbox_Inven_Fail)});
    });
    Play(R"(open Postbox_main
            tap Postbox_main/TakeAll
            tap MailBox_ConfirmAll_Failed/One
            tap Postbox_main/Item/Take
            until invenroty_popup_expand)");
}

TEST_F(FullWalletTest, AnItemBeyondItsLimitStaysInItsMail) {
    constexpr int32_t musicBox = 4124;  // a player can own only one
    PutInBag(musicBox, 1);
    ChangePlayer([&](RequestContext& context) {
        SendMail(context, {.itemId = musicBox, .quantity = 1, .about = AboutKind(Ref_MailBox::Mailbox_Inven_Fail)});
    });
    Play(R"(open Postbox_main
            tap Postbox_main/TakeAll
            tap MailBox_ConfirmAll_Failed/One
            tap Postbox_main/Item/Take
            until MailBox_Failed_Possession_Limit)");
    EXPECT_EQ(Player().info->stackItemInventory[musicBox].count, 1);
}

TEST_F(FullWalletTest, AGiftDoesNotOverflowABalance) {
    ChangePlayer([&](RequestContext& context) {
        context.player.info->gameData->cashFree = INT32_MAX - 10;
        // Without other mails, the first row that the script taps is certain to be the gift.
        context.player.mails.clear();
        SendMail(
            context,
            {.itemId = VtNetConstants::CashItem, .quantity = 30, .about = AboutKind(Ref_MailBox::Mailbox_Regular_Get)});
    });
    Play(R"(open Postbox_main
            tap Postbox_main/Item/Take
            tap MailBox_Failed_Asset_Limit/Ok
            wait 2)");
    // INT32_MAX - 10 + 30 doesn't fit into an int32_t, so the balance has to stop at the maximum
    // instead of becoming negative.
    EXPECT_EQ(ServerWallet().cashFree, INT32_MAX);
}
