// The skin editor and the zone editor in the running game.
#include "core/state/VtGameStatus.h"
#include "game/edit/EditTest.h"
#include "game/edit/skins/VtUIRoomSkinSlot.h"
#include "game/edit/VtUIRoomEditHandler.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "ui/window/VtUIMode.h"

namespace {

using enum Type_ItemPlaceSkinType;

// Runs the skin editor and the zone editor on a working copy of the home, and checks when that
// copy differs from the real state and when it is saved. Skins are held first and then laid on a
// part of the cottage; the zone editor lists a zone's objects and can lift one or clear them all.
// Each editor opens from the decorate menu and closes back into it, and Save belongs to that menu,
// so an editor has to be closed before saving. Cancelling or reverting must make the working copy
// equal to the real state again.
constexpr int32_t WoodenFloor = 4201, Cottage = 2;

class SkinsAndZonesTest : public EditTest {
protected:
    static VtUIWindowRoomBottomEdit& Window() { return *VtUIMode::WindowRoomBottomEdit().Get(); }
    static VtUIWindowZoneEdit& Zones() { return *VtUIMode::WindowZoneEdit().Get(); }
    // This is the slot of the cottage's floor, but it carries the indicators for the wall as well,
    // so the tests read both from it.
    static VtUIRoomSkinSlot& Slot() { return *Skins().GetSkinSlot(eVtFieldAreaKind::Floor, Cottage); }

    // Lays a wooden floor in the cottage. Call this before the game starts.
    void LayWoodenFloor() {
        // The stored data is changed directly, without taking a floor from the bag. The search
        // isn't checked, so zone 2 must exist.
        std::ranges::find(Player().fields->zones, Cottage, &UserZone::zoneId)->floorSkinItemId = WoodenFloor;
    }

    void BeginSkinEdit() { Play("tap Room_Hud_Menu/Decorate\ntap Room_Hud_BottomEdit/Entries/Skins"); }
    void BeginZoneEdit() { Play("tap Room_Hud_Menu/Decorate\ntap Room_Hud_BottomEdit/Entries/Zones"); }
    void Hold(int32_t itemId) {
        // A failed ASSERT leaves only this helper, and the test goes on after it. The item must
        // already be in the bag, because its key is read from there.
        ASSERT_TRUE(Skins().OnEdit_InvenToSkinSlot(Bag().GetStackItem(itemId)->Item_ClientKey));
        Play("wait 0.3");
    }
    void ExpectSavedAsItIs() {
        // The working state is copied first, since saving ends the edit. Server and client are
        // both compared with that copy, so a difference on either side shows.
        const State working = WorkingState();
        Play("tap Room_Hud_BottomEdit/Save\nuntil Room_Hud_Menu");
        EXPECT_SAME(ServerState(), working);
        EXPECT_SAME(RealState(), working);
    }
};

}  // namespace

TEST_F(SkinsAndZonesTest, OnlyThePartThatFitsTheHeldSkinLightsUpAndOnlyWhileItIsHeld) {
    BeginSkinEdit();
    EXPECT_FALSE(Skins().GetSkinSlot(eVtFieldAreaKind::Floor, 1)) << "the yard takes no skins";
    Hold(item::StripedWall);
    EXPECT_TRUE(Slot().Show_Indicator_Wall && !Slot().Show_Indicator_Floor);
    // A wall is held while the floor is tapped, which must change nothing.
    Play("tap btn_add_skin_floor");
    EXPECT_SAME(WorkingState(), RealState());

    Skins().OnEdit_InvenToSkinSlot(Bag().GetStackItem(item::CheckedFloor)->Item_ClientKey);
    // The skin is let go at once, before the indicators had time to react. A late reaction to the
    // first call must not light them up afterwards.
    Skins().ClearTempInvenItem();
    Play("wait 0.3");
    EXPECT_FALSE(Slot().Show_Indicator_Wall || Slot().Show_Indicator_Floor);
}

TEST_F(SkinsAndZonesTest, AReplacedSkinGoesIntoTheBag) {
    LayWoodenFloor();
    PutInBag(item::CheckedFloor, 2);
    BeginSkinEdit();
    Hold(item::CheckedFloor);
    Play("tap Sprite_item_floor");
    EXPECT_EQ(CottageSkin(FLOORSKIN)->Item_ID, item::CheckedFloor);
    // Of the two checked floors one is now laid and one remains, and the wooden floor has taken
    // its place in the bag.
    EXPECT_EQ(Bag().GetStackItemCount(WoodenFloor), 1);

    Hold(item::CheckedFloor);
    Play("tap Sprite_item_floor\ntap MessageBox/One");
    EXPECT_EQ(Bag().GetStackItemCount(item::CheckedFloor), 1) << "the same skin again changes nothing";
    Play("tap Room_Hud_BottomEdit/SkinButtons/Confirm");
    ExpectSavedAsItIs();
}

TEST_F(SkinsAndZonesTest, AfterBuyingAFloorThePlayerIsBackInTheSkinEditor) {
    // With no skin left in the bag, tapping the empty floor brings up the message that leads to
    // the shop.
    for (int32_t skin = 4201; skin < 4300; ++skin) PutInBag(skin, 0);
    BeginSkinEdit();
    Play(R"(tap btn_add_skin_floor
            tap MessageBox/Ok
            tap text:"나무 마루"
            tap invenroty_popup_info/Buy
            tap Shop_Main/Close
            expect text:"벽지와 바닥을 골라 보세요."
            shot skins-after-shop.png
            tap Room_Hud_BottomEdit/Skins/List/EditSlot
            tap invenroty_popup_info/Use
            tap btn_add_skin_floor
            tap Room_Hud_BottomEdit/SkinButtons/Confirm)");
    EXPECT_EQ(CottageSkin(FLOORSKIN)->Item_ID, WoodenFloor);
    ExpectSavedAsItIs();
}

TEST_F(SkinsAndZonesTest, WithAFullBagTheOldSkinIsSoldOrStays) {
    LayWoodenFloor();
    PutInBag(item::CheckedFloor, 2);
    // Enough chairs for 99 in each slot fill the bag. One of the two checked floors stays behind
    // when the other is laid, so its slot isn't freed for the old wooden floor.
    PutInBag(item::Chair, 99 * Player().info->currentSlotCountOfStackItemInventory);
    BeginSkinEdit();
    Hold(item::CheckedFloor);
    Play("tap Sprite_item_floor\ntap Item_Change_Failed_Inventory_IsFull/Cancel");
    EXPECT_SAME(WorkingState(), RealState());
    EXPECT_FALSE(Skins().HasSkinChanges());

    Hold(item::CheckedFloor);
    Play("tap Sprite_item_floor\nexpect Item_Change_Failed_Inventory_IsFull");
    // The player hasn't confirmed the new floor yet, so closing the game now mustn't save it.
    EXPECT_FALSE(Skins().HasSkinChanges());
    Play("tap Item_Change_Failed_Inventory_IsFull/Ok");
    EXPECT_EQ(CottageSkin(FLOORSKIN)->Item_ID, item::CheckedFloor);
    // The gold is compared between the edited profile and the real one. They differ by the selling
    // price until the edit is saved.
    EXPECT_EQ(Edit().EditProfile->Gold() - Me().Profile->Gold(),
              DBC_ItemData::GetData(WoodenFloor, true)->SellPriceValue);
    Play("tap Room_Hud_BottomEdit/SkinButtons/Confirm");
    ExpectSavedAsItIs();
}

TEST_F(SkinsAndZonesTest, CancellingTakesBackEverySkinAndEveryCoin) {
    LayWoodenFloor();
    PutInBag(item::StripedWall, 5);
    const auto sellFromList = [](int32_t itemId, int32_t count) {
        ASSERT_TRUE(Window().OnEdit_InvenSell(Bag().GetStackItem(itemId)->Item_ClientKey, count));
    };
    // All cases run within one edit, so each starts from what the last Cancel restored. In the
    // last case the floor goes into the bag first and is sold from there, so Cancel has to undo
    // both steps.
    const std::function<void()> cases[] = {
        [] { PutSkinOn(item::CheckedFloor), PutSkinOn(item::StripedWall); },
        [] { TakeSkinOff(FLOORSKIN, true), PutSkinOn(item::CheckedFloor), TakeSkinOff(FLOORSKIN, true); },
        [&] { sellFromList(item::StripedWall, 3); },
        [&] { TakeSkinOff(FLOORSKIN, false), sellFromList(WoodenFloor, 1); },
    };
    Play("tap Room_Hud_Menu/Decorate");
    for (const auto& change : cases) {
        Play("tap Room_Hud_BottomEdit/Entries/Skins");
        change();
        // This makes sure that the case changed something; otherwise the comparison after Cancel
        // would prove nothing.
        EXPECT_NE(WorkingState(), RealState());
        Play("tap Room_Hud_BottomEdit/SkinButtons/Cancel");
        EXPECT_SAME(WorkingState(), RealState());
        EXPECT_FALSE(Skins().HasSkinChanges());
    }
}

TEST_F(SkinsAndZonesTest, TheArrowsGoRoundTheZonesAndOnlyTheShownOneIsTinted) {
    BeginZoneEdit();
    // The fence stands for the yard and the bed for the cottage. A color of 1 means no tint, and
    // front() needs at least one such object in the field.
    const auto isTinted = [](int32_t itemId) {
        return ObjectManager::instance->GetFurnituresByItemId(itemId).front()->GetSpriteVisibleColor(
                   eVisibleColor::Field) != Color(1);
    };
    EXPECT_THAT(Zones().ZoneIdList, testing::ElementsAre(1, Cottage)) << "not the parking place";
    EXPECT_TRUE(isTinted(item::Fence) && !isTinted(item::Bed));
    // Going back from the first zone leads to the last one, and going on from there returns to the
    // first.
    Play("tap ZoneEdit_Bottom_List/Prev");
    EXPECT_TRUE(Zones().CurrentZoneId == Cottage && !isTinted(item::Fence) && isTinted(item::Bed));
    Play("tap ZoneEdit_Bottom_List/Next");
    EXPECT_EQ(Zones().CurrentZoneId, 1);
    Play("tap ZoneEdit_Bottom_List/Close");
    EXPECT_FALSE(isTinted(item::Fence));
    EXPECT_TRUE(Edit().IsEditMode());
}

TEST_F(SkinsAndZonesTest, TheEditorCanBeClosedAfterATapOnARowThatLiftsNothing) {
    BeginZoneEdit();
    // The tapped row lifts no object, so the buttons for a held object must not appear. Close
    // still has to work after that.
    Play(R"(tap Room_Hud_ViewMode/Normal
            tap ZoneEdit_Bottom_List/Resize
            tap ZoneEdit_Bottom_List/ZoneSlot[1]
            expect !Room_Menu_Focus_Edit
            tap ZoneEdit_Bottom_List/Close)");
}

TEST_F(SkinsAndZonesTest, TheEnlargedListCoversNeitherTheZonesSignNorAHeldObject) {
    BeginZoneEdit();
    // Each tap on a sign needs the sign to be free of the enlarged list once the camera has come
    // to rest. While an object is held the list is hidden, and it returns when the object is put
    // down.
    Play(R"(tap ZoneEdit_Bottom_List/Resize
            wait 2
            tap text:"앞마당"
            tap ZoneEdit_Bottom_List/Next
            wait 2
            tap text:"오두막 안"
            tap item:4001
            expect !ZoneEdit_Bottom_List/Resize
            tap Room_Menu_Focus_Edit/Confirm
            expect ZoneEdit_Bottom_List/Resize)");
}

TEST_F(SkinsAndZonesTest, ARowTurnsTheCameraToItsObjectNotToTheMiddleOfTheZone) {
    BeginZoneEdit();
    Play("tap ZoneEdit_Bottom_List/ZoneSlot[4]\nwait 2");
    VtPlacementObject* held = ObjectManager::instance->attachObject();
    // The next check reads the node of the held object, so the test has to stop here if the row
    // lifted nothing.
    ASSERT_TRUE(held);
    const auto distanceTo = [](const Node& node) {
        return glm::distance(glm::vec2(CameraCtrl::instance->GetNode().GetPosition()), glm::vec2(node.GetPosition()));
    };
    // Comparing two distances avoids fixing an exact camera position: the camera only has to be
    // nearer to the object than to the middle of the yard.
    EXPECT_LT(distanceTo(held->GetNode()), distanceTo(VtFieldTileMgr::Get()->GetFieldZone(1)->GetNode()));
}

TEST_F(SkinsAndZonesTest, ClearingAZoneKeepsGradesAndLetsGoOfTheHeldObject) {
    // A graded bed has an item id of its own. If clearing the zone dropped the grade, the bag
    // would hold a plain bed and the count for this id would be 0.
    constexpr int32_t GradedBed = 200'000'000 + item::Bed;
    std::ranges::find(Player().fields->velmoraFieldObjects, item::Bed, &UserFieldObject::itemId)->itemId = GradedBed;
    BeginZoneEdit();
    Play("tap ZoneEdit_Bottom_List/Next\ntap ZoneEdit_Bottom_List/TakeAll\ntap EditeMode_SelecetAll_ASK/Cancel");
    EXPECT_SAME(WorkingState(), RealState());

    Play("tap ZoneEdit_Bottom_List/ZoneSlot");
    ASSERT_TRUE(ObjectManager::instance->attachObject());
    // The clearing is called directly while an object is held, without the question that the
    // button asks. The held object must be let go and end up in the bag with the rest.
    Zones().OnEdit_EveryFieldObjectToInven(*Zones().ZoneItemDic.Find(Cottage));
    EXPECT_FALSE(ObjectManager::instance->attachObject());
    EXPECT_EQ(Bag().GetStackItemCount(GradedBed), 1);
    EXPECT_TRUE(Field().ObjectsOfItem(item::Teapot).empty()) << "what stood on the table";
    EXPECT_FALSE(Field().ObjectsOfItem(item::Fence).empty()) << "the yard";
    Play("tap ZoneEdit_Bottom_List/Close");
    ExpectSavedAsItIs();
}

TEST_F(SkinsAndZonesTest, ClearingAZoneAsksAboutItsMusicWhichEndsOnlyWithTheSave) {
    SwitchMusicBoxOn();
    // The zone editor has to show the yard when this starts, so that Next leads to the cottage. It
    // closes the editor at the end, so each later round opens it again first.
    const auto clearCottage = [this](std::string answer) {
        Play("tap ZoneEdit_Bottom_List/Next\ntap ZoneEdit_Bottom_List/TakeAll\ntap EditeMode_SelecetAll_ASK/Ok");
        Play("tap EditeMode_MusicBox_ASK/" + answer + "\ntap ZoneEdit_Bottom_List/Close");
    };
    BeginZoneEdit();
    clearCottage("Cancel");
    EXPECT_SAME(WorkingState(), RealState());
    EXPECT_TRUE(IsMusicBoxHeard());

    Play("tap Room_Hud_BottomEdit/Entries/Zones");
    clearCottage("Ok");
    // The music stops as soon as the box is in the bag, but this is part of the edit: Revert
    // brings it back, and the stored id becomes 0 only after the save.
    EXPECT_FALSE(IsMusicBoxHeard());
    Play("tap Room_Hud_BottomEdit/Revert\ntap Room_EditMode_Revert/Ok");
    EXPECT_SAME(WorkingState(), RealState());
    EXPECT_TRUE(IsMusicBoxHeard());

    Play("tap Room_Hud_BottomEdit/Entries/Zones");
    clearCottage("Ok");
    ExpectSavedAsItIs();
    EXPECT_FALSE(IsMusicBoxHeard());
    EXPECT_EQ(Player().info->gameData->bgmObjectId, 0);
}

TEST_F(SkinsAndZonesTest, AnEditThatIsCancelledFromTheZoneEditorLeavesNothingBehind) {
    SwitchMusicBoxOn();
    BeginZoneEdit();
    // The second Next leads back to the yard, so an object from there is held while the cottage is
    // already empty. The cancel meets the open zone editor, the held object and the silenced music
    // all at once.
    Play(R"(tap ZoneEdit_Bottom_List/Next
            tap ZoneEdit_Bottom_List/TakeAll
            tap EditeMode_SelecetAll_ASK/Ok
            tap EditeMode_MusicBox_ASK/Ok
            tap ZoneEdit_Bottom_List/Next
            tap ZoneEdit_Bottom_List/ZoneSlot)");
    VtUIRoomEditHandler::EditModeCancel();
    Play("wait 2\nexpect Room_Hud_Menu\nexpect !Button_EditZone\nexpect !Room_Menu_Focus_Edit");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    EXPECT_FALSE(Edit().IsEditMode());
    EXPECT_EQ(ObjectManager::instance->GetItemCount(item::Bed), 1);
    EXPECT_TRUE(IsMusicBoxHeard());
    // The music was silenced by the edit, and this mark must go with it; hearing the box again is
    // not the whole proof.
    EXPECT_FALSE(CDMusicBox::Get()->IsMyBGMOffByEditmode());

    // Opening the editor again and saving shows whether anything from the cancelled edit is still
    // in the working copy.
    BeginZoneEdit();
    EXPECT_SAME(WorkingState(), RealState());
    Play("expect ZoneEdit_Bottom_List/TakeAll\ntap ZoneEdit_Bottom_List/Close");
    ExpectSavedAsItIs();
}

TEST_F(SkinsAndZonesTest, ANewConnectionEndsAnEditThatIsInTheZoneEditor) {
    BeginZoneEdit();
    VtGameStatus::Set(eVtGameStatus::ReConnect);
    // Reconnecting takes a while, so the test waits until the game is playing again before it
    // looks at the edit.
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    EXPECT_FALSE(Edit().IsEditMode());

    // A new edit must start from the real state and be able to save, so nothing of the interrupted
    // one may get in its way.
    Play("tap Room_Hud_Menu/Decorate");
    EXPECT_SAME(WorkingState(), RealState());
    ExpectSavedAsItIs();
}
