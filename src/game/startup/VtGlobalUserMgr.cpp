#include "game/startup/VtGlobalUserMgr.h"

#include "core/VtGameLayer.h"
#include "core/VtUtilTemplate.h"
#include "engine/asset/Messages.h"
#include "engine/asset/ObjectPool.h"
#include "engine/ui/Binding.h"
#include "game/hud/CDHudDisplay.h"
#include "game/mail/VtLocalNotificationMgr.h"
#include "game/startup/content/VtUtilBundle.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtSettingFieldOption.h"
#include "net/VtNetRandom.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE_EMPTY(VtGlobalUserMgr, VtManagerSingleton)
DESCRIBE_EMPTY(SpawnedCharacter, Component)

namespace {

constexpr int32_t MostTilesAway = 10;

bool Has(eVtSettingFieldOption options, eVtSettingFieldOption flag) { return int32_t(options) & int32_t(flag); }
eVtSettingFieldOption With(eVtSettingFieldOption options, eVtSettingFieldOption flag, bool isOn) {
    return eVtSettingFieldOption(isOn ? int32_t(options) | int32_t(flag) : int32_t(options) & ~int32_t(flag));
}

std::string GetPetTemplate(const DBC_PetData& row, int32_t stage) {
    switch (stage) {
        case 2:
            return row.PetE2PrefabName;
        case 3:
            return row.PetE3PrefabName;
        case 4:
            return row.PetE4PrefabName;
        case 5:
            return row.PetE5PrefabName;
        default:
            return row.PetE1PrefabName;
    }
}

}  // namespace

void VtGlobalUserMgr::OnCreated() {
    GetNode().SetLayer(VtGameLayer::Character);
    mObjectPool = GetNode().GetOrAdd<ObjectPool>();
}

bool VtGlobalUserMgr::Init() {
    if (m_GameData) return false;
    m_GameData = std::make_shared<ClientData>();
    return true;
}

void VtGlobalUserMgr::Clear() {
    if (m_GameData) m_GameData->Clear();
}

void VtGlobalUserMgr::SettingContext() {
    const auto bind = [this](Component* root) {
        if (root) root->GetNode().GetOrAdd<ContextHolder>().SetContext(m_GameData);
    };
    bind(VtUIGlobalWindowMgr::Get());
    bind(VtUIGlobalCommon::Get());
}

Routine VtGlobalUserMgr::ResourcesCashingProcess() {
    VtUtil::AssetBundleUse use(eBundleNameType::Character);
    const Rows<DBC_CharData> rows = DBC_CharData::GetAll();
    for (size_t i = 0; i < rows.size(); ++i) {
        VtUtil::ResourcesCashing(rows[i]->ResName, eBundleNameType::Character);
        co_await NextFrame();
    }
    co_await NextFrame();
}

void VtGlobalUserMgr::OnFrame() {
    if (m_GameData) m_GameData->MyHudDisplay->FrameStep();
    FieldRoom::despawnProcess();
}

// While nobody plays, the device reminds the player of what is ready.
void VtGlobalUserMgr::OnPause(bool paused) {
    if (paused)
        VtLocalNotificationMgr::Get().SetNotificationAll();
    else
        VtLocalNotificationMgr::Get().RemoveNotificationAll();
}

void VtGlobalUserMgr::OnQuit() { VtLocalNotificationMgr::Get().SetNotificationAll(); }

// ---- Characters

std::string VtGlobalUserMgr::GetTemplateName(const ICharLook& charLook) {
    const int32_t id = charLook.GetCharID();
    switch (charLook.GetCharKind()) {
        case eVtCharKind::Player:
            if (const Row<DBC_CharData> row = DBC_CharData::GetData(id, true)) return row->ResName;
            return {};
        case eVtCharKind::Npc:
            if (const Row<DBC_NpcData> row = DBC_NpcData::GetData(id, true)) return row->NpcObjName;
            return {};
        case eVtCharKind::Pet:
            if (const Row<DBC_PetData> row = DBC_PetData::GetData(id, true))
                return GetPetTemplate(*row, charLook.GetCharEolutionLv());
            return {};
        default:
            return {};
    }
}

SpawnedCharacter* VtGlobalUserMgr::SpawnCharacter(const ICharLook& charLook, bool usePool) {
    const std::string name = GetTemplateName(charLook);
    if (name.empty()) return nullptr;
    usePool = usePool && mObjectPool;
    Node* object = usePool ? VtUtil::SpawnWithBundle(*mObjectPool, name, eBundleNameType::Character)
                           : VtUtil::InstantiateTemplate(name, eBundleNameType::Character);
    if (!object) return nullptr;
    SpawnedCharacter* character = object->Get<SpawnedCharacter>();
    if (!character) {
        if (!usePool || !mObjectPool->Despawn(*object)) object->Destroy();
        return nullptr;
    }
    character->m_AllowStartAniState = false;
    character->SetMeshCashingInfo(true, true, charLook.GetCharKind(), character->GetId());
    character->CreateType =
        usePool ? SpawnedCharacter::eCreateType::UsePool : SpawnedCharacter::eCreateType::Instantiate;
    if (!usePool) character->OnSpawned();
    return character;
}

void VtGlobalUserMgr::DespawnCharacter(SpawnedCharacter* objectChar) {
    if (!objectChar) return;
    Node& object = objectChar->GetNode();
    if (objectChar->CreateType == SpawnedCharacter::eCreateType::UsePool) {
        if (mObjectPool) mObjectPool->Despawn(object);
        return;
    }
    Messages::SendBelow(object, "OnDespawned");
    object.Destroy();
}

void VtGlobalUserMgr::DespawnEveryNPCs() {
    FieldPeople* people = FieldPeople::Get();
    if (!people) return;
    people->DespawnVisitors();
    people->DespawnNPCs();
}

void VtGlobalUserMgr::SettingRoomCharHide(eVtSettingFieldOption posSetKind) {
    using enum eVtSettingFieldOption;
    FieldPeople* people = FieldPeople::Get();
    if (!people) return;
    if (!Has(posSetKind, CharIsShow)) {
        if (PlacedCharacter* me = people->UniqueRoomCharHandler()) me->SetObjectActive(false);
        people->DespawnVisitors();
    }
    if (Has(posSetKind, FriendVisit) || Has(posSetKind, SquareVisit)) return DespawnEveryNPCs();
    if (PlacedCharacter* other = people->UniqueRoomFriendHandler()) other->SetObjectActive(false);
}

void VtGlobalUserMgr::SettingRoomCharPosition(eVtSettingFieldOption posSetKind, int32_t prevCoord) {
    using enum eVtSettingFieldOption;
    FieldPeople* people = FieldPeople::Get();
    if (!people) return;
    PlacedCharacter* me = people->UniqueRoomCharHandler();
    if (me && me->HasObject()) SettingRoomCharPosition(posSetKind, prevCoord, *me);
    PlacedCharacter* other = people->UniqueRoomFriendHandler();
    if (!other) return;
    const bool isVisit = Has(posSetKind, FriendVisit);
    if (isVisit) other->SpawnObject();
    other->SetClickable(isVisit);
    if (!isVisit) other->DespawnObject();
    SettingRoomCharPosition(With(posSetKind, CharIsShow, isVisit), prevCoord, *other);
}

void VtGlobalUserMgr::SettingRoomCharPosition(eVtSettingFieldOption posSetKind, int32_t prevCoord,
                                              PlacedCharacter& character) {
    using enum eVtSettingFieldOption;
    if (!character.HasObject()) return;
    character.SetObjectActive(Has(posSetKind, CharIsShow));
    const FieldTiles* tiles = FieldTiles::Get();
    if (!Has(posSetKind, CharIsShow) || !tiles) return;

    bool isFirst = Has(posSetKind, CharIsFirstSet);
    if (!isFirst && Has(posSetKind, UsePrevCoord)) {
        std::optional<int32_t> place = prevCoord;
        if (!tiles->IsWalkable(prevCoord)) place = tiles->GetNearWalkableTileCoord(prevCoord, MostTilesAway);
        if (place) character.SetPositionByTileCoord(*place);
        isFirst = !place;
    }
    if (isFirst) {
        const std::vector<int32_t> door = tiles->GetDoorTiles();
        if (door.empty())
            character.SetRoomOutAsHost();
        else
            character.SetPositionByTileCoord(door[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(door.size())))]);
    }
    if (isFirst || Has(posSetKind, CharSetStandAni)) character.SetStartAnimation();
}
