/*
 * Keeps the copies that the player has placed but not paid for, and derives the displayed numbers
 * and the purchase records from them. The list is in the order of placing: AddBuyItem appends, and
 * SetPrevBuyItem takes from the end. ClearAllBuyItem also takes the copies off the field, while
 * LeaveBoughtItems only forgets them. SetByShopGoods chooses the item that
 * UpdateShopEditBottomInfo needs for its texts, so it comes first. The places of harvested trees
 * are stored separately and survive these calls.
 */
#include "game/shop/placing/CDShopEditBottom.h"

#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/farm/CDFarm.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/CDLevelInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/net/shop.h"

DESCRIBE(CDShopEditBottom, Context, OBSERVED(IsShowSlider), OBSERVED(SliderMaxCount), OBSERVED(CurrentBuyCount),
         OBSERVED(CountInfoText), OBSERVED(IsShowCountInfo), OBSERVED(DecoInfo), OBSERVED(IsShowDecoInfo),
         OBSERVED(IsEnableAddCountButton), OBSERVED(IsEnableMinusCountButton))

static bool IsCopy(const Ref<VtPlacementObject>& object) { return object && object->contextData; }

// The record in the edit field and the object in ObjectManager are removed separately. The client
// key finds both, so it is read before either is removed.
static void TakeOffField(const Ref<VtPlacementObject>& copy) {
    if (!IsCopy(copy)) return;
    const int64_t clientKey = copy->FieldObject_ClientKey();
    CDEditModeField& field = *CDEditMode::Get()->EditField;
    if (const CDField::FieldObject record = field.GetFieldObjectByClientKey(clientKey))
        field.RemoveFieldObject(record.get());
    if (ObjectManager::instance) ObjectManager::instance->RemoveFurniture(clientKey, true);
}

void CDShopEditBottom::SetByShopGoods(const DBC_ShopGoods& goods, int32_t maxCount, int32_t count) {
    m_CurrentItemData = DBC_ItemData::GetData(goods.ItemId, true);
    if (!m_CurrentItemData) return;
    SetIsShowSlider(maxCount > 1);
    // Must be set before UpdateShopEditBottomInfo, because CheckButton compares the current count
    // with it.
    SetSliderMaxCount(maxCount);
    SetIsShowCountInfo(m_CurrentItemData->IsLimit);
    SetIsShowDecoInfo(m_CurrentItemData->DecoPoint != 0);
    UpdateShopEditBottomInfo(count);
}

void CDShopEditBottom::UpdateShopEditBottomInfo(int32_t count) {
    SetCurrentBuyCount(count);
    // Needs only the counts, so the buttons are updated even if the item or the user is missing.
    CheckButton();
    const CDUser* me = CDUser::Mine();
    if (!m_CurrentItemData || !me) return;
    SetCountInfoText(CDEditMode::Get()->GetItemCountText(me->LevelInfo->UserLevel(), m_CurrentItemData, 0));
    SetDecoInfo(count * m_CurrentItemData->DecoPoint);
}

void CDShopEditBottom::CheckButton() {
    const bool isBlocked = EditAreaCtrl::instance && EditAreaCtrl::instance->isItemOnImpossible;
    // A blocked tile disables only the plus button, so the player can still take the held copy
    // back. With a count of 1 and a maximum of 1, both buttons are off.
    SetIsEnableAddCountButton(!isBlocked && CurrentBuyCount() < SliderMaxCount());
    SetIsEnableMinusCountButton(CurrentBuyCount() > 1);
}

void CDShopEditBottom::AddBuyItem(VtPlacementObject& object) { m_BuyGoodsList.emplace_back(&object); }

int32_t CDShopEditBottom::GetContinuousBuyGoodsCount() const {
    return int32_t(std::ranges::count_if(m_BuyGoodsList, IsCopy));
}

List<ContinuousBuyGoods> CDShopEditBottom::GetContinuousBuyGoods(const DBC_ShopGoods& goods) const {
    auto records = List<ContinuousBuyGoods>::Empty();
    // The price of one copy is looked up once and written into each record: three copies at 100
    // give three records of 100, not one of 300.
    const std::optional<int32_t> price = VtRequest::GetTotalPriceByItemBuy(goods.ShopID, 0, 1);
    for (const Ref<VtPlacementObject>& copy : m_BuyGoodsList) {
        if (!price || !IsCopy(copy)) continue;
        // The return value is unused, so the call matters only for its effects. It comes before
        // the fields of contextData are read.
        copy->GetSaveData();
        const CDFieldObject& place = *copy->contextData;
        ContinuousBuyGoods& record = records.emplace_back();
        record.itemId = goods.ItemId;
        record.itemValue = goods.ItemValue;
        record.totalItemPrice = *price;
        record.zoneSeq = place.Zone_UniqueKey;
        record.parentId = place.Parent_UniqueKey;  // for an object on a table, the tile is relative to the table
        record.posX = place.baseTileCoord_X;
        record.posY = place.baseTileCoord_Y;
        record.isFlip = place.isFlip;
    }
    return records;
}

void CDShopEditBottom::SetPrevBuyItem() {
    // The first copy stays, so the player keeps one to move.
    if (m_BuyGoodsList.size() < 2) return;
    // The held object is let go before its copy is removed from the field.
    if (ObjectManager::instance) ObjectManager::instance->ClearAttatchObject();
    TakeOffField(m_BuyGoodsList.back());
    m_BuyGoodsList.pop_back();
    if (m_BuyGoodsList.back()) m_BuyGoodsList.back()->EditModeOn();
}

void CDShopEditBottom::ClearAllBuyItem() {
    // The exchange empties the member before the first removal, so code that runs during the
    // removals already sees an empty list.
    for (const Ref<VtPlacementObject>& copy : std::exchange(m_BuyGoodsList, {})) TakeOffField(copy);
}

void CDShopEditBottom::LeaveBoughtItems() {
    if (ObjectManager::instance) ObjectManager::instance->ClearAttatchObject();
    m_BuyGoodsList.clear();
}

void CDShopEditBottom::AddHarvestList(const VtPlacementObject& object, const CDFarm& farm, int32_t fieldId) {
    const Row<DBC_FarmData> row = farm.FarmData();
    const CDFieldObject* record = object.contextData.get();
    // A RemainCount of 2 or more means that the tree outlives this harvest, so its place isn't
    // stored.
    if (!row || row->FarmType != Type_FarmType::CONSUMETYPE || !record || record->RemainCount > 1) return;
    Dict<int64_t, HarvestPlace>& places = m_HarverstList[row->ItemId];
    // A second call for the same object changes nothing, so the first stored place stays.
    if (!places.Contains(record->FieldObject_UniqueKey()))
        places.Set(record->FieldObject_UniqueKey(), {fieldId, object.MyCoord()});
}

std::vector<TileCoord> CDShopEditBottom::GetPrevHarvestInfoByItemId(int32_t itemId) const {
    std::vector<TileCoord> tiles;
    const CDUser* me = CDUser::Mine();
    const Dict<int64_t, HarvestPlace>* places = me ? m_HarverstList.Find(itemId) : nullptr;
    if (!places) return tiles;
    for (const auto& [key, place] : *places)
        if (place.fieldId == me->Home->CurrentFieldID()) tiles.push_back(place.tile);
    return tiles;
}
