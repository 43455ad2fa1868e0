/*
 * Translates an item row, a count, dye colours and an optional reform row into the observed values
 * that a layout binds to. The constructors lead to InitItemSlot, which stores the rows and then
 * fills the values through the setters. UpdateItemSlotCount can be called again later to change
 * only the counts; it works from the stored rows.
 */
#include "game/items/slots/CDOutGameItemSlot.h"

#include "game/items/CDInventoryItem.h"
#include "game/items/slots/ItemTexts.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDOutGameItemSlot, Context, OBSERVED(ItemIconName), OBSERVED(ItemIconAtlas), OBSERVED(ItemCount),
         OBSERVED(ItemGrade), OBSERVED(IsShowCount), OBSERVED(TotalHaveItemCount), OBSERVED(IsShowTotalHaveCount),
         OBSERVED(IsShowGrade), OBSERVED(IsEmpty), OBSERVED(ItemGradeType), OBSERVED(ItemName), OBSERVED(ItemDesc),
         OBSERVED(IsShowSizeInfo), OBSERVED(ItemSize), OBSERVED(FreeSlot_Inven), OBSERVED(FreeSlot_DressRoom),
         OBSERVED(ItemSkinColorA), OBSERVED(ItemSkinA_AtlasType), OBSERVED(ItemSkinA_SpriteName),
         OBSERVED(ItemSkinA_IsShow), OBSERVED(ItemSkinColorAId), OBSERVED(ItemSkinColorB),
         OBSERVED(ItemSkinB_AtlasType), OBSERVED(ItemSkinB_SpriteName), OBSERVED(ItemSkinB_IsShow),
         OBSERVED(ItemSkinColorBId), OBSERVED(ItemBuildUp))

CDOutGameItemSlot::CDOutGameItemSlot(const CDInventoryStackItem* stack) {
    // A null stack leaves all defaults, so IsEmpty stays false, unlike for the item id 0.
    if (stack) *this = CDOutGameItemSlot(stack->Item_ID, stack->Item_Count());
}

CDOutGameItemSlot::CDOutGameItemSlot(int32_t itemId, int32_t count) {
    if (itemId == 0)
        SetIsEmpty(true);
    else
        InitItemSlot(DBC_ItemData::GetData(itemId, true), count);
}

CDOutGameItemSlot::CDOutGameItemSlot(Row<DBC_ItemData> item, int32_t count) { InitItemSlot(item, count); }

void CDOutGameItemSlot::InitItemSlot(Row<DBC_ItemData> item, int32_t Item_Count, int32_t SkinColorAId,
                                     int32_t SkinColorBId, Row<DBC_ReformItemData> reformData) {
    SetIsEmpty(false);
    // On a slot that is already filled, an unknown item changes only IsEmpty; the earlier rows and
    // texts stay.
    if (!item) return;
    // Both rows must be stored before the calls below: SetColorLayers dereferences dbcItemData
    // without a check, and UpdateItemSlotCount chooses the id to count from them.
    dbcItemData = item;
    dbcReformmData = reformData;

    SetItemIconAtlas(item->AtlasType);
    SetItemIconName(ItemTexts::GetIconName(item->AtlasType, item->IconId));
    SetColorLayers(SkinColorAId, SkinColorBId);
    UpdateItemSlotCount(Item_Count);
    // Must come after UpdateItemSlotCount, which turns this flag on whenever the player owns the
    // item. In modes other than Shop_NPC it is turned off again here.
    if (VtUIMode::Current() != eVtUIMode::Shop_NPC) SetIsShowTotalHaveCount(false);

    SetItemName(ItemTexts::GetName(*item, reformData));
    SetItemBuildUp(ItemTexts::GetReformMark(reformData));
    SetItemDesc(ItemTexts::GetDescription(*item));
    // Both sides must be above 0, so an item with a width of 2 and a height of 0 shows no size.
    SetIsShowSizeInfo(item->PlaceWidth > 0 && item->PlaceHeight > 0);
    SetItemSize(ItemTexts::GetSize(item->PlaceWidth, item->PlaceHeight));
    // An item that uses a slot sets neither flag. One that uses none sets exactly one of them: the
    // dressing room's if it is unique, the bag's if not.
    SetFreeSlot_Inven(!item->UseSlot && !item->IsUnique);
    SetFreeSlot_DressRoom(!item->UseSlot && item->IsUnique);
}

void CDOutGameItemSlot::SetColorLayers(int32_t colorIdA, int32_t colorIdB) {
    const DBC_ItemData& item = *dbcItemData;
    const VtUtil::SkinColorLayers layers = VtUtil::SetIconSkinColorBGLayer(&item, colorIdA, colorIdB);
    SetItemSkinA_AtlasType(item.AtlasType);
    SetItemSkinA_SpriteName(item.IconId_ColorA);
    SetItemSkinColorA(layers.colorA);
    // A layer needs both the permission from the colour lookup and a sprite of its own, so an item
    // without a second sprite never shows layer B.
    SetItemSkinA_IsShow(layers.showA && !item.IconId_ColorA.empty());
    SetItemSkinB_AtlasType(item.AtlasType);
    SetItemSkinB_SpriteName(item.IconId_ColorB);
    SetItemSkinColorB(layers.colorB);
    SetItemSkinB_IsShow(layers.showB && !item.IconId_ColorB.empty());
}

void CDOutGameItemSlot::UpdateItemSlotCount(int32_t Item_Count) {
    SetItemCount(Item_Count);
    SetIsShowCount(Item_Count > 1);
    const CDUser* player = CDUser::Mine();
    // The slot's own count is already set by now. Without an item or a player, the owned total and
    // its flag keep their previous values.
    if (!dbcItemData || !player) return;
    // A reformed item is counted under the id in its reform row, not under that of the base item.
    const int32_t owned = player->GetItemCurrentCount(bReform() ? dbcReformmData->ItemId : dbcItemData->ItemId);
    SetTotalHaveItemCount(ItemTexts::GetShortCount(owned));
    SetIsShowTotalHaveCount(owned > 0);
}
