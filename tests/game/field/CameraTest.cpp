// Tests the field's camera, touch input and panorama mode in the running game.
#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "engine/gfx/Screen.h"
#include "engine/ui/TouchPlayer.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/camera/VtPanoramaManager.h"
#include "game/field/camera/VtUIWindowFieldPos.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/GameTest.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "script/FieldTargets.h"
#include "script/Targets.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr TileCoord Lane{24, 14};  // open ground in the middle of the home

// SetUp aims the camera at the tile `Lane` with zoom 0.8, so tests that roll the camera back
// expect exactly that zoom and place. `ground` is a screen position, so it matches the tile only
// until the view moves. A test that wants to touch the tile after that has to look it up again.
class CameraTest : public GameTest {
protected:
    void SetUp() override {
        Play("wait 2");
        camera = CameraCtrl::instance;
        ASSERT_TRUE(camera && VtFieldTileMgr::Get());
        target = Node::Create("Target");
        target->SetPosition(VtFieldTileMgr::Get()->GetWorldPosByTileCoord(Lane, eVtFieldZValue::Object));
        camera->FocusTargetInstant(*target, 0.8f);
        ground = FieldTargets::FindTile({Lane.x, Lane.y}).at(0);
    }

    glm::vec2 Position() const { return camera->GetNode().GetPosition(); }
    float Zoom() const { return camera->GetZoomFactor(); }
    static TileCoord Goal() { return VtObjectHandler::UniqueRoomCharHandler->LastMoveTargetCoord(); }
    // Asks the camera for the offset that would bring its view back within the scroll limits. A
    // view inside them needs none, so a length near zero means that it is in bounds.
    static bool IsInBounds() {
        const auto [leftTop, rightBottom] = VtFieldTileMgr::Get()->GetScrollLimit();
        const CameraCtrl& camera = *CameraCtrl::instance;
        return glm::length(camera.CalculateConstrainOffset(leftTop->GetPosition(), rightBottom->GetPosition())) < 1e-3f;
    }
    void Wheel(float notches) const {
        Touch::Feed({.kind = InputEvent::Kind::Wheel, .position = ground, .amount = notches});
        Engine::Frame(1 / 60.0f);
    }

    Ref<CameraCtrl> camera;
    Ref<Node> target;
    glm::vec2 ground{0};  // the screen position of the tile `Lane`
};

TEST_F(CameraTest, ATallScreenBeginsWithTheSameWidthOfTheField) {
    const auto widthAtStart = [&] {
        camera->init();
        return CameraCtrl::OrthographicBounds(*camera->MainCamera).Size().x;
    };
    const glm::ivec2 usual = Screen::Size();
    const float width = widthAtStart();
    Screen::SetSize({1080, 2400});
    EXPECT_NEAR(widthAtStart(), width, 0.01f);
    EXPECT_TRUE(IsInBounds());
    const float zoom = Zoom();
    Screen::SetSize(usual);
    // The result is dropped. The call is made for its init, so that the resize below starts from
    // the first view of the usual screen.
    widthAtStart();
    Screen::SetSize({1080, 2400});
    game.Wait(0.1);
    EXPECT_EQ(Zoom(), zoom) << "so does a window that is made taller";
    Screen::SetSize(usual);
}

TEST_F(CameraTest, TheFirstViewHasTheWholeCottageAndTheBedsOnEveryScreen) {
    const glm::ivec2 usual = Screen::Size();
    for (const glm::ivec2 screen : {usual, glm::ivec2(1080, 2400), glm::ivec2(960, 1280), glm::ivec2(1280, 720)}) {
        Screen::SetSize(screen);
        camera->init();
        const Rect view = CameraCtrl::OrthographicBounds(*camera->MainCamera);
        for (const TileCoord corner :
             {TileCoord{16, 40}, TileCoord{30, 44}, TileCoord{26, 30}, TileCoord{16, 16}, TileCoord{18, 18}}) {
            const glm::vec2 place = VtFieldTileMgr::Get()->GetWorldPosByTileCoord(corner, eVtFieldZValue::Zero);
            EXPECT_TRUE(view.Contains(place)) << screen.x << " " << corner.x << "," << corner.y;
            // A distance of 0.38 of the height from the centre leaves 12% free at the top and at
            // the bottom. In a view 10 units high, a corner may lie up to 3.8 units from the
            // middle.
            EXPECT_LT(std::abs(place.y - view.Center().y), view.height * 0.38f) << "the HUD's rows don't cover it";
        }
    }
    Screen::SetSize(usual);
}

TEST_F(CameraTest, AResizedWindowHasTheZoomRangeOfItsNewShape) {
    // Forty notches push the zoom past its lower limit and the wait lets it return, so the result
    // is the lower end of the range for the current window shape.
    const auto zoomOut = [&] {
        camera->FocusTargetInstant(*target, 0);
        for (int i = 0; i < 40; ++i) Wheel(-1);
        game.Wait(3);  // the zoom springs back into its range
        return Zoom();
    };
    const glm::ivec2 usual = Screen::Size();
    const float farthest = zoomOut();
    Screen::SetSize({1920, 720});
    game.Wait(0.1f);
    // The view was at the farthest zoom of the usual shape, so the resize alone must bring it to
    // the farthest zoom of the new one, without any input.
    const float atOnce = Zoom();
    EXPECT_TRUE(IsInBounds());
    const float wide = zoomOut();
    camera->init();
    EXPECT_NEAR(atOnce, zoomOut(), 0.01f);
    EXPECT_NEAR(wide, atOnce, 0.01f);
    Screen::SetSize(usual);
    EXPECT_NEAR(zoomOut(), farthest, 0.01f);

    // The window is resized during a close-up. After the close-up, the view must lie within the new bounds.
    const glm::vec3 corners[] = {{0, 8, 0}, {0, 10, 0}, {4, 10, 0}, {4, 8, 0}};
    camera->FocusMoveByCorners(target.Get(), corners);
    game.Wait(2);
    Screen::SetSize({1920, 720});
    game.Wait(0.1f);
    // The close-up began at a zoom that belongs to the usual shape. The roll back must end at
    // `wide`, the limit of the present shape, and not at the zoom it started from.
    camera->RollBackCamera_Carft();
    game.Wait(2);
    EXPECT_NEAR(Zoom(), wide, 0.01f);
    EXPECT_TRUE(IsInBounds());
    Screen::SetSize(usual);
}

TEST_F(CameraTest, TheFieldStaysUnderTheFingerAndADragIsNoTap) {
    const TileCoord before = Goal();
    const struct {
        int pointer, frames;
    } drags[] = {{0, 5}, {0, 100}, {InputEvent::LeftButton, 100}};
    for (const auto [pointer, frames] : drags) {
        camera->FocusTargetInstant(*target, 0);
        TouchPlayer finger(pointer);
        finger.Wait(0.1f);  // until the balloons above characters and objects have followed the view
        // The finger rests for a second before it lifts, so the release has no speed and starts no
        // fling. That is why the position can be compared exactly afterwards.
        finger.Press(ground).MoveBy({150, -100}, frames).Wait(1);
        const glm::vec2 way = FieldTargets::FindTile({Lane.x, Lane.y}).at(0) - ground;
        EXPECT_LT(glm::distance(way, glm::vec2(150, -100)), 17) << pointer << " " << frames;
        const glm::vec2 rest = Position();
        finger.Release().Wait(0.5f);
        EXPECT_EQ(Position(), rest);
        EXPECT_EQ(Goal(), before);
    }
    // `ground` is renewed inside the call, because the drags have moved the view. A movement by
    // {3, 2}, less than 4 pixels, still counts as a tap and makes `Lane` the move target.
    TouchPlayer().Press(ground = FieldTargets::FindTile({Lane.x, Lane.y}).at(0)).MoveBy({3, 2}).Release();
    EXPECT_EQ(Goal(), Lane);
}

TEST_F(CameraTest, AFlingGlidesOnAndNeverLeavesTheBounds) {
    TouchPlayer finger;
    // The field follows the finger, so a swipe to the right moves the camera left and its x gets
    // smaller. The finger lifts while moving, and the glide must add more than one unit.
    finger.Press(ground).MoveBy({200, 0}, 6).Release();
    const float released = Position().x;
    Settle();
    EXPECT_LT(Position().x, released - 1);

    // The bounds are checked after each of the 120 frames, because a view that left them for a
    // moment and came back would pass a single check at the end.
    for (int fling = 0; fling < 12; ++fling) {
        finger.Press(ground).MoveBy({300, 300}, 3).Release();
        for (int frame = 0; frame < 10; ++frame) {
            finger.Wait(1 / 60.0f);
            ASSERT_TRUE(IsInBounds());
        }
    }
    // The flings have brought the camera to its left limit. MoveDelta returns false there, since a
    // swipe to the right can't move the view any farther.
    EXPECT_FALSE(camera->MoveDelta({50, 0}));
}

TEST_F(CameraTest, AnAreaSmallerThanTheViewStaysInsideIt) {
    const Rect view = CameraCtrl::OrthographicBounds(*camera->MainCamera);
    // The area is 3 units wide and its right edge lies 2 units beyond the view's, so shifting the
    // area by -2 brings it inside. Vertically it already lies 1 unit inside at both ends, so y
    // stays 0.
    const glm::vec3 offset =
        camera->CalculateConstrainOffset({view.Right() - 1, view.Top() - 1, 0}, {view.Right() + 2, view.y + 1, 0});
    EXPECT_NEAR(offset.x, -2, 1e-4);
    EXPECT_EQ(offset.y, 0);
}

TEST_F(CameraTest, ZoomOvershootsAndSpringsBackToItsLimit) {
    const glm::vec2 range = camera->m_ConvertZoomFactor;
    Wheel(-100);
    EXPECT_FLOAT_EQ(Zoom(), range.x - camera->ZoomBuffer.x);
    EXPECT_TRUE(camera->OnZoomSpringMode);
    Settle();
    // The comparison is exact on purpose: the spring has to end on the limit itself and clear its
    // flag, not stop somewhere near it.
    EXPECT_EQ(Zoom(), range.x);
    EXPECT_FALSE(camera->OnZoomSpringMode);
    EXPECT_TRUE(IsInBounds());

    Wheel(100);
    EXPECT_FLOAT_EQ(Zoom(), range.y + camera->ZoomBuffer.y);
    Settle();
    EXPECT_EQ(Zoom(), range.y);
}

TEST_F(CameraTest, TheWheelAndAPinchZoomOverABalloonButNotOverTheHud) {
    for (const auto& [name, zooms] : {std::pair("Room_Hud_Menu/Shop", false), std::pair("Face", true)}) {
        const float before = Zoom();
        ground = Targets::Reach(name).point;
        Wheel(1);
        EXPECT_EQ(Zoom() > before, zooms) << name;

        const float turned = Zoom();
        TouchPlayer first(0), second(1);
        first.Press(ground + glm::vec2(0, 200));
        // The second finger starts on the target and moves away from the first, from about 200 to
        // about 260 pixels, which zooms in where that is allowed. The target is looked up again
        // because a balloon shifts on the screen when the view zooms.
        second.Press(Targets::Reach(name).point).MoveBy({0, -60}, 5).Release();
        first.Release();
        EXPECT_EQ(Zoom() > turned, zooms) << name;
    }
}

TEST_F(CameraTest, APinchDoesNothingDuringARequest) {
    const VtUIInputLock request(eVtLock::CheckOnce);
    game.Wait(0.1f);
    const float before = Zoom();
    TouchPlayer first(0), second(1);
    first.Press(ground);
    second.Press(ground + glm::vec2(0, 200)).MoveBy({0, 60}, 5).Release();
    first.Release();
    EXPECT_EQ(Zoom(), before);
}

TEST_F(CameraTest, ADragThatBeginsOnABalloonMovesTheViewAndIsNoTap) {
    const glm::vec2 before = Position();
    TouchPlayer finger(0);
    finger.Press(Targets::Reach("Face").point).MoveBy({-80, 0}, 5).Release();
    EXPECT_NE(Position(), before);
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
}

TEST_F(CameraTest, APinchZoomsAndItsFingersDoNothingElse) {
    const TileCoord before = Goal();
    TouchPlayer first(0), second(1);
    first.Press(ground);
    second.Press(ground + glm::vec2(0, 20)).MoveBy({0, 100}, 5).Release();
    EXPECT_GT(Zoom(), 0.9f);
    const glm::vec2 rest = Position();
    // The first finger is still down after the pinch. It goes 100 pixels out and back, so it lifts
    // where it was pressed, and this must count neither as a drag nor as a tap.
    first.MoveBy({100, 0}, 3).MoveBy({-100, 0}, 3).Release();
    EXPECT_EQ(Position(), rest);
    EXPECT_EQ(Goal(), before);
    EXPECT_FALSE(VtPanoramaManager::instance->onPanorama);
}

TEST_F(CameraTest, TheTutorialStopsTapsAndDragsSeparately) {
    const TileCoord before = Goal();
    const glm::vec2 start = Position();
    VtInputManager::instance->SetStopTouch(true);
    Constants::TUTO_LOCK_CAMERADRAG = true;
    TouchPlayer finger;
    finger.Tap(ground).Wait(1).Press(ground).MoveBy({100, 0}, 4);
    EXPECT_EQ(Goal(), before);
    EXPECT_EQ(Position(), start);
    // The lock is lifted in the middle of a drag. The finger that is already down moves the view
    // from here on, although SetStopTouch still holds back taps.
    Constants::TUTO_LOCK_CAMERADRAG = false;
    finger.MoveBy({100, 0}, 4).Release();
    EXPECT_LT(Position().x, start.x);
}

TEST_F(CameraTest, FocusAndGlideReachTheirTargetOrTheBounds) {
    target->SetPosition(target->GetPosition() + glm::vec3(3, 2, 0));
    // With 0 as the zoom argument, the focus ends at zoom 1, although the view began at 0.8.
    camera->FocusTarget(*target, 0);
    Settle();
    EXPECT_LT(glm::distance(Position(), glm::vec2(target->GetPosition())), 0.4f);
    EXPECT_EQ(Zoom(), 1);
    EXPECT_FALSE(camera->startFollowTarget);

    // At x = 500 the target lies far outside the field, so the glide has to end at the right
    // limit, where a further swipe to the left has no effect.
    target->SetPosition({500, target->GetPosition().y, 0});
    camera->MoveTweenToTarget(*target, 0.4f);
    Settle();
    EXPECT_TRUE(IsInBounds());
    EXPECT_FALSE(camera->MoveDelta({-50, 0}));
}

TEST_F(CameraTest, ACloseUpFillsTheWidthAndRollsBackFromEitherSide) {
    const glm::vec2 start = Position();
    for (const float width : {4.0f, 16.0f}) {
        // The view must become as wide as the corners are apart and be centred on them: at {2, 9}
        // for a width of 4, and at {8, 9} for a width of 16.
        const glm::vec3 corners[] = {{0, 8, 0}, {0, 10, 0}, {width, 10, 0}, {width, 8, 0}};
        camera->FocusMoveByCorners(target.Get(), std::span(corners).first(3));  // does nothing with three corners
        EXPECT_FALSE(camera->isStartFocusConer);
        camera->FocusMoveByCorners(target.Get(), corners);
        Settle();
        EXPECT_NEAR(camera->MainCamera->GetExtents().width, width, 1e-3);
        EXPECT_EQ(Position(), glm::vec2(width / 2, 9));
        camera->RollBackCamera_Carft();
        Settle();
        EXPECT_EQ(Zoom(), 0.8f);
        EXPECT_EQ(Position(), start);
    }
}

TEST_F(CameraTest, ACloseUpThatInterruptsARollBackStaysAndReturnsToTheFirstPlace) {
    const glm::vec2 start = Position();
    const glm::vec3 corners[] = {{0, 8, 0}, {0, 10, 0}, {4, 10, 0}, {4, 8, 0}};
    camera->FocusMoveByCorners(target.Get(), corners);
    Settle();
    camera->RollBackCamera_Carft();
    game.Wait(0.1);
    // The camera is on its way back when this close-up begins. It must not take this passing place
    // as the one to return to, and the interrupted roll back must not pull it out of the close-up.
    camera->FocusMoveByCorners(target.Get(), corners);
    Settle();
    EXPECT_NEAR(camera->MainCamera->GetExtents().width, 4, 1e-3);
    camera->RollBackCamera_Carft();
    Settle();
    EXPECT_EQ(Zoom(), 0.8f);
    EXPECT_EQ(Position(), start);

    // RollBackCamera_Carft also stops a close-up that is still zooming in.
    camera->FocusMoveByCorners(target.Get(), corners);
    game.Wait(0.1);
    const float reached = Zoom();
    camera->RollBackCamera_Carft();
    game.Wait(0.1);
    EXPECT_LT(Zoom(), reached);
}

TEST_F(CameraTest, TheSkinEditorFramesTheCottageShowsNoBareEdgeAndSurvivesAQuickReturn) {
    const glm::ivec2 usual = Screen::Size();
    for (const glm::ivec2 before : {usual, usual, glm::ivec2(1280, 800)}) {
        Screen::SetSize(before);
        ObjectManager::instance->isSkinEditMode = true;
        camera->SetCameraZoomMax(ZoomMaxType::EDIT_SKIN);
        Settle();
        // The editor was opened at the size `before`. After the change to the usual size, the
        // framing must meet the same conditions as if it had been opened there.
        Screen::SetSize(usual);
        Settle();
        const auto [leftTop, rightBottom] = VtFieldTileMgr::Get()->GetScrollLimit();
        const Rect view = CameraCtrl::OrthographicBounds(*camera->MainCamera);
        EXPECT_GE(view.y, rightBottom->GetPosition().y - 1e-3f);
        EXPECT_LE(view.Top(), leftTop->GetPosition().y + 1e-3f);
        for (const TileCoord corner : {TileCoord{16, 40}, TileCoord{26, 30}}) {  // the cottage's left and right corners
            const glm::vec2 place = VtFieldTileMgr::Get()->GetWorldPosByTileCoord(corner, eVtFieldZValue::Zero);
            EXPECT_TRUE(view.Contains(place));
            // More than 0.4 of the width from the centre puts the corner in the outer tenth of the
            // view.
            EXPECT_GT(std::abs(place.x - view.Center().x), view.width * 0.4f) << "it fills the screen";
        }
        ObjectManager::instance->isSkinEditMode = false;
        camera->RollBackZoom();
        // The wait is too short to count as settling, so the next round enters the editor soon
        // after the roll back has begun. The zoom gets its full time after the last round.
        game.Wait(0.06);
    }
    Settle();
    EXPECT_EQ(Zoom(), VtFieldTileMgr::Get()->Field_Zoomfactor);
}

TEST_F(CameraTest, APhotosFramingHoldsUntilItIsTakenBack) {
    const glm::vec2 start = Position();
    camera->followTarget = target;  // as if the camera were following a villager
    camera->startFollowTarget = true;
    camera->SetCameraZoomMax(ZoomMaxType::CAPTURE);
    game.Wait(0.5);
    EXPECT_EQ(Zoom(), camera->ZoomFactor_Capture);
    EXPECT_EQ(Position(), glm::vec2(camera->Position_Capture));
    camera->RollBackCaputure();
    // There is no wait before these checks, because this roll back takes effect at once, unlike
    // RollBackCamera_Carft, which the other tests let settle.
    EXPECT_EQ(Zoom(), 0.8f);
    EXPECT_EQ(Position(), start);
}

TEST_F(CameraTest, ThePhotoModeStaysFartherOutWithoutShowingTheGroundsEnd) {
    const glm::ivec2 usual = Screen::Size();
    for (const glm::ivec2 screen : {usual, glm::ivec2(1280, 720)}) {
        Screen::SetSize(screen);
        Play("open Screenshot_main\npinch 0.1\npinch 0.1\nwait 2");
        EXPECT_LT(Zoom(), camera->m_ConvertZoomFactor.x);
        const auto [leftTop, rightBottom] = VtFieldTileMgr::Get()->GetScrollLimit();
        const Rect view = CameraCtrl::OrthographicBounds(*camera->MainCamera);
        // The view may extend six units beyond the scroll limits, because the ground continues there.
        EXPECT_GT(view.x, leftTop->GetPosition().x - 6.01f);
        EXPECT_LT(view.Right(), rightBottom->GetPosition().x + 6.01f);
        Play("tap Screenshot_main/Close\nwait 1");
        EXPECT_EQ(Zoom(), camera->m_ConvertZoomFactor.x);
    }
    Screen::SetSize(usual);
}

TEST_F(CameraTest, TheGatherToolScrollsOnlyNearAnEdge) {
    Constants::TUTO_LOCK_CAMERADRAG = true;  // so that the view moves only while the tool is near an edge
    camera->SetFarmGatherToolDragMode(true);
    const glm::vec2 start = Position();
    TouchPlayer finger;
    // The zone that scrolls begins somewhere between x = 580 and x = 640. Half a second at the
    // first place must leave the view still, and the same time at the second must move it right.
    finger.Press({580, 640}).Wait(0.5f);
    EXPECT_EQ(Position(), start);
    finger.MoveTo({640, 640}).Wait(0.5f);
    EXPECT_GT(Position().x, start.x + 1);
    finger.Release();

    camera->SetFarmGatherToolDragMode(false);
    game.Wait(0.1);
    const glm::vec2 next = Position();
    camera->SetFarmGatherToolDragMode(true);
    finger.Press({580, 640}).Wait(0.5f);
    EXPECT_EQ(Position(), next) << "the scrolling of the last drag doesn't go on";
    finger.Release();
}

TEST_F(CameraTest, PanoramaComesByDoubleTapOrIdlenessAndGoesWithATouch) {
    VtPanoramaManager& panorama = *VtPanoramaManager::instance;
    TouchPlayer finger;
    // Taps 150 pixels apart are no double tap. The wait of a second separates them from the pair
    // that follows.
    finger.Tap(ground).Tap(ground + glm::vec2(150, 0)).Wait(1);
    EXPECT_FALSE(panorama.onPanorama);
    finger.Tap(ground).Tap(ground).Wait(1);
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::HideAll);
    ObjectManager::instance->CurrentViewMode = ViewModeType::FLAT;
    finger.Tap(ground).Wait(1);
    EXPECT_EQ(VtUIMode::Current(), VtUIMode::Default());
    EXPECT_EQ(ObjectManager::instance->CurrentViewMode, ViewModeType::NORMAL);

    panorama.PanoramaDelay = 3;
    panorama.SetStartPanorama();
    // Four seconds are longer than the delay of three, so the panorama would begin if the open
    // window didn't hold it off. The same wait after going back does start it.
    Play("open Postbox_main\nwait 4");
    EXPECT_FALSE(panorama.onPanorama);
    Play("back\nwait 4");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::HideAll);
}

TEST_F(CameraTest, APanoramaThatAWindowHasCoveredEndsWithThatWindow) {
    TouchPlayer().Tap(ground).Tap(ground).Wait(1);
    ASSERT_EQ(VtUIMode::Current(), eVtUIMode::HideAll);
    Play("open Postbox_main\ntap Postbox_main/Close\nuntil Room_Hud_Menu");
    EXPECT_EQ(VtUIMode::Current(), VtUIMode::Default());
}

TEST_F(CameraTest, AnAnchoredWindowFollowsTheFieldUntilItHides) {
    VtUIWindowFieldPos& window = Node::Create("Anchored").Add<VtUIWindowFieldPos>();
    // Gives the distance in pixels between the window, seen through the HUD camera, and the point
    // one unit above the target, seen through the field camera. The cameras differ, so the two can
    // be compared only on the screen.
    const auto offBy = [&] {
        return glm::distance(glm::vec2(VtCamera::mHudCamera->WorldToScreen(window.GetNode().GetPosition())),
                             glm::vec2(camera->MainCamera->WorldToScreen(target->GetPosition() + glm::vec3(0, 1, 0))));
    };
    window.SetPosByFieldTrans(target->GetPosition(), {0, 1, 0});
    // The finger lifts at speed after two frames, so the view is still gliding when OnHideAfter is
    // called. The window stays behind from then on, and the gap grows beyond 10 pixels.
    TouchPlayer().Press(ground).MoveBy({100, 0}, 2).Release();
    EXPECT_LT(offBy(), 0.1f);
    window.OnHideAfter();
    Settle();
    EXPECT_GT(offBy(), 10);
}

}  // namespace
