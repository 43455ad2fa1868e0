// The root of everything the client knows about the player. VtGlobalUserMgr owns it and makes it the binding context
// of all windows, so layouts bind to paths such as "MyData.Profile.NickName" and "MyHudDisplay.Gold.DisplayValue".
#pragma once

#include "engine/bind/Context.h"

class CDFriendHome;
class CDHudDisplay;
class CDUser;

class ClientData final : public Context {
    CLASS_TYPE(ClientData)

public:
    ClientData() { Init(); }

    // Replaces MyData, MyHudDisplay and FriendData with new, empty objects.
    void Init();
    // Calls Init, and resets everything else that belongs to the player (see VtGameReset).
    void Clear();
    // Makes the HUD show the current values at once.
    void UpdateForce();

    // These three are never null.
    std::shared_ptr<CDUser> MyData;
    std::shared_ptr<CDHudDisplay> MyHudDisplay;
    std::shared_ptr<CDFriendHome> FriendData;  // the visited home; between visits, the last one
};
