// The local server's rules for a player's record as a whole (schema/messages/dbplayer.txt). The rules for its parts
// stand beside this file, one header for each.
//
// A record that comes from GetUserInfo (localserver/LocalUsers.h) is a copy that belongs to the caller, and it has
// every part but the timeline. A rule changes the copy and returns whether that succeeded; only SaveUserInfo
// stores the copy in the database. So a request that fails halfway has changed nothing.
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

// Makes a new player with the belongings that the game's tables list. starTreeID is the item of the home's star tree.
VtDBUser MakeUser(const Text& userId, int32_t starTreeID, int32_t bodyId = 100);
// Adds the parts that the record lacks. Logs a warning, except for parts that older versions of the game didn't store.
void AddMissingParts(VtDBUser& user);

// Updates what depends on the clock or on other parts of the record. The request board and the time of the last visit
// only change for the player who is playing. True when anything has changed.
bool UpdateUserInfo(VtDBUser& user, eVtDBUpdate updateKind, bool isMyUserData);
// Drops the lists of what the last request has changed.
void ClearModifiedInfo(VtDBUser& user);

// How many of an item the player has in the bag. Unless isOnlyInventory is set, those on the home's fields count, too.
int32_t GetItemCurrentCount(const VtDBUser& user, int32_t itemId, bool isOnlyInventory);
// Whether the item's limit at the player's level allows `addCount` more. False for an unknown item.
bool IsEnoughLimitCount(const VtDBUser& user, int32_t itemId, int32_t addCount, bool isOnlyInventory = false);

// Grants experience, gold, hearts, free cash or the good feeling of an NPC. Other kinds are ignored.
void GetRewardValue(VtDBUser& user, ResLevelUpInfo* levelUpInfo, Ref_RewardType rewardType, int32_t value,
                    int32_t npcId = 0);
// Adds experience, and the levels that it brings. False at the highest level, where experience stays as it is.
bool AddUserExp(VtDBUser& user, int32_t addExp, ResLevelUpInfo* levelUpInfo);
void SetUserLevelWithExp(VtDBUser& user, int32_t level);

// The sum of a buff over the player's clothes, perfumes and the pet at their side.
int32_t GetBuffValue(const VtDBUser& user, Ref_BuffDesc buffDesc);

// Finds the player's home, villa or room with this key. Null if there is none.
VtDBField* GetFieldByUniqueKey(const VtDBUser& user, int32_t uniqueKey);
// Counts the decoration points and the tiles of a room. Does nothing for a home or a villa.
void UpdateRoomDeco(const VtDBField& field, VtDBRoomInfo& room);

}  // namespace LocalDB
