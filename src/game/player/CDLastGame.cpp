/*
 * Copies a VtDBLastGame record into the object, then looks up the game's energy cost, which is 0
 * if the id is below 1 or has no row.
 */
#include "game/player/CDLastGame.h"

#include "engine/base/Members.h"
#include "generated/data/DBC_MinigameData.h"
#include "generated/net/dbplayer.h"

DESCRIBE(CDLastGame, Context, FIELD(World_ID), FIELD(MinigameStartUniqueKey), FIELD(Minigame_ID), OBSERVED(EnergyCost),
         FIELD(MinigameStartTime))

void CDLastGame::SetByDB(const VtDBLastGame& dbLastGame) {
    CopyTo(*this, dbLastGame);
    const Row<DBC_MinigameData> game = Minigame_ID >= 1 ? DBC_MinigameData::GetData(Minigame_ID, true) : nullptr;
    SetEnergyCost(game ? game->EnergyCost : 0);
}
