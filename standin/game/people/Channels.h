// For each channel of the square and the guild halls, keeps the members and the latest chat lines. The server sends
// each member's actions to all members of the channel. Channels aren't saved: they are empty after a restart of the
// server. rules/ChannelRules.cpp handles the players' requests.
#pragma once

#include <deque>

#include "generated/net/chat.h"

class StandInGameServer;

// The time at which a player last entered or left a guild hall.
struct HallVisit {
    int64_t time = 0;
    RECORD_TYPE(HallVisit)
};

class Channels {
public:
    // The highest channel number of the square. The channels of guild halls have higher numbers.
    static constexpr int64_t lastSquare = 9'999'999;
    // Two channels that refuse players. fullSquare is always full of made-up players, and closedSquare is closed.
    static constexpr int64_t fullSquare = 4, closedSquare = 5;

    struct Channel {
        int64_t id = 0;
        int32_t capacity = 40;
        bool isClosed = false;            // refuses all players
        Dict<Text, PlayerInfo2> members;  // by player id, in the order in which they came
        Dict<Text, Text> seats;           // the sitting players' ids, by the seats' numbers
        std::deque<ChatMessage2> lines;   // the latest chat lines
        int64_t lastLine = 0;             // the number of the latest chat line, counted from 1

        bool IsFull() const { return int32_t(members.size()) >= capacity; }
    };

    explicit Channels(StandInGameServer& server) : server(server) {}

    // Whether players can join the chat service. If not, each of them is alone in the square.
    bool isJoinable = true;
    Text notice;  // the first message in the square's chat; may be none

    // Returns a channel. Makes it if this is the first time that somebody asks for it.
    Channel& Get(int64_t id);
    // The highest channel number that somebody has asked for, but at least lastSquare.
    int64_t GetLast() const { return channels.empty() ? lastSquare : std::max(lastSquare, channels.rbegin()->first); }
    // The member of a channel; null if the player isn't there.
    PlayerInfo2* FindMember(int64_t channelId, const Text& playerId);

    bool IsAnywhere(const Text& playerId) const;

    // Returns the `properties` for a member's record: what others see of the member.
    static Dict<Text, Value> Publish(const Text& playerId, const Guild_PlayerData& look);

    // Carry out a member's action without checking it. The request handlers in ChannelRules.cpp check it first.
    void Join(Channel& channel, PlayerInfo2 member);
    void Leave(Channel& channel, const Text& playerId);
    void LeaveAll(const Text& playerId);
    void Move(Channel& channel, const Text& playerId, const Location2& location);
    void CheckIn(Channel& channel, const Text& playerId, const Text& seat);
    // Lets a player stand up. Returns false if they weren't sitting.
    bool CheckOut(Channel& channel, const Text& playerId);
    void ShowEmotion(Channel& channel, const Text& playerId, const Text& emotionId, const Text& targetPlayerId);
    void Say(Channel& channel, const Text& playerId, const Text& words);
    // Tells all members of the channel that one member's `properties` have changed.
    void ShowLook(Channel& channel, const Text& playerId);

private:
    void NoteVisit(const Channel& channel, const Text& playerId);
    template <class Record>
    ChatMessage2 Tell(Channel& channel, ChatMessage2::MessageType type, const Text& senderId, Record entry);

    StandInGameServer& server;
    std::map<int64_t, Channel> channels;
};
