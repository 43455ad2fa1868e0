/*
 * Fills analytics records from server replies and lists of buffs. The SetByDB functions pair old
 * ids with new ones, partly by looking up the player's present state, while SetModifiedInfo merges
 * two lists under shared descriptions. Repeated calls add to a record and don't clear it.
 */
#include "game/analytics/TPRecords.h"

#include "data/rules/VtUtilBuff.h"
#include "engine/base/Format.h"
#include "game/dress/CDChar.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ValueFormatType.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/net/items.h"

DESCRIBE(TPShopBuyInfo, void, FIELD(shopTabId), FIELD(totalPrice), FIELD(setId), FIELD(isSelectAll),
         FIELD(setItemIndexList), FIELD(goodsId), FIELD(goodsCount))
DESCRIBE(TPCraftInfo, void, FIELD(itemId), FIELD(itemCount), FIELD(craftObjItemId), FIELD(materialItemID_CountDic))
DESCRIBE(TPFieldEditInfo, void, FIELD(sellItemID_CountDic), FIELD(remove_ItemIdList), FIELD(add_ItemIdList))

namespace {

// The item id of one of the player's unique items, or 0.
int32_t ItemIdOf(int64_t uniqueKey) {
    const CDUser* me = CDUser::Mine();
    const auto item = me ? me->Inventory->GetUniqItemByUniqueKey(uniqueKey) : nullptr;
    return item ? item->Item_ID : 0;
}

// Builds the text that identifies a buff in the report. A buff without a description row or format
// row gives nullopt, and the callers leave it out.
std::optional<std::string> Describe(const BuffValueInfo& buff) {
    const Row<DBC_BuffDesc> row = DBC_BuffDesc::GetData(buff.BuffDesc, true);
    const Row<DBC_ValueFormatType> format = row ? DBC_ValueFormatType::GetData(row->ValueFormat, true) : nullptr;
    if (!format) return std::nullopt;
    if (!row->ValueInDesc) return row->GetDesc();
    return Format(row->GetDesc(), VtUtil::GetBuffValueFormat(format, buff.GetValue()));
}

}  // namespace

void TPCharPartsModifiedInfo::SetByDB(const CharChangePartRes& res) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    for (const auto& [partType, newId] : res.charPartChangeInfos) {
        const int32_t oldId = me->Char->GetCharPartID(Type_CharPartType(partType));
        // Parts that the reply repeats unchanged are left out.
        if (oldId != newId) partsType_PartsIdDic[partType] = {oldId, newId};
    }
}

void TPEquipItemModifiedInfo::SetByDB(const CharChangeEquipRes& res) {
    for (const ChangingEquipmentInfo& change : res.chagedEquipments)
        equipChangeItemIdList.push_back({ItemIdOf(change.oldItemId), ItemIdOf(change.newItemId)});
    // In the pairs above, 0 stands for an empty place. A sale without a known item has no such
    // meaning, so it is skipped.
    for (const int64_t key : res.sellDressroomItemIds)
        if (const int32_t itemId = ItemIdOf(key)) sellItemIdList.push_back(itemId);
}

void TPEquipItemModifiedInfo::SetByDB(const UnequipAllAvatarEquipedItemRes& res) {
    if (!res.modifiedUserDressroomItemInfo) return;
    // The item ids come from the reply itself, so the inventory isn't needed here. The 0 records
    // that nothing replaces the item.
    for (const auto& [key, item] : res.modifiedUserDressroomItemInfo->updated)
        equipChangeItemIdList.push_back({item.itemId, 0});
}

void TPBuffModifiedInfo::SetModifiedInfo(const std::vector<BuffValueInfo>& beforeBuffValueInfoList,
                                         const std::vector<BuffValueInfo>& afterBuffValueInfoList) {
    // The first access creates an entry of zeros. A buff with 5 before and 8 after gives {5, 8}
    // under one description, and one that is just in the later list gives {0, 8}. If a list
    // repeats a description, its last value stays.
    for (const BuffValueInfo& buff : beforeBuffValueInfoList)
        if (const auto key = Describe(buff)) buffDesc_ValuePairDic[*key].beforeValue = buff.GetValue();
    for (const BuffValueInfo& buff : afterBuffValueInfoList)
        if (const auto key = Describe(buff)) buffDesc_ValuePairDic[*key].afterValue = buff.GetValue();
}
