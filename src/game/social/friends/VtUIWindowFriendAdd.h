// The add-friends window. One tab lists messenger friends to follow or invite. The second tab searches for players.
#pragma once

#include "engine/device/Services.h"
#include "game/social/friends/FriendEdit.h"
#include "game/social/friends/VtUILayoutFriendAddSlot.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIWindow.h"

class Button;
class SocialFriendInfo;
class UIInput;
class VtUICommonItemInfo;
struct UserBriefProfile;
struct UserProfile;

enum class eFriendAddTabType : int32_t { None = 0, SocialFriend = 1, SeachFriend = 2 };
ENUM_TYPE(eFriendAddTabType)

// A component on each tab's toggle.
class VtUIFriendTabHandler final : public Component {
    CLASS_TYPE(VtUIFriendTabHandler)

public:
    eFriendAddTabType m_TabType = eFriendAddTabType::None;
    Callback<eFriendAddTabType> UpdateTabByItemType;

    void SetUpdateFunc(Callback<eFriendAddTabType> callback) { UpdateTabByItemType = std::move(callback); }
    void UpdateTabByType() { UpdateTabByItemType(m_TabType); }
};

class VtUIWindowFriendAdd final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriendAdd)

public:
    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    void UpdateFriendTabByType(eFriendAddTabType tab);

    // The messenger's tab

    // Adds a row for each of the players whose id is in notFollowIds. If notFollowIds.IsNone(), adds all players.
    void UpdateSocialLayoutScrollView(const List<std::string>& notFollowIds, const List<PzPlayer>& players,
                                      const List<UserBriefProfile>& profiles);
    // Called when the player's messenger friends have been loaded, or when that has failed.
    void EndAwaitingFriends();
    // Marks a player as followed.
    void SetFriendSlotByplayerId(const std::string& playerId);
    // Updates a row after a message was sent (code 0) or failed.
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);
    // Lets the player pick a messenger friend to invite.
    void OnButton_InviteOrrinFriend();
    List<std::shared_ptr<SocialFriendInfo>> SocialItemDatas;

    // Show and hide the rewards for inviting friends.
    void SetInviteRewardInfo();
    void ClearInviteReward();

    // The search tab

    void OnButton_SearchFriend();
    // Lists the players whom a search has found.
    void SetSearchFriendList(List<UserProfile> profiles);
    void SetSearchFriendList(const List<VtFriendInfo>& infos);
    // Updates the rows on both tabs after the player has followed, unfollowed or blocked somebody.
    void UpdateSearchFriendList(const Text& playerId, eEditState state);
    // Removes somebody from both tabs. Called when the player can't follow that person.
    void RemoveSearchFriend(const Text& playerId);

    // Set by the layout.
    Ref<VtUILayoutScrollView> SocialLayoutScrollView, InviteRewardLayoutScrollView, FriendSearchLayoutScrollView;
    // Shown on an empty tab: m_IsOrrinFriendWidget on the messenger's tab, m_SearchResultFailWidget on the search tab.
    Ref<Node> m_IsOrrinFriendWidget, m_SearchResultFailWidget;
    Ref<UIInput> m_SearchInput;
    Ref<Button> OrrinInviteButton;  // enabled if the player has logged in with the messenger
    Ref<VtUICommonItemInfo> m_NextRewardDataInfo;
    Ref<Node> m_RewardPanel;
    bool IsUseBindingPromotionUI = true;  // whether m_RewardPanel is hidden when all rewards are earned

private:
    using SearchRow = std::shared_ptr<VtUILayoutFriendAddSlot::FriendSlotData>;

    void ShowTab();
    void ShowEmptyWidgets();
    void ClearLists();
    void ShowSocialList();
    void RefreshSocialSlots();
    void ShowSearchList(bool keepPosition);
    std::vector<SearchRow>::iterator FindSearchRow(const Text& playerId);

    eFriendAddTabType m_CurrentTabType = eFriendAddTabType::SocialFriend;
    std::vector<SearchRow> FriendSearchItemDatas;
    bool isAwaitingFriends = false;  // the messenger hasn't sent its list of friends yet
};
