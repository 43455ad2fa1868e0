// Objects and gathering spots on a local player's fields. The player places the objects, and the game adds the
// gathering spots. If a field has a ModifiedInfo, these functions record their changes there.
#pragma once

#include "engine/base/Containers.h"

struct DBC_FarmData;
struct DBC_ItemData;
struct VtDBField;
struct VtDBFieldObject;
struct VtDBUser;
struct VtPacketFieldObjectMove;
struct VtPacketFieldObjectSell;
struct VtPacketFieldObjectToInven;
struct VtPacketInvenToFieldObject;

namespace LocalDB {

// Maps the client's key for an object to the server's key for the same object.
using KeyPairDic = Dict<int64_t, int64_t>;

// Places a new, unused object with its first crop. Returns false if the item is unknown or the object's key is taken.
bool AddFieldObject(VtDBUser& user, VtDBField& field, VtDBFieldObject object);
// Places an object that comes from another field, and keeps its crop and its remaining uses.
bool PutFieldObject(VtDBField& field, VtDBFieldObject object);
bool RemoveFieldObject(VtDBField& field, int64_t objectKey);
// Adds a changed object to the field's ModifiedInfo.
void UpdateFieldObject(VtDBField& field, const VtDBFieldObject& object);

// These functions apply the player's edits to a field.
void AddFieldObject(VtDBUser& user, VtDBField& field, const KeyPairDic& keys,
                    const List<VtPacketInvenToFieldObject>& objects);
void MoveFieldObject(VtDBField& field, const KeyPairDic& keys, const List<VtPacketFieldObjectMove>& moves);
// Removes all objects that can be removed. Returns false if some can't be removed.
bool RemoveFieldObject(VtDBField& field, const List<VtPacketFieldObjectToInven>& objects);
// Removes all objects that can be removed, and pays the user for them. Returns false if some can't be removed.
bool RemoveFieldObject(VtDBUser& user, VtDBField& field, const List<VtPacketFieldObjectSell>& objects);

// Whether crops grow on an item; false for null.
bool IsProducing(const DBC_ItemData* item);

bool AddCollectFarm(VtDBUser& user, VtDBField& field, const DBC_FarmData& row);
void RemoveCollectFarm(VtDBField& field, int64_t collectFarmKey);
// Adds gathering spots until the field has as many as the player's level allows. True if any were added.
bool UpdateCollectFarms(VtDBUser& user, VtDBField& field);

}  // namespace LocalDB
