// Functions that sow and harvest crops, and that make trees and animals produce goods. A crop's ripening time and yield
// are decided when it is sown. Times are Unix milliseconds.
#pragma once

#include "engine/base/Containers.h"

class Bag;
struct DBC_FarmData;
struct UserFarmData;
struct UserFieldObject;
struct UserGameData;
struct UserZone;
struct RequestContext;
enum class Type_GatherFarmType : int32_t;

// Sows a crop, with the player's buffs. Overwrites all members of `crop` except regTime.
void Sow(const RequestContext& context, UserFarmData& crop, const DBC_FarmData& row, int64_t startTime);
// Makes a tree or an animal start producing. Does nothing for other objects.
void StartProducing(const RequestContext& context, UserFieldObject& object);
// Starts production in all objects at home that don't produce yet. Appends the missing wild gathering spots to the list
// of objects.
void StartProducing(RequestContext& context);
// The number of FORESTCOLLECT spots that are in the yard from the start. The other FORESTCOLLECT spots are in the wood.
constexpr int32_t wildSpotsInYard = 3;
// Adds wild gathering spots to a zone until the zone has `count` spots of this kind. The game hides a spot until the
// spot is ripe, and only then chooses a tile. So the server doesn't set the tile.
void AddWildSpots(RequestContext& context, const UserZone& zone, Type_GatherFarmType kind, int32_t count);

// The functions below refuse the request when it is not allowed.

// Finds an object of the player's home.
UserFieldObject& RequireFarmObject(RequestContext& context, int64_t objectId);
// Checks that the player may grow a crop in an object, and takes the crop's price or its seed. Returns the crop's row.
const DBC_FarmData& PayForSeed(const RequestContext& context, int32_t objectItemId, int32_t farmId,
                               UserGameData& wallet, Bag& bag);
// Takes a growth potion from the bag and applies it to the crop.
void PourPotion(UserFarmData& crop, int32_t potionId, int64_t time, Bag& bag);
// Charges the player for the remaining time, and makes the crop ripe.
void PayToFinish(RequestContext& context, UserFarmData& crop);

// The total yield of the crops that one request harvests.
struct CropYield {
    int64_t exp = 0;
    Dict<int32_t, int32_t> items, finds, questItems;  // `items` includes the other two
    Dict<int32_t, int32_t> kinds;                     // how many crops of each Type_FarmType
};
// Harvests a ripe crop. The products go into the bag and are added to `yield`, and `crop` is reset.
void Reap(const RequestContext& context, UserFarmData& crop, Bag& bag, CropYield& yield);

// Update the player's quests, achievements and missions after a harvest or a sowing.
void NoteYield(RequestContext& context, const CropYield& yield);
void NoteSown(RequestContext& context, int32_t farmId);
