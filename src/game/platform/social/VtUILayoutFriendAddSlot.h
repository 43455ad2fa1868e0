// A messenger friend in the list of friends to add. A tap does what can be done with him, or tells why it can't.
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
    // One of these, for what a tap does.
    Ref<Node> m_AddFriendWidget, m_DisableFollowWidget, m_InviteWidget, m_DisableInviteWidget;
    // Friends who haven't played for long: their mark; that they have been written to; and the buttons that do so, the
    // second one for those who take no messages.
    Ref<Node> m_VisitLatelyWidget, m_WakeUpSentWidget, m_WakeUpWidget, m_DisableWakeUpWidget;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;
    void OnDrawItemClick();

    // After something has happened to the friend.
    void ShowState();

private:
    SocialFriendInfo* Friend() const;
};
