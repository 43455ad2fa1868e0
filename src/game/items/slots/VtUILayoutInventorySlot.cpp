/*
 * Fills a cell of an inventory list from its ItemSlotData and reacts to taps on it.
 * OnSpawnedDrawItem draws the data and OnDespawnedDrawItem gives up the object, and since a cell
 * can get other data later, the drawing code must also reset what an earlier item left behind.
 * While the dye screen is shown, the cell reads that screen's selection to mark itself. A tap goes
 * from OnClick to OnDrawItemClick, which opens a window, changes the dye selection or passes to
 * ShowInZone, depending on the data.
 */
#include "game/items/slots/VtUILayoutInventorySlot.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/VtUIWindowRecipeInfo.h"
#include "game/dress/CDChar.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/dye/VtUIWindowTooltipDyeColor.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/boxes/VtUIWindowTreasureBox.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDUser.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/FieldType.h"
#include "ui/layout/RowIndicator.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutInventorySlot, VtUILayoutDrawItem, FIELD(m_ItemSlotInfo), FIELD(m_ObjectHandler), FIELD(m_Toggle),
         FIELD(m_ToggledObjects), FIELD(DragDropInvisibleList), FIELD(m_CustomColor), FIELD(m_DragDropCloneLocalScale))

using ItemSlotData = VtUILayoutInventorySlot::ItemSlotData;

// The other constructors delegate to this one and then add their item. IsDragDrop starts as true
// only for Edit_Inven, and not while Constants::IsStartTutorial is set.
ItemSlotData::ItemSlotData(InvenType type, bool isDefaultClickProcess, eVtIndicatorOption option)
    : IndicatorOption(option),
      invenType(type),
      IsDragDrop(type == InvenType::Edit_Inven && !Constants::IsStartTutorial),
      m_IsDefaultClickProcess(isDefaultClickProcess) {}

ItemSlotData::ItemSlotData(std::shared_ptr<CDInventoryStackItem> item, InvenType type, bool isDefaultClickProcess,
                           eVtIndicatorOption option, bool isForceHideFree)
    : ItemSlotData(type, isDefaultClickProcess, option) {
    IsForceHideFree = isForceHideFree;
    m_Item = std::move(item);
    // An empty stack is still kept in m_Item, but it gets no row, so Item() can be set while
    // IsEmpty() is true.
    if (m_Item && !m_Item->IsEmpty) SetItem(m_Item->Item_ID, m_Item->Item_Count());
}

ItemSlotData::ItemSlotData(std::shared_ptr<CDInventoryUniqItem> item, InvenType type, bool isDefaultClickProcess,
                           eVtIndicatorOption option)
    : ItemSlotData(type, isDefaultClickProcess, option) {
    m_UniqItem = std::move(item);
    if (m_UniqItem) SetItem(m_UniqItem->Item_ID, m_UniqItem->Item_Count());
}

ItemSlotData::ItemSlotData(std::shared_ptr<CDFieldObject> object, InvenType type, bool isDefaultClickProcess,
                           eVtIndicatorOption option)
    : ItemSlotData(type, isDefaultClickProcess, option) {
    // A placed object is already on the field, so this overrides what the shared constructor
    // chose, even for Edit_Inven.
    IsDragDrop = false;
    m_FieldObject = std::move(object);
    if (m_FieldObject) SetItem(m_FieldObject->Item_ID(), 1);
}

void ItemSlotData::SetItem(int32_t itemId, int32_t count) {
    m_ItemId = itemId;
    // IsEmpty() tests this row and not the id. If the lookup gives null, the slot counts as free
    // although m_ItemId and m_ItemCount are set.
    m_ItemData = DBC_ItemData::GetData(itemId, true);
    m_ItemCount = count;
}

namespace {

// Chooses the window by the kind of item. If the window for a recipe or a treasure box is missing,
// nothing opens; the item information is not used as a substitute.
void ShowStackInfo(const std::shared_ptr<CDInventoryStackItem>& stack, const DBC_ItemData& item) {
    if (VtUtil::IsRecipeItem(&item)) {
        if (VtUIWindowRecipeInfo* window = VtUIMode::WindowRecipeInfo()) window->ShowRecipeInfo(stack);
    } else if (VtUtil::IsTreasureItem(&item)) {
        if (VtUIWindowTreasureBox* window = VtUIMode::WindowTreaseurBox())
            window->ShowTreasureBox(stack, DBC_BoxData::GetData(item.BoxId, true), false);
    } else if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo()) {
        const CDUser* player = CDUser::Mine();
        window->ShowItemInfo(stack, {}, {}, true, ObjectManager::GetCurFieldType() == FieldType::Association,
                             player && player->HaveEditAuthority());
    }
}

}  // namespace

eVtLayoutSpawnResult VtUILayoutInventorySlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = MyItemSlotData();
    if (!data) return eVtLayoutSpawnResult::None;
    // This must come before ShowItem, because UpdateDyeInfo may select the cell again there.
    SetSelected(false);
    if (m_ItemSlotInfo) {
        if (data->IsEmpty())
            m_ItemSlotInfo->EmptySlot();
        else
            ShowItem(*data);
        m_ItemSlotInfo->ShowObject(m_ObjectHandler.Get(), data->ItemData(), GetListRect(*this));
    }
    // Stacks, placed objects and free slots pass 0 for both colours, which replaces those of an
    // earlier piece of clothing.
    const CDInventoryUniqItem* clothing = data->UniqItem().get();
    VtUtil::SetCustomColor(m_CustomColor.Get(), clothing ? clothing->SkinColorIdA() : 0,
                           clothing ? clothing->SkinColorIdB() : 0);
    return eVtLayoutSpawnResult::None;
}

// The caller must have checked IsEmpty(), because the row is dereferenced at once. m_ItemSlotInfo
// must also be set.
void VtUILayoutInventorySlot::ShowItem(const ItemSlotData& data) {
    const DBC_ItemData& item = *data.ItemData();
    if (const CDInventoryUniqItem* clothing = data.UniqItem().get()) {
        m_ItemSlotInfo->SetItemSlot(*clothing, GetListRect(*this));
    } else {
        // Only a stack in the main inventory is marked as new; the same stack in an edit list is
        // not.
        const bool isNew = data.Item() && data.Item()->isNewItem && data.invenType == InvenType::Main_Inven;
        m_ItemSlotInfo->SetItemSlot(&item, data.ItemCount(),
                                    {.IsForceHideFree = data.IsForceHideFree,
                                     .parentRect = GetListRect(*this),
                                     .isNewItemMark = isNew,
                                     .Item_Id = data.ItemId()});
    }
    if (const VtUIWindowDyeMain* dyeScreen = VtUIMode::WindowDyeMain().IfShown()) UpdateDyeInfo(*dyeScreen);
    // The badge is switched both ways, because the cell may have shown a worn item before.
    VtUtil::SetActive(m_ItemSlotInfo->m_BadgeEquip.Get(), data.UniqItem() && ItemCheckEquip(*data.UniqItem()));
    m_ItemSlotInfo->SetFavorite(VtUtil::IsFavoriteItem(item.ItemId));
    if (data.ShowSize)
        m_ItemSlotInfo->SetItemSize(item.PlaceWidth, item.PlaceHeight);
    else
        VtUtil::SetActive(m_ItemSlotInfo->m_SizeAlignWidget.Get(), false);
    if (data.IndicatorOption != eVtIndicatorOption::None) UpdateIndicator();
    isShowIndicator = true;
}

void VtUILayoutInventorySlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
    UpdateIndicator();
}

void VtUILayoutInventorySlot::UpdateIndicator() {
    if (!m_ItemSlotInfo) return;
    const eVtIndicatorOption option = TakeIndicator(MyItemSlotData());
    // The flag is updated together with the highlight, because OnDrawItemClick uses it to decide
    // whether a tutorial lets a tap through.
    isShowIndicator = option != eVtIndicatorOption::None;
    isShowIndicator ? m_ItemSlotInfo->SpawnIndicator(option) : m_ItemSlotInfo->DespawnIndicator();
}

void VtUILayoutInventorySlot::UpdateDyeInfo(const VtUIWindowDyeMain& dyeScreen) {
    const ItemSlotData* data = MyItemSlotData();
    if (!data || !m_ItemSlotInfo) return;
    m_ItemSlotInfo->UpdateDyeInfo(dyeScreen.DyeStackItemData(), dyeScreen.TargetItemData(), data->ItemData());
    // A stack is compared by client key and clothing by unique key. Placed objects match neither
    // and stay unselected.
    SetSelected((data->Item() && ItemCheckSelect(*data->Item())) ||
                (data->UniqItem() && ItemCheckSelect(*data->UniqItem())));
}

bool VtUILayoutInventorySlot::ItemCheckSelect(const CDInventoryStackItem& dye) {
    const VtUIWindowDyeMain* dyeScreen = VtUIMode::WindowDyeMain().IfShown();
    return dyeScreen && dye.Item_ClientKey == dyeScreen->SelectDyeItem_ClientKey();
}

bool VtUILayoutInventorySlot::ItemCheckSelect(const CDInventoryUniqItem& item) {
    const VtUIWindowDyeMain* dyeScreen = VtUIMode::WindowDyeMain().IfShown();
    return dyeScreen && item.Item_UniqueKey == dyeScreen->SelectItem_UniqueKey();
}

bool VtUILayoutInventorySlot::ItemCheckEquip(const CDInventoryUniqItem& item) {
    const CDUser* player = CDUser::Mine();
    return player && VtUIMode::WindowDyeMain().IsShown() && player->Char->IsEquipItem(item);
}

void VtUILayoutInventorySlot::SetSelected(bool isSelected) {
    VtUtil::SetToggle(m_Toggle.Get(), isSelected);
    if (m_ToggledObjects) m_ToggledObjects->SetActive(isSelected, true);
}

void VtUILayoutInventorySlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutInventorySlot::OnDrawItemClick() {
    const VtTutorialManager* tutorial = VtTutorialManager::Running();
    // A running tutorial blocks the tap if it has locked the interface or if isShowIndicator is
    // false. Without a tutorial, neither is considered.
    if (tutorial && (tutorial->Lock_UI_Open || !isShowIndicator)) return;
    if (!MyItemSlotData() || MyItemSlotData()->IsEmpty()) return;
    const ItemSlotData data = *MyItemSlotData();  // a copy, because the calls below may rebuild the list
    VtUIWindowDyeMain* dyeScreen = VtUIMode::WindowDyeMain().IfShown();
    if (data.IsDefaultClickProcess()) {
        // By default a stack opens its information, and clothing is selected in the dye screen if
        // that is shown. A tap on a placed object does nothing here.
        if (data.Item()) ShowStackInfo(data.Item(), *data.ItemData());
        if (data.UniqItem() && dyeScreen) dyeScreen->SelectItem(data.UniqItem());
    } else if (dyeScreen && data.Item()) {
        ChooseDye(*dyeScreen, data);
    } else {
        // Reached for a placed object, for clothing, and for a stack while the dye screen is
        // hidden.
        ShowInZone(data);
    }
}

void VtUILayoutInventorySlot::ChooseDye(VtUIWindowDyeMain& dyeScreen, const ItemSlotData& data) {
    // A second tap on the selected dye clears the selection. The check must come before
    // SetDyeItem, which changes the selection that it reads.
    const bool isChosen = !ItemCheckSelect(*data.Item());
    dyeScreen.SetDyeItem(isChosen ? data.Item() : nullptr);
    if (VtUIWindowTooltipDyeColor* tooltip = isChosen ? VtUIMode::WindowTooltipDyeColor().Get() : nullptr)
        tooltip->ShowTooltipColor(data.ItemData(), GetNode(), true);
}
