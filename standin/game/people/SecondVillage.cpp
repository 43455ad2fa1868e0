/*
 * Marks the record of a player who starts over, and checks this mark and the player's level before
 * a payment to a real player.
 */
#include "standin/game/people/SecondVillage.h"

#include "data/rules/TrustTerms.h"
#include "generated/net/player.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"

struct SecondVillage {
    bool isOne = false;
    RECORD_TYPE(SecondVillage)
};
DESCRIBE(SecondVillage, void, FIELD(isOne))

void NoteDeletedVillage(PlayerState& next) { next.Own<SecondVillage>().isOne = true; }

bool MayPay(const PlayerState& payer, const Text& otherId) {
    // Without `info` there is no level to check, so a marked player can then pay only made-up
    // players.
    return IsMadeUp(otherId) || !payer.Own<SecondVillage>().isOne ||
           (payer.info && payer.info->gameData->level >= LevelOfTrust);
}
