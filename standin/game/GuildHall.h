// What the members of a guild furnish together: its fields, and the stock of things to place there.
#pragma once

#include "standin/game/Records.h"

struct PlayerState;
struct Visit;

// It is kept in the file of the guild's master, as a record of his own.
struct GuildHall {
    Text guildId;  // none in the file of anybody else
    List<Text> memberIds;
    Text editorId;  // may edit, beside the master
    List<GuildField> fields;
    List<GuildZone> zones;
    List<GuildFieldObject> objects;
    Dict<int32_t, int32_t> stock;  // counts by item id
    int64_t editTime = 0;          // of the last save
    Text mark;                     // the name of its picture on the image server
    RECORD_TYPE(GuildHall)
};

// The master of the player's guild. Refuses the request of a player who has no guild.
PlayerState& RequireGuildMaster(Visit& visit);
// All members with the master.
List<Text> ListGuildMembers(Visit& visit);
