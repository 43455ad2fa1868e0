// Sets up what depends on a field's objects: paths, gathering spots, music, balloons above objects, and characters.
#include "data/indexes/VtNetGameData.h"
#include "engine/device/Device.h"
#include "game/characters/VtNPCManager.h"
#include "game/farm/CDFarm.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/hud/CDMainMenu.h"
#include "game/mail/CDPostBox.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/sound/CDMusicBox.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Type_FieldType.h"
#include "ui/window/VtUIMode.h"

using enum eVtSettingFieldOption;

namespace {

// The record must get its tile first, because the object manager is then handed this record to
// update the object with the same client key.
void MoveTo(const std::shared_ptr<CDFieldObject>& record, TileCoord tile) {
    record->SetBaseTileCoord(tile);
    ObjectManager::instance->ApplyContextDataByClientKey(record->FieldObject_ClientKey, record);
}

// Whether any room belongs to this group of fields.
bool HasRooms(Ref_FieldGroup group) {
    for (const Row<DBC_FieldList> field : DBC_FieldList::GetAll()) {
        if (field->FieldType != Type_FieldType::Room) continue;
        // A room without a group is passed over. The first room in the wanted group ends the
        // search.
        const Row<DBC_FieldGroup> own = VtNetGameData::Get().GetFieldGroupByFieldID(field->FieldId);
        if (own && Ref_FieldGroup(own->Value) == group) return true;
    }
    return false;
}

// Moves a gathering spot to the grid's far corner, where it waits unseen until it gets a tile.
void Park(const std::shared_ptr<CDFieldObject>& record) {
    // If the grid ends at (60, 60), the spot goes to (59, 59). Its waiting status stays on, so the
    // next run of CollectFarmPosSetting looks at it again.
    MoveTo(record, VtFieldTileMgr::Get()->RealEndCoord.Sub({1, 1}));
}

}  // namespace

// Call this when the objects have been placed and the scene is ready, as the managers of tiles and
// objects are used without a test. Depth comes late because it depends on the Add and Reset lists
// and on whether gathering spots were handled here.
void VtTask_SettingField::SettingSurroundings() {
    VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    tiles.UpdateZoneVisible();
    // Max stands for a field without a group. The menu then keeps what it was last told.
    if (const Ref_FieldGroup group = CurrentField->FieldGroup(); group != Ref_FieldGroup::Max) {
        CDMainMenu::Get()->SetIsRobinNpcShop(group == Ref_FieldGroup::Home);
        CDMainMenu::Get()->SetHasRooms(HasRooms(group));
    }
    tiles.SettingPathFinder_Walkables(Has(IsEditMode));
    // One ripe spot is enough to mark the tiles as changed, even if no free tile was found,
    // because parking moves the spot too.
    if (CollectFarmPosSetting()) isTileDirty = true;
    ObjectManager::instance->SettingCollectFarmsVisible(*CurrentField, tiles, true);
    SettingMusic();
    SettingBalloons();
    SettingPostBox();
    tiles.UpdateChildChar_TileCoord();
    // The characters are hidden while the player places goods from the shop. Keep them hidden.
    const bool isPlacing = isUpdate && VtUIMode::WindowShopEditCircle().IsShown();
    // While goods are being placed, None replaces all options for this call only. The other steps
    // still use SettingOption.
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get())
        users->SettingRoomCharPosition(isPlacing ? None : SettingOption, PrevCharCoord);

    // Normal objects that only got a new record don't count here. An update that resets three of
    // them and changes nothing else skips the depth, unless isTileDirty is set.
    const bool hasNewObjects = !AddCollectFarms.empty() || !AddNormalItems.empty() || !AddPutOnItems.empty();
    using Depth = VtFieldDepthChecker;
    if (isTileDirty || hasNewObjects || !ResetPutOnItems.empty() || Has(CharIsFirstSet))
        Depth::SettingDepth(Depth::Background | Depth::Field | Depth::CalculateLayerKind, "VtTask_SettingRoom");
    SettingCharacters();
}

// Gives a free tile to each ripe gathering spot that waits for one, and hides unripe spots. True if a spot was ripe.
bool VtTask_SettingField::CollectFarmPosSetting() {
    using enum CDFarm::eStatus;
    constexpr auto Waiting = CDFieldObject::eStatus::CollectFarm_Need_PosSetting;
    // Spots are grouped by kind, because free tiles are requested for one kind at a time.
    std::map<Type_GatherFarmType, Records> ripe;
    for (const Record& record : CurrentField->FieldObjectList()) {
        const CDFarm* farm = record->HasStatus(Waiting) ? record->CurrentFarm().get() : nullptr;
        if (!farm) continue;
        const CDFarm::eStatus status = farm->CurrentStatus();
        // A ripe spot without farm data joins no group and isn't parked either, so it stays where
        // it is.
        if (status == Complete && farm->FarmData()) ripe[farm->FarmData()->GatherFarmType].push_back(record);
        // Spots that the player is harvesting keep their place, or they would vanish during the
        // harvest.
        if (status != Complete && status != HarvestByClientStart && status != HarvestByClientEnd) Park(record);
    }
    for (const auto& [kind, records] : ripe) {
        // There may be fewer tiles than spots. With three spots and two tiles, the first two move,
        // and the third keeps its place and its waiting status for the next run. With no tiles at
        // all, every spot of this kind is parked.
        const auto free = VtFieldTileMgr::Get()->GetNewGatherFarmTileCoords(kind, int32_t(records.size()));
        if (free.empty()) std::ranges::for_each(records, Park);
        for (size_t i = 0; i < std::min(free.size(), records.size()); ++i) {
            // Without the waiting status, later runs leave the spot on its tile.
            records[i]->SetStatus(Waiting, false);
            MoveTo(records[i], free[i]);
        }
    }
    return !ripe.empty();
}

// Starts the field's music. The music doesn't change during an edit, in a room, or while the chosen music box plays.
void VtTask_SettingField::SettingMusic() const {
    CDMusicBox& music = *CDMusicBox::Get();
    // Return before PlayCurrentUserBGM, so that the current music goes on.
    if (Has(IsEditMode) || CurrentField->FieldType() == Type_FieldType::Room) {
        music.IsPassBGMCheck = true;
        return;
    }
    const VtPlacementObject* box =
        ObjectManager::instance->GetFurnitureByClientKey(music.GetCurrentMusicboxClientKey());
    // The object found by client key must also have the unique key of the chosen music. If the box
    // isn't on the field, the flag is false. It is set before the call below, which thus finds the
    // new value.
    music.IsPassBGMCheck = box && box->FieldObject_UniqueKey() == music.GetCurrentUserMusicUniqueKey();
    music.PlayCurrentUserBGM();
}

void VtTask_SettingField::SettingBalloons() const {
    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    if (!balloons) return;
    // The balloons follow three different conditions. On a visit without an edit, isQuiet and
    // isVisit are true but isEdit is false, so the explore and music box balloons are set up as at
    // home.
    const bool isVisit = Has(FriendVisit), isEdit = Has(IsEditMode), isQuiet = isVisit || isEdit;
    balloons->SettingZoneOpenBalloon(VtFieldTileMgr::Get(), CurrentField, isQuiet);
    balloons->SettingFarmingBalloon(CurrentField, isQuiet);
    balloons->SettingUILinkBalloon(CurrentField, isQuiet);
    balloons->SettingUpgradeObjectBalloon(CurrentField, isQuiet, Has(IsNpcFriendVisit));
    balloons->SetActiveBalloonAll(Ref_BalloonIconType::PETBUFFGETITEM, !isQuiet);
    // This takes isEditField from the constructor, not the option IsEditMode. The two are set
    // separately and can differ.
    balloons->SettingFieldObjectBalloon(CurrentField, isVisit, isEditField);
    balloons->SettingMarketBalloon(CurrentField, isVisit);
    balloons->SettingSummonNPCBalloon(CurrentField, isQuiet);
    balloons->SettingAmpouleBalloon(CurrentField, isQuiet);
    balloons->SettingHottimeEventBalloon(isQuiet);
    balloons->SettingExploreBalloons(isEdit);
    balloons->SettingMusicBoxBalloons(isEdit, CurrentField);
    if (isEdit) balloons->RemoveBalloon(Ref_BalloonIconType::SHORTCUT);  // the object below it might be put away
}

void VtTask_SettingField::SettingPostBox() const {
    CDPostBox& postBox = *CDPostBox::Mine();
    // Only the player's own home outside an edit shows the real state of the post. Elsewhere the
    // box is set to have no new post.
    if (!Has(IsEditMode) && !ObjectManager::instance->isFriendHome()) return postBox.RefreshPostBoxObject();
    postBox.NewPostState(false);
    postBox.PostBoxObjectState(true, nullptr);
}

void VtTask_SettingField::SettingCharacters() const {
    // This comes before the return below, so the avatars are also set up in edit mode.
    if (Has(FriendAvatarInit) && VtFriendAvatarManager::IsInstancing()) VtFriendAvatarManager::Get()->init();
    const ObjectManager& objects = *ObjectManager::instance;
    if (!VtNPCManager::IsInstancing() || objects.isEditMode) return;
    if (objects.UseSummonNpc()) VtNPCManager::Get()->SetSummonNPCActive(true, true);
    if (objects.IsVelmora()) VtNPCManager::Get()->SpawnTempNpc();
}

void VtTask_SettingField::ReleaseMemory() const {
    // Destroy the despawned objects and balloons first, because assets that they still use
    // wouldn't count as unused below.
    if (Has(DestoryAllDespawned)) VtGlobalGameStatusMgr::DestroyDespawned();
    if (Has(DestroyAllDespawnedBalloon) && VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->DestroyAllDespawned();
    if (!Has(CallGC)) return;
    Asset::DestroyUnused();
    Device::Get().ReleaseMemory();
}
