#include "game/shop/goods/GoodsPages.h"

#include "game/field/objects/ObjectManager.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/goods/VtUILayoutShopSlot.h"
#include "generated/data/DBC_ShopGoods.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUILayoutSlots.h"

void FillGoods(VtUILayoutScrollView& list, Type_ShopTapType tab, bool inBlocks, bool keepScroll) {
    std::vector<std::shared_ptr<GoodsSlotData>> rows;
    if (const CDShop::Goods* listed = CDShop::Get()->GetShopItemDictByTab(int32_t(tab)))
        for (const Row<DBC_ShopGoods> goods : *listed) rows.push_back(std::make_shared<GoodsSlotData>(goods));
    if (!inBlocks) {
        list.AutoSettingLayout(keepScroll, int(rows.size()), rows);
        return;
    }
    if (std::ranges::any_of(rows, [](const auto& row) { return !row->m_ItemData; })) return;
    for (const std::shared_ptr<GoodsSlotData>& row : rows) row->SetBlockSize(list.AutoLayoutItemCountForLine);
    list.ShowPositionToStartPosition();
    list.SetBlockLayoutView(VtUILayoutShopSlot::type, &VtUILayoutEmptySlot::type, rows, list.AutoLayoutItemCountForLine,
                            eVtLayoutDir::Vertical, eVtLayoutAlign::TopLeft);
    if (keepScroll) list.ApplyStartPosition();
}

void LockWandering(bool isLocked) {
    if (ObjectManager::instance) ObjectManager::instance->SetWanderingLock(eVtWanderingLock::ShopMain, isLocked);
}
