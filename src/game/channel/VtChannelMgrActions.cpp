// Tells the other players in the square or the guild hall what this player does. Nothing is sent without a channel.
#include "core/tasks/VtTask.h"
#include "core/time/VtTimeSystem.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/chat/VtUIWindowChannelChat.h"
#include "game/channel/VtChannelMgr.h"
#include "game/channel/VtRequestChannel.h"
#include "game/characters/MovePathData.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/skeletons/ePlayType.h"
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_UserEmotion.h"
#include "generated/enums/SendActionType.h"
#include "generated/enums/SendMessageType.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr std::chrono::seconds SyncInterval{60};

TileCoord MyTile() {
    const VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    return me && me->mCharObject ? GoalOf(*me) : TileCoord::zero;
}

}  // namespace

// With ALLOW_SAME_NAME, VtTask keeps the request even if the same function is already queued.
void VtChannelMgr::Send(Routine request) {
    waitingWalk.reset();
    VtTask::Request(std::move(request), VtTask::ALLOW_SAME_NAME);
}

struct VtChannelMgr::Walk {
    int64_t channelId;
    TileCoord target;
    Text path;
};

Routine VtChannelMgr::_SendWalk(std::shared_ptr<Walk> walk) {
    const Walk sent = std::move(*std::exchange(walk, nullptr));
    co_await VtRequest::_SendActionReq_New(sent.channelId, sent.target, SendActionType::Move, "", sent.path, "");
}

void VtChannelMgr::_SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths) {
    ResetSyncLocationTime();
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!IsChatServerConnecting || !field) return;
    Players.MakeRoomAt(coord);
    // A player who walks away gives up the seat, even if the server hasn't granted the seat yet.
    if (FieldActionCtrlIndex != -1) _SendActionCheck(TileCoord::zero, FieldActionCtrlIndex, SendActionType::CheckOut);
    if (!IsHeard()) return;
    Walk walk{m_CurChannelID, coord, MovePathData::Make(*field, coord, MovePaths, PetMovePaths).ToJson()};
    // If the previous walk hasn't been sent yet, replace it. The other players only need to see the latest walk.
    if (const std::shared_ptr<Walk> waiting = waitingWalk.lock()) {
        *waiting = std::move(walk);
        return;
    }
    const auto last = std::make_shared<Walk>(std::move(walk));
    Send(_SendWalk(last));
    waitingWalk = last;
}

void VtChannelMgr::_SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type) {
    if (!IsChatServerConnecting) return;
    FieldActionCtrlIndex = type == SendActionType::CheckIn ? objectId : -1;
    if (ChannelPlayerInfo* me = Players.MyPlayerInfo()) me->seat = -1;  // until the channel grants the seat
    if (IsHeard()) Send(VtRequest::_SendActionReq_New(m_CurChannelID, coord, type, std::to_string(objectId), "", ""));
}

void VtChannelMgr::OnPlaced() { _SendActionMove(MyTile(), {}, {}); }

void VtChannelMgr::_SendActionEmotion(Ref_UserEmotion emotion, const Text& targetPlayerId) {
    if (!IsHeard()) return;
    Send(VtRequest::_SendActionReq_New(m_CurChannelID, TileCoord::zero, SendActionType::Emotion,
                                       std::to_string(int32_t(emotion)), "", targetPlayerId));
}

void VtChannelMgr::_SendMessageReq(SendMessageType type, const Text& message) {
    if (!IsChatServerConnecting) return;
    Players.AddUnheard(message);
    Send(_Say(this, type, message, false));
}

// Sends a line of the chat. If the channel has dropped the player, the game rejoins it and sends the line again. A
// refused line goes back into the input box.
Routine VtChannelMgr::_Say(Ref<VtChannelMgr> self, SendMessageType type, Text message, bool isRepeated) {
    if (!self) co_return;
    const VtRequestHandle request = VtRequest::_SendMessageReq_New(self->m_CurChannelID, type, message);
    co_await request;
    if (!self) co_return;
    if (!isRepeated && request.GetResult() == Ref_CmdResult::NOT_JOINED_PLAYER)
        co_return void(VtTask::Request(_Say(self, type, message, true), VtTask::ALLOW_SAME_NAME));
    const bool isHeard = !self->Players.TakeUnheard(message);
    VtUIWindowChannelChat* chat = self->ChatWindow();
    if (!request.IsSuccess() && !isHeard && chat) chat->TakeBack(message);
}

void VtChannelMgr::_GetMessageReq(int64_t BeginID, int64_t EndID) {
    if (IsChatServerConnecting) Send(VtRequest::_GetMessageReq_New(m_CurChannelID, BeginID, EndID));
}

void VtChannelMgr::DressChange_ModifyPlayer2Req() {
    if (!IsChatServerConnecting) return;
    // If the body type has changed, the player has a new character. Sit puts this character on the seat.
    if (ChannelPlayerInfo* me = Players.MyPlayerInfo()) me->Sit(ePlayType::AutoSetting);
    _PetChange_ModifyPlayer2Req();
}

void VtChannelMgr::_PetChange_ModifyPlayer2Req() {
    if (IsHeard()) Send(VtRequest::_ModifyPlayer2Req(m_CurChannelID, MyTile(), GetMyLook()));
}

void VtChannelMgr::ShowChangesToOthers() {
    if (VtChannelMgr* channel = Current()) channel->_PetChange_ModifyPlayer2Req();
}

// Reports the player's tile now and then, so that players who enter the channel later see the avatar there.
void VtChannelMgr::OnFrame() {
    if (!IsHeard() || Current() != this || VtTimeSystem::UtcNow() - SyncLocationReqTime <= SyncInterval) return;
    ResetSyncLocationTime();
    Send(VtRequest::_SyncLocationReq_new(m_CurChannelID, MyTile()));
}

void VtChannelMgr::OnPause(bool) {
    ResetSyncLocationTime();
    OnDrag();
}

void VtChannelMgr::ResetSyncLocationTime() { SyncLocationReqTime = VtTimeSystem::UtcNow(); }

void VtChannelMgr::OnDrag() {
    VtUIWindow::CloseWindow(VtUIMode::WindowSquareMenuFocusChar().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowSquareMenuFocusCharObject().IfShown());
}
