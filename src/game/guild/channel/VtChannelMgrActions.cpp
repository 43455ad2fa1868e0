// What the player does in a shared field, as the others are told of it. Nothing is sent without a channel.
#include "core/tasks/VtTask.h"
#include "core/time/VtTimeSystem.h"
#include "game/characters/MovePathData.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/render/ePlayType.h"
#include "game/guild/channel/ChannelPlayerInfo.h"
#include "game/guild/channel/VtChannelMgr.h"
#include "game/guild/channel/VtRequestChannel.h"
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"
#include "generated/enums/Ref_UserEmotion.h"
#include "generated/enums/SendActionType.h"
#include "generated/enums/SendMessageType.h"
#include "ui/window/VtUIMode.h"

namespace {

// The clock also restarts with each move, so a report is due only after more than this time
// without one.
constexpr std::chrono::seconds SyncInterval{60};

// Several of a kind may wait, since each tells of something else.
void Send(Routine request) { VtTask::Request(std::move(request), true); }

// The zero tile stands in while the player has no avatar.
TileCoord MyTile() {
    const VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    return me && me->mCharObject ? me->mCharObject->MyCoord() : TileCoord::zero;
}

}  // namespace

void VtChannelMgr::_SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths) {
    // Comes before the channel test, so the clock restarts even when nothing can be sent.
    ResetSyncLocationTime();
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!IsChatServerConnecting || !field) return;
    Players.MakeRoomAt(coord);
    // Whoever walks on before a seat is given doesn't want it any more.
    if (FieldActionCtrlIndex != -1) _SendActionCheck(TileCoord::zero, FieldActionCtrlIndex, SendActionType::CheckOut);
    // Queued after the check-out above, which has also put FieldActionCtrlIndex back to -1, so the
    // next move doesn't give the same seat back twice. The field is needed to turn the paths into
    // JSON.
    Send(VtRequest::_SendActionReq_New(m_CurChannelID, coord, SendActionType::Move, "",
                                       MovePathData::Make(*field, coord, MovePaths, PetMovePaths).ToJson(), ""));
}

void VtChannelMgr::_SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type) {
    if (!IsChatServerConnecting) return;
    // Set as soon as the seat is asked for, not when it is given: a CheckIn for object 42 stores
    // 42 at once, and any other type stores -1. That is how a move made in between knows what to
    // give up.
    FieldActionCtrlIndex = type == SendActionType::CheckIn ? objectId : -1;
    if (ChannelPlayerInfo* me = Players.MyPlayerInfo()) me->seat = -1;  // until the channel gives it
    Send(VtRequest::_SendActionReq_New(m_CurChannelID, coord, type, std::to_string(objectId), "", ""));
}

// A move with empty paths: it tells the channel where the player stands without a walk, and like
// any move it gives up a seat and restarts the clock.
void VtChannelMgr::OnPlaced() { _SendActionMove(MyTile(), {}, {}); }

void VtChannelMgr::_SendActionEmotion(Ref_UserEmotion emotion, const Text& targetPlayerId) {
    if (!IsChatServerConnecting) return;
    // The emotion travels as its number in text. The tile is zero, as the place plays no part
    // here.
    Send(VtRequest::_SendActionReq_New(m_CurChannelID, TileCoord::zero, SendActionType::Emotion,
                                       std::to_string(int32_t(emotion)), "", targetPlayerId));
}

void VtChannelMgr::_SendMessageReq(SendMessageType type, const Text& message) {
    if (!IsChatServerConnecting) return;
    // Noted before the request is queued, so the line is already known however soon the channel
    // answers.
    Players.AddUnheard(message);
    Send(VtRequest::_SendMessageReq_New(m_CurChannelID, type, message));
}

void VtChannelMgr::_GetMessageReq(int64_t BeginID, int64_t EndID) {
    if (IsChatServerConnecting) Send(VtRequest::_GetMessageReq_New(m_CurChannelID, BeginID, EndID));
}

void VtChannelMgr::DressChange_ModifyPlayer2Req() {
    if (!IsChatServerConnecting) return;
    // Another body is another figure, which doesn't sit yet.
    if (ChannelPlayerInfo* me = Players.MyPlayerInfo()) me->Sit(ePlayType::AutoSetting);
    Send(VtRequest::_ModifyPlayer2Req(m_CurChannelID, MyTile(), GetMyLook()));
}

// Sends the same request as a change of dress, but leaves the player's seat as it is, since the
// body stays the same.
void VtChannelMgr::_PetChange_ModifyPlayer2Req() {
    if (IsChatServerConnecting) Send(VtRequest::_ModifyPlayer2Req(m_CurChannelID, MyTile(), GetMyLook()));
}

// Can be called from any field: where no channel manager is current, nothing happens.
void VtChannelMgr::ShowChangesToOthers() {
    if (VtChannelMgr* channel = Current()) channel->_PetChange_ModifyPlayer2Req();
}

// Tells the channel now and then where the player stands, for those who come later.
void VtChannelMgr::OnFrame() {
    // Only the manager of the present field reports. The interval must be exceeded: after a reset
    // at second 100, a frame at second 160 still returns, and the next one after it sends.
    if (!IsChatServerConnecting || Current() != this || VtTimeSystem::Now() - SyncLocationReqTime <= SyncInterval)
        return;
    ResetSyncLocationTime();
    Send(VtRequest::_SyncLocationReq_new(m_CurChannelID, MyTile()));
}

// Ignores which way the pause goes, so the clock restarts on return too, and time spent in the
// background doesn't cause a report at once.
void VtChannelMgr::OnPause(bool) {
    ResetSyncLocationTime();
    OnDrag();
}

void VtChannelMgr::ResetSyncLocationTime() { SyncLocationReqTime = VtTimeSystem::Now(); }

void VtChannelMgr::OnDrag() {
    VtUIWindow::CloseWindow(VtUIMode::WindowSquareMenuFocusChar().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowSquareMenuFocusCharObject().IfShown());
}
