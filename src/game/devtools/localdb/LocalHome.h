// A local player's home, villas and rooms. Each of them is a VtDBField, and a VtDBRoomInfo summarizes it. Fields are
// never removed.
#pragma once

#include "engine/base/Containers.h"

enum class Type_FieldType : int32_t;
enum class Type_ItemPlaceSkinType : int32_t;
enum class eVtDBUpdate : int32_t;
struct VtDBDecoInfo;
struct VtDBField;
struct VtDBHome;
struct VtDBRoomInfo;
struct VtDBSkinItem;
struct VtDBUser;
struct VtDBZone;
struct VtPacketInvenToZoneSkinItem;

namespace LocalDB {

// Adds the default fields that the home lacks. A new player starts on the last of these fields.
void AllDefaultFieldOpen(VtDBUser& user);
// These functions add a field with its default zones, and return null for an unknown field.
VtDBField* CreateField(VtDBUser& user, int32_t fieldID);      // adds the field to the home
VtDBField* CreateRoomField(VtDBUser& user, int32_t fieldID);  // adds the new field to the player's rooms
// Opens a zone with its first objects. Null if the zone is unknown, or if the field has a zone of the same group.
VtDBZone* CreateZone(VtDBUser& user, VtDBField& field, int32_t zoneID);

// These functions return null or -1 if they find nothing. The first three don't search the rooms.

VtDBField* GetFieldByFieldID(VtDBHome& home, int32_t fieldID);
VtDBField* GetFieldByZoneUniqueKey(VtDBHome& home, int32_t zoneKey);
VtDBField* GetFieldByFieldObjectUniqueKey(VtDBHome& home, int64_t objectKey);
VtDBRoomInfo* GetRoomInfoByFieldID(VtDBHome& home, int32_t fieldID);
VtDBZone* GetZoneByGroupID(VtDBField& field, int32_t groupId);
int32_t GetMainFieldUniqueKeyByFieldUniqueKey(VtDBHome& home, int32_t fieldKey);
// The type of a field. It is Room for every field that isn't the main field of its group.
Type_FieldType GetFieldType(const VtDBHome& home, int32_t fieldKey);

// The next four functions search the home and the villas, but not the rooms.

bool HasSameZoneGroup(VtDBHome& home, int32_t zoneGroup);
bool IsCheckZoneOpen(VtDBHome& home, int32_t zoneID);
bool IsCheckPlacementObject(const VtDBHome& home, int32_t itemGroupId, int32_t gradeValue);
// How many copies of an item are placed, or, for a skin, how many zones use it.
int32_t GetFieldItemCount(const VtDBHome& home, int32_t itemID);

// Copies the field's ids and open zones to `room`. The room's name, level and points stay.
void SetRoomInfo(VtDBRoomInfo& room, const VtDBField& field);

// The wall or the floor of a zone; null for an unknown zone and for other types of skin.
VtDBSkinItem* GetSkinItem(VtDBField& field, int32_t zoneKey, Type_ItemPlaceSkinType skinType);
// Put a skin on a zone's wall or floor, or remove the skin. False for an unknown zone. The bag doesn't change.
bool AddSkinItem(VtDBField& field, const VtPacketInvenToZoneSkinItem& item);
bool RemoveSkinItem(VtDBField& field, const VtPacketInvenToZoneSkinItem& item);

// The home's part of UpdateUserInfo. Adds the home's decoration points to `sum`.
bool UpdateHome(VtDBUser& user, eVtDBUpdate updateKind, VtDBDecoInfo& sum);

}  // namespace LocalDB
