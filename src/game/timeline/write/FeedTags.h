// Makes the hashtags under which a post about an event in the game can be found. The table GameFeed has their patterns.
#pragma once

#include "engine/base/Containers.h"

struct GameFeed;

// Returns the hashtags, separated by commas. `count` is only used for a dish. It is the number of servings.
std::string GetArticleTags(const GameFeed& feed, int32_t count);
