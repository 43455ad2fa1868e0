// The requests of the chat channels in the square and the guild hall. Each carries the id of its channel: by the time
// the answer comes, the player may be in another one, or at home.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"
#include "game/field/grid/TileCoord.h"

class VtRequestHandle;
enum class eCommonResponse : int32_t;
enum class FieldType : int32_t;
enum class Ref_CmdResult : int32_t;
enum class SendActionType : int32_t;
enum class SendMessageType : int32_t;
struct ChannelJoin2Res;
struct GetChannelInfo2Res;

namespace VtRequest {

// Asks whether the chat service accepts players. The VtChannelMgr of this field type keeps the answer.
Routine _GetChatStatusReq(FieldType fieldType);
// One attempt to enter a channel, or to return to the present one. On success the request fills `joined`. If the
// caller can try again, the request shows no error.
struct JoinTry {
    TileCoord tile;
    FieldType fieldType;
    std::shared_ptr<Box<ChannelJoin2Res>> joined;
    bool isReturn = false;  // after a lost connection; if the channel is full, any other will do
    bool isLast = false;

    bool CanJoinAgain(Ref_CmdResult cmdResult) const;
};
// Channel 0 lets the server choose.
VtRequestHandle _ChannelJoinReq_New(int64_t channelId, const JoinTry& join);
VtRequestHandle _ChannelReJoinReq_New(int64_t channelId, const JoinTry& join);
// Leaves a channel. Afterwards the player is no longer in it, unless the server has refused or hasn't answered.
Routine _ChannelLeaveReq_New(int64_t channelId);

// Queue these two with VtTask::ALLOW_SAME_NAME, since several may wait at once. `objectId` is the number of a seat or
// an emotion; `movepath` is the JSON text of a walk.
Routine _SendActionReq_New(int64_t channelId, TileCoord coord, SendActionType type, Text objectId, Text movepath,
                           Text targetPlayerId);
VtRequestHandle _SendMessageReq_New(int64_t channelId, SendMessageType type, const Text& message);
// Loads the lines from one id to another, both included. VtChannelMgr::Players adds them to the chat.
Routine _GetMessageReq_New(int64_t channelId, int64_t nBeginID, int64_t EndID);
// `value` is the JSON text of what the player wants others to see, see VtChannelMgr::GetMyLook.
Routine _ModifyPlayer2Req(int64_t channelId, TileCoord coord, Text value);
Routine _SyncLocationReq_new(int64_t channelId, TileCoord coord);

// Asks who is in the channel. `show` is a window's handler, such as VtUIWindowChannelInfo::SetChannelInfo_New.
Routine _GetChannelInfoReq_New(int64_t channelId, Callback<const GetChannelInfo2Res&> show);

// Handles the errors of channel requests. If the server has dropped the player, the game rejoins the channel.
eCommonResponse GetChannelFailCommonResponse(Ref_CmdResult cmdResult, int64_t channelId);

}  // namespace VtRequest
