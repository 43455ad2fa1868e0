/*
 * Draws the cells of the shop lists and starts a purchase when the player taps one. When a cell is
 * spawned, the base class passes the row's goods to m_ShopSlotInfo, and each subclass then adds
 * its own parts, such as the object, the buff or the amount. A tap leads to the item's information
 * window, to placing on the field, or to a question about the payment. Cells are used again for
 * other rows, so spawning must set each part anew and despawning must clear it. Highlights are
 * kept in the row's data, so they also reach rows that are not visible yet.
 */
#include "game/shop/goods/VtUILayoutShopSlot.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/VtUtilBuff.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/CDItemInfo.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/goods/VtUIShopSlotInfo.h"
#include "game/shop/placing/VtUIWindowShopEditCircle.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/RowIndicator.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutGoodsSlot, VtUILayoutDrawItem, FIELD(m_ShopSlotInfo))
DESCRIBE(VtUILayoutShopSlot, VtUILayoutGoodsSlot, FIELD(m_ObjectHandler), FIELD(HomeOnlyWidget))
HANDLERS(VtUILayoutShopSlot, HANDLER(OnDrawItemClick))
DESCRIBE_EMPTY(VtUILayoutShopDyeSlot, VtUILayoutShopSlot)
DESCRIBE(VtUILayoutShopAmpouleSlot, VtUILayoutShopSlot, FIELD(m_AmpouleBg), FIELD(m_PerfumeBg), FIELD(m_BuffInfo))
DESCRIBE(VtUILayoutShopCashSlot, VtUILayoutGoodsSlot, FIELD(m_AmountLabel))
HANDLERS(VtUILayoutShopCashSlot, HANDLER(OnDrawItemClick))

namespace {

// Begins to place goods on the field. Floors and walls, and everything bought away from home, go into the bag instead.
void BuyEditModeProcess(Row<DBC_ShopGoods> goods, const DBC_ItemData& item) {
    // Compares with one field type only, so every other field, and not just a room, leads to the
    // bag.
    if (item.PlaceSkinType == Type_ItemPlaceSkinType::FLOORSKIN ||
        item.PlaceSkinType == Type_ItemPlaceSkinType::CEILINGSKIN ||
        ObjectManager::GetCurFieldType() != FieldType::Velmora)
        return VtUILayoutShopSlot::OfferForBag(*goods, Goods_BuyPlaceType::NormalShop_Inven);
    if (VtUIWindowShopEditCircle* circle = VtUIMode::WindowShopEditCircle())
        circle->ShowCircleUI(goods, Goods_BuyPlaceType::NormalShop_Edit, true);
}

// Whether the player must leave the current room to buy these goods.
bool IsOnlyForHome(const DBC_ShopGoods& goods) {
    return goods.BuyMethodType == Type_BuyMethodType::BUYEDITMODE &&
           ObjectManager::GetCurFieldType() == FieldType::Room;
}

}  // namespace

void VtUILayoutShopSlot::OfferForBag(const DBC_ShopGoods& goods, Goods_BuyPlaceType place) {
    // SetShowItemInfo has no argument for the place of purchase. It is handed over through
    // CDItemInfo, and is therefore set before the window is filled.
    CDItemInfo::Get()->CurrentBuyPlaceType = place;
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo())
        info->SetShowItemInfo({.Item_ID = goods.ItemId, .Item_Count = goods.ItemValue, .GoodsId = goods.ShopID});
}

GoodsSlotData* VtUILayoutGoodsSlot::MyItemSlotData() const { return GetDrawData<ItemSlotData>(); }

eVtLayoutSpawnResult VtUILayoutGoodsSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    UpdateIndicator();
    if (const ItemSlotData* data = MyItemSlotData(); data && m_ShopSlotInfo) {
        if (data->SetParentWidgetSize) m_ShopSlotInfo->SetParentWidgetSize(data->wCount, data->hCount);
        m_ShopSlotInfo->SetShopSlot(data->m_ShopGoodsData);
    }
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGoodsSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Without this, the next row in this cell could inherit the highlight, and with it the
    // permission to be tapped during the tutorial.
    isShowIndicator = false;
    if (m_ShopSlotInfo) m_ShopSlotInfo->DespawnIndicator();
}

// Carries the option from the row's data over to the cell. Besides the visible effect, it sets
// isShowIndicator, which OnDrawItemClick reads. If the row has no highlight, an old one is
// removed.
void VtUILayoutGoodsSlot::UpdateIndicator(const TIndicatorOption* settings) {
    if (!m_ShopSlotInfo) return;
    const eVtIndicatorOption option = TakeIndicator(MyItemSlotData());
    isShowIndicator = option != eVtIndicatorOption::None;
    isShowIndicator ? m_ShopSlotInfo->SpawnIndicator(option, settings) : m_ShopSlotInfo->DespawnIndicator();
}

int VtUILayoutGoodsSlot::GetTutorialTargetId() const {
    const ItemSlotData* data = MyItemSlotData();
    return data && data->m_ItemData ? data->m_ItemData->ItemId : 0;
}

// Scrolls to the matching rows first, and then highlights them, because scrolling can end a highlight.
void VtUILayoutGoodsSlot::FocusRows(VtUILayoutScrollView& list, const std::function<bool(const ItemSlotData&)>& matches,
                                    eVtIndicatorOption option, const TIndicatorOption* settings) {
    std::vector<VtUILayout::Item> found;
    for (const VtUILayout::Item& item : list.GetLayoutItems()) {
        ItemSlotData* data = item->GetDrawData<ItemSlotData>();
        if (!data) continue;
        // Clears the option of each row, including those that don't match, so that highlights from
        // an earlier call don't remain.
        data->IndicatorOption = eVtIndicatorOption::None;
        if (matches(*data)) found.push_back(item);
    }
    ScrollToMatches(&list, found);
    for (const VtUILayout::Item& item : found) item->GetDrawData<ItemSlotData>()->IndicatorOption = option;
    // Cells that are already on the screen are not spawned again by this change, so they are told
    // directly. The other rows take their option from the data when OnSpawnedDrawItem runs.
    for (VtUILayoutGoodsSlot* cell : list.FindDrawItems<VtUILayoutGoodsSlot>(true, true))
        cell->UpdateIndicator(settings);
}

eVtLayoutSpawnResult VtUILayoutShopSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutGoodsSlot::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = MyItemSlotData();
    // Without data, the slot is given a null item instead of being skipped, so that the call is
    // made for each row.
    if (const Ref<VtUIBaseItemSlotInfo> slot = m_ShopSlotInfo ? m_ShopSlotInfo->m_BaseItemInfo : nullptr)
        slot->ShowObject(m_ObjectHandler.Get(), data ? data->m_ItemData : nullptr, GetListRect(*this),
                         eWidgetRectKind::Large);
    // The mark appears only on goods that are open to the player. For closed goods, a tap explains
    // the conditions first, so the mark would be misleading.
    VtUtil::SetActive(HomeOnlyWidget.Get(),
                      data && m_ShopSlotInfo && m_ShopSlotInfo->IsOpen && IsOnlyForHome(*data->m_ShopGoodsData));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutShopSlot::OnDespawnedDrawItem() {
    VtUILayoutGoodsSlot::OnDespawnedDrawItem();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutShopSlot::OnDrawItemClick() {
    // During the tutorial, only a highlighted cell reacts, so the player can't leave the intended
    // path by buying something else.
    if (!Constants::IsStartTutorial || isShowIndicator) DrawItemClick();
}

// Goes through the obstacles in order: the room, then the conditions, then the way of buying. With
// any other BuyMethodType, the tap has no effect.
void VtUILayoutShopSlot::DrawItemClick() {
    const ItemSlotData* data = MyItemSlotData();
    if (!data || !data->m_ItemData || !m_ShopSlotInfo) return;
    const Row<DBC_ShopGoods> goods = data->m_ShopGoodsData;
    // This purchase is impossible in a room, even if the player meets all conditions.
    if (m_ShopSlotInfo->IsOpen && IsOnlyForHome(*goods))
        return void(VtString::MsgBox(Ref_MessageBox::BuyRoom_UseItem_Failed));
    if (!m_ShopSlotInfo->IsPossileBuying)
        return m_ShopSlotInfo->ShowConditions(VtNetGameData::Get().GetLimitShareGroupCount(
            data->m_ItemData->LimitShareGroupId, data->m_ItemData->ItemId));
    if (goods->BuyMethodType == Type_BuyMethodType::BUYINVENADD)
        return OfferForBag(*goods, Goods_BuyPlaceType::NormalShop_Inven);
    // Placing checks the price for one copy before it begins. Goods for the bag skip this check
    // here, because the information window opens first and nothing is bought by this tap.
    if (goods->BuyMethodType == Type_BuyMethodType::BUYEDITMODE && VtUtil::CheckShopItemPrice(goods, 1, false))
        BuyEditModeProcess(goods, *data->m_ItemData);
}

eVtLayoutSpawnResult VtUILayoutShopAmpouleSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutShopSlot::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = MyItemSlotData();
    if (!data) return eVtLayoutSpawnResult::None;
    // Both backgrounds are set on each spawn, to hidden as well as to shown, because the cell may
    // have displayed the other kind before.
    VtUtil::SetActive(m_AmpouleBg.Get(), VtUtil::IsAmpouleItem(data->m_ItemData));
    VtUtil::SetActive(m_PerfumeBg.Get(), VtUtil::IsPerfumeItem(data->m_ItemData));
    std::vector<BuffValueInfo> buffs;
    VtUtil::AddBuffValueInfo(buffs, data->m_ItemData);
    VtUtil::SetActive(m_BuffInfo.Get(), !buffs.empty());
    // The cell has room for one buff, so only the first is shown, even if the item has several.
    if (m_BuffInfo && !buffs.empty()) m_BuffInfo->SettingBuffInfo(buffs[0]);
    return eVtLayoutSpawnResult::None;
}

eVtLayoutSpawnResult VtUILayoutShopCashSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutGoodsSlot::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = MyItemSlotData();
    if (!data || !data->m_ItemData) return eVtLayoutSpawnResult::None;
    const DBC_ItemData& bundle = *data->m_ItemData;
    // Adds up all currencies in the bundle, in 64 bits so that neither the sum nor the
    // multiplication below overflows easily. With 1000 gold, nothing else and an ItemValue of 3,
    // the label shows 3,000. If the sum is 0, the label is emptied, so that a reused cell doesn't
    // keep its old amount.
    const int64_t amount = int64_t(bundle.GetGoldValue) + bundle.GetHeartValue + bundle.GetStarJewelValue +
                           bundle.GetPayCashValue + bundle.GetFreeCashValue;
    VtUtil::SetLabelText(m_AmountLabel.Get(),
                         amount > 0 ? Format("{0:#,0}", amount * data->m_ShopGoodsData->ItemValue) : "");
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutShopCashSlot::OnDrawItemClick() {
    const ItemSlotData* data = MyItemSlotData();
    CDUser* me = CDUser::Mine();
    if (!me || !data || !data->m_ItemData) return;
    if (m_ShopSlotInfo && !m_ShopSlotInfo->IsOpen) return m_ShopSlotInfo->ShowConditions(1);
    const int32_t goodsId = data->m_ShopGoodsData->ShopID;
    // With a goods id, the other two arguments have no influence on the price. The result is only
    // for the question, because _Item_Buying_ShopCash calculates the price again when the player
    // agrees.
    const std::optional<int32_t> total = VtRequest::GetTotalPriceByItemBuy(goodsId, 0, 1);
    if (!total) return;
    // Copies the id, because the cell may show other goods when the player answers.
    const auto buy = [goodsId] { VtTask::Request(VtRequest::_Item_Buying_ShopCash(goodsId)); };
    VtUtil::AskToPay(data->m_ItemData->BuyPriceType, *total, {me, buy});
}
