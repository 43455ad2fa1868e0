// The members of the player's guild, one VtUILayoutGuildSlot each. A tap on one's own row checks in for the day.
#pragma once

#include "game/guild/office/CDGuild.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowGuild final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuild)

public:
    using SortType = CDGuild::SortType;

    void OnShowBefore() override;
    // Asks for the members once the player's messenger friends are known, since the rows mark those friends.
    void OnShowAfter() override;
    void OnHideAfter() override;

    void _Get_Guild_List();
    // Lists the members of CDGuild, which have just been loaded.
    void ShowGuildWindow();
    // Lists the members in their present order. With `isattend` the player has just checked in.
    void SetGuildList(bool isattend);

    void OnButton_SortByFriend() { SortMemberList(SortType::ByFriend); }
    void OnButton_SortByPosition() { SortMemberList(SortType::ByPostion); }
    void OnButton_SortByAttendance() { SortMemberList(SortType::ByAttenion); }
    void OnButton_RewardInfoPopup();
    void OnButton_GuildPostionBoard();

    // Marks the player's friends again, after the player has followed or unfollowed a member.
    void UpdateMarks();
    // Updates a messenger friend's row after a message to them was sent (code 0), or has failed.
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);

    // Set by the layout.
    Ref<VtUILayoutScrollView> GuildLayoutScrollView;
    Ref<Node> SortedByFriendOn, SortedByPositionOn, SortedByAttentionOn;

private:
    void SortMemberList(SortType sortType);
    void SetButton();

    bool IsOpenDone = false;  // the list has come since the window was opened
    SortType curSortType = SortType::ByAttenion;
};
