#include "game/items/CDInventory.h"
#include "game/mail/CDPostBox.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "game/shop/gift/VtUIWindowGiftHistory.h"
#include "game/shop/goods/ShopRows.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/visit/CDVisitInfo.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/market.h"
#include "generated/net/requestboard.h"
#include "generated/net/session.h"
#include "standin/game/goals/RequestBoard.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"
#include "tests/game/GameTest.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

class Gift : public GameTest {
protected:
    void SetUp() override {
        LogIn(Account::Rich);
        game.World().Change("yuri", [](RequestContext& context) { MakeAccount(context, Account::Known, "Yuri"); });
        Start();
        VisitYuri();
    }
    // The gift window takes its receiver from the visit. This is client state, so it is set after
    // Start and has to be set again after a restart.
    void VisitYuri() {
        CDVisitInfo::Get()->VisitUserNimbo =
            std::make_shared<NimboFriendInfo>(*Yuri().info->profile, NimboSocialEntity::RelationType::FOLLOW);
    }
    PlayerState& Yuri() { return Server().players.Get("yuri"); }
    // Finds the rule by the URL of the request and calls it on the server with the request as
    // JSON. The client takes no part in the sending, so the history window has to load these gifts
    // itself. Each cake costs 400 gold.
    void SendCakes(int count) {
        BuyPresentGoodsReq req;
        req.presentShopId = 1;
        req.receiverId = "yuri";
        for (int i = 0; i < count; ++i)
            ChangePlayer(
                [&](RequestContext& context) { (*Rules::Find(req.GetUrl()))(context, JsonMapper::ToJson(req)); });
    }
    // The list can hold rows of other kinds, so only those whose data is a GiftHistorySlotData are
    // counted.
    size_t CountRows() {
        const auto& items = VtUIMode::WindowGiftHistory()->LayoutScrollView->GetLayoutItems();
        return std::ranges::count_if(
            items, [](const auto& item) { return item->template GetDrawData<GiftHistorySlotData>(); });
    }
};

// Follows one gift through all its stations: the writing window, the price on both sides, Yuri's
// mailbox and the sender's history.
TEST_F(Gift, IsPaidMailedAndListed) {
    const int64_t gold = CDUser::Mine()->Profile->Gold();
    VtUIMode::Begin(eVtUIMode::Shop_Gift, VtUIMode::useWindowTask);  // as the gift button does during a visit
    Settle();
    // "Enjoy" has 5 letters and leaves 25, so a message can have 30.
    Play(R"(tap Shop_Gift/Send
            tap Gift_Write/Message
            type Enjoy
            expect Gift_Write/Left 25
            tap Gift_Write/Send
            expect !Gift_Write
            tap Shop_Gift/History
            until Setting_gift_list/Name Yuri)");
    EXPECT_EQ(CDUser::Mine()->Profile->Gold(), gold - 400);
    // The client has already shown the new amount. The server must have charged the same 400.
    EXPECT_EQ(Player().info->gameData->gold, gold - 400);
    EXPECT_EQ(Yuri().mails.front().body, "Enjoy");
    EXPECT_EQ(Yuri().mails.front().items.front().itemCode, "4406");
}

TEST_F(Gift, IsAnsweredByANeighbourOnceADay) {
    BuyPresentGoodsReq req;
    req.presentShopId = 1;
    req.receiverId = FindNeighbourId("Juniper");
    // Two gifts on the same day must bring one answer, so the mailbox grows by 1 and not by 2.
    for (int i = 0; i < 2; ++i)
        ChangePlayer([&](RequestContext& context) { (*Rules::Find(req.GetUrl()))(context, JsonMapper::ToJson(req)); });
    const size_t before = Player().mails.size();
    // Clears the mark for new mail, so that the one expected below can come only from the
    // neighbour's answer.
    CDPostBox::Mine()->SetNewPostState(false);
    Play("skip 3600\nwait 2\nexpect Room_Hud_RightTop/Mail/New");
    EXPECT_EQ(Player().mails.size(), before + 1);
    EXPECT_EQ(Player().mails.front().items.front().itemCode, "1037");
    req.presentShopId = 8;
    EXPECT_EQ(RefusalOf(game, req), Ref_CmdResult::PRESENT_SHOP_BUY_FAILED);  // gift 8 isn't for sale
}

TEST_F(Gift, IsRefusedWithBannedWordsAndFromBlockedPlayers) {
    const int64_t gold = ServerWallet().gold;
    BuyPresentGoodsReq req;
    req.presentShopId = 1;
    req.receiverId = "yuri";
    req.presentMessage = "From the Admin";
    EXPECT_EQ(RefusalOf(game, req), Ref_CmdResult::NICKNAME_BANNED_WORD_PARTIAL);
    // With an empty message the words are no longer a reason to refuse. What remains is that Yuri
    // has blocked the player.
    req.presentMessage = "";
    Yuri().Own<FollowRecord>().blockedIds.push_back(Player().playerId);
    EXPECT_EQ(RefusalOf(game, req), Ref_CmdResult::PRESENT_SHOP_BUY_FAILED);
    EXPECT_EQ(ServerWallet().gold, gold);
}

// The refusal closes the writing window, but the text must survive. When the window opens again it
// still counts 25 letters left, which is 30 minus the 5 of "Enjoy".
TEST_F(Gift, CostsNothingIfTheReceiverTakesNoGiftsAndKeepsTheMessage) {
    Yuri().info->profile->presentAllowType = UserBriefProfile::PRESENT_DENY;
    const int64_t gold = Player().info->gameData->gold;
    Play(R"(open Shop_Gift
            tap Shop_Gift/Send
            tap Gift_Write/Message
            type Enjoy
            tap Gift_Write/Send
            until PresentShop_Buy_Failed
            expect !Gift_Write
            tap PresentShop_Buy_Failed/One
            open Shop_Gift
            tap Shop_Gift/Send
            expect Gift_Write/Left 25)");
    EXPECT_EQ(Player().info->gameData->gold, gold);
}

// Players who delete their village and start over can't pay other players before level 5. Otherwise, they could give
// away the starting gold many times.
TEST_F(Gift, FromASecondVillageNeedsLevelFiveLikeAllPaymentsToPlayers) {
    Server().Act(Player().playerId, LeaveMustDoReq());  // deletes the first village
    game.World().MakeHome(Player().playerId);
    // Plenty of gold, so that the level alone decides about the payments below.
    ServerWallet().gold = 10'000;
    UserMarketSale sale;
    sale.saleId = "carrots";
    sale.sellerId = "yuri";
    sale.state = sale.itemCount = 1;
    sale.itemId = 1001;
    sale.itemPrice = 500;
    Yuri().sales.push_back(sale);
    BuySaleReq purchase;
    purchase.saleId = sale.saleId;
    // The player asks others for goods and pays whoever delivers them. Here Yuri delivers, so this
    // is a third way to pay a player, next to gift and purchase.
    RegisterUserPlayerRequestReq wish;
    wish.itemId = 1001;
    wish.itemCount = 5;
    wish.itemPrice = 500;
    // Must succeed before the loop, because the delivery needs the id of this request.
    ASSERT_EQ(RefusalOf(game, wish), Ref_CmdResult::SUCCESS);
    BuyPresentGoodsReq gift;
    gift.presentShopId = 1;
    AccomplishUserPlayerRequestReq delivery;
    delivery.requestId = Player().requests->myRequests.at(0).id;
    // Level 4 comes first. Its refusals use nothing up, so the same sale and the same request can
    // still be paid at level 5.
    for (const int32_t level : {4, 5}) {
        const Ref_CmdResult result = level < 5 ? Ref_CmdResult::OPEN_CONDITION_FAIL : Ref_CmdResult::SUCCESS;
        ServerWallet().level = level;
        gift.receiverId = GetNeighbours()[0];
        // A gift to a neighbour pays no other player and is therefore allowed at both levels.
        EXPECT_EQ(RefusalOf(game, gift), Ref_CmdResult::SUCCESS);
        gift.receiverId = "yuri";
        EXPECT_EQ(RefusalOf(game, gift), result);
        EXPECT_EQ(RefusalOf(game, purchase), result);
        game.World().Change("yuri", [&](RequestContext& context) {
            // Below level 5 the player's requests are hidden from Yuri, and a delivery with a
            // known id is refused as well.
            EXPECT_EQ(ListRequestsOf(context, Player().playerId).empty(), level < 5);
            context.player.info->stackItemInventory[1001].count = 5;
            // In Yuri's context the rule reports a refusal by throwing. Both ways out compare with
            // the expected result, so a delivery that wrongly succeeds fails the test just like
            // one that is wrongly refused.
            try {
                (*Rules::Find(delivery.GetUrl()))(context, JsonMapper::ToJson(delivery));
                EXPECT_EQ(result, Ref_CmdResult::SUCCESS);
            } catch (const Refusal& refusal) {
                EXPECT_EQ(refusal.code, result);
            }
        });
    }

    ServerWallet().level = 4;
    // The restart makes the client load level 4. It must then name the required level, 5, in a
    // message.
    Play("restart");
    VisitYuri();
    Play(R"(open Shop_Gift
            tap Shop_Gift/Send
            tap Gift_Write/Send
            until MessageBox "레벨 5부터")");
}

// The gift goes the other way here: the rule runs as Yuri, who gets exactly the price of 400, and
// the player opens the mail in the client.
TEST_F(Gift, ReachesTheOtherPlayersMailboxWithTheSendersWords) {
    BuyPresentGoodsReq req;
    req.presentShopId = 1;
    req.receiverId = Player().playerId;
    req.presentMessage = "Enjoy it";
    game.World().Change("yuri", [&](RequestContext& context) {
        context.player.info->gameData->gold = 400;
        (*Rules::Find(req.GetUrl()))(context, JsonMapper::ToJson(req));
    });
    const int32_t before = CDUser::Mine()->Inventory->GetItemCount(4406);
    Play(R"(open Postbox_main
            expect Postbox_main/Name Yuri
            expect Postbox_main/PostSlot/Text "Enjoy it"
            shot gift-received.png
            tap Postbox_main/Take)");
    EXPECT_EQ(CDUser::Mine()->Inventory->GetItemCount(4406), before + 1);
}

TEST_F(Gift, ForFriendsOnlyNeedsBothToFollow) {
    Yuri().info->profile->presentAllowType = UserBriefProfile::PRESENT_FRIENDS_ALLOW;
    BuyPresentGoodsReq req;
    req.presentShopId = 1;
    req.receiverId = "yuri";
    // One direction isn't enough. The refusal turns into a success only when Yuri follows the
    // player too.
    Player().Own<FollowRecord>().followedIds.push_back("yuri");
    EXPECT_EQ(RefusalOf(game, req), Ref_CmdResult::PRESENT_SHOP_BUY_FAILED);
    Yuri().Own<FollowRecord>().followedIds.push_back(Player().playerId);
    EXPECT_EQ(RefusalOf(game, req), Ref_CmdResult::SUCCESS);

    req.receiverId = GetNeighbours()[1];  // this neighbour and the player follow each other
    EXPECT_EQ(RefusalOf(game, req), Ref_CmdResult::SUCCESS);
}

// A page has 20 rows, so 25 gifts make one full page and one of 5. If the second page fails to
// load, the next attempt must ask for the same rows again.
TEST_F(Gift, HistoryGrowsByPagesAndAFailedPageSkipsNothing) {
    Play(R"(open Setting_main
            shot gift-options.png
            tap Setting_main/History
            until Setting_gift_list/Empty
            back)");
    SendCakes(25);
    Play("tap Setting_main/History");
    EXPECT_EQ(CountRows(), 20u);

    const auto scrollToEnd = [this] {
        VtUILayoutScrollView& list = *VtUIMode::WindowGiftHistory()->LayoutScrollView;
        // Goes to the top first, so that the end is reached anew even if the list already stands
        // there. Both positions are worked out before the first move.
        for (const glm::vec2 position : {glm::vec2(0), list.mMaxPosition()}) {
            list.SetShowPosition(position, {}, true, true);
            Play("wait 1");
        }
    };
    Play("fail NIMBO_INVALIDPARAMETER");
    scrollToEnd();
    EXPECT_EQ(CountRows(), 20u);
    // Closes the error message, which would otherwise stay in front of the list.
    Play("back");
    scrollToEnd();
    EXPECT_EQ(CountRows(), 25u);
}

}  // namespace
