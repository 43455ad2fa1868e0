// Sets up a field's objects: decides which to keep, spawn and remove.
#include "game/field/setting/VtTask_SettingField.h"

#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/setting/SettingFieldSteps.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/field/sprites/VtKit2dCollectionMgr.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/quest/board/CDRequest.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"
#include "generated/net/packets.h"

DESCRIBE_EMPTY(VtTask_SettingField, VtTask_Base)

using namespace SettingFieldSteps;
using enum eVtSettingFieldOption;

namespace {

constexpr size_t SpawnFrames = 4;

ObjectManager& Objects() { return *ObjectManager::instance; }

bool IsCollectFarm(const CDFieldObject& record) {
    return record.FarmingKind() == CDFieldObject::eFarmingKind::CollectFarming;
}

// An object counts as unsaved if its record has no positive key from the server. Records with the
// status HarvestFarming_Direction are excepted, so this task doesn't remove them as leftovers.
bool IsUnsaved(const VtPlacementObject& object) {
    return object.contextData && object.FieldObject_UniqueKey() < 1 &&
           !object.contextData->HasStatus(CDFieldObject::eStatus::HarvestFarming_Direction);
}

// Call this before the record is applied to the object, because afterwards the two would agree.
bool HasMoved(const VtPlacementObject& object, const CDFieldObject& record) {
    return object.MyCoord() != record.GetBaseTileCoord() || object.IsFlip() != record.isFlip;
}

void Remove(const Dict<int64_t, Ref<VtPlacementObject>>& objects) {
    // An entry may have become null since SortWork noted it, for example if the object was
    // destroyed in the meantime.
    for (const auto& [key, object] : objects)
        if (object) Objects().RemoveFurniture(*object, false);
}

// Whether the player is editing a copy of the field. The scene then shows the copy's objects, and not this field's.
bool IsCoveredByEdit(const CDField& field) {
    const CDEditMode& edit = *CDEditMode::Get();
    return ObjectManager::IsEditing() && edit.CurrentEditKind() == CDEditMode::eKind::FieldEdit &&
           edit.EditField.get() != &field;
}

// Puts each object on its parent if the parent was spawned later than the object.
void FindLateParents() {
    for (VtPlacementObject* object : Objects().furnitures())
        if (object->IsParentMissing() && object != Objects().attachObject()) object->LoadData();
}

}  // namespace

// Runs when the task is made, which can be well before _DoTask. Only keys are copied from the two
// change lists, so the pointers needn't outlive this call.
VtTask_SettingField::VtTask_SettingField(std::shared_ptr<CDField> field, eVtSettingFieldOption option,
                                         const VtPacketFieldModifiedInfo* localChanges,
                                         const ModifiedInfo<int64_t, UserFieldObject>* serverChanges, bool isEditField)
    : SettingOption(option), CurrentField(std::move(field)), isEditField(isEditField) {
    m_MyTaskAmount = 20000;
    if (const VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get(); me && me->mCharObject)
        PrevCharCoord = me->mCharObject->MyCoord();
    if (Has(DestroyAllCommonMesh)) VtKit2dCollectionMgr::DestroyAllCommonMesh();
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->SettingRoomCharHide(option);
    // Notes the objects that the server hasn't saved yet. When the task runs, it removes those that are still unsaved.
    // Objects that the player places in the meantime aren't in this list, so they stay.
    if (ObjectManager::instance)
        for (VtPlacementObject* object : Objects().furnitures())
            if (IsUnsaved(*object)) UniqueKeyZeroFieldObjectList.emplace_back(object);

    // An empty change list differs from none at all. With an empty list SortWork touches nothing,
    // while without a list it compares the whole field with the scene.
    if (localChanges || serverChanges) changes.emplace();
    const auto remove = [this](const List<int64_t>& keys) {
        changes->removed.insert(changes->removed.end(), keys.begin(), keys.end());
    };
    if (localChanges) {
        for (const auto& [key, record] : localChanges->UpdateFieldObjectDic) changes->changed.push_back(key);
        for (const auto& [key, record] : localChanges->UpdateCollectFarmDic) changes->changed.push_back(key);
        remove(localChanges->RemoveFieldObjectList);
        remove(localChanges->RemoveCollectFarmList);
    }
    if (serverChanges) {
        for (const auto& [key, record] : serverChanges->added) changes->changed.push_back(record.id);
        for (const auto& [key, record] : serverChanges->updated) changes->changed.push_back(record.id);
        remove(serverChanges->removed);
    }
}

VtTask_SettingField::~VtTask_SettingField() = default;

bool VtTask_SettingField::IsLoaded(const CDField& field) {
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    return tiles && tiles->FieldID == field.Field_ID;
}

// An update is only useful while its field is on screen. Without this check, an update that was
// queued just before a change of fields would load its own field's template over the new one.
bool VtTask_SettingField::IsOutdated() const {
    return isUpdate && (ObjectManager::GetCurFieldType() == FieldType::FriendHome || !IsLoaded(*CurrentField));
}

Routine VtTask_SettingField::_DoTask(VtProgress print) {
    // The null check must come first, because the other two use CurrentField.
    if (!CurrentField || IsCoveredByEdit(*CurrentField) || IsOutdated()) co_return;
    if (!IsLoaded(*CurrentField)) {
        co_await LoadTemplate(CurrentField->Field_ID, SettingOption, Part(print, 0, 20, 100));
        // A template load takes the first fifth of the bar, and everything after it shares the
        // rest. The objects then end at 68 percent, which is 20 plus 0.6 times 80.
        print = Part(print, 20, 100, 100);
    }
    const VtProgress rest = Part(print, 601, 1000, 1000);
    if (!IsSceneReady()) co_return;
    SettingZoneStates(*CurrentField);
    // Sorting waits until the template is loaded, since it compares the records with the objects
    // that are in the scene now.
    SortWork();
    co_await SettingObjects(Part(print, 0, 600, 1000));
    co_await Pause(rest, 0.1f);
    if (!IsSceneReady()) co_return;
    SettingSurroundings();
    co_await Pause(rest, 0.9f);
    if (!IsSceneReady()) co_return;
    Objects().CheckWorngPosition(Has(IsEditMode));
    ReleaseMemory();
    Report(rest, 1);
}

// Decides what happens to each object. The constructor can't do this, because earlier tasks may still change the scene.
void VtTask_SettingField::SortWork() {
    // Farming items get their own list, because SettingObjects removes them in a later step than
    // the other objects.
    const auto markForRemoval = [this](VtPlacementObject& object) {
        (IsCollectFarm(*object.contextData) ? RemoveCollectFarmDic : RemoveFieldObjectDic)
            .Set(object.FieldObject_ClientKey(), object);
    };
    // A full setup marks every saved object for removal, and SortRecord takes the mark back if a
    // record still fits. With keys 1, 2 and 3 in the scene and 2, 3 and 4 in the field, object 1
    // is removed, 2 and 3 are updated and 4 is spawned, provided that 2 and 3 keep their
    // templates.
    if (!changes) {
        for (VtPlacementObject* object : Objects().furnitures())
            if (object->contextData && object->FieldObject_UniqueKey() > 0) markForRemoval(*object);
        for (const auto& [key, record] : CurrentField->FieldObjectDic()) SortRecord(record);
        return;
    }
    // Removals come before changes, so a key in both lists keeps its object if the field still has
    // a matching record.
    for (const int64_t key : changes->removed)
        if (VtPlacementObject* object = key > 0 ? Objects().GetFurnitureByFieldObjectUniqueKey(key) : nullptr)
            markForRemoval(*object);
    // The field's own data decides: a changed key that no longer has a record is skipped.
    for (const int64_t key : changes->changed)
        if (const Record record = CurrentField->GetFieldObjectByFieldObjectUniqueKey(key)) SortRecord(record);
}

void VtTask_SettingField::SortRecord(const Record& record) {
    // Records without a server key can't be matched to an object by key, so they are left out.
    if (record->FieldObject_UniqueKey() < 1) return;
    const bool isFarm = IsCollectFarm(*record), isStacked = record->Parent_UniqueKey != 0;
    VtPlacementObject* object = Objects().GetFurnitureByFieldObjectUniqueKey(record->FieldObject_UniqueKey());
    if (object && object->IsSameResourceName(*record)) {
        RemoveCollectFarmDic.Remove(object->FieldObject_ClientKey());
        RemoveFieldObjectDic.Remove(object->FieldObject_ClientKey());
        // An object counts as stacked if its record names a parent or if it stands on one now. One
        // that moves from a table to the ground is therefore also updated in the second pass.
        const bool isPutOn = isStacked || object->PutonParent();
        (isFarm ? ResetCollectFarms : isPutOn ? ResetPutOnItems : ResetNormalItems).push_back(record);
        return;
    }
    // The object was loaded from another template and can't show this record, so it is removed and
    // a new one is spawned in its place.
    if (object) (isFarm ? RemoveCollectFarmDic : RemoveFieldObjectDic).Set(object->FieldObject_ClientKey(), object);
    (isFarm ? AddCollectFarms : isStacked ? AddPutOnItems : AddNormalItems).push_back(record);
}

// Places, updates and removes the objects. Objects on the ground come first, because others may stand on them.
Routine VtTask_SettingField::SettingObjects(VtProgress print) {
    // Must run before the spawning below, so that an object is gone before its replacement with
    // the same key appears.
    Remove(RemoveFieldObjectDic);
    for (const Record& record : ResetNormalItems) ResetItemOnGround(record);
    co_await AddItems(AddNormalItems, true, print);
    if (!IsSceneReady()) co_return;
    for (const Record& record : ResetPutOnItems) ResetItem(record);
    co_await AddItems(AddPutOnItems, false, print);
    if (!IsSceneReady()) co_return;
    // Records within the stacked list aren't sorted by parent, so an item may have been spawned
    // before the item it stands on.
    FindLateParents();
    AddSpotObjects();
    // Runs after all spawning, because AddItem may still give these objects a saved record.
    // Whatever is unsaved by now has no counterpart in the field.
    for (const Ref<VtPlacementObject>& object : UniqueKeyZeroFieldObjectList)
        if (object && IsUnsaved(*object)) Objects().RemoveFurniture(*object, false);

    Remove(RemoveCollectFarmDic);
    for (const Record& record : ResetCollectFarms) {
        const VtPlacementObject* object = Objects().GetFurnitureByFieldObjectUniqueKey(record->FieldObject_UniqueKey());
        // The comparison must precede ResetItem, which applies the new record.
        if (object && HasMoved(*object, *record)) isTileDirty = true;
        ResetItem(record);
    }
    for (const Record& record : AddCollectFarms) Objects().AddFurniture(record, false, false);
}

void VtTask_SettingField::ResetItem(const Record& record) {
    Objects().ApplyContextDataByFieldObjectUniqueKey(record->FieldObject_UniqueKey(), record,
                                                     Has(DestroyAllCommonMesh));
}

// Shows a record's new state on its object. An animal that wanders keeps its place and direction.
void VtTask_SettingField::ResetItemOnGround(const Record& record) {
    const Ref<VtPlacementObject> object = Objects().GetFurnitureByFieldObjectUniqueKey(record->FieldObject_UniqueKey());
    if (!object) return;
    // With DynamicIsFirstSet even a wandering animal takes the place from its record.
    if (object->ObjectKind != eVtFieldObjectKind::Produce_Dynamic || Has(DynamicIsFirstSet)) {
        if (HasMoved(*object, *record)) isTileDirty = true;
        return ResetItem(record);
    }
    // Applying the record can move the animal, so position, tile and direction are read first and
    // put back afterwards. This path leaves isTileDirty alone.
    const glm::vec3 position = object->GetNode().GetPosition();
    const TileCoord tile = object->MyCoord();
    VtSkelAnimControl* figure = object->SkelAnimControl();
    const bool isDirLeft = figure && figure->IsDirLeft();
    ResetItem(record);
    object->GetNode().SetPosition(position);
    object->SetMyCoord(tile);
    if (figure) figure->SetIsDirLeft(isDirLeft);
}

// Spawns an object for each record. If there is a loading bar, the work is spread over a few frames.
Routine VtTask_SettingField::AddItems(Records records, bool isOnGround, VtProgress print) {
    // Counts both lists, and addedCount runs on from the ground objects to the stacked ones, so
    // the bar doesn't start again with the second call.
    const size_t total = AddNormalItems.size() + AddPutOnItems.size();
    for (const Record& record : records) {
        AddItem(record);
        if (isOnGround) CheckAnimationState(*record);
        if (!print) continue;
        print->Output(float(addedCount) / float(total));
        // Waits a frame after every total / 4 + 1 objects. With 10 objects that is every third, so
        // it waits after the 3rd, 6th and 9th. The added 1 keeps the divisor above zero when there
        // are fewer than 4.
        if (++addedCount % (total / SpawnFrames + 1) != 0) continue;
        co_await NextFrame();
        if (!IsSceneReady()) co_return;
    }
}

void VtTask_SettingField::AddItem(const Record& record) {
    // An object that the player has just placed is already in the scene. It gets the saved record
    // instead of a second object being spawned on top of it.
    VtPlacementObject* unsaved = FindInUniqueKeyZeroList(*record);
    if (!unsaved) return Objects().AddFurniture(record, false, false);
    // If the record can't be applied, the object stays in the list, and SettingObjects removes it
    // if it is still unsaved.
    if (Objects().ApplyContextDataByClientKey(unsaved->FieldObject_ClientKey(), record, Has(DestroyAllCommonMesh)))
        std::erase(UniqueKeyZeroFieldObjectList, unsaved);
}

// Finds the placed object that the server has saved as `record`, but that still counts as unsaved here. Returns null if
// there is none.
VtPlacementObject* VtTask_SettingField::FindInUniqueKeyZeroList(const CDFieldObject& record) const {
    // The client key is the surest match. If it finds nothing usable, an unsaved object with the
    // same template and position is taken instead.
    VtPlacementObject* own = Objects().GetFurnitureByClientKey(record.FieldObject_ClientKey);
    if (own && IsUnsaved(*own)) {
        if (own->IsSameResourceName(record)) return own;
        Objects().RemoveFurniture(*own, false);  // `own` was loaded from another template, so it can't show `record`
    }
    for (const Ref<VtPlacementObject>& object : UniqueKeyZeroFieldObjectList)
        if (object && IsUnsaved(*object) && object->IsSameResourceNameWithPos(record)) return object.Get();
    return nullptr;
}

// Adds copies of the parked car and the greenhouse to a field that doesn't own them.
void VtTask_SettingField::AddSpotObjects() {
    CDParkingObject& parking = *CDParkingObject::Get();
    // The context is brought up to date for this field before the code asks whether it is a copy.
    // AddItem may then reuse an unsaved object, as it does for other records.
    parking.UpdateParkingObjectContext(CurrentField->Field_ID);
    if (parking.IsCloneObject()) AddItem(parking.ParkingObjectContext);
    if (CurrentField->FieldType() != Type_FieldType::Association) return;
    CDGreenHouseObject& greenHouse = *CDGreenHouseObject::Get();
    greenHouse.UpdateGreenHouseObjectContext(CurrentField->Field_ID);
    if (greenHouse.IsCloneObject()) AddItem(greenHouse.GreenHouseObjectContext);
}

// Gives animated objects to the classes that animate them. For example, CDRequest gets the request board.
void VtTask_SettingField::CheckAnimationState(const CDFieldObject& record) {
    VtPlacementObject* object = Objects().GetFurnitureByClientKey(record.FieldObject_ClientKey, true);
    if (!object) return;
    const VtFieldActionCtrl* spot = object->GetBelow<VtFieldActionCtrl>(true);
    const bool opensMode = spot && spot->ActionType == VtFieldActionCtrl::eActionType::UI_BeginMode;
    // Stays empty unless the object's spot opens a mode, so none of the comparisons below match
    // for ordinary objects.
    const std::string mode = opensMode ? spot->UIMode : std::string();
    if (mode == "Shop_NPC") CDShopNpc::Get()->SetShopNpcAnimObject(object);
    if (mode == "Request") {
        CDRequest::Get()->RequestBoardObject = object;
        CDRequest::Get()->ChangeAnimObject();
    }
    // CDMarket is handed each object that gets this far, whatever its mode.
    CDMarket::Get()->CheckChangeAnimObject(object);
    if (mode == "HotAirBalloon_Main") CDAirBalloon::Get()->SetAirBalloonPlacement(object);
    if (mode == "Voyage_Main") CDVoyage::Get()->SetVoyagePlacement(object);
}
