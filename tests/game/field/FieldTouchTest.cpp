// Touches that begin on an object in the game's world, such as a chair or a fence.
#include "core/scene/VtCamera.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/ui/TouchPlayer.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/grid/FlatTileCtrl.h"
#include "game/field/grid/OutlineCtrl.h"
#include "game/field/grid/VtFieldImage.h"
#include "game/field/HomeTest.h"
#include "game/field/objects/FurnitureDragCtrl.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "generated/enums/eVtUIMode.h"
#include "script/FieldTargets.h"
#include "script/Targets.h"
#include "ui/window/VtUIMode.h"

namespace {

// Starts each test with a home that holds just a chair and a fence, far enough apart to be touched
// separately. Scripts address the chair as item:4003 and the fence as item:4101; the code uses the
// two keys, which Shown turns into the objects on the field.
class FieldTouch : public HomeTest {
protected:
    void SetUp() override {
        ClearHome();
        chair = Put(Chair, {22, 22});
        fence = Put(Fence, {18, 18});
        Play("wait 2");
    }
    static bool IsSitting() {
        return Avatar().mCharObject->CurrentStatus() == VtFieldDepthTrigger::eStatus::FurnitureAction;
    }

    // Scrolls to a tile, and returns the position of the tile on the screen.
    static glm::vec2 Reach(TileCoord tile) {
        FieldTargets::ScrollTo(FieldTargets::FindTile({tile.x, tile.y}).at(0));
        // Looks the tile up again, because the scroll has moved it on the screen. at(0) throws if
        // the tile isn't found.
        return FieldTargets::FindTile({tile.x, tile.y}).at(0);
    }
    // In the flat view an object shows either its flat tile or its art, so a running flat tile
    // means that the art is hidden.
    static bool IsFlat(int64_t key) { return Shown(key)->flatTile->IsRunning(); }

    int64_t chair = 0, fence = 0;
};

TEST_F(FieldTouch, OnlyAPlainTapRunsAnObjectsAction) {
    Play("scroll item:4003");
    TouchPlayer first(0), second(1);
    // Asks for the position again before each press, because the drag may have moved the view.
    const auto onChair = [] { return Targets::Reach("item:4003").point; };
    first.Press(onChair()).MoveBy({60, 0}, 20).Wait(0.5f).Release().Wait(4);
    EXPECT_FALSE(IsSitting()) << "a drag";
    first.Press(onChair());
    // The second finger stays down for 1.5 seconds, as long as the holds that lift an object in
    // other tests. So neither the tap's action nor the edit mode may follow.
    second.Press({360, 900}).Wait(1.5f).Release();
    first.Release().Wait(4);
    EXPECT_FALSE(IsSitting() || Objects().isEditMode) << "a second finger";
    first.Press(onChair());
    // Drops the touch without a release, so the press must not count as a tap or go on as a hold.
    Touch::ClearTouches();
    first.Wait(4);
    EXPECT_FALSE(IsSitting() || Objects().isEditMode) << "a trip to the background";
    // The same chair and the same wait now lead to sitting, which shows that four seconds were
    // enough in the cases above.
    Play("tap item:4003\nwait 4");
    EXPECT_TRUE(IsSitting());
}

using GardenTouch = HomeTest;
TEST_F(GardenTouch, AHastyDoubleTapLeavesTheSeedsOpenWhileTheCameraMoves) {
    LogIn(Account::Rich);
    Play("wait 1");
    const glm::vec2 bed = Targets::Reach("tile:16,18").point;
    // The second tap comes 0.2 seconds after the first, at the same point of the screen, while the
    // camera is still on its way to the bed.
    TouchPlayer().Tap(bed).Wait(0.2f).Tap(bed).Wait(1);
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Farming);
}

TEST_F(GardenTouch, AHastyTapForAListThatStillSlidesInLeavesItOpen) {
    LogIn(Account::Rich);
    Play("wait 1");
    for (const auto& [thing, mode] : {std::pair("tile:16,18", eVtUIMode::Farming),
                                      {"pet:", eVtUIMode::Pet_Care},
                                      {"item:4501", eVtUIMode::Craft_Select}}) {
        // The second tap lands outside the thing while its list is still sliding in. It must not
        // count as a tap that closes the list.
        TouchPlayer().Tap(Targets::Reach(thing).point).Wait(0.22f).Tap({300, 100}).Wait(1);
        EXPECT_EQ(VtUIMode::Current(), mode);
        Play("back\nuntil Room_Hud_Menu");
    }
    // The player taps a garden bed and, right afterwards, a workbench. When the workbench's window closes, the seed
    // list must not open.
    TouchPlayer().Tap(Targets::Reach("tile:16,18").point).Wait(0.22f);
    TouchPlayer().Tap(Targets::Reach("item:4501").point).Wait(1);
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Craft_Select);
    Play("back\nuntil Room_Hud_Menu");
    // Compares with the default mode, so a seed list that was merely waiting for the workbench's
    // window to close would be noticed.
    EXPECT_EQ(VtUIMode::Current(), VtUIMode::Default());
}

TEST_F(GardenTouch, ATapThroughAnArchIsForTheBedBehindIt) {
    constexpr int32_t RoseArch = 4766, GardenBed = 2100;
    ClearHome();
    Put(RoseArch, {24, 18});
    Put(GardenBed, {25, 19});
    Play("wait 8");
    CameraCtrl::instance->FocusTargetInstant(Avatar().GetNode(), 0.6f);
    Play("scroll tile:25,19");
    const glm::vec2 bed = FieldTargets::FindTile({25, 19}).at(0);
    // The two taps are 16 pixels apart: 4 to the right of the bed's point hits the leg, 12 to the
    // left goes through the opening.
    TouchPlayer().Tap(bed + glm::vec2(4, 0)).Wait(1);
    EXPECT_NE(VtUIMode::Current(), eVtUIMode::Farming) << "here the arch's leg is in front of the bed";
    TouchPlayer().Tap(bed - glm::vec2(12, 0)).Wait(1);
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Farming);
}

TEST_F(GardenTouch, WhatHasYetToGrowHidesNoBedBehindIt) {
    constexpr int32_t GardenBed = 2100, Pine = 2201, Wheat = 812;
    ClearHome();
    PutGrowing(GardenBed, {18, 20}, Wheat, 300, 10);
    Put(Pine, {23, 18});
    // Each bed lies one tile further in both x and y than the thing in front of it: (18, 20) and
    // (19, 21), (23, 18) and (24, 19).
    for (const TileCoord behind : {TileCoord(19, 21), TileCoord(24, 19)}) Put(GardenBed, behind);
    Play("wait 2");
    for (const char* behind : {"tile:19,21", "tile:24,19"}) {
        TouchPlayer().Tap(Targets::Reach(behind).point).Wait(1);
        EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Farming) << behind;
        Play("back");
    }
}

TEST_F(GardenTouch, AShelfHidesWhatStandsOnTheTableBehindIt) {
    constexpr int32_t Teapot = 4604, Shelf = 4007;
    ClearHome();
    // The table has to come first in this declaration, because its key is passed on to place the
    // teapot on it.
    const int64_t table = Put(Table, {19, 34}), teapot = Put(Teapot, {1, 1}, table), shelf = Put(Shelf, {18, 32});
    Play("wait 2\nscroll item:4007");
    const Bounds pot = Shown(teapot)->col->GetBounds();
    const auto find = [&](float height) {
        // Takes the middle of the pot's box in x and z and a share of its height in y. At 0.8 the
        // point shows above the shelf; at 0.1 the shelf covers it.
        const glm::vec3 place = glm::mix(pot.min, pot.max, glm::vec3(0.5f, height, 0.5f));
        return VtFieldDepthChecker::ShotRayCastToDepthCheker(VtCamera::FieldCamera->WorldToScreen(place),
                                                             eVtRayCastKind::Normal);
    };
    EXPECT_EQ(find(0.8f), Shown(teapot));
    EXPECT_EQ(find(0.1f), Shown(shelf));
}

TEST_F(GardenTouch, TheGroundBehindASaplingIsFree) {
    constexpr int32_t Pine = 2201, Timber = 841;
    ClearHome();
    const int64_t pine = PutGrowing(Pine, {20, 20}, Timber, 900, 10);
    Play("wait 2\nscroll item:2201");
    const Bounds grown = Shown(pine)->col->GetBounds();
    // The point is 0.3 below the top of the collider's box, so it is inside the box but above the
    // small plant. The tap must miss there, while a tap on the plant itself still opens its
    // progress.
    const glm::vec2 behind(VtCamera::FieldCamera->WorldToScreen({grown.Center().x, grown.max.y - 0.3f, 0}));
    TouchPlayer().Tap(behind).Wait(1);
    Play("expect !Farming_Progress\ntap item:2201\nexpect Farming_Progress");
}

TEST_F(FieldTouch, APinchOverTheHeldObjectZooms) {
    Play("hold item:4101 1.5\nscroll item:4101\nwait 1\ndrag at:40,700 at:240,900\nwait 1");
    const float zoom = CameraCtrl::instance->GetZoomFactor();
    const glm::vec3 place = Shown(fence)->GetNode().GetPosition();
    const glm::vec2 point = Targets::Find("item:4101").at(0).point;
    TouchPlayer first(0), second(1);
    // Both fingers start on the held fence, 40 pixels apart, and end 190 apart after five steps of
    // 15 pixels each.
    first.Press(point - glm::vec2(0, 20));
    second.Press(point + glm::vec2(0, 20));
    for (int i = 0; i < 5; ++i) {
        first.MoveBy({0, -15});
        second.MoveBy({0, 15});
    }
    second.Release();
    // One finger is left after the pinch. Its last move must not turn into a drag, or the fence
    // would shift.
    first.MoveBy({1, 0}).Release();
    EXPECT_GT(CameraCtrl::instance->GetZoomFactor(), zoom);
    EXPECT_EQ(Shown(fence)->GetNode().GetPosition(), place);
}

TEST_F(FieldTouch, AThumbThatRestsOnTheListDoesNotStopADrag) {
    Play("hold item:4101 1.5\nscroll item:4101\nwait 1");
    const glm::vec3 place = Shown(fence)->GetNode().GetPosition();
    const glm::vec2 point = Targets::Find("item:4101").at(0).point;
    TouchPlayer thumb(0), finger(1);
    // The thumb presses first and is finger 0, so the drag has to follow finger 1 and can't rely
    // on the first touch.
    thumb.Press(Targets::Reach("Room_Hud_BottomEdit/Ground").point);
    finger.Press(point).MoveBy({120, 0}, 10).Release();
    thumb.Release();
    EXPECT_GT(Shown(fence)->GetNode().GetPosition().x, place.x + 1);
}

TEST_F(FieldTouch, AHeldObjectFollowsTheFingerAndScrollsTheFieldAtTheEdge) {
    Play("hold item:4101 1.5");
    ASSERT_EQ(Objects().attachObject(), Shown(fence));
    TouchPlayer finger;
    finger.Press(Targets::Find("item:4101").at(0).point);
    const Node& camera = CameraCtrl::instance->GetNode();
    const float start = camera.GetPosition().x, object = Shown(fence)->GetNode().GetPosition().x;
    finger.MoveBy({100, 0}, 30).Wait(0.5f);
    EXPECT_NE(Shown(fence)->GetNode().GetPosition().x, object);
    // The finger now rests near the right edge. During this second it doesn't move, so the camera
    // has to travel by itself.
    finger.MoveTo({700, 640}, 30).Wait(1).Release();
    EXPECT_GT(camera.GetPosition().x, start + 1);
}

TEST_F(FieldTouch, TheViewDoesNotJumpWhileItShowsAHeldObjectBelowTheBorder) {
    Play(R"(hold item:4101 1.5
            press Room_Menu_Focus_Edit/Ring at:360,1200
            wait 8
            release
            wait 2)");
    const Node& camera = CameraCtrl::instance->GetNode();
    const float height = camera.GetPosition().y;
    // Drags sideways on the open field. A view that was pulled back inside the border at this
    // moment would change its height.
    Play("drag at:40,560 at:90,560");
    EXPECT_NEAR(camera.GetPosition().y, height, 0.01f);
    Play("tap Room_Menu_Focus_Edit/Cancel\nwait 1");
    EXPECT_GT(camera.GetPosition().y, height + 1) << "nothing is held there any more";
}

TEST_F(FieldTouch, ASpritesDragsMoveTheViewOrTheHeldObject) {
    Node& sprite = Node::Create("Sprite");
    sprite.Add<SpriteRenderer>();
    sprite.Add<FurnitureDragCtrl>();
    // Calls the handler directly with a move of 150 to the right, without a finger on the screen.
    const auto drag = [&] { Touch::Tell(sprite, &TouchReceiver::OnDrag, glm::vec2(150, 0)); };
    const Node& camera = CameraCtrl::instance->GetNode();
    const glm::vec3 start = camera.GetPosition();
    drag();
    EXPECT_LT(camera.GetPosition().x, start.x);

    Play("hold item:4101 1.5");
    // Stands in for the press that a real touch would bring before the drag. From here on the same
    // drag moves the fence, and the view stays.
    Objects().OnMouseDown();
    const glm::vec3 view = camera.GetPosition(), place = Shown(fence)->GetNode().GetPosition();
    drag();
    EXPECT_EQ(camera.GetPosition(), view);
    EXPECT_GT(Shown(fence)->GetNode().GetPosition().x, place.x);
    Objects().RePosition();
    EXPECT_NEAR(camera.GetPosition().x, Shown(fence)->GetNode().GetPosition().x, 1e-3f);
}

TEST_F(FieldTouch, InTheFlatViewOneObjectAtATimeShowsItsArtAndAHoldLiftsIt) {
    Objects().SetViewMode_Flat();
    ASSERT_TRUE(IsFlat(chair) && IsFlat(fence));
    TouchPlayer finger;
    finger.Tap(Reach({18, 18})).Wait(1);
    EXPECT_TRUE(IsFlat(chair) && !IsFlat(fence));
    // The press alone already swaps the art, after 0.1 seconds. The further 1.5 seconds make it a
    // hold, which lifts the chair.
    finger.Press(Reach({22, 22})).Wait(0.1f);
    EXPECT_TRUE(!IsFlat(chair) && IsFlat(fence));
    finger.Wait(1.5f).Release().Wait(1);
    ASSERT_EQ(Objects().attachObject(), Shown(chair));

    finger.Tap(Reach({18, 18})).Wait(1);
    EXPECT_TRUE(IsFlat(fence)) << "while another is held";
}

TEST_F(FieldTouch, APressOnAFlatTileEndsAlsoWhenItMissesTheObject) {
    Objects().SetViewMode_Flat();
    // Moves the collider away from the flat tile, so the press hits the tile but finds no object.
    // The hold timer starts all the same, and the release has to stop it.
    Shown(fence)->col->GetNode().SetLocalPosition({0, 3, 0});
    TouchPlayer finger;
    finger.Press(Reach({18, 18})).Wait(0.5f);
    ASSERT_FALSE(VtInputManager::instance->selectDepthChecker);
    ASSERT_TRUE(Objects().isShowTimer);
    finger.Release().Wait(0.1f);
    EXPECT_FALSE(Objects().isShowTimer);
}

TEST_F(FieldTouch, InTheSquareAPressAlsoFindsTheObjectBehindACharacter) {
    VtInputManager& input = *VtInputManager::instance;
    Objects().SetCurFieldType(FieldType::Square);
    const glm::vec2 point = Targets::Reach("item:4003").point;
    TouchPlayer finger;
    finger.Press(point);
    EXPECT_EQ(input.selectDepthChecker.Get(), Shown(chair));
    EXPECT_FALSE(input.SquareObjectDepthChecker);
    Touch::ClearTouches();
    finger.Wait(1);

    Avatar().mCharObject->OnClickPlayer = [] {};  // every player in the square has such a handler
    Avatar().mCharObject->SetPositionByTileCoord({21, 21}, false);
    // The avatar has just been moved next to the chair, so the depths are set anew before the
    // press asks which of them is in front.
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, {}, true);
    finger.Press(point);
    EXPECT_EQ(input.selectDepthChecker.Get(), Avatar().mCharObject.Get());
    EXPECT_EQ(input.SquareObjectDepthChecker.Get(), Shown(chair));
    Touch::ClearTouches();
}

TEST_F(FieldTouch, AnOutlineSurroundsTheFootprintWhereverItsObjectIs) {
    Play("hold item:4101 1.5");
    const Ref<OutlineCtrl> outline = Shown(chair)->outLine;
    ASSERT_TRUE(outline && outline->line->IsRunning());
    const auto corners = VtFieldTileMgr::Get()->GetAreaWorldCorners(Shown(chair)->AreaInfo, 1, true);
    ASSERT_EQ(outline->line->GetPoints().size(), 8u);
    for (size_t i = 0; i < 8; ++i) {
        const glm::vec2 point = outline->line->GetNode().ToWorld({outline->line->GetPoints()[i], 0});
        // The eight points are the ends of four edges, so each corner occurs twice: i = 0 gives
        // corner 0, 1 and 2 give 1, 3 and 4 give 2, 5 and 6 give 3, and 7 gives 0 again.
        EXPECT_LT(glm::distance(point, glm::vec2(corners[(i + 1) / 2 % 4])), 1e-3f) << i;
    }
}

TEST_F(FieldTouch, APicturesActionNeedsAReleaseThatIsNotCancelled) {
    // The node stays inactive until its kind, priority and child are set, so the picture starts
    // with all of them in place.
    Node& node = Node::CreateInactive("Picture");
    node.SetPosition({0, 1.234f, 0});
    Node::Create("Spot", &node).Add<VtFieldActionCtrl>();
    VtFieldImage& image = node.Add<VtFieldImage>();
    image.ImageKind = VtFieldImage::eKind::YDepth;
    image.ImagePriority = 7;
    node.SetActive(true);
    // The first number comes from the height: 1.234 times -100, cut to -123. The second is
    // ImagePriority.
    EXPECT_THAT(image.FinalDepthPriorityArray, testing::ElementsAre(-123, 7));
    EXPECT_FALSE(image.OnReleaseObject(true));
    EXPECT_TRUE(image.OnReleaseObject(false));
}

}  // namespace
