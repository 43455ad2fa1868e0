// A village that somebody makes after deleting one. It begins with gold and gems like the first, so nobody feeds
// another village with those: until LevelOfTrust its owner pays no other player.
#pragma once

#include "engine/base/Containers.h"

struct PlayerState;

// Notes it for a new village. What deletes the old one calls this.
void NoteDeletedVillage(PlayerState& next);
// Made-up players are always paid.
bool MayPay(const PlayerState& payer, const Text& otherId);
