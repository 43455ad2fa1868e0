// Finds and describes guilds, their members and their halls.
#pragma once
#include "generated/net/field.h"
#include "generated/net/guild.h"

struct PlayerState;
struct RequestContext;

// A guild's data. The server saves it in the file of the guild's master.
struct GuildHall {
    Text guildId;  // empty if the player isn't the master of a guild
    Text name, message;
    int32_t exp = 0;
    bool isRecruiting = true;
    int64_t foundedAt = 0;
    List<Text> memberIds;  // without the master
    List<Text> applicantIds;
    Text editorId;  // the member whom the master allows to furnish the hall
    List<GuildField> fields;
    List<GuildZone> zones;
    List<GuildFieldObject> objects;
    Dict<int32_t, int32_t> stock;  // how many unplaced copies of each item the guild has, by item id
    int64_t editTime = 0;          // when the hall's furniture was last saved
    Text mark;                     // the name of the guild's picture on the image server
    int64_t channelId = 0;         // the channel where the guild's members meet
    bool hasChangedHands = false;  // whether the guild has ever been handed to a new master
    RECORD_TYPE(GuildHall)
};

// The master of the player's guild. Refuses the request of a player who has no guild.
PlayerState& RequireGuildMaster(RequestContext& context);
// The master of the player's guild; null without a guild.
PlayerState* FindGuildMaster(RequestContext& context);
// The requesting player, who must be the master of a guild. Refuses the request of anybody else.
PlayerState& RequireGuildOfMaster(RequestContext& context);
// The master of the guild with this id; null if there is none.
PlayerState* FindGuildMaster(RequestContext& context, const Text& guildId);
// The masters of all guilds, including the made-up guilds.
std::vector<PlayerState*> ListGuildMasters(RequestContext& context);
// All members of the player's guild, including the master.
List<Text> ListGuildMembers(RequestContext& context);

int32_t GetGuildLevel(const GuildHall& guild);
bool IsGuildFull(const GuildHall& guild);
GuildProfile DescribeGuild(const RequestContext& context, const PlayerState& master);
GuildGameData DescribeGuildProgress(const GuildHall& guild);
// The entry of a member or an applicant in the guild's lists.
GuildMember DescribeGuildMember(const RequestContext& context, const PlayerState& master, const Text& playerId);
// All members of the guild, the master first.
List<GuildMember> DescribeGuildMembers(const RequestContext& context, const PlayerState& master);

// Opens the zones that the guild's level allows, and places the objects that come with them.
void OpenHallZones(GuildHall& guild);

// The player's membership, as the login reports it.
GuildMember& MembershipOf(RequestContext& context);
// Makes the player the master of a new guild.
GuildHall& FoundGuild(RequestContext& context, const Text& name);
