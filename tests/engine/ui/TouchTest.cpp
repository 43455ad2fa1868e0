/*
 * Simulated fingers and mouse buttons tap, drag and scroll over two squares, and the callbacks
 * they set off are compared as one string. TouchPlayer sends the input, the touch code picks the
 * node under the point, and the Recorder on that node appends its name and the callback to a log
 * that the recorders share. Heard hands the log over and empties it, so an expectation covers what
 * happened since the previous call. Pauses matter: two quick taps on one object make a double
 * click, so tests wait half a second where they want plain clicks.
 */
#include "engine/gfx/Camera.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UiScreen.h"

namespace {

// Logs every touch that reaches it.
struct Recorder : Component, TouchReceiver {
    // One log for the recorders shows the order of callbacks across objects. Being static it
    // outlives a test, so SetUp has to clear it.
    static inline std::string log;
    void Note(std::string what) { log += GetNode().name + "." + what + " "; }
    void OnPress(bool pressed) override { Note(pressed ? "press" : "release"); }
    void OnClick() override { Note("click"); }
    void OnDoubleClick() override { Note("double"); }
    void OnLongPress() override { Note("long"); }
    void OnHover(bool over) override {
        // Off by default, because a finger's tap also enters and leaves the object and would add
        // "in" and "out" to the other tests' logs.
        if (hovers) Note(over ? "in" : "out");
    }
    void OnDragStart() override { Note("start"); }
    // Summed instead of logged, so that the result does not depend on how many steps a drag is
    // split into.
    void OnDrag(glm::vec2 delta) override { moved += delta; }
    void OnDragEnd() override { Note("end"); }
    void OnDragOver() override { Note("over"); }
    void OnDragOut() override { Note("away"); }
    void OnDrop() override { Note("drop"); }
    void OnScroll(float amount) override { Note("wheel" + std::to_string(int(amount))); }
    glm::vec2 moved{0};
    bool hovers = false;
};

class TouchTest : public UiScreen {
protected:
    void SetUp() override {
        // Must come first, because AddTouchable hangs the squares under the panel that the base
        // class makes.
        UiScreen::SetUp();
        Recorder::log.clear();
        a = AddTouchable<Recorder>("a", {-100, 0}, {100, 100});
        b = AddTouchable<Recorder>("b", {100, 0}, {100, 100});
        Step();
    }
    static std::string Heard() { return std::exchange(Recorder::log, ""); }

    Ref<Recorder> a, b;
    TouchPlayer player;
};

}  // namespace

TEST_F(TouchTest, ATapIsPressReleaseAndClick) {
    player.Tap(a->GetNode());
    EXPECT_EQ(Heard(), "a.press a.release a.click ");
    // Completes a double click with the tap before it. The pair is then used up, so the third tap,
    // though just as quick, is a plain click again.
    player.Tap(a->GetNode());
    EXPECT_EQ(Heard(), "a.press a.release a.click a.double ");
    player.Tap(a->GetNode());
    player.Wait(0.5f);
    player.Tap(a->GetNode());
    EXPECT_EQ(Heard(), "a.press a.release a.click a.press a.release a.click ");
    // A long press does not use up the touch: the release after it still clicks.
    player.Press(a->GetNode()).Wait(1).Release();
    EXPECT_EQ(Heard(), "a.press a.long a.release a.click ");
    player.Tap(glm::vec2(20, 20));
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(Touch::GetSelected(), nullptr);
}

TEST_F(TouchTest, ADragTellsWhatItComesOver) {
    player.Press(a->GetNode()).MoveTo(b->GetNode(), 4);
    EXPECT_EQ(Heard(), "a.press a.start a.over a.away b.over ");
    // The centres are 200 pixels apart, so the distance covered before the drag was recognised is
    // part of the sum too.
    EXPECT_EQ(a->moved, glm::vec2(200, 0));
    player.Release();
    // The object below is left before the drag ends and hears the drop last. The dragged object is
    // released away from itself, so it gets no click.
    EXPECT_EQ(Heard(), "b.away a.end a.release b.drop ");

    // A finger that moves within an object still clicks the object, unless a listener sets BasedOnDelta.
    player.Press(a->GetNode()).MoveBy({45, 0}, 5).Release();
    EXPECT_EQ(Heard(), "a.press a.start a.over a.away a.end a.release a.click ");
    player.Press(a->GetNode()).MoveBy({45, 0}, 2);
    Touch::Current().click = TouchPoint::Click::BasedOnDelta;
    // The finger ends only 45 - 40 = 5 pixels from where it began, yet no click comes: with
    // BasedOnDelta, moving back does not make up for having moved away.
    player.MoveBy({-40, 0}).Release();
    EXPECT_EQ(Heard(), "a.press a.start a.over a.away a.end a.release ");
}

TEST_F(TouchTest, AFingerMaySlipAsFarOnAWideScreen) {
    for (const glm::ivec2 size : {glm::ivec2(720, 1280), glm::ivec2(1280, 720), glm::ivec2(720, 1600)}) {
        Screen::SetSize(size);
        Step(2);
        // A slip of 14 is still a tap and one of 18 is a drag, so the limit lies between the two
        // on each of these screens. The wait keeps the next tap from becoming a double click.
        player.Press(a->GetNode()).MoveBy({14, 0}).Release().Wait(0.5f);
        EXPECT_EQ(Heard(), "a.press a.release a.click ") << size.x;
        player.Press(a->GetNode()).MoveBy({18, 0});
        EXPECT_EQ(Heard(), "a.press a.start a.over ") << size.x;
        player.Release().Wait(0.5f);
        // Throws away the end of the drag, which would otherwise appear in the next round's first
        // expectation.
        Heard();
    }
}

// A button may slide away from under a finger while its window opens.
TEST_F(TouchTest, WhatMovesAwayFromUnderAStillFingerIsClickedUnlessItIsCovered) {
    const auto tapWhileItMoves = [&] {
        player.Press(a->GetNode());
        // The square reaches 50 up and down from its centre, so after a shift of 120 the resting
        // finger is no longer on it.
        a->GetNode().SetLocalPosition(a->GetNode().GetLocalPosition() + glm::vec3(0, 120, 0));
        player.Wait(0.1f).Release();
        return Heard();
    };
    EXPECT_EQ(tapWhileItMoves(), "a.press a.release a.click ");
    player.Wait(0.5f);
    const Ref<Panel> box = AddPanel("Box", 1);
    // The first call left `a` at a height of 120, where it can still be pressed. The second moves
    // it to 240, right beneath this square on the higher panel.
    AddTouchable<Recorder>("shade", {-100, 240}, {100, 100}, &box->GetNode());
    Step();
    EXPECT_EQ(tapWhileItMoves(), "a.press a.release ");

    // The finger goes from 48 to 52 pixels off the centre and so crosses the edge at 50. The 4
    // pixels are too few for a drag, and leaving by the finger's own movement costs the click.
    player.Press(player.PointOf(b->GetNode()) + glm::vec2(48, 0)).MoveBy({4, 0}).Release();
    EXPECT_EQ(Heard(), "b.press b.release ") << "here the finger has left";
}

TEST_F(TouchTest, TheForemostThatCanBeSeenIsMeant) {
    const Ref<Panel> upper = AddPanel("Upper", 1);
    Recorder& over = AddTouchable<Recorder>("upper", {-100, 0}, {50, 50}, &upper->GetNode());
    Recorder& child = AddTouchable<Recorder>("child", {0, 0}, {20, 20}, &b->GetNode());
    Step();
    const glm::vec2 pointA = TouchPlayer::PointOf(a->GetNode());
    EXPECT_EQ(Touch::HitTest(pointA), &over.GetNode());
    EXPECT_EQ(Touch::HitTest(TouchPlayer::PointOf(b->GetNode())), &child.GetNode());
    // A widget's depth outweighs its place in the tree: raised to 3, the parent wins over its own
    // child.
    b->GetNode().Get<UIWidget>()->SetDepth(3);
    EXPECT_EQ(Touch::HitTest(TouchPlayer::PointOf(b->GetNode())), &b->GetNode());

    upper->SetClipping(PanelClipping::Soft);  // `over` lies outside the clip region
    // The region is given as centre and size, so it spans 150 to 250 in x, while `over` lies
    // around -100. What is clipped away must not catch touches.
    upper->SetBaseClipRegion({200, 0, 100, 100});
    EXPECT_EQ(Touch::HitTest(pointA), &a->GetNode());
    upper->SetClipping(PanelClipping::None);

    // Another camera in front sees another layer.
    Node& camera = Node::Create("Front", root.Get());
    camera.Add<UICamera>().GetCamera().depth = 5;
    // A mask has one bit for each layer. This camera sees only layer 9 and the mask below leaves
    // the other one layer 0, so `a` can be hit through the front camera alone.
    camera.Get<Camera>()->layerMask = 1 << 9;
    root->Find("Camera")->Get<Camera>()->layerMask = 1;
    a->GetNode().SetLayer(9);
    Ref<UICamera> seenBy;
    EXPECT_EQ(Touch::HitTest(pointA, &seenBy), &a->GetNode());
    EXPECT_EQ(&seenBy->GetNode(), &camera);
}

TEST_F(TouchTest, TheFieldHearsWhatNoWidgetTakes) {
    Node& field = Node::Create("field");
    field.Add<Recorder>();
    // The field has no collider. It hears the tap because nothing else is under the point, and it
    // becomes the selected node, unlike in the first test, where such a tap selects nothing.
    Touch::SetFallThrough(&field);
    player.Tap(glm::vec2(20, 20));
    EXPECT_EQ(Heard(), "field.press field.release field.click ");
    EXPECT_EQ(Touch::GetSelected(), &field);
    player.Scroll(a->GetNode(), -2);
    EXPECT_EQ(Heard(), "a.wheel-2 ");

    // In the world, a tap goes to the object that is nearest to the camera.
    Node& camera = Node::Create("World");
    UICamera& world = camera.Add<UICamera>();
    world.inWorld = true;
    camera.Get<Camera>()->depth = -1;
    // Made in the order 3, 1, 2, so that neither the first nor the last one made is the right
    // answer.
    for (const float z : {3.0f, 1.0f, 2.0f}) {
        Node& object = Node::Create("object" + std::to_string(int(z)));
        object.SetPosition({-0.5f, -0.9f, z});
        object.Add<BoxCollider>().SetSize({0.2f, 0.2f, 0.1f});
        object.Add<Recorder>();
    }
    // The point is (35, 60). Measured from the centre of the screen at 640 pixels to a unit it is
    // about (-0.51, -0.91), within the boxes around (-0.5, -0.9). The objects go before the
    // fall-through node, which is still set.
    player.Tap(glm::vec2(20, 20) + glm::vec2(15, 40));
    EXPECT_EQ(Heard(), "object1.press object1.release object1.click ");
}

TEST_F(TouchTest, SeveralFingersAndButtonsAreApart) {
    TouchPlayer second(1), right(InputEvent::RightButton);
    player.Press(a->GetNode());
    second.Press(b->GetNode());
    EXPECT_EQ(Touch::Count(), 2);
    EXPECT_EQ(Touch::Current().id, 1);
    second.MoveBy({30, 0});
    EXPECT_EQ(b->moved, glm::vec2(30, 0));
    EXPECT_EQ(Touch::GetAll()[1]->delta, glm::vec2(30, 0));
    Step();
    // A frame without input turns the touch from moving to still.
    EXPECT_EQ(Touch::GetAll()[1]->phase, TouchPoint::Phase::Still);
    player.Release();
    // A lifted finger stays in the list with the phase Ended, but Count leaves it out.
    EXPECT_EQ(Touch::GetAll()[0]->phase, TouchPoint::Phase::Ended);
    EXPECT_EQ(Touch::Count(), 1);
    Heard();
    // Clearing ends the drag in the usual order but gives neither click nor drop. The finger's
    // real release afterwards is heard by nobody.
    Touch::ClearTouches();
    EXPECT_EQ(Heard(), "b.away b.end b.release ");
    second.Release();
    EXPECT_EQ(Heard(), "");
    right.Press(a->GetNode());
    EXPECT_EQ(Touch::Current().id, -2);
}

TEST_F(TouchTest, HastyTapsDoNotReachWhatTheFirstOneUncovered) {
    Recorder& behind = AddTouchable<Recorder>("behind", {-100, 0}, {80, 80});
    const glm::vec2 point = TouchPlayer::PointOf(a->GetNode());
    behind.Get<UIWidget>()->SetDepth(-1);
    a->GetNode().Add<TouchListener>().onClick.Add([&] { a->GetNode().SetActive(false); });
    // The first tap hides `a`. The next two come about 0.1 and 0.3 seconds later and are
    // swallowed, so `behind` hears nothing of them.
    player.Tap(point).Wait(0.1f).Tap(point).Wait(0.2f).Tap(point);
    EXPECT_EQ(Heard(), "a.press a.release a.click ");
    EXPECT_EQ(Touch::Count(), 0);
    player.Wait(0.2f).Tap(point);  // the player has had time to notice the uncovered node, so this tap counts
    EXPECT_EQ(Heard(), "behind.press behind.release behind.click ");
    player.Tap(b->GetNode());
    EXPECT_EQ(Heard(), "b.press b.release b.click ");
    // Taps in quick succession on different objects are not held back, since nothing was uncovered
    // in between.
    player.Tap(behind.GetNode());
    EXPECT_EQ(Heard(), "behind.press behind.release behind.click ");
}

TEST_F(TouchTest, TheMouseHoversAndLeaves) {
    a->hovers = b->hovers = true;
    TouchPlayer mouse(InputEvent::LeftButton);
    mouse.MoveTo(a->GetNode()).MoveTo(b->GetNode()).Tap(b->GetNode()).MoveTo(glm::vec2(10, 10));
    EXPECT_EQ(Heard(), "a.in a.out b.in b.press b.release b.click b.out ");
    player.Tap(a->GetNode());  // a lifted finger no longer hovers over the object
    EXPECT_EQ(Heard(), "a.in a.press a.release a.click a.out ");
    mouse.MoveTo(a->GetNode());
    a->GetNode().SetLocalPosition({100, 500, 0});  // the object moves away from a mouse that rests
    // The mouse sends nothing here. The frames alone must notice that the object under it has
    // gone.
    Step();
    Step();
    EXPECT_EQ(Heard(), "a.in a.out ");
}

TEST_F(TouchTest, ListenersHearEverythingAndMayDoAnything) {
    std::string all;
    Touch::OnNewPress().Add([&] { all += "new "; });
    Touch::OnAnyPress().Add([&](Node& node, bool pressed) { all += node.name + (pressed ? "+ " : "- "); });
    Touch::OnAnyClick().Add([&](Node& node) { all += node.name + "! "; });
    // The node is destroyed in the middle of its own press. Neither release nor click may follow
    // for it, which is why `all` has "a+" but no "a-". Nothing below may use `a` again.
    a->GetNode().Add<TouchListener>().onPress.Add([&](bool) { a->GetNode().DestroyNow(); });
    player.Tap(a->GetNode());
    player.Tap(b->GetNode());
    EXPECT_EQ(all, "new a+ new b+ b- b! ");
    EXPECT_EQ(Heard(), "a.press b.press b.release b.click ");

    b->GetNode().Add<TouchListener>().onClick.Add([] { throw std::runtime_error("broken listener"); });
    // The first of these taps pairs up with the tap on `b` above and is a double click. The
    // exception from onClick stops neither that double click nor the next touch.
    player.Tap(b->GetNode()).Tap(b->GetNode());
    EXPECT_EQ(Heard(), "b.press b.release b.click b.double b.press b.release b.click ");
}

TEST_F(TouchTest, ATapWithinOneFrameIsSeenByWhoeverPolls) {
    const glm::vec2 point = TouchPlayer::PointOf(a->GetNode());
    Touch::Feed({.kind = InputEvent::Kind::PointerDown, .position = point});
    // Both events arrive before one frame. The release is held back until the next frame, so code
    // that looks once per frame sees Began first and then Ended.
    Touch::Feed({.kind = InputEvent::Kind::PointerUp, .position = point});
    Step();
    ASSERT_EQ(Touch::Count(), 1);
    EXPECT_EQ(Touch::GetAll()[0]->phase, TouchPoint::Phase::Began);
    Step();
    EXPECT_EQ(Touch::GetAll()[0]->phase, TouchPoint::Phase::Ended);
    EXPECT_EQ(Heard(), "a.press a.release a.click ");

    Touch::Feed({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
    Step();
    // WentDown is true for a single frame, while IsHeld stays true because no key-up has been
    // sent.
    EXPECT_TRUE(Touch::WentDown(Key::Back));
    Step();
    EXPECT_FALSE(Touch::WentDown(Key::Back));
    EXPECT_TRUE(Touch::IsHeld(Key::Back));
}
