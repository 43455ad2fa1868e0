// Converts the client's objects (CDUser and others) into the records that the live service sends. The developer mode's
// local server can answer with these records.
#pragma once

#include "engine/base/Containers.h"

class CDChar;
class CDField;
class CDFieldObject;
class CDHome;
class CDInventory;
class CDInventoryStackItem;
class CDInventoryUniqItem;
class CDLevelInfo;
class CDProfile;
class CDTutorial;
class CDUser;
class CDZone;
struct UserDressroomItem;
struct UserField;
struct UserFieldData;
struct UserFieldObject;
struct UserGameData;
struct UserInfo;
struct UserMoney;
struct UserProfile;
struct UserStackItem;
struct UserZone;

namespace VtNetEntity {

// Copies the player's profile, game data, decoration points and items to `info`. Clears info->npcGoodFeelExps.
void FromCD(Box<UserInfo>& info, const CDUser& user);
void FromCD(UserProfile& record, const CDProfile& profile, const CDLevelInfo& level, const CDChar& look);
void FromCD(UserGameData& record, const CDProfile& profile, const CDLevelInfo& level, const CDInventory& inventory,
            const CDTutorial& tutorial);
void FromCD(UserMoney& record, const CDProfile& profile);

// Add the inventory's items to `records`. Do nothing if `records` is null (Dict::IsNone).
void FromCD(Dict<int32_t, UserStackItem>& records, const CDInventory& inventory);  // adds up an item's stacks
void FromCD(Dict<int64_t, UserDressroomItem>& records, const CDInventory& inventory);
void FromCD(UserStackItem& record, const CDInventoryStackItem& stack);
// Copies the ids and colours of a piece of clothing, but not whether an avatar wears it.
void FromCD(UserDressroomItem& record, const CDInventoryUniqItem& item);

// Fills in the player's whole home, and creates the record if there is none.
void FromCD(Box<UserFieldData>& data, const CDUser& user);
// Appends a home's fields, zones and objects to the lists. Each list may be null.
void FromCD(List<UserField>* fields, List<UserZone>* zones, List<UserFieldObject>* objects, const CDHome& home);
void FromCD(UserField& record, const CDField& field);
void FromCD(UserZone& record, const CDZone& zone);
void FromCD(UserFieldObject& record, const CDFieldObject& object);

}  // namespace VtNetEntity
