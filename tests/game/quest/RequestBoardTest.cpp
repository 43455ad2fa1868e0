// The request board in the running game.
#include <regex>

#include "core/tasks/VtTask.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/SkeletonAnimation.h"
#include "game/GoToSquare.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/BagTest.h"
#include "game/items/VtGetItemMgr.h"
#include "game/mail/VtNetNimboMsg_Post.h"
#include "game/player/CDGFInfo.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/quest/board/VtUILayoutRequestSelectItemSlot.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/quest/board/VtUIWindowRequestReady.h"
#include "game/quest/board/VtUIWindowRequestSelect.h"
#include "game/RefusalOf.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/reward.h"
#include "generated/net/social.h"
#include "net/RequestRewards.h"
#include "script/Targets.h"
#include "standin/game/goals/RequestBoard.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/StandInGameServer.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

namespace {

using testing::ElementsAre;
using State = eOtherRequestState;

// Most tests here prepare the server's records, let the game load the board, act through its
// windows, and then compare the two sides. Me() and Board() give what the game believes, while
// Player(), ServerBoard() and ServerWallet() give what the server holds. A test that changes only
// one side has to let the game load before it compares them.
class RequestBoardTest : public BagTest {
protected:
    static constexpr int32_t Wheat = 1002;
    // Nell acts as the other player who fulfils requests. Juniper's home is the one visited.
    static constexpr const char *Nell = "2000005.standin", *Juniper = "2000002.standin";

    static CDRequest& Board() { return *CDRequest::Get(); }
    UserRequestResult& ServerBoard() { return Player().requests.Make(); }
    // Replaces all of the villagers' requests on the server. `rows` contains an id from the table RequestData for each
    // new request.
    void SetVillagers(const std::vector<int32_t>& rows) {
        // The assignment returns its left operand, so `requests` refers to the server's own list
        // and not to a copy. The requests appended below therefore land on the server.
        List<UserNpcRequest>& requests = ServerBoard().npcRequests = List<UserNpcRequest>::Empty();
        for (const int32_t row : rows) {
            UserNpcRequest& request = requests.emplace_back();
            // The size is taken after the append, so ids start at 1. With rows {1, 3}, the first
            // request gets id 1 and row 1, and the second gets id 2 and row 3.
            request.id = std::ssize(requests);
            request.requestDataId = row;
        }
    }
    // Compares gold, level and bag. It doesn't compare the requests themselves, so tests check
    // those separately.
    void ExpectSameAsServer() {
        EXPECT_EQ(Me().Profile->Gold(), ServerWallet().gold);
        EXPECT_EQ(Me().LevelInfo->UserLevel(), ServerWallet().level);
        // This walks the server's stacks, so an item that only the game believes in, without a
        // stack on the server, isn't noticed.
        for (const auto& [itemId, stack] : Player().info->stackItemInventory)
            EXPECT_EQ(Me().Inventory->GetMyItemCount(itemId), stack.count);
    }
    // Input can be held by two separate locks, one for all input and one for the back button.
    // Either of them left on would leave the player stuck.
    static bool IsStuck() {
        return VtUIGlobalCommon::Get()->IsAnyGlobalInputLock() ||
               VtUIBackButtonHandler::BlockExecuteBackButtonHandler::IsBlocked();
    }
    // The notes on the home's request board. Each is represented by the number in its animation's name, such as 3 for
    // "so_state03_stand01".
    static std::vector<int> GetNotes() {
        std::vector<int> notes;
        // Skips the eight characters of "so_state". Then atoi reads digits up to the next other
        // character, so "so_state03_stand01" gives "03", which is 3.
        for (SkeletonAnimation* note : Board().RequestBoardObject->GetNode().GetAllBelow<SkeletonAnimation>(true))
            notes.push_back(std::atoi(note->GetAnimationName().c_str() + strlen("so_state")));
        notes.erase(notes.begin());  // the first skeleton is the board itself, not a note
        return notes;
    }
};

}  // namespace

// Serves one of six villagers and checks the payment, the affection, the bag, and that the list
// stays where the player had scrolled it.
TEST_F(RequestBoardTest, ServingAVillagerPaysAndBringsTheNext) {
    LogIn(Account::Rich);
    SetVillagers({1, 3, 1, 1, 1, 1});
    PutInBag(Carrot, 20);
    PutInBag(Wheat, 0);
    // The drag moves the list before its position is recorded, so that a jump back to the top
    // would show.
    Play("open Request_main\n drag at:360,900 at:360,800");
    const int32_t affection = Me().GFInfo->GetGFExp(3);
    const VtUILayoutScrollView& list = *VtUIMode::WindowRequestMain()->RequestLayout;
    const float scrolled = list.GetShowPosition().y;
    Play("tap Request_main/NpcSlot\nexpect Request_Info/Deliver\nhurry tap Request_Info/Deliver\nuntil !Request_Info");
    // The delivery takes 6 of the 20 carrots.
    EXPECT_EQ(Me().Inventory->GetMyItemCount(Carrot), 14);
    EXPECT_GT(Me().GFInfo->GetGFExp(3), affection);
    EXPECT_FALSE(IsStuck());
    ExpectSameAsServer();
    // Guards the next check: if the drag had not scrolled the list, both positions would be 0 and
    // the comparison would prove nothing.
    EXPECT_GT(scrolled, 0);
    EXPECT_EQ(list.GetShowPosition().y, scrolled);
    // The projection reads RequestState through each shared pointer. Exactly one match means that
    // the served request was replaced by a waiting one and the other five were left alone.
    EXPECT_EQ(std::ranges::count(Board().GetRequests(eRequestType::Npc), State::Wait, &CDRequestItem::RequestState), 1);
}

// The page of the request stays open beneath the bag while the carrots are sold. On return it must
// count the bag again and offer Find in place of Deliver.
TEST_F(RequestBoardTest, WhatWasSoldMeanwhileCantBeHandedOver) {
    LogIn(Account::Rich);
    SetVillagers({1});
    PutInBag(Carrot, 7);
    Play(R"(open Request_main
            tap Request_main/NpcSlot
            expect Request_Info/Deliver
            tap Request_Info/Info
            tap invenroty_popup_info/Links/Bag
            tap Inventory_main/Tabs/Materials
            tap Inventory_main/Slot/Frame
            tap invenroty_popup_info/Sell
            drag invenroty_popup_sell/Knob invenroty_popup_sell/Plus
            tap invenroty_popup_sell/Sell
            back
            expect Request_Info/Find)");
}

// The second reward names villager 4, but the request comes from villager 3, so the result shows
// which of the two is used. The function needs only a row of the table, so this test runs without
// the game.
TEST(RequestRewards, AffectionIsThatOfWhoeverAsks) {
    DBC_RequestData row;
    row.NpcId = 3;
    row.RewType1 = Ref_RewardType::ZONE;
    row.RewType2 = Ref_RewardType::GOODFEELING;
    row.RewGfNpcId2 = 4;
    row.RewGfValue2 = 5;
    // The callback answers 0 for every buff, so no buff adds to the rewards.
    const List<Reward> rewards = GetRequestRewards(row, [](Ref_BuffDesc) { return 0; }, nullptr);
    ASSERT_EQ(rewards.size(), 1u);  // the ZONE reward is left out: requests can't give zones
    EXPECT_EQ(rewards[0].gfNpcId, 3);
}

// Tapping a declined request asks whether to pay to end its wait. When the wait runs out by
// itself, that question has no subject any more and must close.
TEST_F(RequestBoardTest, AWaitThatEndsClosesTheQuestionAboutIt) {
    LogIn(Account::Rich);
    Play("open Request_main\ntap Request_main/DeclineAll\ntap Request_Refusal_Ask/Ok\ntap Request_main/NpcSlot");
    // The skip is in seconds, so 4000 is over an hour and outlasts the wait.
    Play("skip 4000\nexpect !Cash_Pay_Ask\nexpect Request_main/NpcSlot");
}

// Goes through a refused delivery, an unanswered one, a page closed too early and an unanswered
// decline. The input must be free again after the first three.
TEST_F(RequestBoardTest, NothingStaysLockedAfterAFailure) {
    LogIn(Account::Rich);
    SetVillagers({1, 1, 1, 1, 1, 1});
    Play("open Request_main\ntap Request_main/NpcSlot\nfail NIMBO_INVALIDPARAMETER\ntap Request_Info/Deliver");
    EXPECT_FALSE(IsStuck());
    Play("tap QvGameServer_Error/One\nback\ntap Request_main/NpcSlot\nfail silent\ntap Request_Info/Deliver");
    // No answer comes to release the lock at once, so this waits for it to open, unlike the
    // immediate check after the refusal above.
    Until([] { return !IsStuck(); });

    // The window is closed while the villager still thanks the player. The input must not stay locked.
    Play("tap QvGameServer_Error/One\nuntil Room_Hud_Menu\nopen Request_main\ntap Request_main/NpcSlot");
    Play("hurry tap Request_Info/Deliver\nwait 1");
    // Closing from code works at this moment whatever the state of the input, so the page
    // disappears in the middle of the delivery.
    VtUIWindow::CloseWindow(VtUIMode::WindowRequestInfo());
    Settle();
    EXPECT_FALSE(IsStuck());
    ExpectSameAsServer();

    // After a lost answer, only the server knows whether the villager's request was declined.
    Play("tap Request_main/NpcSlot\nfail silent\ntap Request_Info/Decline\ntap Request_GiveUp_Ask/Ok");
    Play("until QvGameServer_Error\ntap QvGameServer_Error/One\nuntil !Request_Info");
    ExpectSameAsServer();
}

// A quick move opens the board for one item. If that attempt fails, the item must not influence
// the next, ordinary opening of the board.
TEST_F(RequestBoardTest, TheItemThatTheBoardWasOpenedForIsForgottenWhenItCloses) {
    LogIn(Account::Rich);
    Start();
    // The failure has to be set up before the quick move, whose request then meets it.
    Play("fail NIMBO_INVALIDPARAMETER");
    VtGetItemMgr::OnClickQuickMove(eQuickMove::Request, DBC_ItemData::GetData(Wheat, true));
    Play(R"(until QvGameServer_Error
            tap QvGameServer_Error/One
            back
            open Request_main
            wait 1
            expect Request_main/NpcSlot)");
}

// Fills the selection list directly with a single item, then follows it to the form and checks
// that the form keeps up with the bag.
TEST_F(RequestBoardTest, AListOfItemsLeadsToTheFormForOne) {
    LogIn(Account::Rich);
    PutInBag(Wheat, 7);
    Play("open Request_main\ntap Request_main/UserSlot");
    VtUILayoutScrollView* list = VtUIMode::WindowRequestSelect()->RequestSelectLayoutScrollView.Get();
    list->AutolayoutItemPrefabNum = 1;  // the index of the template Request/SelectItemSlot
    FillList<VtUILayoutRequestSelectItemSlot::RequestSelectSlotData>(list, false,
                                                                     std::vector{DBC_ItemData::GetData(Wheat, true)});
    // The 7 is the amount of wheat put in the bag above, which the slot has to show.
    Play(R"(expect Request_Select/SelectItemSlot 7
            tap Request_Select/SelectItemSlot
            expect Request_Ready)");
    EXPECT_EQ(CDRequestReady::Get()->ItemData->ItemId, Wheat);

    // The item's information window leads to a workbench, where the player uses up some of the item.
    Play(R"(tap Request_Ready/Info
            tap invenroty_popup_info/ItemRecipeSlot
            tap Craft_Ready/Make
            until Craft_Result/Close
            tap Craft_Result/Close
            back
            back
            expect Request_Ready)");
    // Proves that the crafting really used some wheat. Without this, the form could pass the next
    // check with an outdated count.
    EXPECT_LT(Me().Inventory->GetMyItemCount(Wheat), 7);
    EXPECT_EQ(CDRequestReady::Get()->HaveItemCount(), std::to_string(Me().Inventory->GetMyItemCount(Wheat)));
}

// Follows one request of the player from the form, through the payment and the delivery, to the
// mail with the goods.
TEST_F(RequestBoardTest, ANeighbourBringsWhatThePlayerAsksFor) {
    LogIn(Account::Rich);
    Play("open Request_main");
    const int64_t before = Me().Profile->Gold();
    VtUIMode::WindowRequestReady()->ShowRequestReadyWindow(Item(Carrot));
    Settle();
    const CDRequestReady& form = *CDRequestReady::Get();
    EXPECT_EQ(form.PriceValue(), LowestRequestPrice(*Item(Carrot)));
    Play("tap Request_Ready/Count/Plus\ntap Request_Ready/Recent");
    // Read only after both taps, because the total depends on the count and the price that they
    // change.
    const int64_t total = form.AllPriceValue();
    Play("tap Request_Ready/Ask\ntap Request_Add_Ask/Ok");
    // The gold is taken when the player asks, not when the goods arrive.
    EXPECT_EQ(Me().Profile->Gold(), before - total);
    // The player can have only one open request here, so no other can be made until this one is
    // delivered.
    EXPECT_FALSE(Board().IsPossibleRequestSignUp());

    // After asking for the carrots, the player blocks the neighbours. They must still deliver.
    for (const Text& neighbourId : ListBusyNeighbours()) Player().Own<FollowRecord>().blockedIds.push_back(neighbourId);
    Play("expect Request_Info/TakeBack\nskip 500\nwait 3\nexpect !Request_Info");
    EXPECT_TRUE(Board().IsPossibleRequestSignUp());
    // Must stop the test on failure, since the lines below index the first mail.
    ASSERT_FALSE(Player().mails.empty());
    EXPECT_EQ(Player().mails[0].items[0].itemCode, std::to_string(Carrot));
    // The one tap on Plus raised the count to two.
    EXPECT_EQ(Player().mails[0].items[0].quantity, 2);
    // The player has paid for the carrots. The mail must never expire, and must stay when many other mails come.
    EXPECT_EQ(Player().mails[0].expiryTime, 0);
    EXPECT_EQ(Player().mails[0].messageBoxId, VtNetNimboMsg_Post::AdminMessageBoxId);
    ExpectSameAsServer();
}

TEST_F(RequestBoardTest, ANewDayLetsThePlayerTellFriendsAgain) {
    LogIn(Account::Rich);
    // Moves the clock by 16 hours, 56 minutes and 40 seconds, so that the new day is near enough
    // to begin after the short skip at the end.
    Play("skip 61000\nopen Request_main");
    VtUIMode::WindowRequestReady()->ShowRequestReadyWindow(Item(Carrot));
    Settle();
    Play("tap Request_Ready/Ask\ntap Request_Add_Ask/Ok");
    VtUIWindowRequestInfo& page = *VtUIMode::WindowRequestInfo();
    // Marks the request as shared at this moment by the server's clock, in milliseconds. The page
    // then shows Later until the new day begins.
    page.UpdateByShareTimeLine(page.RequestId_Nimbo(), VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds());
    Play(R"(expect Request_Info/Later
            skip 300
            until Request_Info/Now)");
}

TEST_F(RequestBoardTest, TheServerRefusesRequestsAgainstItsTerms) {
    StartWith({{Carrot, 5}});
    // Sends the request straight to the server, past the form and its limits, and returns the
    // result code, which is SUCCESS if nothing was refused.
    const auto ask = [&](int32_t itemId, int32_t count, int64_t price) {
        RegisterUserPlayerRequestReq req;
        req.itemId = itemId;
        req.itemCount = count;
        req.itemPrice = price;
        return RefusalOf(game, req);
    };
    using enum Ref_CmdResult;
    const int64_t lowest = LowestRequestPrice(*Item(Carrot));
    EXPECT_EQ(ask(Carrot, 1, lowest - 1), SOCIAL_INVALID_REQUEST_ITEM_PRICE);
    // Eleven is refused as a count, while the ten asked for below gets as far as the check of the
    // price. So ten is the most that can be asked for.
    EXPECT_EQ(ask(Carrot, 11, lowest), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(ask(Carrot, -1, lowest), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(ask(Carrot, 10, 1'000'000), NOT_ENOUGH_PRICE);
    EXPECT_EQ(ask(Carrot, 1, lowest), SUCCESS);
    // The same request that has just succeeded is now refused, because it occupies the only slot.
    // The refused ones before it took none.
    EXPECT_EQ(ask(Carrot, 1, lowest), SOCIAL_OVER_MAX_SLOT_SIZE);

    // Declining a villager's request replaces it with a new one that has the same id. At first, the new request can't
    // be served. The player can wait, or pay gems to end the wait.
    ChangePlayer([](RequestContext& context) { LookAtBoard(context); });
    const int64_t id = ServerBoard().npcRequests[0].id;
    GiveUpUserNpcRequestReq decline;
    decline.npcRequestId = id;
    EXPECT_EQ(RefusalOf(game, decline), SUCCESS);
    AccomplishUserNpcRequestReq serve;
    serve.npcRequestId = id;
    EXPECT_EQ(RefusalOf(game, serve), REQUEST_INVALID_DEMAND);
    ResetUserNpcRequestReq pass;
    pass.requestId = id;
    // Leaves exactly one gem, so that the first pass can be paid for and its cost is visible.
    ServerWallet().cashFree = 1;
    ServerWallet().cashPay = 0;
    EXPECT_EQ(RefusalOf(game, pass), SUCCESS);
    // No gem is left by now, yet the refusal is about the missing wait. The server therefore looks
    // for a wait before it looks at the gems.
    EXPECT_EQ(RefusalOf(game, pass), SOCIAL_NOT_FOUND_NEW_REQUEST);
    EXPECT_EQ(ServerWallet().cashFree, 0);
}

TEST_F(RequestBoardTest, TheMailWithWhatSomebodyBringsIsFromThem) {
    LogIn(Account::Rich);
    RegisterUserPlayerRequestReq wish;
    wish.itemId = Carrot;
    wish.itemCount = 1;
    wish.itemPrice = 1000;
    RegisterUserPlayerRequestRes res;
    // Must stop the test on failure, since the id is read from the answer below.
    ASSERT_EQ(RefusalOf(game, wish, &res), Ref_CmdResult::SUCCESS);
    AccomplishUserPlayerRequestReq delivery;
    delivery.requestId = res.playerRequest->id;
    Server().Act(Nell, delivery);
    Play("open Postbox_main\nexpect Postbox_main/PostSlot/Name Nell");
}

TEST_F(RequestBoardTest, TheNextRequestOfANeighbourOnTheSquareHasToWait) {
    LogIn(Account::Known);
    GetSquareRequestsReq look;
    look.squarePlayerIds = {Nell};
    // Looks at the neighbour's first request, fills the bag with what it asks for, and tries to
    // deliver. The state it returns was read before the delivery, so it tells what the player saw
    // when trying.
    const auto serve = [&] {
        GetSquareRequestsRes res;
        RefusalOf(game, look, &res);
        const UserPlayerRequest& wish = res.squarePlayerRequests.front();
        PutInBag(wish.itemId, 50);
        AccomplishUserPlayerRequestReq delivery;
        delivery.requestId = wish.id;
        return std::pair(wish.state, RefusalOf(game, delivery));
    };
    const std::pair open(CommonUserRequest::STATE_REGISTER, Ref_CmdResult::SUCCESS);
    EXPECT_EQ(serve(), open);
    // The first delivery brought a new request that is still waiting. The bag is full enough, so
    // the refusal comes from the wait alone.
    EXPECT_EQ(serve(), std::pair(CommonUserRequest::STATE_WAIT, Ref_CmdResult::REQUEST_INVALID_DEMAND));
    // Eleven minutes outlast the wait, so the same steps succeed again.
    Server().clockAhead += std::chrono::minutes(11);
    EXPECT_EQ(serve(), open);
}

TEST_F(RequestBoardTest, WhatPlayersOnTheSquareAskForStaysWhenOthersChange) {
    LogIn(Account::Rich);
    Play(GoToSquare);
    Play("open Request_main");
    const size_t asked = Board().GetSquareRequests().size();
    ASSERT_GT(asked, 0u);
    Play("tap Request_main/DeclineAll\ntap Request_Refusal_Ask/Ok\ntap Request_main/NpcSlot\ntap Cash_Pay_Ask/Ok");
    // Confirms that paying really sent the reset, so the checks around it test what they mean to.
    EXPECT_EQ(CountAsked<ResetUserNpcRequestReq>(), 1);
    EXPECT_EQ(Board().GetSquareRequests().size(), asked);
    VtRequest::Do_ResetDailyGameData();  // as when a new day begins
    Settle();
    EXPECT_EQ(Board().GetSquareRequests().size(), asked);
}

TEST_F(RequestBoardTest, AServerThatKeepsAnEndedWaitIsAskedLessAndLessOften) {
    LogIn(Account::Rich);
    Play(GoToSquare);
    // Rewrites an answer so that open requests on the square look like waits that began at the
    // dawn of time and are long over.
    const auto insist = [](const std::string& body) {
        // The delimiter "re" is needed because the pattern itself contains a parenthesis followed
        // by a quote, which would end a plain raw string. The lazy group keeps each match within
        // the nearest modTime. For example, "state":0,"a":5,"modTime":900 becomes
        // "state":2,"a":5,"modTime":1.
        const std::regex open(R"re("state":0(.*?)"modTime":\d+)re");
        const size_t square = body.find("squarePlayerRequests");
        // Only the text from the square's requests onwards is rewritten. The key has to be in the
        // answer, since substr throws when find has returned npos.
        return body.substr(0, square) + std::regex_replace(body.substr(square), open, R"("state":2$1"modTime":1)");
    };
    // Prepares more spoiled answers than the six questions allowed below, so that a proper answer
    // doesn't end the retries early.
    for (int i = 0; i < 20; ++i) Server().Spoil<GetSquareRequestsReq>({.rewrite = insist});
    Play("open Request_main\nwait 20");
    // Asking every second would give about twenty questions. At least three shows that the game
    // does keep trying, and at most six shows that its pauses grow.
    EXPECT_THAT(CountAsked<GetSquareRequestsReq>(), testing::AllOf(testing::Ge(3), testing::Le(6)));
}

TEST_F(RequestBoardTest, ARequestThatSomebodyElseHasFulfilledCannotBeServed) {
    LogIn(Account::Rich);
    ChangePlayer([](RequestContext& context) { LookAtBoard(context); });
    // Gives the player enough for each friend's request, so that only its being fulfilled by Nell
    // can prevent a delivery.
    for (const UserPlayerRequest& request : ServerBoard().friendRequests) PutInBag(request.itemId, 50);
    Play("open Request_main");
    // Holds shared pointers in a list of its own, so the indexes below keep meaning the same
    // requests while the board changes.
    const CDRequest::Items requests = Board().GetRequests(eRequestType::Friend);
    ASSERT_GT(requests.size(), 1u);
    const auto serve = [&](const std::shared_ptr<CDRequestItem>& request) {
        AccomplishUserPlayerRequestReq delivery;
        delivery.requestId = request->UserRequest->id;
        Server().Act(Nell, delivery);
    };
    const auto open = [&](const std::shared_ptr<CDRequestItem>& request) {
        VtTask::Request(VtRequest::_GetProfile_RequestInfo(request));
        Settle();
        Play("expect Request_Info/Deliver");
    };
    open(requests[0]);
    serve(requests[0]);
    // The game doesn't know yet that Nell was faster, so Deliver is still offered. The server's
    // refusal must lead to a message and cost the player nothing.
    Play("tap Request_Info/Deliver\ntap Request_Failed_Already_Done/One");
    EXPECT_FALSE(IsStuck());
    ExpectSameAsServer();

    // The page of requests[1] stays open when Nell fulfils requests[2]. It closes when Nell fulfils requests[1].
    ASSERT_GT(requests.size(), 2u);
    open(requests[1]);
    serve(requests[2]);
    Play("wait 2\nexpect Request_Info/Deliver");
    serve(requests[1]);
    Play("until !Request_Info");
    // The fulfilled request stays in the dictionary, marked as done, and isn't removed.
    EXPECT_EQ((*Board().NimboFriendRequests.Find(requests[1]->UserRequest->id))->RequestState, State::AlreadyDone);
}

TEST_F(RequestBoardTest, AWishThatSomebodyElseGrantsIsGoneFromItsOwnersBoard) {
    LogIn(Account::Rich);
    Start();
    VtRequest::UserVisit(Juniper, false);
    Settle();
    // Refers to the live dictionary, which may change once Nell delivers. The item and the id are
    // therefore copied out beforehand.
    const Dict<Text, std::shared_ptr<CDRequestItem>>& wishes =
        VtGlobalUserMgr::Get()->FriendData()->NimboFriendRequests;
    ASSERT_FALSE(wishes.empty());
    PutInBag(wishes.begin()->second->ItemId(), 50);
    AccomplishUserPlayerRequestReq delivery;
    delivery.requestId = wishes.begin()->first;
    Play("open Request_main\ntap Request_main/FriendSlot\nexpect Request_Info/Deliver\nexpect !Request_Info/Face");
    Server().Act(Nell, delivery);
    Play("until !Request_Info\nexpect !Request_main/FriendSlot");
}

TEST_F(RequestBoardTest, TheBoardOnTheFieldShowsWhatCanBeDone) {
    LogIn(Account::Rich);
    PutInBag(Carrot, 20);
    PutInBag(Wheat, 0);
    SetVillagers({1, 3, 1, 3, 99'999, 1});  // the fifth is unknown to the tables
    ServerBoard().npcRequests[5].state = CommonUserRequest::STATE_WAIT;
    // Starts the sixth request's wait now, so that it is still running when the board is drawn.
    ServerBoard().npcRequests[5].modTime = Server().Now().ToUnixMilliseconds();
    Start();
    // Without friends' requests, the notes depend only on the villagers set above.
    Board().NimboFriendRequests.clear();
    Board().RequestBoardObject->SetIsFlip(false);
    Board().ChangeAnimObject();
    EXPECT_THAT(GetNotes(), ElementsAre(3, 3, 2, 2, 4, 1));
    Board().RequestBoardObject->SetIsFlip(true);
    Board().ChangeAnimObject();
    // Flipping changes the places of the notes but not their kinds: both orders hold two 3s, two
    // 2s, one 4 and one 1.
    EXPECT_THAT(GetNotes(), ElementsAre(2, 3, 3, 1, 4, 2));
}

// Three waits are over at the same time. They must share one load of the board, not cause one
// each.
TEST_F(RequestBoardTest, EndedWaitsLoadTheBoardOnce) {
    LogIn(Account::Rich);
    Start();
    UserNpcRequest rested;
    rested.requestDataId = 1;
    rested.state = CommonUserRequest::STATE_WAIT;
    List<UserNpcRequest> requests;
    // The id itself is the loop's counter, and each push stores a copy, so the list gets ids 1, 2
    // and 3.
    for (rested.id = 1; rested.id <= 3; ++rested.id) requests.push_back(rested);
    const long before = CountAsked<GetMyRequestsReq>();
    Board().SetNimboMyRequests({}, {}, requests);
    Play("wait 5");
    EXPECT_EQ(CountAsked<GetMyRequestsReq>(), before + 1);
}

TEST_F(RequestBoardTest, AnEventThatRunsWhenItIsNamedShowsItsRewards) {
    LogIn(Account::Rich);
    Play("open Request_main");
    const auto read = [] { return Targets::Reach("Request_main/NpcSlot").text; };
    const std::string rewards = read();
    // The event has to be running already, or the comparison of the rewards on the next day would
    // prove nothing.
    ASSERT_TRUE(Board().EnableEvent());
    Play("skip 86400\nwait 10");  // to the same hour of the next day
    EXPECT_EQ(read(), rewards);

    Play("expect !Request_main/Fewer");
    RequestBoardHotTime event = GetHotTime(Server().Now());
    // Half as many items are asked for, which the board has to announce with Fewer. The event as
    // it was didn't show that.
    event.requestCountBuffRate = 0.5f;
    Board().SetNimboEvent(event);
    Board().ShowEvent();
    Play("expect Request_main/Fewer\nfail empty");
    VtTask::Request(VtRequest::_GetRequestBoardHotTime());
    Settle();
    EXPECT_TRUE(Board().EnableEvent());  // an empty answer keeps the known event
}

TEST_F(RequestBoardTest, AWaitThatAnEventHasShortenedStaysShortWhenItEnds) {
    using std::chrono::minutes;
    LogIn(Account::Rich);
    ChangePlayer([](RequestContext& context) {
        const Date end = Date::FromUnixMilliseconds(GetHotTime(context.now).endTime);
        // Moves the clock to the given time and lets the server bring the board up to date before
        // returning its first request.
        const auto lookAt = [&](Date time) -> UserNpcRequest& {
            context.now = time;
            return LookAtBoard(context).npcRequests[0];
        };
        // The argument is evaluated before the call, so the clock already stands one minute before
        // the event's end when the request is replaced. Five minutes from there end four minutes
        // after the event.
        ReplaceNpcRequest(context, lookAt(end - minutes(1)));  // the event shortens the wait from ten minutes to five
        // Four of the five minutes have passed here, and all five on the next line. If the wait
        // went back to ten minutes when the event ended, it would last until nine minutes after
        // the end.
        EXPECT_EQ(lookAt(end + minutes(3)).state, CommonUserRequest::STATE_WAIT);
        EXPECT_EQ(lookAt(end + minutes(4)).state, CommonUserRequest::STATE_REGISTER);
    });
}
