/*
 * Turns taps on field balloons into actions and works out which parts of the screen react to a
 * tap. OnClick_DefaultBalloonIcon turns taps away during editing, then DoTap looks up the
 * furniture behind the key and, depending on the kind, sends a request, opens a menu or hands over
 * to the object. Zone balloons and item upgrades bypass that path and go straight to their
 * windows. Separately, GetTapAreas serves a short-lived cache that FindTapAreas refills from field
 * objects, scenery and balloons once the view has come to rest.
 */
#include "core/diagnostics/VtUtilCrash.h"
#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "engine/base/Format.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"
#include "game/craft/upgrade/VtUIWindowItemUpgrade.h"
#include "game/edit/zones/VtUIWindowZoneOpenReady.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/scenery/VtFieldStaticObject.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/player/CDUser.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/food/VtUIWindowFoodPasswordKeypad.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

using enum Ref_BalloonIconType;

namespace {

void ReportTap(const std::string& reason) {
    VtUtil::Crash_Exception("VtUIPanelFieldBalloon.OnClick_DefaultBalloon", reason, 2);
}

void Open(eVtUIMode mode) { VtUIMode::Begin(mode, VtUIMode::useWindowTask); }

// A plate without a password is eaten at once. Otherwise the keypad receives the plate and kind,
// and no request is sent from here; without a keypad window the tap has no effect.
void Eat(VtPlacementObject& plate, Ref_BalloonIconType kind) {
    if (!plate.contextData->IsHavePassword)
        VtRequest::Do_Eat_Food(plate, kind, true, nullptr);
    else if (VtUIWindowFoodPasswordKeypad* keypad = VtUIMode::WindowFoodPasswordKeypad())
        keypad->ShowPasswordkeypadFriendHome(plate, kind);
}

// Unlike the other kinds, which skip a missing object silently, this one reports which pointer was
// null.
void CleanPlate(VtPlacementObject* plate) {
    if (!plate) return ReportTap("CLEANFOOD placeObject is null ");
    if (!plate->contextData) return ReportTap("CLEANFOOD placeObject.contextData is null ");
    plate->OnReleaseObject(false);
}

void ConfirmPetExploration() {
    const CDUser* me = CDUser::Mine();
    if (const std::shared_ptr<CDPet> pet = me ? me->PetHouse->GetEquipPet() : nullptr)
        VtTask::Request(VtRequest::_ConfirmExplorePet(pet->PetUid));
}

// Whether a tap on the object does more than lead the avatar there.
bool DoesSomething(const VtFieldObject& object) {
    // Action controls settle the answer for any field object. Without them, only a placed object
    // with data and an active sprite can qualify, through its farming kind or an eatable item; a
    // missing item row just rules out the latter.
    if (!object.ActionCtrls().empty()) return true;
    const auto* placed = dynamic_cast<const VtPlacementObject*>(&object);
    if (!placed || !placed->contextData || !placed->IsSpriteActive()) return false;
    const Row<DBC_ItemData> item = placed->dbcItemData();
    return placed->contextData->FarmingKind() != CDFieldObject::eFarmingKind::None || (item && item->Eatable);
}

}  // namespace

// The view counts as moving until 0.1 seconds after restsSince: with restsSince at 12.0, it still
// moves at 12.05 but not at 12.2.
bool VtUIPanelFieldBalloon::IsViewMoving() const {
    constexpr double RestSeconds = 0.1;
    return Clock::GameTime() < restsSince + RestSeconds;
}

// Returns a reference to the cached member, so a later call can change the list a caller holds.
const std::vector<Rect>& VtUIPanelFieldBalloon::GetTapAreas() {
    constexpr double LookSeconds = 0.5;
    const double now = Clock::GameTime();
    if (IsViewMoving()) {
        tapAreas.clear();
        // Zero makes the cache expired, so the first call after the view rests searches at once
        // instead of waiting out the old half second.
        tapAreasEnd = 0;
    } else if (now >= tapAreasEnd) {
        tapAreas = FindTapAreas();
        tapAreasEnd = now + LookSeconds;
    }
    return tapAreas;
}

std::vector<Rect> VtUIPanelFieldBalloon::FindTapAreas() const {
    std::vector<Rect> areas;
    const Camera *field = VtCamera::FieldCamera.Get(), *hud = VtCamera::mHudCamera.Get();
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!field || !hud || !tiles) return areas;
    const auto add = [&](const Camera& camera, const glm::vec3& low, const glm::vec3& high) {
        // Areas are in viewport units, where the screen spans 0 to 1. Corners at (0.4, 0.3) and
        // (0.6, 0.7) give position (0.4, 0.3) and size (0.2, 0.4). Areas wholly off screen are
        // dropped.
        const glm::vec2 from(camera.WorldToViewport(low)), size = glm::vec2(camera.WorldToViewport(high)) - from;
        if (const Rect area{from.x, from.y, size.x, size.y}; area.Overlaps({0, 0, 1, 1})) areas.push_back(area);
    };
    const auto addObject = [&](const VtFieldObject* object) {
        const Collider* collider = object && DoesSomething(*object) ? object->GetBelow<Collider>() : nullptr;
        if (collider) add(*field, collider->GetBounds().min, collider->GetBounds().max);
    };
    for (const Ref<VtFieldObject>& object : tiles->GetFieldObjects(false)) addObject(object.Get());
    for (const Ref<VtFieldStaticObject>& scenery : tiles->FieldStaticObjectList) addObject(scenery.Get());
    // Balloons are projected with the HUD camera, not the field camera, and skip the DoesSomething
    // test.
    for (const auto& [kind, entries] : KindDic)
        for (const auto& [key, entry] : entries) {
            const Collider* collider = entry->Balloon ? entry->Balloon->GetBelow<Collider>() : nullptr;
            if (collider) add(*hud, collider->GetBounds().min, collider->GetBounds().max);
        }
    return areas;
}

void VtUIPanelFieldBalloon::OnClick_DefaultBalloonIcon(Kind kind, int64_t key) {
    // DoTap dereferences the instance without a check and relies on this one.
    if (!ObjectManager::instance || ObjectManager::instance->isEditMode) return;
    if (VtUIMode::Current() == eVtUIMode::RoomEdit) return;  // ignores taps while the edit mode is opening
    try {
        DoTap(kind, key);
    } catch (const std::exception& exception) {
        ReportTap(Format("exception={0}, kind = {1}", exception.what(), kind));
    }
}

void VtUIPanelFieldBalloon::DoTap(Kind kind, int64_t key) {
    RemoveBalloon(SHORTCUT);  // removes the marks that show the player which objects to tap
    // May be null; the cases that need the object test for it, while those that open a menu work
    // without it.
    VtPlacementObject* object = ObjectManager::instance->GetFurnitureByClientKey(key);
    if (Constants::IsStartTutorial) {  // OnReleaseObject knows which taps the tutorial allows
        if (object) object->OnReleaseObject(false);
        return;
    }
    switch (kind) {
        case FRIENDHEART:
            if (object && object->contextData) VtRequest::Do_Visiting_Heart(*object);
            return;
        case FRIENDFOOD:
        case FRIENDCASHFOOD:
            if (object && object->contextData) Eat(*object, kind);
            return;
        case CLEANFOOD:
            return CleanPlate(object);
        case MAILBOXNEW:
            return Open(eVtUIMode::Post_main);
        case MARKETSOLD:
            return Open(eVtUIMode::Market);
        case MARKETSALE:
            return Open(eVtUIMode::Market_Friend);
        case HOTTIMEEVENT:
            return Open(eVtUIMode::Request);
        case PETBUFFGETITEM:
            return ConfirmPetExploration();
        case FARMINGRESULT:
            // Farming results go to the balloon handler of the object, not to OnReleaseObject like
            // the group below.
            if (object) object->OnClicked_UIBalloon();
            return;
        case SUMMONNPC:
        case UNSUMMONNPC:
        case AIRBALLOONREADY:
        case VOYAGEREADY:
        case ADVENTURECOMPLETE:
        case MUSICBOX:
        case UI_LINK:
        case CRAFTING:
            if (object) object->OnReleaseObject(false);
            return;
        default:
            return;
    }
}

// Here the key is passed to the zone window instead of the furniture lookup, and is narrowed to 32
// bits on the way.
void VtUIPanelFieldBalloon::OnClick_OpenZone(Kind kind, int64_t key) {
    if (kind != ZONEOPEN || VtUIMode::Current() == eVtUIMode::Shop_Edit) return;
    if (VtUIWindowZoneOpenReady* window = VtUIMode::WindowZoneOpenReady()) window->ShowZoneOpenReady(int32_t(key));
}

void VtUIPanelFieldBalloon::OpenItemUpgradeUI(const Record& fieldObject) {
    if (VtUIWindowItemUpgrade* window = VtUIMode::WindowItemUpgrade()) window->OpenItemUpgradeUI(fieldObject, false);
}
