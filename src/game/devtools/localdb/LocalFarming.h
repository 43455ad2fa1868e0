// Crops of a local player, from seed to harvest. Each Do... function handles one entry of a request, and takes
// payment only if it succeeds.
#pragma once

#include "generated/net/localhome.h"

struct DBC_FarmData;
struct VtDBFarm;
struct VtDBField;
struct VtDBUser;

namespace LocalDB {

// The times at which the player began and finished choosing the crops of one request.
struct BatchTime {
    Date start, end;
};

RES_FARMING_SELECT_eResult DoFarmingSelect(VtDBUser& user, VtDBField& field, const VtRequestFarmingSelectEntity& choice,
                                           const BatchTime& batch);
// Makes a crop ripe at once, for the price passPriceValue. Fails if this price is too low for the remaining growth
// time.
RES_FARMING_COMPLETE_eResult DoFarmingComplete(VtDBUser& user, VtDBField& field, int64_t objectKey,
                                               Ref_PriceType passPriceType, int32_t passPriceValue);
// Uses a growth potion on a crop. The caller takes the potion out of the bag.
RES_USE_AMPOULE_eResult DoUseAmpoule(VtDBUser& user, VtDBField& field, const VtRequestUseAmpouleEntity& choice,
                                     const BatchTime& batch, int32_t ampouleItemId);
RES_FARMING_HARVEST_eResult DoHarvest(VtDBUser& user, VtDBField& field, const VtPacketHarvestInfo& harvest,
                                      ResLevelUpInfo* levelUpInfo);

// Starts a crop as if it had been sown `elapsedSeconds` ago. Decides when it is ripe and what it yields.
void InitFarming(VtDBUser& user, VtDBFarm& farm, const DBC_FarmData& row, int64_t elapsedSeconds = 0);
// Marks a crop as ripe if its growth time is over. True if it has just become ripe.
bool UpdateFarm(VtDBFarm& farm);

}  // namespace LocalDB
