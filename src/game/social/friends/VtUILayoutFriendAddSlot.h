// A row of the add-friends window: a messenger friend, or a player whom a search has found. A tap follows or invites
// them, for instance, or says why that is impossible.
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
        std::shared_ptr<VtFriendInfo> friendInfo;  // in the developer mode
        // For a row found by a search: whether the player follows this person, and whether both are messenger friends.
        bool IsFriend = false, IsOrrinFriend = false;
    };

    Ref<Label> m_NickName;
    Ref<VtUIFace> m_Face;
    // One of these is shown, according to the available action.
    Ref<Node> m_AddFriendWidget, m_RemoveFriendWidget, m_DisableFollowWidget, m_InviteWidget, m_DisableInviteWidget;
    Ref<Node> m_OrrinFriendWidget;
    // For inactive friends: their badge, the "sent" mark, the wake-up button, and its disabled form for friends who
    // block messages.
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
