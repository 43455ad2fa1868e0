// How placed objects react to touches, and to the growth of their crops.
#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/field/balloons/VtUIObjectOuterPosBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtMusicboxAnimation.h"
#include "game/field/objects/VtPlacementObjectWithBalloon.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemFloorType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "HomeTest.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/window/VtUIMode.h"

namespace {

class PlacedObject : public HomeTest {
protected:
    using Status = CDFarm::eStatus;
    // These are item ids. The scripts for Play use the same numbers, so "item:4604" is the Teapot.
    static constexpr int32_t Plot = 2100, GlassBed = 2002, Cow = 2302, Mine = 2401, Flowers = 2601, TeaTable = 4321;
    static constexpr int32_t Carrots = 811, Milk = 852, Wildflowers = 881, Teapot = 4604, Rug = 4006;

    static std::string AnimationOf(VtPlacementObject& object) {
        return object.SkelAnimControl()->CurrentAniStateName();
    }
    // The updater is found by the name of its type. An object without one and an object whose
    // updater is disabled both count as getting no frames.
    static bool GetsFrames(const VtPlacementObject& object) {
        return std::ranges::any_of(object.GetNode().GetComponents(), [](const Component* part) {
            return part->GetType().name == std::string_view("VtFieldObjectUpdater") && part->IsEnabled();
        });
    }
};

}  // namespace

TEST_F(PlacedObject, OnlyALongStillPressLiftsAnObject) {
    ClearHome();
    const int64_t id = Put(Fence, {22, 22});
    Start();
    // An object at rest must not cost time in each frame, so its updater is off until it is
    // touched.
    EXPECT_FALSE(GetsFrames(*Shown(id)));
    // A hold of 0.7 is too short to lift the fence, and the drag that follows must not lift it
    // either.
    Play(R"(hold item:4101 0.7
            drag item:4101 tile:20,20)");
    // The touch must leave nothing behind: no edit mode, no timer and no running updater.
    EXPECT_FALSE(Objects().isEditMode || Objects().isShowTimer || GetsFrames(*Shown(id)));

    // The limit for lifting lies between the 0.7 from above and this 1.3.
    Play("hold item:4101 1.3");
    EXPECT_TRUE(Objects().isEditMode && !Objects().isShowTimer);
    EXPECT_EQ(Objects().attachObject(), Shown(id));
    Objects().EditCancel();
    // The updater may need a few frames to switch itself off after the cancel.
    game.Wait(0.2);
    EXPECT_FALSE(GetsFrames(*Shown(id)));
}

TEST_F(PlacedObject, AFingerPutsAThingOnATableAndMovesBoth) {
    ClearHome();
    // The pot starts on the floor beside the table, so its parent can only come from the drag.
    const int64_t tableId = Put(Table, {20, 20}), potId = Put(Teapot, {23, 21});
    Play(R"(hold item:4604 1.3
            drag Room_Menu_Focus_Edit/Ring tile:22,22
            tap Room_Menu_Focus_Edit/Confirm)");
    VtPlacementObject &table = *Shown(tableId), &pot = *Shown(potId);
    // The rest of the test makes sense only if the pot really stands on the table, so it stops
    // here otherwise.
    ASSERT_EQ(pot.PutonParent(), &table);
    // The distance between the two is taken before the table moves, to be compared with the
    // distance afterwards.
    const glm::vec2 offset = pot.RayPosition() - table.RayPosition();

    table.EditModeOn();
    Settle();
    Play(R"(drag Room_Menu_Focus_Edit/Ring tile:22,18
            tap Room_Menu_Focus_Edit/Confirm)");
    // Without this check the next one would also pass if the table had stayed where it was.
    EXPECT_NE(table.contextData->GetBaseTileCoord(), (TileCoord{20, 20}));
    EXPECT_LT(glm::distance(glm::vec2(pot.RayPosition() - table.RayPosition()), offset), 0.001f);
    // The link must be in the pot's record too, not just between the two objects on the screen.
    EXPECT_EQ(pot.contextData->Parent_UniqueKey, tableId);
}

TEST_F(PlacedObject, AHeldThingFollowsTheFingerByWholeTilesToAllSides) {
    ClearHome();
    const int64_t id = Put(Fence, {20, 20});
    Start();
    Shown(id)->EditModeOn();
    Settle();
    const Camera& camera = *VtCamera::FieldCamera;
    VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    // Drags are given in screen points, so the way from tile to tile is measured through the
    // camera.
    const auto screenPointOf = [&](TileCoord tile) {
        return glm::vec2(camera.WorldToScreen(tiles.GetWorldPosByTileCoord(tile, eVtFieldZValue::Object)));
    };
    for (const TileCoord side : {TileCoord{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        // The start is read again in each round. The four sides cancel each other out, so the
        // fence ends on its first tile.
        const TileCoord from = Shown(id)->MyCoord(), to = from.Add(side);
        const glm::vec2 way = screenPointOf(to) - screenPointOf(from);
        Objects().OnMouseDown();
        // Drags add up. After 0.4 of the way the fence must still be on its tile, and after 0.8 it
        // must have moved by exactly one.
        Objects().OnDrag(way * 0.4f);
        game.Wait(0.1);
        EXPECT_EQ(Shown(id)->MyCoord(), from);
        Objects().OnDrag(way * 0.4f);
        game.Wait(0.1);
        EXPECT_EQ(Shown(id)->MyCoord(), to);
    }
}

TEST_F(PlacedObject, LiftingAndCancellingLeavesAnOrphansRecordAsItWas) {
    ClearHome();
    const int64_t id = Put(Teapot, {20, 20}, 12345);  // on a table that doesn't exist
    Start();
    Shown(id)->EditModeOn();
    Settle();
    VtPlacementObject& pot = *Shown(id);
    // The copy keeps the record as it was before, since the object goes on using its own.
    const auto before = pot.contextData->Clone();
    // The result isn't needed. The call is here because collecting the data to save must not
    // change the record.
    pot.GetSaveData();
    EXPECT_FALSE(pot.contextData->IsModifed(*before));
    Objects().OnMouseDown();
    Objects().OnDrag({150, 0});
    // While it is dragged the pot no longer counts as an orphan, so cancelling has to bring the
    // missing parent back.
    EXPECT_FALSE(pot.IsParentMissing());
    Objects().EditCancel();
    EXPECT_TRUE(pot.IsParentMissing());
    EXPECT_FALSE(pot.contextData->IsModifed(*before));
}

TEST_F(PlacedObject, AnOrphanThatCantBeStackedIsRepairedByPuttingItDown) {
    ClearHome();
    const int64_t id = Put(Fence, {20, 20}, 12345);
    // The fence is put down without being moved. Confirming alone must clear the parent that
    // doesn't exist.
    Play(R"(hold item:4101 1.3
            tap Room_Menu_Focus_Edit/Confirm)");
    EXPECT_FALSE(Shown(id)->IsParentMissing());
}

TEST_F(PlacedObject, ThingsOnATableAreSortedAgainWhenOneMoves) {
    ClearHome();
    // The coordinates of the pots are places on the table, not tiles of the field.
    const int64_t table = Put(Table, {20, 20}), first = Put(Teapot, {0, 0}, table), second = Put(Teapot, {0, 1}, table);
    Start();
    // The sorting orders are only up to date after SettingDepth, so it runs before each
    // comparison. The higher order is in front.
    const auto isFirstInFront = [&] {
        VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field, {}, true);
        return Shown(first)->MyStartSortingOrder > Shown(second)->MyStartSortingOrder;
    };
    EXPECT_TRUE(isFirstInFront());
    // The first pot moves from the row before the second one to the row of the second one, and
    // must lose its place in front.
    Shown(first)->SetMyCoord({1, 1});
    EXPECT_FALSE(isFirstInFront());
}

TEST_F(PlacedObject, TheHoldTimerClosesWhenTheReleaseIsRefused) {
    ClearHome();
    Put(Fence, {22, 22});
    Start();
    // The tutorial waits for a long touch on the fence, but its camera is still moving, so the
    // release is refused. The timer that the hold opened has to close all the same.
    Constants::IsStartTutorial = true;
    Constants::TUTO_LongTouch_TargetItemId = Fence;
    VtTutorialManager::GET()->CurrentCompleteType = TCompleteType::LONG_TOUCH;
    VtTutorialState::OnCameraMoving = true;
    Play("hold item:4101 0.7");
    EXPECT_FALSE(Objects().isShowTimer);
    // These values are static and would otherwise still be set in the tests that follow.
    Constants::IsStartTutorial = VtTutorialState::OnCameraMoving = false;
    Constants::TUTO_LongTouch_TargetItemId = 0;
}

// An item without a floor type would be a carpet, because CARPET is 0.
TEST_F(PlacedObject, NothingThatProducesIsACarpet) {
    ClearHome();
    const int64_t plot = Put(Plot, {18, 18});
    Put(Fence, {20, 20});
    Start();
    // The whole item table is checked, so a new producing item without a floor type is noticed,
    // and its id is printed.
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->ItemType == Ref_ItemType::PLACEITEM && item->PlaceType == Type_ItemPlaceType::PRODUCETYPE)
            EXPECT_NE(item->FloorType, Type_ItemFloorType::CARPET) << item->ItemId;
    // A carpet could lie under the fence, but a plot has to be refused there.
    EXPECT_FALSE(Shown(plot)->CheckFieldObjectMove({20, 20}, false));
    // The flat view hides the plot, which is another way to tell that it isn't treated as a
    // carpet.
    Objects().SetViewMode_Flat();
    EXPECT_FALSE(Shown(plot)->IsSpriteActive());
}

TEST_F(PlacedObject, ARugAndABedAreNotPutOnEachOther) {
    ClearHome();
    const int64_t plot = Put(Plot, {18, 18}), rug = Put(Rug, {22, 18}), chair = Put(Chair, {18, 22});
    Start();
    // The rug covers more than one tile: from (17, 17) it would reach the plot at (18, 18).
    EXPECT_FALSE(Shown(rug)->CheckFieldObjectMove({17, 17}, false));
    EXPECT_FALSE(Shown(plot)->CheckFieldObjectMove({23, 19}, false));
    // The same two moves are allowed with a chair in place of the plot. This shows that the
    // refusals above come from the kind of object and not from the tiles.
    EXPECT_TRUE(Shown(rug)->CheckFieldObjectMove({17, 21}, false));
    EXPECT_TRUE(Shown(chair)->CheckFieldObjectMove({23, 19}, false));
}

TEST_F(PlacedObject, TheTutorialLetsOnlyItsTargetAnswer) {
    ClearHome();
    const int64_t chair = Put(Chair, {22, 22}), fence = Put(Fence, {20, 20});
    Start();
    VtTutorialManager& tutorial = *VtTutorialManager::GET();
    Constants::IsStartTutorial = true;
    Constants::TUTO_TargetItemId = Chair;
    tutorial.CurrentCompleteType = TCompleteType::TOUCH_OBJECT;
    // The fence gives no answer, but the tutorial still learns which item was touched.
    EXPECT_FALSE(Shown(fence)->OnReleaseObject(false));
    EXPECT_EQ(tutorial.TouchedItemId, Fence);
    EXPECT_TRUE(Shown(chair)->OnReleaseObject(false));
    // The chair has fulfilled the step with its first touch, so a second one is refused.
    EXPECT_FALSE(Shown(chair)->OnReleaseObject(false));
    Constants::IsStartTutorial = false;
}

TEST_F(PlacedObject, ACropShowsItsStageAndOpensItsWindow) {
    ClearHome();
    const int64_t empty = Put(Plot, {18, 18}), glass = Put(GlassBed, {20, 18}), mine = Put(Mine, {22, 22});
    const int64_t growing = PutGrowing(Plot, {18, 20}, Carrots, 60, 0);
    Start();
    // Each call first goes back to the Room mode, so a window left open by the previous call can't
    // be mistaken for the new one. The script then waits until the expected window is there.
    const auto opens = [&](int64_t id, const std::string& window) {
        VtUIMode::Begin(eVtUIMode::Room, VtUIMode::useWindowTask);
        Settle();
        EXPECT_TRUE(Shown(id)->OnReleaseObject(false));
        Play("until " + window);
    };
    // Three empty places open three different windows, depending on what kind of place they are.
    opens(empty, "Farming_Bottom_List");
    opens(mine, "Mine_MultiSlot");
    opens(glass, "Farming_S_Bottom_List");

    VtPlacementObject& carrots = *Shown(growing);
    EXPECT_EQ(AnimationOf(carrots), "farm_stand01");
    // A growing crop takes the ampoule 6001 but not 6031, so the kind of ampoule matters.
    EXPECT_TRUE(carrots.IsPossibleUseAmpoule(6001) && !carrots.IsPossibleUseAmpoule(6031));
    // While the crop grows, the plot is a target for ampoules and no longer one for choosing a
    // crop.
    EXPECT_TRUE(carrots.CheckRayCastKind(eVtRayCastKind::FarmingAmplue));
    EXPECT_FALSE(carrots.CheckRayCastKind(eVtRayCastKind::FarmingSelect));
    opens(growing, "Farming_Progress");
    // Opening the window also marks the plot: it changes to its selecting animation and becomes
    // the farming target of the avatar.
    EXPECT_EQ(AnimationOf(carrots), "farm_selecting01");
    EXPECT_EQ(Avatar().mCharObject->FarmingTargetPlacementObject(), &carrots);

    // The stages are awaited one after the other, so a crop that jumped over the second one would
    // fail.
    Until([&] { return AnimationOf(carrots) == "farm_stand02"; });
    Until([&] { return AnimationOf(carrots) == "farm_stand03"; });
    // A ripe crop can be harvested, and the ampoule that it took before is refused.
    EXPECT_TRUE(carrots.CheckRayCastKind(eVtRayCastKind::FarmingHarvest) && !carrots.IsPossibleUseAmpoule(6001));
    opens(growing, "Farming_GatherTool");

    // When the object is removed, the farm's callback to the object is removed, too.
    const auto farm = carrots.contextData->CurrentFarm();
    Objects().RemoveFurniture(carrots, true);
    EXPECT_FALSE(farm->OnStatusChanged || Avatar().mCharObject->FarmingTargetPlacementObject());
}

TEST_F(PlacedObject, AnAnimalStrollsWhileItGrowsAndNothingLocksIt) {
    ClearHome();
    const int64_t id = PutGrowing(Cow, {20, 20}, Milk, 10800, 0);
    Start();
    VtPlacementObject& cow = *Shown(id);
    // Both are needed: the walk animation alone could be seen before the cow has left its first
    // tile.
    Until([&] { return AnimationOf(cow) == "farm_walk01" && cow.MyCoord() != TileCoord{20, 20}; });
    // Strolling changes only where the cow is shown. Its record keeps the tile where the player
    // put it.
    EXPECT_EQ(cow.contextData->GetBaseTileCoord(), (TileCoord{20, 20}));
    // The lock must work at once, so the checks below don't wait for it.
    Objects().SetWanderingLock(eVtWanderingLock::EditMode, true);
    EXPECT_FALSE(cow.WanderInfo->IsWanderMode());
    EXPECT_EQ(AnimationOf(cow), "farm_stand01");
    Objects().SetWanderingLock(eVtWanderingLock::EditMode, false);
    Until([&] { return AnimationOf(cow) == "farm_walk01"; });
    // This leaves 1500 of the 10800 that the milk takes, enough for the second look but not for
    // the ripe one.
    Play("skip 9300");
    Until([&] { return AnimationOf(cow) == "farm_walk02"; });

    // 9300 + 1500 = 10800, so the milk is now ready and the cow must stop strolling.
    Play("skip 1500");
    Until([&] { return AnimationOf(cow) == "farm_stand03"; });
    EXPECT_FALSE(cow.IsWanderingMode || cow.WanderInfo->IsWanderMode());
}

TEST_F(PlacedObject, AnAnimalStopsForATapAndForItsNewLookAndStrollsOn) {
    ClearHome();
    const int64_t id = PutGrowing(Cow, {20, 20}, Milk, 10800, 0);
    Start();
    VtPlacementObject& cow = *Shown(id);
    // The walk animation depends on the stage, so it is asked for again each time instead of being
    // compared with a fixed name.
    const auto strolls = [&] { return cow.IsMoveRoutine && AnimationOf(cow) == cow.WalkAnimation(); };
    Until(strolls);
    // The tap stops the cow immediately, and it walks on by itself later without another call.
    EXPECT_TRUE(cow.OnReleaseObject(false));
    EXPECT_EQ(AnimationOf(cow), "farm_selecting01");
    EXPECT_FALSE(cow.IsMoveRoutine);
    Until(strolls);
    // Setting the status directly saves waiting for the growth. The cow has to stand still in its
    // new look first, and then stroll with the walk animation that belongs to it.
    cow.CurrentFarm()->SetCurrentStatus(Status::Produce2);
    EXPECT_EQ(AnimationOf(cow), "farm_stand02");
    EXPECT_FALSE(cow.IsMoveRoutine);
    Until(strolls);
}

TEST_F(PlacedObject, AGatheringSpotAppearsOnANewTileWhenItIsRipe) {
    LogIn(Account::Rich);
    const int64_t id = PutGrowing(Flowers, {0, 0}, Wildflowers, 600, 0);
    Start();
    VtPlacementObject& spot = *Shown(id);
    // While the flowers grow, nothing of the spot is shown.
    EXPECT_FALSE(spot.IsSpriteActive());
    // The objects are hidden and shown again, as a window does when it opens and closes.
    for (const bool isUncovered : {false, true}) Objects().SetObjectActiveAll(isUncovered);
    EXPECT_FALSE(spot.SkelFront->GetNode().IsActive()) << "a window that closes doesn't reveal it";
    EXPECT_TRUE(HasAny(spot.PlaceOption(), eVtPlaceOption::IgnoreCheckMove));

    // A spot that ripens in edit mode stays hidden, so it can't appear between the things being
    // moved. Reporting the same status again after edit mode is what reveals it.
    Objects().isEditMode = true;
    spot.CurrentFarm()->SetCurrentStatus(Status::Complete);
    EXPECT_FALSE(spot.IsSpriteActive());
    Objects().isEditMode = false;
    spot.CurrentFarm()->SetCurrentStatus(Status::Complete);
    EXPECT_TRUE(spot.IsSpriteActive());
    // The spot was put at (0, 0), but it must show up on a tile that belongs to the forest.
    EXPECT_TRUE(VtFieldTileMgr::Get()->GetTileInfo(spot.MyCoord())->IsStatusByArea(eVtTileStatus::Forest));
}

TEST_F(PlacedObject, SummonedVillagersOutliveAWindowAndANewRecord) {
    const int64_t id = Put(TeaTable, {23, 21});
    Start();
    VtPlacementObject& table = *Shown(id);
    const auto countOut = [] { return VtNPCManager::Get()->SpawnedSummonNPCList.size(); };
    table.OnReleaseObject(false);
    // The number isn't fixed here. It is only remembered, to see later that no villager was lost
    // or added.
    const size_t summoned = countOut();
    EXPECT_GT(summoned, 0u);
    table.OnReleaseObject(false);  // ignored, because the villagers were summoned only a moment ago
    // Hiding and showing the objects must neither end the lock nor send the villagers away.
    Objects().SetObjectActiveAll(false);
    game.Wait(1);
    Objects().SetObjectActiveAll(true);
    EXPECT_TRUE(table.LockSummonNPC());
    // The lock ends by itself after a while, and the villagers must still be there then.
    game.Wait(30);
    EXPECT_FALSE(table.LockSummonNPC());
    EXPECT_EQ(countOut(), summoned);

    // The table gets a new record with the same content. It must still know its villagers, or the
    // next tap would summon more instead of sending them away.
    Objects().ApplyContextData(table, table.contextData->Clone());
    table.OnReleaseObject(false);
    Until([&] { return countOut() == 0; });
}

TEST_F(PlacedObject, AMusicBoxTurnsWhileItsMusicPlays) {
    const int64_t id = Put(MusicBox, {25, 34});
    Start();
    VtPlacementObject& box = *Shown(id);
    Play("tap item:4124");
    // The box has to see itself as the one that is playing, and its animation must change along
    // with that.
    EXPECT_TRUE(box.MusicboxAnim->IsMyMusicBoxActive());
    EXPECT_EQ(AnimationOf(box), "obj_stand02");
    // The second tap turns the music off again, and the box goes back to its resting animation.
    Play(R"(wait 1
            tap item:4124)");
    EXPECT_EQ(AnimationOf(box), "obj_stand01");
}

TEST_F(PlacedObject, APointerLeadsToTheHotAirBalloonWhileItIsOutOfView) {
    constexpr int32_t airBalloon = 4126;
    ClearHome();
    // The balloon and the bed are 20 rows apart, so the balloon is out of view when the camera is
    // on the bed.
    const int64_t id = Put(airBalloon, {25, 16}), bed = Put(Bed, {17, 36});
    Start();
    const Ref<VtUIObjectOuterPosBalloon> pointer = Shown(id)->Get<VtPlacementObjectWithBalloon>()->OuterBalloon;
    ASSERT_TRUE(pointer);
    CameraCtrl::instance->FocusTargetInstant(Shown(bed)->GetNode(), 0);
    game.Wait(1);
    EXPECT_TRUE(pointer->GetNode().IsActive());
    // Tapping the pointer moves the camera to the balloon. As soon as the balloon is in view, the
    // pointer has nothing left to show and hides.
    Play("tap navigator_Airballoon/Pointer");
    game.Wait(2);
    EXPECT_FALSE(pointer->GetNode().IsActive());

    // An object that is shown in a window needs no pointer. The test still holds a Ref to it,
    // which turns empty when the pointer is destroyed and doesn't keep it alive.
    Shown(id)->SetSpawnType(eVtSpawnType::UI);
    game.Wait(0.1);
    EXPECT_FALSE(pointer);
}
