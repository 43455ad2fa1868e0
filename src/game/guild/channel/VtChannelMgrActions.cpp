// What the player does in a shared field, as the others are told of it.
#include "game/guild/channel/VtChannelMgr.h"
#include "game/NotBuilt.h"
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"
#include "ui/window/VtUIMode.h"

void VtChannelMgr::_SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::_SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::_SendActionEmotion(Ref_UserEmotion emotion, const Text& targetPlayerId) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::DressChange_ModifyPlayer2Req() {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::_PetChange_ModifyPlayer2Req(int32_t petId, int32_t evolutionStep, bool isEquip) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::_GetMessageReq(int64_t BeginID, int64_t EndID) {
    if (IsChatServerConnecting) NotBuilt();
}

void VtChannelMgr::OnDrag() {
    VtUIWindow::CloseWindow(VtUIMode::WindowSquareMenuFocusChar().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowSquareMenuFocusCharObject().IfShown());
}
