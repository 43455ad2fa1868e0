/*
 * Answers questions about items from their table rows and, where needed, from the player's
 * inventory, home and loaded settings. Overloads that take an id look up the row and pass it to
 * the row overload, whose null test turns an unknown id into false. Functions that depend on the
 * player start from CDUser::Mine() and test it for null themselves. Nothing is stored between
 * calls. IsEnoghInventorySlot is the exception among these queries in that it can also open a
 * window or a message.
 */
#include "game/items/VtUtilItem.h"

#include "data/indexes/VtNetGameData.h"
#include "data/rules/ItemLimit.h"
#include "data/rules/KnownItems.h"
#include "data/text/VtString.h"
#include "game/dress/CDChar.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_CraftType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_BuffType.h"
#include "generated/enums/Type_InvenTapType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/enums/Type_ItemUseType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "net/VtNetworkEtcData.h"
#include "ui/window/VtUIMode.h"

namespace VtUtil {

// UseAloneType counts only for a USEITEM whose UseType is ALONE, so a row of another type with a
// matching UseAloneType gives false. The null test must come first because the other tests read
// the row.
static bool IsUsedAlone(Row<DBC_ItemData> item, Type_ItemUseAloneType kind) {
    return item && item->ItemType == Ref_ItemType::USEITEM && item->UseType == Type_ItemUseType::ALONE &&
           item->UseAloneType == kind;
}

bool IsColorPotionItem(int32_t itemId) {
    return IsUsedAlone(DBC_ItemData::GetData(itemId, true), Type_ItemUseAloneType::COLORPOTION);
}
// Id 0 gives false without a table lookup.
bool IsRecipeItem(int32_t itemId) { return itemId && IsRecipeItem(DBC_ItemData::GetData(itemId, true)); }
bool IsRecipeItem(Row<DBC_ItemData> item) { return IsUsedAlone(item, Type_ItemUseAloneType::RECIPE); }
bool IsAmpouleItem(Row<DBC_ItemData> item) { return IsUsedAlone(item, Type_ItemUseAloneType::AMPLEPOTION); }
// The matching kind in the item table is USETOME.
bool IsPerfumeItem(Row<DBC_ItemData> item) { return IsUsedAlone(item, Type_ItemUseAloneType::USETOME); }
bool IsTreasureItem(Row<DBC_ItemData> item) { return IsUsedAlone(item, Type_ItemUseAloneType::BOXITEM); }
bool IsFavoriteItem(int32_t itemId) {
    // The value is looked up by the id's decimal text, so item 1204 is found under "1204".
    return VtNetworkEtcData::HasLoadedValue(eEtcDataType::FavoriteItem, std::to_string(itemId));
}

// MONEYITEM alone isn't enough: the row must also name a pet with a positive id.
bool IsPetItem(Row<DBC_ItemData> item) {
    return item && item->ItemType == Ref_ItemType::MONEYITEM && item->GetPetId > 0;
}

bool IsPossiblePlaceInRoom(int32_t itemId) { return IsPossiblePlaceInRoom(DBC_ItemData::GetData(itemId, true)); }
// Furniture and skins both pass, but not if the item has a craft object type, can be eaten or
// lacks IsFloor.
bool IsPossiblePlaceInRoom(Row<DBC_ItemData> item) {
    return item && item->ItemType == Ref_ItemType::PLACEITEM &&
           (item->PlaceType == Type_ItemPlaceType::FUNITURETYPE || item->PlaceType == Type_ItemPlaceType::SKINTYPE) &&
           item->CraftObjType == Ref_CraftType::NONE && !item->Eatable && item->IsFloor;
}

// The avatar's character id is cast to Ref_CharData and must be in the item's list, so an item
// with an empty list fits nobody.
bool IsCanWearItem(Row<DBC_ItemData> item) {
    const CDUser* me = CDUser::Mine();
    return item && me && item->ReqBodyTypeArray.Contains(Ref_CharData(me->Char->GetCharID()));
}

// The first buff id that has a table row decides the result. Ids without a row are skipped, and
// ids after the deciding one aren't read.
bool IsEffectBuffItem(Row<DBC_ItemData> item) {
    if (!item) return false;
    for (Ref_BuffDesc id : item->BuffDescArray)
        if (Row<DBC_BuffDesc> buff = DBC_BuffDesc::GetData(id, false))
            return buff->BuffType == Type_BuffType::BONEEFFECT;
    return false;
}

// A null item gets the default stack size, not 0.
int32_t GetItemMaxStack(Row<DBC_ItemData> item) {
    return item ? GetStackSize(*item) : VtNetConstants::DEFAULT_ITEM_MAXSTACK;
}

VtDBChar_eEquip ConvertEquipPart(Type_ItemCharSkinType skinType, int32_t accessorySlot) {
    if (skinType == Type_ItemCharSkinType::EYE) return VtDBChar_eEquip::Eye;
    if (skinType == Type_ItemCharSkinType::HAIR) return VtDBChar_eEquip::Hair;
    if (skinType == Type_ItemCharSkinType::CLOTHES) return VtDBChar_eEquip::Clothes;
    // Slot 3 becomes Accessory1 + 2, which relies on the four accessory values being consecutive.
    // Slots 0 and 5 fail the range test and end as Max.
    if (skinType == Type_ItemCharSkinType::ZACC && accessorySlot >= 1 && accessorySlot <= 4)
        return VtDBChar_eEquip(int32_t(VtDBChar_eEquip::Accessory1) + accessorySlot - 1);
    return VtDBChar_eEquip::Max;
}

Row<DBC_ItemData> GetCraftingGetItemData(Row<DBC_CraftingData> recipe) {
    // Without a recipe or a first product, the lookup below runs with id 0.
    const int32_t* product = recipe ? recipe->GetItemIdArray.At(0) : nullptr;
    return DBC_ItemData::GetData(product ? *product : 0, false);
}

std::string GetTitle(int32_t titleId) {
    // Ids of 0 or less skip the table and give an empty title, just like an id without a row.
    const Row<DBC_AchieveInfoTable> row = titleId > 0 ? DBC_AchieveInfoTable::GetData(titleId, true) : nullptr;
    return row ? row->GetTitleName() : "";
}

size_t FindMaxGradeIndex(const std::vector<Row<DBC_ItemData>>& items) {
    size_t best = 0;
    // The strict comparison keeps the earliest of equal grades: for null, 3, 5, 5 the index moves
    // from 0 to 1 to 2 and stays there. An empty list also gives 0, so callers must test for that
    // before they use the index.
    for (size_t i = 1; i < items.size(); ++i)
        if (items[i] && (!items[best] || items[i]->Grade > items[best]->Grade)) best = i;
    return best;
}

bool IsHaveGroupItem(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item) return false;
    const VtNetGameData& index = VtNetGameData::Get();
    const int32_t subGroup = index.GetSubGroupId(item);
    // An item without a positive sub-group has no relatives to look for, so even owning the item
    // itself gives false here.
    if (subGroup <= 0) return false;
    // Both ids must match; an item with the same sub-group number in another item group doesn't
    // count.
    const auto isOfGroup = [&](Row<DBC_ItemData> other) {
        return other && other->ItemGroupId == item->ItemGroupId && index.GetSubGroupId(other) == subGroup;
    };
    const CDUser* me = CDUser::Mine();
    // Inventory stacks and placed objects both offer ItemData(), so this projection lets one test
    // serve both lists. The home is searched only if the inventory has no match.
    const auto getItem = [](const auto& held) { return held->ItemData(); };
    return me && (std::ranges::any_of(me->Inventory->StackItemList.OfGroup(item->ItemGroupId), isOfGroup, getItem) ||
                  std::ranges::any_of(me->Home->GetFieldObjectsByItemGroupId(item->ItemGroupId), isOfGroup, getItem));
}

bool IsEnoghInventorySlot(int32_t itemId, int32_t addCount, const List<int32_t>& consumedIds,
                          const List<int32_t>& consumedCounts) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    const CDUser* me = CDUser::Mine();
    if (!item) return false;
    // An item that takes no slot fits even without a user, so this test must stay ahead of the one
    // for me.
    if (!item->UseSlot) return true;
    if (!me) return false;
    if (item->ItemType != Ref_ItemType::CLOTHITEM) {
        if (me->IsEnoughInventorySlotCount(itemId, addCount, consumedIds, consumedCounts)) return true;
        VtUIWindowPopupExtend::OfferLargerBag(Ref_MessageBox::Craft_Failed_No_Space);
        return false;
    }

    // From here on the item is clothing, which uses unique slots. Enough free slots settle the
    // matter at once; otherwise the second check also takes the consumed items into account.
    const CDInventory& inventory = *me->Inventory;
    if (inventory.RemainUniqueSlotCount >= addCount ||
        me->IsEnoughInventorySlotCount(item->ItemType, addCount, consumedIds, consumedCounts))
        return true;
    // The order decides what the player sees. At the maximum no extension can help, so only the
    // message about space appears. Below it, a dress room that can't be expanded gets its own
    // message, and otherwise the extension window opens.
    if (inventory.MaxUniqueSlotCount() >= VtNetGameData::Get().DressRoomSlotMaxCount)
        VtString::MsgBox(Ref_MessageBox::Craft_Failed_No_Space);
    else if (!inventory.IsDressRoomInvenExpand())
        VtString::MsgBox(Ref_MessageBox::MailBox_Failed_No_Dressroom);
    else if (VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend())
        popup->ShowDressRoomExtendWindow();
    return false;
}

std::vector<std::shared_ptr<CDInventoryStackItem>> GetReformList() {
    const CDUser* me = CDUser::Mine();
    if (!me) return {};
    // Stacks whose item has no row are left out, as are placeable items without decoration points.
    return me->Inventory->StackItemList.FindAll([](const CDInventoryStackItem& stack) {
        const Row<DBC_ItemData> item = stack.ItemData();
        return item && item->InvenTapType == Type_InvenTapType::PLACETAP && item->DecoPoint > 0;
    });
}

bool IsOpenRoomFieldZone(int32_t fieldId) {
    const CDUser* me = CDUser::Mine();
    const VtNetGameData& index = VtNetGameData::Get();
    // The zones' states are kept in the main field, while the list of zones to check comes from
    // fieldId itself.
    const CDHome::Field mainField = me ? me->Home->GetFieldByFieldID(index.GetMainFieldID(fieldId)) : nullptr;
    if (!mainField) return false;
    // A zone that the player's field doesn't have counts as closed. A field without a zone list
    // has nothing closed and gives true.
    if (const auto zones = index.GetZoneList(fieldId))
        for (const auto& [id, zone] : *zones)
            if (const CDField::Zone own = mainField->GetZoneByGroupID(zone->ZoneGroupId);
                !own || own->ZoneState != eVtZoneState::Opened)
                return false;
    return true;
}

}  // namespace VtUtil
