// A member of the player's guild, with additional data for the list of members. New objects are created whenever the
// server sends the list.
#pragma once

#include "generated/net/guild.h"

class NimboGuildInfo final : public GuildMember {
public:
    explicit NimboGuildInfo(const GuildMember& member);

    // Fills in the name of the member's position in the guild, and whether the member is a friend of the player.
    void SetGuildInfo(const GuildMember& member);

    bool IsMe() const;
    int64_t LastVisitTime() const { return lastVisitTime; }
    bool IsShowLastVisitVelmoraTime() const { return lastVisitTime != 0; }
    // How many days ago the member last played. A day begins at the daily reset.
    int32_t LastVisitVelmoraDate() const;
    std::string LastVisitVelmoraString() const;
    // Whether the member has played recently. If not, the member counts as "sleeping".
    bool IsLatelyVisit() const;

    Text GuildPositionName;
    bool BothFollower = false;    // the player and the member follow each other
    bool IsOrrinFriends = false;  // the player's friend in the messenger
    // Set only for members who are friends in the messenger.
    bool IsAllowMsg = false;         // the member accepts messages from the game
    bool IsCheckWakeUpTime = false;  // enough time has passed to send another wake-up message
    std::string Uuid;                // the member's id in the messenger

private:
    mutable std::optional<int32_t> VisitVelmoraDate;
};
