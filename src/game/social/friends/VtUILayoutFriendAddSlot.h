// A row of the add-friends window: a messenger friend, or a player whom a search has found. A tap does what the row's
// button shows, such as following or inviting this person, or tells why that is impossible.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class SocialFriendInfo;
class VtUIFace;
struct UserProfile;
struct VtFriendInfo;

class VtUILayoutFriendAddSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutFriendAddSlot)

public:
    // A row has either socialFriendInfo, userProfile or friendInfo.
    struct FriendSlotData final : VtUILayoutItem::DrawData {
        explicit FriendSlotData(std::shared_ptr<SocialFriendInfo> info) : socialFriendInfo(std::move(info)) {}
        explicit FriendSlotData(const UserProfile& profile);
        explicit FriendSlotData(const VtFriendInfo& info);

        Text playerId() const;  // empty for a messenger friend
        Text nickname() const;

        std::shared_ptr<SocialFriendInfo> socialFriendInfo;
        std::shared_ptr<UserProfile> userProfile;
        std::shared_ptr<VtFriendInfo> friendInfo;  // replaces userProfile in the developer mode
        // Whether the player follows this person, and whether this person is a messenger friend. Set only in search
        // results.
        bool IsFriend = false, IsOrrinFriend = false;
    };

    Ref<Label> m_NickName;
    Ref<VtUIFace> m_Face;
    // The row shows at most one of these five widgets.
    Ref<Node> m_AddFriendWidget, m_RemoveFriendWidget, m_DisableFollowWidget, m_InviteWidget, m_DisableInviteWidget;
    Ref<Node> m_OrrinFriendWidget;  // marks a messenger friend
    // Shown for a friend who hasn't played for days. m_DisableWakeUpWidget means that the friend blocks messages.
    Ref<Node> m_VisitLatelyWidget, m_WakeUpSentWidget, m_WakeUpWidget, m_DisableWakeUpWidget;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;
    void OnDrawItemClick();

    // Refreshes a messenger friend's row after the SocialFriendInfo has changed.
    void ShowState();

private:
    void ShowFoundPlayer(const FriendSlotData& data);
    void ShowSocialFriend(const SocialFriendInfo& info);
};
