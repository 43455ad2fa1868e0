// Runs the smaller tasks that go with the set-up of a field.
#include "data/rules/NpcShopTerms.h"
#include "engine/scene/Clock.h"
#include "game/characters/VtNPCManager.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/SettingFieldSteps.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/eVtFieldAreaKind.h"
#include "generated/net/dbhome.h"

DESCRIBE_EMPTY(VtTask_SettingFieldEnviroment, VtTask_Base)
DESCRIBE_EMPTY(VtTask_SettingFriendSummonNPC, VtTask_Base)
DESCRIBE_EMPTY(VtTask_SettingZoneState, VtTask_Base)
DESCRIBE_EMPTY(VtTask_SetLastViewmode, VtTask_Base)
DESCRIBE_EMPTY(VtTask_OpenFriendGuestbookWrite, VtTask_Base)

using namespace SettingFieldSteps;

namespace {

// The limit counts different villagers over the whole field. Once 22 are collected, those named by
// later objects are left out.
constexpr size_t MostSummonedNPCs = 22;

// Whether the player visits the home of this villager. If so, the villager is there already, and needn't be summoned.
bool IsHost(int32_t npcId) {
    // A villager without a row can't be matched to a host, and without a visited home there is no
    // host. Both cases give false, so the villager is summoned.
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(npcId, false);
    const CDFriendHome* host = VtGlobalUserMgr::Get()->FriendData();
    return npc && host && host->Profile->UserID() == npc->NpcPlayerId;
}

// Collects the ids in the order of the field's objects and takes each one once. Two objects that
// summon {3, 5} and {5, 7} give 3, 5, 7.
std::vector<int32_t> SummonedNPCs(const CDField& field) {
    std::vector<int32_t> ids;
    for (const auto& [key, record] : field.FieldObjectDic()) {
        const Row<DBC_ItemData> item = record->ItemData();
        if (!item || !item->IsSummonNpc) continue;
        for (const int32_t id : item->SummonNpcIdArray)
            if (ids.size() < MostSummonedNPCs && std::ranges::find(ids, id) == ids.end() && !IsHost(id))
                ids.push_back(id);
    }
    return ids;
}

}  // namespace

VtTask_SettingFieldEnviroment::VtTask_SettingFieldEnviroment(std::shared_ptr<CDField> field, bool isEditMode,
                                                             eVtSettingFieldOption option)
    : SettingOption(option), CurrentField(std::move(field)), isEditMode(isEditMode) {
    // The amount is fixed when the task is made, but _DoTask asks IsLoaded again when it runs, so
    // the two answers can differ.
    m_MyTaskAmount = CurrentField && VtTask_SettingField::IsLoaded(*CurrentField) ? 100 : 10000;
}

Routine VtTask_SettingFieldEnviroment::_DoTask(VtProgress print) {
    if (!CurrentField) co_return;
    if (!VtTask_SettingField::IsLoaded(*CurrentField)) {
        // The load fills the first 95 of 100 parts. The 0.5 reported further down then stands for
        // 97.5, but for one half if nothing had to be loaded.
        co_await LoadTemplate(CurrentField->Field_ID, SettingOption, Part(print, 0, 95, 100));
        print = Part(print, 95, 100, 100);
    }
    // The load may take many frames, and the scene can be gone by then. Check this before
    // ObjectManager::instance is used.
    if (!IsSceneReady()) co_return;
    // The skins must be set before the loop below, which asks once a frame whether they have
    // loaded. The loop gives up at the time limit, so the task can end while skins are still
    // loading.
    ObjectManager::instance->SetRoomSkinItems(*CurrentField, isEditMode);
    Report(print, 0.5f);
    // Measure unscaled time, because the game's time may stand still.
    const double until = Clock::UnscaledTime() + VtFieldSkinManager::MATERIAL_LOAD_WAIT_SECONDS;
    while (!CurrentField->IsZoneSkinLoadComplete() && Clock::UnscaledTime() < until) co_await NextFrame();
}

VtTask_SettingFriendSummonNPC::VtTask_SettingFriendSummonNPC(std::shared_ptr<CDField> field)
    : CurrentField(std::move(field)) {
    m_MyTaskAmount = 100;
}

Routine VtTask_SettingFriendSummonNPC::_DoTask(VtProgress) {
    if (VtNPCManager* npcs = VtNPCManager::Get(); npcs && CurrentField && VtFieldTileMgr::Get()) {
        // Remove those summoned earlier, or a second run would add to them.
        npcs->DespawnSummonNPC_Friend_All();
        // Each villager gets a random tile of its own. If no walkable tile is found, that villager
        // is left out and the next one is tried.
        for (const int32_t id : SummonedNPCs(*CurrentField))
            if (const std::optional<TileCoord> tile = VtFieldTileMgr::Get()->GetRandomWalkableTileCoord(
                    eVtWalkableKind::CharObject, false, {eVtFieldAreaKind::Floor, eVtFieldAreaKind::RegionFloor}))
                npcs->SpawnSummonNPC(id, *tile, 0, true);
    }
    co_await EndOfFrame();
}

// The records are looked up here, so the list of keys needn't outlive the call. Unlock reads the
// member CurrentField, because the parameter has already been moved from.
VtTask_SettingZoneState::VtTask_SettingZoneState(std::shared_ptr<CDField> field, const List<int64_t>& unlockedKeys)
    : CurrentField(std::move(field)) {
    for (const int64_t key : unlockedKeys) Unlock(key);
}

// A key without a record on the field is skipped, as is every key if there is no field.
void VtTask_SettingZoneState::Unlock(int64_t uniqueKey) {
    if (auto record = CurrentField ? CurrentField->GetFieldObjectByFieldObjectUniqueKey(uniqueKey) : nullptr)
        UnLockedObjects.push_back(std::move(record));
}

Routine VtTask_SettingZoneState::_DoTask(VtProgress) {
    if (!CurrentField || !IsSceneReady()) co_return;
    SettingZoneStates(*CurrentField);
    for (const auto& record : UnLockedObjects) ObjectManager::instance->AddFurniture(record, false, false);
    ObjectManager::instance->SettingCollectFarmsVisible(*CurrentField, *VtFieldTileMgr::Get(), true);
    // This asks whether the shop's zone is open now, not whether it was just unlocked. It
    // therefore also runs when some other zone opens later.
    if (const CDUser* me = CDUser::Mine(); me && me->Home->IsCheckZoneOpen(NpcShopTerms::ZoneId)) {
        CDMainMenu::Get()->SetIsOpenShopNpc(true);
        CDShopNpc::Get()->SetShopNpcAnimObject(nullptr);
    }
    VtFieldTileMgr::Get()->UpdateZoneVisible();
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->SettingZoneOpenBalloon(VtFieldTileMgr::Get(), CurrentField, false);
    // Let two frames end before paths and depth are worked out from the new objects. The scene may
    // be left meanwhile, so the tile manager is fetched and tested again.
    co_await EndOfFrame();
    co_await EndOfFrame();
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get()) tiles->SettingPathFinder_Walkables(false);
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field, "VtTask_SettingZoneState");
}

Routine VtTask_SetLastViewmode::_DoTask(VtProgress) {
    co_await EndOfFrame();
    // Test the instance only after the wait, since it may be gone by the end of the frame.
    if (ObjectManager::instance) ObjectManager::instance->ApplyViewModeAgain();
    co_await NextFrame();
}

Routine VtTask_OpenFriendGuestbookWrite::_DoTask(VtProgress) { co_await VtRequest::OpenGuestBookWrite(); }
