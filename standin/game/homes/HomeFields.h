// The fields of a player's home, for the rules that give one.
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

// The requesting player's fields. Refuses the request of a player without an account.
UserFieldData& HomeOf(RequestContext& context);
// Adds a field, with the zones that are open from the start and what stands in them. Only the home has a star tree.
const UserField& AddField(UserFieldData& home, const DBC_FieldList& row, int32_t starTree = 0);
// Opens a zone of a field, with what stands in it.
const UserZone& AddZone(UserFieldData& home, int32_t fieldSeq, const DBC_ZoneList& row, int32_t starTree = 0);
// The open zone in one of a field's places (ZoneList.ZoneGroupId), or null.
UserZone* FindZone(UserFieldData& home, int32_t fieldSeq, int32_t groupId);
// Like AddZone, during play: starts what grows there, and reports everything that came with the zone.
UserZoneEx OpenZone(RequestContext& context, int32_t fieldSeq, const DBC_ZoneList& row);
// Adds what stands in a zone from the start; some of it on something else.
void AddPresetObjects(UserFieldData& home, const UserZone& zone, int32_t fieldId, int32_t starTree = 0);
