// The requests of the chat channels in the square and the guild hall. Each request has the id of its channel, because
// the player may have left this channel before the answer comes.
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
// One attempt to enter a channel. If it succeeds, `joined` gets the server's reply. After a failure, the player sees an
// error only if the caller can't try again.
struct JoinTry {
    TileCoord tile;
    FieldType fieldType;
    std::shared_ptr<Box<ChannelJoin2Res>> joined;
    bool isReturn = false;  // the player returns after a lost connection; if the channel is full, another one is tried
    bool isLast = false;

    bool CanJoinAgain(Ref_CmdResult cmdResult) const;
};
// If channelId is 0, the server chooses the channel.
VtRequestHandle _ChannelJoinReq_New(int64_t channelId, const JoinTry& join);
VtRequestHandle _ChannelReJoinReq_New(int64_t channelId, const JoinTry& join);
// Leaves a channel. If the server refuses or doesn't answer, the player stays in the channel.
Routine _ChannelLeaveReq_New(int64_t channelId);

// `objectId` is the number of a seat or an emotion. `movepath` is the JSON text of a walk.
Routine _SendActionReq_New(int64_t channelId, TileCoord coord, SendActionType type, Text objectId, Text movepath,
                           Text targetPlayerId);
VtRequestHandle _SendMessageReq_New(int64_t channelId, SendMessageType type, const Text& message);
// Loads the chat messages from `nBeginID` to `EndID`, both included. VtChannelMgr::Players adds them to the chat.
Routine _GetMessageReq_New(int64_t channelId, int64_t nBeginID, int64_t EndID);
// `value` is the JSON text that VtChannelMgr::GetMyLook returns.
Routine _ModifyPlayer2Req(int64_t channelId, TileCoord coord, Text value);
Routine _SyncLocationReq_new(int64_t channelId, TileCoord coord);

// Asks who is in the channel. `show` is a window's handler, such as VtUIWindowChannelInfo::SetChannelInfo_New.
Routine _GetChannelInfoReq_New(int64_t channelId, Callback<const GetChannelInfo2Res&> show);

// Handles the errors of channel requests. If the server has dropped the player, the game rejoins the channel.
eCommonResponse GetChannelFailCommonResponse(Ref_CmdResult cmdResult, int64_t channelId);

}  // namespace VtRequest
