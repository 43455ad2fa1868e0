// Tutorials: when they start, and what ends their steps.
#include "core/tasks/VtTaskGroup.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/tutorial/steps/VtTask_TutorialStep_CompleteCheck.h"
#include "generated/enums/eVtWindowType.h"
#include "TutorialFixture.h"

using testing::ElementsAre;
using testing::Pair;

// Write() numbers the steps from 9001. The unknown kind at 9002 is left out without stopping the
// steps after it. The last step would be 9005, but its members name TutorialStepId a second time,
// which makes it another 9004; the first 9004, with HARVEST and save point 7, must win. The Ready
// step's SavePointId 5 isn't taken over, so 9003 is expected with 0.
TEST_F(TutorialTest, StepsAreReadAsTheyAreWritten) {
    Start();
    VtTutorialData& tutorial =
        Write({{"Ready", ""},
               {"Unheard", ""},
               {"Ready", ",\"SavePointId\":5"},
               {"CompleteCheck", ",\"completeType\":\"HARVEST\",\"NeedSave\":true,\"SavePointId\":7"},
               {"CompleteCheck", ",\"TutorialStepId\":9004,\"completeType\":1"}});
    // Reads the dictionary at each call, so the same check works on the steps that Load() creates.
    const auto savePoints = [&] {
        std::vector<std::pair<int32_t, int32_t>> all;
        for (const auto& [id, step] : tutorial.TutorialStepDic) all.emplace_back(id, step->SavePointId);
        return all;
    };
    EXPECT_THAT(savePoints(), ElementsAre(Pair(9001, 0), Pair(9003, 0), Pair(9004, 7)));
    // The cast isn't checked at run time, so step 9004 must exist and be a CompleteCheck. It is
    // looked up each time, since a reference from before Load() could be stale.
    const auto isHarvest = [&] {
        return static_cast<VtTask_TutorialStep_CompleteCheck&>(*tutorial.GetStep(9004)).completeType ==
               TCompleteType::HARVEST;
    };
    EXPECT_TRUE(isHarvest());
    // The class name is noted in each step before Save(), because the round trip has to bring back
    // the right classes, not just the ids.
    for (const auto& [id, step] : tutorial.TutorialStepDic) step->TutorialType = step->GetType().name;
    tutorial.Save();
    tutorial.Load();
    EXPECT_THAT(savePoints(), ElementsAre(Pair(9001, 0), Pair(9003, 0), Pair(9004, 7)));
    EXPECT_TRUE(isHarvest());
    // The second argument is the step that asks. Point 7 belongs to 9004, so it is taken for 9001
    // but not for 9004 itself.
    EXPECT_TRUE(tutorial.IsUsedSavePoint(7, 9001) && !tutorial.IsUsedSavePoint(7, 9004));
}

TEST_F(TutorialTest, TheServerSaysWhatIsOver) {
    Start();
    // The states aren't a rising scale: 2 means that all is over, while 3, like 1, means just the
    // main tutorial. As 2 comes first and all cases use the same Progress(), the case of 0 also
    // shows that both answers can go back to false.
    for (const auto& [status, isMainOver, isAllOver] :
         {std::tuple(2, true, true), {0, false, false}, {1, true, false}, {3, true, false}}) {
        UserInfo info;
        info.gameData.Make().completedAllTutorial = status;
        Progress().SetByNimbo(info);
        EXPECT_EQ(std::pair(Progress().isTutorialComplete_MainRoom(), Progress().isCompletedAllTutorial()),
                  std::pair(isMainOver, isAllOver))
            << status;
    }
}

// Each step waits for one action of the player. A similar action doesn't end the step.
TEST_F(TutorialTest, AStepWaitsForJustWhatItAsks) {
    ClearHome();
    Put(Fence, {22, 22});
    Start();
    VtTutorialManager& tutorials = Tutorials();
    // Sets a field of the manager directly, as a stand for the player's action. The field is a
    // pointer to member, so one helper serves all the fields of type int32_t.
    const auto report = [&](int32_t VtTutorialManager::* field, int32_t value) {
        return [&tutorials, field, value] { tutorials.*field = value; };
    };
    using M = VtTutorialManager;
    // Each call counts one crop, so calls add up over almost and done, unlike the fields set by
    // report, which are overwritten.
    const auto plant = [&](int32_t id, int count) {
        return [&tutorials, id, count] {
            for (int i = 0; i < count; ++i) tutorials.CheckTutorialItemFarming(id);
        };
    };
    const auto harvest = [&](int32_t id, int count) {
        return [&tutorials, id, count] {
            for (int i = 0; i < count; ++i) tutorials.CheckTutorialItemHarvestOne(id);
        };
    };
    const auto click = [&](std::string name) {
        return [&tutorials, name] { tutorials.CheckTutorial_ButtonClick(name); };
    };
    const auto show = [](eVtWindowType type) {
        return [type] { VtUIWindow::ForceShowWindow(VtUIGlobalWindowMgr::Get()->GetWindow(type)); };
    };
    const auto close = [](eVtWindowType type) {
        return [type] { VtUIWindow::ForceCloseWindow(VtUIGlobalWindowMgr::Get()->GetWindow(type)); };
    };
    // Each row holds a step's condition, an action that must not end it, and one that must.
    // Amounts are minimums: harvesting 2 and then 4 makes 6 where 3 are asked, and BuyFarmCount
    // goes from 1 to 4 where 2 are asked. The UI_OPEN row opens the two windows that the UI_CLOSE
    // row after it closes.
    struct {
        const char* check;
        std::function<void()> almost, done;
    } cases[] = {
        {"'completeType':'TOUCH_OBJECT','Target_ObjectId':4101", report(&M::LongTouchedItemId, 4101),
         report(&M::TouchedItemId, 4101)},
        {"'completeType':'LONG_TOUCH','Target_ObjectId':4101", report(&M::TouchedItemId, 4101),
         report(&M::LongTouchedItemId, 4101)},
        {"'completeType':'BUY_ITEM','Target_ObjectId':12", report(&M::BuyItemId, 13), report(&M::BuyItemId, 12)},
        {"'completeType':'SELL_ITEM','Target_ObjectId':12", report(&M::SellItemId, 13), report(&M::SellItemId, 12)},
        {"'completeType':'PLANT_CROPS','Target_ObjectId':811,'Target_Amount':3", plant(811, 2),
         plant(811, 2)},  // now four crops are planted; the step asks for three
        {"'completeType':'HARVEST','Target_ObjectId':811,'Target_Amount':3", harvest(811, 2), harvest(811, 4)},
        {"'completeType':'HARVEST_NOW','Target_ObjectId':2100", report(&M::HarvestOne_ItemId, 2100),
         report(&M::Harvest_Now_ItemId, 2100)},
        {"'completeType':'BUY_FARM','Target_Amount':2", report(&M::BuyFarmCount, 1), report(&M::BuyFarmCount, 4)},
        {"'completeType':'BUTTON_CLICK','TargetButtonName':'Btn_A'", click("Btn_B"), click("Btn_A")},
        {"'completeType':'DROP_ITEM','Target_ObjectId':12", report(&M::Drop_TargetId, 13),
         report(&M::Drop_TargetId, 12)},
        {"'completeType':'DROP_CLOTH','Target_ClothId_Male':12", report(&M::Drop_TargetId, 13),
         report(&M::Drop_TargetId, 12)},
        {"'completeType':'UI_OPEN','Target_UI_Type':'UIWINDOW','Target_UI_Window_Str':'Postbox_main'",
         show(eVtWindowType::Setting_main), show(eVtWindowType::Postbox_main)},
        {"'completeType':'UI_CLOSE','Target_UI_Type':'UIWINDOW','Target_UI_Window_Str':'Postbox_main'",
         close(eVtWindowType::Setting_main), close(eVtWindowType::Postbox_main)},
    };
    for (const auto& [check, almost, done] : cases) {
        SCOPED_TRACE(check);
        std::string members = std::string(",") + check;
        // The table uses single quotes to stay readable, but JSON needs double ones. No value in
        // it may therefore contain an apostrophe.
        std::ranges::replace(members, '\'', '"');
        Write({{"CompleteCheck", members}});
        // Write() has replaced the tutorial of the case before, so its single step is 9001 again.
        ASSERT_TRUE(Tutorials().PlayNextStep(Mine + 1));
        EXPECT_TRUE(Constants::IsStartTutorial && VtTutorialState::IsStopClick);
        // Gives the step time to begin waiting before anything is reported.
        game.Wait(0.5);
        almost();
        game.Wait(0.2);
        // Also shows that old reports don't count. The first case leaves 4101 in
        // LongTouchedItemId, just what the LONG_TOUCH case waits for, and yet that step must still
        // be waiting here.
        EXPECT_TRUE(Constants::IsStartTutorial);
        done();
        game.Wait(0.2);
        EXPECT_TRUE(IsFree());  // the last step ends the tutorial
    }
    tutorials.CheckTutorialItemBuy(12);
    // The BUY_ITEM case had set this field to 12, so it must have been cleared as well.
    EXPECT_EQ(tutorials.BuyItemId, 0);  // purchases are only recorded during a tutorial
}

// Opening a window starts its tutorial, unless the player has completed it. Opening the same window twice in a row
// starts the tutorial only once.
TEST_F(TutorialTest, AWindowStartsItsTutorial) {
    // Sets the player's progress, makes tutorial 9000 depend on the given condition, opens the
    // window and tells whether a tutorial began. It cleans up after itself, so that calls can
    // follow each other.
    const auto starts = [&](const char* window, int32_t status, const char* condition) {
        UserInfo info;
        info.gameData.Make().completedAllTutorial = status;
        Progress().SetByNimbo(info);
        // The conditions are in place before Write(), which calls Init() on the manager.
        Tutorials().TutorialConditions_Data =
            std::string("{\"90\":{\"openCondition\":2,\"StartTutorialId\":9000,\"EndTutorialId\":9000,") + condition +
            "}}";
        // Nobody buys item 12 here, so a tutorial that starts is still running when it is looked
        // for.
        Write({{"CompleteCheck", ",\"completeType\":\"BUY_ITEM\",\"Target_ObjectId\":12"}});
        Play(std::string("open ") + window);
        // Must be read before FinishTutorial(), which ends what is being asked about.
        const bool hasStarted = Constants::IsStartTutorial;
        Tutorials().FinishTutorial();
        // The group may be null if nothing has started. The casts give both branches the type
        // void, which the conditional operator needs.
        Tutorials().TutorialTaskGroup ? (void)Tutorials().TutorialTaskGroup->Clear() : void();
        Play("back");
        return hasStarted;
    };
    const char *mailbox = "\"UIWindowType\":\"Postbox_main\"",
               *friendsMailbox = "\"UIWindowType\":\"Postbox_main\",\"isFriendTutorial\":true",
               *board = "\"UIWindowType\":\"Request_main\"";
    Start();
    EXPECT_FALSE(starts("Postbox_main", 2, mailbox));  // all tutorials are over
    EXPECT_FALSE(starts("Request_main", 2, board));
    EXPECT_FALSE(starts("Postbox_main", 0, mailbox));  // the main tutorial isn't over
    EXPECT_FALSE(starts("Postbox_main", 1, friendsMailbox));
    // This is the wrong window for the condition. It also comes between two openings of the
    // mailbox, so that the next one isn't taken for a repeated opening.
    EXPECT_FALSE(starts("Setting_main", 1, mailbox));
    EXPECT_TRUE(starts("Postbox_main", 1, mailbox));
    VtUIMode::WindowRequestMain()->IsOpenRequestInfoWindow = true;
    EXPECT_FALSE(starts("Request_main", 1, board));  // this window is hidden behind the details of a new request
    Play("back");
    // The same condition and progress as before, so it was the flag alone that held the tutorial
    // back, and it must no longer be in force.
    EXPECT_TRUE(starts("Request_main", 1, board));
    // 90 is the key of the condition in starts(). The mark must survive SetByNimbo(), which
    // starts() calls again with state 1.
    Progress().AddTutorialBaseComplete(90);
    // Opens another window first, so that the mailbox below is refused because 90 is complete, and
    // not because it was the last window to start a tutorial.
    EXPECT_FALSE(starts("Setting_main", 1, mailbox));
    EXPECT_FALSE(starts("Postbox_main", 1, mailbox));
}
