// A crop from seed to harvest, for the rules of plots and of objects with slots. The crop's time and yield are settled
// when it is sown. Times are Unix milliseconds.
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

// Starts a crop, with the player's buffs. The record keeps its regTime.
void Sow(const RequestContext& context, UserFarmData& crop, const DBC_FarmData& row, int64_t startTime);
// Starts what a tree or an animal produces by itself. Does nothing for other objects.
void StartProducing(const RequestContext& context, UserFieldObject& object);
// Starts production in all objects at home that don't produce yet, such as those of a new field or zone. An open
// beach or wood also gets its wild gathering spots, which come last in the list of objects.
void StartProducing(RequestContext& context);
// This many wild gathering spots of the kind FORESTCOLLECT are in the yard from the start. The others are in the wood.
constexpr int32_t wildSpotsInYard = 3;
// Adds wild gathering spots of a kind until the zone has this many. The record of a spot has no tile: the game hides
// the spot while it grows, and finds it a tile when it is ripe.
void AddWildSpots(RequestContext& context, const UserZone& zone, Type_GatherFarmType kind, int32_t count);

// The functions below refuse the request when it is not allowed.

// Finds an object of the player's home.
UserFieldObject& RequireFarmObject(RequestContext& context, int64_t objectId);
// Checks that the player may grow a crop in an object, and takes the crop's price or its seed. Returns the crop's row.
const DBC_FarmData& PayForSeed(const RequestContext& context, int32_t objectItemId, int32_t farmId,
                               UserGameData& wallet, Bag& bag);
// Takes a growth potion from the bag and applies it to the crop.
void PourPotion(UserFarmData& crop, int32_t potionId, int64_t time, Bag& bag);
// Takes the price of the remaining time and makes the crop ripe.
void PayToFinish(RequestContext& context, UserFarmData& crop);

// The total yield of the crops that one request harvests.
struct CropYield {
    int64_t exp = 0;
    Dict<int32_t, int32_t> items, finds, questItems;  // `items` includes the other two
    Dict<int32_t, int32_t> kinds;                     // how many crops of each Type_FarmType
};
// Puts a ripe crop's yield into the bag and empties the record.
void Reap(const RequestContext& context, UserFarmData& crop, Bag& bag, CropYield& yield);

// Tell the player's quests, achievements and missions what has been harvested or sown.
void NoteYield(RequestContext& context, const CropYield& yield);
void NoteSown(RequestContext& context, int32_t farmId);
