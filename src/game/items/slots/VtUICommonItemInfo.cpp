/*
 * Fills a panel that can describe an item, a recipe, a zone, a room or a dye. CDCommonItemInfo
 * holds the observed values and also sets the panel's sprite and object display directly, which is
 * why its setters take the panel. The setters for recipes and dyes first run SetItemDataInfo and
 * then overwrite part of its result, so their order matters. ItemId links the two classes: a click
 * opens the information window for it, and 0 means that there is nothing to open.
 */
#include "game/items/slots/VtUICommonItemInfo.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/CDOutGameItemSlot.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUtilItem.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eItemState.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUICommonItemInfo, VtUIListViewItem, FIELD(m_ObjectHandler), FIELD(m_ItemIconSprite))
HANDLERS(VtUICommonItemInfo, HANDLER(OnClick_ShowItemInfo))
DESCRIBE(CDCommonItemInfo, Context, OBSERVED(IsShowItemIcon), OBSERVED(ItemIconName), OBSERVED(ItemName),
         OBSERVED(ItemDesc), OBSERVED(IsShowSizeInfo), OBSERVED(ItemSize), OBSERVED(ItemCount),
         OBSERVED(IsShowItemCount), OBSERVED(IconAtlasType), FIELD(BaseItemInfo))

void VtUICommonItemInfo::OnClick_ShowItemInfo() {
    // The cast gives null if the panel has no context or one of another type, and the click is
    // then ignored.
    const auto* info = dynamic_cast<const CDCommonItemInfo*>(GetContext().get());
    if (!info || info->ItemId == 0) return;
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
        window->SetShowCommonItemInfo(info->ItemId, eItemState::None, info->NewItemID);
}

// Created with the context, so the setters use BaseItemInfo without a null check.
CDCommonItemInfo::CDCommonItemInfo() : BaseItemInfo(std::make_shared<CDOutGameItemSlot>()) {}

void CDCommonItemInfo::SetItemDataInfo(VtUICommonItemInfo& panel, Row<DBC_ItemData> item, int32_t count,
                                       int32_t newItemId, Row<DBC_ReformItemData> reformData) {
    if (!item) return;
    ItemId = item->ItemId;
    NewItemID = newItemId;
    // A reform row counts only together with a reformed newItemId. If that id has level 0, the
    // plain name is shown even when a row was passed.
    if (ItemTexts::GetReformLevel(newItemId) == 0) reformData = nullptr;
    SetSprite(panel, *item);
    // The slot context is given a count of 1; the real count is published by SetCountInfo below.
    BaseItemInfo->InitItemSlot(item, 1, 0, 0, reformData);
    SetNameInfo(ItemTexts::GetName(*item, reformData), ItemTexts::GetDescription(*item));
    SetSizeInfo(item->PlaceWidth, item->PlaceHeight);
    SetCountInfo(count);
}

void CDCommonItemInfo::SetCraftingDataInfo(VtUICommonItemInfo& panel, Row<DBC_CraftingData> recipe, int32_t count) {
    const Row<DBC_ItemData> result = VtUtil::GetCraftingGetItemData(recipe);
    if (!result) return;
    // NewItemID is passed back in so that it keeps its value. The recipe's own name and
    // description must be set afterwards, since this call writes those of the resulting item.
    SetItemDataInfo(panel, result, count, NewItemID);
    SetNameInfo(recipe->GetName(), recipe->GetDesc());
}

void CDCommonItemInfo::SetZoneListInfo(VtUICommonItemInfo& panel, Row<DBC_ZoneList> zone) {
    if (!zone) return;
    // SetPlaceInfo resets ItemId, so a click on a zone opens no item window. The same holds for
    // rooms.
    SetPlaceInfo(panel, zone->AtlasType, zone->IconId);
    SetNameInfo(zone->GetName(), zone->GetDesc());
}

void CDCommonItemInfo::SetRoomUpgradeInfo(VtUICommonItemInfo& panel, Row<DBC_FieldList> room) {
    if (!room) return;
    SetPlaceInfo(panel, room->FieldAtlasType, room->FieldIcon);
    SetNameInfo(room->GetName(), room->GetDesc());
}

void CDCommonItemInfo::SetDyeItemInfo(VtUICommonItemInfo& panel, Row<DBC_ItemData> dye) {
    if (!dye) return;
    SetItemDataInfo(panel, dye, 1, NewItemID);
    // Must follow SetItemDataInfo, which has just stored the dye's id. With 0, a click on the dye
    // does nothing. The size below likewise replaces the one from the dye's row.
    ItemId = 0;
    SetSizeInfo(1, 1);
}

void CDCommonItemInfo::SetItemIcon(VtUICommonItemInfo* panel, const std::string& iconName, Type_AtlasType atlasType) {
    if (!panel) return;
    // Removes furniture left by an earlier item, which would otherwise stay visible with the new
    // icon. The skin layers below are hidden for the same reason.
    if (panel->m_ObjectHandler) panel->m_ObjectHandler->DespawnObject();
    SetIcon(*panel, atlasType, iconName, true);
    BaseItemInfo->SetItemSkinA_IsShow(false);
    BaseItemInfo->SetItemSkinB_IsShow(false);
}

void CDCommonItemInfo::SetPlaceInfo(VtUICommonItemInfo& panel, Type_AtlasType atlasType, const std::string& iconName) {
    ItemId = 0;
    SetItemIcon(&panel, iconName, atlasType);
    SetSizeInfo(1, 1);
    // A count of 0 hides the count, because only counts above 1 are shown.
    SetCountInfo(0);
}

void CDCommonItemInfo::SetSprite(VtUICommonItemInfo& panel, const DBC_ItemData& item) {
    // The result tells whether the item is drawn as an icon. If it is not, SetIcon hides the icon
    // sprite but still publishes the icon's name.
    const bool hasIcon = VtUtil::SetKit2dSprite(panel.m_ObjectHandler.Get(), &item, panel.m_ItemIconSprite.Get());
    SetIcon(panel, item.AtlasType, item.IconId, hasIcon);
}

void CDCommonItemInfo::SetIcon(VtUICommonItemInfo& panel, Type_AtlasType atlasType, const std::string& name,
                               bool isShown) {
    SetIconAtlasType(atlasType);
    SetItemIconName(ItemTexts::GetIconName(atlasType, name));
    SetIsShowItemIcon(isShown);
    VtUtil::SetActive(panel.m_ItemIconSprite.Get(), isShown);
    if (isShown) VtUtil::SetAtlasSprite(panel.m_ItemIconSprite.Get(), atlasType, name);
}

void CDCommonItemInfo::SetNameInfo(const std::string& name, const std::string& description) {
    SetItemName(name);
    SetItemDesc(description);
}

void CDCommonItemInfo::SetSizeInfo(int32_t width, int32_t height) {
    // If either side is 0 or less the size is hidden, although its text is still written, for
    // example "0X0".
    SetIsShowSizeInfo(width > 0 && height > 0);
    SetItemSize(ItemTexts::GetSize(width, height));
}

void CDCommonItemInfo::SetCountInfo(int32_t count) {
    SetItemCount(count);
    SetIsShowItemCount(count > 1);
}
