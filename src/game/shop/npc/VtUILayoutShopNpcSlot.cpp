/*
 * Draws one entry of the NPC shop's list with its countdown, and handles a click on it.
 * OnSpawnedDrawItem fills the slot and, for sold-out goods, calls ShowWait. OnFrame then repeats
 * that call until the entry is available, when FuncEndStockTime brings back the normal price. The
 * three share shownSeconds, which is empty while no countdown is shown. A click leads to the
 * purchase or, during the wait, to the question whether to pay for restocking.
 */
#include "game/shop/npc/VtUILayoutShopNpcSlot.h"

#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/goods/VtUIShopSlotInfo.h"
#include "game/shop/npc/CDShopNpcItem.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/shop/placing/VtUIWindowShopEditCircle.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutShopNpcSlot, VtUILayoutShopSlot, FIELD(m_StockProgressBar), FIELD(m_StockRemainLabel),
         FIELD(m_CustomColor))
HANDLERS(VtUILayoutShopNpcSlot, HANDLER(OnDrawItemClick))

std::shared_ptr<CDShopNpcItem> VtUILayoutShopNpcSlot::GetEntry() const {
    // An entry is returned only if the item's data and m_ShopSlotInfo exist too. Callers rely on
    // this and use both without further checks.
    const ShopNpcSlotData* data = GetDrawData<ShopNpcSlotData>();
    return data && data->m_ItemData && m_ShopSlotInfo ? data->m_ShopNpcItem : nullptr;
}

eVtLayoutSpawnResult VtUILayoutShopNpcSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutShopSlot::OnSpawnedDrawItem(ownerItem);
    // Forgets the countdown of whatever the slot showed before. Otherwise ShowWait would skip
    // drawing if the new entry had the same number of seconds left.
    shownSeconds.reset();
    const std::shared_ptr<CDShopNpcItem> entry = GetEntry();
    if (!entry) return eVtLayoutSpawnResult::None;
    if (m_ObjectHandler) m_ObjectHandler->ItemId_IndicatorCheck = entry->Item_ID();
    const Row<DBC_ItemData> item = MyItemSlotData()->m_ItemData;
    VtUtil::SetCustomColor(m_CustomColor.Get(), item->SkinColorAId, item->SkinColorBId);
    // Must come before the calls of IsWaiting, since the state may no longer match the countdown.
    entry->CheckGoodsState();
    VtUtil::SetActive(m_StockProgressBar.Get(), entry->IsWaiting());
    if (entry->IsWaiting()) ShowWait(*entry);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutShopNpcSlot::OnFrame() {
    if (!shownSeconds) return;
    const std::shared_ptr<CDShopNpcItem> entry = GetEntry();
    if (!entry) return;
    // The slot doesn't end the wait itself. It only notices that the entry's state has changed.
    if (entry->IsWaiting())
        ShowWait(*entry);
    else
        FuncEndStockTime(*entry);
}

// Shows the countdown. Its widgets change only once a second.
void VtUILayoutShopNpcSlot::ShowWait(CDShopNpcItem& entry) {
    // Rounded up, so 59.2 seconds count as 60, and 0.4 still counts as 1. The value reaches 0 only
    // when no time is left.
    const int64_t seconds = int64_t(std::ceil(entry.RealRemainSeconds()));
    // Stores the new value and compares the old one in a single step. An empty shownSeconds equals
    // no number, so the first call always draws.
    if (std::exchange(shownSeconds, seconds) == seconds) return;
    if (m_StockProgressBar) m_StockProgressBar->SetValue(entry.StockEndTimeProgressValue());
    VtUtil::SetLabelText(m_StockRemainLabel.Get(), entry.RemainTimeText());
    const DBC_ShopGoods& goods = *entry.GetShopGoodsData();
    // While goods wait, the slot shows the price of restocking instead of the purchase. If the
    // wait can't be skipped, there is no price to show.
    if (!goods.IsPass) return m_ShopSlotInfo->HidePriceInfo();
    m_ShopSlotInfo->SetPricePassGoodsStockTime(Ref_PriceType(goods.PassPriceType), entry.CurrentPassPrice());
}

void VtUILayoutShopNpcSlot::FuncEndStockTime(const CDShopNpcItem& entry) {
    // Makes OnFrame return early from now on, so this runs once for each countdown.
    shownSeconds.reset();
    m_ShopSlotInfo->SetShopSlot(entry.GetShopGoodsData());
    VtUtil::SetActive(m_StockProgressBar.Get(), false);
}

void VtUILayoutShopNpcSlot::OnDrawItemClick() {
    const std::shared_ptr<CDShopNpcItem> entry = GetEntry();
    if (!entry) return;
    // Checked before the wait, so a player who can't buy the goods isn't asked to pay for
    // restocking them either.
    if (!m_ShopSlotInfo->IsPossileBuying) return m_ShopSlotInfo->ShowConditions(1);
    if (entry->IsWaiting()) return AskToPassStockTime(entry);
    Offer(*entry);
}

void VtUILayoutShopNpcSlot::Offer(const CDShopNpcItem& entry) {
    const Row<DBC_ShopGoods> goods = entry.GetShopGoodsData();
    // The goods either go to the bag or are placed in edit mode. With any other buy method the
    // click does nothing.
    if (goods->BuyMethodType == Type_BuyMethodType::BUYINVENADD) {
        entry.WriteLog("Offer");
        OfferForBag(*goods, Goods_BuyPlaceType::NpcShop_Inven);
    } else if (goods->BuyMethodType == Type_BuyMethodType::BUYEDITMODE) {
        if (VtUIWindowShopEditCircle* circle = VtUIMode::WindowShopEditCircle())
            circle->ShowCircleUI(goods, Goods_BuyPlaceType::NpcShop_Edit, true);
    }
}

void VtUILayoutShopNpcSlot::AskToPassStockTime(const std::shared_ptr<CDShopNpcItem>& entry) {
    const DBC_ShopGoods& goods = *entry->GetShopGoodsData();
    if (!goods.IsPass) {
        VtString::MsgBox(Ref_MessageBox::Shop_Cannot_Pass);
        return;
    }
    // The copy of the shared pointer keeps the entry alive while the question is open, even if the
    // shop replaces its list meanwhile.
    const auto pass = [entry] { VtTask::Request(VtRequest::_ShopNpc_GoodsPassStockTime(entry->ShopGoodsID())); };
    // The price is the one at the moment of the click. The countdown goes on while the question is
    // open, so the last argument tells whether there is still a wait to skip.
    VtUtil::AskToPay(Ref_PriceType(goods.PassPriceType), entry->CurrentPassPrice(), pass,
                     [entry] { return entry->IsWaiting() && entry->RealRemainSeconds() > 0; });
}
