// The scene follows the field's records: at the login, after a reply, and when the records are wrong.
#include "core/tasks/VtTask.h"
#include "game/field/HomeTest.h"
#include "game/field/objects/VtUtilPlacement.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/field/skeletons/VtSkelAnimControl.h"

namespace {

// A test first writes the home's records with ClearHome and Put, then calls Start to build the
// scene from them. After that, changes take the path of a server reply: Apply alters the records,
// and Run lets the scene catch up.
struct SettingField : HomeTest {
    using Changes = ModifiedInfo<int64_t, UserFieldObject>;

    // Applies changes from the server to the home's records. The test must run the returned task to update the scene.
    static VtTaskPtr Apply(const Changes& changes) {
        // The records change here at once, but the scene does not change until the returned task
        // runs. A test can therefore apply two replies, or place more objects, before the scene
        // reacts.
        Home().SetByModifiedInfo(&changes);
        // The task gets the address of the changes. The tests that queue it keep their Changes
        // object alive until Run has returned.
        return std::make_shared<VtTask_SettingField>(Home().CurrentField(), eVtSettingFieldOption::CharIsShow, nullptr,
                                                     &changes);
    }
    void Run(const std::vector<VtTaskPtr>& tasks) {
        VtTask::AddTaskAtNextList(tasks);
        Settle();
    }
    // Places an object in the same way as the shop and the inventory do.
    static VtPlacementObject& PlaceUnsaved(int32_t itemId, TileCoord tile) {
        // The new record is known by its client key, since the server has not yet given it an id.
        // That is why the object is looked up by client key two lines below.
        const auto record = Field().AddFieldObject(itemId, 0, false, tile.x, tile.y);
        Objects().AddFurniture(record, false, true);
        return *Objects().GetFurnitureByClientKey(record->FieldObject_ClientKey);
    }
    // Counts the nodes in the scene instead of asking the manager for its list. An object that the
    // manager has lost track of, but that still stands in the scene, is therefore counted too.
    static size_t CountInScene() { return Objects().GetNode().GetAllBelow<VtPlacementObject>().size(); }
};

}  // namespace

TEST_F(SettingField, EveryRecordOfTheHomeStandsOnItsTile) {
    LogIn(Account::Rich);
    Start();
    // Guards the loop below, which would pass without checking anything if the account had no
    // objects.
    ASSERT_GT(Field().FieldObjectDic().size(), 50u);
    for (const auto& [key, record] : Field().FieldObjectDic()) {
        const VtPlacementObject* object = Objects().GetFurnitureByClientKey(key);
        ASSERT_TRUE(object) << record->Item_ID();
        EXPECT_EQ(Shown(record->FieldObject_UniqueKey()), object);
        EXPECT_EQ(object->MyCoord(), record->GetBaseTileCoord());
        EXPECT_TRUE(Objects().CheckPositionCorrect(Shown(record->FieldObject_UniqueKey()), VtObjectType::DECO))
            << record->Item_ID() << " at " << record->GetBaseTileCoord().ToString();
    }
    // After the login the avatar stands in the doorway, so its tile must be one of the door tiles.
    EXPECT_THAT(VtFieldTileMgr::Get()->GetDoorTileCoords(), testing::Contains(AvatarTile()));
}

TEST_F(SettingField, AHomeWithWrongRecordsLoadsAndKeepsThem) {
    ClearHome();
    // The child comes before its table in the list, so loading has to cope with a parent that is
    // not there yet. Its tile {1, 0} counts from the table and not from the field.
    const int64_t child = Put(Plant, {1, 0}), table = Put(Table, {18, 32});
    // At INT32_MAX, adding even one tile for the size of the object would overflow.
    const int64_t offGrid = Put(Chair, {INT32_MAX, -500}), unknown = Put(999999, {20, 20});
    const int64_t orphan = Put(Plant, {0, 1}, 12345), onItself = Put(Plant, {0, 0});
    // ringB gets ringA as its parent here, and the loop below gives ringA the parent ringB.
    // Following the parents then never reaches an object that stands on the floor.
    const int64_t ringA = Put(Table, {0, 0}), ringB = Put(Table, {1, 1}, ringA);
    const int64_t overlapping[] = {Put(Fence, {20, 20}), Put(Fence, {20, 20})};
    List<UserFieldObject>& records = Player().fields->velmoraFieldObjects;
    // The ids are known only after Put, so links to a later record, and the link of a record to
    // itself, are filled in afterwards.
    for (const auto& [id, parentId] : {std::pair(child, table), {ringA, ringB}, {onItself, onItself}})
        std::ranges::find(records, id, &UserFieldObject::id)->parentId = parentId;
    AllowError("999999");
    AllowError("CheckPositionCorrect");
    Start();

    EXPECT_FALSE(Shown(unknown));
    EXPECT_EQ(Shown(child)->PutonParent(), Shown(table));
    for (const int64_t id : {child, table}) EXPECT_FALSE(Shown(id)->contextData->IsWrongPosition());
    // Each of these objects is shown and marked as wrong, but keeps the tile and the parent that
    // were sent. Loading must not quietly move it or cut it loose, or the home would differ from
    // its records.
    for (const int64_t id : {offGrid, orphan, onItself, ringA, ringB, overlapping[0], overlapping[1]}) {
        const CDFieldObject& shown = *Shown(id)->contextData;
        const UserFieldObject& sent = *std::ranges::find(records, id, &UserFieldObject::id);
        EXPECT_TRUE(shown.IsWrongPosition()) << sent.itemId << " on " << sent.parentId;
        EXPECT_EQ(shown.GetBaseTileCoord(), (TileCoord{sent.posX, sent.posY}));
        EXPECT_EQ(shown.Parent_UniqueKey, sent.parentId);
    }
    EXPECT_GT(Objects().CalculateWrongPositionPenalty(Shown(offGrid)), 0);
    EXPECT_FALSE(Objects().CheckPositionCorrect(Shown(offGrid), VtObjectType::FOOD));
    // The check runs as a routine over several frames, so the script has to wait for its outcome.
    Routines::Free().Start(Objects().CheckPostionEveryObject());
    Play("until Room_Edit_Pos_Failed_Deco 7");
}

TEST_F(SettingField, AReplyTouchesOnlyTheObjectsThatItNames) {
    ClearHome();
    const int64_t moved = Put(Chair, {18, 18}), replaced = Put(Chair, {20, 18}), removed = Put(Fence, {22, 18});
    const int64_t table = Put(Table, {18, 32}), plant = Put(Plant, {0, 0}, table);
    Start();
    // These references turn false when their object is destroyed. That shows below whether an
    // object was kept or built anew.
    const Ref<VtPlacementObject> movedBefore = Shown(moved), replacedBefore = Shown(replaced);

    Changes changes;
    // One record keeps its item and changes its tile, from {18, 18} to {18, 20}. The other keeps
    // its id and its tile, but turns from a chair into a fence.
    for (auto [id, record] : {std::pair(moved, RecordOf(Chair, {18, 20})), {replaced, RecordOf(Fence, {20, 18})}}) {
        record.id = id;
        changes.updated.Set(id, record);
    }
    const UserFieldObject added = RecordOf(Fence, {24, 24});
    changes.added.Set(added.id, added);
    // The test has put down no object with the id 777. A removal that finds nothing must not
    // disturb the rest of the reply.
    changes.removed = {removed, 777};
    Run({Apply(changes)});

    // A new tile moves the existing object. A new item needs another object, so the old chair is
    // gone and a fence stands under the same id.
    EXPECT_EQ(movedBefore, Shown(moved));
    EXPECT_EQ(Shown(moved)->MyCoord(), (TileCoord{18, 20}));
    EXPECT_FALSE(replacedBefore);
    EXPECT_TRUE(Shown(replaced)->IsSameResourceName(*Shown(added.id)->contextData));
    EXPECT_FALSE(Shown(removed));
    EXPECT_EQ(Shown(plant)->PutonParent(), Shown(table));
    // The tiles must follow as well: the two that were left are walkable again, and the one under
    // the added fence is not.
    for (const auto& [tile, isFree] : {std::pair(TileCoord{18, 18}, true), {{22, 18}, true}, {{24, 24}, false}})
        EXPECT_EQ(VtFieldTileMgr::Get()->IsWalkableTile(tile), isFree) << tile.ToString();
}

TEST_F(SettingField, AReplyDoesNotInterruptTheAvatar) {
    Start();
    VtSkelAnimControl& figure = *Avatar().SkelAnimControl();
    figure.SetAniState("search_down", ePlayType::Normal, true, true);
    // The reply is empty, but its task is still started. The test runs no frames before the check,
    // so the animation set above must survive the start of the task itself.
    VtTask::StartRoutine(Apply({}));
    EXPECT_EQ(figure.CurrentAniStateName(), "search_down");
}

TEST_F(SettingField, TheAvatarStepsOutOfWhatIsPlacedOnIt) {
    Start();
    // Puts the avatar on the very tile that the fence takes in the reply.
    Avatar().mCharObject->SetPositionByTileCoord({21, 21}, false);
    Changes changes;
    const UserFieldObject bought = RecordOf(Fence, {21, 21});
    changes.added.Set(bought.id, bought);
    Run({Apply(changes)});
    EXPECT_NE(AvatarTile(), (TileCoord{21, 21}));
    EXPECT_TRUE(VtFieldTileMgr::Get()->IsWalkableTile(AvatarTile()));
}

TEST_F(SettingField, AnUnsavedObjectTakesItsSavedRecordOrGoes) {
    Start();
    // Both fences are placed before the reply. The saved record has the item and the tile of the
    // first one, and nothing in the reply matches the second.
    const Ref<VtPlacementObject> bought = PlaceUnsaved(Fence, {21, 21}), dropped = PlaceUnsaved(Fence, {22, 21});
    Changes changes;
    const UserFieldObject saved = RecordOf(Fence, {21, 21});
    changes.added.Set(saved.id, saved);
    const VtTaskPtr task = Apply(changes);
    // This fence is placed after the reply was applied but before its task runs. The reply cannot
    // know about it, so the task must leave it standing, unlike the dropped one.
    const Ref<VtPlacementObject> next = PlaceUnsaved(Fence, {23, 21});
    Run({task});
    // The same object goes on under the id from the server. It is not replaced by a second fence
    // on the same tile.
    EXPECT_TRUE(bought && bought == Shown(saved.id));
    EXPECT_FALSE(dropped);
    EXPECT_TRUE(next);
}

TEST_F(SettingField, NoObjectIsLeftInTheSceneUnregistered) {
    Start();
    const size_t before = CountInScene();
    Changes first, second;
    const UserFieldObject record = RecordOf(Fence, {21, 21});
    first.added.Set(record.id, record);
    second.updated.Set(record.id, record);
    // Items in braces are evaluated from left to right, so the record is added and updated before
    // either task runs. The first task may already find the updated record, and the second must
    // not build another fence for it.
    Run({Apply(first), Apply(second)});
    // Adding an object that is already registered must not leave a second node, so the count grows
    // by one in total.
    Objects().AddFurniture(Shown(record.id)->contextData, false, true);
    EXPECT_EQ(CountInScene(), before + 1);

    // After an object's key has changed, the manager finds the object by the new key only.
    VtPlacementObject* object = Shown(record.id);
    object->contextData->SetFieldObject_UniqueKey(42);
    EXPECT_EQ(Shown(42), object);
    EXPECT_FALSE(Shown(record.id));

    Objects().ResetField();
    EXPECT_EQ(CountInScene(), 0u);
    EXPECT_FALSE(Shown(42));
}

TEST_F(SettingField, SpawningIsSpreadOverFramesOnlyBehindALoadingBar) {
    ClearHome();
    for (int32_t x = 16; x < 23; ++x) Put(Fence, {x, 20});
    Start();  // the field now has eight objects: the fences, and a parking sign that the game adds
    const auto countsByFrame = [this](VtProgress print) {
        // Empties the scene, so that the routine has to spawn the eight objects again on each
        // call.
        Objects().ResetField();
        const RoutineHandle run = Routines::Free().Start(VtTask_Base::Run(
            std::make_shared<VtTask_SettingField>(Home().CurrentField(), eVtSettingFieldOption::CharIsShow), print));
        // The first count is taken right after the start, before a frame has passed. Without a
        // progress callback it must already be 8. A set drops repeated counts, so frames in which
        // nothing spawns do not matter.
        std::set<size_t> counts{CountInScene()};
        Until([&] { return counts.insert(CountInScene()), !run.IsRunning(); });
        return counts;
    };
    EXPECT_THAT(countsByFrame(nullptr), testing::ElementsAre(8));
    // With a progress callback three objects appear at a time: 3, then 6, then the last two make
    // 8.
    EXPECT_THAT(countsByFrame(std::make_shared<VtProgressPrint>([](float, bool) {})), testing::ElementsAre(3, 6, 8));
}

TEST_F(SettingField, EachViewButtonSwitchesToTheNextMode) {
    Start();
    const VtPlacementObject& chair = *Objects().GetFurnituresByItemId(Chair).at(0);
    using Button = RoomViewModeButtonType;
    // A button bears the name of the mode that is on, and pressing it moves on: NORMAL to CARPET,
    // CARPET to FLAT, FLAT to NORMAL. The CARPET row must stay last, since it leaves the chair
    // hidden for the check after the loop.
    for (const auto& [button, mode, alpha, isDrawn] : {std::tuple(Button::NORMAL, ViewModeType::CARPET, 0.3f, true),
                                                       {Button::FLAT, ViewModeType::NORMAL, 1.0f, true},
                                                       {Button::CARPET, ViewModeType::FLAT, 1.0f, false}}) {
        Objects().SetViewMode(button);
        EXPECT_EQ(Objects().CurrentViewMode, mode);
        EXPECT_EQ(chair.GetSpriteVisibleColor(eVisibleColor::InGame).a, alpha);
        EXPECT_EQ(chair.IsSpriteActive(), isDrawn);
        EXPECT_EQ(Objects().IsWanderingLocked(), mode == ViewModeType::FLAT);
    }
    // The flat view has hidden the chair. Changing to another type of field must bring it back.
    Objects().SetCurFieldType(FieldType::Square);
    EXPECT_TRUE(chair.IsSpriteActive());
}

TEST_F(SettingField, ANewObjectContinuesTheRowOfItsKind) {
    ClearHome();
    Put(Chair, {20, 18});
    Start();
    int64_t time = 0;
    // With a tile, the fence is put there directly. Without one, the game is asked for a tile, and
    // the fence is moved to it. The rising time makes each fence the latest of its kind, which the
    // search continues from.
    const auto place = [&](std::optional<TileCoord> at = {}) {
        VtPlacementObject& fence = PlaceUnsaved(Fence, at.value_or(TileCoord{0, 0}));
        fence.contextData->PlacementClientTime = ++time;
        bool isNear = false;
        if (at) return std::pair(*at, isNear);
        const TileCoord tile = VtUtil::FindObjectPlacementTileCoord(Field(), fence, false, isNear);
        fence.contextData->SetBaseTileCoord(tile);
        fence.LoadData();
        // Marks the tile of the fence as taken, or the next search would offer it again.
        VtFieldTileMgr::Get()->CalculateStatusByFieldObject(true);
        return std::pair(tile, isNear);
    };
    place(TileCoord{17, 18});
    place(TileCoord{18, 18});
    // The fences at x = 17 and 18 form a row along x, so the next one goes to x = 19. After that,
    // the chair at {20, 18} blocks the row, and the search turns to the side.
    EXPECT_EQ(place(), std::pair(TileCoord{19, 18}, true));
    EXPECT_EQ(place(), std::pair(TileCoord{19, 17}, true)) << "the chair is in the way";

    // If the last fence is hemmed in on all sides, the next one goes to the nearest free place.
    for (const TileCoord beside : {TileCoord{18, 17}, {20, 17}, {19, 16}, {18, 16}}) PlaceUnsaved(Chair, beside);
    VtFieldTileMgr::Get()->CalculateStatusByFieldObject(true);
    EXPECT_EQ(place(), std::pair(TileCoord{20, 16}, false));

    // Starts as true, so that the last check proves that the search sets it to false when there is
    // no earlier bed to follow.
    bool isNear = true;
    VtPlacementObject& bed = PlaceUnsaved(Bed, {0, 0});
    EXPECT_TRUE(bed.CheckFieldObjectMove(VtUtil::FindObjectPlacementTileCoord(Field(), bed, true, isNear), false));
    EXPECT_FALSE(isNear);
}

TEST_F(SettingField, ANewObjectFollowsTheLastOntoItsTableWhileThatHasRoom) {
    ClearHome();
    const int64_t table = Put(Table, {18, 32});
    Put(Plant, {0, 0}, table);
    Start();
    int64_t time = VtTimeSystem::UtcNow().Ticks();
    // One plant is on the table already. Three more bring it to four, and the next one finds no
    // room and goes to a free place on the floor.
    for (const bool hasRoom : {true, true, true, false}) {
        VtPlacementObject& plant = PlaceUnsaved(Plant, {0, 0});
        plant.contextData->PlacementClientTime = ++time;
        bool isNear = false;
        plant.MoveTo(VtUtil::FindObjectPlacementTileCoord(Field(), plant, false, isNear));
        EXPECT_EQ(plant.PutonParent(), hasRoom ? Shown(table) : nullptr);
        EXPECT_TRUE(hasRoom || plant.CheckFieldObjectMove(plant.MyCoord(), false)) << plant.MyCoord().ToString();
        plant.GetSaveData();
    }
    EXPECT_EQ(Shown(table)->PutonChildren().size(), 4u);
}
