// Whether a player, known by an id, is the one who is logged in here.
#pragma once

#include "engine/base/Containers.h"

bool IsMe(const Text& playerId);
// Empty while nobody is logged in.
Text MyId();
