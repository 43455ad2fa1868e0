// The game's real main tutorial: whatever happens in it, the player can go on.
#include "game/field/objects/ObjectManager.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/tutorial/VtTutorialArrowCtrl.h"
#include "generated/enums/eVtWindowType.h"
#include "TutorialFixture.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

using MainTutorial = TutorialTest;

// Restarts the game at each save point. The tutorial must continue from this point, and wait for the player.
TEST_F(MainTutorial, GoesOnAtEverySavedPoint) {
    Start();
    const std::vector<int32_t> points = MainSavePoints();
    std::vector<int32_t> reached;
    int32_t last = 0;
    for (const int32_t point : points) {
        SCOPED_TRACE(point);
        BeginAt(reached);
        Play("restart");
        Until(IsPlayersTurn);
        EXPECT_TRUE(Constants::IsStartTutorial);
        EXPECT_GE(Tutorials().PlayTutorialID, last);
        last = Tutorials().PlayTutorialID;
        reached.push_back(point);
    }
    // The player has reached all save points, but the server still reports the tutorial as unfinished.
    BeginAt(reached);
    Play("restart");
    Until(IsPlayersTurn);
}

// The server refuses a save, or the reply is lost. The player answers the message box, and can go on.
TEST_F(MainTutorial, ASaveThatFailsNeverHoldsThePlayerUp) {
    struct {
        const char* mishap;
        const char* answer;
        bool isSaved;
    } cases[] = {{"wait 0", "Ok", true},
                 {"fail ALREADY_COMPLETED_TUTORIAL", "Ok", true},
                 {"fail NIMBO_NOTEXISTDATA", "Ok", true},
                 {"fail NIMBO_NOTEXISTDATA", "Cancel", false},
                 {"fail silent", "One", true},
                 {"fail drop", "One", true}};
    for (const auto& [mishap, answer, isSaved] : cases)
        for (const std::string kind : {"CompleteCheck", "SavePoint"}) {
            SCOPED_TRACE(kind + " " + mishap + " " + answer);
            BeginAt({});
            ServerWallet().completedAllTutorial = UserGameData::TUTORIAL_STATE_COMPLETE_STEP_1;
            Play("restart");
            Write(
                {{kind, ",\"completeType\":\"BUY_ITEM\",\"Target_ObjectId\":12,\"NeedSave\":true,\"SavePointId\":1"}});
            Play(mishap);
            Tutorials().PlayNextStep(Mine + 1);
            game.Wait(0.5);
            Tutorials().BuyItemId = 12;
            game.Wait(1);
            Until([&, answer = answer] {
                if (ScriptedGame::GetTopBox()) Play(std::string("tap ") + answer);
                if (!VtTutorialManager::GET()) return false;
                const bool hasBegunAnew = Tutorials().PlayTutorialID > 0 && Tutorials().PlayTutorialID < Mine;
                return hasBegunAnew ? IsPlayersTurn() : VtGameStatus::IsPlaying() && IsFree();
            });
            EXPECT_EQ(Progress().CheckSavePointComplete(1), isSaved);
        }
}

// The reply to a save is lost. The tutorial must not begin the next step before the player is loaded again, because the
// reply may have brought items that this step needs.
TEST_F(MainTutorial, NothingFollowsALostSaveUntilThePlayerIsLoadedAgain) {
    BeginAt({});
    ServerWallet().completedAllTutorial = UserGameData::TUTORIAL_STATE_COMPLETE_STEP_1;
    Play("restart");
    Write({{"SavePoint", ",\"NeedSave\":true,\"SavePointId\":1,\"Next_StepId\":9002"},
           {"CompleteCheck", ",\"completeType\":\"BUY_ITEM\",\"Target_ObjectId\":12"}});
    Play("fail silent");
    Tutorials().PlayNextStep(Mine + 1);
    Play("until QvGameServer_Error\nwait 3");
    EXPECT_EQ(Tutorials().CurrentCompleteType, TCompleteType::None);
    Play("tap One");
    Until(IsPlayersTurn);
    EXPECT_TRUE(Progress().CheckSavePointComplete(1));
}

TEST_F(MainTutorial, AnInterruptionLeavesNothingLocked) {
    const auto setStatus = [](eVtGameStatus status) { return [status] { VtGameStatus::Set(status); }; };
    struct {
        const char* name;
        std::function<void()> happens;
        bool goesOn;
    } cases[] = {
        {"the connection is lost", setStatus(eVtGameStatus::ReConnect), true},
        {"the same player logs in again", setStatus(eVtGameStatus::ReLogin), true},
        {"somebody else logs in, who knows the game",
         [this] {
             game.World().MakeHome("3000003.standin", Account::Known, "Nori");
             game.World().RememberAccount("3000003.standin");
             VtGameStatus::Set(eVtGameStatus::ReLogin);
         },
         false},
    };
    for (const auto& [name, happens, goesOn] : cases) {
        SCOPED_TRACE(name);
        BeginAt({});
        Play("restart");
        Until([] { return Tutorials().CurrentCompleteType != TCompleteType::None; });
        happens();
        game.Wait(1);
        game.RunToFirstInput();
        Until(IsPlayersTurn);
        EXPECT_EQ(Engine::FindAll<VtTutorialArrowCtrl>().size(), goesOn ? 1u : 0u);
        EXPECT_EQ(Constants::IsStartTutorial, goesOn);
        EXPECT_NE(IsFree(), goesOn);
    }
}

TEST_F(MainTutorial, APlayerWhoFollowsTheGuidesGetsThrough) {
    BeginAt({});
    Start();
    Play("follow");
    EXPECT_TRUE(Progress().isTutorialComplete_MainRoom() && IsFree());
    // The tutorial disabled some buttons of the decorating window. After the tutorial, these buttons work again.
    Play(R"(wait 2
            tap Tutorial_Result/Close
            tap Room_Hud_Quest/Outside
            tap Room_Hud_Menu/Decorate
            tap Room_Hud_BottomEdit/Skins
            tap Room_Hud_BottomEdit/Cancel
            tap Room_Hud_BottomEdit/Save
            compare)");
}

// Visitors come as soon as the tutorial ends. The daily gift appears after the player closes the tutorial's reward.
TEST_F(MainTutorial, VisitorsAndGiftsComeAfterItsEnd) {
    BeginAt({1, 2, 3, 4, 5, 6});
    Start();
    Play(R"(neighbour Bori WriteGuestBookReq {"hostId":"$me","type":"GENERAL","content":"{\"content\":\"Hello!\"}"}
            skip 86400
            restart
            follow
            wait 5
            expect Tutorial_Result
            expect !LoginBonus_Weekly)");
    EXPECT_GT(VtFriendAvatarManager::Get()->CountVisitors(), 0u);
    Play("tap Tutorial_Result/Close\nuntil LoginBonus_Weekly");
}

// The player taps at random, and the server refuses or loses some requests. The tutorial still reaches its end.
TEST_F(MainTutorial, ARestlessPlayerGetsThroughToo) {
    for (const char* steps : {"wander 2 100", "wander 50 100"}) {
        BeginAt({});
        Play("restart");
        Play(steps);
        EXPECT_TRUE(Progress().isTutorialComplete_MainRoom());
    }
}

TEST_F(MainTutorial, ThePieceInHandGoesBackWhenFurnishingBeginsAnew) {
    BeginAt({1, 2, 3, 4});
    Start();
    Play("follow Room_Menu_Focus_Edit\nwait 2");
    ASSERT_TRUE(ObjectManager::instance->attachObject());
    Tutorials().ClearDragGuide();
    Tutorials().ClearAllArrows();
    Play("until Room_Hud_Menu\nwait 3");
    EXPECT_FALSE(ObjectManager::instance->isEditMode || ObjectManager::instance->attachObject());
}

TEST_F(MainTutorial, AnUnknownSavePointBeginsTheTutorialAnew) {
    BeginAt({99'999});
    Start();
    Until([] { return Tutorials().CurrentCompleteType != TCompleteType::None; });
    EXPECT_EQ(Tutorials().PlayTutorialID, 1000);
}

// While the friends window loads its list, the tutorial's page over the window ignores taps.
TEST_F(MainTutorial, AHastyTapLeavesAWindowsPageOpen) {
    Start();
    BeginAt(MainSavePoints());
    ServerWallet().completedAllTutorial = UserGameData::TUTORIAL_STATE_COMPLETE_STEP_1;
    Play("restart\nline 1\ntap Room_Hud_Menu/Social\nhurry tap SocialTray/Friends");
    Until([] { return VtUIGlobalWindowMgr::Get()->IsShowWindow(eVtWindowType::Friends_main_Tutorial); });
    Play(
        "hurry tap at:360,640\nwait 0.7\nhurry tap at:360,640\nwait 1\nexpect Friends_main_Tutorial\nback\nexpect "
        "!Friends_main_Tutorial");
}

// The server refuses to save the tutorial's progress, or its answer is lost. Either way, the player sees only one
// message box.
TEST_F(MainTutorial, AWindowsPageThatCannotBeSavedShowsOneMessageBox) {
    for (const char* mishap : {"fail NIMBO_NOTEXISTDATA", "fail silent"}) {
        SCOPED_TRACE(mishap);
        Start();
        BeginAt(MainSavePoints());
        ServerWallet().completedAllTutorial = UserGameData::TUTORIAL_STATE_COMPLETE_STEP_1;
        Play("restart\ntap Room_Hud_Menu/Social\ntap SocialTray/Friends\nuntil Friends_main_Tutorial\nwait 10");
        Play(mishap);
        Play("hurry tap Friends_main_Tutorial/Shade");
        int boxes = 0;
        for (int i = 0; i < 30; ++i) {
            game.Wait(1);
            if (!ScriptedGame::GetTopBox()) continue;
            Play(++boxes == 1 && std::string_view(mishap) != "fail silent" ? "tap Cancel" : "tap One");
        }
        EXPECT_EQ(boxes, 1);
    }
}
