/*
 * Groups the furniture of the edited field by zone and shows one zone's group in the normal or the
 * enlarged view. InitZoneObjectList() builds the groups, the zone order for the arrow buttons and
 * the balloons. After that, changes of zone, size or content all go through
 * UpdateInventoryOnlyZoneItem(), which sets CurrentZoneId; the list, the tint and "Get all" work
 * from that id. While an object is held, the window switches to a focus state and back. Hiding the
 * window undoes the tint and the balloons and settles whether the room edit goes on.
 */
#include "game/edit/zones/VtUIWindowZoneEdit.h"

#include "core/scene/VtCamera.h"
#include "data/rules/NpcShopTerms.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/edit/zones/FocusZone.h"
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/balloons/VtUIZoneEditFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/HeldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/sound/CDMusicBox.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneIconType.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MakeType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIZoneEditView, void, FIELD(Root), FIELD(ItemScrollView), FIELD(Button_GetAll), FIELD(Label_ZoneName),
         FIELD(Label_Empty), FIELD(Icon_ZoneIcon), FIELD(Sprite_Empty))
DESCRIBE(VtUIWindowZoneEdit, VtUIWindow, FIELD(Substate), FIELD(NormalView), FIELD(ExpandView),
         FIELD(EditZone_AnimPlayer), FIELD(SelectObjectColor))
HANDLERS(VtUIWindowZoneEdit, HANDLER(OnClick_Prev), HANDLER(OnClick_Next), HANDLER(OnClick_ExpandInven),
         HANDLER(OnClick_ExpandInven_Close), HANDLER(OnClick_Exit), HANDLER(OnClick_GetAll))

namespace {

using FieldObject = VtUIWindowZoneEdit::FieldObject;
using FieldObjects = VtUIWindowZoneEdit::FieldObjects;

// The zones of the guild hall that the window's arrow buttons skip. Tapping the balloon above such a zone still selects
// the zone.
constexpr int32_t SkippedGuildZones[] = {27, 29, 31};

// Needs an edit in progress, because EditField is dereferenced without a check.
CDEditModeField& WorkingField() { return *CDEditMode::Get()->EditField; }

VtPlacementObject* ShownObject(int64_t clientKey) {
    return ObjectManager::instance ? ObjectManager::instance->GetFurnitureByClientKey(clientKey) : nullptr;
}

// False for the zones that can't be cleared: the merchant's lane, the parking place and the greenhouse's ground.
bool IsEditable(const CDZone& zone) {
    // A zone without a data row counts as editable, unless it is the merchant's.
    const Row<DBC_ZoneList> row = zone.ZoneListData();
    return zone.Zone_ID != NpcShopTerms::ZoneId &&
           (!row || (row->ZoneGroupId != CDParkingObject::Get()->ParkingZone_GroupID &&
                     row->ZoneGroupId != CDGreenHouseObject::Get()->GreenHouseZone_GroupID));
}

// Decides what the list shows, which differs from what CheckCollectable() lets the player put
// away. For example, an eatable piece that is upgradeable is listed, but can't be collected.
bool IsListed(const CDFieldObject& object) {
    const Row<DBC_ItemData> item = object.ItemData();
    return item && item->IsStore && object.FarmingKind() != CDFieldObject::eFarmingKind::CollectFarming &&
           item->ItemType == Ref_ItemType::PLACEITEM && item->PlaceType == Type_ItemPlaceType::FUNITURETYPE &&
           (!item->Eatable || item->Upgradeable);
}

// An object's zone, or both zones if the object or its base stands across a border. Entries can be null.
std::array<CDField::Zone, 2> ZonesOf(const CDFieldObject& object) {
    const CDField& field = WorkingField();
    const FieldObject parent = field.GetFieldObjectByClientKey(object.Parent_ClientKey);
    // An object that stands on another one has no extent of its own here: the base decides whether
    // it crosses a border.
    const CDFieldObject& base = parent ? *parent : object;
    // With the same group at both ends the second entry stays null. With start group 3 and end
    // group 4, both zones are returned.
    if (base.startZone_GroupID == base.endZone_GroupID) return {field.GetZoneByUniqueKey(object.Zone_UniqueKey)};
    return {field.GetZoneByGroupID(base.startZone_GroupID), field.GetZoneByGroupID(base.endZone_GroupID)};
}

bool IsHaveActiveMusicBox(const FieldObjects& fieldObjectList) {
    const CDMusicBox& music = *CDMusicBox::Get();
    return !music.IsBGMOff() && std::ranges::any_of(fieldObjectList, [&](const FieldObject& object) {
        return object->FieldObject_ClientKey == music.GetCurrentMusicboxClientKey();
    });
}

void ShowObjects(const VtUIZoneEditView& view, const FieldObjects& objects, bool saveScrollPos) {
    const auto isCollectable = [](const FieldObject& object) { return VtUIWindowZoneEdit::CheckCollectable(*object); };
    // One collectable object is enough to enable the button, even if the rest of the list has to
    // stay.
    VtUtil::SetEnable(view.Button_GetAll.Get(), std::ranges::any_of(objects, isCollectable));
    VtUtil::SetActive(view.Sprite_Empty.Get(), objects.empty());
    VtUtil::SetLabelText(view.Label_Empty.Get(), VtString::Get(Ref_GameString::EditMode_NoneItem));
    FillList<VtUILayoutInventorySlot::ItemSlotData>(view.ItemScrollView.Get(), saveScrollPos, objects,
                                                    InvenType::Edit_Inven_Zone, false);
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get(); balloons && !objects.empty())
        balloons->SettingInvenFreeBalloon(true);
}

}  // namespace

void VtUIWindowZoneEdit::InitZoneObjectList() {
    // The order matters: the choice of the first zone below reads ZoneIdList and BallonList, and
    // the list is filled from ZoneItemDic.
    InitItemList();
    InitZoneIdList();
    ShowZoneIcons();
    // ZoneIdList is empty in the hall of a new guild. Then the first zone with a balloon above it is shown.
    const int32_t first = !ZoneIdList.empty()   ? ZoneIdList.front()
                          : !BallonList.empty() ? BallonList.front()->ZoneId
                                                : 1;
    UpdateInventoryOnlyZoneItem(first, false, false);
}

void VtUIWindowZoneEdit::InitItemList() {
    // Zones without listed objects get no entry, so readers must expect a missing key, as
    // CurrentObjects() does.
    ZoneItemDic.clear();
    for (const auto& [key, object] : WorkingField().FieldObjectDic()) {
        if (!IsListed(*object)) continue;
        // Each zone is tested by itself: an object across zones 4 and 5 is listed just in 4 if 5
        // isn't editable.
        for (const CDField::Zone& zone : ZonesOf(*object))
            if (zone && IsEditable(*zone)) ZoneItemDic[zone->Zone_ID].push_back(object);
    }
}

void VtUIWindowZoneEdit::InitZoneIdList() {
    const bool isGuildField = WorkingField().FieldType() == Type_FieldType::Association;
    ZoneIdList.clear();
    for (const auto& [zoneId, zone] : WorkingField().ZoneDic)
        if (zone->ZoneState == eVtZoneState::Opened && IsEditable(*zone) &&
            !(isGuildField && std::ranges::count(SkippedGuildZones, zoneId) > 0))
            ZoneIdList.push_back(zoneId);
    // Step() moves by position in this list, and the window opens with its front, so sorting makes
    // both follow the zone ids.
    std::ranges::sort(ZoneIdList);
}

void VtUIWindowZoneEdit::ShowZoneIcons() {
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        BallonList = balloons->SettingZoneEditBalloon(VtFieldTileMgr::Get(), CDEditMode::Get()->EditField, true);
}

// Fills the list again, because the list can't show furniture until the window is visible.
void VtUIWindowZoneEdit::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    UpdateInventoryOnlyZoneItem(CurrentZoneId, false, false);
}

void VtUIWindowZoneEdit::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Must come before BallonList is cleared, because it reaches the balloons through that list.
    ResetBallonMode();
    BallonList.clear();
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->RemoveBalloon(Ref_BalloonIconType::EDITMODE_ZONE);
    ClearLayoutScrollView(true);
    // Set directly instead of through showEditUI(), which does nothing if the panel already counts
    // as shown. This way the panel is in place the next time the window opens.
    isShowUI = true;
    VtUtil::SetActiveWithTweenPlayer(EditZone_AnimPlayer.Get(), true, true);
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit();
    if (window) window->ChangeZoneEdit = false;
    // Keeps the player's changes only if the room edit is still open.
    OnFinishZoneEdit = VtUtil::IsExistModeNow({eVtUIMode::RoomEdit});
    if (window && !OnFinishZoneEdit) window->DropEdit();
}

void VtUIWindowZoneEdit::ClearLayoutScrollView(bool withDrawData) {
    // Clears both views, because the player may have switched between them.
    for (const VtUIZoneEditView* view : {&NormalView, &ExpandView})
        if (view->ItemScrollView) view->ItemScrollView->ClearLayout(withDrawData);
}

void VtUIWindowZoneEdit::UpdateInventoryOnlyZoneItem(int32_t zoneId, bool saveScrollPos, bool byBallonClick) {
    // isExpandInven picks the view, so callers that change the size set it before they call this.
    const VtUIZoneEditView& view = isExpandInven ? ExpandView : NormalView;
    const VtUIZoneEditView& other = isExpandInven ? NormalView : ExpandView;
    if (other.ItemScrollView) other.ItemScrollView->ClearLayout();
    VtUtil::SetActive(other.Root.Get(), false);
    VtUtil::SetActive(view.Root.Get(), true);

    // Must be set before CurrentObjects() is called below, because that reads it.
    CurrentZoneId = zoneId;
    // Kept as a member because the message boxes of "Get all" also name the zone. Without a data
    // row, the previous name stays.
    if (const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(zoneId, false)) CurrentZoneName = zone->GetName();
    if (const Row<DBC_ZoneIconType> icon = DBC_ZoneIconType::GetData(zoneId, false))
        VtUtil::SetAtlasSprite(view.Icon_ZoneIcon.Get(), icon->AtlasType, icon->IconSpriteName);
    VtUtil::SetLabelText(view.Label_ZoneName.Get(), CurrentZoneName);
    ShowObjects(view, CurrentObjects(), saveScrollPos);
    // This also removes the tint of the previously shown zone. After a tap on a balloon, neither
    // the selection nor the tint is touched here.
    if (!byBallonClick) SetEditFieldBallonSelect(zoneId);
}

FieldObjects VtUIWindowZoneEdit::CurrentObjects() const {
    const FieldObjects* objects = ZoneItemDic.Find(CurrentZoneId);
    // Returns a copy, so a caller can hold on to the objects while Refresh() rebuilds ZoneItemDic.
    return objects ? *objects : FieldObjects();
}

void VtUIWindowZoneEdit::Refresh() {
    // Rebuilds the objects but not ZoneIdList, so the arrow buttons keep going through the same
    // zones.
    InitItemList();
    UpdateInventoryOnlyZoneItem(CurrentZoneId, true, false);
}

// Shows the next or the previous zone of ZoneIdList. From a zone outside the list, only "next" works.
void VtUIWindowZoneEdit::Step(int32_t direction) {
    const auto current = std::ranges::find(ZoneIdList, CurrentZoneId);
    // The check for an empty list also protects the remainder by `count` and the index below.
    if (ZoneIdList.empty() || (current == ZoneIdList.end() && direction < 0)) return;
    const ptrdiff_t count = std::ssize(ZoneIdList);
    // Wraps around at both ends. With the zones {2, 5, 7}, "next" from 7 gives (2 + 1 + 3) % 3 =
    // 0, which is zone 2. "Previous" from 2 gives (0 - 1 + 3) % 3 = 2, which is zone 7. Adding
    // `count` keeps the left side from being negative, which would give a negative remainder.
    const ptrdiff_t next = current == ZoneIdList.end() ? 0 : (current - ZoneIdList.begin() + direction + count) % count;
    UpdateInventoryOnlyZoneItem(ZoneIdList[size_t(next)], false, false);
    SetFocusZone(CurrentZoneId);
}

void VtUIWindowZoneEdit::SetExpanded(bool isExpanded) {
    // Set first, because both the choice of the view and GetCoveredPart(), which the camera uses,
    // depend on it.
    isExpandInven = isExpanded;
    UpdateInventoryOnlyZoneItem(CurrentZoneId, false, false);
    if (isExpanded) SetFocusZone(CurrentZoneId);  // so that the enlarged list doesn't cover the zone
}

float VtUIWindowZoneEdit::GetCoveredPart() const {
    const UIWidget* grid = isExpandInven && ExpandView.Root ? ExpandView.Root->Get<UIWidget>() : nullptr;
    if (!grid || !VtCamera::mHudCamera) return 0;
    // The upper edge of the enlarged view, taken as half its height above the node's origin. Its
    // height in the viewport is the covered part: an edge at 0.6 means that 60% is covered. An
    // edge beyond the top of the screen, say 1.2, is cut to 1.
    const glm::vec3 top = grid->GetNode().ToWorld({0, grid->GetHeight() / 2.0f, 0});
    return std::clamp(VtCamera::mHudCamera->WorldToViewport(top).y, 0.0f, 1.0f);
}

void VtUIWindowZoneEdit::OnClick_Exit() {
    if (ObjectManager::instance) ObjectManager::instance->ClearAttatchObject();
}

void VtUIWindowZoneEdit::OnClick_GetAll() {
    // The lambdas are built from the last step to the first: onConfirmed runs after the first
    // question and leads either straight to takeAll or to a second question about the music. The
    // objects are copied at the click, so the answer applies to the zone that the question named,
    // even if another one is shown by then.
    const auto takeAll = [this, objects = CurrentObjects()] {
        if (isExpandInven) SetExpanded(false);
        OnEdit_EveryFieldObjectToInven(objects);
    };
    // Turns the music off before the music box that plays it is put away.
    const auto silenceAndTakeAll = [takeAll] {
        CDMusicBox::Get()->MyBGMOffInEditmode();
        takeAll();
    };
    const auto onConfirmed = [=, this, objects = CurrentObjects()] {
        if (!IsHaveActiveMusicBox(objects)) return takeAll();
        VtString::MsgBox(Ref_MessageBox::EditeMode_MusicBox_ASK, OnOkYes(this, silenceAndTakeAll));
    };
    VtString::MsgBox(Ref_MessageBox::EditeMode_SelecetAll_ASK, OnOkYes(this, onConfirmed), CurrentZoneName);
}

// Used both to enable the "Get all" button and to filter the objects when they are put away, so a
// change here affects both.
bool VtUIWindowZoneEdit::CheckCollectable(const CDFieldObject& FieldObject) {
    const Row<DBC_ItemData> item = FieldObject.ItemData();
    return item && item->ItemType == Ref_ItemType::PLACEITEM &&
           (item->PlaceType == Type_ItemPlaceType::FUNITURETYPE ||
            item->PlaceType == Type_ItemPlaceType::PRODUCETYPE) &&
           !item->Eatable && item->MakeType != Type_MakeType::LIVESTOCK && FieldObject.IsKeep() &&
           !FieldObject.IsInvented;
}

void VtUIWindowZoneEdit::OnEdit_EveryFieldObjectToInven(FieldObjects ItemList) {
    ObjectManager* objects = ObjectManager::instance.Get();
    VtUIWindowRoomBottomEdit* editWindow = VtUIMode::WindowRoomBottomEdit();
    // The list was copied before the player answered, so objects that have left the field since
    // then are dropped, along with those that have to stay.
    std::erase_if(ItemList, [](const FieldObject& object) {
        return !WorkingField().IsHaveFieldObjectByClientKey(object->FieldObject_ClientKey) ||
               !CheckCollectable(*object);
    });
    if (!objects || !editWindow || ItemList.empty()) return;
    // An object that is still being moved has to be settled before the collection. Its new
    // position is saved, or the move is cancelled if saving fails. Then it is released and the
    // window leaves the focus state.
    if (objects->attachObject()) {
        if (!objects->SaveEditPosition(false)) objects->EditCancel();
        objects->ClearAttatchObject();
        SetNormalMode();
    }
    VtUIWindowRoomBottomEdit::PutAway(ItemList);
    editWindow->UseCollectAll = true;
    VtString::MsgBox(Ref_MessageBox::EditeMode_SelecetAll_OK, {}, CurrentZoneName);
    // ZoneItemDic still holds the objects that were put away until this rebuilds it.
    Refresh();
}

void VtUIWindowZoneEdit::ResetBallonMode() {
    // Entries can be null, because the panel can remove balloons while this list still refers to
    // them.
    for (const Ref<VtUIZoneEditFieldBalloon>& balloon : BallonList)
        if (balloon) balloon->SetStateNormal(false);
    SetSelectZoneItemsColor(false);
}

void VtUIWindowZoneEdit::SetEditFieldBallonSelect(int32_t zoneId) {
    // Resets all balloons first, so that one at most is selected. If the zone has no balloon, none
    // is. The objects' tint goes too and isn't put back here.
    ResetBallonMode();
    for (const Ref<VtUIZoneEditFieldBalloon>& balloon : BallonList)
        if (balloon && balloon->ZoneId == zoneId) return balloon->SetStateSelect(false);
}

// Keeps the tinted objects in tintedKeys, because CurrentObjects() may change before the tint is removed.
void VtUIWindowZoneEdit::SetSelectZoneItemsColor(bool isSelect) {
    const auto tint = [this](const Color& color) {
        // Looks each object up by its key again, and skips those that are no longer shown.
        for (const int64_t key : tintedKeys)
            if (VtPlacementObject* object = ShownObject(key))
                object->SetSpriteVisibleColor(eVisibleColor::Field, color);
    };
    // Removes the old tint even when a new one follows. Otherwise, going from zone 2 to zone 3
    // would leave the furniture of zone 2 tinted, as its keys are cleared next.
    tint(Color(1));
    tintedKeys.clear();
    if (!isSelect) return;
    for (const FieldObject& object : CurrentObjects()) tintedKeys.push_back(object->FieldObject_ClientKey);
    tint(SelectObjectColor);
}

void VtUIWindowZoneEdit::OnReleaseObject(int32_t zoneId) {
    SetFocusEditMode();
    isExpandInven = false;  // the enlarged list would cover the object's buttons
    // Keeps the scroll position if the object belongs to the zone already shown; a position from
    // another zone's list would mean nothing here. For -1 there are no objects to find, so the
    // list is empty.
    UpdateInventoryOnlyZoneItem(zoneId, zoneId == CurrentZoneId, false);
    SetFocusZone(zoneId);
}

void VtUIWindowZoneEdit::ResetBallonOnHideCircleUI(bool needRefresh) {
    SetNormalMode();
    // Must run before ShowZoneIcons(), which replaces BallonList: afterwards the old balloons
    // couldn't be reached through it.
    ResetBallonMode();
    ShowZoneIcons();
    // ShowZoneIcons() has just set the balloons up again, so the current zone's balloon must be
    // selected anew. Refresh() does this itself through UpdateInventoryOnlyZoneItem().
    needRefresh ? Refresh() : SetEditFieldBallonSelect(CurrentZoneId);
}

void VtUIWindowZoneEdit::SetNormalMode() {
    // Sets the state just when it differs, so calling this repeatedly doesn't enter Window_Show
    // again.
    if (Substate && Substate->LastSubStateName() != "Window_Show") Substate->SetState(eVtUISubState::Window_Show);
}

void VtUIWindowZoneEdit::SetFocusEditMode() {
    // FocusEdit hides the close button until the held object is put down. If no object is held, the button would stay
    // hidden.
    if (Substate && HeldObject()) Substate->SetState(eVtUISubState::FocusEdit);
}

void VtUIWindowZoneEdit::SlidePanel(bool isShown) {
    // Stores the new state and compares it with the old one in a single step, so calling
    // hideEditUI() twice in a row plays the animation once.
    if (std::exchange(isShowUI, isShown) != isShown)
        VtUtil::SetActiveWithTweenPlayer(EditZone_AnimPlayer.Get(), isShown);
}
