// Functions that look up guild positions and levels in the tables, and shorten overlong texts from other players.
#pragma once

#include <optional>

#include "engine/base/Containers.h"

struct GuildMember;
struct GuildProfile;

// The tables of guild levels and positions contain names of interface texts. Returns the text for such a name.
Text TranslateGuildText(const Text& cell);

// A member's position: its name and its bonuses.
struct GuildPosition {
    Text Position_Name;
    int32_t Value1, Value2;  // percent
    Text Desc1, Desc2, Icon;
    bool IsBadgesFirst;  // Value1 is for badges and Value2 for guild experience; if false, the other way round
};
// Returns the name and the bonuses of a position that this type of member can hold. Returns nullopt if there is no such
// position.
std::optional<GuildPosition> FindGuildPosition(int32_t memberType, int32_t position);

// Updates the player's own position in the guild from the list of members.
void TakeMyPosition(const List<GuildMember>& members);

// How many members a guild of this level can have; nullopt for an unknown level.
std::optional<int32_t> GetGuildMemberLimit(int32_t level);

// Shorten very long texts, which would slow down the windows. Players can't enter such texts in the game.
void ShortenTexts(GuildProfile& guild);
void ShortenTexts(GuildMember& member);
