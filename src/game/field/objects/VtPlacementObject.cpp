/*
 * Ties an object on the field to its record, a CDFieldObject. SetContextData attaches the record
 * and follows the status of its farm; LoadData then takes size, parent, flip and tile from the
 * record, and GetSaveData writes flip, tile and zones back. A stacked object counts its tiles on
 * its parent's surface, so its zones are looked up at the parent's place. Despawning detaches the
 * record and resets the object for its next use.
 */
#include "game/field/objects/VtPlacementObject.h"

#include "core/diagnostics/VtFieldLoadingDebug.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Node.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/field/grid/FlatTileCtrl.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtMusicboxAnimation.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Type_ItemPlaceType.h"

ENUM_VALUES(eVtPlacementOption, {"IgnorePerformenceOption", 1}, {"IngameVisibleColorIsWhite", 2}, {"UIDirISFlip", 4},
            {"ForceFurnitureCarpetLayer", 8})
DESCRIBE(VtPlacementObject, VtFieldObject, FIELD(CustomPlacementOption))

namespace {

constexpr int32_t ROW_STAND_ITEMS[] = {2701, 2702};  // at these items, two farming characters stand side by side

std::vector<VtFieldArea*> ZoneAreasAt(TileCoord coord, bool wallMousePick) {
    using enum eVtFieldAreaKind;
    // Without a field there are no areas, so the zone lookups give 0.
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!field) return {};
    return field->CheckInAreas(coord, true, wallMousePick, {Floor, Wall, RegionFloor, RegionWall});
}

int32_t GroupOfZone(int32_t zoneId) {
    // The lookups return 0 for "no zone". That is never searched for in the table and gives group
    // 0.
    const Row<DBC_ZoneList> zone = zoneId >= 1 ? DBC_ZoneList::GetData(zoneId, false) : nullptr;
    return zone ? zone->ZoneGroupId : 0;
}

}  // namespace

// Max stands until SetContextData finds the item's row.
VtPlacementObject::VtPlacementObject() : ItemPlaceType(Type_ItemPlaceType::Max) {}

void VtPlacementObject::OnCreated() {
    VtFieldObject::OnCreated();
    AnimInfo = Get<VtPlacementAnimInfo>();
    MusicboxAnim = GetBelow<VtMusicboxAnimation>();
    if (IsDynamicObject()) WanderInfo = Get<VtSkelAnimWanderInfo>();
    col = GetBelow<Collider>();
    parentColl = Get<Collider>();
    if (VtSkelAnimControl* control = SkelAnimControl())
        control->OnAniStateChanged.AddOnce({this, &VtPlacementObject::OnAniStateChanged});
}

void VtPlacementObject::OnSpawned() {
    VtFieldObject::OnSpawned();
    SetSpriteActive(true);
    LastPlacementAnimState = eVtPlacementAnimState::None;
    // Touch and selection flags may be left from the object's last use, so each spawn starts
    // without them.
    isClickThisItem = isSelectFromFlatTile = mIsHoldThisItem = newTouch = longPressDetected = false;
    ClearLockSummonNPC();
}

void VtPlacementObject::OnChangeSpawnType(eVtSpawnType spawnType) {
    VtFieldObject::OnChangeSpawnType(spawnType);
    // The option flips the object only in the UI. On the field, LoadPlace takes the flip from the
    // record.
    if (spawnType == eVtSpawnType::UI && HasOption(eVtPlacementOption::UIDirISFlip)) SetIsFlip(true);
}

void VtPlacementObject::InitAnimation() {
    VtSkelAnimControl* control = SpawnType() == eVtSpawnType::Field ? SkelAnimControl() : nullptr;
    if (!control) return;
    // SetAniState takes a single name, so skeletons that start with different animations get their
    // names one by one.
    if (SkelFront && SkelBack && SkelFront->InitAnimationName != SkelBack->InitAnimationName) {
        SkelFront->SetAnimationName(SkelFront->InitAnimationName);
        SkelBack->SetAnimationName(SkelBack->InitAnimationName);
        return;
    }
    SetAniState((SkelFront ? SkelFront : SkelBack)->InitAnimationName, ePlayType::AutoSetting, false);
}

void VtPlacementObject::OnDespawned() {
    // The list is emptied before the loop, so nothing that the loop calls can change what it runs
    // over. A farmer who has another target by now keeps it.
    for (const Ref<VtObjectChar>& farmer : std::exchange(mFarmingActionCharList, {}))
        if (farmer && farmer->FarmingTargetPlacementObject() == this) farmer->SetFarmingTargetPlacementObject(nullptr);
    if (MusicboxAnim) MusicboxAnim->StopAniRoutine();
    if (newTouch) EndHold();
    // Despawn the captain who stands on the ship's deck.
    if (VtObjectHandler* figure = GetBelow<VtObjectHandler>(true)) figure->DespawnObject(false);
    mIndicatorCharMove = nullptr;
    IsWanderingMode = false;
    SetAniState(eVtPlacementAnimState::Produce_Start, false);
    VtFieldObject::OnDespawned();
    ClearContextData();
    if (UpgradeEffectObject) UpgradeEffectObject->SetActive(false);

    // Clear the looks and timers, since the pool reuses this object for another record.
    RemoveOutline();
    SetSpriteVisibleColor(eVisibleColor::Field, Color(1));
    SetSpriteVisibleColor(eVisibleColor::InGame, Color(1));
    SetUIBalloonInfo(nullptr);
    CancelCalls();
}

void VtPlacementObject::OnDestroyed() {
    VtFieldObject::OnDestroyed();
    ClearContextData();
}

void VtPlacementObject::SetContextData(Record data) {
    // The old record's farm must stop reporting to this object before contextData is replaced. The
    // same record may be set again; its handler then stays until it is assigned anew below.
    if (data != contextData) ClearContextData();
    // With no record attached, this check makes the box inactive, so the state of the last record
    // isn't carried over to the next. If data is null, it is also the only check.
    if (MusicboxAnim && !contextData) MusicboxAnim->CheckMusicBoxActive();
    contextData = std::move(data);
    m_FieldObject_UniqueKey = contextData ? contextData->FieldObject_UniqueKey() : 0;
    m_FieldObject_ClientKey = contextData ? contextData->FieldObject_ClientKey : 0;
    if (!contextData) return;

    CurrentLockZoneID = contextData->LockedZone_ID;
    if (CDFarm* farm = CurrentFarm()) {
        // This assignment replaces the farm's handler, so a farm reports only to the object that
        // took its record last.
        farm->OnStatusChanged = {this, &VtPlacementObject::OnFarmStatusChanged};
        SetAniStateByFarmingStatus(farm->CurrentStatus(), false, false, true, true);
    }
    if (MusicboxAnim) MusicboxAnim->CheckMusicBoxActive();
    initBalloonPos = false;
    if (const Row<DBC_ItemData> item = dbcItemData()) ItemPlaceType = item->PlaceType;
}

void VtPlacementObject::ClearContextData() {
    const decltype(CDFarm::OnStatusChanged) mine{this, &VtPlacementObject::OnFarmStatusChanged};
    // Another object may have taken the same record since and put in its own handler, which must
    // stay.
    if (CDFarm* farm = CurrentFarm(); farm && farm->OnStatusChanged == mine) farm->OnStatusChanged = nullptr;
    contextData = nullptr;
}

void VtPlacementObject::SetContextDataByEditor(int32_t itemID) {
    // An existing record is kept and only its item changes, so its keys, tile and parent survive.
    const Record record = contextData ? contextData : std::make_shared<CDFieldObject>();
    record->SetItem_ID(itemID);
    SetContextData(record);
}

void VtPlacementObject::init() {
    // Without an item row, the object keeps the size that it already has.
    if (const Row<DBC_ItemData> item = dbcItemData()) {
        PlaceWidth = item->PlaceWidth;
        PlaceHeight = item->PlaceHeight;
        placeLocate = item->PlaceLocate;
    }
    CalculateAreaInfo();
    ClearLockSummonNPC();
}

void VtPlacementObject::LoadData() {
    VtFieldLoadingDebug::FunctionBegin("LoadData");
    init();
    if (contextData) {
        // A strolling animal starts again from its recorded place.
        const bool wanders = IsWanderingMode;
        StopWandering();
        LoadPlace();
        if (wanders) StartWandering(false);
    }
    // A flat tile that already holds furniture only has its arrows placed again. Otherwise
    // initFlatTile is called, except in a friend's home.
    if (flatTile && flatTile->furniture)
        PlaceEditArrows();
    else if (ObjectManager::GetCurFieldType() != FieldType::FriendHome)
        initFlatTile();
    initViewMode();
    VtFieldLoadingDebug::FunctionEnd("LoadData");
}

void VtPlacementObject::LoadPlace() {
    // The parent comes before the flip, because SetPutonParent applies the object's present flip
    // again and the recorded one has to win.
    SetPutonParent(FindRecordedParent());
    SetIsFlip(contextData->isFlip);
    // SetIsFlip may have swapped the children's x and y. Their records have the correct coordinates.
    for (VtFieldObject* child : PutonChildren())
        if (const VtPlacementObject* placed = child->Get<VtPlacementObject>(); placed && placed->contextData)
            child->SetMyCoord(placed->contextData->GetBaseTileCoord());
    MoveTo(contextData->GetBaseTileCoord());

    if (const Row<DBC_ItemData> item = dbcItemData(); item && item->Eatable)
        SetCurrentDrawKind(contextData->RemainCount < 1 ? eVtFieldObjectDrawKind::FoodEmpty
                                                        : eVtFieldObjectDrawKind::Normal);
    // A misplaced object may stand outside all zones. Its record then keeps the old zone.
    const TileCoord onField = (mPutonParent ? *mPutonParent : *this).MyCoord();
    // A stacked object's own tile says nothing about its place on the field, so the parent's tile
    // is used. While the parent is missing, there is no such tile and the record stays as it is.
    if (!IsParentMissing() && GetZoneByFirstTileCoord(onField, GetWallKind()) > 0) UpdateCoordData();
}

// Returns the object that contextData names as this object's parent. Null if there is no such object, or if it can't
// carry others.
VtFieldObject* VtPlacementObject::FindRecordedParent() const {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (!objects) return nullptr;
    VtPlacementObject* parent = nullptr;
    // The unique key takes precedence; the client key is tried only if the unique key is 0.
    if (contextData->Parent_UniqueKey != 0)
        parent = objects->GetFurnitureByFieldObjectUniqueKey(contextData->Parent_UniqueKey);
    else if (contextData->Parent_ClientKey != 0)  // a parent that has not been saved yet
        parent = objects->GetFurnitureByClientKey(contextData->Parent_ClientKey);
    // Stacks are one level deep: a parent mustn't stand on another object, nor have a recorded
    // parent that is still missing. The test against this object keeps a record from naming
    // itself.
    const bool canCarry =
        parent && parent != this && parent->HasPutonArea() && !parent->mPutonParent && !parent->IsParentMissing();
    return canCarry ? parent : nullptr;
}

bool VtPlacementObject::IsParentMissing() const {
    // The recorded tile then counts on the surface of an object that isn't there. GetSaveData
    // therefore leaves such a record alone, so that the link and the tile aren't lost.
    return contextData && !mPutonParent && (contextData->Parent_UniqueKey != 0 || contextData->Parent_ClientKey != 0);
}

void VtPlacementObject::GetSaveData() {
    if (contextData && !IsParentMissing()) {
        contextData->SetBaseTileCoord(GetFirstTileCoordinate());
        contextData->isFlip = IsFlip();
        UpdateCoordData();
    }
    // The children are saved too, even if this object's own record was skipped, since their zones
    // depend on where this object stands.
    for (VtFieldObject* child : PutonChildren())
        if (VtPlacementObject* placed = child->Get<VtPlacementObject>()) placed->GetSaveData();
}

void VtPlacementObject::UpdateCoordData() {
    if (!contextData) return;
    // A stacked object takes both ends from its parent's first tile, so a parent that spans two
    // zones doesn't spread its children over both.
    const TileCoord first = (mPutonParent ? *mPutonParent : *this).GetFirstTileCoordinate();
    const TileCoord last = mPutonParent ? first : GetLastTileCoordinate();
    const int32_t startZone = GetZoneByFirstTileCoord(first, GetWallKind());
    contextData->startZone_GroupID = GroupOfZone(startZone);
    contextData->endZone_GroupID = GroupOfZone(GetZoneByLastTileCoord(last, GetWallKind(), startZone));
    const CDUser* user = CDUser::Mine();
    // Without a user or a home, the key is 0.
    contextData->Zone_UniqueKey = user && user->Home ? user->Home->GetZoneUniqueKey(startZone) : 0;
}

int32_t VtPlacementObject::GetZoneByFirstTileCoord(TileCoord coord, TileCoord::eWallKind wallKind) const {
    // The first area with the right wall kind decides, so the order in which the areas are listed
    // matters if several match.
    for (const VtFieldArea* area : ZoneAreasAt(coord, false))
        if (area->Info.WallKind() == wallKind) return area->MyControlZoneID();
    return 0;
}

int32_t VtPlacementObject::GetZoneByLastTileCoord(TileCoord coord, TileCoord::eWallKind wallKind,
                                                  int32_t startZoneID) const {
    const std::vector<VtFieldArea*> areas = ZoneAreasAt(coord, true);
    // A single area counts whatever its zone is, but among several only one in the start zone
    // does. With start zone 3 and matching wall kinds, areas of zones 3 and 4 give 3, an area of
    // zone 4 alone gives 4, and areas of zones 4 and 5 give 0.
    for (const VtFieldArea* area : areas)
        if (area->Info.WallKind() == wallKind && (areas.size() == 1 || area->MyControlZoneID() == startZoneID))
            return area->MyControlZoneID();
    return 0;
}

int64_t VtPlacementObject::FieldObject_UniqueKey() const {
    // The record comes first, as its key can be set anew after SetContextData copied it. The copy
    // still answers after ClearContextData, which leaves it in place; only SetContextData with
    // null sets it to 0.
    return contextData ? contextData->FieldObject_UniqueKey() : m_FieldObject_UniqueKey;
}

int64_t VtPlacementObject::FieldObject_ClientKey() const {
    return contextData ? contextData->FieldObject_ClientKey : m_FieldObject_ClientKey;
}

Row<DBC_ItemData> VtPlacementObject::dbcItemData() const { return contextData ? contextData->ItemData() : nullptr; }

// The pointer is borrowed from the record's shared pointer, so it mustn't be kept after the record
// is gone.
CDFarm* VtPlacementObject::CurrentFarm() const { return contextData ? contextData->CurrentFarm().get() : nullptr; }

bool VtPlacementObject::isMove() const { return contextData && contextData->IsMove(); }

bool VtPlacementObject::isSell() const { return contextData && contextData->IsSell(); }

bool VtPlacementObject::isKeep() const { return contextData && contextData->IsKeep(); }

bool VtPlacementObject::IsFarmingActionRowStand() const {
    return contextData && std::ranges::count(ROW_STAND_ITEMS, contextData->Item_ID());
}

bool VtPlacementObject::CheckUpgradeStatus() const {
    const Row<DBC_ItemData> item = dbcItemData();
    if (!item || !item->Upgradeable) return false;
    // contextData can't be null here, because dbcItemData gives a row only if there is a record.
    const eFieldObjectState state = contextData->UpgradeState();
    return state == eFieldObjectState::UpgradeProgress || state == eFieldObjectState::UpgradeFinish;
}

bool VtPlacementObject::IsSameResourceName(const CDFieldObject& cdFieldObject) const {
    // Compares with the template that is loaded, not with contextData, so it also works for an
    // object without a record.
    return LoadedBundleNameType == cdFieldObject.TemplateBundleNameType() &&
           LoadedTemplateName == cdFieldObject.TemplateName();
}

bool VtPlacementObject::IsSameResourceNameWithPos(const CDFieldObject& cdFieldObject) const {
    // Here a record is needed, since the tile is compared with the recorded one and not with where
    // the object stands now.
    return contextData && IsSameResourceName(cdFieldObject) &&
           contextData->GetBaseTileCoord() == cdFieldObject.GetBaseTileCoord();
}
