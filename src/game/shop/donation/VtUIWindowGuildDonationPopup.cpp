#include "game/shop/donation/VtUIWindowGuildDonationPopup.h"

#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/shop/donation/CDGuildDonationPopup.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/player.h"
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
    if (!data) return eVtLayoutSpawnResult::None;
    const GuildMember& member = data->member;
    const Text nickname = member.profile ? member.profile->nickname : Text("");
    VtUtil::SetLabelText(m_UserNickName.Get(), nickname);
    VtUtil::SetLabelText(m_TotalGuildContribution.Get(), VtUtil::GetComma(member.totalGuildContribution));
    // The sentence is filled first, so that nothing in a name can be taken for a placeholder.
    const Text sentence =
        VtString::GetWithFormat(VtString::Get(Ref_UIString::Dsc_Donation_Today), member.todayGuildContribution);
    VtUtil::SetLabelText(m_LabelSentence.Get(), nickname + sentence);
    if (m_Face) member.profile ? m_Face->Show(*member.profile) : m_Face->Clear();
    return eVtLayoutSpawnResult::None;
}
