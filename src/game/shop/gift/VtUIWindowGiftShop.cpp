/*
 * Fills the gift shop's list from the table of presents. Once the window is shown,
 * UpdateLayoutScroll filters the table with IsListed, makes a record for each present that passes,
 * sorts the records and gives them to the scroll view. Hiding the window clears the list. The
 * static SaleGroup takes part in the filter, so it must be set before the list is filled.
 */
#include "game/shop/gift/VtUIWindowGiftShop.h"

#include "core/state/VtGameReset.h"
#include "data/indexes/VtUtilTestData.h"
#include "engine/asset/Fields.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/goods/ShopRows.h"
#include "game/social/visit/CDVisitInfo.h"
#include "generated/data/DBC_PresentShopInfo.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowGiftShop, VtUIWindow, FIELD(m_SlotLayout), FIELD(ClippingRect))
HANDLERS(VtUIWindowGiftShop, HANDLER(OnButton_ShowTermsWebPage))

namespace {

constexpr int32_t PresentTab = 401;

// Keeps the sale group of one player from carrying over to the next.
const VtGameReset reset(VtGameReset::Player, [] { VtUIWindowGiftShop::SaleGroup = 0; });

bool IsListed(const DBC_PresentShopInfo& present, CDProfile& wallet) {
    // With a price of 0, PaymentPrice only checks whether the wallet supports the currency.
    const bool isPaidFromWallet = wallet.PaymentPrice(Ref_PriceType(present.BuyPriceType), 0, true);
    return VtUtil::IsDBCShow(present.IsShow, present.IsTestData) &&
           present.SaleGroup == VtUIWindowGiftShop::SaleGroup && present.TabId == PresentTab && isPaidFromWallet;
}

}  // namespace

void VtUIWindowGiftShop::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    CDVisitInfo::Get()->SetIsGiftTag(false);
    UpdateLayoutScroll();
}

void VtUIWindowGiftShop::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_SlotLayout) m_SlotLayout->ClearLayout();
}

void VtUIWindowGiftShop::UpdateLayoutScroll() {
    const CDUser* me = CDUser::Mine();
    // The filter needs the player's profile to check currencies, so without a player the list
    // isn't filled.
    if (!m_SlotLayout || !me) return;
    std::vector<std::shared_ptr<GiftShopSlotData>> rows;
    for (const Row<DBC_PresentShopInfo> present : DBC_PresentShopInfo::GetAll()) {
        if (!IsListed(*present, *me->Profile)) continue;
        GiftShopSlotData& row = *rows.emplace_back(std::make_shared<GiftShopSlotData>());
        row.m_PresentData = present;
        row.Rect = ClippingRect;
    }
    // The stable sort keeps the table's order for equal indexes: presents A, B and C with
    // SortIndex 2, 1 and 2 are listed as B, A, C.
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return row->m_PresentData->SortIndex; });
    // The first argument keeps the scroll position, which is wanted only when the player comes
    // back to this window.
    m_SlotLayout->AutoSettingLayout(WindowReturn::IsNow(), int(rows.size()), rows);
}

void VtUIWindowGiftShop::OnButton_ShowTermsWebPage() {
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->ShowTermsWebPage();
}
