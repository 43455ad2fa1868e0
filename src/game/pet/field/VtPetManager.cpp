/*
 * Creates and removes the pets on the field and keeps them in StarPetDic, one for each player id.
 * The init routines clear the field and then spawn the pets that belong there. Both SpawnMyPet and
 * SpawnFriendPet collect the pet's data and leave the rest to Spawn, which finds a free tile,
 * takes an object from the pool and binds it to its owner. The player's own pet is also kept in
 * MyPetAICtrl, which the explore balloon uses. Pet sounds are played by a name built from the
 * pet's data.
 */
#include "game/pet/field/VtPetManager.h"

#include "core/text/VtUtilText.h"
#include "engine/base/Format.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/sound/VtSoundMgr.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/Ref_BalloonIconType.h"

DESCRIBE_EMPTY(VtPetManager, Component)

namespace {

constexpr int32_t FirstSpawnRing = 2, LastSpawnRing = 4;
constexpr const char* PET_SOUND_PREFAB_NAME_FORMAT = "sfx_ig_se_pet_{0}_{1}";
constexpr const char* PET_COMMON_TYPE = "common";

}  // namespace

Routine VtPetManager::initVelmora() {
    DespawnAll();
    SpawnMyPet();
    co_await NextFrame();
}

Routine VtPetManager::initFriendHome() {
    DespawnAll();
    SpawnMyPet();
    SpawnFriendPet();
    co_await NextFrame();
}

Routine VtPetManager::initSquare() { return initVelmora(); }

Routine VtPetManager::initGuild() { return initVelmora(); }

Routine VtPetManager::InitPosition_Pet() {
    // Waits for the end of the frame before the pets are placed by their owners' current tiles.
    co_await EndOfFrame();
    // Loops over a copy, so changes to StarPetDic during the loop can't disturb it.
    for (const auto& [playerId, pet] : Dict(StarPetDic))
        if (pet) pet->InitPostion();
    co_await EndOfFrame();
}

void VtPetManager::SpawnMyPet() {
    const CDUser* me = CDUser::Mine();
    VtObjectHandler* owner = VtObjectHandler::UniqueRoomCharHandler.Get();
    const std::shared_ptr<CDPet> pet = me ? me->PetHouse->GetEquipPet() : nullptr;
    if (!pet || !owner || !owner->mCharObject) return;
    Spawn(me->Profile->UserID(), pet->PetId, pet->PetEvolutionStep(), *owner, owner->mCharObject->MyCoord(), true,
          pet->IsAngry(), false);
    // Has to follow Spawn, because the balloon is attached to MyPetAICtrl, which Spawn sets.
    if (pet->isCompleteExplore) ShowExploreBallon(pet->PetUid);
}

void VtPetManager::DespawnMyPet() {
    if (const CDUser* me = CDUser::Mine()) Despawn(me->Profile->UserID(), true);
}

void VtPetManager::SpawnFriendPet() {
    const CDFriendHome* visited = VtGlobalUserMgr::Get() ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
    VtObjectHandler* owner = VtObjectHandler::UniqueRoomFriendHandler.Get();
    if (!visited || !owner || !owner->mCharObject) return;
    const int32_t petId = visited->Profile->EquippedPetId;
    owner->UpdateEffectBuff({}, {petId});  // even without a pet, to remove the old effect
    if (petId == 0) return;
    Spawn(visited->Profile->UserID(), petId, visited->Profile->EquippedPetEvolutionStep, *owner,
          owner->mCharObject->MyCoord(), false, false, false);
}

// Spawn checks the tile manager before it calls this. The result can be a taken tile if no free
// one is found, and is empty if no tile within range is walkable.
std::optional<TileCoord> VtPetManager::FindTileFor(TileCoord coord) const {
    // In a friend's home, prefers tiles away from the friend, whose avatar could cover the pet.
    const VtObjectHandler* host = VtObjectHandler::UniqueRoomFriendHandler.Get();
    // The step from the friend to `coord` is added to `coord` once more. With the friend at (4, 4)
    // and `coord` at (6, 4), the tiles nearest to (8, 4) come first. Without a friend, the step is
    // zero and the tiles nearest to `coord` come first.
    const TileCoord side = host && host->mCharObject ? coord.Sub(host->mCharObject->MyCoord()) : TileCoord{0, 0};
    const auto find = [&](int32_t rank) {
        return VtFieldTileMgr::Get()->GetNearWalkableTileCoord(eVtWalkableKind::CharObject, coord, coord.Add(side),
                                                               FirstSpawnRing, LastSpawnRing, rank);
    };
    // Tries one tile more than there are pets. With two pets on the field, these are the ranks 0,
    // 1 and 2.
    for (int32_t rank = 0; rank <= int32_t(StarPetDic.size()); ++rank)
        if (const auto tile = find(rank); tile && !IsTaken(*tile, nullptr)) return tile;
    return find(0);
}

// `asking` is left out, so that a pet's own tile and the owner beside it don't count as taken. It
// is null for a pet that doesn't exist yet.
bool VtPetManager::IsTaken(TileCoord tile, const VtPetAICtrl* asking) const {
    return std::ranges::any_of(StarPetDic, [&](const auto& entry) {
        const VtPetAICtrl* pet = entry.second.Get();
        return pet && pet != asking && pet->IsEitherOn(tile);
    });
}

void VtPetManager::Spawn(const std::string& playerId, int32_t PetId, int32_t EvolutionLv, VtObjectHandler& owner,
                         TileCoord baseCoord, bool isMyPet, bool isAngry, bool startFollow) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    if (!tiles || !pool) return;
    // Removes the player's earlier pet first, which also frees its tile for the search. If a later
    // step fails, the player is left without a pet.
    Despawn(playerId, true);
    const std::optional<TileCoord> tile = FindTileFor(baseCoord);
    if (!tile) return;
    VtObjectHandler* handler =
        pool->SpawnPetHandler(nullptr, tiles->GetWorldPosByTileCoord(*tile, eVtFieldZValue::Object));
    if (!handler) return;
    handler->DisplayPetID = PetId;
    handler->DisplayPetEvolutionLv = EvolutionLv;
    handler->SpawnObject();
    VtPetAICtrl* pet = handler->Get<VtPetAICtrl>();
    // Without the component or the figure, the object can't serve as a pet, so it goes straight
    // back to the pool.
    if (!pet || !handler->mCharObject) return pool->DespawnPet(handler);

    handler->mCharObject->SetPositionByTileCoord(*tile, false);
    handler->GetNode().name = Format("Pet_{0}", PetId);
    pet->Init(owner, *handler, isMyPet, isAngry);
    if (isMyPet) {
        handler->mCharObject->OnClickPlayer = {handler, &VtObjectHandler::ObjectClick};
        // Set after Init, because Init calls Reset, which would clear the reference if the pool
        // had handed out the same object again.
        MyPetAICtrl = pet;
    }
    StarPetDic.Set(playerId, pet);
    // For an owner who is walking already, whose start event the new pet has missed.
    if (startFollow) pet->OnOwnerMoveStart(owner);
}

void VtPetManager::Despawn(const std::string& playerId, bool immediate) {
    const Ref<VtPetAICtrl>* found = StarPetDic.Find(playerId);
    // Copied before Remove, because `found` points into the dictionary.
    const Ref<VtPetAICtrl> pet = found ? *found : nullptr;
    // Removed at once, even if the pet stays visible a little longer. From then on, GetPetAICtrl
    // doesn't find it and its tile doesn't count as taken, so a new pet can be spawned for the
    // same player.
    StarPetDic.Remove(playerId);
    if (!pet) return;
    if (immediate)
        pet->DespawnImmediate();
    else
        Start(VtPetAICtrl::Despawn(pet));
}

void VtPetManager::DespawnAll() {
    // The dictionary is emptied before the first pet is despawned, so nothing called from the loop
    // can find a pet that is about to go.
    for (const auto& [playerId, pet] : std::exchange(StarPetDic, {}))
        if (pet) pet->DespawnImmediate();
    MyPetAICtrl = nullptr;
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->RemoveBalloon(Ref_BalloonIconType::PETBUFFGETITEM);
}

VtPetAICtrl* VtPetManager::GetPetAICtrl(const std::string& playerId) const {
    const Ref<VtPetAICtrl>* pet = StarPetDic.Find(playerId);
    return pet ? pet->Get() : nullptr;
}

// Removes the old balloon in any case, so a repeated call doesn't add a second one. A new balloon
// appears only on the live server, in the Velmora field and for the pet that is equipped.
void VtPetManager::ShowExploreBallon(int64_t petUid) {
    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    const CDUser* me = CDUser::Mine();
    if (!balloons || !me) return;
    balloons->RemoveBalloon(Ref_BalloonIconType::PETBUFFGETITEM);
    if (IsLive() && ObjectManager::GetCurFieldType() == FieldType::Velmora && me->PetHouse->mEquipPetUid == petUid)
        balloons->AddPetBalloon(Ref_BalloonIconType::PETBUFFGETITEM, MyPetAICtrl.Get(), petUid, true);
}

void VtPetManager::PlayPetSound(ePetSoundType petSoundType, int32_t petId) {
    const std::string name = GetPetSoundPrefabName(petSoundType, petId);
    if (VtSoundMgr* sounds = name.empty() ? nullptr : VtSoundMgr::Get()) sounds->Play(name);
}

// Stroke has one common sound, so it needs no pet data. For the other types, the part of the
// prefab name before the first underscore is used in lower case: "Cat_01" with "feeding" gives
// "sfx_ig_se_pet_cat_feeding". A name without an underscore is used whole. The result is empty if
// the pet has no data, and PlayPetSound then plays nothing.
std::string VtPetManager::GetPetSoundPrefabName(ePetSoundType petSoundType, int32_t petId) {
    // Indexed by the value of ePetSoundType, so the order here must match the enum, and a new type
    // needs a new entry.
    static constexpr const char* names[] = {"stroke", "touch", "feeding", "taming"};
    std::string kind = PET_COMMON_TYPE;
    if (petSoundType != ePetSoundType::Stroke) {
        const Row<DBC_PetData> row = DBC_PetData::GetData(petId, false);
        if (!row || row->PetE1PrefabName.empty()) return {};
        kind = row->PetE1PrefabName.substr(0, row->PetE1PrefabName.find('_'));
        kind = VtUtil::ToLower(kind);
    }
    return Format(PET_SOUND_PREFAB_NAME_FORMAT, kind, names[size_t(petSoundType)]);
}
