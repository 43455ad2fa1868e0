// Owns the player's root data context and spawns the visible characters.
//
//     CDUser* me = VtGlobalUserMgr::Get()->MyData();     // null until the game's managers exist
#pragma once

#include "core/state/Singleton.h"
#include "game/field/grid/TileCoord.h"
#include "game/player/ClientData.h"

class ICharLook;
class ObjectPool;
class VtObjectChar;
class VtObjectHandler;
enum class eVtSettingFieldOption : int32_t;

class VtGlobalUserMgr final : public VtSingleton<VtGlobalUserMgr, VtManagerSingleton> {
    CLASS_TYPE(VtGlobalUserMgr)

public:
    // Creates the root context. If the context already exists, changes nothing and returns false.
    bool Init() override;
    void Clear();
    const std::shared_ptr<ClientData>& GetClientData() const { return m_GameData; }
    CDUser* MyData() const { return m_GameData ? m_GameData->MyData.get() : nullptr; }
    CDFriendHome* FriendData() const { return m_GameData ? m_GameData->FriendData.get() : nullptr; }
    // Makes the root context available to the bindings of all windows.
    void SettingContext();

    // Spawns a character, from the pool if `usePool` is true. Returns null if the character has no template.
    VtObjectChar* SpawnCharacter(const ICharLook& charLook, bool usePool);
    void DespawnCharacter(VtObjectChar* objectChar);
    // Hides the characters that don't belong in the field that is being set up.
    void SettingRoomCharHide(eVtSettingFieldOption posSetKind);
    // Places the player and, in a visited home, also the host. posSetKind says where: at the door, on prevCoord, or
    // where they already stand.
    void SettingRoomCharPosition(eVtSettingFieldOption posSetKind, TileCoord prevCoord);
    void DespawnEveryNPCs();

    // Loads the templates of all characters that players can have, and keeps them loaded. Loads one template per frame.
    Routine ResourcesCashingProcess();

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroyed() override;

    static std::string GetTemplateName(const ICharLook& charLook);
    static void SettingRoomCharPosition(eVtSettingFieldOption posSetKind, TileCoord prevCoord,
                                        VtObjectHandler& character);

    std::shared_ptr<ClientData> m_GameData;
    Ref<ObjectPool> mObjectPool;
};
