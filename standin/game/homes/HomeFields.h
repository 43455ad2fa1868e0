// Adds fields (such as the yard or a room) and zones (the parts of a field) to a player's home.
#pragma once

#include <cstdint>

struct DBC_FieldList;
struct DBC_ZoneList;
struct UserField;
struct UserFieldData;
struct UserZone;
struct UserZoneEx;
struct RequestContext;

// The zones for the car at home and at the villa, and for the guild's greenhouse.
inline constexpr int32_t ParkingZoneId = 35, VillaParkingZoneId = 36, GreenHouseZoneId = 32;

// The requesting player's home. Refuses the request of a player without an account.
UserFieldData& HomeOf(RequestContext& context);
// Adds a field with the zones that are open from the start. `starTree` is the item id of the home's star tree.
const UserField& AddField(UserFieldData& home, const DBC_FieldList& row, int32_t starTree = 0);
// Opens a zone of a field, and adds the objects that stand there from the start.
const UserZone& AddZone(UserFieldData& home, int32_t fieldSeq, const DBC_ZoneList& row, int32_t starTree = 0);
// Returns a field's open zone of this group (ZoneList.ZoneGroupId), or null.
UserZone* FindZone(UserFieldData& home, int32_t fieldSeq, int32_t groupId);
// Calls AddZone for the requesting player, and starts the zone's production. Returns the zone with its objects.
UserZoneEx OpenZone(RequestContext& context, int32_t fieldSeq, const DBC_ZoneList& row);
// Adds the objects that stand in a zone from the start, also those that stand on other objects.
void AddPresetObjects(UserFieldData& home, const UserZone& zone, int32_t fieldId, int32_t starTree = 0);
