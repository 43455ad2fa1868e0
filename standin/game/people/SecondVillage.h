// A player who deletes the village and starts over gets the starting gold and gems again. Such a player can't pay other
// players before reaching LevelOfTrust. Otherwise, players could start over many times and give all the gold to a
// friend.
#pragma once

#include "engine/base/Containers.h"

struct PlayerState;

// Call this when a player deletes their village. `next` is the record with which they start over.
void NoteDeletedVillage(PlayerState& next);
// Whether `payer` may pay the other player. Everybody may pay the players that the server has made up.
bool MayPay(const PlayerState& payer, const Text& otherId);
