// How the neighbours and the villagers furnish their homes. A plan is text:
//
//     zone 2 floor=4201 wall=4211     opens the zone if need be, and replaces all that stands there
//     SS.B                            a map: a row for each y from the back to the front, a sign for each x;
//     ...B                            an object fills all its tiles with its sign
//     S=4007~ B=4754 w=2100:812       the signs' items; ~ flips an item, and crop 812 grows in item 2100
//     + 4706@21,17 4604@0,0@T         rugs and wall hangings with their tiles, and an object on top of the first T
#pragma once

#include <string_view>

struct RequestContext;

// Returns the plan of a made-up player's home, by the player's id; empty for other players.
std::string_view GetHomePlan(std::string_view playerId);
// Furnishes the requesting player's home.
void FurnishHome(RequestContext& context, std::string_view plan);
