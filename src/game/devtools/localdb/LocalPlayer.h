// Functions for the whole record of a local player. They change the copy that GetUserInfo returns. SaveUserInfo stores
// this copy in the database.
#pragma once

#include "engine/base/Containers.h"

enum class Ref_BuffDesc : int32_t;
enum class Ref_RewardType : int32_t;
enum class eVtDBUpdate : int32_t;
struct ResLevelUpInfo;
struct VtDBField;
struct VtDBRoomInfo;
struct VtDBUser;

namespace LocalDB {

// Makes a new player with the belongings listed in the game's tables. starTreeID is the item of the home's star tree.
VtDBUser MakeUser(const Text& userId, int32_t starTreeID, int32_t bodyId = 100);
// Adds the parts that the record lacks. Logs a warning, except for parts that older versions of the game didn't store.
void AddMissingParts(VtDBUser& user);

// Updates the values that depend on the time or on other parts of the record. With isMyUserData, these include the
// request board and LastPlayTime. Returns whether anything has changed.
bool UpdateUserInfo(VtDBUser& user, eVtDBUpdate updateKind, bool isMyUserData);
// Removes every ModifiedInfo from the record. These lists of changes are only needed for the reply to a request.
void ClearModifiedInfo(VtDBUser& user);

// How many of an item the player has in the bag and the dress room, including worn clothes. If isOnlyInventory is
// false, adds those that are placed in the home and the villas.
int32_t GetItemCurrentCount(const VtDBUser& user, int32_t itemId, bool isOnlyInventory);
// Whether the item's limit at the player's level allows `addCount` more. False for an unknown item.
bool IsEnoughLimitCount(const VtDBUser& user, int32_t itemId, int32_t addCount, bool isOnlyInventory = false);

// Grants experience, gold, hearts, free cash or an NPC's affection. Other kinds are ignored.
void GetRewardValue(VtDBUser& user, ResLevelUpInfo* levelUpInfo, Ref_RewardType rewardType, int32_t value,
                    int32_t npcId = 0);
// Adds experience, which may raise the player's level. Returns false if the player already has the highest level.
bool AddUserExp(VtDBUser& user, int32_t addExp, ResLevelUpInfo* levelUpInfo);
void SetUserLevelWithExp(VtDBUser& user, int32_t level);

// The total of a buff's values from the player's clothes, perfumes and accompanying pet.
int32_t GetBuffValue(const VtDBUser& user, Ref_BuffDesc buffDesc);

// Finds the player's home, villa or room with this key. Null if there is none.
VtDBField* GetFieldByUniqueKey(const VtDBUser& user, int32_t uniqueKey);
// Counts the decoration points and the tiles of a room. Does nothing for a home or a villa.
void UpdateRoomDeco(const VtDBField& field, VtDBRoomInfo& room);

}  // namespace LocalDB
