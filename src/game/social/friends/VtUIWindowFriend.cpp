#include "game/social/friends/VtUIWindowFriend.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFriend, VtUIWindow)

void VtUIWindowFriend::ShowFriendWindow(const List<FriendInfo>& followInfos) { NotBuilt(); }

void VtUIWindowFriend::UpdateEditNimboFriend(const Text& playerId, eEditState state, const FriendInfo* added) {
    NotBuilt();
}

void VtUIWindowFriend::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) { NotBuilt(); }
