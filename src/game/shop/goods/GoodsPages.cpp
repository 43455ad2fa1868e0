/*
 * Fills a list with the goods of a shop tab, and highlights goods that were chosen beforehand.
 * Focus only stores its request, and the next Fill lists the goods and then uses the request up.
 * TREE and LIVESTOCK goods are laid out in blocks of cells, the other tabs in the automatic
 * layout.
 */
#include "game/shop/goods/GoodsPages.h"

#include "game/field/objects/ObjectManager.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/goods/VtUILayoutShopSlot.h"
#include "generated/data/DBC_ShopGoods.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUILayoutSlots.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"

void GoodsPages::Focus(int32_t goodsId, eVtIndicatorOption option) {
    FocusShopID = goodsId;
    FocusIndicatorOption = option;
}

static void ListGoods(VtUILayoutScrollView& list, Type_ShopTapType tab, bool keepScroll) {
    std::vector<std::shared_ptr<GoodsSlotData>> rows;
    // A tab without goods leaves `rows` empty, and the empty list still goes to the layout.
    if (const CDShop::Goods* listed = CDShop::Get()->GetShopItemDictByTab(int32_t(tab)))
        for (const Row<DBC_ShopGoods> goods : *listed) rows.push_back(std::make_shared<GoodsSlotData>(goods));
    if (tab != Type_ShopTapType::TREE && tab != Type_ShopTapType::LIVESTOCK) {
        list.AutoSettingLayout(keepScroll || tab == Type_ShopTapType::CRAFT, int(rows.size()), rows);
        return;
    }
    // Block sizes come from the item's icon size, so a single row without item data leaves the
    // list as it was.
    if (std::ranges::any_of(rows, [](const auto& row) { return !row->m_ItemData; })) return;
    // The sizes must be known before SetBlockLayoutView places the blocks.
    for (const std::shared_ptr<GoodsSlotData>& row : rows) row->SetBlockSize(list.AutoLayoutItemCountForLine);
    list.ShowPositionToStartPosition();
    list.SetBlockLayoutView(VtUILayoutShopSlot::type, &VtUILayoutEmptySlot::type, rows, list.AutoLayoutItemCountForLine,
                            eVtLayoutDir::Vertical, eVtLayoutAlign::TopLeft);
    if (keepScroll) list.ApplyStartPosition();
}

void GoodsPages::Fill(VtUILayoutScrollView& list, Type_ShopTapType tab, const TIndicatorOption* indicator,
                      bool keepScroll) {
    ListGoods(list, tab, keepScroll);
    if (!HasFocus()) return;
    // The exchange sets FocusShopID back to 0, so a later Fill doesn't highlight again. The
    // request is used up even if this tab doesn't contain the goods.
    const auto isWanted = [id = std::exchange(FocusShopID, 0)](const GoodsSlotData& row) {
        return row.UniqueKey() == id;
    };
    VtUILayoutGoodsSlot::FocusRows(list, isWanted, std::exchange(FocusIndicatorOption, {}), indicator);
}

void ShowSetFilter(VtUILayoutScrollView& list, Node* bar, VtUIChildWidgetAlign* align, int32_t room, bool isShown) {
    VtUtil::SetActive(bar, isShown);
    if (align) align->ReAlign();
    list.OverlaySpace = isShown ? room : 0;
}

void LockWandering(bool isLocked) {
    if (ObjectManager::instance) ObjectManager::instance->SetWanderingLock(eVtWanderingLock::ShopMain, isLocked);
}
