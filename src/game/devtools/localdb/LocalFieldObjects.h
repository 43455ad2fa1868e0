// What stands on a local player's fields, and the wild spots that grow there by themselves. A field whose ModifiedInfo
// is set gathers every change in it.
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

// The keys of new objects, by the keys that the client has given them.
using KeyPairDic = Dict<int64_t, int64_t>;

// Places a new object with all its servings and its first crop. False if its key is taken.
bool AddFieldObject(VtDBUser& user, VtDBField& field, VtDBFieldObject object);
// Places what a field edit takes out of the bag.
void AddFieldObject(VtDBUser& user, VtDBField& field, const KeyPairDic& keys,
                    const List<VtPacketInvenToFieldObject>& objects);
void MoveFieldObject(VtDBField& field, const KeyPairDic& keys, const List<VtPacketFieldObjectMove>& moves);
// Takes an object off the field or puts it there as it is, for one that only changes its field.
bool RemoveFieldObject(VtDBField& field, int64_t objectKey);
bool PutFieldObject(VtDBField& field, VtDBFieldObject object);
// Take off what is put away or sold. False when any of it is not there; the rest is still done.
bool RemoveFieldObject(VtDBField& field, const List<VtPacketFieldObjectToInven>& objects);
bool RemoveFieldObject(VtDBUser& user, VtDBField& field, const List<VtPacketFieldObjectSell>& objects);
// Notes that the caller has changed an object.
void UpdateFieldObject(VtDBField& field, const VtDBFieldObject& object);

// Whether crops grow on the item.
bool IsProducing(const DBC_ItemData* item);
// Gives an object its farm, with the crop that it grows by itself.
void InitFarming(VtDBUser& user, VtDBFieldObject& object);

bool AddCollectFarm(VtDBUser& user, VtDBField& field, const DBC_FarmData& row);
void RemoveCollectFarm(VtDBField& field, int64_t collectFarmKey);
// Fills the wild spots up to what the field holds at the player's level. True when any kind lacked some.
bool UpdateCollectFarms(VtDBUser& user, VtDBField& field);

}  // namespace LocalDB
