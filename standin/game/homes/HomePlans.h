// How the neighbours and the villagers furnish their homes. A plan is text:
//
//     zone 2 floor=4201 wall=4211     opens the zone if it isn't open yet, and empties it
//     SS.B                            a map of the zone's tiles; the last row is the front
//     ...B                            an item has its sign on every tile that it covers
//     S=4007~ B=4754 w=2100:812       the item for each sign; ~ flips the item, :812 is the crop in it
//     + 4706@21,17 4604@0,0@T         more items: 4706 on the tile (21, 17), and 4604 on top of the first T
#pragma once

#include <string_view>

struct RequestContext;

// Returns the plan for a neighbour's or a villager's home; empty if `playerId` is another player's.
std::string_view GetHomePlan(std::string_view playerId);
// Furnishes the requesting player's home.
void FurnishHome(RequestContext& context, std::string_view plan);
