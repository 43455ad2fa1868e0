// A row of the add-friends list. A tap does the action available for the friend, or says why there is none.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class SocialFriendInfo;
class VtUIUrlImageLoader;

class VtUILayoutFriendAddSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutFriendAddSlot)

public:
    struct FriendSlotData final : VtUILayoutItem::DrawData {
        explicit FriendSlotData(std::shared_ptr<SocialFriendInfo> info) : socialFriendInfo(std::move(info)) {}
        std::shared_ptr<SocialFriendInfo> socialFriendInfo;
    };

    Ref<Label> m_NickName, m_Level;
    Ref<VtUIUrlImageLoader> m_ProfileImage;
    Ref<Node> m_DefaultImage;
    // One of these is shown, according to the available action.
    Ref<Node> m_AddFriendWidget, m_DisableFollowWidget, m_InviteWidget, m_DisableInviteWidget;
    // For inactive friends: their badge, the "sent" mark, the wake-up button, and its disabled form for friends who
    // block messages.
    Ref<Node> m_VisitLatelyWidget, m_WakeUpSentWidget, m_WakeUpWidget, m_DisableWakeUpWidget;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;
    void OnDrawItemClick();

    // Refreshes the row after the friend's state has changed.
    void ShowState();

private:
    SocialFriendInfo* Friend() const;
};
