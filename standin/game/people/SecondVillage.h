// A village that a player makes after deleting another one. It begins with gold and gems again. Its owner can't pay
// other players before LevelOfTrust: otherwise they could pass the gold on and start over for more, time after time.
#pragma once

#include "engine/base/Containers.h"

struct PlayerState;

// Call this when a player deletes their village. `next` is the record with which they start over.
void NoteDeletedVillage(PlayerState& next);
// Whether `payer` may pay the other player. Everybody may pay the players that the server has made up.
bool MayPay(const PlayerState& payer, const Text& otherId);
