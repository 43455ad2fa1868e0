/*
 * Drives the lucky box shop from the player's taps down to the server's answers. Most tests open a
 * box's window through the fixture, run a script of taps, waits and expectations with Play, and
 * then check the box manager and the wallet directly. Others send purchase requests past the
 * windows and compare the result code. Player data and server balances live on the server side, so
 * a test that changes them does so before the game starts or restarts, which is when the client
 * loads them. Several tests end by restarting and comparing what the client showed with what it
 * loads again.
 */
#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "engine/gfx/Material.h"
#include "engine/ui/Label.h"
#include "game/AgreeUntilQuiet.h"
#include "game/ChangedRow.h"
#include "game/field/effects/VtUIEffectHandler.h"
#include "game/GameTest.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/items/VtGetItemMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "game/shop/lucky/CDLuckyBoxInfo.h"
#include "game/shop/lucky/CDLuckyBoxResult.h"
#include "game/shop/lucky/VtLuckyBoxBtnCtrl.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtRequestLuckyBox.h"
#include "game/shop/lucky/VtUILayoutLuckyBoxItemSlot.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxInfo.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxLoading.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/sound/VtBGMPlay.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/reward.h"
#include "generated/net/shop.h"
#include "script/Belongings.h"
#include "standin/game/player/PlayerState.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

class LuckyBoxTest : public GameTest {
protected:
    // The first four are box ids and ticket is an item id. The marks in etcData use the same box
    // ids as string keys, so "3" there is gemBox.
    static constexpr int32_t freeBox = 1, goldBox = 2, gemBox = 3, heartBox = 4, ticket = 6031;

    LuckyBoxTest() { LogIn(Account::Rich); }

    static VtLuckyBoxMgr& Boxes() { return *VtLuckyBoxMgr::Get(); }
    static CDProfile& Wallet() { return *CDUser::Mine()->Profile; }
    // Writes straight into the player's stored inventory. The old stack is removed first, so a
    // count of 0 leaves no entry at all instead of a stack of zero tickets.
    void HoldTickets(int32_t count) {
        Player().info->stackItemInventory.Remove(ticket);
        if (count == 0) return;
        UserStackItem& stack = Player().info->stackItemInventory[ticket];
        stack.itemId = ticket;
        stack.count = count;
    }
    // Goes through the room menu to the list, then asks the manager for the box directly, so no
    // test depends on a box's position in the list. It must start from the room, because the first
    // taps need the room menu.
    void Open(int32_t box) {
        Play("tap Room_Hud_Menu/Menu\n tap Room_Hud_Menu/LuckyBox");
        Boxes().ShowLuckyBoxInfo(Boxes().FindBox(box));
        Settle();
    }
    // The client's view has to be read before the restart, since the restart replaces it with
    // freshly loaded data. An empty comparison means that the client had booked each cost and
    // prize as the server did. Whatever a test checks afterwards is the reloaded state.
    void ExpectSameAsServer() {
        const Belongings shown = Belongings::Read();
        Play("restart");
        EXPECT_EQ(shown.Compare(Belongings::Read()), "");
    }
    // Builds an order for different request types. The requires checks fill count and ticketItemId
    // where the type has them, so a count passed for a type without that field is dropped without
    // an error.
    template <class REQ>
    static REQ Order(int32_t box, int32_t count = 1, int32_t group = 1) {
        REQ req;
        req.luckyBoxId = box;
        req.luckyBoxGroupId = group;
        if constexpr (requires { req.count; }) req.count = count;
        if constexpr (requires { req.ticketItemId; }) req.ticketItemId = ticket;
        return req;
    }
};

}  // namespace

// Trailing zeros are cut as well: 1 of 8 gives 12.5% and not 12.5000%, and 50 of 1000 gives 5%. A
// total of 0 must give 0% instead of dividing by it.
TEST(LuckyBoxRate, HasUpToFourDecimals) {
    for (const auto& [rate, total, text] : std::vector<std::tuple<int, int, std::string>>{
             {1, 3, "33.3333%"}, {1, 8, "12.5%"}, {5, 10000, "0.05%"}, {50, 1000, "5%"}, {0, 0, "0%"}})
        EXPECT_EQ(VtUILayoutLuckyBoxRateSlot::GetRateText(rate, total), text);
}

TEST_F(LuckyBoxTest, ChargesTheSalePriceThatItShows) {
    // Exactly the sale price of ten draws, so the first purchase just succeeds and leaves nothing
    // for another.
    ServerWallet().heart = 200;
    Open(heartBox);
    // A price that the player can't pay has another colour.
    const auto isTenWhite = [] {
        // The node is looked up at each call, so the second check reads the label as it is after
        // the purchase.
        const Node* ten = VtUIWindowLuckyBoxInfo::Window()->GetNode().FindDeep("Ten");
        return ten->Find("Price/Amount")->Get<Label>()->GetColor() == Color(1);
    };
    EXPECT_TRUE(isTenWhite());
    // After the purchase the balance is 0, so the last tap on One must not even bring up the
    // confirmation.
    Play(R"(expect LuckyBox_Popup_Info/Ten/Price/Amount 200
            tap LuckyBox_Popup_Info/Ten
            tap LuckyBox_Confirm/Ok
            tap LuckyBox_Progress_Loading/Skip
            tap LuckyBox_Result/Confirm
            tap LuckyBox_Popup_Info/One
            expect !LuckyBox_Confirm)");
    EXPECT_FALSE(isTenWhite());
    EXPECT_EQ(Wallet().Heart(), 0);
    // The results stay in the manager after the result window has been confirmed.
    EXPECT_EQ(Boxes().GetResultList().size(), 10u);
    ExpectSameAsServer();
}

// A draw costs 5 tickets here: 23 tickets pay for 4 draws, which use 20 and leave 3. Gems and
// mileage must stay as they were.
TEST_F(LuckyBoxTest, TicketsPayForWholeDrawsAndEarnNoMileage) {
    HoldTickets(23);
    Open(gemBox);
    const int64_t gems = Wallet().Cash();
    // While the tickets cover a draw, the single draw for gems is hidden. With 3 left they no
    // longer do, and the button returns.
    Play(R"(expect !LuckyBox_Popup_Info/One
            tap LuckyBox_Popup_Info/Ticket
            tap Popup_Luckybox_Purchase/Many
            tap LuckyBox_UseTicket/Ok
            tap LuckyBox_Progress_Loading/Skip
            expect LuckyBox_Result/Prize4
            expect !LuckyBox_Result/Prize5
            expect !LuckyBox_Result/Points
            tap LuckyBox_Result/Confirm
            expect LuckyBox_Popup_Info/One)");
    EXPECT_EQ(CDUser::Mine()->GetItemCurrentCount(ticket), 3);
    EXPECT_EQ(Wallet().Cash(), gems);
    EXPECT_EQ(Wallet().MPoint(), 500);
    ExpectSameAsServer();
}

// The count falls by one for each accepted tap, from 10 to 9 to 8. A tap 1.5 seconds into an
// opening is accepted, one after 1 second is ignored.
TEST_F(LuckyBoxTest, TheOpeningDropsEarlyTapsAndCountsDown) {
    Open(goldBox);
    Play("tap LuckyBox_Popup_Info/Ten\n tap LuckyBox_Confirm/Ok");
    const auto isShown = [](eVtWindowType type) { return VtUIGlobalWindowMgr::Get()->IsShowWindow(type); };
    // Calls the button's handler directly, so that the window's own check has to reject the early
    // tap.
    const auto tap = [] {
        VtUIWindowOf<VtUIWindowLuckyBoxLoading>(eVtWindowType::LuckyBox_Progress_Loading)->OnButton_Next();
    };
    Play("until LuckyBox_Progress_Open\n wait 1.5\n expect LuckyBox_Progress_Loading/Count 10");
    tap();
    // Waiting for the prize first matters: the opening that was just tapped could otherwise
    // satisfy the next wait, and the one second would be counted from the wrong moment.
    Until([&] { return isShown(eVtWindowType::LuckyBox_Show); });
    Until([&] { return isShown(eVtWindowType::LuckyBox_Progress_Open); });
    Play("wait 1");
    tap();
    // If the early tap had been stored instead of dropped, the opening would have moved on during
    // these 30 seconds.
    Play("wait 30\n expect LuckyBox_Progress_Open\n expect LuckyBox_Progress_Loading/Count 9");
    tap();
    Play("wait 0.6\n expect LuckyBox_Show\n expect LuckyBox_Progress_Loading/Count 8");
}

// The opening waits for a tap without limit, so it must not block the request queue, even after a
// level-up window has lain over it.
TEST_F(LuckyBoxTest, AnOpeningThatNobodyTapsHoldsUpNoRequestsAlsoAfterALevelUp) {
    Open(goldBox);
    Play("tap LuckyBox_Popup_Info/Ten\n tap LuckyBox_Confirm/Ok\n until LuckyBox_Progress_Open");
    LevelUpInfo levelUp;
    levelUp.level = 5;
    CDLevelUpResult::Get()->ShowLevelUpInfo(List<LevelUpInfo>{levelUp});
    Play("until CHR_LevelUP_Result\n wait 3\n back\n wait 1\n expect !CHR_LevelUP_Result");
    // Read before the request is sent, so a later refresh time proves that the list was answered
    // during the opening. The count of 10 shows that the opening itself didn't move.
    const double loaded = Boxes().LastRefreshTime();
    VtTask::Request(VtRequest::_LuckyBox_GetLuckyBox());
    Play("wait 2\n expect LuckyBox_Progress_Loading/Count 10");
    EXPECT_GT(Boxes().LastRefreshTime(), loaded);
}

TEST_F(LuckyBoxTest, AnOpeningResumesAfterAnotherModeThoughAPopupWaitsForIt) {
    Open(goldBox);
    Play("tap LuckyBox_Popup_Info/Ten\n tap LuckyBox_Confirm/Ok\n until LuckyBox_Progress_Open\n open Shop_Cash");
    VtUIMode::End(eVtUIMode::Shop_Cash);
    UserPopupPromotion promotion;
    promotion.purchaseType = 1;
    promotion.productItemId = 4105;
    promotion.imageUrl = "promotion_roses.png";
    VtCashPromotionMgr::Get()->SetPromotion_Nimbo({promotion});
    // The popup is requested in the middle of the opening. It has to stay back through the result
    // window too, and appear once that is confirmed.
    VtTask::Request(VtCashPromotionMgr::Get()->_ShowCashPromotion());
    Play(R"(wait 5
            expect !Popup_Event_sale
            tap LuckyBox_Progress_Loading/Skip
            expect !Popup_Event_sale
            tap LuckyBox_Result/Confirm
            until Popup_Event_sale
            tap Popup_Event_sale/Close)");
}

TEST_F(LuckyBoxTest, AnOpeningOutlastsAPauseANewDayAndASecondOrder) {
    Open(goldBox);
    Play("tap LuckyBox_Popup_Info/Ten\n tap LuckyBox_Confirm/Ok\n until LuckyBox_Progress_Open");
    // An order for another box during an opening must be ignored: it opens no ticket window and
    // must not replace the selected box, which is checked at the end.
    Boxes().BuyLuckyBox(Boxes().FindBox(gemBox), false, false);
    // The skip is one day in seconds, so the daily change happens while ten prizes are still
    // waiting to be shown.
    Play(R"(wait 1
            expect !LuckyBox_UseTicket
            pause 20
            skip 86400
            tap LuckyBox_Progress_Loading/Skip
            expect LuckyBox_Result/Prize10
            tap LuckyBox_Result/Confirm
            expect LuckyBox_Popup_Info)");
    EXPECT_EQ(Boxes().selectedData()->LBId(), goldBox);
    ExpectSameAsServer();
}

TEST_F(LuckyBoxTest, ANewDayBringsTheFreeDrawsBackToOpenWindows) {
    Start();
    // The client is already running and has loaded the old count, so the change needs the restart
    // below to become visible.
    Player().info->userLuckyBoxInfos[freeBox].freeBuyCountOnToday = 3;
    Play("restart");
    Open(freeBox);
    // The draw is cancelled, so the 3/3 in the list afterwards shows that the window behind was
    // renewed as well.
    Play(R"(expect LuckyBox_Popup_Info/Free/Left 0/3
            skip 86400
            until LuckyBox_Popup_Info/Free/Left 3/3
            tap LuckyBox_Popup_Info/Free
            tap LuckyBox_UseFreeType/Cancel
            back
            expect LuckyBox_MainList/Free/Count 3/3)");
}

// Both ways of logging in again are tried in one session, so the second round also proves that a
// new opening can start after the first was broken off.
TEST_F(LuckyBoxTest, ANewLoginEndsTheOpeningAndForgetsTheDraw) {
    for (const eVtGameStatus status : {eVtGameStatus::ReConnect, eVtGameStatus::ReLogin}) {
        Open(goldBox);
        Play("tap LuckyBox_Popup_Info/Ten\n tap LuckyBox_Confirm/Ok\n until LuckyBox_Progress_Open");
        VtGameStatus::Set(status);
        AgreeUntilQuiet(game);
        // The long wait gives an opening that is still running in the background time to bring up
        // one of its windows.
        Play("wait 70\n expect !LuckyBox_Progress_Loading\n expect !LuckyBox_Progress_Open\n expect !LuckyBox_Result");
        EXPECT_FALSE(VtLuckyBoxMgr::IsShowLBResult);
    }
    EXPECT_TRUE(Boxes().GetResultList().empty());
    EXPECT_EQ(std::string(CDLuckyBoxInfo::Get()->TitleName()), "");
}

// Here the shop is left with the back key, as a player would, and the opening has to come back by
// itself and run to its end.
TEST_F(LuckyBoxTest, AnOpeningThatWasCoveredByAnotherModeStillEnds) {
    Open(goldBox);
    Play("tap LuckyBox_Popup_Info/Ten\n tap LuckyBox_Confirm/Ok\n until LuckyBox_Progress_Open");
    Play(R"(open Shop_Cash
            back
            until LuckyBox_Progress_Open
            tap LuckyBox_Progress_Loading/Skip
            tap LuckyBox_Result/Confirm
            expect LuckyBox_Popup_Info)");
}

TEST_F(LuckyBoxTest, ABoxWithOddPricesOffersNoWayThatCannotBePaid) {
    HoldTickets(9);
    Start();
    ChangedRow<DBC_LuckyBoxInfo> box(goldBox);
    // With a price of 0 tickets, the 9 tickets give no meaningful number of draws, so the ticket
    // button must be missing and the draw for money must be offered instead.
    box.row.LBTicketItemCnt = 0;
    Open(goldBox);
    // The two steps back at the end leave the box and the list, because Open starts from the room
    // again.
    Play(
        "expect !LuckyBox_Popup_Info/Ticket\n tap LuckyBox_Popup_Info/One\n tap LuckyBox_Confirm/Cancel\n back\n back");

    box.row.LBBuyPriceType = Type_LBBuyPriceType::MATERIAL;
    Open(goldBox);
    // The order is placed past the buttons, so the manager itself has to refuse a price type that
    // has no confirmation.
    Boxes().BuyLuckyBox(Boxes().FindBox(goldBox), false, false);
    Play(R"(wait 1
            expect !LuckyBox_Confirm
            expect !LuckyBox_Popup_Info/One
            expect LuckyBox_Popup_Info/MaterialTen
            back
            expect LuckyBox_MainList/MaterialOne
            shot lucky-material.png)");
}

TEST_F(LuckyBoxTest, AFailureOfTheListIsOnlyShownIfTheSessionIsLost) {
    Start();
    // An expectation that starts with an exclamation mark demands absence: the first code must
    // stay silent, the second must show a window with this button text.
    for (const auto& [code, seen] :
         {std::pair("NIMBO_INVALIDPARAMETER", "!QvGameServer_Error"), {"INVALID_SESSION_USER_ID", "text:확인"}}) {
        Play(std::string("fail ") + code);
        VtTask::Request(VtRequest::_LuckyBox_GetLuckyBox());
        Play(std::string("wait 3\n expect ") + seen);
    }
}

// Boxes 1 and 2 are stored as seen, so 3 and 4 count as new. Taking the mark from 4 must leave
// that of 3.
TEST_F(LuckyBoxTest, ABoxThatIsAddedLaterLeavesTheMarksOfTheOthers) {
    for (const char* key : {"1", "2"}) Player().etcData["LuckyBoxTagInfo"][key] = "False";
    Start();
    GetLuckyBoxRes offer;
    RefusalOf(game, GetLuckyBoxReq(), &offer);
    List<LuckyBox> earlier = offer.luckyBoxes;
    std::erase_if(earlier, [](const LuckyBox& box) { return box.id == heartBox; });
    // The list without heartBox is set before the marks are loaded, so that box is unknown at the
    // time the marks are matched with the list.
    Boxes().SetByNimbo(earlier, {});
    VtTask::Request(Boxes()._Request_EtcData());
    Settle();
    Boxes().SetByNimbo(offer.luckyBoxes, {});
    Boxes().RemoveNewTag(heartBox);
    EXPECT_TRUE(Boxes().HasNew());
    std::erase_if(earlier, [](const LuckyBox& box) { return box.id == gemBox; });
    Boxes().SetByNimbo(earlier, {});
    EXPECT_FALSE(Boxes().HasNew()) << "a box that has left the list counts no more";
    Boxes().SetByNimbo(offer.luckyBoxes, {});
    Boxes().RemoveNewTag(gemBox);
    EXPECT_FALSE(Boxes().HasNew());
}

// The first draw starts a waiting time of four hours, which is the 14400 seconds skipped below.
// The server must refuse a draw in that time by itself, even if the window were passed by.
TEST_F(LuckyBoxTest, AFreeDrawComesBackWhileItsWindowIsOpen) {
    Open(freeBox);
    Play(R"(tap LuckyBox_Popup_Info/Free
            tap LuckyBox_UseFreeType/Ok
            tap LuckyBox_Progress_Loading/Skip
            tap LuckyBox_Result/Confirm
            expect LuckyBox_Popup_Info/Wait)");
    EXPECT_FALSE(Boxes().IsAvailableFreeLuckyBox());
    EXPECT_EQ(RefusalOf(game, Order<BuyFreeLuckyBoxReq>(freeBox)), Ref_CmdResult::INVALID_LUCKYBOX_COOLTIME);
    Play(R"(skip 14400
            expect !LuckyBox_Popup_Info/Wait
            tap LuckyBox_Popup_Info/Free
            tap LuckyBox_UseFreeType/Ok
            restart)");
    // Two of the three daily draws are used. The second counts although the restart cut off its
    // opening, because the order was already sent.
    EXPECT_EQ(Boxes().FindBox(freeBox)->freeCount(), 1);
}

TEST_F(LuckyBoxTest, TheButtonSparklesWhenAFreeDrawComes) {
    // With these marks no box is new, so the button has just the free draw to announce.
    for (const char* key : {"1", "2", "3", "4"}) Player().etcData["LuckyBoxTagInfo"][key] = "False";
    Start();
    // The next free draw is due 8 seconds from now. This leaves time to open the menu and see the
    // button without its sign before the effect starts.
    Boxes().FindBox(freeBox)->SetFreeData(1, VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds() + 8000, 0);
    Play("tap Room_Hud_Menu/Menu\n expect !Room_Hud_Menu/LuckyBox/Free");
    const VtLuckyBoxBtnCtrl& button = *VtUIMode::WindowMainMenu().GetWindow()->GetBelow<VtLuckyBoxBtnCtrl>(true);
    Until([&] { return button.m_effect->effectInfo.CurrentEffectCount() == 1; });
    Play("wait 0.4\n expect Room_Hud_Menu/LuckyBox/Free\n shot lucky-sparkle.png");
}

TEST_F(LuckyBoxTest, MaterialsAreFoundByName) {
    Start();
    EXPECT_TRUE(Boxes().GetLBMaterial("LuckyBoxPlain"));
    EXPECT_FALSE(Boxes().GetLBMaterial("Other"));
}

// The first failure hits the loading of the box, whose prizes must still appear after the message.
// The second hits the purchase: the box closes, the list stays filled and no gold is lost.
TEST_F(LuckyBoxTest, FailuresLeaveTheWindowsUsable) {
    Open(goldBox);
    Play("back\n fail NIMBO_INVALIDPARAMETER");
    Boxes().ShowLuckyBoxInfo(Boxes().FindBox(goldBox));
    Play(R"(until QvGameServer_Error
            tap QvGameServer_Error/One
            expect LuckyBox_Popup_Info/Prize[7]
            tap LuckyBox_Popup_Info/Ten
            fail INVALID_LUCKYBOX_ACTIVELTIME
            tap LuckyBox_Confirm/Ok
            tap Shop_Set_Timeover/One
            expect !LuckyBox_Popup_Info
            expect LuckyBox_MainList/Picture[4])");
    EXPECT_EQ(Wallet().Gold(), 1'000'000);
}

TEST_F(LuckyBoxTest, MileageBuysNothingFromABoxThatHasEndedMeanwhile) {
    Open(gemBox);
    Play("tap LuckyBox_Popup_Info/Mileage\n tap LuckyBox_MPoint/Prize[7]");
    LuckyBox terms;
    // The end time is now, and it is set on the client's box after the prize has been chosen, so
    // the check has to happen at the moment of the exchange.
    terms.endTime = VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds();
    Boxes().FindBox(gemBox)->SetByNimbo(terms);
    Play("tap LuckyBox_popup_Change/Change\n tap Shop_Set_Timeover/One\n expect !LuckyBox_MPoint");
    Play("expect LuckyBox_MainList");
    EXPECT_EQ(Wallet().MPoint(), 500);
}

// The price of ten draws is 4,500. Subtracting it once shows that repeating the unanswered request
// didn't charge a second time.
TEST_F(LuckyBoxTest, ADrawWithoutAnAnswerIsChargedOnceAndReloaded) {
    Open(goldBox);
    Play("tap LuckyBox_Popup_Info/Ten\n fail silent\n tap LuckyBox_Confirm/Ok");
    AgreeUntilQuiet(game);
    EXPECT_EQ(Wallet().Gold(), 1'000'000 - 4'500);
    ExpectSameAsServer();
}

// The result window runs without background music. A detour to the shop must start it, the way
// back must stop it again, and the room must bring it back. The result remembers that it was
// posted and offers no Share after the return.
TEST_F(LuckyBoxTest, ADetourFromTheResultHasMusicAndAllowsNoSecondPost) {
    Open(gemBox);
    Play(R"(tap LuckyBox_Popup_Info/Mileage
            tap LuckyBox_MPoint/Prize[1]
            tap LuckyBox_popup_Change/Change
            tap LuckyBox_Result/Share
            tap TimeLine_Write/Send)");
    EXPECT_FALSE(VtBGMPlay::GetCurrentPlayBGM());
    Play(R"(tap LuckyBox_Result/Prize
            tap invenroty_popup_info/ItemRecipeSlot[3]
            tap invenroty_popup_info/Shop
            expect Shop_Main)");
    EXPECT_TRUE(VtBGMPlay::GetCurrentPlayBGM());
    Play("back\n expect LuckyBox_Result\n expect !LuckyBox_Result/Share");
    EXPECT_FALSE(VtBGMPlay::GetCurrentPlayBGM());
    VtUIMode::Begin(eVtUIMode::Room);
    Settle();
    EXPECT_TRUE(VtBGMPlay::GetCurrentPlayBGM());
}

TEST_F(LuckyBoxTest, WhereToGetPointsAtTheBoxOfAPrize) {
    constexpr int32_t lastBoxPrize = 6064;
    Start();
    EXPECT_EQ(Boxes().GetLuckyBoxId(lastBoxPrize), heartBox);
    EXPECT_EQ(Boxes().GetLuckyBoxId(ticket), freeBox);  // the first of the two boxes that contain tickets
    // The jump opens the list instead of the box and must put exactly one indicator on it.
    VtGetItemMgr::OnClickQuickMove(eQuickMove::LuckyBox, List<int32_t>{lastBoxPrize});
    Play("until LuckyBox_MainList/Picture[4]\n wait 1");
    EXPECT_EQ(VtUIPanelIndicatorMgr::Get()->GetNode().GetAllBelow<VtUIIndicator>(false).size(), 1u);
}

TEST_F(LuckyBoxTest, TheDeveloperModeDrawsForNothing) {
    Open(goldBox);
    // Switched after the box has been loaded, so the draws are made without the server. They cost
    // no gold but still add 100 points to the 500 of this account.
    VtNetworkState::Kind = eVtNetworkKind::Client;
    Play(R"(tap LuckyBox_Popup_Info/Ten
            tap LuckyBox_Confirm/Ok
            tap LuckyBox_Progress_Loading/Skip
            expect LuckyBox_Result/Prize10
            tap LuckyBox_Result/Confirm
            expect LuckyBox_Popup_Info/Prize[7])");
    EXPECT_EQ(Wallet().Gold(), 1'000'000);
    EXPECT_EQ(Wallet().MPoint(), 600);
}

// Keys 1, 2 and 4 mark their boxes as seen, so box 3 is the new one. Key 77 belongs to no box and
// is dropped at the start.
TEST_F(LuckyBoxTest, TheMarksOfSeenBoxesAreStoredAndSurviveAnEmptyList) {
    auto& stored = Player().etcData["LuckyBoxTagInfo"];
    for (const char* key : {"1", "2", "4", "77"}) stored[key] = "FALSE";
    Start();
    EXPECT_FALSE(Player().etcData["LuckyBoxTagInfo"].Find("77"));
    EXPECT_TRUE(Boxes().HasNew());
    Open(gemBox);
    EXPECT_FALSE(Boxes().HasNew());
    Play("restart\n tap Room_Hud_Menu/Menu\n expect !Room_Hud_Menu/LuckyBox/New\n expect Room_Hud_Menu/LuckyBox/Free");

    // An empty list must not be taken to mean that the boxes are gone, or the cleaning that
    // dropped key 77 would delete the four good marks too.
    Boxes().SetByNimbo({}, {});
    VtTask::Request(Boxes()._Request_EtcData());
    Settle();
    EXPECT_EQ(Player().etcData["LuckyBoxTagInfo"].size(), 4u);
}

TEST_F(LuckyBoxTest, TheServerRefusesWhatIsNotOnOffer) {
    using enum Ref_CmdResult;
    // Each balance lies just below what is needed: a draw from gemBox takes 5 tickets, and 499
    // gold and 399 points are too little for the orders below.
    HoldTickets(4);
    ServerWallet().gold = 499;
    ServerWallet().mPoint = 399;
    Start();
    EXPECT_EQ(RefusalOf(game, Order<BuyLuckyBoxMoneyReq>(goldBox)), NOT_ENOUGH_PRICE);
    EXPECT_EQ(RefusalOf(game, Order<BuyLuckyBoxMoneyReq>(gemBox, 7)), INVALID_LUCKYBOX_COUNT);
    EXPECT_EQ(RefusalOf(game, Order<BuyLuckyBoxMoneyReq>(gemBox, 1, 2)), INVALID_LUCKYBOX_ID);
    EXPECT_EQ(RefusalOf(game, Order<BuyLuckyBoxMoneyReq>(freeBox)), INVALID_LUCKYBOX_ID);
    EXPECT_EQ(RefusalOf(game, Order<BuyFreeLuckyBoxReq>(gemBox)), INVALID_LUCKYBOX_ID);
    EXPECT_EQ(RefusalOf(game, Order<BuyLuckyBoxTicketReq>(gemBox)), INVALID_LUCKYBOX_TICKET);
    EXPECT_EQ(RefusalOf(game, Order<BuyLuckyBoxTicketReq>(goldBox, -1)), INVALID_LUCKYBOX_COUNT);
    // Prize 27 fails for lack of points, prize 11 can't be had from gemBox, and goldBox takes no
    // points whatever the prize is.
    for (const auto& [box, prize, code] : {std::tuple(gemBox, 27, NOT_ENOUGH_PRICE),
                                           {gemBox, 11, NIMBO_INVALIDPARAMETER},
                                           {goldBox, 11, INVALID_LUCKYBOX_NOT_USE_MPOINT}}) {
        auto req = Order<BuyLuckyBoxGoodsReq>(box);
        req.luckyBoxRewardId = prize;
        EXPECT_EQ(RefusalOf(game, req), code);
    }
    // A refused order that had still taken something would show up here as a difference after the
    // restart.
    ExpectSameAsServer();
}

TEST_F(LuckyBoxTest, TheServerKeepsDailyLimitsAndItsPromise) {
    ServerWallet().heart = ServerWallet().cashFree = 100'000;
    Start();
    std::map<int32_t, int32_t> drawn;
    for (int i = 0; i < 40; ++i) {
        BuyLuckyBoxMoneyRes res;
        ASSERT_EQ(RefusalOf(game, Order<BuyLuckyBoxMoneyReq>(heartBox, 10), &res), Ref_CmdResult::SUCCESS);
        // Counted before the next order overwrites the answer, so drawn holds prizes from heartBox
        // alone.
        for (const int32_t prize : res.rewardIds) ++drawn[prize];
        ASSERT_EQ(RefusalOf(game, Order<BuyLuckyBoxMoneyReq>(gemBox, 10), &res), Ref_CmdResult::SUCCESS);
        EXPECT_GE(std::ranges::max(res.rewardIds), 23) << "ten draws promise one of the better prizes";
    }
    // Prizes 35 and 36 have a daily limit.
    EXPECT_EQ(drawn[35], 2);
    EXPECT_EQ(drawn[36], 1);
    Open(heartBox);
    // The two limited prizes are marked as sold out, so a second mark exists and a third doesn't.
    // After a day the marks must vanish from the open rate window.
    Play(R"(expect LuckyBox_Popup_Info/SoldOut[2]
            expect !LuckyBox_Popup_Info/SoldOut[3]
            tap LuckyBox_Popup_Info/Rates
            expect LuckyBox_Popup_Rate/SoldOut[2]
            skip 86400
            until !LuckyBox_Popup_Rate/SoldOut)");
}
