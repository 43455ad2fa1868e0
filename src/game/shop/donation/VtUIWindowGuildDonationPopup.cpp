/*
 * Fills the popup's scroll view from the entries that CDGuildDonationPopup holds when the window
 * is shown, and empties it again after the window hides. Each entry is copied into a
 * DonationListSlotData, and a spawned row takes its texts and its face from that copy. A later
 * change to the shared list therefore doesn't alter rows that are already listed.
 */
#include "game/shop/donation/VtUIWindowGuildDonationPopup.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/social/profile/VtUIFace.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowGuildDonationPopup, VtUIWindow, FIELD(DonationListScrollView))
DESCRIBE(VtUILayoutDonationListSlot, VtUILayoutDrawItem, FIELD(m_UserNickName), FIELD(m_TotalGuildContribution),
         FIELD(m_LabelSentence), FIELD(m_Face))

void VtUIWindowGuildDonationPopup::ShowGuildDonationList() {
    ShowWindow();
    FillList<VtUILayoutDonationListSlot::DonationListSlotData>(DonationListScrollView.Get(), false,
                                                               CDGuildDonationPopup::Get()->NimboGuildInfo);
}

void VtUIWindowGuildDonationPopup::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (DonationListScrollView) DonationListScrollView->ClearLayout();
}

eVtLayoutSpawnResult VtUILayoutDonationListSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const DonationListSlotData* data = GetDrawData<DonationListSlotData>();
    // A row without data keeps whatever the base class has set up, because everything below reads
    // from the data.
    if (!data) return eVtLayoutSpawnResult::None;
    const CDGuildDonationPopupInfo& member = data->m_GuildDonationInfo;
    VtUtil::SetLabelText(m_UserNickName.Get(), member.UserNickName);
    VtUtil::SetLabelText(m_TotalGuildContribution.Get(), VtUtil::GetComma(member.TotalGuildContribution));
    VtUtil::SetLabelText(m_LabelSentence.Get(), member.LabelSentence);
    // The face is optional in the layout, and it needs four values of the member at once.
    if (m_Face)
        m_Face->Show({.playerId = member.PlayerID,
                      .nickname = member.UserNickName,
                      .photo = member.UserProfileURL,
                      .level = member.GuildUserLevel});
    return eVtLayoutSpawnResult::None;
}
