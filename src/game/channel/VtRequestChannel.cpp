/*
 * Builds the channel requests, sends them if IsLive allows it, and turns the replies into changes
 * of the VtChannelMgr that they belong to. The player may have moved on while a request was under
 * way, so most handlers look the manager up again by channel id and get null if it is no longer in
 * that channel. Results without a special rule end in GetChannelFailCommonResponse, which can show
 * a message, make the avatar stand up, rejoin the channel or handle an expulsion. Requests that
 * return a VtRequestHandle let the caller examine the result after the wait.
 */
#include "game/channel/VtRequestChannel.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "data/text/VtString.h"
#include "game/channel/chat/VtUIWindowChannelChat.h"
#include "game/channel/VtChannelMgr.h"
#include "game/channel/VtGuildMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/server/ResultName.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/SendActionType.h"
#include "generated/enums/SendMessageType.h"
#include "generated/net/chat.h"

namespace {

using enum Ref_CmdResult;

// Looks the manager up by field type, not by channel id, because the status is asked without
// naming a channel. A reply without a notice leaves the chat window's old notice in place.
void OnRes_GetChatStatusRes(CDUser&, const GetChatStatusRes& res, FieldType fieldType) {
    VtChannelMgr* manager = VtChannelMgr::Of(fieldType);
    if (!manager) return;
    manager->IsChatServerLive = res.isJoinable;
    const bool hasNotice = fieldType == FieldType::Square && !res.notice.IsNone();
    if (VtUIWindowChannelChat* chat = hasNotice ? manager->ChatWindow() : nullptr) chat->notice = res.notice;
}

// Makes a request that sends this player's name, tile and look to the other players in the channel.
template <class REQ>
REQ Introduce(int64_t channelId, TileCoord tile, const Text& look) {
    // Works for any request type with these fields: both join requests and ModifyPlayer2Req.
    // Without a user, the name and the look stay unset, but the channel and the tile are still
    // sent.
    REQ req;
    req.channelId = channelId;
    req.locationX = tile.x;
    req.locationY = tile.y;
    if (const CDUser* me = CDUser::Mine()) {
        req.nickname = me->Profile->NickName();
        req.properties = {{me->Profile->UserID(), Value(look)}};
    }
    return req;
}

// Sends either kind of join request. Both reply types have the same fields, so they are copied
// into one ChannelJoin2Res, and the code after this needs to know only that type. The returned
// handle is empty if there is no manager or the game isn't live.
template <class REQ>
VtRequestHandle Join(int64_t channelId, const VtRequest::JoinTry& join) {
    VtChannelMgr* manager = VtChannelMgr::Of(join.fieldType);
    if (!manager || !IsLive()) return {};
    // The lambda holds its own copy of `join`, so the caller's JoinTry may be gone when the reply
    // comes. The copy shares the `joined` box, which is how the caller gets the reply.
    const auto onReply = [=](Ref_CmdResult cmdResult, typename REQ::Reply& res) {
        VtChannelMgr* manager = VtChannelMgr::Of(join.fieldType);
        // The caller handles these results, so no message is shown here.
        if (cmdResult == NOT_JOINED_PLAYER || (!join.isLast && join.CanJoinAgain(cmdResult)) ||
            (join.isReturn && VtRequest::IsOutcomeUnknown(cmdResult)))
            return eCommonResponse::PassThrough;
        // A full channel shows its message here on an ordinary join. On a return, the message
        // appears only for the last attempt, because the earlier ones have already passed through
        // above.
        if (cmdResult != SUCCESS || !manager) return VtRequest::GetChannelFailCommonResponse(cmdResult, channelId);
        ChannelJoin2Res& reply = join.joined->Make();
        reply.channelId = res.channelId;
        reply.messageId = res.messageId;
        reply.playerInfos = std::move(res.playerInfos);
        reply.maxChannelMemberSize = res.maxChannelMemberSize;
        reply.channelObject = std::move(res.channelObject);
        reply.myLocation = std::move(res.myLocation);
        // OnJoined gets the reply that is now in the box, so the box must be filled before this
        // call.
        manager->OnJoined(reply);
        return eCommonResponse::PassThrough;
    };
    return VtNetwork::RequestNimbo(Introduce<REQ>(channelId, join.tile, manager->GetMyLook()), {onReply});
}

// If no answer comes, the game can't know whether the player is still in the channel. So it joins the channel again.
eCommonResponse OnRes_ChannelLeaveRes_New(Ref_CmdResult cmdResult, ChannelLeave2Res&, int64_t channelId) {
    // Null if the player is already in another channel or in none. A late reply then changes no
    // manager.
    VtChannelMgr* manager = VtChannelMgr::InChannel(channelId);
    if (manager && VtRequest::IsOutcomeUnknown(cmdResult)) manager->_ChannelReJoin();
    // NOT_JOINED_PLAYER means that the player is out of the channel already, which is what a leave
    // wants. It must not reach the common handler, which would rejoin the channel.
    if (cmdResult != SUCCESS && cmdResult != NOT_JOINED_PLAYER)
        return VtRequest::GetChannelFailCommonResponse(cmdResult, channelId);
    if (manager) manager->OnChannelLeft();
    return eCommonResponse::PassThrough;
}

eCommonResponse OnRes_ModifyPlayerRes_New(Ref_CmdResult cmdResult, ModifyPlayer2Res&, int64_t channelId) {
    return VtRequest::GetChannelFailCommonResponse(cmdResult, channelId);
}

// If another player has already taken the seat, the player's own avatar stands up. Nothing happens if this avatar has
// left the seat in the meantime.
eCommonResponse OnRes_SendActionRes_New(Ref_CmdResult cmdResult, int64_t channelId, const Text& objectId) {
    const VtChannelMgr* manager = VtChannelMgr::InChannel(channelId);
    // Example: the player asks for seat 12 and then for seat 15. If seat 12 turns out to be taken,
    // "12" differs from "15", so the avatar keeps its claim to seat 15. After a walk the index is
    // -1, which doesn't match either.
    const bool isWanted = manager && objectId == std::to_string(manager->FieldActionCtrlIndex);
    if (cmdResult == ALREADY_CHECK_IN_OBJECT && !isWanted) return eCommonResponse::PassThrough;
    return VtRequest::GetChannelFailCommonResponse(cmdResult, channelId);
}

// If the channel has echoed a line, it was sent successfully, even if no answer came.
eCommonResponse OnRes_SendMessageRes_New(Ref_CmdResult cmdResult, int64_t channelId, const Text& message) {
    const VtChannelMgr* manager = VtChannelMgr::InChannel(channelId);
    const bool isHeard = manager && !manager->Players.IsUnheard(message);
    if (isHeard && VtRequest::IsOutcomeUnknown(cmdResult)) return eCommonResponse::PassThrough;
    return VtRequest::GetChannelFailCommonResponse(cmdResult, channelId);
}

eCommonResponse OnRes_GetMessageRes_New(Ref_CmdResult cmdResult, GetMessages2Res& res, int64_t channelId) {
    VtChannelMgr* manager = VtChannelMgr::InChannel(channelId);
    // The messages are added only if the player is still in the channel that they come from.
    // Otherwise they would appear in the chat of another channel.
    if (cmdResult == SUCCESS && manager && !res.messges.IsNone()) manager->Players.AddMessage(res.messges);
    return VtRequest::GetChannelFailCommonResponse(cmdResult, channelId);
}

eCommonResponse OnRes_SyncLocationRes_new(Ref_CmdResult cmdResult, SyncLocation2Res&, int64_t channelId) {
    // A failed report of the tile doesn't matter once the player has left the channel, so it is
    // neither logged nor handled.
    if (cmdResult == SUCCESS || !VtChannelMgr::InChannel(channelId)) return eCommonResponse::PassThrough;
    VtUtil::Crash_Exception("OnRes_SyncLocationRes_new error", NameOf(cmdResult), 2);
    return VtRequest::GetChannelFailCommonResponse(cmdResult, channelId);
}

void StandUp() {
    if (VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get())
        me->SettingStartAnimInfo(Ref_AnimationLists::stand01);
}

}  // namespace

Routine VtRequest::_GetChatStatusReq(FieldType fieldType) {
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetChatStatusReq(), OnSuccess(OnRes_GetChatStatusRes, fieldType));
}

VtRequestHandle VtRequest::_ChannelJoinReq_New(int64_t channelId, const JoinTry& join) {
    return Join<ChannelJoin2Req>(channelId, join);
}

VtRequestHandle VtRequest::_ChannelReJoinReq_New(int64_t channelId, const JoinTry& join) {
    return Join<ChannelRejoin2Req>(channelId, join);
}

// NOT_JOINED_PLAYER and an unknown outcome allow a new attempt on any join. A full channel allows
// one only on a return.
bool VtRequest::JoinTry::CanJoinAgain(Ref_CmdResult cmdResult) const {
    return cmdResult == NOT_JOINED_PLAYER || IsOutcomeUnknown(cmdResult) || (isReturn && cmdResult == CHANNEL_IS_FULL);
}

Routine VtRequest::_ChannelLeaveReq_New(int64_t channelId) {
    // The wait object lives in the routine's frame, so it stays until the request has ended, not
    // just until it has been sent.
    const PacketWait wait(eVtLock::_ChannelLeaveReq);
    ChannelLeave2Req req;
    req.channelId = channelId;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, {OnRes_ChannelLeaveRes_New, channelId});
}

Routine VtRequest::_SendActionReq_New(int64_t channelId, TileCoord coord, SendActionType type, Text objectId,
                                      Text movepath, Text targetPlayerId) {
    SendAction2Req req;
    req.channelId = channelId;
    // The server gets the name of the enum value as text, not its number, so renaming a value
    // changes what is sent.
    req.type = TypeOf<SendActionType>().NameOf(int(type));
    Location2& location = req.location.Make();
    location.locationX = coord.x;
    location.locationY = coord.y;
    location.path = movepath;
    // For a walk, `objectId` stays out of the request. For an emotion, the same parameter carries
    // the emotion's number and goes into emotionId instead.
    if (type == SendActionType::CheckIn || type == SendActionType::CheckOut) req.objectId = objectId;
    if (type == SendActionType::Emotion) {
        req.emotionId = objectId;
        req.targetPlayerId = targetPlayerId;
    }
    const auto onReply = [=](Ref_CmdResult cmdResult, SendAction2Res&) {
        return OnRes_SendActionRes_New(cmdResult, channelId, objectId);
    };
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, {onReply});
}

// Returns the handle because VtChannelMgr::_Say needs the result to decide whether to send the
// line again or put it back into the input box. The reply handler keeps a copy of the message to
// check whether the channel has echoed it.
VtRequestHandle VtRequest::_SendMessageReq_New(int64_t channelId, SendMessageType type, const Text& message) {
    SendMessage2Req req;
    req.channelId = channelId;
    req.type = TypeOf<SendMessageType>().NameOf(int(type));
    req.message = message;
    const auto onReply = [=](Ref_CmdResult cmdResult, SendMessage2Res&) {
        return OnRes_SendMessageRes_New(cmdResult, channelId, message);
    };
    return IsLive() ? VtNetwork::RequestNimbo(req, {onReply}) : VtRequestHandle();
}

Routine VtRequest::_GetMessageReq_New(int64_t channelId, int64_t nBeginID, int64_t EndID) {
    GetMessages2Req req;
    req.channelId = channelId;
    req.beginMessageId = nBeginID;
    req.endMessageId = EndID;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, {OnRes_GetMessageRes_New, channelId});
}

Routine VtRequest::_ModifyPlayer2Req(int64_t channelId, TileCoord coord, Text value) {
    // Uses the same fields as a join, so a change of clothes or pet also repeats the player's name
    // and tile.
    const auto req = Introduce<ModifyPlayer2Req>(channelId, coord, value);
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, {OnRes_ModifyPlayerRes_New, channelId});
}

Routine VtRequest::_SyncLocationReq_new(int64_t channelId, TileCoord coord) {
    SyncLocation2Req req;
    req.channelId = channelId;
    req.locationX = coord.x;
    req.locationY = coord.y;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, {OnRes_SyncLocationRes_new, channelId});
}

Routine VtRequest::_GetChannelInfoReq_New(int64_t channelId, Callback<const GetChannelInfo2Res&> show) {
    const PacketWait wait(eVtLock::_GetChannelInfoReq);
    GetChannelInfo2Req req;
    req.channelId = channelId;
    const auto onReply = [=](Ref_CmdResult cmdResult, GetChannelInfo2Res& res) {
        // The window gets the list only while the player is still in this channel. The result goes
        // to the common handler in either case.
        if (cmdResult == SUCCESS && VtChannelMgr::InChannel(channelId)) show(res);
        return GetChannelFailCommonResponse(cmdResult, channelId);
    };
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, {onReply});
}

eCommonResponse VtRequest::GetChannelFailCommonResponse(Ref_CmdResult cmdResult, int64_t channelId) {
    // Null if the player has left the channel. The cases below then don't touch the state of the
    // channel that the player is in now.
    VtChannelMgr* manager = VtChannelMgr::InChannel(channelId);
    switch (cmdResult) {
        case SUCCESS:
        // The seat is free already, which is what a check-out wants, so this counts as a success.
        case ALREADY_CHECK_OUT_OBJECT:
            return eCommonResponse::PassThrough;
        case CHANNEL_IS_FULL:
            VtString::MsgBox(Ref_MessageBox::Suqare01_Not_Enter_UserFull);
            return eCommonResponse::PassThrough;
        case ALREADY_CHECK_IN_OBJECT:
            // Without this reset, the next walk would send a check-out for a seat that the player
            // never got.
            if (manager) manager->FieldActionCtrlIndex = -1;
            StandUp();
            return eCommonResponse::PassThrough;
        case NOT_JOINED_PLAYER:
            // A late answer about a channel that the player has left must not bring the player
            // back to it.
            if (!manager) return eCommonResponse::PassThrough;
            VtUtil::Crash_Exception("Ref_CmdResult.NOT_JOINED_PLAYER", "VtRequest.GetChannelFailCommonResponse", 2);
            manager->_ChannelReJoin();
            return eCommonResponse::PassThrough;
        case GUILD_MEMBER_NOT_JOINED:
            // If the profile still says that the player is in a guild, the player was expelled while offline.
            if (const CDUser* me = CDUser::Mine(); me && me->Profile->isJoinedGuild()) VtGuildMgr::OnExpelled();
            return eCommonResponse::PassThrough;
        default:
            return eCommonResponse::NextExecute;
    }
}
