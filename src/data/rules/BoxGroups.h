// The contents of a treasure box, read from its table row. A random box gives one entry from each of up to seven
// groups. A select box lets the player choose some of its items.
#pragma once

#include <cstdint>
#include <vector>

struct DBC_BoxData;

struct BoxEntry {
    int32_t itemId = 0, count = 1;
    int32_t rate = 0;       // the entry's weight in the group's draw
    int32_t countRate = 0;  // the entry's place in the list of contents, not a rate
};

struct BoxGroup {
    int32_t number = 1;  // 1 to 7
    std::vector<BoxEntry> entries;
};

bool IsSelectBox(const DBC_BoxData& box);
// The groups of a random box. Empty groups are left out. A missing count is 1, and a missing rate is 0.
std::vector<BoxGroup> GetRandomGroups(const DBC_BoxData& box);
std::vector<BoxEntry> GetChoices(const DBC_BoxData& box);
// How many of a box's items the player may choose. Each item can be chosen only once.
int32_t GetChoiceCount(const DBC_BoxData& box);
