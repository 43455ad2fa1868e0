/*
 * Changes a channel's members, seats and chat lines, and tells the connected members about each
 * action. The actions all go through Tell, which stamps an entry with the channel, sender and time
 * and pushes it as JSON. Say alone counts up the line number and keeps the entry. Moving, sitting
 * down and leaving first free the player's seat, so a player has one seat at most.
 */
#include "standin/game/people/Channels.h"

#include "engine/base/JsonMapper.h"
#include "generated/net/push.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

DESCRIBE(HallVisit, void, FIELD(time))

namespace {

constexpr size_t rememberedLines = 500;
using Entry = ChatMessage2::MessageType;

}  // namespace

// Existing channels are returned unchanged. Capacity and isClosed are only recorded here; Join
// doesn't look at them. The reference stays valid when other channels are added, as a std::map
// doesn't move its entries.
Channels::Channel& Channels::Get(int64_t id) {
    const auto [found, isNew] = channels.try_emplace(id);
    if (isNew) found->second = {.id = id, .capacity = id == fullSquare ? 20 : 40, .isClosed = id == closedSquare};
    return found->second;
}

// Unlike Get, this doesn't make a missing channel, so a mere question can't raise GetLast.
PlayerInfo2* Channels::FindMember(int64_t channelId, const Text& playerId) {
    const auto found = channels.find(channelId);
    return found == channels.end() ? nullptr : found->second.members.Find(playerId);
}

bool Channels::IsAnywhere(const Text& playerId) const {
    return std::ranges::any_of(channels, [&](const auto& entry) { return entry.second.members.Contains(playerId); });
}

Dict<Text, Value> Channels::Publish(const Text& playerId, const Guild_PlayerData& look) {
    Dict<Text, Value> properties;
    properties.Set(playerId, Value(JsonMapper::ToJson(look)));
    return properties;
}

// Record can be any entry type with the four fields set below. The entry is turned into JSON first
// and then put as a string into the push, which is JSON too.
template <class Record>
ChatMessage2 Channels::Tell(Channel& channel, ChatMessage2::MessageType type, const Text& senderId, Record entry) {
    entry.messageId = channel.lastLine;
    entry.channelId = channel.id;
    entry.senderId = senderId;
    entry.sendTime = server.Now().ToUnixMilliseconds();
    ChatCsm push;
    push.messages.push_back({type, JsonMapper::ToJson(entry)});
    const std::string body = JsonMapper::ToJson(push);
    // The sender gets the push as well, if they are a connected member.
    for (const auto& [playerId, member] : channel.members)
        if (server.IsConnected(playerId)) server.PushLater(playerId, "push://v1/chat/ChatCsm", body);
    return push.messages.front();
}

void Channels::NoteVisit(const Channel& channel, const Text& playerId) {
    // Square channels aren't noted; the first number that counts as a guild hall is 10,000,000.
    if (channel.id <= lastSquare) return;
    PlayerState& player = server.players.Get(playerId);
    player.Own<HallVisit>().time = server.Now().ToUnixMilliseconds();
    server.players.MarkChanged(player);
}

void Channels::Join(Channel& channel, PlayerInfo2 member) {
    member.channelId = channel.id;
    // A joinTime that the caller has set is kept; 0 means that there is none yet.
    if (member.joinTime == 0) member.joinTime = server.Now().ToUnixMilliseconds();
    channel.members.Set(member.playerId, member);
    NoteVisit(channel, member.playerId);
    Join2Csm entry;
    entry.player = member;
    Tell(channel, Entry::Join, member.playerId, entry);
}

// Does nothing for a player who isn't a member, which lets LeaveAll try every channel. The player
// is removed only after Tell, so they still get the news of their own leaving.
void Channels::Leave(Channel& channel, const Text& playerId) {
    if (!channel.members.Contains(playerId)) return;
    CheckOut(channel, playerId);
    Leave2Csm entry;
    entry.leavePlayerId = playerId;
    Tell(channel, Entry::Leave, playerId, entry);
    channel.members.Remove(playerId);
    NoteVisit(channel, playerId);
}

void Channels::LeaveAll(const Text& playerId) {
    for (auto& [id, channel] : channels) Leave(channel, playerId);
}

// The player must be a member already. If they were sitting, the others get the CheckOut entry
// before the Move entry.
void Channels::Move(Channel& channel, const Text& playerId, const Location2& location) {
    CheckOut(channel, playerId);
    channel.members[playerId].location = location;
    Move2Csm entry;
    entry.location = location;
    Tell(channel, Entry::Move, playerId, entry);
}

void Channels::CheckIn(Channel& channel, const Text& playerId, const Text& seat) {
    CheckOut(channel, playerId);
    channel.seats.Set(seat, playerId);
    CheckIn2Csm entry;
    entry.objectId = seat;
    Tell(channel, Entry::CheckIn, playerId, entry);
}

bool Channels::CheckOut(Channel& channel, const Text& playerId) {
    for (const auto& [seat, sitter] : channel.seats) {
        if (sitter != playerId) continue;
        CheckOut2Csm entry;
        entry.objectId = seat;
        // `seat` refers to the key inside the dictionary, so Remove gets a copy. The loop must end
        // after this, as its current entry is gone.
        channel.seats.Remove(Text(seat));
        Tell(channel, Entry::CheckOut, playerId, entry);
        return true;
    }
    return false;
}

void Channels::ShowEmotion(Channel& channel, const Text& playerId, const Text& emotionId, const Text& targetPlayerId) {
    Emotion2Csm entry;
    entry.emotionId = emotionId;
    entry.targetPlayerId = targetPlayerId;
    Tell(channel, Entry::Emotion, playerId, entry);
}

void Channels::Say(Channel& channel, const Text& playerId, const Text& words) {
    Message2Csm entry;
    entry.message = words;
    // Counts before Tell, which uses lastLine as the message's number, so the first line gets 1.
    channel.lastLine++;
    channel.lines.push_back(Tell(channel, Entry::Message, playerId, entry));
    if (channel.lines.size() > rememberedLines) channel.lines.pop_front();
}

// Sends the member's record as it is now, so the caller must change the record first.
void Channels::ShowLook(Channel& channel, const Text& playerId) {
    ModifyPlayer2Csm entry;
    entry.player = channel.members[playerId];
    Tell(channel, Entry::ModifyPlayer, playerId, entry);
}
