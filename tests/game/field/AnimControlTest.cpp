// Tests VtAnimControl, which reports changes of an animator's state.
#include "game/field/skeletons/VtAnimControl.h"
#include "RenderFixture.h"
#include "ui/window/VtUIWindow.h"

namespace {

constexpr int32_t Idle = VtAnimStateHash("UI.Idle"), Jump = VtAnimStateHash("UI.Jump");

// Writes each call down as a short word, so that a test compares the content and the order of the
// calls as one string, such as "speed2 stopBreathe -Idle ".
class Listener final : public Component, public VtAnimListener, public VtAnimStateListener {
public:
    void SetAnimSpeed(float speed) override { calls += "speed" + std::to_string(int(speed)) + " "; }
    void OnAniState_StopRoutine(const std::string& funcName) override { calls += "stop" + funcName + " "; }
    void OnAniState_StartRoutine(const std::string& funcName) override { calls += "start" + funcName + " "; }
    void OnAnimationEnd(const VtAnimChangeInfo& info) override { calls += "-" + NameOf(info.endHash) + " "; }
    void OnAnimationStart(const VtAnimChangeInfo& info) override { calls += "+" + NameOf(info.startHash) + " "; }
    // An unknown hash gives an empty name, so the very first change, which ends no known state,
    // reads as a bare "-".
    static std::string NameOf(int32_t hash) { return hash == Idle ? "Idle" : hash == Jump ? "Jump" : ""; }
    std::string calls;
};

class AnimControl : public RenderTest {
protected:
    std::string After(float seconds) {
        Pass(seconds);
        // Emptying the log with each read lets a check see just the calls since the last one.
        return std::exchange(listener.calls, "");
    }

    Node& node = Template::Read("Toy", R"(
VtAnimControl
object Body
  PositionTween off
    to 0 10 0
  Animator
    layers
      - name UI
        states
          - name Idle
            loops true
            transitions
              - to Jump
                parameter jump
                duration 0.2
          - name Jump
            clips
              - length 0.25
              - length 1
                tweens .
            transitions
              - to Idle
                exitTime 1
)")
                     ->Copy();
    VtAnimControl& control = *node.Get<VtAnimControl>();
    Listener& listener = node.Add<Listener>();
};

TEST_F(AnimControl, ReportsEachChangeOnceAndInOrder) {
    control.RegisterHash(Jump, "jump", "", 2);
    control.RegisterRoutine(Idle, "Breathe");
    control.RegisterRoutine(Jump, "Land");
    // The refused second registration leaves the first in force, as "speed2" below shows.
    EXPECT_THROW(control.RegisterHash(Jump, "", "", 3), std::invalid_argument);
    EXPECT_EQ(After(3), "- +Idle startBreathe ");  // Idle is a looping state, but its start is reported only once
    // The clip info of a state is not there until the state has started.
    EXPECT_THROW(control.clipInfos[Jump], std::out_of_range);

    // The first frame of the transition reports the new state, and resets "jump".
    control.SetBool("jump", true);
    EXPECT_EQ(After(FrameSeconds), "speed2 stopBreathe -Idle +Jump startLand ");
    // The animator itself still counts Idle as current during the transition of 0.2 seconds,
    // although the listener has been told of Jump.
    EXPECT_EQ(control.anim()->GetCurrentState(0).fullPathHash, Idle);
    // Of Jump's two clips, 0.25 and 1 long, the longer one counts. Half a second later Body is
    // halfway to 10.
    EXPECT_EQ(control.clipInfos[Jump].timeLength, 1);
    EXPECT_EQ(After(0.5f), "");
    EXPECT_NEAR(node.Find("Body")->GetPosition().y, 5, 0.01f);
    EXPECT_EQ(After(2), "stopLand -Jump +Idle startBreathe ");

    control.ClearRoutine();
    // A fade to the running state counts as a change too, and without routines only the end and
    // the start are reported.
    control.CrossFade(Idle, 0, 0);
    EXPECT_EQ(After(0.2f), "-Idle +Idle ");
    EXPECT_EQ(control.GetCurrentHashName(1), 0);
}

TEST_F(AnimControl, ParametersReachOnlyAnActiveAnimator) {
    node.Find("Body")->SetActive(false);
    // A trigger set while the animator is inactive is lost, not kept for later.
    control.SetTrigger("jump");
    node.Find("Body")->SetActive(true);
    EXPECT_EQ(After(0.2f), "- +Idle ");
    control.SetTrigger("jump");
    EXPECT_EQ(After(3), "-Idle +Jump -Jump +Idle ");
}

TEST_F(AnimControl, AWindowComesAndGoesWithItsStates) {
    Node& object = Template::Read("Window", R"(
Panel
VtUIWindow
  AnimationType Animator
Animator
  layers
    - name UI
      states
        - name Show
        - name Hide
        - name HideAction
          transitions
            - to Hide
              exitTime 0.5
)")
                       ->Copy();
    VtUIWindow& window = *object.Get<VtUIWindow>();
    window.ForceShowWindow();
    Frames(2);
    // Closing runs through HideAction, and the window is switched off after Hide follows: still
    // active after 0.4 seconds, gone after 0.7.
    window.CloseWindow();
    Pass(0.4f);
    EXPECT_TRUE(object.IsActive());
    Pass(0.3f);
    EXPECT_FALSE(object.IsActive());
}

}  // namespace
