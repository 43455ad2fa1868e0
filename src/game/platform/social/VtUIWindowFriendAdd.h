// Where the player finds new friends: those of his messenger friends who play, too, and whom he doesn't follow yet.
// Each is a VtUILayoutFriendAddSlot, and offers what can be done with him. A button invites friends who don't play.
#pragma once

#include "engine/device/Services.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIWindow.h"

class Button;
class SocialFriendInfo;
struct UserBriefProfile;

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

    // The player's button: picks a friend in the messenger and invites him.
    void OnButton_InviteOrrinFriend();

    // Adds the friends whose ids are listed, or all, with their profiles. Without any the list stays as it is.
    void UpdateSocialLayoutScrollView(const List<std::string>& notFollowIds, const List<PzPlayer>& players,
                                      const List<UserBriefProfile>& profiles);
    // The player follows somebody now; a message to somebody was sent, or has failed.
    void SetFriendSlotByplayerId(const std::string& playerId);
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);

    List<std::shared_ptr<SocialFriendInfo>> SocialItemDatas;

    // Shows the next reward for invitations.
    void SetInviteRewardInfo();

private:
    void ShowList();
    void RefreshSlots();
};
