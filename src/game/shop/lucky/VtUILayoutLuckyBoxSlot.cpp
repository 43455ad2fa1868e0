/*
 * Draws one lucky box in the list and keeps its countdown to the next free draw up to date. When
 * the cell is spawned, UpdateSlotInfo stores the row's box in m_lbData and fills the texts,
 * prices, tickets and countdown from it. After that, OnFrame refreshes only the countdown part,
 * and only when the number of seconds differs from the one shown. Despawning drops the box, which
 * also stops this refresh. The list window calls UpdateTagInfo and UpdateIndicator to update a
 * cell without filling it again.
 */
#include "game/shop/lucky/VtUILayoutLuckyBoxSlot.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/enums/Ref_IconTagType.h"
#include "ui/layout/RowIndicator.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutLuckyBoxSlot, VtUILayoutDrawItem, FIELD(m_substate), FIELD(m_TitleLabel), FIELD(m_DescLabel),
         FIELD(m_IconTagLabel), FIELD(m_LimitEndDateLabel), FIELD(m_DiscountRateLabel), FIELD(m_ProductSprite),
         FIELD(m_IconTagSprite), FIELD(m_LimitEndDateRootObj), FIELD(m_DiscountRateRootObj), FIELD(m_Price01_RootObj),
         FIELD(m_Price10_RootObj), FIELD(m_PriceItem01_RootObj), FIELD(m_PriceItem10_RootObj), FIELD(m_PriceIcon01),
         FIELD(m_PriceIcon10), FIELD(m_PriceLabel01), FIELD(m_PriceLabel10), FIELD(m_SalePriceLabel01),
         FIELD(m_SalePriceLabel10), FIELD(m_PriceFree_RootObj), FIELD(m_FreeAble_RootObj), FIELD(m_FreeUnAble_RootObj),
         FIELD(m_RemainTimeRootObj), FIELD(m_PriceLabelFree), FIELD(m_RemainTimeLabel), FIELD(m_FreeLabelColor),
         FIELD(m_FreeLabelDisableColor), FIELD(m_TicketRootObj), FIELD(m_IconTicket), FIELD(m_TicketLabel),
         FIELD(m_TicketBlankList), FIELD(m_IndicatorWidget), FIELD(m_ReAlignList))
HANDLERS(VtUILayoutLuckyBoxSlot, HANDLER(OnButton_ShowPopupLuckyBoxInfo))

using VtUtil::SetActive, VtUtil::SetLabelText;

eVtLayoutSpawnResult VtUILayoutLuckyBoxSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>()) UpdateSlotInfo(data->m_LBData);
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutLuckyBoxSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // OnFrame tests m_lbData, so clearing it keeps a despawned cell from counting down for its
    // former box.
    m_lbData = nullptr;
    if (VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get())
        indicators->DeSpawnIndicator(m_IndicatorWidget.Get());
}

void VtUILayoutLuckyBoxSlot::OnFrame() {
    // When the countdown ends, the box has no seconds left, which differs from the number shown.
    // SetRemainTime then runs one last time, hides the timer and switches the free-draw marks.
    // After that, countdown is empty and this line does nothing until the cell is filled again.
    if (countdown && m_lbData && m_lbData->CountdownSeconds() != countdown) SetRemainTime();
}

void VtUILayoutLuckyBoxSlot::UpdateSlotInfo(LuckyBoxPtr box) {
    m_lbData = box;
    if (!box) return;
    if (m_substate) m_substate->SetState(box->substate(), true);
    UpdateTagInfo();
    SetLabelText(m_TitleLabel.Get(), box->title());
    SetLabelText(m_DescLabel.Get(), box->desc());
    SetActive(m_LimitEndDateRootObj.Get(), box->useDate());
    SetLabelText(m_LimitEndDateLabel.Get(), box->endDateString());
    VtUtil::SetAtlasSprite(m_ProductSprite.Get(), box->LBIconAtlasType(), box->LBIcon());
    ShowPrices(*box);
    ShowTickets(*box);
    // Comes last because it also realigns the widgets in m_ReAlignList, which should happen after
    // the texts and visible parts above have been set.
    SetRemainTime();
}

void VtUILayoutLuckyBoxSlot::ShowPrices(const VtLuckyBoxData& box) {
    const bool isSale = box.IsMoneyBox() && box.hasDiscount();
    // Fills one price block, for one draw or for ten. `label` gets the price to pay, and
    // `listLabel` gets the price before the discount, which is visible only during a sale.
    const auto showPrice = [&](Node* root, Sprite* icon, Label* label, int32_t price, Label* listLabel,
                               int32_t listPrice) {
        SetActive(root, box.IsMoneyBox());
        // The whole block is hidden for such a box, so its icon and labels can keep their old
        // contents.
        if (!box.IsMoneyBox()) return;
        VtUtil::SetAtlasSprite(icon, box.priceIconAtlas(), box.priceIconName());
        SetLabelText(label, VtUtil::GetComma(price));
        SetActive(listLabel, isSale);
        SetLabelText(listLabel, VtUtil::GetComma(listPrice));
    };
    showPrice(m_Price01_RootObj.Get(), m_PriceIcon01.Get(), m_PriceLabel01.Get(), box.discountValue_1(),
              m_SalePriceLabel01.Get(), box.priceValue_1());
    showPrice(m_Price10_RootObj.Get(), m_PriceIcon10.Get(), m_PriceLabel10.Get(), box.discountValue_10(),
              m_SalePriceLabel10.Get(), box.priceValue_10());
    SetActive(m_DiscountRateRootObj.Get(), isSale);
    SetLabelText(m_DiscountRateLabel.Get(), Format("{0}%", box.discountRate()));

    SetActive(m_PriceFree_RootObj.Get(), box.IsFree());
    SetLabelText(m_PriceLabelFree.Get(), box.FreeCountString());
    // With no free draws left, the count stays visible but changes to the disabled colour.
    VtUtil::SetLabelColor(m_PriceLabelFree.Get(), box.freeCount() < 1 ? m_FreeLabelDisableColor : m_FreeLabelColor);
    for (const Ref<Node>& root : {m_PriceItem01_RootObj, m_PriceItem10_RootObj})
        SetActive(root.Get(), box.priceType() == Type_LBBuyPriceType::MATERIAL);
}

void VtUILayoutLuckyBoxSlot::ShowTickets(const VtLuckyBoxData& box) {
    // The label shows how many draws the tickets pay for, not how many tickets the player owns.
    const int32_t draws = box.TicketDraws();
    SetActive(m_TicketRootObj.Get(), draws >= 1);
    // The blanks are the counterpart of m_TicketRootObj: for any number of draws, either they or
    // the ticket display are switched on.
    for (const Ref<Node>& blank : m_TicketBlankList) SetActive(blank.Get(), draws < 1);
    if (draws < 1) return;
    SetLabelText(m_TicketLabel.Get(), VtUtil::GetComma(draws));
    VtUtil::SetAtlasSprite(m_IconTicket.Get(), box.ticketIconAtlas(), box.ticketIconName());
}

void VtUILayoutLuckyBoxSlot::SetRemainTime() {
    // Needs a box in m_lbData. UpdateSlotInfo returns early without one, and OnFrame checks for it
    // before calling. The value stored here is what OnFrame compares against.
    countdown = m_lbData->CountdownSeconds();
    SetActive(m_RemainTimeRootObj.Get(), countdown.has_value());
    if (countdown) SetLabelText(m_RemainTimeLabel.Get(), m_lbData->freeRemainDateString());
    SetActive(m_FreeAble_RootObj.Get(), m_lbData->IsAvailableFree());
    SetActive(m_FreeUnAble_RootObj.Get(), !m_lbData->IsAvailableFree());
    // The timer and the free-draw marks may just have appeared or vanished, so the widgets beside
    // them are placed again.
    for (const Ref<VtUIChildWidgetAlign>& align : m_ReAlignList)
        if (align) align->ReAlign();
}

void VtUILayoutLuckyBoxSlot::UpdateTagInfo() {
    if (!m_lbData) return;
    // A box that counts as new shows the NEW tag in place of its own. VtUIWindowLuckyBoxInfo has
    // the list refresh the tags when it opens, so the box's own tag can return without the list
    // being rebuilt.
    const bool isNew = VtLuckyBoxMgr::Get()->HasNewLuckyBox(m_lbData->LBId());
    VtUtil::SetShopTagInfo(isNew ? Ref_IconTagType::NEW : m_lbData->iconTagType(), m_IconTagSprite.Get(),
                           m_IconTagLabel.Get(), 0, nullptr, nullptr);
}

void VtUILayoutLuckyBoxSlot::UpdateIndicator() {
    // The option comes from the row's data, where VtUIWindowLuckyBox::SettingIndicator puts it
    // before it calls this.
    ShowIndicator(m_IndicatorWidget.Get(), TakeIndicator(GetDrawData<ItemSlotData>()));
}

void VtUILayoutLuckyBoxSlot::OnButton_ShowPopupLuckyBoxInfo() { VtLuckyBoxMgr::Get()->ShowLuckyBoxInfo(m_lbData); }
