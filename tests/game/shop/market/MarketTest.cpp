// The market in the running game.
#include "core/time/VtUtilTime.h"
#include "data/indexes/VtNetGameData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Toggle.h"
#include "game/AnswerLocally.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/BagTest.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/shop/market/CDCaptcha.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "game/shop/market/VtUIWindowMarketReady.h"
#include "game/shop/market/VtUIWindowMarketSearch.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/net/dbitems.h"
#include "generated/net/localitems.h"
#include "net/VtNetwork.h"
#include "standin/game/people/Neighbours.h"
#include "ui/layout/VtUILayoutScrollView.h"

namespace {

using testing::ElementsAre;

// Plays the market through its windows and compares what the game believes with what the server
// holds. Me() and Market() are the game's side, while Player() and Server() are the server's. Most
// tests prepare the server, call StartWith to begin the game with certain items, and then run
// scripts of taps. Changes made to the server after that are unknown to the game until it asks
// again, and several tests rely on this. The last two tests replace the server's answers with
// local ones.
class MarketTest : public BagTest {
protected:
    static constexpr int32_t Wheat = 1002;
    // AddOffer puts its sales under this id, and tests use the same id to change or inspect them
    // on the server.
    static constexpr const char* Seller = "1000001.standin";

    static CDMarket& Market() { return *CDMarket::Get(); }
    static int32_t Held(int32_t itemId) { return Me().Inventory->GetMyItemCount(itemId); }
    static int64_t Gold() { return Me().Profile->Gold(); }
    // Stacks are compared from the server's side: for each stack it holds, the game must show the
    // same count.
    void ExpectSameAsServer() {
        EXPECT_EQ(Gold(), Player().info->gameData->gold);
        EXPECT_EQ(Market().GetNimboMySales().size(), Player().sales.size());
        EXPECT_EQ(Me().Inventory->UniqItems().size(), Player().info->dressroomItems.size());
        for (const auto& [itemId, stack] : Player().info->stackItemInventory) EXPECT_EQ(Held(itemId), stack.count);
    }

    // Opens the form in which the player offers the first material for sale.
    void BeginSale() { Play("open Market_Main\ntap Market_Main/SignUp\ntap Market_Select/SelectSlot"); }
    // Lets another player offer an item at a lower price than any neighbour.
    void AddOffer(int32_t itemId, int32_t count) {
        game.World().MakeHome(Seller);
        List<UserMarketSale>& sales = Server().players.Get(Seller).sales;
        // The id comes from the length of the list before the insertion: "offer0", "offer1" and so
        // on. That keeps the ids distinct as long as no sale is removed in between.
        sales.push_back({.saleId = "offer" + std::to_string(sales.size()),
                         .sellerId = Seller,
                         .state = SaleOnOffer,
                         .itemId = itemId,
                         .itemPrice = 7,
                         .itemCount = count});
    }
    void ListOffers(int32_t itemId) {
        VtUIMode::WindowMarketMain()->ShowMarketWindowByGetItem(Item(itemId));
        Settle();
        Play("tap Market_Main/ProductSlot");
        // The captcha comes up at random, so it's reset here to keep it from interrupting the
        // purchases that follow. A test that wants one must ask for it after this call.
        CDCaptcha::Get()->ResetPassed();
    }
    // Needs the list that ListOffers opens. The offers from AddOffer are cheaper than the
    // neighbours' and so come first.
    void BuyFirst() { Play("tap Market_Sale_Info/OfferSlot\ntap popup_Market_Sale_Info/Buy"); }
};

}  // namespace

TEST_F(MarketTest, NeighboursBuyWhatIsFairlyPriced) {
    StartWith({{Carrot, 250}});
    BeginSale();
    const CDMarketReady& form = *CDMarketReady::Get();
    EXPECT_EQ(form.CountMaxValue(), 99);
    EXPECT_EQ(form.PriceValue(), 7);  // the recent sale price, which the server sends
    // With the step set to ten, one tap on the plus raises the price from 7 to 17.
    Play("tap Market_Ready/Ten\ntap Market_Ready/Price/Plus");
    EXPECT_EQ(form.PriceValue(), 17);
    // A carrot may cost 50 at most, so a step of 100 would exceed the whole range.
    EXPECT_FALSE(VtUIMode::WindowMarketReady()->m_100UnitToggledObject->Get<Button>()->GetUsable());
    // Dragging the knob onto the plus button moves it to the right end. One carrot is then offered
    // at the highest price, 50.
    Play("drag Market_Ready/Price/Knob Market_Ready/Price/Plus");
    EXPECT_EQ(VtUIMode::WindowMarketReady()->m_PriceSlider->GetValue(), 1);
    Play("tap Market_Ready/Offer");

    BeginSale();
    // The form now starts from the price asked last: one carrot at 50 makes a total of 50.
    Play("expect Market_Ready/LastAsked\nexpect Market_Ready/Total/Amount 50");
    EXPECT_FALSE(VtUIMode::WindowMarketReady()->m_10UnitToggledObject->GetValue());  // the step is 1 again
    Play("tap Market_Ready/Recent\ndrag Market_Ready/Count/Knob Market_Ready/Count/Plus\ntap Market_Ready/Offer");
    // One carrot went into the first offer and 99 into the second: 250 - 1 - 99 = 150.
    EXPECT_EQ(Held(Carrot), 150);

    // The carrots are sold while the market is closed. After a restart, the player can still collect the money.
    Play("tap Market_Main/Close\nskip 700\nwait 2");
    EXPECT_TRUE(Market().IsExistAlreadySellSale());
    Play("restart\nopen Market_Main");
    // The gold is read after the restart and before collecting, so the difference is the proceeds
    // alone.
    const int64_t before = Gold();
    Play("tap Market_Main/Collect\nexpect !Market_Main/Collect\nexpect Market_Main/OnSale");
    // The market keeps a tenth, rounded up: 99 * 7 = 693, and 69.3 becomes 70, which leaves 623.
    // The single carrot at 50 found no buyer and is still on sale.
    EXPECT_EQ(Gold() - before, 99 * 7 - 70);
    ExpectSameAsServer();
}

// Neighbours buy the first stack within minutes, and the next one only when they need more.
TEST_F(MarketTest, NeighboursBuyNoMoreThanTheyCanUse) {
    StartWith({{Carrot, 250}});
    const auto offerStack = [this] {
        BeginSale();
        Play(R"(tap Market_Ready/Recent
                drag Market_Ready/Count/Knob Market_Ready/Count/Plus
                tap Market_Ready/Offer
                tap Market_Main/Close)");
    };
    // The count uses the server's list, so it doesn't depend on when the game reloads its own.
    const auto countSold = [this] { return std::ranges::count(Player().sales, SaleSold, &UserMarketSale::state); };
    offerStack();
    Play("skip 700\nwait 2");
    EXPECT_EQ(countSold(), 1);
    offerStack();
    // Nearly two hours aren't enough for the neighbours to need another 99 carrots.
    Play("skip 7000\nwait 2");
    EXPECT_EQ(countSold(), 1);
    // Only the server's clock moves here. CatchUp then lets the server work through the time that
    // has passed, without the game playing through a day and a half.
    Server().clockAhead += std::chrono::hours(36);
    Server().CatchUp();
    EXPECT_EQ(countSold(), 2);
}

TEST_F(MarketTest, NeighboursPayLessThanTheShopAsks) {
    constexpr int32_t woodenChair = 4003;
    StartWith({{woodenChair, 1}});
    const int64_t before = Gold();
    // The details of the sale stay open while a neighbour buys the chair. They offer to take it
    // back, which is no longer possible then, so the window has to close by itself.
    Play(R"(open Market_Main
            tap Market_Main/SignUp
            tap Market_Select/Tabs/Furniture
            tap Market_Select/SelectSlot
            tap Market_Ready/Recent
            tap Market_Ready/Offer
            tap Market_Main/OnSale
            expect Market_Info/TakeBack
            skip 700
            until Market_Main/Collect
            expect !Market_Info
            tap Market_Main/Collect)");
    // Selling here must pay more than the shop would give, even after the market's share, and less
    // than the shop charges. Otherwise players could buy chairs in the shop and resell them at a
    // profit.
    EXPECT_GT(Gold() - before, Item(woodenChair)->SellPriceValue);
    EXPECT_LT(Gold() - before, Item(woodenChair)->BuyPriceValue);
}

TEST_F(MarketTest, PricesFromOutsideStayInRange) {
    StartWith({{Carrot, 1}});
    BeginSale();
    // The recent price comes from the server, so the form has to limit it. The button then fills
    // in the carrot's maximum of 50, and with a count of one the reward is 50.
    CDMarketReady::Get()->SetRecentSalePrice(INT32_MAX);
    Play("tap Market_Ready/Recent\ndrag Market_Ready/Count/Knob Market_Ready/Count/Minus");
    EXPECT_EQ(CDMarketReady::Get()->RewardValue(), 50);
}

TEST_F(MarketTest, CancellingCostsAFeeUnlessItIsTooLate) {
    StartWith({{Carrot, 5}});
    BeginSale();
    Play("tap Market_Ready/Offer\ntap Market_Main/OnSale");
    const int64_t before = Gold();
    // Only the game's copy of the gold changes, so it's the game that refuses. The true amount is
    // put back before the second try.
    Me().Profile->SetGold(0);
    Play("tap Market_Info/TakeBack\nexpect NotEnough_Gold\nback");
    Me().Profile->SetGold(before);
    Play("tap Market_Info/TakeBack");
    // The form offers one carrot at 7 by default. Five percent of that is 0.35, which is rounded
    // up to a fee of 1.
    EXPECT_EQ(Gold(), before - 1);
    EXPECT_EQ(Held(Carrot), 5);

    BeginSale();
    Play("tap Market_Ready/Offer\ntap Market_Main/OnSale");
    // The sale is marked as sold on the server alone, so the window still offers to take it back.
    // The server's refusal has to lead to the money instead of to an error.
    Player().sales[0].state = SaleSold;
    Play("tap Market_Info/TakeBack\nexpect Market_AlreadySoldout\ntap text:확인\nexpect Market_Main/Collect");
    ExpectSameAsServer();
}

TEST_F(MarketTest, ClothesAreSoldByThePiece) {
    StartWith({});
    const size_t before = Me().Inventory->UniqItems().size();
    // The first tab is empty because the player starts without materials. The clothes are there
    // from the start.
    Play(R"(open Market_Main
            tap Market_Main/SignUp
            expect Market_Select/Empty
            tap Market_Select/Clothes
            tap Market_Select/SelectSlot
            tap Market_Ready/Offer)");
    // A piece of clothing has no count to reduce, so the offered piece itself leaves the
    // inventory, and cancelling brings it back.
    EXPECT_EQ(Me().Inventory->UniqItems().size(), before - 1);
    Play("tap Market_Main/OnSale\ntap Market_Info/TakeBack");
    EXPECT_EQ(Me().Inventory->UniqItems().size(), before);
    ExpectSameAsServer();
}

// Neighbours buy clothes even when their wardrobes are full. This way, players who sell many clothes never run out of
// buyers.
TEST_F(MarketTest, NeighboursBuyClothesThoughTheirWardrobesAreFull) {
    StartWith({});
    for (const Text& neighbour : GetNeighbours()) {
        Server().Act(neighbour, GetUserMarketUseLimitCountReq());
        // With no slots at all, a wardrobe can't have room for the piece, so the sale can't be due
        // to luck.
        Server().players.Get(neighbour).info->currentSlotCountOfDressroom = 0;
    }
    Play(R"(open Market_Main
            tap Market_Main/SignUp
            tap Market_Select/Clothes
            tap Market_Select/SelectSlot
            tap Market_Ready/Offer
            skip 700
            until Market_Main/Collect)");
}

TEST_F(MarketTest, ATabThatIsTappedWhileTheWindowOpensIsIgnored) {
    LogIn(Account::Rich);
    Play("hurry tap item:4123");
    // This waits only until the window is shown, so the next tap still falls into its opening. A
    // second later the sign-up button must be there, which means that the tab hasn't changed.
    Until([] { return VtUIMode::WindowMarketMain().IsShown(); });
    Play("hurry tap Market_Main/Buy\nwait 1\nexpect Market_Main/SignUp");
}

TEST_F(MarketTest, TheStallShowsThoughItsReloadFails) {
    StartWith({{Carrot, 5}});
    BeginSale();
    Play("tap Market_Ready/Offer\ntap Market_Main/Close\nrestart");
    // The request made on opening fails, so the sale can only come from the data that the game
    // loaded when it started.
    Play("fail NIMBO_INVALIDPARAMETER\nopen Market_Main\nexpect Market_Main/OnSale");
}

TEST_F(MarketTest, AnEmptyStallIsAskedForOnlyIfItsListNeverCame) {
    StartWith({});
    // A market object of its own is used, because the game's has already received its list. An
    // empty list counts as received. Otherwise a player without sales would cause a request each
    // time.
    CDMarket market;
    EXPECT_TRUE(market.IsUpdateList());
    market.SetNimboMySales({});
    EXPECT_FALSE(market.IsUpdateList());
}

TEST_F(MarketTest, PurchasesPayTheSellerAndUseUpTheAllowance) {
    LogIn(Account::Rich);
    AddOffer(Wheat, 3), AddOffer(Wheat, 4), AddOffer(Wheat, 5);
    StartWith({});
    // One purchase is left for today. The three attempts below are one that comes too late, one
    // that succeeds and one that is over the limit.
    Player().info->marketUseLimitCount = 1;
    ListOffers(Wheat);
    const int64_t before = Gold();

    // The list is already on the screen, so the game still shows this offer and learns only from
    // the server that it's gone.
    Server().players.Get(Seller).sales[0].state = SaleSold;
    BuyFirst();
    Play("expect Market_Buy_Failed_Sold_Out\ntap text:확인");
    BuyFirst();
    // The failed attempt used up neither gold nor allowance, and its row is gone. The second offer
    // is now the first, with 4 pieces at 7 gold, which cost 28.
    EXPECT_EQ(Held(Wheat), 4);
    EXPECT_EQ(Gold(), before - 28);
    EXPECT_EQ(Server().players.Get(Seller).sales[1].buyerId, Player().playerId);
    BuyFirst();
    Play("expect Market_UseLimit\ntap text:확인");
    // The third attempt is stopped by the game itself and sends nothing.
    EXPECT_EQ(CountAsked<BuySaleReq>(), 2);
    ExpectSameAsServer();
}

TEST_F(MarketTest, TheAllowanceComesBackAlsoAfterAFailedRequest) {
    StartWith({});
    Market().SetTodayMarketPurchaseCount(0, false);
    // The request that would renew the allowance is refused once, just when the day changes.
    Server().Spoil<GetUserMarketUseLimitCountReq>({.refuse = Ref_CmdResult::NIMBO_INVALIDPARAMETER});
    AllowError("");
    Play("skip 86400\nwait 5");
    EXPECT_FALSE(Market().IsPossiblePurchase());
    // The game has to ask again by itself within five minutes. If it waited for the next day, the
    // player couldn't buy anything until then.
    Play("skip 300\nwait 5");
    EXPECT_EQ(Market().TodayRemainPurchaseCount(), 100);
}

TEST_F(MarketTest, TheNewDayIsTheServersWhateverTheDeviceSays) {
    // The server's clock is an hour behind the device's, so the device reaches the new day first.
    Server().clockAhead = -std::chrono::hours(1);
    StartWith({});
    const TimeSpan left = VtUtil::GetNextDailyResetTime(eStandardTime::Kst) - VtNetworkState::CalculateServerKstNow();
    // The cast drops fractions of a second. The nine seconds of waiting make up for that and leave
    // time for the request.
    const auto skip = [this](TimeSpan time) {
        Play("skip " + std::to_string(std::chrono::duration_cast<std::chrono::seconds>(time).count()) + "\nwait 9");
    };
    // By the device's clock, the new day began half an hour ago. By the server's, it's still half
    // an hour away, so nothing may be asked yet.
    skip(left - std::chrono::minutes(30));
    EXPECT_EQ(CountAsked<GetUserMarketUseLimitCountReq>(), 0);
    skip(std::chrono::minutes(30));
    EXPECT_EQ(CountAsked<GetUserMarketUseLimitCountReq>(), 1);
}

TEST_F(MarketTest, ARequiredCodeMustBeTypedOnce) {
    StartWith({});
    ListOffers(Wheat);
    // This has to follow ListOffers, which resets the captcha. Here the captcha is required, so it
    // comes up without the usual chance.
    CDCaptcha::Get()->TryUseCaptcha(0, true);
    BuyFirst();
    EXPECT_EQ(CountAsked<BuySaleReq>(), 0);
    // The popup is still open after the blocked attempt, so Buy is tapped again once the code is
    // typed. The purchase then goes through, and the code isn't asked for a second time.
    Play("shot market-code.png\ntype " + CDCaptcha::Get()->CaptchaValue() + "\ntap popup_Market_Sale_Info/Buy");
    EXPECT_GT(Held(Wheat), 0);
    EXPECT_FALSE(CDCaptcha::Get()->IsCheckCaptcha());
}

TEST_F(MarketTest, WhatDoesNotFitIsMailedAndALostReplyReloads) {
    StartWith({});
    ListOffers(Wheat);
    const size_t mails = Player().mails.size();
    // Only the server learns that the inventory has no room. The old number is kept, so that the
    // second purchase fits again.
    const int32_t slots = std::exchange(Player().info->currentSlotCountOfStackItemInventory, 0);
    BuyFirst();
    EXPECT_EQ(Held(Wheat), 0);
    // The goods are paid for, so they must not be lost: they arrive as one mail, and the inventory
    // stays as it was.
    EXPECT_EQ(Player().mails.size(), mails + 1);

    Player().info->currentSlotCountOfStackItemInventory = slots;
    // The server carries out this purchase, but its reply doesn't arrive. The game can't know the
    // outcome, so it shows a message and loads everything again.
    Play("tap Market_Sale_Info/OfferSlot\nfail silent\ntap popup_Market_Sale_Info/Buy\nuntil text:확인\ntap text:확인");
    // While the game reloads, there may be no user yet. That is checked first, because Held reads
    // the user's inventory.
    Until([] { return CDUser::Mine() && Held(Wheat) > 0; });
    Settle();
    ExpectSameAsServer();
}

TEST_F(MarketTest, ASoldSaleShowsItsBuyerUnlessBlocked) {
    const Text buyerId = GetNeighbours()[0];
    LogIn(Account::Rich);
    Player().sales.push_back(
        {.saleId = "1", .state = SaleSold, .itemId = Wheat, .itemPrice = 7, .itemCount = 1, .buyerId = buyerId});
    StartWith({});
    Play("open Market_Main");
    const auto hasPhoto = [](const VtUILayoutMarketSlot* slot) {
        return bool(slot->m_Face->photo->m_UITexture->GetTexture());
    };
    // The photo is loaded separately and arrives later than the slot, so the test waits for a slot
    // that has its texture.
    Until([&] {
        return std::ranges::any_of(VtUIMode::WindowMarketMain()->GetNode().GetAllBelow<VtUILayoutMarketSlot>(false),
                                   hasPhoto);
    });
    Play("expect Market_Main/StallSlot/Name Bori");
    // The name is chosen when the slots are filled, so the window is closed and opened again. A
    // blocked buyer then appears under a general word for a neighbour.
    CDFriend::Get()->SetBlockNimboPlayerIds({buyerId});
    Play("tap Market_Main/Close\nopen Market_Main\nexpect Market_Main/StallSlot/Name 이웃");
}

TEST_F(MarketTest, BlockedSellersAreLeftOut) {
    StartWith({});
    List<Text> everybody;
    for (const Text& neighbour : GetNeighbours()) everybody.push_back(neighbour);
    CDFriend::Get()->SetBlockNimboPlayerIds(everybody);
    ListOffers(Wheat);
    // With all sellers blocked, there is nothing to list. A message appears in place of the
    // offers, and the product's count agrees with it.
    Play("expect !Market_Sale_Info\ntap text:확인\nexpect Market_Main/ProductSlot/Count 0");
}

TEST_F(MarketTest, TheOffersOfAPlayerWhoHasJustBeenBlockedAreGone) {
    StartWith({});
    ListOffers(Wheat);
    // Slots are numbered from 1, so OfferSlot[3] is the last of three offers. Blocking the seller
    // from the popup has to close the popup too, as its offer no longer exists.
    Play(R"(expect Market_Sale_Info/OfferSlot[3]
            tap Market_Sale_Info/OfferSlot
            tap popup_Market_Sale_Info/Profile
            tap Profile_Friend/Block
            tap Friend_Block_Ask/Ok
            expect !popup_Market_Sale_Info
            expect Market_Sale_Info/OfferSlot[2]
            expect !Market_Sale_Info/OfferSlot[3])");
}

TEST_F(MarketTest, TheOffersLeadToARegistrationAndBack) {
    StartWith({{Wheat, 2}});
    ListOffers(Wheat);
    // No offer is as large as fifty, so that filter empties the list until it's set back to one.
    // The form returns to the offers both when it's closed and after an offer is made. One of the
    // two pieces of wheat is then left.
    Play(R"(tap Market_Sale_Info/Fifty
            tap Market_Sale_Info/Refresh
            expect Market_Sale_Info/Empty
            tap Market_Sale_Info/Least/One
            tap Market_Sale_Info/Refresh
            tap Market_Sale_Info/SellMine
            tap Market_Ready/Close
            expect Market_Sale_Info/OfferSlot
            tap Market_Sale_Info/SellMine
            tap Market_Ready/Offer
            expect Market_Sale_Info/Owned 1
            tap Market_Sale_Info/Close
            tap Market_Main/SignUp
            tap Market_Select/Close)");
    // Closing the selection leaves the market altogether and doesn't return to the stall.
    EXPECT_EQ(VtUIMode::Current(), VtUIMode::Default());
}

TEST_F(MarketTest, OffersComeByPagesAndNeitherAPurchaseNorAFailureSkipsAny) {
    LogIn(Account::Rich);
    // These 30 offers and three from neighbours make 33, which is more than one page of 20.
    for (int32_t count = 1; count <= 30; ++count) AddOffer(Wheat, count);
    StartWith({});
    ListOffers(Wheat);
    VtUILayoutScrollView& list = *VtUIMode::WindowMarketSearch()->MarketSearchLayoutScrollView;
    // Only entries that carry an offer are counted. The list may hold others, which have no such
    // data.
    const auto countRows = [&] {
        return std::ranges::count_if(list.GetLayoutItems(), [](const auto& item) {
            return item->template GetDrawData<VtUILayoutMarketSearchSlot::MarketSlotData>();
        });
    };
    EXPECT_EQ(countRows(), 20);
    // The purchase shortens the server's list by one. A next page that simply started at offer 20
    // would now skip one.
    BuyFirst();
    const auto scrollTo = [&](auto position) {
        list.SetShowPosition(position, {}, true, true);
        Play("wait 1");
    };
    Play("fail NIMBO_INVALIDPARAMETER");
    // Reaching the end asks for the next page, and this request fails. The 19 rows that are left
    // must stay.
    scrollTo(list.mMaxPosition());
    Play("tap QvGameServer_Error/One");
    EXPECT_EQ(countRows(), 19);
    // A value-initialized position is the top of the list. The list moves there first, so that the
    // next scroll reaches the end anew and asks again.
    scrollTo(decltype(list.mMaxPosition()){});
    for (int turn = 0; turn < 4; ++turn) scrollTo(list.mMaxPosition());
    EXPECT_EQ(countRows(), 29 + 3);  // 29 of the offers added above remain, and 3 come from neighbours
    Play("back\nexpect Market_Main/ProductSlot/Count 32");
    // These are the first page, the failed request and two more that succeed. The other scrolls to
    // the end ask for nothing.
    EXPECT_EQ(CountAsked<GetSalesByItemIdReq>(), 4);
}

TEST_F(MarketTest, APageWithNothingNewIsTheLast) {
    LogIn(Account::Rich);
    for (int32_t count = 1; count <= 60; ++count) AddOffer(Wheat, count);
    // All offers share one id, so the second page contains nothing that the list doesn't know
    // already.
    for (UserMarketSale& sale : Server().players.Get(Seller).sales) sale.saleId = "same";
    StartWith({});
    ListOffers(Wheat);
    VtUILayoutScrollView& list = *VtUIMode::WindowMarketSearch()->MarketSearchLayoutScrollView;
    list.SetShowPosition(list.mMaxPosition(), {}, true, true);
    Play("wait 3");
    // There are 60 offers, so a count alone would call for a third page. The list has to stop when
    // a page adds nothing, or it would go on asking at its end.
    EXPECT_EQ(CountAsked<GetSalesByItemIdReq>(), 2);
}

TEST_F(MarketTest, TheSlotsAreThoseOfTheStepThatWasBought) {
    StartWith({});
    // The stall has the last extension in the table. The test makes the game expect another extension, which doesn't
    // exist.
    const int32_t last = std::exchange(VtNetGameData::Get().MarketExpandMaxId, INT32_MAX);
    Market().SetMyMarketSlotInfo(last);
    // The table's limit is shared by the whole program, so it's put back before the check, which
    // may fail.
    VtNetGameData::Get().MarketExpandMaxId = last;
    // The stall has no sales, so all slots of the step are empty. The number comes from the step
    // that was bought and not from the one after it.
    EXPECT_EQ(Market().GetEmptyMyMarketSlot(), DBC_MarketExpandData::GetData(last, true)->MaxCnt);
}

TEST_F(MarketTest, SixKeywordsAreKeptOnTheServer) {
    StartWith({});
    // The newest word comes first, and a word that differs only in case replaces the older one, so
    // "Egg" takes the place of "egg". The bar is removed from words: "5|5" becomes "55", and "|"
    // becomes empty and is dropped.
    for (const char* word : {"1", "2", "egg", "4", "5|5", "6", "Egg", "|"}) Market().AddKeyword(word);
    Play("open Market_Main\ntap Market_Main/Tabs/Buy\ntap Market_Main/Find");
    // The field is still empty, so Find must not send a search.
    EXPECT_EQ(CountAsked<SearchSaleSummaryReq>(), 0);
    Play("tap Market_Main/Field\ntype \"당 근\"\ntap Market_Main/Find\nrestart");
    // The space is removed from the typed word. It's the seventh, so the oldest word, "1", drops
    // out. The list is read after a restart, so it comes from the server.
    EXPECT_THAT(Market().MarketKeywordList, ElementsAre("당근", "Egg", "6", "55", "4", "2"));
}

TEST_F(MarketTest, WordsThatDifferOnlyInCaseShareAButton) {
    game.language = VtLanguage::_Eng;
    StartWith({});
    // The typed word takes the first button, and the suggestion that differs only in its capital
    // gets none. Carrot follows at once, and there are still six buttons.
    Play(R"(open Market_Main
            tap Market_Main/Tabs/Buy
            tap Market_Main/Field
            type wheat
            tap Market_Main/Find
            tap Market_Main/History
            expect Market_Main/Word1 wheat
            expect Market_Main/Word2 Carrot
            expect Market_Main/Word3 Tomato
            expect Market_Main/Word6)");
}

TEST_F(MarketTest, AFriendsStandSellsOut) {
    LogIn(Account::Rich);
    AddOffer(Wheat, 3), AddOffer(Chair, 1);
    StartWith({});
    CDFriendHome& host = *VtGlobalUserMgr::Get()->FriendData();
    host.Profile->SetNickName("Mori");
    // The stand is filled directly in the host's data. Two of its four slots are taken, which is
    // why the script expects two free ones.
    host.NimboFriendSales = Server().players.Get(Seller).sales;
    host.SignUpMaxSlotCount = 4;
    // The same object opens the player's own market at home. The field type makes it open the
    // host's stand.
    ObjectManager::instance->SetCurFieldType(FieldType::FriendHome);
    CDCaptcha::Get()->ResetPassed();
    Play(R"(tap item:4123
            until Market_Friend/FriendSlot
            expect Market_Friend/Free[2]
            tap Market_Friend/FriendSlot
            expect popup_Market_Sale_Info/Nickname Mori
            tap popup_Market_Sale_Info/Buy
            expect Market_Friend/SoldOut
            shot market-friend.png
            tap Market_Friend/Close)");
    EXPECT_EQ(Held(Wheat), 3);

    // During the visit, the player buys carrots on the market. The friend's stand doesn't change.
    ListOffers(Carrot);
    BuyFirst();
    EXPECT_GT(Held(Carrot), 0);
    // The offer that was bought at the stand also stays in the list, marked as sold out. So there
    // are still two after both purchases.
    EXPECT_EQ(host.NimboFriendSales.size(), 2);
}

TEST_F(MarketTest, TheDeveloperModeTradesByLocalKeys) {
    StartWith({});
    VtDBMarketItem item;
    item.MarketItemState = eMarketItemState::IsAlreadySell;
    item.UniqueKey = 7;
    item.ItemId = Wheat;
    item.ItemCount = 2;
    // This is the price of one piece. Two of them make the 1,200 that the window has to show.
    item.RewardUnitValue = 600;
    Market().AddMarketItem(item);
    // The switch follows StartWith, so the game still starts with the server's data. From here on,
    // requests go to the function below.
    VtNetwork::Kind = eVtNetworkKind::Client;
    std::vector<int64_t> keys;
    Hooks::developerRequest = [&](std::shared_ptr<Req_Base> req, std::shared_ptr<VtCommandFunction> func, double) {
        // Requests that the test doesn't care about get an empty object, so that the game can
        // carry on.
        std::string reply = "{}";
        if (const auto* collect = dynamic_cast<REQ_MARKET_RECEIVE_REWARD*>(req.get())) {
            keys.push_back(collect->MarketUniqueKey);
            reply = R"({"Remove_MarketUniqueKey":7})";
        } else if (dynamic_cast<REQ_MARKET_PRODUCT_LIST*>(req.get())) {
            reply = R"({"ProductItemIdDict":{"1002":1}})";
        } else if (dynamic_cast<REQ_MARKET_PRODUCT_DETAIL*>(req.get())) {
            // Entry 8 is empty and must not be shown as an offer. If it were, the first row could
            // be the wrong one, and the list wouldn't be empty after the purchase.
            reply = R"({"ItemId":1002,"UserProfileDict":{"9":{}},"UserProductDict":{"8":{},
                        "9":{"UniqueKey":9,"ItemId":1002,"ItemCount":1,"RewardUnitValue":5}}})";
        } else if (const auto* buy = dynamic_cast<REQ_MARKET_PURCHASE*>(req.get())) {
            keys.push_back(buy->MarketUniqueKey);
            reply = R"({"Remove_MarketUniqueKey":9,"PurchaseItemId":1002})";
        }
        return ReplyLocally(func, reply);
    };
    Play(
        "open Market_Main\nexpect Market_Main/Sale/Amount 1,200\ntap Market_Main/Collect\nexpect !Market_Main/Collect");
    ListOffers(Wheat);
    BuyFirst();
    Play("expect Market_Sale_Info/Empty");
    // The first key is from the sale that was collected and the second from the offer that was
    // bought.
    EXPECT_THAT(keys, ElementsAre(7, 9));
    // The function refers to local variables of this test, so it must not be called once the test
    // has ended.
    StopAnsweringLocally();
}

TEST_F(MarketTest, TheDeveloperModeRegistersCancelsAndExpands) {
    StartWith({{Carrot, 5}});
    VtNetwork::Kind = eVtNetworkKind::Client;
    Hooks::developerRequest = [&](std::shared_ptr<Req_Base> req, std::shared_ptr<VtCommandFunction> func, double) {
        if (const auto* offer = dynamic_cast<REQ_MARKET_SIGNUP*>(req.get())) {
            RES_MARKET_SIGNUP res;
            // The reply repeats the item and the count from the request, so the sale on the stall
            // is the one that was offered.
            VtDBMarketItem& item = res.AddMarketItem.Make();
            item.MarketItemState = eMarketItemState::Normal;
            item.UniqueKey = 7;
            item.ItemId = offer->ItemId;
            item.ItemCount = offer->ItemCount;
            return ReplyLocally(func, JsonMapper::ToJson(res));
        }
        if (const auto* cancel = dynamic_cast<REQ_MARKET_CANCEL*>(req.get()))
            return ReplyLocally(func, R"({"Remove_MarketUniqueKey":)" + std::to_string(cancel->MarketUniqueKey) + "}");
        return ReplyLocally(func,
                            dynamic_cast<REQ_MARKET_OPEN_SLOT*>(req.get()) ? R"({"NextMarketExpandId":2})" : "{}");
    };
    BeginSale();
    Play("tap Market_Ready/Offer\ntap Market_Main/OnSale");
    // One sale is on the stall, so 3 empty slots mean 4 in all. Cancelling frees the fourth, and
    // the second step raises the number to 6.
    EXPECT_EQ(Market().GetEmptyMyMarketSlot(), 3);
    Play(
        "tap Market_Info/TakeBack\nexpect !Market_Main/OnSale\ntap Market_Main/AddSlot\ntap "
        "invenroty_popup_expand/Buy");
    EXPECT_EQ(Market().GetEmptyMyMarketSlot(), 6);
    StopAnsweringLocally();
}
