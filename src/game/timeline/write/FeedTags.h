// Makes the hashtags under which a post about an event in the game can be found. The table GameFeed has their patterns.
#pragma once

#include "engine/base/Containers.h"

struct GameFeed;

// The hashtags, joined by commas. For a dish, `count` is the number of servings, which the post itself doesn't contain.
std::string GetArticleTags(const GameFeed& feed, int32_t count);
