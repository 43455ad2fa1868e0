// What the player owns according to the client, as texts that can be printed and compared. Leaves out what may change
// by itself between two readings: perfumes, gathering spots, and whether a crop is ripe or a market item is sold.
#pragma once

#include <set>
#include <string>

struct Belongings {
    std::string wallet;
    std::set<std::string> player;  // name, level, look, numbers of slots, expeditions
    std::set<std::string> bag;     // stacks and clothes
    std::set<std::string> home;    // rooms, zones with their skins, placed objects with their crops and upgrades
    std::set<std::string> stall;   // what is on the market
    std::set<std::string> pets;    // kinds, names, growth and buffs
    std::set<std::string> goals;   // quests, achievements, and the villagers' affection for the player
    std::set<std::string> tasks;   // missions of the day; Compare ignores them if a new day has begun
    int64_t readAt = 0, dayEnd = 0;

    // Reads what the player owns now; empty while nobody is logged in.
    static Belongings Read();
    // Whether the HUD's copies of the player's money and experience are up to date.
    static bool IsHudUpToDate();
    // Lists the differences from `later`, one per line; empty if there are none.
    std::string Compare(const Belongings& later) const;
};
