// Keeps the registry of placed objects, and sets a field up.
#include "game/field/objects/ObjectManager.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/farm/CDFarm.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/server/IsLive.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(ObjectManager, Component, FIELD(EditArea))

Ref<ObjectManager> ObjectManager::instance;

namespace {

const VtGameReset reset(VtGameReset::Field, [] {
    // A reset can happen while no manager exists, so the instance is checked.
    if (ObjectManager::instance) ObjectManager::instance->ClearAllObject();
});

void StartSkinEdit() {
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->SetCurrentSkinsInvenSlot();
}

void Despawn(VtPlacementObject& object) {
    if (ObjectPoolManager::instance) ObjectPoolManager::instance->Despawn(&object);
}

// Filters its own copy of the list. The remaining objects keep their order.
template <class Test>
ObjectManager::Objects Where(ObjectManager::Objects objects, Test isWanted) {
    std::erase_if(objects, [&](const VtPlacementObject* object) { return !isWanted(*object); });
    return objects;
}

}  // namespace

void ObjectManager::OnCreated() {
    instance = this;
    if (EditArea) EditArea->SetActive(false);
    ReadSystemColors();
    SetCurFieldType(FieldType::Velmora);
}

void ObjectManager::SetCurFieldType(FieldType type) {
    // Must come first, because isAssociation and isSquare read this member.
    m_CurFieldType = type;
    const bool isShared = isAssociation() || isSquare();
    VtFieldDepthChecker::ForceFieldOption = isShared;
    if (isShared) SetViewMode_Normal();
}

// Starts or queues the task that sets up the objects, and queues the one for the environment after
// it. `room` may be null; the setup task is then queued.
void ObjectManager::SettingRoom(std::shared_ptr<CDField> room, bool isEditMode, bool dynamicIsFirstSet,
                                bool isEditField) {
    using enum eVtSettingFieldOption;
    // The options are flags that add up. Outside edit mode, with dynamicIsFirstSet and a room of
    // type Field, the result is CharSetStandAni, UsePrevCoord, CharIsShow, DynamicIsFirstSet and
    // FriendAvatarInit. In edit mode, IsEditMode takes the place of CharIsShow.
    eVtSettingFieldOption option = CharSetStandAni | UsePrevCoord | (isEditMode ? IsEditMode : CharIsShow);
    if (dynamicIsFirstSet) option = option | DynamicIsFirstSet;
    if (!isEditMode && room && room->FieldType() == Type_FieldType::Field) option = option | FriendAvatarInit;
    const auto setting = std::make_shared<VtTask_SettingField>(room, option, nullptr, nullptr, isEditField);
    // If the field is already loaded, run the task at once. If it ran later, objects that the player has moved in the
    // meantime would jump back.
    if (room && VtTask_SettingField::IsLoaded(*room))
        VtTask::StartRoutine(setting);
    else
        VtTask::AddTaskAtNext(setting);
    SettingEnviroment(room, isEditMode);
    if (!isEditMode) VtTask::AddTaskAtNext(std::make_shared<VtTask_SetLastViewmode>());
}

void ObjectManager::SettingEnviroment(std::shared_ptr<CDField> room, bool isEditMode) {
    VtTask::AddTaskAtNext(
        std::make_shared<VtTask_SettingFieldEnviroment>(std::move(room), isEditMode, eVtSettingFieldOption::None));
}

void ObjectManager::SetRoomSkinItems(CDField& room, bool isEditMode) {
    room.UpdateZoneData();
    if (isEditMode) StartSkinEdit();
}

// Goes from the record's item row to a spawned object, then registers it and, if asked, makes it
// the held object. Records without an item row, or whose item can't be placed, are ignored.
void ObjectManager::AddFurniture(const Record& record, bool isAttatchObject, bool immediateUpdateStatus) {
    const Row<DBC_ItemData> item = record ? record->ItemData() : nullptr;
    if (!item) return;
    // Skins belong to the field's zones and have no object of their own, so the edit window is
    // told to update its skin slots instead.
    if (item->PlaceType == Type_ItemPlaceType::SKINTYPE) return StartSkinEdit();
    if (item->PlaceType != Type_ItemPlaceType::FUNITURETYPE && item->PlaceType != Type_ItemPlaceType::PRODUCETYPE)
        return;
    const int64_t key = record->FieldObject_ClientKey;
    if (!ObjectPoolManager::instance || IsHaveFurnitureByClientKey(key)) return;

    Ref<VtPlacementObject> object;
    // An exception may come after the object was spawned or even registered. The handler takes the
    // object out again, so a failed call leaves no half-registered object behind.
    try {
        object = ObjectPoolManager::instance->Spawn(&GetNode(), record, eVtSpawnType::Field);
        if (!object) return;
        object->SetSpriteVisibleColor(eVisibleColor::Field, Color(1));
        AddFurnitureToDic(key, *object, immediateUpdateStatus);
        if (isAttatchObject) SetAttatchObject(object.Get());
    } catch (const std::exception& error) {
        // The reference is still null if Spawn itself threw. Otherwise the removal works whether
        // or not registration was reached, because Remove checks the map entry itself.
        if (object) RemoveFurniture(*object, immediateUpdateStatus);
        if (IsLive()) VtUtil::Crash_ExceptionTrace("ObjectManager.AddFurniture", error.what(), CallStack());
        return;
    }
    // Reached just after a successful spawn, so failed or duplicate requests don't count towards
    // the tutorial.
    if (VtTutorialManager* tutorial = VtTutorialManager::Running(); tutorial && item->ItemId == Constants::Farm_Id)
        ++tutorial->BuyFarmCount;
}

// Enters the object in the client key map, the unique key index and the tile grid. If the key is
// taken, none of them changes, and the caller still has the object on its hands.
bool ObjectManager::AddFurnitureToDic(int64_t clientKey, VtPlacementObject& object, bool immediateUpdateStatus) {
    if (IsHaveFurnitureByClientKey(clientKey)) return false;
    furnitureDic.Set(clientKey, object);
    IndexUniqueKey(object);
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get()) tiles->RegistFieldObject(object, immediateUpdateStatus);
    return true;
}

void ObjectManager::RemoveFurniture(const Record& record, bool immediateUpdateStatus) {
    if (record) RemoveFurniture(record->FieldObject_ClientKey, immediateUpdateStatus);
}

bool ObjectManager::RemoveFurniture(int64_t clientKey, bool immediateUpdateStatus) {
    VtPlacementObject* object = GetFurnitureByClientKey(clientKey);
    return object && Remove(clientKey, *object, immediateUpdateStatus);
}

bool ObjectManager::RemoveFurniture(VtPlacementObject& object, bool immediateUpdateStatus) {
    return Remove(object.FieldObject_ClientKey(), object, immediateUpdateStatus);
}

// The common end of the RemoveFurniture overloads. It undoes AddFurnitureToDic, returns the object
// to its pool and lets go of it if it is held. All this also happens for an unregistered object;
// the return value is what tells the difference.
bool ObjectManager::Remove(int64_t clientKey, VtPlacementObject& object, bool immediateUpdateStatus) {
    // The entry is erased just when it refers to this very object. If object A carries key 7 but B
    // is registered under 7, removing A leaves B in place.
    const bool wasRegistered = GetFurnitureByClientKey(clientKey) == &object && furnitureDic.Remove(clientKey);
    UnindexUniqueKey(object);
    const bool wasHeld = mAttachObject == &object;
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get()) tiles->UnRegistFieldObject(object, immediateUpdateStatus);
    object.SetOutLineActive(false);
    Despawn(object);
    if (wasHeld) {
        // The held reference is cleared before FinishHolding runs, and null is passed, because the
        // object has already gone back to the pool.
        mAttachObject = nullptr;
        FinishHolding(nullptr);
    }
    return wasRegistered;
}

bool ObjectManager::RemoveAll_UniqueKeyZeroFurniture(bool immediateUpdateStatus) {
    // furnitures() returns a separate list, so removing entries from the map doesn't disturb this
    // loop.
    for (VtPlacementObject* object : furnitures())
        if (object->FieldObject_UniqueKey() < 1) RemoveFurniture(*object, immediateUpdateStatus);
    return true;
}

void ObjectManager::ResetField() {
    // Each removal skips the immediate status update. The grid is recalculated once at the end,
    // instead of once per object.
    for (VtPlacementObject* object : furnitures()) RemoveFurniture(*object, false);
    // The loop above doesn't see entries whose object is gone, because furnitures() leaves them
    // out. Clearing the map drops these too.
    furnitureDic.clear();
    byUniqueKey.clear();
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get()) tiles->CalculateStatusByFieldObject(false);
}

void ObjectManager::ClearAllObject() {
    if (ObjectPoolManager::instance) ObjectPoolManager::instance->DespawnAll();
    furnitureDic.clear();
    byUniqueKey.clear();
}

VtPlacementObject* ObjectManager::GetFurnitureByClientKey(int64_t clientKey, bool IsDebugLog) const {
    const Ref<VtPlacementObject>* found = furnitureDic.Find(clientKey);
    // An entry can outlive its object. Such a key counts as free, so IsHaveFurnitureByClientKey
    // returns false for it.
    if (found && *found) return found->Get();
    if (IsDebugLog) LogWarning(Format("No placed object has the client key {0}.", clientKey));
    return nullptr;
}

// Looks positive keys up in the index and searches the map for the others. Each candidate is
// checked against its current record, so an outdated index entry can't produce a wrong match.
VtPlacementObject* ObjectManager::GetFurnitureByFieldObjectUniqueKey(int64_t uniqueKey) const {
    const auto hasKey = [uniqueKey](const Ref<VtPlacementObject>& object) {
        return object && object->contextData && object->FieldObject_UniqueKey() == uniqueKey;
    };
    // Objects without a saved key are not in the index. Several of them can share the key 0, and
    // the first one found is returned.
    if (uniqueKey < 1) {
        for (const auto& [key, object] : furnitureDic)
            if (hasKey(object)) return object.Get();
        return nullptr;
    }
    // The counter tells whether any record's unique key has changed since the index was built. If
    // it was built at count 4 and a key changes, the count is 5, and the next lookup rebuilds the
    // index once and remembers 5. The index is mutable so that this const lookup can do so.
    if (indexedKeyChanges != CDFieldObject::UniqueKeyChanges()) {
        indexedKeyChanges = CDFieldObject::UniqueKeyChanges();
        byUniqueKey.clear();
        for (const auto& [key, object] : furnitureDic)
            if (object) IndexUniqueKey(*object);
    }
    const auto found = byUniqueKey.find(uniqueKey);
    if (found == byUniqueKey.end()) return nullptr;
    const auto first = std::ranges::find_if(found->second, hasKey);
    return first == found->second.end() ? nullptr : first->Get();
}

// Each key has a list, so two objects with the same unique key don't displace each other.
void ObjectManager::IndexUniqueKey(VtPlacementObject& object) const {
    if (const int64_t key = object.FieldObject_UniqueKey(); key > 0) byUniqueKey[key].emplace_back(object);
}

// Searches under the object's current key. If that key has changed since the object was indexed,
// the old entry is missed here and stays until the next rebuild.
void ObjectManager::UnindexUniqueKey(const VtPlacementObject& object) const {
    const auto found = byUniqueKey.find(object.FieldObject_UniqueKey());
    if (found == byUniqueKey.end()) return;
    std::erase(found->second, &object);
    if (found->second.empty()) byUniqueKey.erase(found);
}

ObjectManager::Objects ObjectManager::furnitures() const {
    Objects objects;
    objects.reserve(furnitureDic.size());
    for (const auto& [key, object] : furnitureDic)
        if (object) objects.push_back(object.Get());
    return objects;
}

ObjectManager::Objects ObjectManager::GetFurnituresByItemId(int32_t itemId) const {
    return Where(furnitures(), [itemId](const VtPlacementObject& object) {
        // An object may have no item row, so this is checked before the id is compared.
        return object.dbcItemData() && object.dbcItemData()->ItemId == itemId;
    });
}

ObjectManager::Objects ObjectManager::GetFarmItemById(int32_t farmId) const {
    return Where(furnitures(), [farmId](const VtPlacementObject& object) {
        const CDFarm* farm = object.contextData ? object.contextData->CurrentFarm().get() : nullptr;
        return farm && farm->Farm_ID() == farmId;
    });
}

VtPlacementObject* ObjectManager::GetCraftObject(Ref_CraftType craftType, bool IsDebugLog) const {
    for (const auto& [key, object] : furnitureDic)
        if (object && object->dbcItemData() && object->dbcItemData()->CraftObjType == craftType) return object.Get();
    if (IsDebugLog) LogWarning(Format("No placed object crafts the kind {0}.", int32_t(craftType)));
    return nullptr;
}

// Changes just the map entry. The record keeps its own client key, so callers follow up with
// ApplyContextData to bring the two into line. Passing the same key twice is allowed.
bool ObjectManager::ChangeClientKey(int64_t currentKey, int64_t newKey) {
    VtPlacementObject* object = GetFurnitureByClientKey(currentKey);
    if (!object || (newKey != currentKey && IsHaveFurnitureByClientKey(newKey))) return false;
    furnitureDic.Remove(currentKey);
    furnitureDic.Set(newKey, object);
    return true;
}

// Re-registers the object under the record's client key before applying the record. If another
// object has that key, the call fails with the old record still in place.
VtPlacementObject* ObjectManager::ApplyContextDataByClientKey(int64_t clientKey, const Record& record,
                                                              bool registerKit2dMaterialInfo) {
    VtPlacementObject* object = GetFurnitureByClientKey(clientKey);
    if (!object || !record) return nullptr;
    if (clientKey != record->FieldObject_ClientKey && !ChangeClientKey(clientKey, record->FieldObject_ClientKey))
        return nullptr;
    return ApplyContextData(*object, record, registerKit2dMaterialInfo);
}

VtPlacementObject* ObjectManager::ApplyContextDataByFieldObjectUniqueKey(int64_t uniqueKey, const Record& record,
                                                                         bool registerKit2dMaterialInfo) {
    VtPlacementObject* object = GetFurnitureByFieldObjectUniqueKey(uniqueKey);
    if (!object || !record) return nullptr;
    // The lookup above returns just objects that have a record, so this dereference needs no
    // check.
    const CDFieldObject& shown = *object->contextData;
    const bool isMoved = shown.FieldObject_ClientKey != record->FieldObject_ClientKey ||
                         shown.Parent_UniqueKey != record->Parent_UniqueKey;
    // A record that differs just in its parent also comes through here, with two equal keys.
    // ChangeClientKey accepts that, provided the object is registered under its key.
    if (isMoved && !ChangeClientKey(shown.FieldObject_ClientKey, record->FieldObject_ClientKey)) return nullptr;
    return ApplyContextData(*object, record, registerKit2dMaterialInfo);
}

VtPlacementObject* ObjectManager::ApplyContextData(VtPlacementObject& object, const Record& record,
                                                   bool registerKit2dMaterialInfo) {
    // The order matters: the index entry is found by the old record's key, so it must go before
    // SetContextData, and the new entry needs the new record. For an object whose unique key goes
    // from 0 to 55, nothing is removed and an entry for 55 is added.
    UnindexUniqueKey(object);
    object.SetContextData(record);
    IndexUniqueKey(object);
    object.LoadData();
    // Switches the sprite off and on again to make it register anew. A hidden sprite is left
    // alone, since this would make it visible.
    if (registerKit2dMaterialInfo && object.IsSpriteActive()) {
        object.SetSpriteActive(false);
        object.SetSpriteActive(true);
    }
    return &object;
}

void ObjectManager::SetObjectActiveAll(bool active) {
    for (VtPlacementObject* object : furnitures())
        if (!object->HasOption(eVtPlacementOption::IgnorePerformenceOption)) object->SetObjectActive(active);
}
