// The add-friends window: lists the messenger friends who also play and aren't followed yet, each in a
// VtUILayoutFriendAddSlot. A button invites friends who don't play.
#pragma once

#include "engine/device/Services.h"
#include "game/social/friends/FriendEdit.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIWindow.h"

class Button;
class SocialFriendInfo;
struct UserBriefProfile;
struct UserProfile;

class VtUIWindowFriendAdd final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriendAdd)

public:
    Ref<VtUILayoutScrollView> SocialLayoutScrollView;
    Ref<Node> m_IsOrrinFriendWidget;  // shown while the list is empty
    Ref<Button> OrrinInviteButton;    // for players who have logged in by the messenger

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideBefore() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    // Lets the player pick a messenger friend to invite.
    void OnButton_InviteOrrinFriend();

    // Adds the friends whose ids are listed, or all, with their profiles. Without any the list stays as it is.
    void UpdateSocialLayoutScrollView(const List<std::string>& notFollowIds, const List<PzPlayer>& players,
                                      const List<UserBriefProfile>& profiles);
    // Update a row after the player has followed someone, or after a message was sent or failed.
    void SetFriendSlotByplayerId(const std::string& playerId);
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);

    List<std::shared_ptr<SocialFriendInfo>> SocialItemDatas;

    // The players whom a search has found; an edit of the player's own changes or removes a row.
    void SetSearchFriendList(List<UserProfile> profiles);
    void UpdateSearchFriendList(const Text& playerId, eEditState state);
    void RemoveSearchFriend(const Text& playerId);

    // Shows the next reward for invitations.
    void SetInviteRewardInfo();

private:
    void ShowList();
    void RefreshSlots();
};
