/*
 * Shows the members that CDGuild holds; the window itself keeps only the sort type and whether the
 * list has arrived. Opening it clears the rows, waits for the messenger friends and requests the
 * members, and the answer's handler calls ShowGuildWindow to fill the list. From then on, sorting
 * and checking in rearrange or mark the loaded members and refill the list without requesting them
 * again.
 */
#include "game/guild/members/VtUIWindowGuild.h"

#include <ranges>

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/guild/members/VtRequestGuildMembers.h"
#include "game/guild/members/VtUILayoutGuildSlot.h"
#include "game/guild/members/VtUIWindowGuildPositionBoard.h"
#include "game/guild/members/VtUIWindowPopupGuildRewardInfo.h"
#include "game/guild/office/NimboGuildInfo.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGuild, VtUIWindow, FIELD(GuildLayoutScrollView), FIELD(SortedByFriendOn), FIELD(SortedByPositionOn),
         FIELD(SortedByAttentionOn))
HANDLERS(VtUIWindowGuild, HANDLER(OnButton_SortByFriend), HANDLER(OnButton_SortByPosition),
         HANDLER(OnButton_SortByAttendance), HANDLER(OnButton_RewardInfoPopup), HANDLER(OnButton_GuildPostionBoard))

namespace {

Routine OrrinFriendsWaitProcess(Ref<VtUIWindowGuild> window) {
    co_await VtOrrinFriendInfo::WaitForResponse();
    // Tested after the wait, because the window may be gone or hidden by then, and a request would
    // serve nobody.
    if (window && window->IsShowWindow()) window->_Get_Guild_List();
}

}  // namespace

void VtUIWindowGuild::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDGuild::Get());
    // Stays false until ShowGuildWindow has run, so SortMemberList ignores the sort buttons while
    // the members are loading.
    IsOpenDone = false;
    SetButton();
    if (GuildLayoutScrollView) GuildLayoutScrollView->ClearLayout();
}

void VtUIWindowGuild::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    VtTask::StartRoutine(OrrinFriendsWaitProcess(Ref<VtUIWindowGuild>(this)));
}

void VtUIWindowGuild::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The rows are kept as long as Guild_Main is still in the array of UI modes.
    if (GuildLayoutScrollView && std::ranges::count(VtUIMode::Array(), eVtUIMode::Guild_Main) == 0)
        GuildLayoutScrollView->ClearLayout();
}

void VtUIWindowGuild::_Get_Guild_List() {
    if (const CDUser* me = CDUser::Mine()) VtTask::Request(VtRequest::_Get_Guild_List(me->Profile->GuildID()));
}

void VtUIWindowGuild::ShowGuildWindow() {
    SetContext(CDGuild::Get());
    SetButton();
    // Must come before SetGuildList, which takes the members in the order it finds them.
    // curSortType outlives hiding, so the window reopens with the sorting used last.
    CDGuild::Get()->SetSort(curSortType);
    SetGuildList(false);
    IsOpenDone = true;
}

void VtUIWindowGuild::SetButton() {
    VtUtil::SetActive(SortedByFriendOn.Get(), curSortType == SortType::ByFriend);
    VtUtil::SetActive(SortedByPositionOn.Get(), curSortType == SortType::ByPostion);
    VtUtil::SetActive(SortedByAttentionOn.Get(), curSortType == SortType::ByAttenion);
}

void VtUIWindowGuild::SetGuildList(bool isattend) {
    CDGuild& guild = *CDGuild::Get();
    for (const CDGuild::Mate& mate : guild.NimboGuild)
        if (isattend && mate->IsMe()) mate->isTodayAttend = true;
    // Counted after the loop above, so that the player's own new check-in is included.
    guild.SetGuildAttendCount(std::ranges::count_if(guild.NimboGuild, &GuildMember::isTodayAttend));
    // Lists the members from back to front: if NimboGuild is {A, B, C}, the rows are C, B, A.
    FillList<VtUILayoutGuildSlot::GuildSlotData>(GuildLayoutScrollView.Get(), false,
                                                 std::views::reverse(guild.NimboGuild));
}

void VtUIWindowGuild::UpdateMarks() {
    const List<CDGuild::Mate>& mates = CDGuild::Get()->NimboGuild;
    // Each member serves as its own source, so no request is needed. SetSort is not called either,
    // so the rows keep their order even if the marks for friends change.
    for (const CDGuild::Mate& mate : mates) mate->SetGuildInfo(*mate);
    FillList<VtUILayoutGuildSlot::GuildSlotData>(GuildLayoutScrollView.Get(), true, std::views::reverse(mates));
}

void VtUIWindowGuild::SortMemberList(SortType sortType) {
    if (!IsOpenDone || curSortType == sortType) return;
    // SetButton reads curSortType, and SetGuildList follows the order in CDGuild, so the new type
    // and the sorting must each be in place before them.
    curSortType = sortType;
    SetButton();
    CDGuild::Get()->SetSort(sortType);
    SetGuildList(false);
}

void VtUIWindowGuild::OnButton_RewardInfoPopup() {
    if (VtUIWindowPopupGuildRewardInfo* popup = VtUIMode::WindowGuildReward()) popup->ShowRewardPopUp();
}

void VtUIWindowGuild::OnButton_GuildPostionBoard() {
    VtUIMode::End(eVtUIMode::Guild_Main);
    if (VtUIWindowGuildPositionBoard* board = VtUIMode::WindowGuildPositionBoard()) board->ShowGuildPositionPopup();
}

// Searches the rows rather than CDGuild, because CDGuild may already have a newer list.
void VtUIWindowGuild::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) {
    if (!GuildLayoutScrollView) return;
    for (const VtUILayout::Item& row : GuildLayoutScrollView->GetLayoutItems()) {
        const auto* data = row->GetDrawData<VtUILayoutGuildSlot::GuildSlotData>();
        if (!data || data->guildInfo->Uuid != uuid) continue;
        // Code 0 makes the sent icon replace the button. MessageBlocked disables the button
        // instead, and is also recorded in VtOrrinFriendInfo. Other codes leave the data
        // unchanged.
        if (code == 0) data->guildInfo->IsCheckWakeUpTime = false;
        if (code != PzResultCode::MessageBlocked) continue;
        data->guildInfo->IsAllowMsg = false;
        VtOrrinFriendInfo::Get().AddOrrinFriendByErrorCode(uuid, code);
    }
    // A row that has no slot at the moment misses nothing: OnSpawnedDrawItem reads the changed
    // data when the row is spawned.
    for (VtUILayoutGuildSlot* slot : GuildLayoutScrollView->FindDrawItems<VtUILayoutGuildSlot>(true, true))
        slot->UpdateSlotByWakeUp();
}
