/*
 * Turns a character's look into a visible object, and rearranges the characters when a field is
 * set up. A look leads to a template name, and the template to an object from the pool or a new
 * one; the object remembers which, so that it is later removed the same way. SettingRoomCharHide
 * and SettingRoomCharPosition read the same option flags: the first removes who doesn't belong,
 * the second shows and places the rest. The root data context is shared with the windows, which
 * have to be bound again after its members change.
 */
#include "game/startup/VtGlobalUserMgr.h"

#include "core/scene/VtGameLayer.h"
#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/Messages.h"
#include "engine/asset/ObjectPool.h"
#include "engine/base/Flags.h"
#include "engine/ui/Binding.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/ICharLook.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/hud/CDHudDisplay.h"
#include "game/mail/ReminderSources.h"
#include "game/mail/VtLocalNotificationMgr.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/startup/content/VtUtilBundle.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtSettingFieldOption.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "net/VtNetRandom.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE_EMPTY(VtGlobalUserMgr, VtManagerSingleton)

namespace {

// The limit given to the searches for a free tile. If a search finds none, StepAside and
// StepOffObject leave the character where it is, while SettingRoomCharPosition sends it to the
// door.
constexpr int32_t MostTilesAway = 10;

// Sets or clears `flag` and keeps the other bits. With options 5 and flag 4, the result is 5 if
// `isOn` is true and 1 if it is false.
eVtSettingFieldOption With(eVtSettingFieldOption options, eVtSettingFieldOption flag, bool isOn) {
    return eVtSettingFieldOption(isOn ? int32_t(options) | int32_t(flag) : int32_t(options) & ~int32_t(flag));
}

// Moves the host of a visited home aside if the player stands on the same tile.
void StepAside(VtObjectChar& host, const VtObjectChar& player) {
    const TileCoord tile = player.MyCoord();
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles || host.MyCoord() != tile) return;
    if (const auto free = tiles->GetNearWalkableTileCoord(eVtWalkableKind::CharObject, tile, tile, 3, MostTilesAway))
        host.SetPositionByTileCoord(*free, false);
}

// Moves a character aside if the player has put an object where the character stands.
void StepOffObject(VtObjectChar& character) {
    // The tile manager must exist here. SettingRoomCharPosition, the caller, has returned before
    // this point if it doesn't.
    const VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    const TileCoord tile = character.MyCoord();
    // Only a standing character is moved. In another status it keeps its tile, even one that isn't
    // walkable.
    if (character.CurrentStatus() != VtFieldDepthTrigger::eStatus::Stand || tiles.IsWalkableTile(tile)) return;
    if (const auto free = tiles.GetNearWalkableTileCoord(tile, MostTilesAway))
        character.SetPositionByTileCoord(*free, false);
}

// Any stage outside 2 to 5, such as 0 or 1, gets the template of the first stage.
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
    // The windows hold the context that SettingContext gave them. Replacing it here would leave
    // them showing the old one.
    if (m_GameData) return false;
    m_GameData = std::make_shared<ClientData>();
    return true;
}

void VtGlobalUserMgr::Clear() {
    // Empties the context but keeps the object, so the pointers that others hold to it stay valid.
    if (m_GameData) m_GameData->Clear();
}

void VtGlobalUserMgr::SettingContext() {
    const auto bind = [this](Component* root) {
        if (!root) return;
        ContextHolder& holder = root->GetNode().GetOrAdd<ContextHolder>();
        // SetContext ignores an unchanged context. But the members of m_GameData may be new, so bind them again.
        holder.SetContext(nullptr);
        holder.SetContext(m_GameData);
    };
    bind(VtUIGlobalWindowMgr::Get());
    bind(VtUIGlobalCommon::Get());
}

Routine VtGlobalUserMgr::ResourcesCashingProcess() {
    // A local of the routine, so it lasts across all the waits, until the frame after the last
    // template has passed.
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
    VtObjectHandler::DespawnProcess();
}

// Before a pause, schedules the device's notifications, for example about ripe crops. After the pause, removes them.
void VtGlobalUserMgr::OnPause(bool paused) {
    if (paused)
        VtLocalNotificationMgr::Get().SetNotificationAll(ReminderSources::Collect(MyData()));
    else
        VtLocalNotificationMgr::Get().RemoveNotificationAll();
}

// Removes the player's data from the common interface, which outlives a logout and would keep the data alive.
void VtGlobalUserMgr::OnDestroyed() {
    if (!VtUIGlobalCommon::IsInstancing()) return;
    if (ContextHolder* holder = VtUIGlobalCommon::Get()->GetNode().Get<ContextHolder>()) holder->SetContext(nullptr);
}

// Quitting counts as a pause, so the notifications are also scheduled when the player closes the
// game.
void VtGlobalUserMgr::OnQuit() { OnPause(true); }

// Returns an empty name if the table has no row for the id or the kind isn't listed.
// SpawnCharacter then gives up before it creates anything.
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

VtObjectChar* VtGlobalUserMgr::SpawnCharacter(const ICharLook& charLook, bool usePool) {
    const std::string name = GetTemplateName(charLook);
    if (name.empty()) return nullptr;
    // Without a pool, the character is instantiated instead. The corrected value also decides
    // CreateType below, so DespawnCharacter won't look for the object in a pool it never came
    // from.
    usePool = usePool && mObjectPool;
    const auto dress = [&](Node& made) {
        if (const VtObjectChar* figure = made.Get<VtObjectChar>()) figure->Dress(charLook);
    };
    Node* object = usePool ? VtUtil::SpawnWithBundle(*mObjectPool, name, eBundleNameType::Character, dress)
                           : VtUtil::InstantiateTemplate(name, eBundleNameType::Character);
    if (!object) return nullptr;
    VtObjectChar* character = object->Get<VtObjectChar>();
    // An object without a VtObjectChar is of no use to the caller. It goes back to the pool, or is
    // destroyed if it didn't come from there or the pool doesn't take it.
    if (!character) {
        if (!usePool || !mObjectPool->Despawn(*object)) object->Destroy();
        return nullptr;
    }
    character->m_AllowStartAniState = false;
    character->SetMeshCashingInfo(true, true, int32_t(charLook.GetCharKind()), character->GetId());
    // DespawnCharacter relies on this to choose between returning the object to the pool and
    // destroying it.
    character->CreateType = usePool ? VtObjectChar::eCreateType::UsePool : VtObjectChar::eCreateType::Instantiate;
    // An object made without the pool has to be told here that it was spawned, just as
    // DespawnCharacter itself sends it OnDespawned.
    if (!usePool) character->OnSpawned();
    return character;
}

void VtGlobalUserMgr::DespawnCharacter(VtObjectChar* objectChar) {
    if (!objectChar) return;
    Node& object = objectChar->GetNode();
    if (objectChar->CreateType == VtObjectChar::eCreateType::UsePool) {
        if (!object.IsActiveInScene()) objectChar->OnDespawned();  // Despawn calls OnDespawned only on active nodes
        if (mObjectPool) mObjectPool->Despawn(object);
        return;
    }
    // The message must go out before Destroy, while the components can still clean up after
    // themselves.
    Messages::SendBelow(object, "OnDespawned");
    object.Destroy();
}

void VtGlobalUserMgr::DespawnEveryNPCs() {
    if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->DespawnAllImmediate();
    VtNPCManager* npcs = VtNPCManager::Get();
    if (!npcs) return;
    npcs->DespawnEveryNPC();
    npcs->SetSummonNPCActive(false, true);
    npcs->DespawnEveryQuestNPC();
}

// Two independent decisions. Without CharIsShow, the player, the visitors and the channel's other
// players are hidden. Then a visit removes the NPCs and leaves the host alone, while any other
// field hides the host. For example, CharIsShow without a visit flag keeps the player and hides
// only the host.
void VtGlobalUserMgr::SettingRoomCharHide(eVtSettingFieldOption posSetKind) {
    using enum eVtSettingFieldOption;
    if (!HasFlag(posSetKind, CharIsShow)) {
        if (VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get()) me->SetIsObjectActive(false);
        if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->DespawnAllImmediate();
        if (VtChannelMgr* channel = VtChannelMgr::Current()) channel->Players.SetShown(false);
    }
    if (HasFlag(posSetKind, FriendVisit) || HasFlag(posSetKind, SquareVisit)) return DespawnEveryNPCs();
    if (VtObjectHandler* host = VtObjectHandler::UniqueRoomFriendHandler.Get()) host->SetIsObjectActive(false);
}

// The player is placed before the host, because StepAside compares the host's tile with the
// player's final one. A missing player, channel, pet or host is skipped.
void VtGlobalUserMgr::SettingRoomCharPosition(eVtSettingFieldOption posSetKind, TileCoord prevCoord) {
    using enum eVtSettingFieldOption;
    VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    if (me && me->mCharObject) SettingRoomCharPosition(posSetKind, prevCoord, *me);
    if (VtChannelMgr* channel = VtChannelMgr::Current(); channel && HasFlag(posSetKind, CharIsShow)) {
        channel->Players.SetShown(true);
        if (HasFlag(posSetKind, UsePrevCoord)) channel->OnPlaced();
    }
    if (VtPetAICtrl* pet = VtPetManager::MyPetAICtrl.Get()) pet->MakeRoom();
    VtObjectHandler* host = VtObjectHandler::UniqueRoomFriendHandler.Get();
    if (!host) return;
    // Only FriendVisit brings the host out. On a SquareVisit the host is despawned, although
    // SettingRoomCharHide left it untouched.
    const bool isVisit = HasFlag(posSetKind, FriendVisit);
    // The object must exist before the click handler can be set and the host placed. The handler
    // is in turn cleared before the object is despawned, so that an object used again doesn't keep
    // it.
    if (isVisit) host->SpawnObject();
    if (host->mCharObject)
        host->mCharObject->OnClickPlayer = isVisit ? Callback<>(host, &VtObjectHandler::ObjectClick) : nullptr;
    if (!isVisit) host->DespawnObject(false);
    // The host follows the player's options except for CharIsShow, which depends on the visit
    // alone. So a host can be shown even while the player is hidden.
    SettingRoomCharPosition(With(posSetKind, CharIsShow, isVisit), prevCoord, *host);
    if (isVisit && me && me->mCharObject && host->mCharObject) StepAside(*host->mCharObject, *me->mCharObject);
}

// Places one character. CharIsFirstSet sends it to the door, and UsePrevCoord to prevCoord or a
// walkable tile near it. With neither flag it stays, unless an object now blocks its tile. A
// character that isn't shown is only deactivated and keeps its position.
void VtGlobalUserMgr::SettingRoomCharPosition(eVtSettingFieldOption posSetKind, TileCoord prevCoord,
                                              VtObjectHandler& character) {
    using enum eVtSettingFieldOption;
    if (!character.mCharObject) return;
    character.SetIsObjectActive(HasFlag(posSetKind, CharIsShow));
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!HasFlag(posSetKind, CharIsShow) || !tiles) return;

    bool isFirst = HasFlag(posSetKind, CharIsFirstSet);
    if (!isFirst && HasFlag(posSetKind, UsePrevCoord)) {
        std::optional<TileCoord> place = prevCoord;
        if (!tiles->IsWalkableTile(prevCoord)) place = tiles->GetNearWalkableTileCoord(prevCoord, MostTilesAway);
        if (place) character.mCharObject->SetPositionByTileCoord(*place, false);
        // With no walkable tile near prevCoord, the character is treated as newly arrived, so the
        // door code below places it.
        isFirst = !place;
    } else if (!isFirst) {
        StepOffObject(*character.mCharObject);
    }
    if (isFirst) {
        // A door may cover several tiles, and one of them is picked at random. In a field without
        // door tiles, SetRoomOut takes over the placing.
        const std::vector<TileCoord> door = tiles->GetDoorTileCoords();
        if (door.empty())
            character.SetRoomOut(VtFieldActionCtrl::eActionType::RoomOut_Host);
        else
            character.mCharObject->SetPositionByTileCoord(
                door[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(door.size())))], false);
    }
    // The last argument restarts the idle animation, which ended while the field was being set up.
    if (isFirst || HasFlag(posSetKind, CharSetStandAni) || HasFlag(posSetKind, UsePrevCoord))
        character.SettingStartAnimInfo(Ref_AnimationLists::stand01, {}, ePlayType::AutoSetting, true);
}
