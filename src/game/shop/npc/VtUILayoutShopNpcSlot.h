// A cell in the NPC shop's list of goods. While the goods are sold out, the cell shows a countdown, and a tap on the
// cell offers to end the countdown for a price.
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
