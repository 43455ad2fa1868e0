/*
 * Checks the tweens that move, scale, turn and colour nodes, count numbers and shift anchors,
 * along with the gauge and the countdown timer. The first test asks a record directly for its
 * values at given factors. The others start an effect on a node and, where time matters, drive it
 * with frames of chosen length, so that each value in between can be worked out beforehand. Starts
 * that last zero seconds, or that ask for the end value at once, need no Run before they are
 * checked.
 */
#include "engine/gfx/SpriteRenderer.h"
#include "engine/ui/UiScreen.h"
#include "ui/tween/VtUIGauge.h"
#include "ui/tween/VtUIProgressTimer.h"
#include "ui/tween/VtUITweenBezierMove.h"
#include "ui/tween/VtUITweenTransform.h"
#include "ui/tween/VtUITweenValues.h"

namespace {
struct TransformTweenTest : UiScreen {
    // Only the position takes part in a record made here, so a tween that plays it can run beside
    // one that scales the same node.
    static VtUITweenTransformData Move(glm::vec3 from, glm::vec3 to, float seconds) {
        VtUITweenTransformData record(eCalculateType::Pos);
        record.mFrom.Pos = from;
        record.mTo.Pos = to;
        record.Duration = seconds;
        return record;
    }
    // The first frame only starts a new tween. The second frame advances the tween by `seconds`.
    static void Run(float seconds) {
        Engine::Frame(0);
        Engine::Frame(seconds);
    }
};
}  // namespace

TEST_F(TransformTweenTest, StatesLieOnTheWayOfTheRecord) {
    VtUITweenTransformData record;
    record.useBezierControl = true;
    // The control values split the way into straight stretches, the first two 0.33 long. Factor
    // 0.165 is half of the first, which gives 5, and 0.5 lies 0.17 into the second, which gives
    // about 15.15. The factor -1 yields the first control value, 10, and not mFrom's 0, while 1.1
    // stays at mTo.
    record.mFrom.Scale = glm::vec3(0);
    record.mBezierControl0.Scale = glm::vec3(10);
    record.mBezierControl1.Scale = glm::vec3(20);
    record.mTo.Scale = glm::vec3(30);
    record.mTo.Pos = {1, 0, 0};
    for (const auto& [factor, scale] :
         {std::pair(0.165f, 5.0f), {0.5f, 10 + 10 * 0.17f / 0.33f}, {-1.0f, 10.0f}, {1.1f, 30.0f}})
        EXPECT_NEAR(record.GetScale(factor).x, scale, 1e-3f) << factor;
    // The start and both control positions are zero, so only the cubic term of the end point is
    // left: 1.1 * 1.1 * 1.1 = 1.331.
    EXPECT_NEAR(record.GetPos(1.1f).x, 1.331f, 1e-4f);  // with Bezier control, the position can go past mTo
    record.useBezierControl = false;
    EXPECT_EQ(record.GetPos(1.1f).x, 1);

    // Angles are blended as plain numbers, so half of 270 is 135. As a quaternion, 270 degrees is
    // the same turn as -90, and half of that is 45.
    record.mTo.Angle = {0, 0, 270};
    const auto turned = [&] { return glm::degrees(glm::angle(record.GetRot(0.5f))); };
    EXPECT_NEAR(turned(), 135, 0.1f);
    record.lerpType = eLerpType::Quaternion;  // turns the short way round
    EXPECT_NEAR(turned(), 45, 0.1f);

    Node& reference = Node::Create("reference");
    reference.SetLocalPosition({5, 5, 0});
    // A node in mFrom.Trans serves as the origin and mFrom.Pos is added to it: (5, 5, 0) + (1, 0,
    // 0) = (6, 5, 0).
    record.mFrom.Trans = reference;
    record.mFrom.Pos = {1, 0, 0};
    EXPECT_EQ(record.GetPos(0), glm::vec3(6, 5, 0));
    record.CurrentToFrom = true;
    VtUITweenTransformData copy;
    Node& owner = Node::Create("owner");
    owner.SetLocalPosition({9, 9, 0});
    copy.CopyTo(record, &owner);
    EXPECT_EQ(copy.GetPos(0), glm::vec3(6, 5, 0));  // mFrom.Trans takes precedence over the owner's position
    // Once the reference node is gone, CurrentToFrom takes effect and the copy starts from the
    // owner's place. That place replaces mFrom.Pos instead of adding to it, hence 9 and not 10.
    reference.DestroyNow();
    copy.CopyTo(record, &owner);
    EXPECT_EQ(copy.GetPos(0), glm::vec3(9, 9, 0));
}

TEST_F(TransformTweenTest, ObjectsUseTheirTweensAgain) {
    Node& object = Node::Create("object");
    const VtUITweenTransformData there = Move({0, 0, 0}, {10, 0, 0}, 1), back = Move({4, 0, 0}, {0, 0, 0}, 1);
    VtUITweenTransformData nothing(eCalculateType::None), grow(eCalculateType::Scale);
    grow.mTo.Scale = glm::vec3(3);
    int ended = 0;
    VtUITweenTransform& tween = VtUITweenTransform::Begin(object, there, false, [&] { ++ended; });
    Run(0.5f);
    EXPECT_FLOAT_EQ(object.GetLocalPosition().x, 5);
    // A second start with the same kind of value takes over the running tween. It applies the new
    // start value at once, so x jumps from 5 to 4 before any frame has passed.
    EXPECT_EQ(&VtUITweenTransform::Begin(object, back, false), &tween);
    EXPECT_EQ(object.GetLocalPosition().x, 4);
    // Scale is another kind of value than position, so it gets a tween of its own and both run
    // side by side.
    VtUITweenTransform& other = VtUITweenTransform::Begin(object, grow, false);
    EXPECT_NE(&other, &tween);
    VtUITweenTransform::StopLastData(object, &there);  // ignored, since the tween plays other data by now
    EXPECT_TRUE(tween.IsEnabled());
    // This outlasts both tweens: `back` takes one second, and `grow` relies on the default
    // duration.
    Run(2);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(object.GetLocalPosition().x, 0);
    EXPECT_EQ(object.GetLocalScale().x, 3);
    EXPECT_FALSE(VtUITweenTransform::IsTweenEnabled(object));
    // The begin value is where the object stood just before `back` was started, 5, and not the 4
    // in the record's mFrom.
    EXPECT_TRUE(VtUITweenTransform::ApplyBeginValue(object, &back));
    EXPECT_FLOAT_EQ(object.GetLocalPosition().x, 5);

    // A record that calculates nothing leaves its tween disabled.
    EXPECT_FALSE(VtUITweenTransform::Begin(object, nothing, false).IsEnabled());
    // With true, the end value is applied at once. The callback given to the very first start
    // isn't run again by this.
    VtUITweenTransform::Begin(object, there, true);
    EXPECT_EQ(object.GetLocalPosition().x, 10);
    EXPECT_EQ(ended, 1);
    // Five starts on this object have made only two tweens.
    EXPECT_EQ(VtUITweenTransform::GetAll(object).size(), 2u);
}

TEST_F(TransformTweenTest, AnchoredWidgetsKeepTheirAnchors) {
    UIWidget &frame = Add("frame", {0, 0}, {200, 200}), &held = Add("held", {0, 0}, {20, 20}, &frame.GetNode());
    // The offsets leave 200 - 10 - 170 = 20 units in each direction, which is the size the widget
    // already has.
    held.SetAnchor(&frame.GetNode(), 10, 10, -170, -170);
    Step();
    const glm::vec3 start = held.GetNode().GetLocalPosition();
    // The tween has to carry the anchor offsets along. If it changed only the position, the
    // anchors would pull the widget back to its start during the following steps.
    VtUITweenTransform::Begin(held.GetNode(), Move(start, start + glm::vec3(50, 0, 0), 0), false);
    Step(2);
    EXPECT_NEAR(held.GetNode().GetLocalPosition().x, start.x + 50, 0.01f);
}

TEST_F(TransformTweenTest, ColoursReachWhatTheObjectShows) {
    VtUITweenTransformData red(eCalculateType::Color);
    red.mTo.Color = {1, 0, 0, 1};
    UIWidget& widget = Add("widget", {0, 0}, {10, 10});
    SpriteRenderer& picture = Node::Create("picture").Add<SpriteRenderer>();
    Node &parent = Node::Create("parent", &panel->GetNode()), &empty = Node::Create("empty");
    UIWidget& below = Add("below", {0, 0}, {10, 10}, &parent);
    // The four objects cover a widget, a sprite renderer, a parent whose colour shows only on the
    // widget below it, and a node with nothing to colour, which must do no harm.
    for (Node* object : {&widget.GetNode(), &picture.GetNode(), &parent, &empty})
        VtUITweenTransform::Begin(*object, red, true);
    for (const Color& color : {widget.GetColor(), picture.GetColor(), below.GetColor()})
        EXPECT_EQ(color, red.mTo.Color);
}

TEST_F(TransformTweenTest, BezierMovesLeadThroughTheirPoints) {
    Node& object = Node::Create("object");
    // Three points form a quadratic curve. Half way, it is at 0.5 * (1, 2) + 0.25 * (2, 0) = (1,
    // 1), so the middle point pulls the path without lying on it.
    VtUITweenBezierMove::Begin(object, 1, {0, 0}, {1, 2}, {2, 0}, VtUITweenBezierMove::ePosType::ToUI);
    Run(0.5f);
    EXPECT_LT(glm::distance(object.GetPosition(), glm::vec3(1, 1, 0)), 1e-5f);
    // The overload with four points ends at the last one, and zero seconds gets there without a
    // frame.
    VtUITweenBezierMove::Begin(object, 0, {0, 0}, {0, 0}, {0, 0}, {8, 9}, VtUITweenBezierMove::ePosType::ToUI);
    EXPECT_EQ(object.GetPosition(), glm::vec3(8, 9, 0));
}

TEST_F(TransformTweenTest, NumbersCountToTheirGoal) {
    using Kind = VtUITweenNumberLabel::eValueType;
    Node& box = Add("box", {0, 0}, {100, 20}).GetNode();
    Label& label = Add<Label>("label", {0, 0}, {100, 20}, &box);
    for (const float seconds : {0.0f, 0.5f, 1.0f, 3.0f}) {
        // The tween is started on the box and finds the label below it. Zero seconds shows the
        // goal at once, while longer times begin by showing 0.
        VtUITweenNumberLabel::Begin(box, seconds, 0, 1234.7f, Kind::Int);
        if (seconds > 0) {
            EXPECT_EQ(label.GetText(), "0");
            // 95% of 1234.7 is 1172.965. Whole numbers are cut off, not rounded, so the label
            // shows 1,172 and finally 1,234, whatever the duration.
            Run(seconds * 0.95f);
            EXPECT_EQ(label.GetText(), "1,172") << seconds;
            Engine::Frame(seconds);
        }
        EXPECT_EQ(label.GetText(), "1,234") << seconds;
    }
    // The value is read back from the label's text, past the thousands separator. Text that isn't
    // a number counts as 0.
    EXPECT_EQ(box.Get<VtUITweenNumberLabel>()->GetValue(), 1234);
    label.SetText("many");
    EXPECT_EQ(box.Get<VtUITweenNumberLabel>()->GetValue(), 0);
    VtUITweenNumberLabel::Begin(box, 0, 0, 2.5f, Kind::Float);
    EXPECT_EQ(label.GetText(), "2.5");
}

TEST_F(TransformTweenTest, AnchorsAndLabelColoursMoveTogether) {
    UIWidget& widget = Add("widget", {0, 0}, {100, 100});
    widget.SetAnchor(&panel->GetNode(), 0, 0, 0, 0);
    // The four numbers stand for left, right, top and bottom, in this order. Absolute offsets are
    // whole numbers, so 10.9 becomes 10.
    VtUITweenAnchor::Begin(widget.GetNode(), 0, {10.9f, -20, -30, 40}, Curve::Linear(),
                           VtUITweenAnchor::ePosType::absolute);
    EXPECT_EQ(widget.left.absolute, 10);
    EXPECT_EQ(widget.right.absolute, -20);
    EXPECT_EQ(widget.top.absolute, -30);
    EXPECT_EQ(widget.bottom.absolute, 40);
    VtUITweenAnchor::Set(widget.GetNode(), {0.1f, 0.9f, 0.8f, 0.2f}, VtUITweenAnchor::ePosType::relative);
    EXPECT_FLOAT_EQ(widget.top.relative, 0.8f);

    Label& label = Add<Label>("label", {0, 0}, {100, 20});
    // The tween drives the label's effect colour together with its text colour.
    VtUITweenLabelColor::Begin(label.GetNode(), 1, {0, 0, 0, 1}, {1, 1, 1, 1});
    Run(0.5f);
    EXPECT_FLOAT_EQ(label.GetColor().r, 0.5f);
    EXPECT_FLOAT_EQ(label.GetEffectColor().r, 0.5f);
}

TEST_F(TransformTweenTest, GaugesShowTheChange) {
    VtUIGauge& gauge = Add("gauge", {0, 0}, {100, 20}).GetNode().Add<VtUIGauge>();
    Sprite &back = Add<Sprite>("back", {0, 0}, {100, 20}), &front = Add<Sprite>("front", {0, 0}, {100, 20});
    gauge.BackImage = back;
    gauge.FrontImage = front;
    gauge.UseColor = true;
    gauge.UpColor = {0, 1, 0, 1};
    gauge.DownColor = {1, 0, 0, 1};
    const auto expect = [&](float behind, float before, const char* when) {
        EXPECT_NEAR(back.GetFillAmount(), behind, 1e-4f) << when;
        EXPECT_NEAR(front.GetFillAmount(), before, 1e-4f) << when;
    };
    gauge.SetFillAmountForce(0.5f);
    // When the value grows, the back sprite jumps to the goal and the front one follows. When it
    // shrinks, the front jumps and the back stays behind.
    gauge.SetFillAmount(0.8f);
    expect(0.8f, 0.5f, "growing");
    EXPECT_EQ(back.GetColor(), gauge.UpColor);
    // The front has covered half of the way from 0.5 to 0.8 after 0.1 seconds, so the whole change
    // takes 0.2.
    Run(0.1f);
    expect(0.8f, 0.65f, "half way");
    // Setting the goal that is already being approached must not restart the animation or make it
    // jump.
    gauge.SetFillAmount(0.8f);
    expect(0.8f, 0.65f, "the same again");
    gauge.SetFillAmount(0.3f);
    expect(0.8f, 0.3f, "shrinking");
    EXPECT_EQ(back.GetColor(), gauge.DownColor);
    Run(0.1f);
    gauge.SetFillAmountForce(1);  // also ends the animation that was still running
    Run(1);
    expect(1, 1, "forced");
    // When both images are the same sprite, it takes the new value at once. The former back sprite
    // is no longer driven and keeps its 1.
    gauge.BackImage = gauge.FrontImage;
    gauge.SetFillAmount(0.2f);
    expect(1, 0.2f, "a single sprite");
}

TEST_F(TransformTweenTest, TheTimerCountsDownFromTheBeginningEachTime) {
    ProgressBar& bar = Add("bar", {0, 0}, {100, 20}).GetNode().Add<ProgressBar>();
    Label& label = Add<Label>("label", {0, 0}, {100, 20});
    VtUIProgressTimer& timer = bar.GetNode().Add<VtUIProgressTimer>();
    timer.progressBar = bar;
    timer.progressText = label;
    timer.MaxTime = 5;
    EXPECT_TRUE(timer.StartTimer());
    // The text shows the whole seconds strictly below the time left: 4 for 5 seconds, 2 for 2.5
    // and 0 for 0.5.
    EXPECT_EQ(label.GetText(), "4");
    for (int i = 0; i < 25; ++i) Engine::Frame(0.1f);
    EXPECT_EQ(label.GetText(), "2");
    EXPECT_NEAR(bar.GetValue(), 0.5f, 0.01f);
    timer.StartTimer();
    EXPECT_EQ(label.GetText(), "4");
    EXPECT_EQ(bar.GetValue(), 1);
    // 4.9 of 5 seconds leave 0.1 / 5 = 0.02 of the bar. The three frames after that pass the end
    // with room to spare, so rounding in the sum of the frame times doesn't matter.
    for (int i = 0; i < 49; ++i) Engine::Frame(0.1f);
    EXPECT_TRUE(timer.IsStarted());
    EXPECT_NEAR(bar.GetValue(), 0.02f, 0.01f);
    for (int i = 0; i < 3; ++i) Engine::Frame(0.1f);
    EXPECT_FALSE(timer.IsStarted());
    // A timer that has run out fills its bar again.
    EXPECT_EQ(bar.GetValue(), 1);
    timer.MaxTime = 0.5f;
    timer.StartTimer();
    EXPECT_EQ(label.GetText(), "0");
}
