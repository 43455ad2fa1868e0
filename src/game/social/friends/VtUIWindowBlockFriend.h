// The window that lists the players whom the player has blocked. Each can be unblocked there.
#pragma once

#include "game/social/friends/VtUILayoutBlockFriendSlot.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;
struct UserBriefProfile;

class VtUIWindowBlockFriend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowBlockFriend)

public:
    // Requests the list from the server.
    void OnShowBefore() override;
    void OnHideAfter() override;

    // Show the blocked players. The first function also stores their ids in CDFriend.
    void SetBlockFriendList(List<UserBriefProfile> profiles);
    void SetBlockFriendList(const List<VtFriendInfo>& infos);
    // Removes the row of somebody who is no longer blocked.
    void UpdateBlockFriendList(const Text& playerId);

    // Set by the layout.
    Ref<VtUILayoutScrollView> BlockFriendLayoutScrollView;
    Ref<Node> m_EmptyBlockFriendWidget;
    Ref<Label> m_BlockFriendCountLabel;

private:
    void UpdateLayoutScrollView(bool keepPosition);

    std::vector<std::shared_ptr<VtUILayoutBlockFriendSlot::FriendSlotData>> BlockFriendItemDatas;
};
