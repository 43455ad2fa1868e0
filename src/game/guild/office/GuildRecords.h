// Helps to read the server's records of guilds: finds what the tables say of them, and shortens other players' texts.
#pragma once

#include <optional>

#include "engine/base/Containers.h"

struct GuildMember;
struct GuildProfile;

// Translates a cell of the tables of levels and positions. They have one language, so their cells name interface texts.
Text TranslateGuildText(const Text& cell);

// What a member's position is called, and what it brings.
struct GuildPosition {
    Text Position_Name;
    int32_t Value1, Value2;  // percent
    Text Desc1, Desc2, Icon;
    bool IsBadgesFirst;  // the first value is for badges and the second for guild experience; else the other way round
};
// Finds a position, of which each type of member has its own. None for an unknown one.
std::optional<GuildPosition> FindGuildPosition(int32_t memberType, int32_t position);

// Takes the player's own position from the list of members: they may have become master or decorator meanwhile.
void TakeMyPosition(const List<GuildMember>& members);

// How many members a guild of this level can have; none for an unknown level.
std::optional<int32_t> GetGuildMemberLimit(int32_t level);

// Cuts off what is far longer than the game lets a player write, and would only slow down a window.
void ShortenTexts(GuildProfile& guild);
void ShortenTexts(GuildMember& member);
