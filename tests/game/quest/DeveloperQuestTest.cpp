// Quests, achievements, the request board and the bonuses in the developer mode. The tests themselves answer the
// client's network requests.
#include "core/tasks/VtTask.h"
#include "game/AnswerLocally.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/BagTest.h"
#include "game/mail/CDPostBox.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/quest/bonus/CDLoginBonusRewardInfo.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/VtRequestQuest.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "game/shop/gift/VtUIWindowPopupPurchase.h"
#include "generated/data/DBC_DailyReward.h"
#include "generated/data/DBC_MonthlyReward.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"

namespace {

// Checks how the client applies replies in the developer mode. A test registers an answer with
// AnswerLocally, sends the request through Ask or a window, and then reads the player's data and
// the windows. An answer must be registered before its request goes out. SetUp logs in and starts
// the game first and changes the network kind only afterwards. Quest, Request and Pay build the
// records that the replies contain.
class DeveloperQuest : public BagTest {
protected:
    static constexpr int32_t ClaimAnAchievement = 1025;

    void SetUp() override {
        LogIn(Account::Rich);
        Start();
        VtNetwork::Kind = eVtNetworkKind::Client;
    }
    // Removes the answers that a test has registered, so none is left for the next test.
    void TearDown() override { StopAnsweringLocally(); }

    // Returns only when the game has settled, so a test can check the result on the next line.
    void Ask(Routine request) {
        VtTask::Request(std::move(request));
        Settle();
    }
    // A quest with one step, as the developer mode stores it.
    static VtDBQuestInfo Quest(int32_t questId, bool isDone, int32_t groupId = 0) {
        // The step's id is derived from the quest's: quest 1025 has step 102501. The same number
        // must be the key in StepInfoDict and the StepId. A groupId of 0 leaves the quest without
        // an extra reward.
        VtDBQuestInfo quest;
        quest.m_QuestId = questId;
        quest.IsNew = !isDone;
        VtDBQuestStepInfo& step = quest.StepInfoDict[questId * 100 + 1];
        step.StepId = questId * 100 + 1;
        step.IsComplete = isDone;
        if (groupId != 0) quest.m_QuestRewardExtra.Make().m_RewExtraGroupId = groupId;
        return quest;
    }
    // Adds gold to a reply as the developer mode does. The reply contains the added gold and the player's new total.
    static void Pay(RES_QUEST_COMPLETE& res, int32_t id, int32_t gold) {
        res.CompleteID = id;
        res.RewardInfo.Make().Gold = gold;
        // Calculated when the request is answered, not when the answer is registered, so gold paid
        // in between is taken into account.
        res.Profile.Make().Gold = Me().Profile->Gold() + gold;
        res.Profile->NickName = Me().Profile->NickName();
    }
    static VtDBRequestItem Request(eRequestType type, int64_t key, int32_t itemId = Carrot) {
        VtDBRequestItem request;
        request.RequestType = type;
        request.RequestState = eOtherRequestState::Normal;
        request.UniqueKey = key;
        request.ItemId = itemId;
        request.ItemCount = 2;
        request.RewardValue = 50;
        // Only a request from an Npc has a data id. The answer to REQ_REQUEST_ACCEPT below names
        // the same 1 as the one to remove.
        request.RequestDataId = type == eRequestType::Npc ? 1 : 0;
        return request;
    }
    static std::vector<int64_t> Listed(eRequestType type) {
        std::vector<int64_t> keys;
        for (const CDRequest::Item& item : CDRequest::Get()->GetRequests(type))
            keys.push_back(item->LocalRequest->UniqueKey);
        return keys;
    }
};

}  // namespace

TEST_F(DeveloperQuest, AQuestIsReadPaidForAndFinished) {
    CDQuest& book = *Me().Quest;
    book.SetQuestInfo({{ClaimAnAchievement, Quest(ClaimAnAchievement, false)}});
    // An answer without a function leaves the reply at its defaults. That is enough here, as the
    // client clears IsNew by itself.
    AnswerLocally<REQ_QUEST_CHECK>();
    Ask(VtRequest::_ReadQuestReq(ClaimAnAchievement));
    EXPECT_FALSE(book.GetQuestInfo(ClaimAnAchievement)->IsNew);

    const int64_t gold = Me().Profile->Gold();
    // This reply gives a price and no new total, so the client has to subtract the 10 itself. It
    // also replaces the quest with one whose step is done.
    AnswerLocally<REQ_QUEST_STEP_COMPLETE>([](RES_QUEST_STEP_COMPLETE& res) {
        res.PriceType = Ref_PriceType::GOLD;
        res.PriceValue = 10;
        res.ChangeQuestDict[ClaimAnAchievement] = Quest(ClaimAnAchievement, true);
    });
    VtUIWindowQuestMain& page = *VtUIMode::WindowQuestMain();
    page.SetQuestInfo(ClaimAnAchievement);
    page.OnClickPassStep1();
    // After the cancelled question the step is still open. It is then bought through the purchase
    // popup, whose callback Call_StepComplete sends the request.
    Play("tap Cash_Pay_Ask/Cancel");
    VtUIMode::WindowPopupPurchase()->SetPurchaseInfo("", "", 10, {&page, &VtUIWindowQuestMain::Call_StepComplete});
    VtUIMode::WindowPopupPurchase()->ShowWindow();
    Play("wait 1\ntap popup_Purchase/Ok\nuntil !popup_Purchase");
    EXPECT_EQ(Me().Profile->Gold(), gold - 10);

    AnswerLocally<REQ_QUEST_COMPLETE>([](RES_QUEST_COMPLETE& res) { Pay(res, ClaimAnAchievement, 30); });
    Play(R"(until Quest_main/Finish
            tap Quest_main/Finish
            until Quest_Result/Close
            expect Quest_Result 30
            tap Quest_Result/Close
            until !Quest_Result)");
    // 10 paid for the step and 30 received for the quest make 20 more than at the start.
    EXPECT_EQ(Me().Profile->Gold(), gold + 20);
    // A finished quest leaves the book and isn't kept as done.
    EXPECT_EQ(book.GetQuestInfo(ClaimAnAchievement), nullptr);
}

TEST_F(DeveloperQuest, AGroupOfQuestsHasItsOwnReward) {
    // RetentionQuestRewGroupId comes from the extra reward of the quests in the book. It goes back
    // to 0 once the group's reward is taken.
    Me().Quest->SetQuestInfo({{3001, Quest(3001, true, 1)}});
    ASSERT_EQ(Me().Quest->RetentionQuestRewGroupId(), 1);
    AnswerLocally<REQ_COMPLETE_QUEST_REWARD_EXTRA>([](RES_COMPLETE_QUEST_REWARD_EXTRA& res) {
        // Level and experience are totals in this reply, so the present values are sent back. The
        // gems are an amount to add: 2 more cash.
        res.userLevel = Me().LevelInfo->UserLevel();
        res.userExp = Me().LevelInfo->UserExp();
        Reward& gems = res.givenRewards.emplace_back().reward.Make();
        gems.rewardType = Reward::REWARD_TYPE_CASH;
        gems.statusValue = 2;
    });
    const int64_t cash = Me().Profile->Cash();
    Ask(VtRequest::_CompleteQuestRewardExtra(1, {3001}));
    Play("expect Quest_Retention_Result\ntap Quest_Retention_Result/Close");
    EXPECT_EQ(Me().Profile->Cash(), cash + 2);
    EXPECT_EQ(Me().Quest->RetentionQuestRewGroupId(), 0);
}

TEST_F(DeveloperQuest, AnAchievementPaysAndGivesATitle) {
    Play("open Achievement_main");
    const int64_t gold = Me().Profile->Gold();
    AnswerLocally<REQ_ACHIEVEMENT_COMPLETE>([](RES_ACHIEVEMENT_COMPLETE& res) { Pay(res, /*three quests*/ 1, 40); });
    Play(R"(tap Achievement_main/Claim
            until Achievement_result
            tap Achievement_result/Close)");
    EXPECT_EQ(Me().Profile->Gold(), gold + 40);
    // The empty reply contains no title, so the client itself must put on the one that was asked
    // for.
    AnswerLocally<REQ_ACHIEVEMENT_USETITLE>();
    Play(R"(tap Achievement_main/Tabs/Titles
            tap Achievement_main/Wear
            expect Achievement_main/TakeOff)");
    EXPECT_NE(Me().Profile->Title(), "");
}

TEST_F(DeveloperQuest, TheBoardFollowsTheDevice) {
    using enum eRequestType;
    AnswerLocally<REQ_REQUEST_LIST>([](RES_REQUEST_LIST& res) {
        VtDBRequest& board = res.dbRequest.Make();
        // The board is due for an update until the list arrives. A time one hour ahead then keeps
        // it current, so CheckIsUpdateNow turns false.
        board.UpdateTime = VtTimeSystem::UtcNow() + std::chrono::hours(1);
        // Inside this test Me is the eRequestType value and hides the function of that name, which
        // is why the player is reached as BagTest::Me().
        board.RequestItems[Me] = {};
        for (const int64_t key : {1, 2, 3}) board.RequestItems[Npc][key] = Request(Npc, key);
        for (const int64_t key : {4, 5}) board.RequestItems[Friend][key] = Request(Friend, key);
        // Only the friend of request 4 has an entry here, so request 5 is left out of the list.
        res.FriendInfoDict[4].NickName = "Nell";
    });
    EXPECT_TRUE(CDRequest::Get()->CheckIsUpdateNow());
    Play("open Request_main");
    EXPECT_FALSE(CDRequest::Get()->CheckIsUpdateNow());
    EXPECT_THAT(Listed(Npc), testing::ElementsAre(1, 2, 3));
    EXPECT_THAT(Listed(Friend), testing::ElementsAre(4)) << "a friend without a face isn't shown";

    const int64_t gold = BagTest::Me().Profile->Gold();
    // The price of 100 is subtracted by the client. The new request gets key 9, which the last
    // answer of this test removes again.
    AnswerLocally<REQ_REQUEST_SIGNUP>([](RES_REQUEST_SIGNUP& res) {
        res.AddRequestItem = Request(Me, 9);
        res.PriceValue = 100;
    });
    Ask(VtRequest::_Signup_Request(Carrot, 2, 50, 0));
    EXPECT_EQ(BagTest::Me().Profile->Gold(), gold - 100);
    Play("expect Request_Info\nback");

    // On the board, a new request's key is 10 higher than the key of the request that it replaces.
    const auto swap = [](auto& res) {
        res.Remove_RequestType = Npc;
        // Call this only after AddRequestItem is set, since the key comes from it: a new 11
        // removes 1, and a new 12 removes 2. Without a new request it would be 9.
        res.Remove_RequestUniqueKey = res.AddRequestItem ? res.AddRequestItem->UniqueKey - 10 : 9;
    };
    // Takes the first request of a type, and at() throws if there is none. The answers name the
    // keys to remove or update themselves, so the lists below don't depend on which request was
    // sent.
    const auto item = [](eRequestType type) { return CDRequest::Get()->GetRequests(type).at(0); };
    AnswerLocally<REQ_REQUEST_ACCEPT>([&](RES_REQUEST_ACCEPT& res) {
        res.AddRequestItem = Request(Npc, 11);
        swap(res);
        res.Remove_RequestDataId = 1;
        // Here the reply holds the new total, which brings back exactly the 100 paid for the
        // sign-up.
        res.Profile.Make().Gold = gold;
    });
    Play("tap Request_main/NpcSlot\ntap Request_Info/Deliver\nuntil !Request_Info");
    EXPECT_EQ(BagTest::Me().Profile->Gold(), gold);
    EXPECT_THAT(Listed(Npc), testing::UnorderedElementsAre(2, 3, 11));

    AnswerLocally<REQ_REQUEST_GIVEUP>([&](RES_REQUEST_GIVEUP& res) {
        res.AddRequestItem = Request(Npc, 12);
        // The replacement can't be used for 5 minutes. The next answer ends that wait by sending
        // key 12 again in the Normal state, so afterwards no request of an Npc is waiting.
        res.AddRequestItem->RequestState = eOtherRequestState::Wait;
        res.AddRequestItem->WaitEndTime = VtTimeSystem::UtcNow() + std::chrono::minutes(5);
        swap(res);
    });
    Ask(VtRequest::_GiveUp_Request(item(Npc)));
    EXPECT_THAT(Listed(Npc), testing::UnorderedElementsAre(3, 11, 12));

    AnswerLocally<REQ_REQUEST_PASS_WAIT_TIME>([](RES_REQUEST_PASS_WAIT_TIME& res) {
        res.Update_RequestType = Npc;
        res.Update_RequestUniqueKey = 12;
        res.AddRequestItem = Request(Npc, 12);
    });
    Ask(VtRequest::_Reset_Request(item(Npc), true));
    for (const auto& request : CDRequest::Get()->GetRequests(Npc))
        EXPECT_EQ(request->RequestState, eOtherRequestState::Normal);

    AnswerLocally<REQ_REQUEST_RECEIVE>([](RES_REQUEST_RECEIVE& res) {
        res.Remove_RequestType = Me;
        res.Remove_RequestUniqueKey = 9;
        // IsAddPost tells the client that the goods went to the mailbox, and the toast below says
        // so.
        res.InventoryModifiedInfo->IsAddPost = true;
    });
    // Sent without Ask, which would let the game settle before the test begins to look for the
    // toast.
    VtTask::Request(VtRequest::_Receive_Request(item(Me)));
    Play("until Toast 우편함으로");
    EXPECT_THAT(Listed(Me), testing::IsEmpty());
}

// A weekday's bonus gives one of its items at random. The bonus for a day of the month always gives its first item.
TEST_F(DeveloperQuest, OnlyAWeekdaysBonusIsASurprise) {
    DBC_DailyReward weekday;
    DBC_MonthlyReward day;
    // Both rows get the same reward, so only the kind of bonus can make the difference.
    weekday.RewType = day.RewType = Ref_RewardType::ITEM;
    weekday.RewItemIdArray = day.RewItemIdArray = {Carrot, Potato};
    weekday.RewItemCntArray = day.RewItemCntArray = {5, 4};
    EXPECT_TRUE(CDLoginBonusRewardInfo(weekday).isRandom);
    const CDLoginBonusRewardInfo first(day);
    EXPECT_FALSE(first.isRandom);
    // Items and counts belong together by position: Carrot with 5, Potato with 4.
    EXPECT_EQ(std::pair(first.reward.itemId, first.reward.itemCnt), std::pair(Carrot, 5));
}

TEST_F(DeveloperQuest, TheBonusesShowTheirDay) {
    AnswerLocally<REQ_LOGINBONUS>([](RES_LOGINBONUS& res) {
        res.m_HasReward = true;
        res.m_Day = 2;
        // The index alone creates an empty mail with key 7. It must reach the PostBox together
        // with the bonus.
        res.PostDict[7];
    });
    Ask(VtRequest::_LoginBonus_Client());
    EXPECT_FALSE(CDUser::Mine()->PostBox->IsEmpyt());
    // The reward is shown first, and the weekly calendar can be closed only after it is confirmed.
    Play(R"(until LoginBonus_Result/Confirm
            tap LoginBonus_Result/Confirm
            tap LoginBonus_Weekly/Close)");
    AnswerLocally<REQ_LOGINBONUSMONTHLY>([](RES_LOGINBONUSMONTHLY& res) {
        res.m_HasReward = true;
        // The window must still open and close for a day that the month doesn't have.
        res.m_Day = 31;  // in a month of 30 days
    });
    Ask(VtRequest::_LoginBonusMonthly_Client());
    Play(R"(until LoginBonus_Monthly
            tap LoginBonus_Monthly/Close)");
}
