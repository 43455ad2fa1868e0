/*
 * Fills a list with the prizes of a lucky box and draws a cell for each row that the layout
 * spawns. ShowGoods builds the rows, which carry the goods, the box and its total weight, and
 * OnSpawnedDrawItem later reads the row back and passes it to the virtual Draw. Subclasses replace
 * only Draw and ShowPrize, so spawning and tapping work the same way for plain, chance and mileage
 * cells.
 */
#include "game/shop/lucky/VtUILayoutLuckyBoxItemSlot.h"

#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/items/rewards/VtUILayoutLBResult.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutLuckyBoxItemSlot, VtUILayoutDrawItem, FIELD(m_LBResult), FIELD(m_LimitRootObj), FIELD(m_NameLabel))
DESCRIBE(VtUILayoutLuckyBoxRateSlot, VtUILayoutLuckyBoxItemSlot, FIELD(m_labelRate))
DESCRIBE_EMPTY(VtUILayoutLuckyBoxMPointItemSlot, VtUILayoutLuckyBoxItemSlot)

void VtUILayoutLuckyBoxItemSlot::ShowGoods(VtUILayoutScrollView* view, const LuckyBoxPtr& box) {
    if (!view) return;
    view->ClearLayout();
    if (!box) return;
    const VtLuckyBoxMgr& boxes = *VtLuckyBoxMgr::Get();
    // The total is the same for the whole box, so it is looked up once here and copied into the
    // rows for GetRateText.
    const int32_t totalRate = boxes.GetLuckyBoxTotalRate(box->LBId());
    std::vector<std::shared_ptr<ItemSlotData>> rows;
    for (const Row<DBC_LBGoods> goods : boxes.GetLBGoodsList(box->LBId())) {
        ItemSlotData& row = *rows.emplace_back(std::make_shared<ItemSlotData>());
        row.m_dbcLBGoods = goods;
        row.m_luckyBoxData = box;
        row.m_nTotalRate = totalRate;
    }
    if (!rows.empty()) view->AutoSettingLayout(false, int(rows.size()), rows);
}

eVtLayoutSpawnResult VtUILayoutLuckyBoxItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // Draw and its overrides use m_LBResult without a check, so this condition has to stay in
    // front of the call.
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>(); data && m_LBResult) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(data->m_dbcLBGoods->ItemId, false);
        VtUtil::SetLabelText(m_NameLabel.Get(), item ? item->GetName() : Text());
        Draw(*data, mLayoutSystem ? mLayoutSystem->GetAbove<UIRect>() : nullptr);
    }
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutLuckyBoxItemSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_LBResult) m_LBResult->DespawnObject();
}

void VtUILayoutLuckyBoxItemSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    // ShowPrize and its override rely on this check too.
    if (m_LBResult) ShowPrize();
}

void VtUILayoutLuckyBoxItemSlot::ShowPrize() { m_LBResult->OnButton_ShowResultInfo(); }

void VtUILayoutLuckyBoxItemSlot::Draw(const ItemSlotData& data, UIRect* clippingRect) {
    const bool isSoldOut = VtLuckyBoxMgr::Get()->IsSlodOut(data.m_dbcLBGoods->LBRewardId);
    VtUtil::SetActive(m_LimitRootObj.Get(), isSoldOut);
    m_LBResult->SetLBResult(data.m_dbcLBGoods, clippingRect, isSoldOut);
}

std::string VtUILayoutLuckyBoxRateSlot::GetRateText(int32_t rate, int32_t totalRate) {
    // A total below 1 gives 0% instead of a division by zero. Otherwise the percentage is rounded
    // to four decimals: 1 of 3 gives 33.33333, which becomes 333333 after scaling and rounding,
    // and so 33.3333%.
    const double percent = totalRate < 1 ? 0 : float(rate) / float(totalRate) * 100;
    return Format("{0:0.####}%", std::nearbyint(percent * 1e4) / 1e4);
}

void VtUILayoutLuckyBoxRateSlot::Draw(const ItemSlotData& data, UIRect* clippingRect) {
    VtUILayoutLuckyBoxItemSlot::Draw(data, clippingRect);
    VtUtil::SetLabelText(m_labelRate.Get(), GetRateText(data.m_dbcLBGoods->LBItemRate, data.m_nTotalRate));
}

void VtUILayoutLuckyBoxMPointItemSlot::Draw(const ItemSlotData& data, UIRect* clippingRect) {
    // The price depends on the prize's grade, so prizes of one grade cost the same within a box.
    // The box can't be null here, because ShowGoods makes no rows without one.
    const int32_t price = data.m_luckyBoxData->GetItemMPointValueByGrade(data.m_dbcLBGoods->LBItemGrade);
    m_LBResult->SetMPointLBResult(data.m_dbcLBGoods, price, clippingRect);
}

void VtUILayoutLuckyBoxMPointItemSlot::ShowPrize() { m_LBResult->OnButton_ShowMPointChangePopup(); }
