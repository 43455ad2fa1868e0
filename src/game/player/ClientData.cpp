/*
 * Builds the objects that hold the player's data. Clear runs the player's resets first, then
 * builds new objects and refreshes the HUD.
 */
#include "game/player/ClientData.h"

#include "core/state/VtGameReset.h"
#include "game/hud/CDHudDisplay.h"
#include "game/player/CDUser.h"
#include "game/social/visit/CDFriendHome.h"

DESCRIBE(ClientData, Context, FIELD(MyData), FIELD(MyHudDisplay), FIELD(FriendData))

void ClientData::Init() {
    MyData = std::make_shared<CDUser>();
    // The HUD display is made from parts of the new CDUser, so MyData must be assigned first.
    MyHudDisplay = std::make_shared<CDHudDisplay>(*MyData->Profile, *MyData->LevelInfo, *MyData->Inventory);
    FriendData = std::make_shared<CDFriendHome>();
}

void ClientData::Clear() {
    VtGameReset::Clear(VtGameReset::Player);
    Init();
    UpdateForce();
}

void ClientData::UpdateForce() { MyHudDisplay->UpdateForce(); }
