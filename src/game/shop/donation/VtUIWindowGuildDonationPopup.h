// The list of what the guild's members have contributed.
#pragma once

#include "game/shop/donation/CDGuildDonationPopup.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUIFace;
class VtUILayoutScrollView;

class VtUIWindowGuildDonationPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildDonationPopup)

public:
    // Shows what is in CDGuildDonationPopup.
    void ShowGuildDonationList();
    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> DonationListScrollView;  // set by the layout
};

// A member's entry in the list, with a text about today's contribution.
class VtUILayoutDonationListSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutDonationListSlot)

public:
    struct DonationListSlotData : VtUILayoutItem::DrawData {
        explicit DonationListSlotData(const CDGuildDonationPopupInfo& info) : m_GuildDonationInfo(info) {}
        CDGuildDonationPopupInfo m_GuildDonationInfo;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> m_UserNickName, m_TotalGuildContribution, m_LabelSentence;
    Ref<VtUIFace> m_Face;
};
