// A village that somebody makes after deleting one. It begins with gold and gems again. So that its owner can't pass
// those on and start over for more, time after time, they can pay no other player before LevelOfTrust.
#pragma once

#include "engine/base/Containers.h"

struct PlayerState;

// Called when a village is deleted, with the record for the next one.
void NoteDeletedVillage(PlayerState& next);
// Whether a player may pay another. Made-up players can always be paid.
bool MayPay(const PlayerState& payer, const Text& otherId);
