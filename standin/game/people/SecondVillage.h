// Players who delete their village and start over get the starting gold and gems again. They can't pay other players
// before they reach LevelOfTrust. Otherwise, they could start over many times and give all the gold to a friend.
#pragma once

#include "engine/base/Containers.h"

struct PlayerState;

// Call this when a player deletes their village. `next` is the record with which they start over.
void NoteDeletedVillage(PlayerState& next);
// Whether `payer` may pay the other player. Everybody may pay the players that the server has made up.
bool MayPay(const PlayerState& payer, const Text& otherId);
