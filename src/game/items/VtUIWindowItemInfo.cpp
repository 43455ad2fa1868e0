#include "game/items/VtUIWindowItemInfo.h"

#include "game/NotBuilt.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowItemInfo, VtUIWindow)

void VtUIWindowItemInfo::ShowItemInfo(Stack item, _OnButtonSell onSell, _OnButtonUse onUse, bool IsShowFavorite,
                                      bool isInGuild, bool haveAuthorityEditing) {
    NotBuilt();
}

void VtUIWindowItemInfo::ShowItemInfo(Stack item, Ref_UIString buttonText, _OnButtonSell onSell, _OnButtonUse onUse) {
    NotBuilt();
}

void VtUIWindowItemInfo::ShowItemInfo(Unique item, _OnButtonSell onSell, _OnButtonUse onUse) { NotBuilt(); }

void VtUIWindowItemInfo::ShowItemInfo(Unique item, Ref_UIString buttonText, _OnButtonSell onSell, _OnButtonUse onUse) {
    NotBuilt();
}

void VtUIWindowItemInfo::ShowItemInfo(Unique item, bool IsMine) { NotBuilt(); }

void VtUIWindowItemInfo::ShowItemInfo(FieldObject object, _OnButtonSell onSell, _OnButtonUse onUse, bool showSellButton,
                                      bool showUseButton, bool showFoodButton) {
    NotBuilt();
}

void VtUIWindowItemInfo::ShowItemInfo(FieldObject object, Ref_UIString buttonText, _OnButtonSell onSell,
                                      _OnButtonUse onUse) {
    NotBuilt();
}

void VtUIWindowItemInfo::ShowItemInfo(FieldObject object, bool IsShopEdit) { NotBuilt(); }

void VtUIWindowItemInfo::ShowFoodInfo(FieldObject object, bool IsMine) { NotBuilt(); }

void VtUIWindowItemInfo::ShowItemInfo(int32_t itemId, Ref_UIString buttonText, _OnButtonSell onSell) { NotBuilt(); }

void VtUIWindowItemInfo::SetShowItemInfo(ItemInfoOptions options) { NotBuilt(); }

void VtUIWindowItemInfo::SetShowReformItemInfo(int32_t Item_ID, eItemState Item_State,
                                               Row<DBC_ReformItemData> reformData) {
    NotBuilt();
}

void VtUIWindowItemInfo::SetShowCommonItemInfo(int32_t Item_ID, eItemState Item_State, int32_t newItemID) {
    NotBuilt();
}

void VtUIWindowItemInfo::CloseItemInfoWindow() { NotBuilt(); }

void VtUIWindowItemInfo::SetCurrentStackItem(Stack item) { NotBuilt(); }

void VtUIWindowItemInfo::SetSubState() { NotBuilt(); }

void VtUIWindowItemInfo::RefreshFoodEaterInfo(const std::string& blockPlayerID) { NotBuilt(); }

void VtUIWindowItemInfo::OnAwakeUI() {}

void VtUIWindowItemInfo::OnShowBefore() {}

void VtUIWindowItemInfo::OnShowAfter() {}

void VtUIWindowItemInfo::OnUpdateUI() {}

void VtUIWindowItemInfo::OnHideBefore() {}

void VtUIWindowItemInfo::ClearLayoutScrollView(bool withDrawData) {}

void VtUIWindowItemInfo::OnButton_ItemBuying() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_ItemSell() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_ItemUse() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_Use_Guild() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_SetFavorite() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_ItemColorPopup() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_DyePreview() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_ShowPreviewWindow() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_FoodEmpty() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_FoodRemove() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_FoodFeed() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_SetPassword() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_ReleasePassword() { NotBuilt(); }

void VtUIWindowItemInfo::OnButton_ResetReleaseCoolTime() { NotBuilt(); }

void VtUIWindowItemInfo::InviteNpcFood(int32_t npcId) { NotBuilt(); }

void VtUIWindowItemInfo::SellSubject(int32_t ItemSellCount) const { NotBuilt(); }
