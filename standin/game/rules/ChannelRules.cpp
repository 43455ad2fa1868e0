// The channels of the square and the guild halls. A client that enters a channel also describes its player. The server
// takes only the title from this description, and looks up the rest itself.
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_UserEmotion.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/people/Channels.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

using Channel = Channels::Channel;
using enum Ref_CmdResult;

constexpr size_t longestLine = 200, longestTitle = 40;
// Limits the size of the JSON text that describes a walk.
constexpr size_t largestWalk = 32 * 1024;
// Limits one reply of GetMessages.
constexpr int64_t mostLinesAtOnce = 100;

// The field on which the channel's members meet.
const DBC_FieldList& FieldOf(int64_t channelId) {
    // Ids up to lastSquare belong to the square, and higher ones to guild halls. All channels of
    // one kind share the same field, the first matching row.
    const auto type = channelId > Channels::lastSquare ? Type_FieldType::Association : Type_FieldType::Square;
    for (const Row<DBC_FieldList> row : DBC_FieldList::GetAll())
        if (row->FieldType == type && row->isFirstSquare) return *row;
    throw Refusal{INVALID_FIELD};
}

// A channel that the player may enter. The channel of a guild hall is open only to the guild's members. The id 0 stands
// for the square's first channel with a free place.
Channel& RequireChannel(RequestContext& context, int64_t id) {
    Require(id >= 0);
    Channels& channels = context.server.channels;
    RefuseUnless(channels.isJoinable, CHAT_BAD_REQUEST);
    // The id must be that of the hall of the player's own guild, which is kept in the guild
    // master's records.
    if (id > Channels::lastSquare)
        RefuseUnless(RequireGuildMaster(context).Own<GuildHall>().channelId == id, GUILD_MEMBER_NOT_BELONG);
    const DBC_FieldList& field = FieldOf(id);
    RefuseUnless(field.ReqUserLv == 0 || field.ReqUserLv < InfoOf(context).gameData->level, OPEN_CONDITION_FAIL);
    // An id of 0 starts the search at channel 1. Gather runs before each look at the channel, so
    // the tests below see its state after the crowd has gathered.
    Channel* channel = &channels.Get(std::max<int64_t>(id, 1));
    context.server.crowd.Gather(context, *channel);
    // Only the id 0 moves on: if channels 1 and 2 are full and 3 has a place, the result is 3. A
    // channel asked for by its id is returned even if it is full or closed, because a member may
    // enter it again. Enter makes that test for newcomers.
    while (id == 0 && (channel->isClosed || channel->IsFull())) {
        channel = &channels.Get(channel->id + 1);
        context.server.crowd.Gather(context, *channel);
    }
    return *channel;
}

// Returns a channel. Refuses the request if the player isn't in the channel.
Channel& RequireMembership(RequestContext& context, int64_t id) {
    Channels& channels = context.server.channels;
    // Membership is tested before the channel is fetched. Callers may therefore use
    // members[playerId] without adding an entry by accident.
    RefuseUnless(channels.FindMember(id, context.player.playerId) != nullptr, NOT_JOINED_PLAYER);
    return channels.Get(id);
}

// Parses JSON that came from the client. A parse error leaves `record` empty, so it ends in the
// same refusal as other bad input instead of a JsonException.
template <class Record>
Record RequireRecord(const std::string& json) {
    std::optional<Record> record;
    try {
        record = JsonMapper::ToObject<Record>(json);
    } catch (const JsonException&) {
    }
    Require(record.has_value());
    return *record;
}

// Both ends of the field count as inside, so x may be 0 or EndX. A path is optional. If there is
// one, it only has to be valid JSON of limited size, and is passed on as the text that was sent.
Location2 RequirePlace(int64_t channelId, int32_t x, int32_t y, const Text& path = "") {
    const DBC_FieldList& field = FieldOf(channelId);
    Require(x >= 0 && x <= field.EndX && y >= 0 && y <= field.EndY && path.size() <= largestWalk);
    if (!path.empty()) RequireRecord<Value>(path);
    return {x, y, path.empty() ? Text("") : path};
}

// Builds the look that others see from the player's own records. `sent` must hold a JSON text
// under the player's own id, and only its title is used. An empty title is accepted without a text
// check.
Dict<Text, Value> DescribeMember(RequestContext& context, int64_t channelId, const Dict<Text, Value>& sent) {
    const Text& me = context.player.playerId;
    const Value* told = sent.Find(me);
    Require(told && told->IsText());
    const UserInfo& info = InfoOf(context);
    const UserProfile& profile = *info.profile;
    Guild_PlayerData look;
    look.title = RequireRecord<Square_PlayerData>(told->ToText()).title;
    if (!look.title.empty()) RequireText(look.title, longestTitle);
    look.avatar = DescribeLook(info);
    look.level = info.gameData->level;
    look.ProfileUrl = profile.profileUrl;
    // The order matters: RequireGuildMaster is called only for guild halls, so a player in the
    // square needs no guild.
    look.GuildMaster = channelId > Channels::lastSquare && RequireGuildMaster(context).playerId == me;
    // A perfume whose display has expired is left out, even though its buff is still listed.
    for (const auto& [itemId, perfume] : info.itemConsumingBuffs)
        if (!perfume.isDisplayExpired) look.PerfumeItems.push_back(itemId);
    look.petInfo =
        UserSimplePetInfo{profile.equippedPetId != 0, profile.equippedPetId, profile.equippedPetEvolutionStep};
    return Channels::Publish(me, look);
}

// Describes the whole channel for a client. myLocation is filled only if the player is among the
// members.
template <class Reply>
Reply Describe(const RequestContext& context, const Channel& channel) {
    Reply res;
    res.channelId = channel.id;
    res.messageId = channel.lastLine;
    res.maxChannelMemberSize = channel.capacity;
    res.playerInfos = List<PlayerInfo2>::Empty();
    for (const auto& [playerId, member] : channel.members) res.playerInfos.push_back(member);
    res.channelObject = channel.seats;
    if (const PlayerInfo2* me = channel.members.Find(context.player.playerId)) res.myLocation = me->location;
    return res;
}

// Lets the player join a channel. If the player is already a member, only the place and the look change.
template <class Reply, class Request>
Reply Enter(RequestContext& context, const Request& req) {
    // From here on channel.id is used and not req.channelId, which may be the 0 that stands for a
    // free channel.
    Channel& channel = RequireChannel(context, req.channelId);
    PlayerInfo2 member;
    member.playerId = context.player.playerId;
    member.nickname = InfoOf(context).profile->nickname;
    member.location = RequirePlace(channel.id, req.locationX, req.locationY);
    member.properties = DescribeMember(context, channel.id, req.properties);
    // A member who enters again keeps the join time and skips the test for space. Otherwise a
    // member of a full channel would be turned away for lack of the very place they hold.
    if (const PlayerInfo2* before = channel.members.Find(member.playerId))
        member.joinTime = before->joinTime;
    else
        RefuseUnless(!channel.isClosed && !channel.IsFull(), CHANNEL_IS_FULL);
    // The member is stored only now, so a refusal above leaves an earlier entry of the player as
    // it was.
    context.server.channels.Join(channel, member);
    return Describe<Reply>(context, channel);
}

GetChatStatusRes GetChatStatus(RequestContext& context, const GetChatStatusReq&) {
    GetChatStatusRes res;
    res.isJoinable = context.server.channels.isJoinable;
    res.notice = context.server.channels.notice;
    return res;
}

// Joining and rejoining do the same work. Only the types of the request and the reply differ.
ChannelJoin2Res Join(RequestContext& context, const ChannelJoin2Req& req) {
    return Enter<ChannelJoin2Res>(context, req);
}
ChannelRejoin2Res Rejoin(RequestContext& context, const ChannelRejoin2Req& req) {
    return Enter<ChannelRejoin2Res>(context, req);
}

ChannelLeave2Res Leave(RequestContext& context, const ChannelLeave2Req& req) {
    context.server.channels.Leave(RequireMembership(context, req.channelId), context.player.playerId);
    return {};
}

GetChannelInfo2Res GetChannelInfo(RequestContext& context, const GetChannelInfo2Req& req) {
    return Describe<GetChannelInfo2Res>(context, RequireMembership(context, req.channelId));
}

GetMessages2Res GetMessages(RequestContext& context, const GetMessages2Req& req) {
    const Channel& channel = RequireMembership(context, req.channelId);
    Require(req.beginMessageId >= 0 && req.beginMessageId <= req.endMessageId);
    GetMessages2Res res;
    res.messges = List<ChatMessage2>::Empty();
    // The kept lines have consecutive ids that end at lastLine. If lastLine is 250 and 200 lines
    // are kept, the first is 51.
    const int64_t first = channel.lastLine - int64_t(channel.lines.size()) + 1;
    const int64_t last = std::min(req.endMessageId, channel.lastLine);
    // Starts at the latest of three limits, so a long range gives its newest lines. With the
    // numbers above, a request for 1 to 300 starts at 151 and returns 100 lines up to 250. If no
    // lines are kept, or the range begins after lastLine, the loop doesn't run.
    for (int64_t line = std::max({first, req.beginMessageId, last - mostLinesAtOnce + 1}); line <= last; line++)
        res.messges.push_back(channel.lines[size_t(line - first)]);
    return res;
}

ModifyPlayer2Res ModifyPlayer(RequestContext& context, const ModifyPlayer2Req& req) {
    Channel& channel = RequireMembership(context, req.channelId);
    // The look is built before the member is touched, so a refused title leaves the old look and
    // nickname in place.
    Dict<Text, Value> look = DescribeMember(context, channel.id, req.properties);
    PlayerInfo2& member = channel.members[context.player.playerId];
    member.nickname = InfoOf(context).profile->nickname;
    member.properties = look;
    // Comes after both changes, so that the look shown is the new one.
    context.server.channels.ShowLook(channel, context.player.playerId);
    return {};
}

// Remembers where the player stands, for players who enter the channel later.
SyncLocation2Res SyncLocation(RequestContext& context, const SyncLocation2Req& req) {
    Channel& channel = RequireMembership(context, req.channelId);
    // Writes the place straight into the member's entry, without a path. A walk goes through
    // Channels::Move instead.
    channel.members[context.player.playerId].location = RequirePlace(channel.id, req.locationX, req.locationY);
    return {};
}

void TakeSeat(RequestContext& context, Channel& channel, const Text& seat) {
    constexpr int mostSeats = 100;
    const int number = std::atoi(seat.c_str());
    // The number must turn back into the same text, so "7" passes while "07" and "7a" don't. Seats
    // are keyed by text, and "07" would otherwise count as a second seat beside "7".
    Require(number > 0 && number <= mostSeats && seat == std::to_string(number));
    const Text* sitter = channel.seats.Find(seat);
    // A player may check in again on the seat they already have. A seat taken by someone else is
    // refused.
    RefuseUnless(!sitter || *sitter == context.player.playerId, ALREADY_CHECK_IN_OBJECT);
    context.server.channels.CheckIn(channel, context.player.playerId, seat);
}

void ShowEmotion(RequestContext& context, Channel& channel, const SendAction2Req& req) {
    Require(DBC_UserEmotion::GetData(std::atoi(req.emotionId.c_str()), false) != nullptr);
    // The target may have just left. The others see the gesture all the same.
    const Text target = channel.members.Contains(req.targetPlayerId) ? req.targetPlayerId : Text("");
    context.server.channels.ShowEmotion(channel, context.player.playerId, req.emotionId, target);
}

// Carries out one of four actions, chosen by the text in `type`. The last branch requires
// "Emotion", so an unknown type is refused and not ignored.
SendAction2Res SendAction(RequestContext& context, const SendAction2Req& req) {
    Channel& channel = RequireMembership(context, req.channelId);
    const Text& me = context.player.playerId;
    if (req.type == "Move") {
        Require(bool(req.location));
        const Location2& to = *req.location;
        // The only place where a path is taken from the client along with the coordinates.
        context.server.channels.Move(channel, me, RequirePlace(channel.id, to.locationX, to.locationY, to.path));
    } else if (req.type == "CheckIn") {
        TakeSeat(context, channel, req.objectId);
    } else if (req.type == "CheckOut") {
        RefuseUnless(context.server.channels.CheckOut(channel, me), ALREADY_CHECK_OUT_OBJECT);
    } else {
        Require(req.type == "Emotion");
        ShowEmotion(context, channel, req);
    }
    return {};
}

// Sends a chat line. Players send plain lines only: notices are for operators, and emotions have their own request.
SendMessage2Res SendMessage(RequestContext& context, const SendMessage2Req& req) {
    Channel& channel = RequireMembership(context, req.channelId);
    Require(req.type == "Message" && !req.message.empty());
    RequireText(req.message, longestLine);
    context.server.channels.Say(channel, context.player.playerId, req.message);
    // The crowd hears the channel after the line has been said, so the new line is already there.
    context.server.crowd.Hear(channel);
    SendMessage2Res res;
    res.messageId = channel.lastLine;
    return res;
}

const Rules rules{GetChatStatus, Join,         Rejoin,       Leave,      GetChannelInfo,
                  GetMessages,   ModifyPlayer, SyncLocation, SendAction, SendMessage};

}  // namespace
