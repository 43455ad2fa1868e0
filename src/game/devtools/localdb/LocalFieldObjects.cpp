/*
 * Applies a player's edits to the objects on a field, and fills the field up with gathering spots.
 * Lists of new or moved objects have client keys translated through the KeyPairDic, and a new
 * object gets its uses, placement time and first crop before it enters FieldObjectDic. Additions
 * and moves end in UpdateFieldObject, and removals in the overload that takes a key, so
 * ModifiedInfo follows the stored state. Entries of a list are handled one by one: one that fails
 * neither stops nor undoes the others. Gathering spots have their own dictionary, CollectFarmDic,
 * and are counted per kind.
 */
#include "game/devtools/localdb/LocalFieldObjects.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/time/VtTimeSystem.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/FarmMath.h"
#include "data/rules/ItemGrade.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Members.h"
#include "game/devtools/localdb/LocalFarming.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldCollectData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbplayer.h"
#include "generated/net/packets.h"
#include "net/VtNetRandom.h"

namespace LocalDB {

namespace {

// Dishes count portions, and items of CONSUMETYPE take the LifeCnt of their farm row. The result
// is 0 for other items and for a farm row that can't be found. Eatable is tested first, so it
// decides if both apply.
int32_t CountUses(const DBC_ItemData& item) {
    if (item.Eatable) return item.EatableCnt;
    if (item.FarmType != Type_FarmType::CONSUMETYPE) return 0;
    const Row<DBC_FarmData> farm = DBC_FarmData::GetData(item.FarmId, false);
    return farm ? farm->LifeCnt : 0;
}

// Returns the server's key of the object with this client key, or 0 for an unknown key.
int64_t FindKey(const KeyPairDic& keys, int64_t clientKey) {
    // Zero and negative client keys count as unknown without a lookup.
    const int64_t* key = clientKey > 0 ? keys.Find(clientKey) : nullptr;
    return key ? *key : 0;
}

// How many gathering spots of each kind the field should have at the player's level.
Dict<Type_GatherFarmType, int32_t> GetWantedSpots(const VtDBUser& user, const VtDBField& field) {
    Dict<Type_GatherFarmType, int32_t> wanted;
    for (const Row<DBC_FieldCollectData> row : DBC_FieldCollectData::GetAll(field.Field_ID)) {
        // Kinds start at 0, so a player below the first level limit gets no spots of that kind,
        // but the kind still has an entry.
        int32_t& count = wanted[row->GatherFarmType] = 0;
        // The last limit that the player has reached wins, so the levels must be in ascending
        // order. With levels 1, 10, 20 and counts 2, 3, 5, a player of level 12 gets 3. If one
        // array is longer, its extra entries are ignored.
        for (size_t i = 0; i < std::min(row->LimitCntLevelArray.size(), row->LimitCntArray.size()); ++i)
            if (user.LevelInfo->UserLevel >= row->LimitCntLevelArray[i]) count = row->LimitCntArray[i];
    }
    return wanted;
}

// Whether the player can sell an object or put it back into the bag. False for a dish from which guests have eaten.
bool MayLeave(const VtDBField& field, int64_t objectKey, int32_t itemId) {
    // The item ID in the request must match the stored object, because the sale is priced by the
    // ID in the request. A missing object leaves `item` null, so the test of `item` below covers
    // that case too. A dish with an EatableCnt of 5 may leave with 5 portions, but not with 4.
    const VtDBFieldObject* object = field.FieldObjectDic.Find(objectKey);
    const Row<DBC_ItemData> item = object ? DBC_ItemData::GetData(object->Item_ID, false) : nullptr;
    return item && object->Item_ID == itemId && (!item->Eatable || object->RemainCount >= item->EatableCnt);
}

}  // namespace

bool IsProducing(const DBC_ItemData* item) {
    return item && item->ItemType == Ref_ItemType::PLACEITEM && item->PlaceType == Type_ItemPlaceType::PRODUCETYPE;
}

// Overwrites the uses, placement time and crop that `object` came with. The crop must be started
// before PutFieldObject, which stores the object and records it as changed.
bool AddFieldObject(VtDBUser& user, VtDBField& field, VtDBFieldObject object) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.Item_ID, true);
    if (!item) return false;
    object.RemainCount = CountUses(*item);
    object.PlacementTime = VtTimeSystem::UtcNow();
    object.FarmInfo = nullptr;
    if (IsProducing(item)) {
        VtDBFarm& farm = object.FarmInfo.Make();
        // Plots and workplaces stay empty until the player chooses what to grow or make.
        const bool isChosen = item->FarmType == Type_FarmType::ONETOMULTITYPE ||
                              item->FarmType == Type_FarmType::USEITEMTYPE || HasFarmSlots(item->FarmType);
        const RowList<DBC_FarmData> rows =
            isChosen ? nullptr : VtNetGameData::Get().GetFarmDatasByItemID(object.Item_ID);
        // The first farm row is the default crop, and is used only if its type agrees with the
        // item's. Otherwise the object is placed with a FarmInfo in which no crop was started.
        if (rows && !rows->empty() && rows->front()->FarmType == item->FarmType)
            InitFarming(user, farm, *rows->front());
    }
    return PutFieldObject(field, std::move(object));
}

bool PutFieldObject(VtDBField& field, VtDBFieldObject object) {
    // The key is copied first, because `object` is moved from in the next step. For the same
    // reason, the change is recorded from the stored object.
    const int64_t key = object.FieldObject_UniqueKey;
    if (!field.FieldObjectDic.Add(key, std::move(object))) return false;
    UpdateFieldObject(field, *field.FieldObjectDic.Find(key));
    return true;
}

bool RemoveFieldObject(VtDBField& field, int64_t objectKey) {
    if (!field.FieldObjectDic.Remove(objectKey)) return false;
    if (field.ModifiedInfo) field.ModifiedInfo->RemoveFieldObjectList.push_back(objectKey);
    return true;
}

void UpdateFieldObject(VtDBField& field, const VtDBFieldObject& object) {
    if (field.ModifiedInfo) field.ModifiedInfo->UpdateFieldObjectDic.Set(object.FieldObject_UniqueKey, object);
}

void AddFieldObject(VtDBUser& user, VtDBField& field, const KeyPairDic& keys,
                    const List<VtPacketInvenToFieldObject>& objects) {
    // Translates a client key, and logs a warning if it is unknown. The item is looked up only to
    // put its name into that warning.
    const auto findKey = [&keys](const char* whose, int64_t clientKey, int32_t itemId) {
        const int64_t key = FindKey(keys, clientKey);
        const Row<DBC_ItemData> item = key == 0 ? DBC_ItemData::GetData(itemId, false) : nullptr;
        if (key == 0)
            LogWarning(
                Format("VtDBField.AddFieldobject [ KeyPairDic find failed. {0} = {1}, itemID = {2}, itemName = {3}",
                       whose, clientKey, itemId, item ? item->GetName() : ""));
        return key;
    };
    for (const VtPacketInvenToFieldObject& packet : objects) {
        VtDBFieldObject object;
        ::CopyTo(object, packet);
        object.FieldObject_UniqueKey = findKey("myClientKey", packet.FieldObject_ClientKey, packet.Item_ID);
        // An object with an unknown key is still placed, under a new key. An unknown parent key
        // becomes 0 instead.
        if (object.FieldObject_UniqueKey == 0) object.FieldObject_UniqueKey = VtKeyGenerator::Instance().NewKey();
        if (packet.Parent_ClientKey != 0)
            object.Parent_UniqueKey = findKey("parentClientKey", packet.Parent_ClientKey, packet.Item_ID);
        // The result is ignored, so an object with an unknown item or a taken key is left out and
        // the loop goes on.
        AddFieldObject(user, field, std::move(object));
    }
}

void MoveFieldObject(VtDBField& field, const KeyPairDic& keys, const List<VtPacketFieldObjectMove>& moves) {
    for (const VtPacketFieldObjectMove& move : moves) {
        VtDBFieldObject* object = field.FieldObjectDic.Find(move.FieldObject_UniqueKey);
        if (!object) continue;
        const auto place = [](const auto& at) { return std::tuple(at.isFlip, at.baseTileCoord_X, at.baseTileCoord_Y); };
        // The comparison must come before the new values are stored. A change of zone or parent
        // alone keeps the old placement time.
        if (place(*object) != place(move)) object->PlacementTime = VtTimeSystem::UtcNow();
        object->isFlip = move.isFlip;
        object->baseTileCoord_X = move.baseTileCoord_X;
        object->baseTileCoord_Y = move.baseTileCoord_Y;
        object->Zone_UniqueKey = move.Zone_UniqueKey;
        object->Parent_UniqueKey = FindKey(keys, move.Parent_ClientKey);
        UpdateFieldObject(field, *object);
    }
}

bool RemoveFieldObject(VtDBField& field, const List<VtPacketFieldObjectToInven>& objects) {
    bool areAllThere = true;
    // `&=` doesn't short-circuit, so the loop still tries the remaining objects after a failure,
    // while `&&` keeps an object that may not leave. If a key is listed twice, the second entry
    // fails because the object is gone.
    for (const VtPacketFieldObjectToInven& packet : objects)
        areAllThere &= MayLeave(field, packet.FieldObject_UniqueKey, packet.Item_ID) &&
                       RemoveFieldObject(field, packet.FieldObject_UniqueKey);
    return areAllThere;
}

bool RemoveFieldObject(VtDBUser& user, VtDBField& field, const List<VtPacketFieldObjectSell>& objects) {
    bool areAllThere = true;
    for (const VtPacketFieldObjectSell& packet : objects) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(packet.Item_ID, false);
        if (!item || !MayLeave(field, packet.FieldObject_UniqueKey, packet.Item_ID)) {
            areAllThere = false;
            continue;
        }
        // MayLeave has just found the object, so the removal below can't miss it. Removing it
        // within the same pass keeps a key that is listed twice from being paid twice.
        VtNetFunction::AddMoney(*user.Profile, item->SellPriceType,
                                GradedSellPrice(item->SellPriceValue, packet.Item_ID));
        RemoveFieldObject(field, packet.FieldObject_UniqueKey);
    }
    return areAllThere;
}

bool AddCollectFarm(VtDBUser& user, VtDBField& field, const DBC_FarmData& row) {
    if (row.FarmType != Type_FarmType::COLLECTTYPE) return false;
    if (row.ItemId < 1) {
        LogWarning(Format("VtDBField.AddCollectFarm [ ItemID is zero. FarmID = {0}, FarmName = {1}", row.FarmId,
                          row.GetName()));
        return false;
    }
    const int64_t key = VtKeyGenerator::Instance().NewKey();
    VtDBCollectFarm& spot = field.CollectFarmDic[key];
    spot.CollectFarm_UniqueKey = key;
    spot.Item_ID = row.ItemId;
    // The crop is started before the spot is recorded, so that ModifiedInfo gets the spot with its
    // growth data.
    InitFarming(user, spot, row);
    if (field.ModifiedInfo) field.ModifiedInfo->UpdateCollectFarmDic.Set(key, spot);
    return true;
}

void RemoveCollectFarm(VtDBField& field, int64_t collectFarmKey) {
    if (field.CollectFarmDic.Remove(collectFarmKey) && field.ModifiedInfo)
        field.ModifiedInfo->RemoveCollectFarmList.push_back(collectFarmKey);
}

bool UpdateCollectFarms(VtDBUser& user, VtDBField& field) {
    Dict<Type_GatherFarmType, int32_t> wanted = GetWantedSpots(user, field);
    std::vector<int64_t> unknown;
    // Subtracts the existing spots from the wanted numbers: with 5 wanted and 3 present, 2 remain
    // to be added. A surplus makes the number negative, and the spots stay. Spots whose farm row
    // is missing or of another type are collected first and removed after the loop, since removing
    // them here would disturb the iteration.
    for (const auto& [key, spot] : field.CollectFarmDic) {
        const Row<DBC_FarmData> row = DBC_FarmData::GetData(spot.Farm_ID, false);
        if (!row || row->FarmType != Type_FarmType::COLLECTTYPE)
            unknown.push_back(key);
        else if (int32_t* count = wanted.Find(row->GatherFarmType))
            --*count;
    }
    for (const int64_t key : unknown) field.CollectFarmDic.Remove(key);

    bool isChanged = false;
    for (const auto& [kind, count] : wanted) {
        const RowList<DBC_FarmData> rows =
            count > 0 ? VtNetGameData::Get().GetFarmDatasByGatherFarmType(kind) : nullptr;
        if (!rows) continue;
        std::vector<Row<DBC_FarmData>> open;
        // Only crops whose open conditions the player meets can appear.
        std::ranges::copy_if(*rows, std::back_inserter(open), [&](Row<DBC_FarmData> row) {
            return VtNetFunction::IsCheckOpenCondition(user, row->OpenDataIdArray, row->OpenValueArray);
        });
        if (open.empty()) {
            LogWarning(Format("VtDBField.UpdateCollectFarms [ FarmList is zero. gatherFarmType = {0}", int32_t(kind)));
            continue;
        }
        // Draws a crop for each spot separately, so the same one can come up several times. The
        // index relies on the upper bound being excluded.
        for (int32_t i = 0; i < count; ++i)
            AddCollectFarm(user, field, *open[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(open.size())))]);
        isChanged = true;
    }
    return isChanged;
}

}  // namespace LocalDB
