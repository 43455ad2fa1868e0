/*
 * Plays purchases through the game's windows with step scripts. The first test goes to a purchase,
 * empties the client's wallet, follows the message box to the cash shop, and closes it again. The
 * window of the purchase must then still be open with what the player typed, and the same purchase
 * must go through once the money is back. The second test taps a locked bundle and expects an
 * explanation instead of a question about payment.
 */
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/market/CDCaptcha.h"
#include "standin/game/player/Accounts.h"
#include "tests/game/GameTest.h"

namespace {

class CashShop : public GameTest {};

TEST_F(CashShop, AfterAVisitToTheGemShopThePurchaseIsStillOpen) {
    struct Offer {
        // The part of `kept` before the slash has to be the name of a window, because the loop
        // cuts it out to wait until that window is closed.
        std::string way, buy, kept;  // the steps to the purchase, the purchase, and what must still be open afterwards
    };
    // The way starts in the player's own room and stops just before the purchase. Where a
    // confirmation stands between the button and the purchase, `buy` holds two steps separated by
    // a line break, since it is played twice.
    const Offer offers[] = {
        {R"(tap item:4123
            until Market_Main
            tap Market_Main/Tabs/Buy
            tap Market_Main/Field
            type 밀
            tap Market_Main/Find
            tap Market_Main/ProductSlot
            tap Market_Sale_Info/OfferSlot)",
         "tap popup_Market_Sale_Info/Buy", "popup_Market_Sale_Info/Profile"},
        {R"(tap Room_Hud_Menu/Social
            tap Room_Hud_Menu/Friends
            until Friends_main/FriendSlot
            tap Friends_main/FriendSlot[5]
            tap Profile_Friend/Visit
            until Friend_home_main/Gift
            tap Friend_home_main/Gift
            tap Shop_Gift/Send
            tap Gift_Write/Message
            type Enjoy)",
         "tap Gift_Write/Send", "Gift_Write/Message Enjoy"},
        {R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_Join/Join
            tap Guild_Join/Build
            tap Guild_Name_Edit/Name
            type NightOwls)",
         "tap Guild_Name_Edit/Build\ntap Input_GuildName_Confirm/Ok", "Guild_Name_Edit/Name NightOwls"},
        {R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Buy
            tap BuyRoom_BuyConfirm/Ok
            until !Inventory_Expand_Result
            tap Buy_Room_Main/Tabs/Mine
            tap Buy_Room_Main/Upgrade)",
         "tap SubRoom_Popup_Room_Upgrade/Upgrade", "SubRoom_Popup_Room_Upgrade/A/Slot"},
        {R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Pets
            until Pet_House
            tap Pet_House/Rename
            tap SubRoom_Popup_Room_Name_Edit/Name
            type Biscuit
            tap SubRoom_Popup_Room_Name_Edit/Change
            tap Pet_FreeNameChangeConfirm/Ok
            tap Pet_House/Rename
            tap SubRoom_Popup_Room_Name_Edit/Name
            type Crumb)",
         "tap SubRoom_Popup_Room_Name_Edit/Change", "SubRoom_Popup_Room_Name_Edit/Name Crumb"},
        {R"(tap Room_Hud_Menu/Wardrobe
            tap Dressroom_main/Avatars
            tap Avatar_Preset/Buy
            tap BodyPartSlot[2]
            tap Dressroom_main/Apply
            tap SubRoom_Popup_Room_Name_Edit/Name
            type Toto)",
         "tap SubRoom_Popup_Room_Name_Edit/Change", "SubRoom_Popup_Room_Name_Edit/Name Toto"},
        {R"(tap Room_Hud_Menu/Shop
            tap Shop_Main/Tabs/Fashion
            tap Shop_Main/Wardrobe/Name[2])",
         "tap invenroty_popup_info/Buy", "invenroty_popup_info/Buy"},
        {R"(tap Room_Hud_Menu/Bag
            tap Inventory_main/Extend)",
         "tap invenroty_popup_expand/Buy", "invenroty_popup_expand/Buy"},
        {R"(tap Room_Hud_Top/Profile
            tap Profile_Main/Rename
            tap Profile_name_edit/Name
            type Dodo)",
         "tap Profile_name_edit/Change\ntap Change_Nickname_Confirm/Ok", "Profile_name_edit/Name Dodo"},
    };
    LogIn(Account::Rich);
    for (const Offer& offer : offers) {
        SCOPED_TRACE(offer.buy);
        Play(offer.way);
        CDCaptcha::Get()->ResetPassed();  // otherwise a captcha may come by chance
        CDProfile& wallet = *CDUser::Mine()->Profile;
        // Remembers the gold and the free cash for the second attempt. The paid cash is taken away
        // as well but isn't given back, so the free cash alone has to cover a price in cash.
        const int64_t gold = wallet.Gold();
        const int32_t cash = wallet.Cash_Free();
        wallet.SetGold(0);
        // Cash is changed by adding, so subtracting the whole amount brings it to zero.
        wallet.AddCashFree(-cash);
        wallet.AddCashPay(-wallet.Cash_Pay());
        // Just the client's wallet is empty here. It notices the lack of money itself and offers
        // the way to the cash shop.
        Play(offer.buy + "\ntap MessageBox/Ok\nuntil Shop_Cash");
        wallet.SetGold(gold);
        wallet.AddCashFree(cash);
        Play("tap Shop_Cash/Close\nexpect " + offer.kept);
        // The second attempt is a purchase of its own and could meet a captcha too.
        CDCaptcha::Get()->ResetPassed();
        // Some purchases ask once more in a message box and others don't, so this step is
        // optional.
        Play(offer.buy + "\nif MessageBox/Ok tap MessageBox/Ok");
        // The window closes when the purchase has succeeded: "Gift_Write/Message Enjoy" becomes
        // "until !Gift_Write". The restart brings the game back to the state from which the next
        // way begins.
        Play("until !" + offer.kept.substr(0, offer.kept.find('/')) + "\nrestart");
    }
}

TEST_F(CashShop, ALockedBundleSaysWhatOpensItAndAsksForNoMoney) {
    LogIn(Account::Settled);
    // The player isn't without cash, so the bundle's condition must be what stops the purchase.
    // The amount is set after LogIn, which chooses the player, and before the script runs.
    Player().info->gameData->cashPay = 100;
    Play(R"(tap Room_Hud_Top/Gold
            until Shop_Cash
            tap Shop_Cash/Bundle[4]
            expect !Cash_Pay_Ask
            expect Tooltip_open_Condition)");
}

}  // namespace
