// Lists the members of the player's guild. Each row is a VtUILayoutGuildSlot. Players tap their own row to check in.
#pragma once

#include "game/guild/office/CDGuild.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowGuild final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuild)

public:
    using SortType = CDGuild::SortType;

    void OnShowBefore() override;
    // Waits for the list of messenger friends, and then requests the members.
    void OnShowAfter() override;
    void OnHideAfter() override;

    void _Get_Guild_List();
    // Called when the members have been loaded into CDGuild. Sorts and lists them.
    void ShowGuildWindow();
    // Lists the members. If isattend is true, first marks the player as checked in.
    void SetGuildList(bool isattend);

    void OnButton_SortByFriend() { SortMemberList(SortType::ByFriend); }
    void OnButton_SortByPosition() { SortMemberList(SortType::ByPostion); }
    void OnButton_SortByAttendance() { SortMemberList(SortType::ByAttenion); }
    void OnButton_RewardInfoPopup();
    void OnButton_GuildPostionBoard();

    // Updates the marks for friends. Called when the player follows or unfollows somebody, and when somebody follows or
    // unfollows the player.
    void UpdateMarks();
    // Updates a messenger friend's row after an attempt to send them a message. `code` is 0 if the message was sent.
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);

    // Set by the layout.
    Ref<VtUILayoutScrollView> GuildLayoutScrollView;
    Ref<Node> SortedByFriendOn, SortedByPositionOn, SortedByAttentionOn;

private:
    void SortMemberList(SortType sortType);
    void SetButton();

    bool IsOpenDone = false;  // whether the list of members has arrived
    SortType curSortType = SortType::ByAttenion;
};
