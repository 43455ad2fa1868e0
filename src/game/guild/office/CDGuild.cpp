/*
 * Holds the member list, the counts derived from it, the check-in countdown and the guild's stock.
 * A new member list first updates the player's own position, then replaces the NimboGuildInfo
 * objects, and the counts are taken from the new list. Stock is loaded in two steps:
 * RequestItemList remembers why it was asked for, and ResponseItemList uses that to pick the
 * window to refresh.
 */
#include "game/guild/office/CDGuild.h"

#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/rules/GuildTerms.h"
#include "game/channel/VtGuildMgr.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/guild/hall/VtUIWindowGuildInventory.h"
#include "game/guild/office/GuildRecords.h"
#include "game/guild/office/NimboGuildInfo.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/items/CDInventory.h"
#include "generated/data/DBC_GuildLevelTable.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDGuild, Context, OBSERVED(CurGuildCount), OBSERVED(MaxGuildCount), OBSERVED(GuildAttendCount),
         OBSERVED(MissionRemainTime), OBSERVED(MaxCountGuild))

CDGuild::CDGuild() : guildInventory(std::make_shared<CDInventory>()) {}

void CDGuild::SetGuildInfo(const List<GuildMember>& members) {
    SetNimboGuild(members);
    if (!members.empty()) SetGUildMemberMaxCount(members.front());
}

void CDGuild::SetNimboGuild(const List<GuildMember>& members) {
    TakeMyPosition(members);
    NimboGuild.clear();
    for (const GuildMember& member : members) NimboGuild.push_back(std::make_shared<NimboGuildInfo>(member));
    SetCurGuildCount(int64_t(NimboGuild.size()));
    SetGuildAttendCount(std::ranges::count_if(NimboGuild, [](const Mate& member) { return member->isTodayAttend; }));
}

// The member only serves as a check that a profile exists. The limit comes from the level in
// VtGuildMgr; without that data, level 0 is looked up.
void CDGuild::SetGUildMemberMaxCount(const GuildMember& member) {
    constexpr int32_t withoutRow = 9;  // the member limit if the guild's level isn't in the table
    if (!member.profile) return;
    const VtGuildMgr* hall = VtGuildMgr::Get();
    SetMaxGuildCount(GetGuildMemberLimit(hall && hall->GuildInfo ? hall->GuildInfo->level : 0).value_or(withoutRow));
}

CDGuild::Mate CDGuild::GetNimboGuildInfo(const Text& playerId) const {
    const auto found = std::ranges::find(NimboGuild, playerId, [](const Mate& member) { return member->playerId; });
    return found != NimboGuild.end() ? *found : nullptr;
}

bool CDGuild::RemoveNimboGuild(const Text& playerId) {
    const auto found = std::ranges::find(NimboGuild, playerId, [](const Mate& member) { return member->playerId; });
    if (found == NimboGuild.end()) return false;
    NimboGuild.erase(found);
    return true;
}

// Compares the id inside the profile, whereas GetNimboGuildInfo and RemoveNimboGuild compare the
// member's own id.
bool CDGuild::IsNimboGuild(const Text& playerId) const {
    return std::ranges::any_of(
        NimboGuild, [&](const Mate& member) { return member->profile && member->profile->playerId == playerId; });
}

void CDGuild::SetSort(SortType sortType) {
    using Key = std::tuple<bool, bool, bool, int64_t>;
    // Keys sort in ascending order and false comes before true, so what should be at the top of
    // the reversed list needs the largest key. For ByPostion, the master gets (true, false, true,
    // 0), the editor (true, false, false, 1) and a plain member (true, false, false, 0). Read from
    // the end, that gives the player, master, editor, plain members, and lastly those without a
    // profile.
    const auto keyOf = [sortType](const Mate& member) -> Key {
        const bool hasProfile = bool(member->profile), isMe = member->IsMe();
        if (sortType == SortType::ByFriend) return {hasProfile, isMe, member->IsOrrinFriends, member->BothFollower};
        if (sortType == SortType::ByPostion)
            return {hasProfile, isMe, member->type == GuildTerms::Master, member->type == GuildTerms::Editor};
        return {hasProfile, isMe, member->isTodayAttend, member->lastVisitTime};
    };
    std::ranges::stable_sort(NimboGuild, {}, keyOf);
}

// Sets the text at once, so it is right before the popup's first update.
void CDGuild::SetGuildMemberRewardTime(int64_t endTime) {
    expireTime = VtUtil::UnixTimeStampToDateTime(endTime);
    SetMissionRemainTime(VtUtil::GetRemainTime(expireTime));
}

void CDGuild::SetMaxGuildLevel() {
    // The number of rows serves as the highest level, which holds only while levels are numbered
    // from 1 without gaps. An empty table leaves the old value.
    if (const auto levels = DBC_GuildLevelTable::GetAll(); !levels.empty()) SetMaxCountGuild(int64_t(levels.size()));
}

void CDGuild::RequestItemList(RequestItemListCommand command) {
    // The response doesn't carry the command, so it is kept here. A newer request replaces it.
    latestCommand = command;
    VtTask::Request(VtRequest::_RequestGuildItemList());
}

void CDGuild::ResponseItemList(const List<GuildStackItem>& items) {
    // Even without a list, the window below is still refreshed, with the stock as it was.
    if (!items.IsNone()) guildInventory->SetByDB(items, false);
    if (latestCommand == RequestItemListCommand::Edit)
        if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit().IfShown())
            window->ResponseRefreshItemList();
    if (latestCommand == RequestItemListCommand::Inventory)
        if (VtUIWindowGuildInventory* window = VtUIMode::WindowGuildInventory().IfShown())
            window->ResponseRefreshItemList();
}
