// What it takes to found or join a guild, how long its name may be, and which types of members it has. The game and the
// server must agree.
#pragma once

#include <cstddef>
#include <cstdint>

namespace GuildTerms {

constexpr int32_t FoundingPrice = 200'000;  // in gold; roughly what a player of FoundingLevel has saved
constexpr int32_t FoundingLevel = 30;
constexpr size_t ShortestName = 2, LongestName = 10;  // in UTF-16 units
constexpr int32_t EntryLevel = 10;                    // the lowest level at which a player may join

constexpr int32_t PlainMember = 0, Master = 1, Editor = 2;  // a GuildMember's type; the editor furnishes the hall

}  // namespace GuildTerms
