// Tests furnishing in the running game: moving objects, and saving or reverting the changes.
#include <random>

#include "core/scene/VtCamera.h"
#include "core/tasks/VtTask.h"
#include "engine/gfx/Screen.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchPlayer.h"
#include "engine/ui/UIWidget.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/EditCategoryStatus.h"
#include "game/edit/EditTest.h"
#include "game/edit/VtRequestEdit.h"
#include "game/edit/VtUIRoomEditHandler.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/guild/office/CDGuild.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/sound/CDMusicBox.h"
#include "game/startup/GameEnd.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/eVtUIMode.h"
#include "script/Targets.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/people/GuildHall.h"
#include "ui/render/VtUIOrderSetting.h"
#include "ui/window/VtUIMode.h"

namespace {

// Offers two ways to edit. Play and TouchPlayer work through the screen, while Lift, TakeOut,
// MoveHeld and PutDown call the game's own handlers, for tests that need an exact tile rather than
// a finger's path.
class FurnishingTest : public EditTest {
protected:
    static ObjectManager& Objects() { return *ObjectManager::instance; }
    static VtUIWindowRoomBottomEdit& Window() { return *VtUIMode::WindowRoomBottomEdit().Get(); }
    // Null while nothing is held, so tests check it before they use the object.
    static VtPlacementObject* Held() { return Objects().attachObject(); }
    // The record's object must be on the screen, because the result of the lookup is dereferenced
    // at once.
    static VtPlacementObject& Shown(const FieldObject& record) {
        return *Objects().GetFurnitureByClientKey(record->FieldObject_ClientKey);
    }
    // The window, the edit data and the object manager each have their own edit flag. An edit that
    // is only half open or half closed therefore counts as not editing.
    static bool IsEditing() {
        return VtUIMode::Current() == eVtUIMode::RoomEdit && Edit().IsEditMode() && Objects().isEditMode;
    }
    long CountSaves() { return CountAsked<FieldEditReq>(); }

    void BeginEdit() {
        Play("tap Room_Hud_Menu/Decorate");
        // A failed ASSERT leaves only the function it stands in. The calling test goes on, so
        // later failures may just be consequences of this one.
        ASSERT_TRUE(IsEditing());
    }
    void Save() { Play("tap Room_Hud_BottomEdit/Save"); }
    void Revert() { Play("tap Room_Hud_BottomEdit/Revert\ntap Room_EditMode_Revert/Ok"); }
    // Waits until the buttons around the held object have stopped moving, and then taps one of them.
    void Press(const std::string& button) { Play("wait 1\ntap Room_Menu_Focus_Edit/" + button); }
    void Frame() { game.Wait(2 * ScriptedGame::FrameSeconds); }

    void Lift(const FieldObject& record) {
        Shown(record).EditModeOn();
        Frame();
    }
    // Returns false if the bag has no such item or the window doesn't put it in hand. The flag for
    // placing the rest of the stack is cleared, so that confirming this object doesn't bring out
    // the next one.
    bool TakeOut(int32_t itemId) {
        const CDInventory::Stack stack = Bag().GetStackItem(itemId);
        const bool isHeld = stack && Window().OnEdit_InvenToFieldObjectStart(stack->Item_ClientKey);
        Window().IsSettingSameFieldObject = false;
        Frame();
        return isHeld;
    }
    // Moves the held object as a drag does.
    void MoveHeld(const glm::vec3& position) {
        Held()->GetNode().SetPosition(position);
        // The check for a table below comes after the move, so that it is made for the new
        // position. The frames that follow let the game react before a test reads
        // isItemOnImpossible.
        Held()->CheckPutOnParent();
        Frame();
    }
    void MoveHeld(TileCoord tile) {
        MoveHeld(VtFieldTileMgr::Get()->GetWorldPosByTileCoord(tile, eVtFieldZValue::Object));
    }
    // Aims at the first tile of the table's top, {0, 0}.
    void MoveHeldOnto(VtPlacementObject& table) { MoveHeld(table.GetPutonPosByTileCoord({0, 0})); }
    void PutDown() {
        // On a forbidden tile, Confirm is skipped and the cancel ends the move. After a Confirm,
        // the cancel still runs, so that nothing stays in hand in either case.
        if (!EditAreaCtrl::instance->isItemOnImpossible) VtUIRoomEditHandler::Confirm();
        VtUIRoomEditHandler::OnCancelByType();
    }
    // For tiles that are known to be free: a forbidden tile is a failure here, whereas PutDown on
    // its own would quietly cancel.
    void Place(int32_t itemId, TileCoord tile) {
        ASSERT_TRUE(TakeOut(itemId));
        MoveHeld(tile);
        ASSERT_FALSE(EditAreaCtrl::instance->isItemOnImpossible);
        PutDown();
    }
    void SellHeld() {
        // The key is read first, because the held object may be gone once the sale is under way.
        // It also decides the kind of sale: the manager's temporary object is sold as SELL_TEMP,
        // and any other as SELL_ROOM.
        const int64_t key = Held()->FieldObject_ClientKey();
        Window().Call_Room_Popup_Sell(key);
        Window().ShowContentsOfPopupSell(key == Objects().tempObjectClientKey ? SELL_TYPE::SELL_TEMP
                                                                              : SELL_TYPE::SELL_ROOM);
    }

    // Expects that the screen shows exactly the field's objects, each on its tile.
    static void ExpectShown(const CDField& field) {
        // Equal counts and a hit for each key together mean that nothing is missing and nothing is
        // left over. The loop alone would not notice an extra object on the screen.
        EXPECT_EQ(Objects().furnitures().size(), field.FieldObjectDic().size());
        for (const auto& [key, record] : field.FieldObjectDic()) {
            const VtPlacementObject* object = Objects().GetFurnitureByClientKey(key);
            ASSERT_TRUE(object) << record->Item_ID();
            // The object must refer to the record of the field that was passed. So tests pass
            // Field() during an edit and Home() after it.
            EXPECT_EQ(object->contextData, record);
            // Such an object must exist and have the right record, but its tile and flip are not
            // compared.
            if (object->ObjectKind == eVtFieldObjectKind::Produce_Dynamic) continue;
            EXPECT_EQ(object->MyCoord(), record->GetBaseTileCoord()) << record->Item_ID();
            EXPECT_EQ(object->IsFlip(), record->isFlip) << record->Item_ID();
        }
    }
};

// Plays random edits. All choices are drawn from one generator that is seeded with the test's
// parameter, so a failing seed can be run again.
class RandomEditTest : public FurnishingTest, public testing::WithParamInterface<unsigned> {
protected:
    // Gives 0 to count - 1. The count must not be 0, because the remainder would be undefined, so
    // callers of OneOf check for empty lists first.
    int Below(size_t count) { return int(chance() % count); }
    template <class Items>
    auto OneOf(const Items& items) {
        return items[Below(std::size(items))];
    }

    void MoveHeldAnywhere() {
        // Flips one time in three, but never flips wall furniture.
        if (Below(3) == 0 && Held()->ObjectKind != eVtFieldObjectKind::Furniture_Wall) Objects().FlipAttatchObject();
        const auto tables = Field().ObjectsOfItem(item::Table);
        // What can stand on a table goes onto one in two of three cases, if the field has a table.
        // Otherwise the target is a tile with x from 16 to 27 and y from 16 to 39, which may well
        // be forbidden. PutDown copes with that.
        if (!tables.empty() && Held()->PutonAreaKind == eVtPutonAreaKind::Child && Below(3) > 0)
            MoveHeldOnto(Shown(OneOf(tables)));
        else
            MoveHeld(TileCoord{16 + Below(12), 16 + Below(24)});
    }
    void LetGoSomehow() {
        // Of eight ways, 0 sells, 1 and 2 put the object into the bag, 3 cancels, and 4 to 7 put
        // it down. What can't be sold falls through to the bag, and what can't be kept falls
        // through to PutDown.
        const int way = Below(8);
        if (way == 0 && Held()->isSell()) return SellHeld();
        if (way <= 2 && Held()->isKeep()) return void(Objects().ItemKeep());
        way == 3 ? VtUIRoomEditHandler::OnCancelByType() : PutDown();
    }
    void DoAnything() {
        using namespace item;
        // An item that is listed twice is drawn twice as often. Tables and teapots are each 2 of
        // 10, so that objects often stand on others.
        constexpr int32_t things[] = {Table, Table, Teapot, Teapot, Chair, Plant, Fence, Plot, Dish, Bed};
        constexpr int32_t skins[] = {CheckedFloor, StripedWall};
        // Steps 0 to 5 lift an object, 6 to 8 take one out of the bag, 9 sells from the bag, 10
        // puts a skin on, and 11 takes one off.
        const int step = Below(12);
        if (step < 6) {
            const auto objects = Field().ObjectsOfItem(OneOf(things));
            if (!objects.empty()) Lift(OneOf(objects));
        } else if (step < 9) {
            TakeOut(OneOf(things));
        } else if (step == 9) {
            // Sells 1 to 3 pieces, but no more than the stack has: with a stack of 2, Below(2)
            // gives 0 or 1, so 1 or 2 are sold. One time in six the item is a skin.
            if (const auto stack = Bag().GetStackItem(Below(6) == 0 ? OneOf(skins) : OneOf(things)))
                Window().OnEdit_InvenSell(stack->Item_ClientKey, 1 + Below(std::min(3, stack->Item_Count())));
        } else if (step == 10) {
            PutSkinOn(OneOf(skins));
        } else {
            TakeSkinOff(Below(2) == 0 ? Type_ItemPlaceSkinType::FLOORSKIN : Type_ItemPlaceSkinType::CEILINGSKIN,
                        Below(3) == 0);
        }
        // Nothing is in hand after a sale from the bag or a change of skin, nor when the drawn
        // item wasn't there.
        if (!Held()) return;
        MoveHeldAnywhere();
        LetGoSomehow();
        // However the object was let go, the hand must be empty, because the next step may lift
        // something else.
        ASSERT_FALSE(Held());
    }
    void DoSomeThings() {
        // The number of steps, 5 to 29, is drawn once, before the loop.
        for (int steps = 5 + Below(25); steps > 0; --steps) DoAnything();
        // The steps call handlers directly, so the permission to revert and the decoration points
        // are brought up to date by hand. The test taps Revert and compares the points afterwards.
        Edit().SetIsCanRevert(true);
        Edit().EditMode_CalculateDecoPoint();
        Settle();
        ExpectShown(Field());
    }
    // Saves the edit. If the game asks about misplaced objects, presses OK.
    void SaveAnyway() {
        Save();
        // The script's expectation is tried only if a box is open. Another box, such as the
        // server's error, is left for the caller to close.
        if (ScriptedGame::GetTopBox() && script.Play("expect Room_Edit_Pos_Failed_Deco", "misplaced"))
            Play("tap Room_Edit_Pos_Failed_Deco/Ok");
    }

    std::mt19937 chance{GetParam()};
};

// Each round has three parts: an edit that is reverted, an edit whose save is refused, and a
// second save of that same edit, which is accepted.
TEST_P(RandomEditTest, OnlyAnAcceptedSaveChangesTheHomeWhichThenMatchesTheCopies) {
    // Random steps sell and place items, so the bag is stocked beforehand with what they use.
    for (const int32_t itemId : {item::Table, item::Teapot, item::Plant, item::CheckedFloor, item::StripedWall})
        PutInBag(itemId, 6);
    for (int round = 0; round < 3; ++round) {
        SCOPED_TRACE(round);
        BeginEdit();
        // Both are taken before the first change: the server's state is the measure for the real
        // home, and the working copy is the measure for the revert.
        const State before = ServerState(), copied = WorkingState();
        const int32_t points = Me().GetCalculateDecoPoint();
        DoSomeThings();
        Revert();
        EXPECT_SAME(WorkingState(), copied);
        EXPECT_SAME(RealState(), before);
        ExpectShown(Field());

        DoSomeThings();
        // What the save must produce is recorded before the request, because the working copy is
        // the source for it.
        const State wanted = WorkingState();
        const int32_t wantedPoints = Edit().EditProfile->DecoPoint();
        Play("fail INVALID_FIELD_OBJECT");
        SaveAnyway();
        Play("tap QvGameServer_Error/One");
        ASSERT_TRUE(IsEditing());
        // A refusal must leave the edit as it was, so that the player can save again, and must not
        // reach the real home, the server or the points.
        EXPECT_SAME(WorkingState(), wanted);
        EXPECT_SAME(RealState(), before);
        EXPECT_SAME(ServerState(), before);
        EXPECT_EQ(Me().GetCalculateDecoPoint(), points);

        // The same edit is saved again without further changes. The order to fail applied to the
        // request before.
        SaveAnyway();
        ASSERT_EQ(VtUIMode::Current(), eVtUIMode::Room) << ScriptPlayer::Look();
        EXPECT_SAME(ServerState(), wanted);
        EXPECT_SAME(RealState(), wanted);
        EXPECT_EQ(Me().Profile->DecoPoint(), wantedPoints);
        ExpectShown(Home());
    }
    const State saved = RealState();
    // After the restart, the home is built anew from the server's data, so this also finds changes
    // that were made in the client alone.
    Play("restart");
    EXPECT_SAME(RealState(), saved);
}
// The end of Range is not included, so the seeds are 1 to 6.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomEditTest, testing::Range(1u, 7u));

TEST_F(FurnishingTest, DecorationPointsAreDrawnOverTheListsItemsEvenIfNoneHasACount) {
    BeginEdit();
    const auto slots = Window().GetNode().GetAllBelow<VtUILayoutInventorySlot>();
    // With the counts hidden, the points' label has to get its place above the item without their
    // help. The wait that follows gives the panels time to redraw.
    for (VtUILayoutInventorySlot* slot : slots) slot->GetNode().FindDeep("Count")->SetActive(false);
    Play("wait 0.2");
    int seen = 0;
    for (VtUILayoutInventorySlot* slot : slots) {
        const PanelDraw* points = slot->GetNode().FindDeep("Deco")->Get<UIWidget>()->GetDraw();
        // A label without a draw isn't visible and can't be compared. The count of those seen
        // keeps the test from passing without having compared anything.
        if (!points) continue;
        ++seen;
        EXPECT_LT(slot->GetNode().FindDeep("Live")->Get<VtUISortingOrderSetting>()->Current_SortingOrder(),
                  points->GetOrder());
    }
    EXPECT_GT(seen, 0);
}

TEST_F(FurnishingTest, AnEditWithoutChangesEndsWithoutARequest) {
    BeginEdit();
    // Lifting an object and confirming it on the same tile must not count as a change.
    Lift(First(item::Fence));
    Press("Confirm");
    Save();
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    EXPECT_FALSE(Edit().IsEditMode() || Objects().isEditMode);
    EXPECT_EQ(CountSaves(), 0);
    ExpectShown(Home());
}

TEST_F(FurnishingTest, PlacingGoesOnUntilTheStackIsUsedUp) {
    PutInBag(item::Fence, 3);
    BeginEdit();
    const size_t fences = Field().ObjectsOfItem(item::Fence).size();
    // TakeOut isn't used here, because it clears the flag that makes each Confirm bring out the
    // next fence.
    Window().OnEdit_InvenToFieldObjectStart(Bag().GetStackItem(item::Fence)->Item_ClientKey);
    // The third Confirm uses up the stack, so there is no fourth fence to hold. All three are then
    // saved with one request.
    for (int i = 0; i < 3; ++i) Press("Confirm");
    EXPECT_FALSE(Held() || Window().IsSettingSameFieldObject);
    EXPECT_EQ(Field().ObjectsOfItem(item::Fence).size(), fences + 3);
    Save();
    EXPECT_EQ(CountSaves(), 1);
    EXPECT_EQ(Me().Inventory->GetItemCount(item::Fence), 0);
}

TEST_F(FurnishingTest, FencesThatWerePutAwayCanBePlacedInALineAgain) {
    // Clears the home of everything but the parking sign, so that nothing stands in the way of the
    // line.
    std::erase_if(Player().fields->velmoraFieldObjects,
                  [](const UserFieldObject& object) { return object.itemId != item::ParkingSign; });
    for (int times = 0; times < 2; ++times) {
        BeginEdit();
        // In the second round, this puts away the five fences that the first round saved. The loop
        // ends because each call takes one fence off the field.
        while (!Field().ObjectsOfItem(item::Fence).empty())
            Window().OnEdit_FieldObjectToInven(First(item::Fence)->FieldObject_ClientKey, false);
        ASSERT_TRUE(Window().OnEdit_InvenToFieldObjectStart(Bag().GetStackItem(item::Fence)->Item_ClientKey));
        for (int fences = 0; fences < 5; ++fences) Press("Confirm");
        // The fifth Confirm has already brought out another fence, which must go back before the
        // fences are counted.
        Press("Cancel");
        std::vector<int32_t> columns;
        for (const FieldObject& fence : Field().ObjectsOfItem(item::Fence)) columns.push_back(fence->baseTileCoord_X);
        // Equal x for all five means that they form a straight line. If there were none, at(0)
        // would throw before the matcher could report the size.
        EXPECT_THAT(columns, testing::AllOf(testing::SizeIs(5), testing::Each(columns.at(0))));
        Save();
    }
}

// An object that is dragged near an edge scrolls the field, but not while it is still coming out of the list.
TEST_F(FurnishingTest, TheFieldStaysWhileSomethingIsDraggedUpFromTheList) {
    BeginEdit();
    const auto view = [] { return glm::vec2(CameraCtrl::instance->GetNode().GetPosition()); };
    const glm::vec2 before = view();
    constexpr glm::vec2 slot(206, 98), aboveTheList(206, 245);
    // The finger rests for a second just above the list, where an edge would make the field
    // scroll, and then carries the object to the middle.
    TouchPlayer().Press(slot).MoveTo(aboveTheList, 10).Wait(1).MoveTo({360, 640}, 10).Release().Wait(1);
    ASSERT_TRUE(Held());
    EXPECT_LT(glm::distance(view(), before), 0.01f);
    // The counter-check: the same object does scroll the field when it is dragged from the middle
    // to the right edge.
    Play("drag at:360,640 at:690,640");
    EXPECT_GT(glm::distance(view(), before), 1);
}

TEST_F(FurnishingTest, AnObjectDraggedUpFromTheListIsUnderTheFinger) {
    constexpr float halfATile = 30;
    BeginEdit();
    // Compares the object's centre on the screen with the finger, and then cancels, so that the
    // next drag starts with an empty hand.
    const auto expectAt = [&](glm::vec2 finger) {
        ASSERT_TRUE(Held());
        const glm::vec2 place(VtCamera::FieldCamera->WorldToScreen(Held()->GetColliderCenter()));
        EXPECT_LT(glm::distance(place, finger), halfATile) << place.x << " " << place.y;
        Press("Cancel");
    };
    // The second round begins by scrolling to the field's lower end, where the list covers no tiles.
    for (const char* look : {"", "drag at:360,700 at:360,200\n"}) {
        Play(look + std::string("drag Room_Hud_BottomEdit/EditSlot[1] at:360,640"));
        expectAt({360, 640});
        // The result is the same wherever the finger leaves the list.
        for (const float x : {150, 170, 190}) {
            TouchPlayer().Press({206, 98}).MoveTo({x, 220}, 10).MoveTo({x, 300}, 10).MoveTo({360, 640}, 10).Release();
            expectAt({360, 640});
        }
    }
    TouchPlayer().Press({206, 98}).MoveTo({206, 150}).MoveTo({206, 500}).Release();  // a quick drag
    expectAt({206, 500});
}

TEST_F(FurnishingTest, WhatAFingerDragsNearAnEdgeStaysUnderIt) {
    constexpr float aTile = 80;
    constexpr glm::vec2 middle(360, 640), edge(690, 640), trees(110, 370);
    BeginEdit();
    Play("drag Room_Hud_BottomEdit/EditSlot[1] at:360,640");
    ASSERT_TRUE(Held());
    const auto onScreen = [](const glm::vec3& place) { return glm::vec2(VtCamera::FieldCamera->WorldToScreen(place)); };
    // A fixed point in the world, where the object starts. When the field scrolls, the point moves
    // across the screen while the object stays with the finger, so the two can be told apart.
    const glm::vec3 mark = Held()->GetColliderCenter();
    TouchPlayer finger;
    finger.Press(middle).MoveTo(edge, 10).Wait(1);
    EXPECT_LT(onScreen(mark).x, middle.x - aTile) << "the field scrolls";
    EXPECT_LT(glm::distance(onScreen(Held()->GetColliderCenter()), edge), aTile);
    // Waits until scrolling has ended, because the next measurement starts from the mark's place
    // on the screen.
    finger.Release().Wait(3);

    const float before = onScreen(mark).x;
    finger.Press(trees).MoveTo({690, 370}, 10).Wait(1);
    // The finger moves 690 - 110 = 580 pixels to the right, and the mark must follow by as much,
    // give or take a tile. Scrolling at the edge on top of that would break this.
    EXPECT_NEAR(onScreen(mark).x - before, 690 - trees.x, aTile)
        << "a field that is dragged stays under the finger, too";
}

TEST_F(FurnishingTest, AnObjectDroppedWhereTheListRisesComesOutFromBehindIt) {
    constexpr float listTop = 306;
    BeginEdit();
    Play("drag Room_Hud_BottomEdit/EditSlot[1] at:360,640");
    ASSERT_TRUE(Held());
    const auto height = [] { return VtCamera::FieldCamera->WorldToScreen(Held()->GetColliderCenter()).y; };
    TouchPlayer finger;
    // Goes 20 pixels below the list's top edge. Screen heights count from the bottom, so a smaller
    // y is lower.
    finger.Press({360, 640}).MoveTo({360, listTop - 20}, 10).Wait(0.5f);
    EXPECT_LT(height(), listTop) << "the list is out of the way";
    finger.Release().Wait(2);
    // After the release, the view must bring the object to more than 100 pixels above the list,
    // and must then come to rest.
    EXPECT_GT(height(), listTop + 100);
    EXPECT_FALSE(CameraCtrl::instance->IsMoving());

    Play("drag Room_Menu_Focus_Edit/Ring at:360,900");
    Play("wait 2");
    EXPECT_GT(height(), listTop + 100) << "the list lifts the buttons, and the object must come along";
}

TEST_F(FurnishingTest, OnAWideScreenTheButtonsStayAroundWhatIsBesideTheList) {
    // The screen's size is static and would outlast the test, so it is put back at the end.
    const glm::ivec2 usual = Screen::Size();
    Screen::SetSize({1920, 1200});
    Play("scroll tile:21,21");
    BeginEdit();
    for (const glm::vec2 place : {glm::vec2(450, 300), glm::vec2(1500, 300)}) {  // left and right of the list
        Play("drag Room_Hud_BottomEdit/EditSlot[1] at:960,600");
        TouchPlayer().Press({960, 600}).MoveTo(place, 10).Release().Wait(1);
        // The Keep button stands for the whole ring. It must be within 60 pixels of the object's
        // height, although the list is beside the object.
        EXPECT_NEAR(Targets::Reach("Room_Menu_Focus_Edit/Keep").point.y, place.y, 60);
        Press("Cancel");
    }
    Screen::SetSize(usual);
}

TEST_F(FurnishingTest, TheFingerThatLiftsSomethingByALongPressGoesOnAndMovesIt) {
    constexpr float aTile = 80;
    constexpr glm::vec2 way(60, -200);
    Start();
    // The key is kept instead of the record, because the table has to be found again on the screen
    // after the edit has begun.
    const int64_t table = Home().ObjectsOfItem(item::Table).front()->FieldObject_ClientKey;
    const auto place = [&] {
        const VtPlacementObject& object = *Objects().GetFurnitureByClientKey(table);
        return glm::vec2(VtCamera::FieldCamera->WorldToScreen(object.GetColliderCenter()));
    };
    for (const float pause : {0.0f, 1.5f}) {  // 0: the finger moves while the edit mode is still opening
        const glm::vec2 point = Targets::Reach("item:" + std::to_string(item::Table)).point, start = place();
        TouchPlayer finger;
        // The press of 1.2 seconds opens the edit mode and lifts the table, and the same touch
        // then goes on as a drag.
        finger.Press(point).Wait(1.2f + pause).MoveBy(way, 10).Wait(1.5f);
        ASSERT_TRUE(IsEditing() && Held());
        EXPECT_LT(glm::distance(place(), start + way), aTile) << pause;
        finger.Release().Wait(1);
        EXPECT_TRUE(Held());
        // Cancel puts the table back, and the save closes the edit, so that the second round also
        // begins outside the edit mode.
        Press("Cancel");
        Save();
    }
}

TEST_F(FurnishingTest, WhatALongPressTakesOffATableStandsThereAgainAfterAnUndo) {
    PutInBag(item::Teapot, 1);
    BeginEdit();
    ASSERT_TRUE(TakeOut(item::Teapot));
    MoveHeldOnto(Shown(First(item::Table)));
    PutDown();
    Save();
    ASSERT_FALSE(IsEditing());
    // Taken after the first save, so it has the teapot on the table. The revert below must restore
    // that parent, not just a tile.
    const State before = RealState();

    TouchPlayer finger;
    finger.Press(Targets::Reach("item:" + std::to_string(item::Teapot)).point).Wait(1.2f).MoveBy({60, -200}, 10);
    finger.Release().Wait(2);
    ASSERT_TRUE(IsEditing() && Held());
    MoveHeld(TileCoord{21, 20});
    Press("Confirm");
    Revert();
    EXPECT_SAME(WorkingState(), before);
    Save();
    EXPECT_SAME(RealState(), before);
    ExpectShown(Home());
    // This is the save from the preparation. After the revert there is nothing left to send.
    EXPECT_EQ(CountSaves(), 1);
}

TEST_F(FurnishingTest, WhatIsMovedWhileAnotherRequestIsUnderWayIsSaved) {
    Start();
    const State before = RealState();
    Play("line 4");
    // This request is still unanswered while the edit opens and the fence is moved.
    VtTask::Request(VtRequest::GetGuestBook_UnreadCount());
    Play("hurry tap Room_Hud_Menu/Decorate\nwait 1");
    Lift(First(item::Fence));
    MoveHeld(TileCoord{21, 20});
    PutDown();
    // The move has reached the working copy alone. What is recorded as moved must still arrive at
    // the server after the other request has ended.
    EXPECT_SAME(RealState(), before);
    const State moved = WorkingState();
    Play("line good\nwait 4");
    Save();
    EXPECT_EQ(CountSaves(), 1);
    EXPECT_SAME(ServerState(), moved);
}

TEST_F(FurnishingTest, AnItemFromTheBagIsInHandWhenTheEditBegins) {
    Start();
    Objects().SetEditMode(Me().Inventory->GetStackItem(item::Chair), nullptr, true, true);
    Settle();
    ASSERT_TRUE(IsEditing() && Held());
    // The chair in hand has left the edit's bag but not the real one, so the counts differ by one
    // until the cancel returns it.
    EXPECT_EQ(Bag().GetItemCount(item::Chair), Me().Inventory->GetItemCount(item::Chair) - 1);
    Press("Cancel");
    EXPECT_SAME(WorkingState(), RealState());
}

TEST_F(FurnishingTest, WhatStoodOnATableStaysWhenTheTableIsPutAway) {
    PutInBag(item::Teapot, 1);
    BeginEdit();
    ASSERT_TRUE(TakeOut(item::Teapot));
    const FieldObject teapot = Held()->contextData, table = First(item::Table);
    MoveHeldOnto(Shown(table));
    PutDown();
    ASSERT_EQ(teapot->Parent_ClientKey, table->FieldObject_ClientKey);
    // A child's tile is relative to its parent, so its tile on the field is the sum: 21,20 and 0,0
    // give 21,20. It is computed before the table goes, because the teapot's own tile is rewritten
    // then.
    const TileCoord expected{table->baseTileCoord_X + teapot->baseTileCoord_X,
                             table->baseTileCoord_Y + teapot->baseTileCoord_Y};
    Lift(table);
    Press("Keep");
    // The teapot has no parent any more and stands on the field itself, at a valid place.
    EXPECT_EQ(teapot->Parent_ClientKey, 0);
    EXPECT_EQ(teapot->GetBaseTileCoord(), expected);
    EXPECT_FALSE(teapot->IsWrongPosition());
    ExpectShown(Field());
}

TEST_F(FurnishingTest, AnObjectThatIsBackInItsPlaceNeedsNoSave) {
    BeginEdit();
    const TileCoord tile = First(item::Bed)->GetBaseTileCoord();
    Lift(First(item::Bed));
    Press("Keep");
    // The bed comes out of the bag as a new placement, yet the layout is the same as before. The
    // save must go by the result, not by the steps.
    Place(item::Bed, tile);
    Save();
    EXPECT_FALSE(IsEditing());
    EXPECT_EQ(CountSaves(), 0);
}

TEST_F(FurnishingTest, PicturesHangSideBySide) {
    constexpr int32_t CurtainedWindow = 4721;
    PutInBag(CurtainedWindow, 4);
    BeginEdit();
    ASSERT_TRUE(Window().OnEdit_InvenToFieldObjectStart(Bag().GetStackItem(CurtainedWindow)->Item_ClientKey));
    for (int i = 0; i < 4; ++i) {
        // The window isn't moved by the test. Each Confirm brings out the next one, which must
        // find a free place beside the others by itself.
        Frame();
        ASSERT_TRUE(Held()) << i;
        EXPECT_FALSE(EditAreaCtrl::instance->isItemOnImpossible) << i;
        VtUIRoomEditHandler::Confirm();
    }
}

TEST_F(FurnishingTest, TheParkingPlaceIsForCars) {
    constexpr int32_t Car = 4302;
    PutInBag(Car, 1);
    BeginEdit();
    ASSERT_TRUE(TakeOut(item::Fence));
    MoveHeld(TileCoord{45, 21});
    // The tile belongs to the parking place, so a fence is refused there.
    EXPECT_TRUE(EditAreaCtrl::instance->isItemOnImpossible);
    VtUIRoomEditHandler::OnCancelByType();
    const auto cars =
        Bag().GetInventoryItemsBySearchType(CDEditMode::eKind::FieldEdit, EditSearchType::TOTAL, EditSelectType::ALL);
    // The car is in the bag, but the list for editing the home must not offer it.
    EXPECT_EQ(std::ranges::count(cars, Car, [](const auto& stack) { return stack->Item_ID; }), 0);
}

TEST_F(FurnishingTest, ALiftedObjectIsDrawnOverTheOthersAndSortedInAgain) {
    BeginEdit();
    const auto inOrder = [] {
        std::vector<VtPlacementObject*> all = Objects().furnitures();
        // Sorted by layer and then by order within the layer, this is the sequence in which the
        // objects are drawn.
        std::ranges::sort(all, {}, [](const VtPlacementObject* object) {
            return std::pair(object->MyLastSortingLayerName, object->MyStartSortingOrder);
        });
        return all;
    };
    // The depths are computed once before the comparison, so that both lists come from sorted
    // objects.
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field, {}, true);
    const auto before = inOrder();
    Lift(First(item::Table));
    EXPECT_EQ(Held()->MyLastSortingLayerName, "FieldOver");
    // The table must have something on it, because what stands on a lifted object has to rise with
    // it.
    ASSERT_FALSE(Held()->PutonChildren().empty());
    EXPECT_EQ(Held()->PutonChildren().front()->MyLastSortingLayerName, "FieldOver");
    PutDown();
    EXPECT_EQ(inOrder(), before);
}

TEST_F(FurnishingTest, AFarmIsInTheWayOfFurnitureAndTheOtherWayRound) {
    BeginEdit();
    // The first element names std::pair, so that the braces of the second can be converted to the
    // same type. Each item is held once over the other.
    for (const auto [held, standing] : {std::pair(item::Plot, item::Fence), {item::Fence, item::Plot}}) {
        ASSERT_TRUE(TakeOut(held));
        MoveHeld(First(standing)->GetBaseTileCoord());
        EXPECT_TRUE(EditAreaCtrl::instance->isItemOnImpossible) << held;
        VtUIRoomEditHandler::OnCancelByType();
    }
}

// A tree with ripe fruit can't be sold. This tree ripens while the player is selling it.
TEST_F(FurnishingTest, WhatRipensDuringTheEditStaysOnTheField) {
    Play("tap Room_Hud_Menu/Decorate\ntap item:2101");
    // Before the fruit is ripe, nothing may cover the Keep button.
    EXPECT_THAT(Targets::Reach("Room_Menu_Focus_Edit/Keep").obstacle, testing::IsEmpty());
    // The time is skipped between the question and the final Sell, so the sale has to check the
    // tree again at the last moment.
    Play(
        "tap Room_Menu_Focus_Edit/Sell\ntap Farming_Edit_Sell_Ask/Ok\nskip 7300\n"
        "tap invenroty_popup_sell/Sell\ntap MessageBox/One");
    ASSERT_EQ(Field().ObjectsOfItem(2101).size(), 1u);
    EXPECT_FALSE(First(2101)->IsKeep() || First(2101)->IsSell());
}

TEST_F(FurnishingTest, ATapBesideARestingFingerPutsNothingAway) {
    BeginEdit();
    Lift(First(item::Bed));
    Play("wait 1");
    TouchPlayer thumb(0), finger(1);
    // The thumb rests as touch 0, away from the button, while touch 1 taps Keep. The tap must have
    // no effect until the thumb is lifted.
    thumb.Press(glm::vec2(Screen::Size()) * glm::vec2(0.1f, 0.3f));
    finger.Tap(Targets::Reach("Room_Menu_Focus_Edit/Keep").point);
    EXPECT_TRUE(Held());
    thumb.Release();
    Press("Keep");
    EXPECT_FALSE(Held());
}

TEST_F(FurnishingTest, AFullBagKeepsTheObjectOnTheField) {
    BeginEdit();
    // Fills all free slots with stacks of 99: three free slots take 297 fences. The bed then finds
    // no room.
    Bag().AddStackItem(item::Fence, 99 * Bag().RemainInventorySlotCount);
    const State before = WorkingState();
    Lift(First(item::Bed));
    MoveHeld(TileCoord{20, 20});
    Press("Keep");
    EXPECT_FALSE(Held());
    // The state was taken before the bed was lifted, so it must be back on its old tile, not on
    // 20,20.
    EXPECT_SAME(WorkingState(), before);
    ExpectShown(Field());

    // One more bed is too much for the full bag, so the save is refused with a box and the edit
    // stays open.
    Bag().AddStackItem(item::Bed, 1);
    Window().UseCollectAll = true;
    Play("tap Room_Hud_BottomEdit/Save\ntap EditeMode_SelecetAll_Fail/One");
    EXPECT_TRUE(IsEditing());
}

TEST_F(FurnishingTest, ClosingTheGameIsHeldUpOnceByAnEditThatCannotBeSaved) {
    // Places a chair, so that there is something to save, and then adds one stack more than the
    // bag has room for.
    const auto overfillBag = [&] {
        BeginEdit();
        Place(item::Chair, {20, 20});
        Bag().AddStackItem(item::Fence, 99 * (Bag().RemainInventorySlotCount + 1));
        Window().UseCollectAll = true;
    };
    overfillBag();
    ASSERT_TRUE(TakeOut(item::Chair));
    // Closes the game at the worst moment: a chair is in hand, the rest of the stack is to follow,
    // and the sale window is open. The box must end all three.
    Window().IsSettingSameFieldObject = true;
    Press("Sell");
    Play("close\ntap EditeMode_SelecetAll_Fail/One\nexpect !invenroty_popup_sell");
    EXPECT_TRUE(IsEditing());
    EXPECT_FALSE(Held() || Window().IsSettingSameFieldObject);
    // The player has seen the box once, so the second attempt goes through.
    Play("close");
    EXPECT_TRUE(Engine::IsQuitting());

    Play("restart");
    overfillBag();
    GameEnd::Request(false);
    EXPECT_TRUE(Engine::IsQuitting()) << "nobody would see the box";

    Play("restart");
    BeginEdit();
    Play("drag Room_Hud_BottomEdit/EditSlot[1] at:360,640");
    // An object in hand makes the edit revertible, but that alone must not hold up the closing.
    ASSERT_TRUE(Held() && Edit().IsCanRevert());
    Play("close");
    EXPECT_TRUE(Engine::IsQuitting()) << "nothing has been placed";
}

TEST_F(FurnishingTest, ABagThatWasTooFullBeforeMayStaySo) {
    // At 99 to a stack, these are 1000 stacks. The bag was over its limit before the edit, and
    // placing a chair doesn't make that worse, so the save is allowed.
    PutInBag(item::Fence, 99'000);
    BeginEdit();
    Place(item::Chair, {20, 20});
    Window().UseCollectAll = true;
    Save();
    EXPECT_FALSE(IsEditing());
    EXPECT_EQ(CountSaves(), 1);
}

TEST_F(FurnishingTest, MisplacedObjectsAreAskedAbout) {
    List<UserFieldObject>& objects = Player().fields->velmoraFieldObjects;
    objects.push_back(*std::ranges::find(objects, item::Fence, &UserFieldObject::itemId));
    // The copy gets an id of its own: ++ binds first and then the million is added, so 7 becomes
    // 1000008. The copy shares its tile with the original, so both are misplaced, and the box
    // shows 2.
    const int64_t secondId = ++objects.back().id += 1'000'000;
    BeginEdit();
    Place(item::Chair, {20, 20});
    Play(R"(tap Room_Hud_BottomEdit/Save
            expect Room_Edit_Pos_Failed_Deco 2
            tap Room_Edit_Pos_Failed_Deco/Cancel)");
    // Cancel returns to the edit with one of the two in hand, and nothing has been sent.
    ASSERT_TRUE(Held());
    EXPECT_EQ(Held()->FieldObject_UniqueKey(), secondId);
    EXPECT_EQ(CountSaves(), 0);
}

TEST_F(FurnishingTest, TooFewPointsKeepTheEditOpen) {
    BeginEdit();
    Place(item::Plot, {20, 20});
    // Set after the plot has been placed, because placing may compute the points again.
    Edit().EditProfile->SetDecoPoint(-1);
    Save();
    Play("back");
    EXPECT_TRUE(IsEditing());
    EXPECT_EQ(CountSaves(), 0);
}

TEST_F(FurnishingTest, ASaveThatIsCutOffDoesNotBlockTheNext) {
    BeginEdit();
    Place(item::Chair, {20, 20});
    Play("fail INVALID_SESSION_USER_ID");
    Window().OnEdit_Complete();
    EXPECT_TRUE(LayoutSave::IsDoing_OnEditComplete());
    // The first save is still under way, so this call must not send a second request. The count
    // below proves it.
    Window().OnEdit_Complete();
    Until([] { return ScriptedGame::GetTopBox(); });
    EXPECT_EQ(CountSaves(), 1);
    Play("back");
    // The mark of a running save must be cleared after the error, or it would hold back later
    // saves.
    Until([] { return !LayoutSave::IsDoing_OnEditComplete(); });
}

TEST_F(FurnishingTest, WithoutAConnectionTheLayoutWaitsToBeSaved) {
    BeginEdit();
    Place(item::Chair, {20, 20});
    const State wanted = WorkingState();
    Play("fail NIMBO_SERVERCONNECTIONFAILED");
    Save();
    Play("tap MessageBox/One");
    ASSERT_TRUE(IsEditing());
    // The first attempt failed for lack of a connection, and the edit kept its changes, so a plain
    // second save is enough.
    Save();
    EXPECT_FALSE(IsEditing());
    EXPECT_SAME(ServerState(), wanted);
}

// After a timeout, the game doesn't know whether the server has saved the layout, so it sends the layout again. The
// second request finds no connection, so the game sends a third one.
TEST_F(FurnishingTest, AResendWithoutAConnectionIsTriedOnceMore) {
    AllowError("");
    BeginEdit();
    Place(item::Chair, {20, 20});
    const State wanted = WorkingState();
    // One failure is queued for each of the first two requests, in this order. The third is
    // answered normally.
    for (const Ref_CmdResult code : {Ref_CmdResult::SERVER_TIMEOUT, Ref_CmdResult::NIMBO_SERVERCONNECTIONFAILED})
        Server().Spoil<FieldEditReq>({.refuse = code});
    Save();
    Play("until Room_Hud_Menu");
    EXPECT_FALSE(IsEditing());
    EXPECT_SAME(ServerState(), wanted);
    EXPECT_SAME(RealState(), wanted);
}

TEST_F(FurnishingTest, TheMusicEndsOnlyWithAnAcceptedSave) {
    // Must come before putAway, because its first step starts the game.
    const int64_t boxId = SwitchMusicBoxOn();
    // Puts the box away and confirms the question about the music. The music is then off just for
    // the edit, which either a cancel or a save has to settle.
    const auto putAway = [this] {
        BeginEdit();
        Lift(First(item::MusicBox));
        Press("Keep");
        Play("tap EditeMode_MusicBox_ASK/Ok");
        EXPECT_TRUE(CDMusicBox::Get()->IsMyBGMOffByEditmode());
    };
    putAway();
    Play("fail INVALID_FIELD_OBJECT");
    Save();
    Play("tap QvGameServer_Error/One");
    // Leaving the edit after the refusal brings the music back, and the server still has the box's
    // id.
    VtUIRoomEditHandler::EditModeCancel();
    Settle();
    EXPECT_FALSE(CDMusicBox::Get()->IsMyBGMOffByEditmode());
    EXPECT_EQ(Player().info->gameData->bgmObjectId, boxId);
    ExpectShown(Home());

    putAway();
    // The box goes back onto the field within the same edit, so the save must treat it as moved
    // and keep the id that the music hangs on.
    ASSERT_TRUE(TakeOut(item::MusicBox));
    Press("Confirm");
    Save();
    EXPECT_TRUE(IsMusicBoxHeard()) << "it has only moved";
    EXPECT_EQ(Player().info->gameData->bgmObjectId, boxId);

    putAway();
    Save();
    // This time the box stays in the bag, so the accepted save ends the music for good.
    EXPECT_EQ(Me().Profile->MusicObjectKey(), 0);
}

TEST_F(FurnishingTest, ARoomTakesOnlyFurnitureAndItsPointsCountForTheHome) {
    int32_t attic = 0;
    ChangePlayer([&](RequestContext& context) {
        attic = AddField(*context.player.fields, *DBC_FieldList::GetData(11, true)).fieldSeq;
    });
    Start();
    const int32_t homePoints = Me().Profile->DecoPoint();
    VtTask::Request(VtRequest::_Room_Visit(attic));
    // Both are needed: the manager must be in the room, and the change of field must have ended,
    // before the edit may begin.
    Until([] { return Objects().InRoom() && !VtFieldChange::IsChanging(); });
    Settle();
    VtUIMode::Begin(eVtUIMode::RoomEdit, VtUIMode::useWindowTask);
    Play(R"(wait 1
            expect !Room_Edit_Deco_Penalty
            tap Room_Hud_BottomEdit/Tabs/Food
            expect Room_Hud_BottomEdit/Drawer/Empty)");
    ASSERT_TRUE(TakeOut(item::Lamp));
    Press("Confirm");
    const State wanted = WorkingState();
    Save();
    // Home() follows the current field, which is now the attic, so the same helpers compare the
    // room.
    EXPECT_SAME(RealState(), wanted);
    ExpectShown(Home());
    EXPECT_EQ(Me().Profile->DecoPoint(), 8);
    // The profile shows the room's own 8 points for the lamp, while the server's information adds
    // them to the home: 500 would become 508.
    EXPECT_EQ(Me().Profile->ServerDecoInfo->currentDecoPoint, homePoints + 8);
}

TEST_F(FurnishingTest, TheGuildsStockIsReloadedOnlyOnOk) {
    ChangePlayer([](RequestContext& context) { FoundGuild(context, "Owls").stock.Set(item::Chair, 2); });
    Start();
    Objects().SetCurFieldType(FieldType::Association);
    // The client's stock is set to the same 2 chairs that the server has, so that both start out
    // equal.
    CDGuild::Get()->guildInventory->SetByDB({{.itemId = item::Chair, .count = 2}}, false);
    BeginEdit();
    ASSERT_TRUE(TakeOut(item::Chair));
    Play("expect !Room_Menu_Focus_Edit/Sell\nexpect !Room_Hud_BottomEdit/Crowding");
    PutDown();
    Play("tap Room_Hud_BottomEdit/Refresh\ntap Room_EditMode_Revert/Cancel");
    // One chair stands in the hall. Cancel must leave the stock at 1, while Ok loads the server's
    // stock, still 2 because nothing was saved.
    EXPECT_EQ(Bag().GetItemCount(item::Chair), 1);
    Play("tap Room_Hud_BottomEdit/Refresh\ntap Room_EditMode_Revert/Ok");
    EXPECT_EQ(Bag().GetItemCount(item::Chair), 2);
}

}  // namespace
