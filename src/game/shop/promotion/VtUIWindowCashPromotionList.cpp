/*
 * Fills the scroll view with the manager's promotions and draws each row from its slot data. A row
 * holds its promotion from spawn to despawn, and UpdateSlotInfo draws both the filled and the
 * empty state. A click opens a link, tells the player that the promotion is over, or has the
 * manager show the popup. Hiding the window clears the rows first and then lets the manager drop
 * what has ended.
 */
#include "game/shop/promotion/VtUIWindowCashPromotionList.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowCashPromotionList, VtUIWindow, FIELD(ShopItemLayout))
HANDLERS(VtUIWindowCashPromotionList, HANDLER(OnButton_Close))
DESCRIBE(VtUILayoutCashPromotion, VtUILayoutDrawItem, FIELD(m_Base), FIELD(m_Empty), FIELD(m_BuyCount),
         FIELD(m_ExpireDate), FIELD(m_Decoration), FIELD(m_Banner), FIELD(m_NameLabel), FIELD(m_BuyCountLabel),
         FIELD(m_ExpireDateLabel))

using namespace VtUtil;

void VtUIWindowCashPromotionList::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    UpdateLayoutScroll();
}

void VtUIWindowCashPromotionList::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (ShopItemLayout) {
        // The banners are released while the rows can still be found, before ClearLayout removes
        // them.
        for (VtUILayoutCashPromotion* row : ShopItemLayout->FindDrawItems<VtUILayoutCashPromotion>(true, false))
            if (row->m_Banner) row->m_Banner->ReleaseLoadedTexture();
        ShopItemLayout->ClearLayout();
    }
    // The rows are gone by now, so dropping promotions can't disturb them. The next
    // UpdateLayoutScroll reads the shortened list.
    if (VtCashPromotionMgr::IsInstancing()) VtCashPromotionMgr::Get()->RefreshPromotionList();
}

void VtUIWindowCashPromotionList::UpdateLayoutScroll() {
    const VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get();
    if (!promotions || !ShopItemLayout) return;
    // Passes the old flag and sets it for the next time. The first call passes false and starts at
    // the top. Later calls pass true and keep the position, until OnButton_Close resets the flag.
    FillList<VtUILayoutCashPromotion::ItemSlotData>(ShopItemLayout.Get(), std::exchange(m_bScrollPosSave, true),
                                                    promotions->GetLayoutScrollList());
}

void VtUIWindowCashPromotionList::RefreshLayouts() {
    if (!ShopItemLayout) return;
    for (VtUILayoutCashPromotion* row : ShopItemLayout->FindDrawItems<VtUILayoutCashPromotion>(true, false))
        row->UpdateSlotInfo();
}

void VtUIWindowCashPromotionList::OnButton_Close() {
    CloseWindow();
    m_bScrollPosSave = false;
}

eVtLayoutSpawnResult VtUILayoutCashPromotion::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    // Missing slot data is treated like a filler row: both leave promotion null and show the empty
    // frame.
    promotion = data ? data->m_PromotionData : nullptr;
    UpdateSlotInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutCashPromotion::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Cleared before the redraw, so that UpdateSlotInfo takes its empty branch and releases the
    // banner.
    promotion = nullptr;
    UpdateSlotInfo();
}

void VtUILayoutCashPromotion::UpdateSlotInfo() {
    SetActive(m_Base.Get(), promotion != nullptr);
    SetActive(m_Empty.Get(), !promotion);
    if (!promotion) {
        if (m_Banner) m_Banner->ReleaseLoadedTexture();
        return;
    }
    SetProfileImage(promotion->m_BannerUrl, m_Banner.Get(), nullptr, false);
    const Row<DBC_ItemData> item = promotion->GetItem();
    // A promotion without an item, such as a link, gets an empty name, which also removes the name
    // of the row's previous promotion.
    SetLabelText(m_NameLabel.Get(), item ? std::string(item->GetName()) : "");
    SetActive(m_BuyCount.Get(), promotion->m_UseBuyCount);
    SetActive(m_ExpireDate.Get(), promotion->m_UseExpireDate);
    // The decoration appears when the row has neither a buy count nor an end date to show.
    SetActive(m_Decoration.Get(), !promotion->m_UseBuyCount && !promotion->m_UseExpireDate);
    SetLabelText(m_BuyCountLabel.Get(), promotion->GetBuyCountText());
    SetLabelText(m_ExpireDateLabel.Get(), promotion->GetRemainTimeText());
}

void VtUILayoutCashPromotion::OnFrame() {
    VtUILayoutDrawItem::OnFrame();
    // The remaining time is the one text that changes by itself, so it is renewed each frame. The
    // rest waits for UpdateSlotInfo.
    if (promotion && promotion->m_UseExpireDate) SetLabelText(m_ExpireDateLabel.Get(), promotion->GetRemainTimeText());
}

void VtUILayoutCashPromotion::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnSlotItemClick();
}

void VtUILayoutCashPromotion::OnSlotItemClick() {
    if (!promotion) return;
    // The order matters. A link opens without a look at count or date, and a promotion that is
    // both sold out and expired gives the message about the count. The state is tested at the
    // click because a promotion can end while it is listed.
    if (promotion->IsLink())
        promotion->OpenLink();
    else if (promotion->IsSoldOut())
        VtString::MsgBox(Ref_MessageBox::CashPromotion_Finished_Count);
    else if (promotion->IsExpired())
        VtString::MsgBox(Ref_MessageBox::CashPromotion_Finished);
    else if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get())
        promotions->ShowWindowCashPromotion(promotion);
}
