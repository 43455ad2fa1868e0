// The prologue, when the player or the device does the unexpected.
#include "core/state/VtGameStatus.h"
#include "data/text/VtString.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchPlayer.h"
#include "game/GameTest.h"
#include "game/startup/screens/CDLoading.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "game/tutorial/prologue/VtPrologueMgr.h"
#include "game/tutorial/prologue/VtUIWindowPrologue.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/player.h"
#include "generated/net/session.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"

namespace {

// Plays the prologue with a new account and disturbs it with restarts, a held finger, a second
// login and hasty taps. The tests don't call Start(); they wait for Prologue/Skip, because Story()
// and Window() dereference objects that exist only while the prologue runs. CreateAccount()
// shortens the way by jumping to the account step and then filling in the forms with taps. What
// the tests compare is mainly the game's status and Clock::TimeScale(), which is 0 while the story
// is paused, 1 normally and 2 when hurried.
class PrologueTest : public GameTest {
protected:
    void SetUp() override { LogIn(Account::New); }

    static VtPrologueMgr& Story() { return *VtPrologueMgr::Get(); }
    static VtUIWindowPrologue& Window() { return *VtPrologueMgr::WindowPrologue(); }
    void CreateAccount() {
        Play("until Prologue/Skip");
        Story().PlayPrologueStep(Story().m_CreateAccountStepNumber);
        Story().PlayNextPrologueStep();
        Play(R"(tap Account_Create/Yellow
                tap Account_Create/Next
                tap Make_Account_Confirm_Tree/Ok
                tap Account_Create/Field
                type Juno
                tap Account_Create/Create
                tap Make_Account_Confirm_Nick/Ok)");
    }
};

}  // namespace

TEST_F(PrologueTest, GoesOnAtTheRightPlaceAfterTheProgramWasKilled) {
    Play(R"(until Prologue/Skip
            wait 3
            restart
            until Prologue/Skip
            tap Prologue/Skip
            tap Opening_Skip_Confirm/Ok
            tap Account_Create/Yellow
            restart)");
    // The colour chosen before the restart wasn't enough to make an account, so the prologue must
    // offer Prologue/Skip again, for which this call waits.
    CreateAccount();
    // Now the account exists, and Juno's name shows that the story uses it. A restart from here
    // must lead into the game and not back into the prologue.
    Play(R"(until Prologue Juno
            restart)");
    EXPECT_TRUE(VtGameStatus::IsPlaying());
    EXPECT_FALSE(VtPrologueMgr::IsInstancing());
    // Counted over all the restarts: the abandoned attempt must not have sent a request, and the
    // finished one must not be repeated.
    EXPECT_EQ(CountAsked<CreateUserReq>(), 1);
}

TEST_F(PrologueTest, AFingerThatIsHeldHurriesTheStoryOn) {
    Play("until Prologue/Skip");
    TouchPlayer finger;
    finger.Press({360, 640});
    game.Wait(0.1);
    // A short touch changes nothing. The speed doubles somewhere between 0.1 and 0.3 seconds of
    // holding.
    EXPECT_EQ(Clock::TimeScale(), 1);
    game.Wait(0.2);
    EXPECT_EQ(Clock::TimeScale(), 2);
    // A new step must not reset the speed while the finger is still down.
    Story().PlayNextPrologueStep();
    game.Wait(1);
    EXPECT_EQ(Clock::TimeScale(), 2);
    finger.Release();
    game.Wait(0.1);
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(PrologueTest, StandsStillOnlyWhileItAsks) {
    Play("until Prologue/Skip");
    VtUIMessageBox* other = VtString::MsgBox(Ref_MessageBox::Opening_Skip_Confirm);
    ASSERT_TRUE(other);
    Story().SkipPrologue();  // asks nothing, since the same question is open already
    // Had the refused question stopped the clock, no answer would ever start it again.
    EXPECT_EQ(Clock::TimeScale(), 1);
    other->CloseMsgBox();
    Settle();

    Play("tap Prologue/Skip");
    EXPECT_EQ(Clock::TimeScale(), 0);
    EXPECT_TRUE(VtGlobalTimeMgr::Get()->PauseBySystemMenu());
    // Nobody answers the question, so the new login itself must lift the pause. Otherwise the
    // prologue would begin again with its clock at 0.
    VtGameStatus::Set(eVtGameStatus::ReLogin);  // while the game still asks whether to skip
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Prologue; });
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(VtGlobalTimeMgr::Get()->PauseBySystemMenu());
}

TEST_F(PrologueTest, TheVillagerTalksLineByLineOnTheWayHome) {
    CreateAccount();
    // The prologue's last scene must also end if the player has completed all tutorials.
    VtRequest::LoginRes_Nimbo->userInfo->gameData->completedAllTutorial = UserGameData::TUTORIAL_STATE_COMPLETE_ALL;
    // The lines are set before PlayLoadingHome() starts to show them.
    CDLoading::Get()->SetTipStringOpening1(CDLoading::Tips{"one", "two", "three"});
    Story().PlayLoadingHome();
    const auto line = [] { return Window().m_NpcTalkLabel->GetText(); };
    Until([&] { return line() == "one"; });
    game.Wait(1);
    Window().OnClick_LoadingDialogue();
    Window().OnClick_LoadingDialogue();  // ignored, since the line is changing
    game.Wait(1);
    EXPECT_EQ(line(), "two");
    // This is 6.5 seconds after the tap but 7.5 after "one" appeared, so a timer that the tap
    // didn't restart would already show "three". One second later, at 7.5 after the tap, "three"
    // is due.
    game.Wait(5.5);
    EXPECT_EQ(line(), "two");  // the tap has restarted the line's seven seconds
    game.Wait(1);
    EXPECT_EQ(line(), "three");
    Until([] { return !VtPrologueMgr::IsInstancing(); });
    EXPECT_TRUE(VtGameStatus::IsPlaying());
    // The prologue's pictures are the largest of all, so none may stay in memory.
    EXPECT_TRUE(std::ranges::none_of(Asset::GetAll(), [](Asset* left) {
        // Both conditions must hold: the cast gives null for other kinds of assets, which may stay
        // even if their name begins with "opening".
        return left->name.starts_with("opening") && dynamic_cast<Texture*>(left);
    }));
}
