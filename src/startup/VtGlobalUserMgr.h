// Holds the root of all that the game knows of the player, and makes the characters that are seen.
//
//     CDUser* me = VtGlobalUserMgr::Get()->MyData();     // null until the game's managers stand
#pragma once

#include "core/Singleton.h"
#include "startup/GameRooms.h"

class VtGlobalUserMgr final : public VtSingleton<VtGlobalUserMgr, VtManagerSingleton> {
    CLASS_TYPE(VtGlobalUserMgr)

public:
    // Makes the root. False, and nothing has changed, when there is one.
    bool Init() override;
    void Clear();
    const std::shared_ptr<ClientData>& GetClientData() const { return m_GameData; }
    CDUser* MyData() const { return m_GameData ? m_GameData->MyData() : nullptr; }
    CDFriendHome* FriendData() const { return m_GameData ? m_GameData->FriendData() : nullptr; }
    // Gives the root to the bindings of all windows.
    void SettingContext();

    // Loads the templates of all characters that players can have, one a frame, and keeps them loaded.
    Routine ResourcesCashingProcess();

private:
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

    std::shared_ptr<ClientData> m_GameData;
};
