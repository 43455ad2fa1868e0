// A cell of the NPC shop. While its goods are sold out, it shows their countdown, and a tap offers to skip the rest for
// a price. The cell polls its CDShopNpcItem in each frame, since the item has no reference to the pooled cell.
#pragma once

#include "game/shop/goods/VtUILayoutShopSlot.h"

class CDShopNpcItem;
class ProgressBar;
class VtUICustomColorInfo;

class VtUILayoutShopNpcSlot final : public VtUILayoutShopSlot {
    CLASS_TYPE(VtUILayoutShopNpcSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();

    Ref<ProgressBar> m_StockProgressBar;
    Ref<Label> m_StockRemainLabel;
    Ref<VtUICustomColorInfo> m_CustomColor;

private:
    void OnFrame() override;
    std::shared_ptr<CDShopNpcItem> GetEntry() const;
    void ShowWait(CDShopNpcItem& entry);
    void FuncEndStockTime(const CDShopNpcItem& entry);
    static void Offer(const CDShopNpcItem& entry);
    static void AskToPassStockTime(const std::shared_ptr<CDShopNpcItem>& entry);

    std::optional<int64_t> shownSeconds;  // the countdown until the goods are available again
};
