/*
 * Lets the player set a count with the slider or the buttons and confirm the donation. The item
 * and count live in CDDonationItem, not here: input changes them there, and UpdateExchangeItem and
 * UpdateSlider draw what they find there. A donation goes from the button to a question and then
 * to VtRequest::_DonateItem, whose answer comes back through UpdateExchangeItem and ShowReceipt.
 */
#include "game/shop/donation/VtUIWindowDonationItem.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/shop/donation/CDDonationItem.h"
#include "game/shop/donation/VtRequestDonation.h"
#include "game/shop/donation/VtUIWindowGuildDonationItemSelect.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/widgets/SliderCount.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowDonationItem, ContextHolder, FIELD(m_ExchangeItem), FIELD(m_CountSlider))
HANDLERS(VtUIWindowDonationItem, HANDLER(OnButton_SelectItem), HANDLER(OnSlider_Increase), HANDLER(OnSlider_Decrease),
         HANDLER(OnSlider_ValueChanged), HANDLER(OnButton_DonateItem))

void VtUIWindowDonationItem::OnEnabled() {
    ContextHolder::OnEnabled();
    // Comes before the redraw, because CDDonationItem is shared and may still hold the item from
    // last time.
    CDDonationItem::Get()->SetDonateEmpty();
    UpdateExchangeItem();
}

void VtUIWindowDonationItem::OnDisabled() {
    ContextHolder::OnDisabled();
    if (m_ExchangeItem) m_ExchangeItem->EmptySlot();
}

void VtUIWindowDonationItem::OnPause(bool paused) {
    ContextHolder::OnPause(paused);
    if (!paused) return;
    // Both members are emptied before either box is closed, so a later pause won't close the same
    // box again.
    for (const Ref<VtUIMessageBox>& box : {std::exchange(m_msgbox, {}), std::exchange(m_msgconfirmdonatebox, {})})
        if (box) box->CloseMsgBox();
}

void VtUIWindowDonationItem::UpdateExchangeItem() {
    const CDDonationItem& choice = *CDDonationItem::Get();
    SetContext(CDDonationItem::Get());
    if (m_ExchangeItem && choice.m_data)
        m_ExchangeItem->SetItem(choice.m_data->m_itemId, choice.m_data->m_colorA, choice.m_data->m_colorB, nullptr);
    else if (m_ExchangeItem)
        m_ExchangeItem->EmptySlot();
    UpdateSlider();
}

void VtUIWindowDonationItem::UpdateSlider() {
    const CDDonationItem& choice = *CDDonationItem::Get();
    MoveSlider(m_CountSlider.Get(), choice.SelectedItemCount(), choice.MinItemCount(), choice.MaxItemCount());
}

void VtUIWindowDonationItem::AddCount(int32_t pieces) {
    CDDonationItem& choice = *CDDonationItem::Get();
    // This may ask for a count outside the limits: at a maximum of 3, adding 1 asks for 4, and
    // SetItemCount clamps it to 3. The slider is then moved to the clamped count.
    choice.SetItemCount(choice.SelectedItemCount() + pieces);
    UpdateSlider();
}

void VtUIWindowDonationItem::OnSlider_ValueChanged() {
    // The slider is the source of the count here, so it isn't moved again.
    CDDonationItem::Get()->SetItemCount(ReadSlider(m_CountSlider.Get()));
}

void VtUIWindowDonationItem::OnButton_SelectItem() {
    if (VtUIWindowGuildDonationItemSelect* selection = VtUIMode::WindowGuildDonationSelect())
        selection->ShowItemSelect();
}

void VtUIWindowDonationItem::OnButton_DonateItem() {
    const CDDonationItem& choice = *CDDonationItem::Get();
    // While the question is open, another press does nothing, so the player never has two
    // questions to answer.
    if (!choice.m_data || (m_msgbox && m_msgbox->IsShowState())) return;
    using enum CDDonationItem::eMaxBadgeType;
    const CDDonationItem::eMaxBadgeType room = choice.IsMaxBadge();
    // Reaching the badge maximum changes only the question. The player can still go on and donate.
    const Ref_MessageBox question = room == MAX_BADGE        ? Ref_MessageBox::DBatch_Max_Confirm
                                    : room == OVER_MAX_BADGE ? Ref_MessageBox::DBatch_Max_Over
                                                             : Ref_MessageBox::DonateItem_Confirm;
    m_msgbox =
        VtString::MsgBox(question, OnOkYes(this, [] {
                             // The choice is read again when the player answers, since it may have
                             // changed or been cleared while the box was open. The request gets
                             // the item and count of that moment.
                             const CDDonationItem& chosen = *CDDonationItem::Get();
                             if (chosen.m_data)
                                 VtTask::Request(VtRequest::_DonateItem(*chosen.m_data, chosen.SelectedItemCount()));
                         }));
}

void VtUIWindowDonationItem::ShowReceipt(int32_t badges) {
    // A receipt that is still on the screen stays, and the new one is dropped.
    if (m_msgconfirmdonatebox && m_msgconfirmdonatebox->IsShowState()) return;
    m_msgconfirmdonatebox = VtString::MsgBox(Ref_MessageBox::Get_Dbatch_Confirm, {}, badges);
}
