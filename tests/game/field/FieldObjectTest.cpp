// The objects of the game's fields: the tiles they cover, how they flip and stack, and how they are drawn.
#include "engine/gfx/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "game/field/grid/FlatTileCtrl.h"
#include "game/field/scenery/VtFieldStair.h"
#include "game/field/scenery/VtFieldTouchTrigger.h"
#include "game/pet/catching/VtUIWindowPetReady.h"
#include "HomeTest.h"
#include "ui/window/VtUIMode.h"

namespace {

// Places furniture and scenery in the player's home and checks footprints, flips, stacking,
// drawing order, view modes and touch. Most tests empty the home, add records with Put, and only
// then call Start, which makes objects from the records; Shown then finds the object of a record
// by its id. Changes go through the objects themselves or through the object manager, and the
// checks compare object, record and renderer. The stair and trigger tests build their own nodes
// instead and use the avatar's position.
class FieldObject : public HomeTest {
protected:
    static constexpr int32_t LongTable = 4606, Teapot = 4604, Rug = 4006, Clock = 4722;

    static SpriteRenderer& BodyOf(const VtFieldObject& object) { return *object.MyDrawObject->Get<SpriteRenderer>(); }
    // Works on the newest record, so it belongs right after the Put it is meant for and before
    // Start.
    void FlipLast() { Player().fields->velmoraFieldObjects.back().isFlip = true; }
};

}  // namespace

// For floor furniture of 2 by 3 at (5, 5), the height runs along x and the width along y: the area
// ends at (7, 6), inclusive, and covers 3 * 2 = 6 tiles. A flip swaps the two, which gives (6, 7).
// For wall furniture the flip also chooses the wall, left without it and right with it.
TEST(Footprint, FollowsKindSizeAndFlip) {
    using enum eVtFieldObjectKind;
    const struct {
        eVtFieldObjectKind kind;
        bool isFlip;
        int32_t width, height;
        TileCoord end;
        TileCoord::eWallKind wall;
    } cases[] = {
        {Furniture_Floor, false, 2, 3, {7, 6}, TileCoord::eWallKind::None},
        {Furniture_Floor, true, 2, 3, {6, 7}, TileCoord::eWallKind::None},
        {Carpet, true, 1, 1, {5, 5}, TileCoord::eWallKind::None},
        {Furniture_Wall, false, 2, 1, {7, 5}, TileCoord::eWallKind::Left},
        {Furniture_Wall, true, 2, 1, {5, 7}, TileCoord::eWallKind::Right},
        {Furniture_Wall, false, 1, 2, {7, 6}, TileCoord::eWallKind::Left},
    };
    for (const auto& c : cases) {
        VtFieldAreaInfo area;
        VtFieldObject::SettingAreaInfo(c.kind, area, c.isFlip, {5, 5}, c.width, c.height);
        // The pointer difference is the index of the case, which tells failures apart.
        EXPECT_EQ(area.EndCoord, c.end) << &c - cases;
        EXPECT_EQ(area.WallKind(), c.wall) << &c - cases;
        EXPECT_EQ(area.TileCount(), c.width * c.height) << &c - cases;
    }
}

TEST_F(FieldObject, AStackFlipsWithItsTableAndFallsApartWithoutIt) {
    ClearHome();
    const int64_t tableId = Put(LongTable, {18, 32}), potId = Put(Teapot, {0, 2}, tableId);
    const int64_t frontId = Put(Teapot, {0, 0}, tableId);
    Start();
    VtPlacementObject &table = *Shown(tableId), &pot = *Shown(potId);
    // Things on a table are drawn over it, and the one at (0, 0) is drawn over the one at (0, 2).
    EXPECT_LT(BodyOf(table).GetOrder(), BodyOf(pot).GetOrder());
    EXPECT_LT(BodyOf(pot).GetOrder(), BodyOf(*Shown(frontId)).GetOrder());
    const glm::vec3 offset = pot.RayPosition() - table.RayPosition();
    EXPECT_LT(offset.x, -0.5f);
    EXPECT_FALSE(table.MirroredObject->IsActive());

    table.SetIsFlip(true);
    EXPECT_TRUE(table.MirroredObject->IsActive());
    // Flipping the table swaps the coordinates of what stands on it, so (0, 2) becomes (2, 0).
    EXPECT_EQ(pot.MyCoord(), (TileCoord{2, 0}));
    // The pot's own flip stays off. Its real flip comes from the table, and the two are kept apart
    // so that the table can be flipped back.
    EXPECT_TRUE(pot.IsRealFlip() && !pot.IsFlip() && pot.FrontSide() == eVtFrontSide::RIGHT);
    EXPECT_NEAR(pot.RayPosition().x - table.RayPosition().x, -offset.x, 0.01f);
    EXPECT_NEAR(pot.RayPosition().y - table.RayPosition().y, offset.y, 0.01f);
    // Setting the same flip again must not swap the coordinates a second time.
    table.SetIsFlip(true);
    EXPECT_EQ(pot.MyCoord(), (TileCoord{2, 0}));

    // table.LoadData() flips the table back, but must not move the pot.
    table.GetSaveData();
    table.contextData->isFlip = false;
    pot.contextData->SetBaseTileCoord({0, 2});
    // The pot is loaded first and already has its final tile. If the table's flip back swapped it
    // like a normal flip, the pot would end at (2, 0).
    pot.LoadData();
    table.LoadData();
    EXPECT_EQ(pot.MyCoord(), (TileCoord{0, 2}));

    // The table is removed while flipped, so the pot has to lose both its parent and the flip it
    // had from it. The positive scale shows that it is no longer drawn mirrored.
    table.SetIsFlip(true);
    Objects().RemoveFurniture(table, true);
    EXPECT_FALSE(pot.PutonParent() || pot.IsRealFlip());
    EXPECT_GT(pot.GetNode().GetLocalScale().x, 0);
}

TEST_F(FieldObject, ATableOffersItsFreeTilesToFloorFurniture) {
    ClearHome();
    const int64_t tableId = Put(Table, {18, 32}), potId = Put(Teapot, {22, 32}), clockId = Put(Clock, {19, 41});
    Put(Teapot, {0, 0}, tableId);
    Start();
    const VtPlacementObject &table = *Shown(tableId), &pot = *Shown(potId);
    // The tile (0, 0) is taken by the other pot. A tile that is taken or just outside is replaced
    // by a free one directly beside it: (0, 0) gives (1, 0), and (2, 1) gives (1, 1). The only
    // table tile directly beside (-1, 0) is the taken one, so nothing is found, and (5, 5) is too
    // far away.
    const std::pair<TileCoord, std::optional<TileCoord>> cases[] = {
        {{1, 1}, {{1, 1}}}, {{0, 0}, {{1, 0}}}, {{2, 1}, {{1, 1}}}, {{1, -1}, {{1, 0}}}, {{-1, 0}, {}}, {{5, 5}, {}}};
    for (const auto& [asked, found] : cases)
        EXPECT_EQ(table.CheckPutonChildByExpand(pot, asked), found) << asked.ToString();
    // The clock may not stand on a table at all, and a teapot does not serve as a table.
    EXPECT_FALSE(table.CheckAddPutonChild2(*Shown(clockId), {1, 1}));
    EXPECT_FALSE(pot.CheckAddPutonChild2(table, {0, 0}));
}

TEST_F(FieldObject, ADraggedThingClimbsOntoATableWithoutTurningAndACancelPutsItBack) {
    ClearHome();
    const int64_t tableId = Put(LongTable, {18, 32});
    FlipLast();
    const int64_t potId = Put(Teapot, {23, 36});
    Start();
    VtPlacementObject &table = *Shown(tableId), &pot = *Shown(potId);
    const glm::vec3 onFloor = pot.RayPosition();
    // Moves the pot as a drag would and then lets it look for a table under its new place.
    const auto dragTo = [&](glm::vec3 place) {
        pot.SetRayPosition(place);
        pot.CheckPutOnParent();
    };

    dragTo(table.GetPutonPosByTileCoord({2, 1}));
    EXPECT_EQ(pot.PutonParent(), &table);
    EXPECT_EQ(pot.MyCoord(), (TileCoord{2, 1}));
    EXPECT_EQ(pot.contextData->Parent_UniqueKey, tableId);
    // The table is flipped and the pot was not. The pot's own flip is turned on to cancel the
    // table's, so it looks the same as before on the floor.
    EXPECT_TRUE(pot.IsFlip() && !pot.IsRealFlip());
    dragTo(onFloor);
    EXPECT_FALSE(pot.PutonParent() || pot.IsFlip() || pot.contextData->Parent_ClientKey);

    // This time the drag is cancelled while the pot is on the table, so the table's list, the
    // record and the flip all have to be undone together.
    dragTo(table.GetPutonPosByTileCoord({0, 0}));
    pot.RevertPosition();
    EXPECT_FALSE(pot.PutonParent() || pot.IsFlip() || pot.contextData->Parent_UniqueKey);
    EXPECT_EQ(pot.RayPosition(), onFloor);
    EXPECT_TRUE(table.PutonChildren().empty());
}

TEST_F(FieldObject, TheSearchAroundATileTakesTheFirstFreeOne) {
    ClearHome();
    // These fences take (20, 20) and the three tiles at y = 19 beside it. Within a radius of 1 the
    // search starts at the lowest y and goes along x, so the first free tile is (19, 20).
    for (const TileCoord tile : {TileCoord{20, 20}, {19, 19}, {20, 19}, {21, 19}}) Put(Fence, tile);
    const int64_t id = Put(Fence, {25, 25});
    Start();
    VtPlacementObject& fence = *Shown(id);
    EXPECT_EQ(fence.GetNearPlacementTileCoord({22, 22}, 0), (TileCoord{22, 22}));
    EXPECT_EQ(fence.GetNearPlacementTileCoord({20, 20}, 0), std::nullopt);
    EXPECT_EQ(fence.GetNearPlacementTileCoord({20, 20}, 1), (TileCoord{19, 20}));
    // The search only answers. It must not move the fence.
    EXPECT_EQ(fence.MyCoord(), (TileCoord{25, 25}));
}

TEST_F(FieldObject, ViewModesDimHideAndRestore) {
    ClearHome();
    const int64_t chairId = Put(Chair, {18, 32}), rugId = Put(Rug, {20, 34});
    Start();
    VtPlacementObject &chair = *Shown(chairId), &rug = *Shown(rugId);
    // Normal comes last, so it has to undo what the two modes before it changed.
    const struct {
        void (ObjectManager::*apply)();
        // In carpet mode the chair is dimmed and lets presses through to the rug. In flat mode the
        // chair's flat tile is shown in place of its picture, and the chair still takes presses
        // although its collider is off.
        float chairAlpha, rugAlpha;
        bool isChairDrawn, isChairSolid, takesChairPress, takesRugPress;
    } cases[] = {{&ObjectManager::SetViewMode_Carpet, 0.3f, 1, true, false, false, true},
                 {&ObjectManager::SetViewMode_Flat, 0.3f, 0.3f, false, false, true, false},
                 {&ObjectManager::SetViewMode_Normal, 1, 1, true, true, true, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        (Objects().*c.apply)();
        EXPECT_EQ(BodyOf(chair).GetColor().a, c.chairAlpha);
        EXPECT_EQ(BodyOf(rug).GetColor().a, c.rugAlpha);
        EXPECT_EQ(BodyOf(chair).IsRunning(), c.isChairDrawn);
        EXPECT_EQ(chair.flatTile->IsRunning(), !c.isChairDrawn);
        EXPECT_EQ(chair.col->IsEnabled(), c.isChairSolid);
        EXPECT_EQ(chair.OnDownObject(), c.takesChairPress);
        EXPECT_EQ(rug.OnDownObject(), c.takesRugPress);
    }
}

TEST_F(FieldObject, APooledObjectKeepsNothingOfItsLastRecord) {
    ClearHome();
    const int64_t id = Put(Chair, {18, 32});
    FlipLast();
    Start();
    VtPlacementObject* const chair = Shown(id);
    // A copy of the record, unflipped, is used for the later loans, so a flip still seen on the
    // chair can only come from its earlier use.
    const auto record = chair->contextData->Clone();
    record->isFlip = false;
    for (int loan = 0; loan < 3; ++loan) {
        Objects().SetViewMode_Flat();
        chair->SetSpriteVisibleColor(eVisibleColor::InGame, {1, 0, 0, 1});
        chair->initOutLine();
        Objects().RemoveFurniture(*chair, true);
        // The chair is already in the pool when the mode goes back to normal, so its dimming and
        // hidden picture have to be undone when it is lent again.
        Objects().SetViewMode_Normal();
        Objects().AddFurniture(record, false, true);
        // If the pool gave out another object, the checks below would prove nothing.
        ASSERT_EQ(Shown(id), chair);
        EXPECT_TRUE(BodyOf(*chair).IsRunning() && chair->col->IsEnabled() && !chair->IsFlip() && !chair->outLine);
        EXPECT_EQ(BodyOf(*chair).GetColor(), Color(1));
        EXPECT_EQ(chair->flatTile->furniture, chair);
        // Three loans must not leave three flat tiles or three actions on the chair.
        EXPECT_EQ(chair->GetNode().GetAllBelow<FlatTileCtrl>(true).size(), 1u);
        EXPECT_EQ(chair->ActionCtrls().size(), 1u);
    }
    // The reused chair must also still work: a tap makes the avatar attach to it.
    Play("tap item:4003");
    Until([] { return Avatar().DoAttachTargetCtrl(); });
}

TEST_F(FieldObject, AStairDrawsWhoStandsOnItBetweenStepsAndRail) {
    Start();
    // Created inactive, so the parts and sizes are in place before the stair is switched on.
    Node& node = Node::CreateInactive("Stair");
    VtFieldStair& stair = node.Add<VtFieldStair>();
    stair.MyDrawObject = Node::Create("Steps", &node);
    stair.overDrawObjects.push_back(Node::Create("Rail", &node));
    const auto &steps = stair.MyDrawObject->Add<SpriteRenderer>(),
               &rail = stair.overDrawObjects[0]->Add<SpriteRenderer>();
    stair.PlaceWidth = stair.PlaceHeight = 2;
    node.SetActive(true);
    VtObjectChar& character = *Avatar().mCharObject;
    stair.SetMyCoord(AvatarTile().Add({1, 0}));
    EXPECT_FALSE(stair.IsOverTileCoord(character));
    // The stair covers 2 by 2 tiles from its own tile on. From one tile before the avatar in both
    // directions, its last tile is the avatar's. From one tile further along x, it misses him.
    stair.SetMyCoord(AvatarTile().Sub({1, 1}));
    EXPECT_TRUE(stair.IsOverTileCoord(character));
    EXPECT_FALSE(stair.IsOverTileCoord(stair));

    int32_t depth = 100;
    // The depth is passed by reference and comes back as the next free one. The stair takes 100 to
    // 132 for itself, which leaves room between steps and rail for those who stand on it.
    stair.SetSpriteDepth("Field", depth);
    EXPECT_EQ(rail.GetOrder(), 102);
    EXPECT_EQ(depth, 133);
    stair.RegisterObjectChar(character);
    EXPECT_GT(character.SortingOrder, steps.GetOrder());
    EXPECT_LT(character.SortingOrder, rail.GetOrder());
}

TEST_F(FieldObject, AStairNoticesWhoIsInItsTouchAreas) {
    Start();
    Node& node = Node::CreateInactive("Stair");
    VtFieldStair& stair = node.Add<VtFieldStair>();
    Node& area = Node::Create("Area", &node);
    area.Add<VtFieldTouchTrigger>();
    area.Add<BoxCollider>().SetSize({4, 4, 100});
    node.SetPosition(Avatar().GetNode().GetPosition());
    node.SetActive(true);
    // The physics must run before the contact is known, and again after the move before it is
    // forgotten.
    Settle();
    EXPECT_TRUE(stair.IsStayTrigger(Avatar().mCharObject.Get()));
    node.SetPosition({1000, 0, 0});
    Settle();
    EXPECT_FALSE(stair.IsStayTrigger(Avatar().mCharObject.Get()));
}

TEST_F(FieldObject, ATouchTriggerActsOnceAndNotInEditMode) {
    Start();
    Node& node = Node::CreateInactive("Trigger");
    VtFieldActionCtrl& action = node.Add<VtFieldActionCtrl>();
    action.ActionType = VtFieldActionCtrl::eActionType::PetTaming;
    action.MoveType = VtFieldActionCtrl::eMoveType::Instant;
    VtFieldTouchTrigger& trigger = node.Add<VtFieldTouchTrigger>();
    node.SetPosition(Avatar().GetNode().GetPosition());
    node.SetActive(true);

    EXPECT_FALSE(trigger.OnReleaseObject(true));
    Objects().isEditMode = true;
    EXPECT_FALSE(trigger.OnReleaseObject(false));
    Objects().isEditMode = false;
    // The trigger must open the window both with and without the move action.
    for (const bool moves : {false, true}) {
        trigger.mUseMoveAction = moves;
        EXPECT_TRUE(trigger.OnReleaseObject(false));
        EXPECT_TRUE(VtUIMode::WindowPetReady().IsShown());
        // Closed again so that the next round can show that it opens anew.
        VtUIMode::WindowPetReady()->CloseWindow();
    }
}
