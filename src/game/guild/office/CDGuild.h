// Data about the player's guild: the members, how many of them have checked in today, and the guild's stock. The server
// sends this data, and the windows of the guild and the hall show it.
#pragma once

#include "engine/base/Date.h"
#include "engine/bind/Context.h"
#include "game/guild/office/GuildContext.h"

class CDInventory;
class NimboGuildInfo;
struct GuildMember;
struct GuildStackItem;

class CDGuild final : public Context, public GuildContext<CDGuild> {
    CLASS_TYPE(CDGuild)

public:
    using Mate = std::shared_ptr<NimboGuildInfo>;
    // The reason for loading the guild's stock.
    enum class RequestItemListCommand : int32_t { None = 0, Join = 1, Inventory = 2, Edit = 3 };
    enum class SortType : int32_t { ByFriend = 0, ByPostion = 1, ByAttenion = 2 };

    CDGuild();

    // SetGuildInfo and SetNimboGuild replace the members. SetGuildInfo also sets how many members the guild can have.
    void SetGuildInfo(const List<GuildMember>& members);
    void SetNimboGuild(const List<GuildMember>& members);
    void SetGUildMemberMaxCount(const GuildMember& member);

    // The first member with this id, or null.
    Mate GetNimboGuildInfo(const Text& playerId) const;
    bool RemoveNimboGuild(const Text& playerId);
    // Whether the player with this id is a member and has a profile.
    bool IsNimboGuild(const Text& playerId) const;
    // Sorts NimboGuild, with the player last. The window shows the list in reverse, so the player's row is at the top.
    void SetSort(SortType sortType);

    // Sets the time at which the player can check in again, in Unix milliseconds.
    void SetGuildMemberRewardTime(int64_t endTime);
    void SetMaxGuildLevel();

    // Loads the guild's stock. `command` chooses the window to refresh afterwards.
    void RequestItemList(RequestItemListCommand command);
    void ResponseItemList(const List<GuildStackItem>& items);

    std::shared_ptr<CDInventory> guildInventory;  // never null
    List<Mate> NimboGuild;                        // in the order of the last sort
    Date expireTime;                              // UTC, see SetGuildMemberRewardTime

    OBSERVABLE(int64_t, CurGuildCount, 0)
    OBSERVABLE(int64_t, MaxGuildCount, 0)
    OBSERVABLE(int64_t, GuildAttendCount, 0)  // members who have checked in today
    OBSERVABLE(Text, MissionRemainTime, "")   // until expireTime
    OBSERVABLE(int64_t, MaxCountGuild, 0)     // the highest level that a guild can reach

private:
    RequestItemListCommand latestCommand = RequestItemListCommand::None;
};
