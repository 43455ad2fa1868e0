// One crop from seed to harvest, for the rules of plots and of objects with slots. Its time and its yield are settled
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
// Starts what trees and animals produce by themselves. Call it for every object put on a field; others don't change.
void StartProducing(const RequestContext& context, UserFieldObject& object);
// Starts everything at home that has not started yet, after a field or a zone has brought its objects. An open beach or
// wood gets its wild spots, at the end of the home's objects.
void StartProducing(RequestContext& context);
// Of the wild spots with FORESTCOLLECT, this many are in the yard from the start. The wood has the others.
constexpr int32_t wildSpotsInYard = 3;
// Fills a zone up to this many wild spots of a kind. A spot is a record without a place: the game hides it while it
// grows, and finds it a tile when it is ripe.
void AddWildSpots(RequestContext& context, const UserZone& zone, Type_GatherFarmType kind, int32_t count);

// The functions below refuse the request when it is not allowed.

// Finds an object of the player's home.
UserFieldObject& RequireFarmObject(RequestContext& context, int64_t objectId);
// Checks that the player may grow this in the object, and takes its price or its item.
const DBC_FarmData& PayForSeed(const RequestContext& context, int32_t objectItemId, int32_t farmId,
                               UserGameData& wallet, Bag& bag);
// Takes a growth potion from the bag and lets it work.
void PourPotion(UserFarmData& crop, int32_t potionId, int64_t time, Bag& bag);
// Takes the price of the remaining time and makes the crop ripe.
void PayToFinish(RequestContext& context, UserFarmData& crop);

// What the crops of one request have brought, by item.
struct CropYield {
    int64_t exp = 0;
    Dict<int32_t, int32_t> items, finds, questItems;  // `items` includes the other two
    Dict<int32_t, int32_t> kinds;                     // how many crops of each Type_FarmType
};
// Puts a ripe crop's yield into the bag and empties the record.
void Reap(const RequestContext& context, UserFarmData& crop, Bag& bag, CropYield& yield);

// These note what has been done, for the player's quests, achievements and missions.
void NoteYield(RequestContext& context, const CropYield& yield);
void NoteSown(RequestContext& context, int32_t farmId);
