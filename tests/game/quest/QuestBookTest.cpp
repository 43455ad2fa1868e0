// Tests the quest book: the quests from the server, the windows that show them, and the rewards of finished quests.
#include "core/state/VtNetworkState.h"
#include "game/ChangedRow.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestRetention.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/quest/book/VtUIWindowQuestCutScene.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "game/quest/book/VtUIWindowQuestResult.h"
#include "game/quest/book/VtUIWindowQuestRetentionMain.h"
#include "game/quest/book/VtUIWindowRoomQuest.h"
#include "game/quest/QuestTest.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_QuestType.h"
#include "generated/net/base.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "net/VtNetwork.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/trade/Promotions.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int32_t Carrot = 1001;
// Step ids are built from the quest's id: quest * 100 + the step's number, so step 1 of quest 2001
// is 200101. InGroup and ComeBackAndDoAll compute their steps this way.
constexpr int32_t QuestId = 2001, StepId = 200101;  // a quest that asks the player for items

// The tests prepare quests in two ways. Records passed to Book() go straight into the client's
// book, so a test can set any state without a request. Changes through Player() or ChangePlayer
// are made to the server's player and reach the book with the data that the game loads.
class QuestBook : public QuestTest {
protected:
    CDQuest& Book() { return *CDUser::Mine()->Quest; }
    // Builds a record with a single step. The quest is marked as read, so a tap on it opens its
    // page instead of its scene.
    static UserQuest Record(int32_t questId, int32_t stepId, int32_t stepState = 0, int64_t value = 0) {
        UserQuest quest;
        quest.questId = questId;
        quest.readState = UserQuest::READ_STATE;
        UserQuestStep& step = quest.userQuestSteps.emplace_back();
        step.stepId = stepId;
        // The type is read from the table when the record is made, so a test that changes a step's
        // type must do so before it calls Record. A step that the table lacks, such as 99, gets
        // the default type, which lets a test build a record with an unknown step.
        step.stepType =
            int32_t(DBC_QuestStepTable::GetData(stepId, false) ? DBC_QuestStepTable::GetData(stepId, false)->StepType
                                                               : Ref_StepType());
        step.state = stepState;
        step.val = value;
        return quest;
    }
    // Story 1003 comes first in the list and 2001 second. Tests rely on this order: Tap[1] opens
    // 1003, which has a Next arrow, and Tap[2] opens 2001, which has a Previous arrow.
    void StartWithTwoStories() {
        Start();
        Book().SetByDB(Dict<int32_t, UserQuest>{{1003, Record(1003, 100301)}, {2001, Record(2001, 200101)}});
    }
    // The extra reward is what ties a quest to its group. Quests whose extras carry the same group
    // id share one group reward.
    static UserQuest InGroup(int32_t questId, int32_t groupId) {
        UserQuest quest = Record(questId, questId * 100 + 1);
        UserQuestRewardExtra& extra = quest.userQuestRewardExtras.emplace_back();
        extra.questId = questId;
        extra.rewExtraGroupId = groupId;
        return quest;
    }
    // Logs in as a returning player who has completed all steps of the two stories for returning players.
    void ComeBackAndDoAll() {
        LogIn(Account::Rich);
        ChangePlayer([](RequestContext& context) {
            // Both periods end 100 hours after the server's current time, so neither runs out
            // during a test.
            const int64_t end = (context.now + std::chrono::hours(100)).ToUnixMilliseconds();
            context.player.Own<PromotionRecord>().welcomeEndTime = context.player.Own<GoalRecord>().returnEndTime = end;
            context.player.info->gameData->retentionType = 2;
            for (const int32_t questId : {3001, 3002}) {
                UserQuest& quest = context.player.info->quests.Set(questId, MakeQuest(context, questId));
                // CompleteStep works on the quest that was just stored with the player. For quest
                // 3001 the steps are 300101, 300102 and 300103.
                for (const int32_t step : {1, 2, 3}) CompleteStep(context, quest, questId * 100 + step);
            }
        });
    }
};

TEST_F(QuestBook, StepsThatHandInItemsFollowTheBag) {
    Start();
    // Step 1 now asks for five carrots. The row has to change before Record reads the step's type.
    ChangedRow<DBC_QuestStepTable> step(StepId);
    step.row.StepType = Ref_StepType::GIVE_ITEM;
    step.row.Value1 = Carrot;
    step.row.Value2 = 5;
    CDUser& me = *CDUser::Mine();
    const int32_t before = me.GetItemCurrentCount(Carrot, true);
    // Brings the bag to exactly three carrots whatever it held before: with none it adds 3, with
    // ten it adds -7.
    me.Inventory->AddStackItem(Carrot, 3 - before);
    Book().SetQuestInfo(Record(QuestId, StepId));
    // The same quest object is read after every change of the bag, so the book has to update it in
    // place.
    const auto quest = Book().GetQuestInfo(QuestId);
    // The record's own value is 0, so the 3 can only come from the bag.
    EXPECT_EQ(quest->ProgressValue, 3);
    EXPECT_FALSE(quest->IsEnableComplete);

    // The bag now holds 3 + 4 = 7 carrots, two more than the step needs.
    me.Inventory->AddStackItem(Carrot, 4);
    me.LateUpdateInfo();
    EXPECT_EQ(quest->ProgressValue, 5) << "no more than the step asks for";
    EXPECT_TRUE(quest->IsEnableComplete);
    EXPECT_TRUE(Book().IsTagClear());

    // Seven carrots less five leaves two. If the book subtracted from the capped progress of 5, it
    // would show 0 instead.
    me.Inventory->UpateRemoveStackItems({{Carrot, 5}});
    me.LateUpdateInfo();
    EXPECT_EQ(quest->ProgressValue, 2);
    EXPECT_FALSE(quest->IsEnableComplete);
}

TEST_F(QuestBook, StepsThatHandInItemsLeaveOutWornClothes) {
    LogIn(Account::Rich);
    Start();
    ChangedRow<DBC_QuestStepTable> step(StepId);
    step.row.StepType = Ref_StepType::GIVE_ITEM;
    // Asks for the first item that the avatar wears, so this account must wear at least one. The
    // player owns the item, yet the progress has to stay 0.
    step.row.Value1 = CDUser::Mine()->Char->EquipItems().begin()->second->Item_ID;
    Book().SetQuestInfo(Record(QuestId, StepId));
    EXPECT_EQ(Book().GetQuestInfo(QuestId)->ProgressValue, 0);
}

// Each reply updates the quest book's windows only once, after the reply's handler has made all its changes.
TEST_F(QuestBook, ListenersAreCalledOnceForAReplyAfterItsHandler) {
    Start();
    int timesCalled = 0;
    Book().OnChanged.Add([&timesCalled] { ++timesCalled; });
    Res_NimboSubInfo info;
    info.changeQuest.Set(2001, Record(2001, 200101));
    // From here until the matching Post call, the book holds back its listeners. Quest 2001 from
    // the reply and quest 2002 set below are two changes, but they lead to one call.
    VtNetwork::ExecuteBasePreCommonResponse(nullptr, &info, false);
    Book().SetQuestInfo(Record(2002, 200201));  // as a reply's handler does
    EXPECT_EQ(timesCalled, 0);
    VtNetwork::ExecuteBasePostCommonResponse(nullptr, &info, false);
    EXPECT_EQ(timesCalled, 1);
    // Outside a reply a change is reported at once, so the count goes from 1 to 2.
    Book().RemoveQuest(2001);  // its time is up
    EXPECT_EQ(timesCalled, 2);
}

TEST_F(QuestBook, ARecordWithAnUnknownStepChangesNothing) {
    Start();
    AllowError("QuestStepTable");
    // The quest first gets a valid step, so the next record has something it could wrongly
    // replace. Quest 2002 below covers the other case: a quest that isn't in the book yet must not
    // be added.
    Book().SetQuestInfo(Record(QuestId, StepId, UserQuestStep::STATE_COMPLETED));
    Book().SetQuestInfo(Record(QuestId, 99));
    EXPECT_EQ(Book().GetQuestInfo(QuestId)->QuestStepInfoList.at(0)->StepId, StepId);
    Book().SetQuestInfo(Record(2002, 99));
    EXPECT_EQ(Book().GetQuestInfo(2002), nullptr);
}

TEST_F(QuestBook, TheGroupOfAReturningPlayerThatEndsFirstIsCurrent) {
    Server().clockAhead = -std::chrono::days(1);  // the server's clock is a day behind the device's
    Start();
    ChangedRow<DBC_QuestInfoTable> first(2001), second(2002);
    first.row.QuestType = second.row.QuestType = Type_QuestType::RETENTIONQUEST;
    // The end times are in the server's time. A countdown that used the device's clock, a day
    // ahead, would be at 3600 - 86400 seconds and miss the check at the end of this test.
    const int64_t now = Server().Now().ToUnixMilliseconds(), hour = 3'600'000;
    Book().SetByDB(Dict<int32_t, UserQuest>{{2001, InGroup(2001, 7)}, {2002, InGroup(2002, 8)}});
    EXPECT_EQ(Book().RetentionQuestRewGroupId(), 7) << "without an end, the first stays";
    EXPECT_EQ(Book().ProgressQuestCount(), 0) << "they aren't in the HUD's list";

    // End times belong to quests, not groups. Quest 2002 ends in one hour and 2001 in two, so
    // group 8 becomes current although group 7 came first.
    Book().SetByDB(List<PeriodicEvent>{{.id = 2001, .endTime = now + 2 * hour}, {.id = 2002, .endTime = now + hour}});
    EXPECT_EQ(Book().RetentionQuestRewGroupId(), 8);
    EXPECT_TRUE(Book().QuestRetentionIconShow());
    // Removing a group's reward also removes its quests, and the book falls back to the group that
    // remains.
    Book().RemoveQuestRewardExtra(8);
    EXPECT_EQ(Book().RetentionQuestRewGroupId(), 7);
    EXPECT_EQ(Book().GetQuestInfo(2002), nullptr);

    // Group 7 ends when quest 2002 ends, whichever quest was updated last.
    Book().SetQuestInfo(InGroup(2002, 7));
    // After the update of 2001, which ends in two hours, a timer that followed the latest update
    // would show 7200 seconds. It has to stay at the earliest end in the group, 3600, give or take
    // the second that the test itself may use.
    for (const int32_t questId : {2001, 2002}) {
        Book().SetQuestInfo(InGroup(questId, 7));
        EXPECT_NEAR(Book().RetentionQuestEndTimer->RemainSeconds(), 3600, 1);
    }
}

// When all quests of the group are done, the player can take the extra reward.
TEST_F(QuestBook, AReturningPlayerSeesTheGroup) {
    Start();
    ChangedRow<DBC_QuestInfoTable> first(2001), second(2002);
    first.row.QuestType = second.row.QuestType = Type_QuestType::RETENTIONQUEST;
    Book().SetByDB(Dict<int32_t, UserQuest>{{2001, InGroup(2001, 7)}, {2002, InGroup(2002, 7)}});
    Play(R"(expect !Room_Hud_LeftTop/Quests/Caption
            tap Room_Hud_LeftTop/Quests
            until Quest_Retention/Steps)");
    EXPECT_FALSE(CDQuestRetentionMain::Get()->IsEnableComplete());
    // Finished quests leave the book, so removing both stands for finishing them. The group's
    // extra reward must outlast its quests, or there would be nothing left to take.
    for (const int32_t questId : {2001, 2002}) Book().RemoveQuest(questId);
    // The quests were removed without a reply from the server, so the test refreshes the open
    // window itself.
    VtUIMode::WindowQuestRetentionMain()->UpdateQuestList();
    EXPECT_TRUE(CDQuestRetentionMain::Get()->IsEnableComplete());
}

TEST_F(QuestBook, ThePlacesOfEveryStepStandSideBySide) {
    StartWithTwoStories();
    // Goes to the places of the first story, then back to its page and on with Next to the second,
    // so both kinds of step are pictured.
    Play(R"(tap Room_Hud_Quest/Story
            tap Room_Hud_Quest/Tap[1]
            tap Quest_main/Go
            until Quest_Step_ShortCut
            shot quest-places.png
            back
            tap Quest_main/Next
            tap Quest_main/Go
            until Quest_Step_ShortCut
            shot quest-places-other.png)");
}

TEST_F(QuestBook, NoArrowLeadsToAFinishedStory) {
    StartWithTwoStories();
    // The arrow is checked first while both stories exist. Otherwise its absence later would prove
    // nothing.
    Play(R"(tap Room_Hud_Quest/Story
            tap Room_Hud_Quest/Tap[2]
            expect Quest_main/Previous
            tap Quest_main/Close)");
    Book().RemoveQuest(1003);
    VtUIMode::WindowQuestMain()->SetQuestInfo(2001);  // as a tap on the story's villager does
    // Waits for the page's Close button first, because a missing arrow means something only once
    // the page is shown.
    Play(R"(until Quest_main/Close
            expect !Quest_main/Previous)");
}

TEST_F(QuestBook, WhatIsCollectedOpensItsPageOfTheGuideBook) {
    Start();
    Book().SetByDB(Dict<int32_t, UserQuest>{{1034, Record(1034, 103401)}});
    // The title checks that the right page has opened, not just the guide book. After the page and
    // the book are closed, the quest's page must be there again.
    Play(R"(tap Room_Hud_Quest/Story
            tap Room_Hud_Quest/Tap
            tap Quest_main/Go
            until Book_Info "밭에서 나는 것"
            tap Book_Info/Close
            tap Book_Main/Close
            expect Quest_main)");
}

// The avatar appears only after the villager has walked in.
TEST_F(QuestBook, AStorysSceneBeginsWithoutTheAvatar) {
    // The quest has to be unread before the game loads it, or the tap would open its page without
    // a scene.
    Player().info->quests[1001].readState = UserQuest::UNREAD_STATE;
    // The hurried tap and the short wait place the check in the first moments of the scene, before
    // the avatar comes in.
    Play("tap Room_Hud_Quest/Story\nhurry tap Room_Hud_Quest/Tap\nwait 0.4");
    const Node& avatar = VtUIMode::WindowQuestCutScene()->ObjectHandlerMe->GetNode();
    EXPECT_FALSE(avatar.IsActiveInScene());
    Play("until Cut_Scene_main/Emotions/1");
    EXPECT_TRUE(avatar.IsActiveInScene());
}

// The scene starts without waiting for the server. The quest is marked as read when the scene has ended.
TEST_F(QuestBook, AQuestIsReadOnceAndAfterItsScene) {
    Player().info->quests[1001].readState = UserQuest::UNREAD_STATE;
    Start();
    Play(R"(line 1
            tap Room_Hud_Quest/Story
            tap Room_Hud_Quest/Tap
            until Cut_Scene_main/Skip)");
    EXPECT_EQ(CountAsked<ReadQuestReq>(), 0);
    // The wait leaves time for the reply, which clears IsNew, and for a second request that would
    // make the count 2.
    Play(R"(tap Cut_Scene_main/Skip
            until Quest_main/Go
            wait 3)");
    EXPECT_EQ(CountAsked<ReadQuestReq>(), 1);
    EXPECT_FALSE(Book().GetQuestInfo(1001)->IsNew);
}

TEST_F(QuestBook, AQuestSaysForASecondThatItsTimeIsUp) {
    Play("tap Room_Hud_Quest/Story");
    // The order matters, as both rounds use quest 1001. A ready quest survives the end of its
    // time, so it is still there for the second round, in which it is removed.
    for (const bool isReadyThen : {true, false}) {
        const auto quest = Book().GetQuestInfo(1001);
        // 7205 seconds less the 7200 skipped leaves about five, so the script sees the countdown
        // reach its end. Both fields hold the same moment, one as a date and one in milliseconds.
        quest->endDateTime = VtNetworkState::CalculateServerUtcNow() + std::chrono::seconds(7205);
        quest->endLimitTime = quest->endDateTime.ToUnixMilliseconds();
        quest->IsEnableComplete = false;
        VtUIMode::WindowRoomQuest()->UpdateQuestList();
        Play("skip 7200\nuntil text:\"기간 끝\"");
        quest->IsEnableComplete = isReadyThen;  // a quest can still become ready while the list shows it as expired
        // The text must still be there after 0.5 seconds. Together with the next wait that makes
        // 1.5, more than the second for which it is shown.
        Play(R"(wait 0.5
                expect text:"기간 끝"
                wait 1)");
        EXPECT_EQ(Book().GetQuestInfo(1001) != nullptr, isReadyThen);
    }
}

TEST_F(QuestBook, AQuestThatEndsClosesTheQuestionAboutItsStep) {
    Start();
    ChangedRow<DBC_QuestStepTable> step(100101);
    // With a price of 1, a tap on Pass asks the player before paying. That question is open when
    // the 30 seconds run out, and it must close together with the quest's page.
    step.row.IsPass = true;
    step.row.PassPriceValue = 1;
    const auto quest = Book().GetQuestInfo(1001);
    quest->endDateTime = VtNetworkState::CalculateServerUtcNow() + std::chrono::seconds(30);
    quest->endLimitTime = quest->endDateTime.ToUnixMilliseconds();
    Play(R"(tap Room_Hud_Quest/Story
            tap Room_Hud_Quest/Tap
            tap Quest_main/Pass
            expect Cash_Pay_Ask
            skip 30
            expect !Cash_Pay_Ask
            until Room_Hud_Menu)");
}

TEST_F(QuestBook, AStepCanBePassedForNothing) {
    Start();
    ChangedRow<DBC_QuestStepTable> step(100101);
    step.row.IsPass = true;
    // Without a kind of price there is nothing to ask, so the script goes from Pass straight to
    // Finish with no question to answer.
    step.row.PassPriceType = Ref_PriceType::DEFAULT;
    Play(R"(tap Room_Hud_Quest/Story
            tap Room_Hud_Quest/Tap
            tap Quest_main/Pass
            until Quest_main/Finish)");
}

// If the request to finish a quest is refused or gets no answer, the quest's page can still be used.
TEST_F(QuestBook, AQuestThatCannotBeFinishedStaysOpen) {
    Player().info->quests.clear();
    Start();
    ChangedRow<DBC_QuestStepTable> step(100101);
    // The completed step makes the page offer Finish. The quest is put only into the client's
    // book, as the server's player has had none since before the start.
    Book().SetByDB(Dict<int32_t, UserQuest>{{1001, Record(1001, 100101, UserQuestStep::STATE_COMPLETED, 4)}});
    Play(R"(tap Room_Hud_Quest/Story
            tap Room_Hud_Quest/Tap
            until Quest_main/Finish
            fail 2000
            tap Quest_main/Finish
            wait 2)");
    // The quest may leave the book only after a successful reply, so a failed one must keep it and
    // show no result.
    EXPECT_NE(Book().GetQuestInfo(1001), nullptr);
    EXPECT_FALSE(VtUIMode::WindowQuestResult().IsShown());
    Play("until Quest_main/Close");
}

TEST_F(QuestBook, AFinishedQuestThatTheBookDoesNotKnowLeadsToANewLogin) {
    OpenFinishedStory();
    Play(R"(line 1
            hurry tap Quest_main/Finish)");
    // The request is still on its way over the slow line, so its reply will name a quest that is
    // gone from the book.
    Book().RemoveQuest(1001);
    // The start has already logged in, so the test compares with this count instead of expecting
    // exactly one login.
    const long logins = CountAsked<Login2Req>();
    Play(R"(until Back_To_Login/Ok
            line good
            tap Back_To_Login/Ok
            wait 3)");
    EXPECT_EQ(CountAsked<Login2Req>(), logins + 1);
}

TEST_F(QuestBook, AReturningPlayerTakesTheRewardOfTheGroupOnce) {
    ComeBackAndDoAll();
    // The event window covers the HUD and is closed first. Each of the two stories is then
    // finished on its own, with a drag to reach the second one's button, and only then can the
    // group's reward be claimed.
    Play(R"(tap Quest_Event/Close
            tap Room_Hud_LeftTop/Quests
            tap Quest_Retention/Finish
            wait 3
            drag at:360,900 at:360,300
            tap Quest_Retention/Finish
            wait 3
            tap Quest_Retention/Claim
            until Quest_Retention_Result/Close
            tap Quest_Retention_Result/Close)");
    // The client keeps one sum of cash, while the server's wallet splits it into free and paid
    // cash.
    EXPECT_EQ(CDUser::Mine()->Profile->Cash(), ServerWallet().cashFree + ServerWallet().cashPay);
    EXPECT_EQ(Book().RetentionQuestRewGroupId(), 0);
    Play("compare");
    EXPECT_EQ(Book().RetentionQuestRewGroupId(), 0);
}

TEST_F(QuestBook, AStoryCanBeFinishedInItsLastSecond) {
    ComeBackAndDoAll();
    Play(R"(tap Quest_Event/Close
            tap Room_Hud_LeftTop/Quests
            line 1
            hurry tap Quest_Retention/Finish)");
    // The group goes while the request to finish is under way. Unlike an ordinary story that is
    // missing when its reply comes, this must show no box, and the reward's gold must still be
    // added.
    Book().RemoveQuestRewardExtra(Book().RetentionQuestRewGroupId());  // the game does this when the group's time is up
    Play("wait 3");
    EXPECT_FALSE(ScriptedGame::GetTopBox());
    EXPECT_EQ(CDUser::Mine()->Profile->Gold(), ServerWallet().gold);
}

TEST_F(QuestBook, WhatBuffsHaveAddedStandsBesideTheReward) {
    Start();
    VtPacketQuestRewardInfo rewards;
    // The base amount and the part from buffs stay apart: the window shows 100 and 20, not 120.
    // Experience from buffs isn't set, so it gets no line.
    rewards.Gold = 100;
    rewards.BuffGold = 20;
    FinishedQuest done;
    done.SetRewards(rewards);
    VtUIMode::WindowQuestResult()->SetQuestInfo(done);
    Play(R"(expect Quest_Result/1/Amount 100
            expect Quest_Result/Gold 20
            expect !Quest_Result/Exp)");
}

// If the bag is full, items of the reward come by mail. Only the other rewards then fly to the HUD.
TEST_F(QuestBook, ARewardWithoutRoomComesByMail) {
    static constexpr int32_t Logs = 1031;
    // No stack of logs is left to add to, and a single slot leaves no room for a new one. Both are
    // set before the game starts and loads the bag.
    PutInBag(Logs, 0);
    Player().info->currentSlotCountOfStackItemInventory = 1;
    OpenFinishedStory();
    // The icons can be counted only while they fly, so the window is closed with a hurried tap and
    // the check follows 0.6 seconds later.
    Play(R"(tap Quest_main/Finish
            until Quest_Result/Close
            hurry tap Quest_Result/Close
            wait 0.6)");
    const VtUIPanelResultObjMgr& icons = *VtUIPanelResultObjMgr::Get();
    EXPECT_GT(icons.GetResultObjectCount(Ref_RewardType::GOLD), 0);
    EXPECT_EQ(icons.GetResultObjectCount(Ref_RewardType::ITEM), 0);
    EXPECT_EQ(Player().mails.at(0).items.at(0).itemCode, std::to_string(Logs));
}

TEST_F(QuestBook, AZoneThatAStoryOpensIsShownBeforeThePlayerLeaves) {
    constexpr int32_t Orchard = 4;
    OpenFinishedStory();
    ChangedRow<DBC_QuestInfoTable> story(1001);
    // The row is changed after the story is opened but before it is finished, which is when its
    // reward is read.
    story.row.RewType1 = Ref_RewardType::ZONE;
    story.row.RewZoneId1 = Orchard;
    // The short waits let the player ask for the Square while the rewards are still being shown.
    // The new zone's window must come first, and the trip goes on after Confirm.
    Play(R"(tap Quest_main/Finish
            until Quest_Result/Close
            hurry tap Quest_Result/Close
            wait 0.3
            hurry tap Room_Hud_Menu/Menu
            wait 0.2
            hurry tap MenuTray/Square
            until ZoneOpen_result
            tap ZoneOpen_result/Confirm
            until Square_Hud_Group_RT)");
}

}  // namespace
