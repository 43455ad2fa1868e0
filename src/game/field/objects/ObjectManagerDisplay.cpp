// Shows the placed objects as the view mode requires, and checks whether their positions are allowed.
#include "core/diagnostics/VtUtilCrash.h"
#include "data/text/VtString.h"
#include "game/edit/CDEditMode.h"
#include "game/farm/CDFarm.h"
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/VtUIWindowViewmode.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_FlatColorData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_FlatColorSystemType.h"
#include "generated/enums/Type_FlatColorType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/enums/Type_MakeType.h"

// Switches the field between three view modes, looks up tile colours in a data table, and decides
// which objects stand in a wrong place. A change of view mode goes through SetViewMode, which
// stores CurrentViewMode and then passes the new look to the objects; ApplyViewModeAgain repeats
// that path for the stored mode. Wandering is controlled by a set of lock bits that the view mode
// shares with edit mode. The position checks all rest on FitsItsPlace and differ in their
// exemptions and in what they do with the answer: a message, a penalty, a flag or a report.
ENUM_VALUES(RoomViewModeButtonType, {"NORMAL", 0}, {"CARPET", 1}, {"FLAT", 2})

namespace {

using ColorRow = Row<DBC_FlatColorData>;
constexpr Color Black{0, 0, 0, 1};

// Returns the first match in table order, so a later row that also matches has no effect. Without
// a match the result is a null row, which callers must test before they read it.
template <class Test>
ColorRow FindColorRow(Test isWanted) {
    for (const ColorRow row : DBC_FlatColorData::GetAll())
        if (isWanted(*row)) return row;
    return nullptr;
}

ColorRow SystemColorRow(Type_FlatColorSystemType type) {
    return FindColorRow([type](const DBC_FlatColorData& row) { return row.fc_SystemType == type; });
}

// The table holds channels from 0 to 255, while Color works from 0 to 1: a stored 51 becomes 51 /
// 255 = 0.2. A null row gives opaque black.
Color FaceColor(ColorRow row) {
    return row ? Color(row->fc_FaceColorR, row->fc_FaceColorG, row->fc_FaceColorB, row->fc_FaceColorA) / 255.0f : Black;
}

// Which column is compared depends on the item: producing items match by make type, furniture by
// floor type or by wall type. Items of other place types match no row, so GetFlatTileColor gives
// them black.
bool IsColorOf(const DBC_FlatColorData& row, const DBC_ItemData& item) {
    if (row.fc_Type != Type_FlatColorType::FCOBJECT) return false;
    if (item.PlaceType == Type_ItemPlaceType::PRODUCETYPE)
        return row.fc_PlaceType == item.PlaceType && row.fc_MakeType == item.MakeType;
    if (item.PlaceType != Type_ItemPlaceType::FUNITURETYPE) return false;
    if (item.PlaceLocate == Type_ItemPlaceLocateType::FLOORTYPE) return row.fc_FloorType == item.FloorType;
    return item.PlaceLocate == Type_ItemPlaceLocateType::WALLTYPE && row.fc_WallType == item.WallType;
}

bool IsCollectFarm(const VtPlacementObject& object) {
    return object.contextData && object.contextData->FarmingKind() == CDFieldObject::eFarmingKind::CollectFarming;
}

// An object without a current farm doesn't count as growing, so SetViewMode still switches it.
bool IsGrowingCollectFarm(const VtPlacementObject& object) {
    const CDFarm* farm = IsCollectFarm(object) ? object.contextData->CurrentFarm().get() : nullptr;
    return farm && farm->CurrentStatus() != CDFarm::eStatus::Complete;
}

// Whether the object is the parked car or the greenhouse. Each has a spot on which nothing else can stand.
bool IsOnItsOwnSpot(const CDFieldObject& record) {
    const auto isRecord = [&](const std::shared_ptr<CDFieldObject>& other) {
        return other && other->FieldObject_ClientKey == record.FieldObject_ClientKey;
    };
    return isRecord(CDParkingObject::Get()->ParkingObjectContext) ||
           isRecord(CDGreenHouseObject::Get()->GreenHouseObjectContext);
}

// The record must exist, because it is dereferenced unless the item is immovable. Immovable items
// and those on their own spot pass without a tile check. For the rest, a missing parent always
// fails, and without a tile manager the parent test alone decides.
bool FitsItsPlace(VtPlacementObject& object) {
    const Row<DBC_ItemData> item = object.dbcItemData();
    if ((item && !item->IsMove) || IsOnItsOwnSpot(*object.contextData)) return true;
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    return !object.IsParentMissing() && (!tiles || tiles->CheckFieldObjectPosition(object, true));
}

void ShowViewModeButton(eVtUISubState state) {
    if (VtUIWindowViewmode* window = VtUIWindowViewmode::Get()) window->SetSubsState(state);
}

}  // namespace

// The button names the mode that is being left, not the one that is wanted. NORMAL therefore leads
// to CARPET, CARPET to FLAT, and FLAT back to NORMAL, which is why SetViewMode_Carpet passes
// NORMAL.
void ObjectManager::SetViewMode(RoomViewModeButtonType button) {
    if (button == RoomViewModeButtonType::FLAT) CurrentViewMode = ViewModeType::NORMAL;
    if (button == RoomViewModeButtonType::CARPET) CurrentViewMode = ViewModeType::FLAT;
    if (button == RoomViewModeButtonType::NORMAL) CurrentViewMode = ViewModeType::CARPET;
    VtUIPanelFieldBalloon::ShowOverlay(true);
    SetWanderingLock(eVtWanderingLock::FlatMode, CurrentViewMode == ViewModeType::FLAT);
    for (VtPlacementObject* object : furnitures()) {
        // The held object keeps its normal look in every view mode and shows its flat tile as
        // well. Collect farms that are still growing are left as they are.
        if (mAttachObject == object) {
            object->SetNormalMode();
            object->SetFlatTileActive(true);
        } else if (!IsGrowingCollectFarm(*object)) {
            object->SetViewMode();
        }
    }
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field);
}

void ObjectManager::SetViewMode_Normal() {
    ShowViewModeButton(eVtUISubState::NormalMode);
    SetViewMode(RoomViewModeButtonType::FLAT);
}

void ObjectManager::SetViewMode_Carpet() {
    ShowViewModeButton(eVtUISubState::CarpetMode);
    SetViewMode(RoomViewModeButtonType::NORMAL);
}

void ObjectManager::SetViewMode_Flat() {
    ShowViewModeButton(eVtUISubState::FlatMode);
    SetViewMode(RoomViewModeButtonType::CARPET);
}

void ObjectManager::ApplyViewModeAgain() {
    switch (CurrentViewMode) {
        case ViewModeType::NORMAL:
            return SetViewMode_Normal();
        case ViewModeType::CARPET:
            return SetViewMode_Carpet();
        case ViewModeType::FLAT:
            return SetViewMode_Flat();
    }
}

// Each reason to stop wandering has its own bit, so one reason can end without cancelling another.
// If flat view and edit mode are both locked, leaving flat view clears only the FlatMode bit and
// the value stays non-zero.
void ObjectManager::SetWanderingLock(eVtWanderingLock lock, bool isLock) {
    const int32_t before = int32_t(FieldObjectWanderingLock);
    FieldObjectWanderingLock = eVtWanderingLock(isLock ? before | int32_t(lock) : before & ~int32_t(lock));
    // View modes are often applied again without a change, so an unchanged mask must not update
    // every dynamic object once more.
    if (int32_t(FieldObjectWanderingLock) == before) return;
    for (VtPlacementObject* object : furnitures())
        if (object->ObjectKind == eVtFieldObjectKind::Produce_Dynamic && object->contextData)
            object->UpdateWandering(false);
}

void ObjectManager::ReadSystemColors() {
    SystemColor_Possible = FaceColor(SystemColorRow(Type_FlatColorSystemType::CANPUT));
    SystemColor_Impossible = FaceColor(SystemColorRow(Type_FlatColorSystemType::CANNOTPUT));
}

Color ObjectManager::GetFlatTileColor(const DBC_ItemData* item) {
    return item ? FaceColor(FindColorRow([item](const DBC_FlatColorData& row) { return IsColorOf(row, *item); }))
                : Black;
}

// The item has no influence here: all objects share the outline colour of the first row whose
// system type is Max.
Color ObjectManager::GetFlatTileOutLineColor(const DBC_ItemData*) {
    const ColorRow row = SystemColorRow(Type_FlatColorSystemType::Max);
    if (!row) return Black;
    return Color(row->fc_OutlineColorR, row->fc_OutlineColorG, row->fc_OutlineColorB, row->fc_OutlineColorA) / 255.0f;
}

void ObjectManager::SettingCollectFarmsVisible(const CDField& field, VtFieldTileMgr& tiles,
                                               bool ignoreHarvestDirection) {
    for (VtPlacementObject* object : furnitures()) {
        if (!IsCollectFarm(*object)) continue;
        const int32_t zoneId = tiles.FindFieldObjectZoneID(*object);
        // Zero means that no lock applies. An object in zone 7 stores 7 while that zone is locked
        // and 0 otherwise.
        object->CurrentLockZoneID = field.IsLockZoneID(zoneId) ? zoneId : 0;
        // With ignoreHarvestDirection set, farms in the HarvestFarming_Direction status are not
        // refreshed, though their lock zone has already been updated above.
        if (!ignoreHarvestDirection ||
            !object->contextData->HasStatus(CDFieldObject::eStatus::HarvestFarming_Direction))
            object->UpdateByFarmingInfo();
    }
}

void ObjectManager::SetFarmingCompleteObjAnimation(Ref_AnimationLists aniType) {
    for (VtPlacementObject* object : furnitures()) object->PlayFarmingCompleteAnimation(aniType);
}

void ObjectManager::SetFamingAmpouleMode(int32_t ampouleItemId, VtPlacementObject* selected) {
    for (VtPlacementObject* object : furnitures()) {
        const Row<DBC_ItemData> item = object->dbcItemData();
        if (!item || item->PlaceType != Type_ItemPlaceType::PRODUCETYPE) continue;
        // A target must accept the ampoule and also belong to the same farm as the selected
        // object. Failing either test is enough to be treated as no target.
        if (object->IsPossibleUseAmpoule(ampouleItemId) && object->IsEqualFarm(selected)) {
            object->SetAlpha(1);
        } else if (item->MakeType != Type_MakeType::MINING) {
            object->SetAlpha(0.3f);
        } else if (const auto& farm = object->contextData->CurrentFarm(); farm && !farm->IsAmpouleItem()) {
            // Mining objects that are no target keep their alpha. They get a balloon instead, but
            // only while they have a farm without an ampoule item.
            if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
                balloons->SettingNoTargetUseItemBalloon({object->contextData});
        }
    }
}

void ObjectManager::EndFarmingAmpouleMode() {
    ApplyViewModeAgain();
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->RemoveBalloon(Ref_BalloonIconType::NOTARGETUSEITEM);
}

// Returns true when there is nothing to judge: in the square, for a null target, without a record,
// or for a record that can't move. Only FARMING, CRAFTING and FOOD show a message. FURNITURE fails
// silently, so loops over many objects can use it without a message for each one.
bool ObjectManager::CheckPositionCorrect(VtPlacementObject* target, VtObjectType type) const {
    if (isSquare() || !target || !target->contextData || !target->contextData->IsMove()) return true;
    if (FitsItsPlace(*target)) return true;
    if (type == VtObjectType::FARMING) VtString::MsgBox(Ref_MessageBox::Room_Edit_Pos_Failed_Farming);
    if (type == VtObjectType::CRAFTING) VtString::MsgBox(Ref_MessageBox::Room_Edit_Pos_Failed_Crafting);
    if (type == VtObjectType::FOOD) VtString::MsgBox(Ref_MessageBox::Room_Edit_Pos_Failed_Food);
    return false;
}

int32_t ObjectManager::CalculateWrongPositionPenalty(VtPlacementObject* object) const {
    const Row<DBC_ItemData> item = object ? object->dbcItemData() : nullptr;
    if (!item || item->DecoPoint <= 0) return 0;
    // Only furniture and producing items can cost points, and collect farms are exempt. A
    // misplaced chair worth 50 points returns 50, a well placed one 0.
    const bool counts =
        item->PlaceType == Type_ItemPlaceType::FUNITURETYPE ||
        (item->PlaceType == Type_ItemPlaceType::PRODUCETYPE && item->FarmType != Type_FarmType::COLLECTTYPE);
    return counts && !CheckPositionCorrect(object, VtObjectType::FURNITURE) ? item->DecoPoint : 0;
}

// Asks FitsItsPlace directly, so the exemptions of CheckPositionCorrect for the square and for
// unmovable records don't apply. The flags of all objects are set before the points are
// calculated.
void ObjectManager::CheckWorngPosition(bool isEditMode) {
    for (VtPlacementObject* object : furnitures())
        if (object->dbcItemData()) object->contextData->SetIsWrongPosition(!FitsItsPlace(*object));
    if (isEditMode)
        CDEditMode::Get()->EditMode_CalculateDecoPoint();
    else if (CDUser* me = CDUser::Mine())
        me->UpdateWrongPositionPenaltyPoint();
}

Routine ObjectManager::CheckPostionEveryObject() {
    // Counts silently first, so that three misplaced objects lead to one message with the number 3
    // instead of three messages.
    const int32_t count = int32_t(std::ranges::count_if(furnitures(), [this](VtPlacementObject* object) {
        return !CheckPositionCorrect(object, VtObjectType::FURNITURE);
    }));
    if (count > 0) {
        VtUtil::Crash_KeyValue("CheckPositionCorrect", std::to_string(count));
        Crash_Exception_CheckPositionCorrect("FURNITURE");
        VtString::MsgBox(Ref_MessageBox::Room_Edit_Pos_Failed_Deco, {}, count);
    }
    co_await EndOfFrame();
}

void ObjectManager::Crash_Exception_CheckPositionCorrect(const std::string& kind) {
    VtUtil::Crash_Exception("ObjectManager.CheckPositionCorrect", kind, 2);
}
