// The functions that place, move, put away and sell objects, and the function that undoes all changes.
#include "core/diagnostics/VtDebug.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/VtRequestEdit.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/edit/VtUIWindowRoomEditDecoPenalty.h"
#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "game/farm/CDFarm.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/objects/VtUtilPlacement.h"
#include "game/items/CDItemInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/player/CDProfile.h"
#include "game/social/food/CDFoodPassword.h"
#include "game/sound/CDMusicBox.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

namespace {

using FieldObject = CDField::FieldObject;

// Changes the working field, inventory and profile in CDEditMode, and keeps ObjectManager's
// objects on screen in step with the records. Placing makes a record on the field and takes the
// piece out of the inventory; moving, putting away and selling find the record again by its client
// key. `tempObjectClientKey` connects these paths: it names a piece that has come out of the
// inventory but hasn't been put down, which decides how a cancel or a sale treats it. Changes are
// noted in CDEditMode so that they can be undone, and StartOver drops them together.
CDEditModeField& WorkingField() { return *CDEditMode::Get()->EditField; }

CDEditModeInventory& WorkingInventory() { return *CDEditMode::Get()->EditInventory; }

// Call this after the working field has changed, so that the decoration points are computed from
// its new contents.
void NoteChange() {
    CDEditMode::Get()->SetIsCanRevert(true);
    CDEditMode::Get()->EditMode_CalculateDecoPoint();
}

// Whether the home has enough space and decoration points for an item. If not, the player is told.
bool CheckDecoration(int32_t itemId, const DBC_ItemData& item) {
    if (ObjectManager::GetCurFieldType() != FieldType::Velmora) return true;
    const CDEditMode& edit = *CDEditMode::Get();
    // A penalty refuses the item whatever its points are. The guide tells the player if its window
    // is shown, otherwise a message box does.
    if (float penalty = 0; edit.GetCalculateDecoPenalty(itemId, penalty)) {
        if (VtUIWindowRoomEditDecoPenalty* guide = VtUIMode::WindowRoomEditDecoPenalty().IfShown())
            guide->ShowTalk(true);
        else
            VtString::MsgBox(Ref_MessageBox::Item_Put_Deco_Penalty_Failed);
        return false;
    }
    // An item that doesn't lower the decoration needs no further check.
    if (item.DecoPoint >= 0) return true;
    int32_t points = 0, plus = 0, minus = 0, wrongPosition = 0;
    edit.GetCalculateDecoPoint(itemId, points, plus, minus, wrongPosition);
    // The share in `wrongPosition` is taken off first. With 10 points and 4 in `wrongPosition`, 6
    // remain and the item passes; with 3 and 4, the result is -1 and it is refused. Exactly 0
    // passes.
    if (points - wrongPosition < 0) VtString::MsgBox(Ref_MessageBox::Item_Put_Deco_Failed);
    return points - wrongPosition >= 0;
}

// Gives the default TileCoord if there is no tile manager or camera, so the result needn't be a
// tile that the camera is over.
TileCoord TileUnderCamera() {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    return tiles && CameraCtrl::instance
               ? tiles->GetTileCoordByWorldPos(CameraCtrl::instance->GetNode().GetPosition(), true)
               : TileCoord{};
}

// Moves an object so that its middle, not its foot, is under the finger.
void HangFromFinger(VtPlacementObject& object) {
    glm::vec3 position = object.GetNode().GetPosition();
    // Lowers the object by the distance from its foot to its middle. With the foot at 2 and the
    // middle at 5, y becomes -1, and the middle is then at 2, where the foot was.
    position.y -= object.GetColliderCenter().y - position.y;
    object.GetNode().SetPosition(position);
}

void MoveToFreeTile(VtPlacementObject& object, bool isFirst) {
    bool isNextToAnother = false;
    // The search also reports isNextToAnother, which isn't needed here. The arrows come after the
    // move because they take their place from the object's new position.
    object.MoveTo(VtUtil::FindObjectPlacementTileCoord(WorkingField(), object, isFirst, isNextToAnother));
    if (EditAreaCtrl::instance) EditAreaCtrl::instance->SetArrrowsPosition(object.GetPositionForArrow());
}

// Updates the flag that marks an object as misplaced. While the object isn't on screen, the flag stays as it is.
void CheckPosition(CDFieldObject& record) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    VtPlacementObject* shown = objects ? objects->GetFurnitureByClientKey(record.FieldObject_ClientKey) : nullptr;
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get(); tiles && shown)
        record.SetIsWrongPosition(!tiles->CheckFieldObjectPosition(*shown, false));
}

// Moves the objects that stand on `parent` to the ground at the same place. Returns their records.
CDField::FieldObjects ReleaseChildren(const CDFieldObject& parent) {
    // Fetched before the parent keys are cleared, because those keys link the children to
    // `parent`.
    const CDField::FieldObjects children = WorkingField().GetChildFieldObject(parent);
    for (const FieldObject& child : children) {
        // A child's position and flip are relative to its parent and become values on the field
        // here. With the parent at (10, 4), a child at (1, 2) goes to (11, 6). Two flips cancel
        // out, so a flipped child of a flipped parent ends up unflipped.
        child->Parent_ClientKey = child->Parent_UniqueKey = 0;
        child->isFlip = child->isFlip != parent.isFlip;
        child->baseTileCoord_X += parent.baseTileCoord_X;
        child->baseTileCoord_Y += parent.baseTileCoord_Y;
        if (ObjectManager::instance)
            ObjectManager::instance->ApplyContextDataByClientKey(child->FieldObject_ClientKey, child);
    }
    return children;
}

// The CDFarm of a plot or a tree. Null if nothing is planted there.
const CDFarm* CropOf(const CDFieldObject& record) {
    const CDFarm* farm = record.CurrentFarm().get();
    return record.FarmingKind() == CDFieldObject::eFarmingKind::BaseFarming && farm && farm->FarmData() ? farm
                                                                                                        : nullptr;
}

// If the object can't be sold because its crop is ripe, tells the player and returns false.
bool CheckCropAllowsSale(const CDFieldObject& record) {
    if (!CropOf(record) || record.IsSell()) return true;
    VtString::MsgBoxOk(VtString::Get(Ref_UIString::Dsc_Why_Ripe));
    return false;
}

}  // namespace

bool VtUIWindowRoomBottomEdit::OnEdit_InvenToFieldObjectStart(int64_t itemClientKey) {
    return StartPlacing(itemClientKey, TileUnderCamera(), false);
}

bool VtUIWindowRoomBottomEdit::OnEdit_InvenToFieldObjectStart(int64_t itemClientKey, TileCoord startCoord) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    // A tile that doesn't exist is replaced by the one under the camera. The piece still counts as
    // dragged, so it hangs at that tile if it exists, and no free place is looked for.
    return StartPlacing(itemClientKey, tiles && tiles->GetTileInfo(startCoord) ? startCoord : TileUnderCamera(), true);
}

bool VtUIWindowRoomBottomEdit::StartPlacing(int64_t itemClientKey, TileCoord tile, bool byDrag) {
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!objects) return false;
    IsSettingSameFieldObject = true;
    CDFoodPassword::Get()->ClearLastPassword();
    // An object that is still held has to be dealt with first. EditCancel depends on
    // tempObjectClientKey, so the new key is stored after it.
    if (objects->attachObject() || !objects->UseRoomEditMode()) objects->EditCancel();
    const FieldObject record = OnEdit_InvenToFieldObject(itemClientKey, 0, false, tile, byDrag, false);
    // A placed piece allows OnEdit_InvenToSameFieldObject to continue with the same item. The key
    // marks the piece as temporary until OnEdit_FieldObjectMove clears it.
    IsSettingSameFieldObject = record != nullptr;
    if (record) objects->tempObjectClientKey = record->FieldObject_ClientKey;
    return record != nullptr;
}

// Continues the series that StartPlacing began. If the stack has run out or the piece is refused,
// no record is made, the flag becomes false and the series ends.
bool VtUIWindowRoomBottomEdit::OnEdit_InvenToSameFieldObject(int32_t ItemId) {
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!IsSettingSameFieldObject || !objects) return false;
    FieldObject record;
    if (const Stack stack = WorkingInventory().GetStackItem(ItemId)) {
        if (objects->attachObject()) objects->EditCancel();
        record = OnEdit_InvenToFieldObject(stack->Item_ClientKey, 0, false, TileUnderCamera(), false, true);
    }
    IsSettingSameFieldObject = record != nullptr;
    if (record) objects->tempObjectClientKey = record->FieldObject_ClientKey;
    return record != nullptr;
}

// Makes the record, then the object on screen, and takes the piece out of the inventory after
// that, so a failure on the way leaves the inventory as it was. Callers store the key in
// tempObjectClientKey themselves.
FieldObject VtUIWindowRoomBottomEdit::OnEdit_InvenToFieldObject(int64_t itemClientKey, int64_t parentClientKey,
                                                                bool isFlip, TileCoord tile, bool byDrag,
                                                                bool IsContinue) {
    VtDebug::Log(eVtDebug::Field, "Placing the item with the client key {0}", itemClientKey);
    ObjectManager* objects = ObjectManager::instance.Get();
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    const std::shared_ptr<CDInventoryItem> piece = WorkingInventory().GetItem(itemClientKey);
    const Row<DBC_ItemData> item = piece && !piece->IsEmpty && piece->Item_Count() > 0 ? piece->ItemData() : nullptr;
    // CheckDecoration comes last because it can show a message. It may read `piece`, because
    // `item` is null if there is no piece.
    if (!objects || !tiles || !item || !CheckDecoration(piece->Item_ID, *item)) return nullptr;
    if (item->PlaceType != Type_ItemPlaceType::FUNITURETYPE && item->PlaceType != Type_ItemPlaceType::PRODUCETYPE)
        return nullptr;

    const FieldObject record = WorkingField().EditMode_PlaceItem(piece->Item_ID, parentClientKey, isFlip, tile);
    // The record keeps the key of a unique item, so that PutAway can hand the same key back to the
    // inventory.
    if (const auto* unique = dynamic_cast<const CDInventoryUniqItem*>(piece.get()))
        record->Item_UniqueKey = unique->Item_UniqueKey;
    objects->AddFurniture(record, true, true);
    const Ref<VtPlacementObject> object = objects->GetFurnitureByClientKey(record->FieldObject_ClientKey);
    if (!object) {
        // The piece can't be shown, so it stays in the inventory.
        WorkingField().RemoveFieldObject(record.get());
        return nullptr;
    }
    WorkingInventory().EditMode_RemoveItem(itemClientKey);
    NoteChange();

    object->EditModeOn();
    // A dragged piece stays at its tile if that tile exists. Otherwise a free place is looked for,
    // and the search is told whether this is the first piece or one of a series.
    if (byDrag && tiles->GetTileInfo(tile))
        HangFromFinger(*object);
    else
        MoveToFreeTile(*object, !IsContinue);
    if (VtUIWindowRoomEditDecoPenalty* guide = VtUIMode::WindowRoomEditDecoPenalty()) guide->ShowTalk(false);
    // The object on the field has taken the place of the dragged item. The refill shows the stack
    // without the piece and keeps the scroll position.
    EndItemDrag();
    UpdateInventoryUI(true);
    return record;
}

void VtUIWindowRoomBottomEdit::OnEdit_FieldObjectMove(int64_t fieldObjectClientKey, const FieldObject& fieldObjectPos) {
    // A piece that was put down no longer counts as just taken out, so a later sale uses SELL_ROOM
    // and not SELL_TEMP.
    if (ObjectManager::instance) ObjectManager::instance->tempObjectClientKey = 0;
    const FieldObject record = WorkingField().GetFieldObjectByClientKey(fieldObjectClientKey);
    if (!record) return;
    if (fieldObjectPos && fieldObjectPos != record) fieldObjectPos->CopyTo(*record);
    // Updated before NoteChange, so that the new flag is in place when the points are computed.
    CheckPosition(*record);
    NoteChange();
}

// Returns false and leaves the object on the field if the record or its item data is missing, if
// IsInvented is set, or if the inventory has no space. The substate returns to Window_Show even
// then.
bool VtUIWindowRoomBottomEdit::OnEdit_FieldObjectToInven(int64_t fieldObjectClientKey, bool isTempItem) {
    SetSubState(eVtUISubState::Window_Show);
    ObjectManager* objects = ObjectManager::instance.Get();
    const FieldObject record = WorkingField().GetFieldObjectByClientKey(fieldObjectClientKey);
    const Row<DBC_ItemData> item = record ? record->ItemData() : nullptr;
    if (!objects || !item || record->IsInvented) return false;
    if (!isTempItem && !WorkingInventory().IsCheck_InventorySlot(item, 1, record->Item_ID())) {
        VtString::MsgBox(Ref_MessageBox::Item_Storage_Failed_Inventory_Is_Full);
        return false;
    }

    objects->SaveEditPosition(false);
    PutAway({record});

    // If the zone editor is shown, its view is refreshed and this window's list is left alone.
    if (VtUIWindowZoneEdit* zones = VtUIMode::WindowZoneEdit().IfShown())
        zones->Refresh();
    else
        UpdateInventoryUI(true);
    // Warns about a growing crop, unless the object has only just come out of the bag.
    if (const CDFarm* crop = isTempItem ? nullptr : CropOf(*record); crop && crop->IsGrowing())
        VtString::MsgBox(Ref_MessageBox::Farming_Edit_Store_Ask, {}, item->GetName(), crop->FarmData()->GetName());
    return true;
}

void VtUIWindowRoomBottomEdit::PutAway(const std::vector<FieldObject>& records) {
    CDField::FieldObjects released;
    for (const FieldObject& record : records) {
        WorkingInventory().EditMode_AddItem(record->ItemData(), record->Item_UniqueKey, record->Item_ID());
        // Done while the parent's record is still in the field and gives the children their new
        // position. If a child is in `records` too, after its parent, it is released here and put
        // away in its own turn.
        std::ranges::copy(ReleaseChildren(*record), std::back_inserter(released));
        WorkingField().RemoveFieldObject(record.get());
        if (ObjectManager::instance) ObjectManager::instance->RemoveFurniture(record->FieldObject_ClientKey, true);
    }
    // Checks the positions after the loop, because all the objects must be gone from their tiles first.
    for (const FieldObject& child : released) CheckPosition(*child);
    // Called once for the whole list, so the points aren't computed again for each object.
    NoteChange();
}

void VtUIWindowRoomBottomEdit::ShowItemInfo(int64_t fieldObject_clientkey) {
    const FieldObject record = WorkingField().GetFieldObjectByClientKey(fieldObject_clientkey);
    VtUIWindowItemInfo* info = record ? VtUIMode::WindowItemInfo().Get() : nullptr;
    if (!info) return;
    // The decoration rules don't apply in the guild's field, so nothing is offered for sale there.
    const bool isForSale = record->IsSell() && !record->IsInvented && IsUseDecoPanelty();
    info->ShowItemInfo(record, {this, [this](int64_t key) { Call_Room_Popup_Sell(key); }}, {}, isForSale, false,
                       !IsUseDecoPanelty());
}

// First step of selling an object: asks about a growing crop if there is one, then opens the
// popup. False means that a ripe crop forbids the sale. True doesn't mean that something was sold,
// and is also returned if the object wasn't found.
bool VtUIWindowRoomBottomEdit::Call_Room_Popup_Sell(int64_t fieldObjectClientKey) {
    // Ends the series, so that no further piece of this item goes into the player's hand after the
    // sale.
    IsSettingSameFieldObject = false;
    const FieldObject record = WorkingField().GetFieldObjectByClientKey(fieldObjectClientKey);
    const Row<DBC_ItemData> item = record ? record->ItemData() : nullptr;
    if (!item) return true;
    if (!CheckCropAllowsSale(*record)) return false;

    // Stored because the popup calls back with nothing but the SELL_TYPE.
    Room_Popup_Sell_FieldObject_UniqueKey = fieldObjectClientKey;
    const bool isTemp = ObjectManager::instance && ObjectManager::instance->tempObjectClientKey == fieldObjectClientKey;
    // Captures the shared pointer, so the record stays valid while the question is open. The crop
    // is checked again because it may have ripened by then.
    const auto open = [this, isTemp, record] {
        if (CheckCropAllowsSale(*record))
            CallPopup_Sell(record->Item_ID(), isTemp ? SELL_TYPE::SELL_TEMP : SELL_TYPE::SELL_ROOM, 1);
    };
    const CDFarm* crop = CropOf(*record);
    if (!crop || !crop->IsGrowing()) {
        open();
        return true;
    }
    const Row<DBC_PriceType> currency = DBC_PriceType::GetData(item->SellPriceType, true);
    VtString::MsgBox(Ref_MessageBox::Farming_Edit_Sell_Ask, OnOkYes(this, open), item->SellPriceValue,
                     currency ? currency->GetName() : Text(""), crop->FarmData()->GetName());
    return true;
}

bool VtUIWindowRoomBottomEdit::Call_Inven_Popup_Sell(int64_t itemClientKey) {
    if (const Stack stack = WorkingInventory().GetStackItem(itemClientKey)) {
        // Stored before the popup opens, because ShowContentsOfPopupSell sells from the stack with
        // this key.
        FocusedItemClientKey = itemClientKey;
        CallPopup_Sell(stack->Item_ID, SELL_TYPE::SELL_INVEN, stack->Item_Count());
    }
    return true;
}

// Opens the sell popup, except in the guild's field, where nothing can be sold.
void VtUIWindowRoomBottomEdit::CallPopup_Sell(int32_t Item_ID, SELL_TYPE sellType, int32_t itemCount) {
    if (VtUIWindowPopupItemSell* popup = IsUseDecoPanelty() ? VtUIMode::WindowItemSell().Get() : nullptr)
        popup->ShowItemSellWindow({this, [this](SELL_TYPE sold) { ShowContentsOfPopupSell(sold); }}, sellType, Item_ID,
                                  itemCount);
}

// Carries out the sale when the popup calls back. SELL_INVEN sells from the focused stack, the
// other types sell the stored object. If the sale itself fails, the popup isn't closed here and
// the keys are kept.
bool VtUIWindowRoomBottomEdit::ShowContentsOfPopupSell(SELL_TYPE sellType) {
    if (sellType == SELL_TYPE::SELL_INVEN) {
        if (!OnEdit_InvenSell(FocusedItemClientKey, CDPopupItemSell::Get()->ItemCount())) return false;
    } else {
        const FieldObject record = WorkingField().GetFieldObjectByClientKey(Room_Popup_Sell_FieldObject_UniqueKey);
        // The crop may have ripened while the popup was open. The popup closes then, because the
        // sale is no longer possible.
        if (record && !CheckCropAllowsSale(*record)) {
            CloseWindow(VtUIMode::WindowItemSell().IfShown());
            return false;
        }
        if (!OnEdit_FieldObjectSell(Room_Popup_Sell_FieldObject_UniqueKey)) return false;
        // std::exchange passes the key on and sets the member to 0, so a second call can't sell
        // the same object again.
        RemoveSoldObject(std::exchange(Room_Popup_Sell_FieldObject_UniqueKey, 0));
        CloseWindow(VtUIMode::WindowItemInfo().IfShown());
    }
    CloseWindow(VtUIMode::WindowItemSell().IfShown());
    FocusedFieldObjectClientKey = 0;
    // The item keeps the focus while pieces are left. Once the stack is used up, its key must not
    // be used again.
    if (const Stack left = WorkingInventory().GetStackItem(FocusedItemClientKey); !left || left->IsEmpty)
        FocusedItemClientKey = 0;
    return true;
}

void VtUIWindowRoomBottomEdit::RemoveSoldObject(int64_t clientKey) {
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!objects) return;
    // The object is sold, so EditCancel mustn't put it back into the inventory.
    if (objects->tempObjectClientKey == clientKey) objects->tempObjectClientKey = 0;
    // Ends the player's hold while the object still exists; the object is removed after that.
    objects->EditCancel();
    objects->RemoveFurniture(clientKey, true);
    ShowListAgain(true);
}

bool VtUIWindowRoomBottomEdit::OnEdit_FieldObjectSell(int64_t fieldObjectClientKey) {
    const FieldObject record = WorkingField().GetFieldObjectByClientKey(fieldObjectClientKey);
    if (!record || !WorkingField().EditMode_SellFieldObject(*record, *CDEditMode::Get()->EditProfile)) return false;
    // `record` still holds the position and flip that the children need, although the object is
    // sold. The object on screen is left to RemoveSoldObject.
    ReleaseChildren(*record);
    NoteChange();
    if (VtUIWindowZoneEdit* zones = VtUIMode::WindowZoneEdit().IfShown()) zones->Refresh();
    return true;
}

bool VtUIWindowRoomBottomEdit::OnEdit_InvenSell(int64_t itemClientKey, int32_t count) {
    const Stack stack = WorkingInventory().GetStackItem(itemClientKey);
    if (!stack ||
        !WorkingInventory().EditMode_SellItem(stack->Item_ID, count, *CDEditMode::Get()->EditProfile, itemClientKey))
        return false;
    VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown();
    // Looked up again because the sale may have used up the stack. With pieces left, the counts
    // are updated; otherwise the info window has nothing more to show and closes.
    if (const Stack left = WorkingInventory().GetStackItem(itemClientKey)) {
        CDItemInfo::Get()->UpdateItemSlotCount(left->Item_Count());
        if (info) info->UpdateRecipeCounts();
    } else {
        CloseWindow(info);
    }

    // The field hasn't changed, so the decoration points needn't be computed as in NoteChange.
    CDEditMode::Get()->SetIsCanRevert(true);
    // `stack` was fetched before the sale, so it still tells the kind of item if nothing is left.
    // Skins have their own list, and their sale also enables Button_Confirm.
    if (stack->ItemData()->PlaceType == Type_ItemPlaceType::SKINTYPE) {
        UpdateInventoryUIOnlySkinItem(true, Type_ItemPlaceSkinType::Max, true);
        VtUtil::SetEnable(Button_Confirm.Get(), true);
    } else {
        UpdateInventoryUI(true);
    }
    return true;
}

void VtUIWindowRoomBottomEdit::CallPopup_RollBack() {
    VtString::MsgBox(Ref_MessageBox::Room_EditMode_Revert, OnOkYes(this, [this] { StartOver(); }));
}

void VtUIWindowRoomBottomEdit::OnButton_Refresh() {
    if (!IsUseDecoPanelty()) RequestRefreshItemLIst();
}

// Nothing is dropped here. The changes stay until ResponseRefreshItemList calls StartOver.
void VtUIWindowRoomBottomEdit::RequestRefreshItemLIst() {
    VtString::MsgBox(Ref_MessageBox::Room_EditMode_Revert,
                     OnOkYes(this, [] { VtTask::Request(VtRequest::_RefreshGuildHall()); }));
}

void VtUIWindowRoomBottomEdit::StartOver() {
    // The response to a refresh can come after the window was closed, and then there is no edit to
    // start over.
    if (!IsShowWindow()) return;
    IsSettingSameFieldObject = false;
    // A held object is released before InitRoomEditMode renews the edit, so EditCancel still finds
    // the data that the object belongs to.
    if (ObjectManager::instance && ObjectManager::instance->attachObject()) ObjectManager::instance->EditCancel();
    // These keys belong to the state that is about to be replaced.
    FocusedItemClientKey = FocusedFieldObjectClientKey = 0;
    // The skins and the music aren't reset by InitRoomEditMode here, but have rollbacks of their
    // own.
    if (VtFieldSkinManager* skins = VtFieldSkinManager::instance.Get()) {
        skins->HideAllSlots();
        skins->RollBack();
    }
    SetSubState(eVtUISubState::Window_Show);
    InitRoomEditMode(true);
    CDMusicBox::Get()->RollbackMyBGM();
}
