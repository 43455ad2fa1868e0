/*
 * Decides which objects, zones and pets get which balloon, and gives the balloons their icons and
 * states. Most "Setting" functions create a Rebuild, which marks the present balloons, and then
 * call an "Add" function for each candidate; balloons that weren't added again disappear when the
 * Rebuild goes out of scope. Balloons over objects mostly pass through AddOverObject, which files
 * them under the object's client key and calls Attach, so that they follow the object. Changes to
 * the crop balloons and shortcut arrows also lead to FoldBeds, which the overlay runs late in the
 * frame to merge the balloons of neighbouring beds.
 */
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/CDGameOption.h"
#include "core/settings/Constants.h"
#include "core/settings/VtServerConstants.h"
#include "data/rules/NpcShopTerms.h"
#include "engine/gfx/Renderer.h"
#include "game/characters/VtNPCManager.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/field/balloons/BalloonKinds.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/balloons/VtUIZoneEditFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObjectWithBalloon.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/quest/board/CDRequest.h"
#include "game/shop/market/CDMarket.h"
#include "game/social/food/CDFoodPassword.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/sound/CDMusicBox.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_BalloonIconType.h"
#include "generated/data/DBC_CraftType.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UiLinkType.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_FarmType.h"
#include "ui/tween/VtUITweenAnimPlayer.h"

using enum Ref_BalloonIconType;

// Rebuilds all balloons of some kinds. The destructor removes those that weren't added again in the meantime.
class VtUIPanelFieldBalloon::Rebuild {
public:
    Rebuild(VtUIPanelFieldBalloon& overlay, std::initializer_list<Kind> kinds) : overlay(overlay), kinds(kinds) {
        for (const Kind kind : kinds) overlay.SetRemoveFlagAll(kind);
    }
    // Runs at every return of the function that holds the Rebuild. A function that returns early,
    // for example in edit mode, thus removes all balloons of its kinds. Balloons that were added
    // again have lost their mark and keep their widget, so they don't flicker. The Rebuild must be
    // a named variable, because a temporary one would remove everything before the first balloon
    // is added.
    ~Rebuild() {
        for (const Kind kind : kinds) overlay.DoRemoveByFlag(kind);
    }

private:
    VtUIPanelFieldBalloon& overlay;
    std::vector<Kind> kinds;
};

namespace {

using Field = VtUIPanelFieldBalloon::Field;
using Record = VtUIPanelFieldBalloon::Record;
using Objects = std::vector<VtPlacementObject*>;
using eActionType = VtFieldActionCtrl::eActionType;

bool IsHomeField() { return ObjectManager::GetCurFieldType() == FieldType::Velmora; }
bool AreFieldIconsOn() { return VtGlobalLocalDBMgr::Get()->GameOption().Field_Icon_ON(); }
eTweenSelfState TweenFor(bool showAction) { return showAction ? eTweenSelfState::Enable : eTweenSelfState::Loop; }

// Returns null if there is no record, no ObjectManager, or no placed object with the record's key.
// The lists below simply leave out such records.
VtPlacementObject* ObjectOf(const Record& record) {
    if (!record || !ObjectManager::instance) return nullptr;
    return ObjectManager::instance->GetFurnitureByClientKey(record->FieldObject_ClientKey);
}

Objects ObjectsOf(const std::vector<Record>& records) {
    Objects objects;
    for (const Record& record : records)
        if (VtPlacementObject* object = ObjectOf(record)) objects.push_back(object);
    return objects;
}

Objects ObjectsOf(const Field& field) { return field ? ObjectsOf(field->FieldObjectList()) : Objects(); }

bool IsBed(const VtPlacementObject* object) {
    const Row<DBC_ItemData> item = object ? object->dbcItemData() : nullptr;
    return item && item->FarmType == Type_FarmType::ONETOMULTITYPE;
}

bool IsRipe(const VtPlacementObject& object) {
    const CDFarm* farm = object.CurrentFarm();
    return farm && farm->StatusIsComplete();
}

// Whether no more than one tile, such as a path, lies between the two beds.
bool AreNeighbours(const VtPlacementObject& one, const VtPlacementObject& other) {
    // The distance between the nearest edges along one axis. Only one of the two differences can
    // be positive, depending on which bed comes first. For beds on the tiles 0 to 1 and 3 to 4, it
    // is 3 - 1 = 2, so tile 2 lies between them. Beds that touch give 1, and beds that overlap on
    // this axis give 0 or less.
    const auto gap = [](int32_t first, int32_t last, int32_t otherFirst, int32_t otherLast) {
        return std::max(otherFirst - last, first - otherLast);
    };
    const TileCoord first = one.GetFirstTileCoordinate(), last = one.GetLastTileCoordinate(),
                    otherFirst = other.GetFirstTileCoordinate(), otherLast = other.GetLastTileCoordinate();
    // Both axes must be close, so beds that meet only at a corner count as neighbours too.
    return gap(first.x, last.x, otherFirst.x, otherLast.x) <= 2 && gap(first.y, last.y, otherFirst.y, otherLast.y) <= 2;
}

// Leaves out the objects that stand in closed zones.
Objects Unlocked(Objects objects) {
    std::erase_if(objects, [](const VtPlacementObject* object) { return object->CurrentLockZoneID >= 1; });
    return objects;
}

bool StandsCorrectly(VtPlacementObject& object) {
    return ObjectManager::instance && ObjectManager::instance->CheckPositionCorrect(&object, VtObjectType::MAX);
}

// If this returns true, the object's item data exists. AddFoodBalloon relies on that when it reads
// CashFood.
bool IsDish(VtPlacementObject& object) {
    const Row<DBC_ItemData> item = object.dbcItemData();
    return item && item->Eatable && item->EatableCnt > 0 && StandsCorrectly(object);
}

// Whether the object's balloon is hidden because the player has switched off such balloons in the options.
bool IsIconSwitchedOff(const DBC_ItemData& item, bool isIdleWorkbench) {
    // The option matters only on the home field. Elsewhere, this returns false and the balloon
    // stays.
    return !AreFieldIconsOn() && IsHomeField() &&
           (isIdleWorkbench || item.IsSummonNpc || item.UiLinkType == Ref_UiLinkType::WARDROBE);
}

// Returns a workbench's craft type, or null for other objects. In a villager's home, also returns null for workbenches
// that aren't public.
Row<DBC_CraftType> CraftTypeOf(const VtPlacementObject& object, bool isNpcVisit) {
    for (const VtFieldActionCtrl* spot : object.ActionCtrls()) {
        if (spot->ActionType != eActionType::Play_Crafting) continue;
        // In a villager's home, the first crafting spot without an item ID ends the search for the
        // whole object, even if other spots follow. A spot whose craft type has no data is merely
        // skipped.
        if (isNpcVisit && spot->CraftObjItemId == 0) return nullptr;
        if (const Row<DBC_CraftType> row = DBC_CraftType::GetData(spot->CraftingType, false)) return row;
    }
    return nullptr;
}

eVtUISubState SubStateOf(eFieldObjectState upgradeState) {
    if (upgradeState == eFieldObjectState::UpgradeReady) return eVtUISubState::Balloon_Crafting_Upgrade;
    if (upgradeState == eFieldObjectState::UpgradeProgress) return eVtUISubState::Balloon_Crafting_Progress;
    if (upgradeState == eFieldObjectState::UpgradeFinish) return eVtUISubState::Balloon_Crafting_Complete;
    // All other states, including None, look like an ordinary workbench.
    return eVtUISubState::Balloon_Crafting_Normal;
}

template <class Widget>
Widget* WidgetOf(const VtUIFieldBalloonInfo* entry) {
    // Returns null in three cases: there is no entry, the entry has no widget, or the widget lacks
    // this component. Callers need only one check.
    return entry && entry->Balloon ? entry->Balloon->Get<Widget>() : nullptr;
}

void ShowLink(const VtUIFieldBalloonInfo* entry, const std::string& icon, eFieldObjectState upgradeState) {
    if (VtUIUILinkBalloon* balloon = WidgetOf<VtUIUILinkBalloon>(entry)) {
        balloon->SetIconImage(icon);
        balloon->SetState(SubStateOf(upgradeState));
    }
}

void ShowIconOfKind(VtUIFieldBalloon& balloon, Ref_BalloonIconType kind) {
    const Row<DBC_BalloonIconType> row = kind != Max ? DBC_BalloonIconType::GetData(kind, true) : nullptr;
    // If the table has no icon for the kind, the balloon keeps the image that it already has.
    if (row && !row->MediumIcon.empty()) balloon.SetIconImage(row->MediumIcon);
}

// Some objects can call villagers and send them away. Returns the balloon for what the object can do now, if anything.
std::optional<Ref_BalloonIconType> SummonKindOf(const VtPlacementObject& object, const DBC_ItemData& item) {
    const VtNPCManager* npcs = VtNPCManager::IsInstancing() ? VtNPCManager::Get() : nullptr;
    // As long as there are no villagers at all, nobody can be sent away. The object then offers to
    // call one, unless it stands in a closed zone.
    if (!npcs || !npcs->HasAnyNPC())
        return object.CurrentLockZoneID < 1 ? std::optional(Constants::SUMMON_NPC_SPAWN) : std::nullopt;
    const bool isAnyOut =
        npcs->CheckSummonNPCSpawned(item.SummonNpcIdArray) || npcs->CheckNPCSpawned(item.SummonNpcIdArray);
    // Calling needs two things: none of this object's villagers is out, and the limit for called
    // villagers isn't reached. With a limit of 3 and three villagers called by other objects, this
    // object can't call, and goes on to the next check.
    if (!isAnyOut && std::ssize(npcs->SpawnedSummonNPCList) < Constants::SUMMON_NPC_MAX_COUNT)
        return Constants::SUMMON_NPC_SPAWN;
    // Sending away is offered only by an object that has called a villager itself. If another
    // object's villager blocks the call, there is no balloon.
    return object.isSpawnedSummonNPC() ? std::optional(Constants::SUMMON_NPC_DESPAWN) : std::nullopt;
}

}  // namespace

VtBalloonCallbacks VtUIPanelFieldBalloon::DefaultCallbacks() {
    // Because OnTweenDisabled is set, CloseBalloon first plays the hide animation on these
    // balloons. The callback then removes the entry.
    return {.OnClick = {this, &VtUIPanelFieldBalloon::OnClick_DefaultBalloonIcon},
            .OnTweenDisabled = {this, &VtUIPanelFieldBalloon::OnTweenDisable_DefaultBalloonIcon}};
}

VtUIFieldBalloonInfo* VtUIPanelFieldBalloon::AddOverObject(Kind kind, VtPlacementObject& object, bool showAction) {
    if (!object.contextData) return nullptr;
    // The client key is unique only within a kind. One object can therefore have entries of
    // several kinds at once, while a second call with the same kind updates the existing entry.
    VtUIFieldBalloonInfo& entry = AddBalloon(kind, object.FieldObject_ClientKey(), object.BalloonPosition(),
                                             TweenFor(showAction), DefaultCallbacks());
    Attach(entry, object);
    return &entry;
}

// Makes `entry` the balloon that follows the object's position and depth. An object has only one such balloon. A
// balloon of the kind UI_LINK doesn't replace another one.
void VtUIPanelFieldBalloon::Attach(VtUIFieldBalloonInfo& entry, VtPlacementObject& object) {
    if (const VtUIFieldBalloonInfo* other = object.UIBalloonInfo(); other && other != &entry) {
        if (entry.Kind == UI_LINK) return;
        // The replaced balloon keeps its entry and stays visible, but no longer takes its depth
        // from the object.
        if (other->Balloon) other->Balloon->ResetSpriteDepth();
    }
    object.SetUIBalloonInfo(&entry);
    // Only sets a flag, so that adding many balloons leads to a single sorting in the next late
    // frame.
    isOrderStale = true;
}

bool VtUIPanelFieldBalloon::AddBasicBalloon(Kind kind, VtPlacementObject& object, bool showAction) {
    const VtUIFieldBalloonInfo* entry = AddOverObject(kind, object, showAction);
    if (VtUIFieldBalloon* balloon = WidgetOf<VtUIFieldBalloon>(entry)) {
        const CDFieldObject& record = *object.contextData;
        const bool isLocked = (kind == FRIENDFOOD || kind == FRIENDCASHFOOD) && record.IsHavePassword;
        if (isLocked)
            balloon->SetFoodLockIconImage(
                CDFoodPassword::FoodLockColorIconPath(CDFoodPassword::PasswordColor(record.FoodPasswordColor)));
        // Also called with false, because a widget that was used before may still show a lock.
        balloon->HaveFoodPassword(isLocked);
        ShowIconOfKind(*balloon, kind);
    }
    // The result tells whether there is an entry. It is true even if no widget could be spawned.
    return entry;
}

bool VtUIPanelFieldBalloon::AddDefaultBalloon(Kind kind, VtPlacementObject& object, bool showAction) {
    // The check comes first, so in edit mode an existing balloon isn't touched either.
    return !ObjectManager::IsEditing() && AddBasicBalloon(kind, object, showAction);
}

void VtUIPanelFieldBalloon::SettingFarmingBalloon(const Field& cdField, bool IsEditMode) {
    const Rebuild rebuild(*this, {FARMINGRESULT});
    if (IsEditMode) return;
    // Crops in closed zones get no balloon, since Unlocked drops objects whose lock zone ID is 1
    // or more.
    for (VtPlacementObject* object : Unlocked(ObjectsOf(cdField))) AddFarmingBalloon(*object, false);
}

void VtUIPanelFieldBalloon::AddFarmingBalloon(VtPlacementObject& object, bool showAction) {
    if (ObjectManager::IsEditing() || ObjectManager::GetCurFieldType() == FieldType::FriendHome)
        return;  // only the host harvests
    const CDFarm* farm = object.CurrentFarm();
    if (!farm || farm->FarmIconName().empty() || !farm->StatusIsComplete()) return;
    if (object.contextData->HasStatus(CDFieldObject::eStatus::CollectFarm_Need_PosSetting)) return;  // still hidden
    if (const Row<DBC_ItemData> item = object.dbcItemData(); !item || !item->BalloonShow) return;
    // The icon comes from the crop, not from the table of balloon kinds. An existing balloon gets
    // the icon again, so it is right even if the bed now has another crop.
    if (VtUIFieldBalloon* balloon = WidgetOf<VtUIFieldBalloon>(AddOverObject(FARMINGRESULT, object, showAction)))
        balloon->SetIconImage(farm->FarmIconName());
}

// Starts a patch at each bed that isn't in one yet, and lets it grow from neighbour to neighbour.
// The first bed shows its balloon, and the others fold theirs. If ten equal ripe beds form a row
// that starts at the back, the first patch takes eight beds and the last two form a second patch,
// so two balloons remain.
void VtUIPanelFieldBalloon::FoldBeds(Kind kind) {
    constexpr size_t mostBeds = 8;  // at most this many neighbouring beds share a balloon
    struct Bed {
        const VtPlacementObject* object;
        VtUIFieldBalloon* balloon;
        bool isReached = false;
    };
    std::vector<Bed> beds;
    for (const int64_t key : GetKeys(kind)) {
        const VtPlacementObject* object =
            ObjectManager::instance ? ObjectManager::instance->GetFurnitureByClientKey(key) : nullptr;
        // Other objects never share a balloon. A bed can also be harvested and still have an
        // entry, while its balloon plays the hide animation. Such a bed must not stand for a patch
        // of ripe ones.
        if (!IsBed(object) || (kind == FARMINGRESULT && !IsRipe(*object))) continue;
        if (VtUIFieldBalloon* balloon = GetBallon(kind, key)) beds.push_back({object, balloon});
    }
    // Only one bed of each patch keeps its balloon: a ripe bed if there is one, otherwise an empty bed, otherwise a
    // growing bed. If there are several such beds, the one farthest back keeps its balloon.
    std::ranges::stable_sort(beds, std::greater(), [](const Bed& bed) {
        const CDFarm* farm = bed.object->CurrentFarm();
        const bool isGrowing = farm && farm->IsGrowing();
        return std::tuple(IsRipe(*bed.object), !isGrowing, bed.object->GetNode().GetPosition().y);
    });
    for (Bed& first : beds) {
        if (first.isReached) continue;
        // The balloon may have been folded in an earlier pass, when another bed stood for the
        // patch.
        first.balloon->SetFolded(false);
        first.isReached = true;
        std::vector patch{first.object};
        // The patch grows inside this loop, so the beds added below are searched for neighbours
        // too. The loop uses an index, because push_back can move the vector's elements and make
        // iterators invalid. The reference `bed` stays valid, as it refers to the object and not
        // to the vector's element.
        for (size_t i = 0; i < patch.size(); ++i) {
            const VtPlacementObject& bed = *patch[i];
            for (Bed& other : beds) {
                if (patch.size() == mostBeds) break;
                // Crop balloons may only stand for the same crop, because they show its icon. The
                // arrows look alike on all beds, so any neighbouring beds can share one.
                const bool areAlike = kind == SHORTCUT || other.object->IsEqualFarm(&bed);
                if (other.isReached || !areAlike || !AreNeighbours(bed, *other.object)) continue;
                other.balloon->SetFolded(true);
                // A bed belongs to one patch only. Without this mark, a later patch could take the
                // bed again, or the bed could start its own patch and unfold its balloon.
                other.isReached = true;
                patch.push_back(other.object);
            }
        }
    }
}

void VtUIPanelFieldBalloon::CloseFarmingBalloon(VtPlacementObject& object) {
    CloseBalloon(FARMINGRESULT, object.FieldObject_ClientKey());
}

void VtUIPanelFieldBalloon::RemoveFarmingBalloon(VtPlacementObject& object) {
    RemoveBalloon(FARMINGRESULT, object.FieldObject_ClientKey());
}

void VtUIPanelFieldBalloon::SettingAmpouleBalloon(const Field& cdField, bool IsEditMode) {
    const Rebuild rebuild(*this, {AMPOULE});
    if (IsEditMode) return;
    for (VtPlacementObject* object : Unlocked(ObjectsOf(cdField))) AddAmpouleBalloon(*object, false, false);
}

void VtUIPanelFieldBalloon::AddAmpouleBalloon(VtPlacementObject& object, bool showAction, bool forceAdd) {
    const CDFarm* farm = object.CurrentFarm();
    // With `forceAdd`, neither a potion nor a growing crop is needed, but the object must still
    // have a farm.
    if (farm && (forceAdd || (farm->AmpouleItem_ID() >= 1 && farm->IsGrowing())))
        AddOverObject(AMPOULE, object, showAction);
}

void VtUIPanelFieldBalloon::RemoveAmpouleBalloon(VtPlacementObject& object) {
    // The record is checked first, because the key belongs to it.
    if (object.contextData) RemoveBalloon(AMPOULE, object.FieldObject_ClientKey());
}

void VtUIPanelFieldBalloon::SettingNoTargetUseItemBalloon(const std::vector<Record>& fieldObjects) {
    const Rebuild rebuild(*this, {NOTARGETUSEITEM});
    for (VtPlacementObject* object : Unlocked(ObjectsOf(fieldObjects))) AddNoTargetUseItemBalloon(*object, true);
}

void VtUIPanelFieldBalloon::AddNoTargetUseItemBalloon(VtPlacementObject& object, bool showAction) {
    if (!ObjectManager::IsEditing()) AddOverObject(NOTARGETUSEITEM, object, showAction);
}

void VtUIPanelFieldBalloon::SettingFieldObjectBalloon(const Field& cdField, bool IsVisitMode, bool isEditField) {
    const Rebuild rebuild(*this, {FRIENDHEART, FRIENDFOOD, FRIENDCASHFOOD, CLEANFOOD});
    // During a visit, only the friendship counts and `isEditField` is ignored. At home, it's the
    // other way round. The Rebuild exists already, so this return also clears balloons left from
    // the previous field.
    if (IsVisitMode ? !CDVisitInfo::Get()->IsFriend() : isEditField) return;
    for (VtPlacementObject* object : Unlocked(ObjectsOf(cdField))) {
        if (!IsVisitMode)
            AddCleanFoodBalloon(*object, false);
        else if (!AddHeartBalloon(*object, false))
            AddFoodBalloon(*object, false);
    }
}

bool VtUIPanelFieldBalloon::AddHeartBalloon(VtPlacementObject& object, bool showAction) {
    const CDUser* me = CDUser::Mine();
    // Once the player has reached the daily total, no object gets a heart, whatever its crop is.
    // With a total of 30, the thirtieth heart is the last.
    if (!me || me->Profile->TodayHeartCount() >= VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_TOTAL()) return false;
    const CDFarm* farm = object.CurrentFarm();
    const Row<DBC_FarmData> crop = farm ? farm->FarmData() : nullptr;
    if (ObjectManager::IsEditing() || !crop || !crop->IsHeartBalloon) return false;
    if (!CDVisitInfo::Get()->IsAcquireObject(object.FieldObject_UniqueKey()) || !StandsCorrectly(object)) return false;
    // Beds that are neither growing nor ripe get no heart. The pointer from AddOverObject becomes
    // true if an entry was made.
    return (farm->IsGrowing() || farm->StatusIsComplete()) && AddOverObject(FRIENDHEART, object, showAction);
}

bool VtUIPanelFieldBalloon::AddFoodBalloon(VtPlacementObject& object, bool showAction) {
    const CDUser* me = CDUser::Mine();
    if (!me || me->Profile->TodayFoodCount() >= VtServerConstants::Get().DAILY_FOOD_BALLOON_MAX_TOTAL()) return false;
    // IsDish must come first, since the line below reads the item data without a check. A plate
    // without portions is left out.
    if (!IsDish(object) || object.contextData->RemainCount <= 0) return false;
    return CDVisitInfo::Get()->IsCanEatFoodObject(object.FieldObject_UniqueKey()) &&
           AddDefaultBalloon(object.dbcItemData()->CashFood ? FRIENDCASHFOOD : FRIENDFOOD, object, showAction);
}

bool VtUIPanelFieldBalloon::AddCleanFoodBalloon(VtPlacementObject& object, bool showAction) {
    // Requires exactly 0 portions, so an object gets either this balloon or a food balloon, but
    // not both. There is no check for edit mode here; SettingFieldObjectBalloon does that for its
    // own calls.
    return IsDish(object) && object.contextData->RemainCount == 0 && AddBasicBalloon(CLEANFOOD, object, showAction);
}

void VtUIPanelFieldBalloon::SettingMarketBalloon(const Field& cdField, bool IsVisitMode) {
    Objects stands = ObjectsOf(cdField);
    std::erase_if(stands, [](const VtPlacementObject* object) { return !CDMarket::IsMarketStand(*object); });
    // Called even if there are no stands, because AddMarketBalloon also removes the old balloons.
    AddMarketBalloon(stands, IsVisitMode);
}

void VtUIPanelFieldBalloon::AddMarketBalloon(const Objects& stands, bool IsVisitFriend) {
    const Rebuild rebuild(*this, {MARKETSALE, MARKETSOLD});
    if (stands.empty()) return;
    const CDFriendHome* host = VtGlobalUserMgr::Get()->FriendData();
    // The condition concerns the whole market and not a single stand, so either all stands are
    // marked or none. If the host's data isn't there, a friend's stands stay unmarked.
    if (IsVisitFriend ? host && host->IsExistSale() : CDMarket::Get()->IsExistAlreadySellSale())
        for (VtPlacementObject* stand : stands)
            AddDefaultBalloon(IsVisitFriend ? MARKETSALE : MARKETSOLD, *stand, false);
}

void VtUIPanelFieldBalloon::SettingUILinkBalloon(const Field& cdField, bool IsEditMode) {
    const Rebuild rebuild(*this, {UI_LINK});
    if (IsEditMode) return;
    // Unlike the crop balloons, these also appear in closed zones, as the list isn't filtered.
    for (VtPlacementObject* object : ObjectsOf(cdField)) AddUILinkBalloon(*object, false);
}

VtUIFieldBalloonInfo* VtUIPanelFieldBalloon::AddUILinkBalloon(VtPlacementObject& object, bool showAction) {
    const Row<DBC_ItemData> item = object.dbcItemData();
    const Row<DBC_UiLinkType> link = item ? DBC_UiLinkType::GetData(item->UiLinkType, false) : nullptr;
    // An object without a link type, or with a link type that has no icon, gets no balloon. The
    // option that hides the icons is respected only on the home field.
    if (!link || link->BalloonIconName.empty() || (!AreFieldIconsOn() && IsHomeField())) return nullptr;
    VtUIFieldBalloonInfo* entry = AddOverObject(UI_LINK, object, showAction);
    ShowLink(entry, link->BalloonIconName, eFieldObjectState::None);
    return entry;
}

void VtUIPanelFieldBalloon::SettingUpgradeObjectBalloon(const Field& cdField, bool IsEditMode, bool IsNpcVisit) {
    const Rebuild rebuild(*this, {CRAFTING});
    // A visit to a villager overrides the edit flag, so the public workbenches there still get
    // their balloons.
    if (IsEditMode && !IsNpcVisit) {
        RemoveBalloon(UPGRADEPROGRESS);  // a long press can start the edit mode while this balloon is open
        return;
    }
    for (VtPlacementObject* object : ObjectsOf(cdField)) AddCraftingBalloon(*object, false, IsNpcVisit);
}

void VtUIPanelFieldBalloon::CheckUpgradeBalloon(const Record& fieldObject, bool IsNpcVisit) {
    // Works on a single object and without a Rebuild, so the balloons of other workbenches stay as
    // they are. A balloon that this workbench already has gets the new icon and state.
    if (VtPlacementObject* object = ObjectOf(fieldObject)) AddCraftingBalloon(*object, false, IsNpcVisit);
}

VtUIFieldBalloonInfo* VtUIPanelFieldBalloon::AddCraftingBalloon(VtPlacementObject& object, bool showAction,
                                                                bool IsNpcVisit) {
    const Row<DBC_CraftType> craft = CraftTypeOf(object, IsNpcVisit);
    // The item is looked up only if there is a craft type. A valid `item` therefore means that
    // `craft` is valid too, and the next line can use both.
    const Row<DBC_ItemData> item = craft ? object.dbcItemData() : nullptr;
    if (!item || craft->BalloonIconName.empty()) return nullptr;
    const eFieldObjectState upgradeState = object.contextData->UpgradeState();
    const bool isWorkbench =
        item->CraftObjType >= Ref_CraftType::WOODENCRAFTING && item->CraftObjType <= Ref_CraftType::ALCHEMY;
    // With the icons switched off, an idle workbench loses its balloon. One with an upgrade that
    // is ready, running or finished keeps it, because its state isn't None.
    if (IsIconSwitchedOff(*item, isWorkbench && upgradeState == eFieldObjectState::None)) return nullptr;
    VtUIFieldBalloonInfo* entry = AddOverObject(CRAFTING, object, showAction);
    ShowLink(entry, craft->BalloonIconName, item->Upgradeable ? upgradeState : eFieldObjectState::None);
    return entry;
}

// The progress balloon takes the place of the crafting balloon, so closing one means bringing back
// the other. Suppose that it is open over A and the function is called for B: A gets its crafting
// balloon back, B loses its own, and the progress opens over B. A second call for B restores B's
// crafting balloon and stops there, because `wasShown` is true.
void VtUIPanelFieldBalloon::SettingUpgradeProgressBalloon(const Record& fieldObject, bool IsRemoveOnly,
                                                          bool IsForceAdd) {
    const bool wasShown = fieldObject && GetBalloonInfo(UPGRADEPROGRESS, fieldObject->FieldObject_ClientKey);
    if (wasShown && IsForceAdd) return;
    VtPlacementObject* object = ObjectOf(fieldObject);  // looked up before RemoveBalloon, which may free the record
    // Copied before the removal, since the keys tell which workbenches need their crafting balloon
    // back.
    const std::vector<int64_t> closed = GetKeys(UPGRADEPROGRESS);
    RemoveBalloon(UPGRADEPROGRESS);
    for (const int64_t key : closed)
        if (VtPlacementObject* workbench = ObjectManager::instance->GetFurnitureByClientKey(key))
            AddCraftingBalloon(*workbench, false, false);
    if (wasShown || IsRemoveOnly || !object) return;
    RemoveBalloon(CRAFTING, object->FieldObject_ClientKey());
    // Has no callbacks, so CloseBalloon removes it at once, without an animation. It isn't
    // attached to the object either.
    AddBalloon(UPGRADEPROGRESS, object->FieldObject_ClientKey(), object->BalloonPosition(), eTweenSelfState::Enable,
               {});
}

void VtUIPanelFieldBalloon::ChangeUpgradeProgressToFinish(const Record& fieldObject) {
    if (!fieldObject) return;
    // Looked up before the removal, for the same reason as in SettingUpgradeProgressBalloon.
    VtPlacementObject* object = ObjectOf(fieldObject);
    RemoveBalloon(UPGRADEPROGRESS, fieldObject->FieldObject_ClientKey);
    // Builds the balloon from the record's present upgrade state. The record must therefore have
    // its new state before this function is called, or the balloon will show the old one.
    if (object && !ObjectManager::IsEditing()) AddCraftingBalloon(*object, true, false);
}

void VtUIPanelFieldBalloon::SettingInvenFreeBalloon(bool IsForceHideFree) {
    const Rebuild rebuild(*this, {INVENFREE});
    if (IsForceHideFree || !ObjectManager::instance) return;
    Objects objects = ObjectsOf(Field(CDEditMode::Get()->EditField));
    // The object that the player is holding is added by hand, in case the field's list lacks it.
    // If it is in both lists, the second call only updates its balloon.
    if (VtPlacementObject* held = ObjectManager::instance->attachObject()) objects.push_back(held);
    for (VtPlacementObject* object : objects)
        if (const Row<DBC_ItemData> item = object->dbcItemData(); item && !item->UseSlot)
            AddInvenFreeBalloon(*object, false);
}

VtUIFieldBalloonInfo* VtUIPanelFieldBalloon::AddInvenFreeBalloon(VtPlacementObject& object, bool showAction) {
    if (!object.contextData) return nullptr;
    Renderer* renderer = object.MyRenderer();
    // The balloon lies in the middle of the object's picture, not at the usual balloon position.
    // Without a renderer, the middle of its tiles is used. There is no OnClick callback, as the
    // balloon is only a mark.
    VtUIFieldBalloonInfo& entry =
        AddBalloon(INVENFREE, object.FieldObject_ClientKey(),
                   renderer ? renderer->GetBounds().Center() : object.GridCenterPosition(), TweenFor(showAction),
                   {.OnTweenDisabled = DefaultCallbacks().OnTweenDisabled});
    Attach(entry, object);
    return &entry;
}

VtUIFieldBalloon* VtUIPanelFieldBalloon::AddOverZone(Kind kind, const VtFieldTileMgr& tileMgr, int32_t zoneId) {
    const VtFieldZone* zone = tileMgr.GetFieldZone(zoneId);
    VtBalloonCallbacks callbacks = DefaultCallbacks();
    callbacks.OnClick = {this, &VtUIPanelFieldBalloon::OnClick_OpenZone};
    const glm::vec3 position = zone ? zone->GetNode().GetPosition() : glm::vec3(0);
    // The key is the zone's ID, not an object's client key. If the zone isn't in the tile manager,
    // the sign lies at the field's origin. The result is null if no widget could be spawned.
    return AddBalloon(kind, zoneId, position, eTweenSelfState::Loop, callbacks).Balloon.Get();
}

void VtUIPanelFieldBalloon::SettingZoneOpenBalloon(VtFieldTileMgr* tileMgr, const Field& cdField, bool IsEditMode) {
    const Rebuild rebuild(*this, {ZONEOPEN});
    if (IsEditMode || !tileMgr || !cdField) return;
    for (const CDField::Zone& zone : cdField->ZoneList()) {
        // Zones in any other state get no sign, so the sign of a zone that has been opened since
        // the last call disappears with the Rebuild.
        if (zone->ZoneState != eVtZoneState::Closed) continue;
        // Always bind the sign to the zone's record, because an existing sign may show an older record.
        if (VtUIFieldBalloon* sign = AddOverZone(ZONEOPEN, *tileMgr, zone->Zone_ID)) sign->SetContext(zone);
    }
}

std::vector<Ref<VtUIZoneEditFieldBalloon>> VtUIPanelFieldBalloon::SettingZoneEditBalloon(VtFieldTileMgr* tileMgr,
                                                                                         const Field& cdField,
                                                                                         bool IsEditMode) {
    const Rebuild rebuild(*this, {EDITMODE_ZONE});
    std::vector<Ref<VtUIZoneEditFieldBalloon>> signs;
    if (!IsEditMode || !tileMgr || !cdField) return signs;
    for (const CDField::Zone& zone : cdField->ZoneList()) {
        if (zone->ZoneState != eVtZoneState::Opened || zone->Zone_ID == NpcShopTerms::ZoneId) continue;
        const VtUIFieldBalloon* balloon = AddOverZone(EDITMODE_ZONE, *tileMgr, zone->Zone_ID);
        VtUIZoneEditFieldBalloon* sign = balloon ? balloon->Get<VtUIZoneEditFieldBalloon>() : nullptr;
        if (!sign) continue;
        const VtFieldZone* shown = tileMgr->GetFieldZone(zone->Zone_ID);
        // Set on every call, because an existing sign may still refer to another node. It is null
        // if the tile manager doesn't have the zone.
        sign->ZoneObject = shown ? &shown->GetNode() : nullptr;
        signs.emplace_back(sign);
    }
    // The Rebuild removes the leftover signs only after the result is ready. The returned signs
    // aren't among them, since adding them again has cleared their marks.
    return signs;
}

void VtUIPanelFieldBalloon::SettingSummonNPCBalloon(const Field& cdField, bool IsEditMode) {
    // Both kinds are removed together, because an object may now need the other one. If the old
    // kind stayed after a villager was called, the object would have a balloon for calling and one
    // for sending away.
    RemoveBalloon(Constants::SUMMON_NPC_SPAWN);
    RemoveBalloon(Constants::SUMMON_NPC_DESPAWN);
    if (IsEditMode || ObjectManager::GetCurFieldType() == FieldType::FriendHome || !AreFieldIconsOn()) return;
    for (VtPlacementObject* object : ObjectsOf(cdField)) {
        const Row<DBC_ItemData> item = object->dbcItemData();
        if (!item || !item->IsSummonNpc) continue;
        // The inner null case is normal: an object that can neither call nor send away a villager
        // gets no balloon.
        if (const std::optional<Kind> kind = SummonKindOf(*object, *item)) AddSummonNPCBalloon(*object, false, *kind);
    }
}

void VtUIPanelFieldBalloon::AddSummonNPCBalloon(VtPlacementObject& object, bool showAction, Kind type) {
    if (const Row<DBC_ItemData> item = object.dbcItemData(); item && item->IsSummonNpc)
        AddBasicBalloon(type, object, showAction);
}

void VtUIPanelFieldBalloon::UpdateSummonNPCBalloon() {
    // Does nothing in edit mode, where these balloons have been removed already.
    if (const Field field = MyField(); field && !ObjectManager::IsEditing()) SettingSummonNPCBalloon(field, false);
}

void VtUIPanelFieldBalloon::SettingShortCutBalloon(const std::vector<Record>& fieldObjects) {
    const Rebuild rebuild(*this, {SHORTCUT});
    for (VtPlacementObject* object : Unlocked(ObjectsOf(fieldObjects))) AddShortCutBalloon(*object, false);
}

void VtUIPanelFieldBalloon::AddShortCutBalloon(VtPlacementObject& object, bool showAction) {
    if (ObjectManager::IsEditing() || !object.contextData) return;
    VtBalloonCallbacks callbacks = DefaultCallbacks();
    // A tap on one arrow removes the arrows from all objects, since the player has found what the
    // arrows were for. The object is then treated as if it had been tapped itself.
    callbacks.OnClick = {this, [this, target = Ref(&object)](Kind, int64_t) {
                             RemoveBalloon(SHORTCUT);
                             if (target) target->OnReleaseObject(false);
                         }};
    // Takes over from another balloon that followed the object until now, for example the crop
    // balloon.
    Attach(
        AddBalloon(SHORTCUT, object.FieldObject_ClientKey(), object.BalloonPosition(), TweenFor(showAction), callbacks),
        object);
}

void VtUIPanelFieldBalloon::SettingHottimeEventBalloon(bool IsEditMode) {
    const Rebuild rebuild(*this, {HOTTIMEEVENT});
    const Field field = MyField();
    const bool hasBoards = IsHomeField() || ObjectManager::GetCurFieldType() == FieldType::Square;
    // Only the home field and the square can have these balloons. In all other cases, the Rebuild
    // clears what an earlier field has left.
    if (IsEditMode || !hasBoards || !field || !CDRequest::Get()->EnableEvent()) return;
    for (const Record& record : field->GetFieldObjectListByUILinkeType(Ref_UiLinkType::REQUESTBOARD))
        if (VtPlacementObject* board =
                ObjectManager::instance->GetFurnitureByFieldObjectUniqueKey(record->FieldObject_UniqueKey()))
            AddHottimeEventBalloon(*board, false);
}

void VtUIPanelFieldBalloon::AddHottimeEventBalloon(VtPlacementObject& object, bool showAction) {
    AddOverObject(HOTTIMEEVENT, object, showAction);
}

void VtUIPanelFieldBalloon::SettingExploreBalloons(bool isEditMode) {
    const Rebuild rebuild(*this, {AIRBALLOONREADY, VOYAGEREADY, ADVENTURECOMPLETE});
    const auto show = [&](const CDExpedition& expedition, Kind readyKind) {
        VtPlacementObject* object = expedition.GetPlacement();
        // If the expedition's object isn't placed on the field, there is nothing to update.
        if (!object || !object->contextData) return;
        const eExploreState state = expedition.GetCurrentExploreState();
        using State = eExploreState;
        // Limited to the home field, whereas the steps below apply wherever the object is placed.
        // In edit mode, AddExploreBalloon adds nothing, but the object's own balloon is still
        // updated.
        if (state != State::SeasonEnd && IsHomeField())
            AddExploreBalloon(readyKind, *object, state == State::Complete, true, isEditMode);
        VtPlacementObjectWithBalloon* pointed = object->Get<VtPlacementObjectWithBalloon>();
        if (!pointed) return;
        pointed->ChangeState(state != State::SeasonEnd);
        // A finished expedition shows the reward, and other states bring back the object's usual
        // balloon. After the season's end, the type is left alone, since ChangeState has just
        // received false.
        if (state == State::Complete)
            pointed->ChangeBalloonType(Type_ObjectWithBalloon::Reward);
        else if (state != State::SeasonEnd)
            pointed->ReturnBalloonType();
    };
    show(*CDAirBalloon::Get(), AIRBALLOONREADY);
    show(*CDVoyage::Get(), VOYAGEREADY);
}

void VtUIPanelFieldBalloon::AddBalloonAirBalloon(VtPlacementObject& object, bool isComplete, bool showAction,
                                                 bool isEditMode) {
    AddExploreBalloon(AIRBALLOONREADY, object, isComplete, showAction, isEditMode);
}

void VtUIPanelFieldBalloon::AddBalloonVoyage(VtPlacementObject& object, bool isComplete, bool showAction,
                                             bool isEditMode) {
    AddExploreBalloon(VOYAGEREADY, object, isComplete, showAction, isEditMode);
}

void VtUIPanelFieldBalloon::AddExploreBalloon(Kind readyKind, VtPlacementObject& object, bool isComplete,
                                              bool showAction, bool isEditMode) {
    if (isEditMode || !object.contextData) return;
    // The old balloon above the object doesn't notice the expedition's new state, so replace the balloon.
    RemoveBalloon(readyKind, object.FieldObject_ClientKey());
    // The kind depends on whether the expedition is complete. Without this, an object whose reward
    // was collected would keep the old balloon beside the new one.
    RemoveBalloon(ADVENTURECOMPLETE, object.FieldObject_ClientKey());
    AddBasicBalloon(isComplete ? ADVENTURECOMPLETE : readyKind, object, showAction);
}

void VtUIPanelFieldBalloon::SettingMusicBoxBalloons(bool isEditMode, const Field& friendField) {
    const Rebuild rebuild(*this, {MUSICBOX});
    if (isEditMode || !AreFieldIconsOn() || !CDMusicBox::IsMusicSwitchedOn()) return;
    // If no friend's field is given and the player's own is null, the list is empty and all music
    // box balloons are removed.
    for (VtPlacementObject* object : ObjectsOf(friendField ? friendField : MyField()))
        if (CDMusicBox::IsMusicBoxFieldObject(object)) AddBasicBalloon(MUSICBOX, *object, false);
}

void VtUIPanelFieldBalloon::UpdateMusicBoxBalloons() {
    // Refreshes only the icons and leaves the set of balloons as it is. If a music box was placed
    // or removed, SettingMusicBoxBalloons must run instead.
    for (const int64_t key : GetKeys(MUSICBOX))
        if (auto* balloon = WidgetOf<VtUIMusicBoxFieldBalloon>(GetBalloonInfo(MUSICBOX, key)))
            balloon->UpdateBalloonIcon();
}

void VtUIPanelFieldBalloon::AddPetBalloon(Kind kind, VtPetAICtrl* pet, int64_t petUid, bool showAction) {
    if (!pet) return;
    // Pets without a separate anchor get the balloon at their own position.
    const Node& anchor = pet->TalkBtnPos ? *pet->TalkBtnPos : pet->GetNode();
    VtUIFieldBalloonInfo& entry =
        AddBalloon(kind, petUid, anchor.GetPosition(), TweenFor(showAction), DefaultCallbacks());
    pet->UIBalloonInfo = entry;
    if (!entry.Balloon) return;
    ShowIconOfKind(*entry.Balloon, kind);
    // The widget may have been used before, so a lock is switched off explicitly.
    entry.Balloon->HaveFoodPassword(false);
    if (ObjectManager::IsEditing()) SetActiveBalloonAll(kind, false);  // hidden until editing ends
}

VtUIFieldBalloonInfo* VtUIPanelFieldBalloon::AddDialogBalloon(const Component& handler, const std::string& text) {
    if (ObjectManager::IsEditing()) return nullptr;
    // The key is the speaker's ID, so a speaker has at most one dialog. If it speaks again, the
    // same balloon gets the new text. The state None keeps AddBalloon from starting an animation,
    // because the steps below control it.
    VtUIFieldBalloonInfo& entry =
        AddBalloon(DIALOG, handler.GetId(), handler.GetNode().GetPosition(), eTweenSelfState::None,
                   {.OnTweenDisabled = DefaultCallbacks().OnTweenDisabled});
    if (VtUIDialogFieldBalloon* balloon = WidgetOf<VtUIDialogFieldBalloon>(&entry)) {
        balloon->SetTweenSelfAnimationInstant(eTweenSelfState::Enable);  // full size, because SetText measures the text
        balloon->SetText(text);
        // Back to the hidden state, so that the animation in the next line starts from the
        // beginning and not from full size.
        balloon->SetTweenSelfAnimationInstant(eTweenSelfState::Disable);
        balloon->SetTweenSelfAnimation(eTweenSelfState::Enable);
    }
    return &entry;
}
