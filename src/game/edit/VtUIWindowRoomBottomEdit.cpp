#include "game/edit/VtUIWindowRoomBottomEdit.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRoomBottomEdit, VtUIWindow)

bool VtUIWindowRoomBottomEdit::SetEditModeValue(const Stack& cdInvenItem, const FieldObject& cdFieldObject,
                                                bool withFocusEditState) {
    return NotBuilt(false);
}

void VtUIWindowRoomBottomEdit::OnAwakeUI() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnShowBefore() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnShowActionFinish() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnHideAfter() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::ClearLayoutScrollView(bool withDrawData) { NotBuilt(); }

bool VtUIWindowRoomBottomEdit::InitRoomEditMode(bool isRollback) { return NotBuilt(false); }

void VtUIWindowRoomBottomEdit::LeaveEdit() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::SetSubState(eVtUISubState state) { NotBuilt(); }

void VtUIWindowRoomBottomEdit::SetCurrentSkinsInvenSlot() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::ShowNoticeBar(bool forSkins) { NotBuilt(); }

bool VtUIWindowRoomBottomEdit::IsUseDecoPanelty() { return NotBuilt(false); }

void VtUIWindowRoomBottomEdit::showEditUI(bool abs) { NotBuilt(); }

void VtUIWindowRoomBottomEdit::hideEditUI() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::ShowBottomInven() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::InitEditPanels() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::EndItemDrag() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnClick_OpenZoneEdit() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::UpdateInventoryUI(bool saveScrollPos) { NotBuilt(); }

void VtUIWindowRoomBottomEdit::UpdateInventoryUIOnlySkinItem(bool saveScrollPos, Type_ItemPlaceSkinType type,
                                                             bool loadAllSkins) {
    NotBuilt();
}

void VtUIWindowRoomBottomEdit::SetScrollBySkinKind(Type_ItemPlaceSkinType skinType) { NotBuilt(); }

std::string VtUIWindowRoomBottomEdit::Search_Keyword() const { return NotBuilt(""); }

bool VtUIWindowRoomBottomEdit::IsForceHideFree() const { return NotBuilt(false); }

bool VtUIWindowRoomBottomEdit::IsForceHideSkinFree() const { return NotBuilt(false); }

void VtUIWindowRoomBottomEdit::OnClick_Filter() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnToggle_Furniture_INDOOR() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnToggle_Furniture_OUTDOOR() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnToggle_Furniture_FLOOR() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnToggle_Furniture_WALL() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnToggle_FarmCraft_INDOOR() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnToggle_FarmCraft_OUTDOOR() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnClick_SortList() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnClick_SearchByKeyword() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnClick_SearchToggle() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnButton_Toggle_FreeIven() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnButton_Toggle_FreeSkinIven() { NotBuilt(); }

bool VtUIWindowRoomBottomEdit::OnEdit_InvenToFieldObjectStart(int64_t itemClientKey) { return NotBuilt(false); }

bool VtUIWindowRoomBottomEdit::OnEdit_InvenToFieldObjectStart(int64_t itemClientKey, TileCoord startCoord) {
    return NotBuilt(false);
}

bool VtUIWindowRoomBottomEdit::OnEdit_InvenToSameFieldObject(int32_t ItemId) { return NotBuilt(false); }

std::shared_ptr<CDFieldObject> VtUIWindowRoomBottomEdit::OnEdit_InvenToFieldObject(int64_t itemClientKey,
                                                                                   int64_t parentClientKey, bool isFlip,
                                                                                   TileCoord tile, bool byDrag,
                                                                                   bool IsContinue) {
    return NotBuilt(nullptr);
}

void VtUIWindowRoomBottomEdit::OnEdit_FieldObjectMove(int64_t fieldObjectClientKey, const FieldObject& fieldObjectPos) {
    NotBuilt();
}

bool VtUIWindowRoomBottomEdit::OnEdit_FieldObjectToInven(int64_t fieldObjectClientKey, bool isTempItem) {
    return NotBuilt(false);
}

void VtUIWindowRoomBottomEdit::ShowItemInfo(int64_t fieldObject_clientkey) { NotBuilt(); }

bool VtUIWindowRoomBottomEdit::Call_Room_Popup_Sell(int64_t fieldObjectClientKey) { return NotBuilt(false); }

bool VtUIWindowRoomBottomEdit::Call_Inven_Popup_Sell(int64_t itemClientKey) { return NotBuilt(false); }

bool VtUIWindowRoomBottomEdit::ShowContentsOfPopupSell(SELL_TYPE sellType) { return NotBuilt(false); }

bool VtUIWindowRoomBottomEdit::OnEdit_FieldObjectSell(int64_t fieldObjectClientKey) { return NotBuilt(false); }

bool VtUIWindowRoomBottomEdit::OnEdit_InvenSell(int64_t itemClientKey, int32_t count) { return NotBuilt(false); }

void VtUIWindowRoomBottomEdit::CallPopup_RollBack() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnButton_Refresh() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::RequestRefreshItemLIst() { NotBuilt(); }

Routine VtUIWindowRoomBottomEdit::OnEdit_Complete() {
    NotBuilt();
    co_return;
}

bool VtUIWindowRoomBottomEdit::OnEdit_Complete_Nimbo() { return NotBuilt(false); }

bool VtUIWindowRoomBottomEdit::OnEdit_Guild_Complete_Nimbo() { return NotBuilt(false); }

bool VtUIWindowRoomBottomEdit::OnEdit_Complete_Client() { return NotBuilt(false); }

Routine VtUIWindowRoomBottomEdit::CheckTouchCount() {
    NotBuilt();
    co_return;
}

void VtUIWindowRoomBottomEdit::FocusOnHeldObject() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::StartWithSkin() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::StartOver() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::SelectCategory(EditSearchType category, bool isFilter) { NotBuilt(); }

void VtUIWindowRoomBottomEdit::SetFilter(EditSearchType category, bool EditCategoryStatus::* location,
                                         const Ref<Toggle>& toggle) {
    NotBuilt();
}

void VtUIWindowRoomBottomEdit::SortBy(EditSortType key) { NotBuilt(); }

void VtUIWindowRoomBottomEdit::SetInventorySort(bool saveScrollPos) { NotBuilt(); }

void VtUIWindowRoomBottomEdit::SearchByKeyword() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::SetTotalList() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::ShowFilters() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::InitSortList() { NotBuilt(); }

void VtUIWindowRoomBottomEdit::OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item,
                                             VtUILayoutDrawItem* drawItem) {
    NotBuilt();
}

bool VtUIWindowRoomBottomEdit::StartPlacing(int64_t itemClientKey, TileCoord tile, bool byDrag) {
    return NotBuilt(false);
}

void VtUIWindowRoomBottomEdit::CallPopup_Sell(int32_t Item_ID, SELL_TYPE sellType, int32_t itemCount) { NotBuilt(); }

void VtUIWindowRoomBottomEdit::LetGoOfSoldObject(SELL_TYPE sellType) { NotBuilt(); }
