// The chat channels of the square and the guild halls: who is there, where they stand and sit, and what has been said.
// Whatever a member does is pushed to all members, the sender included. Only the time of each player's last visit to a
// hall is stored, so a restart of the server leaves every channel empty. The rules (rules/ChannelRules.cpp) check what
// players may do there.
#pragma once

#include <deque>

#include "generated/net/chat.h"

class StandInGameServer;

// When a player, made up or not, last came to a guild's hall or left it.
struct HallVisit {
    int64_t time = 0;
    RECORD_TYPE(HallVisit)
};

class Channels {
public:
    // The highest number by which players can ask for a channel of the square. The guild halls have higher ones.
    static constexpr int64_t lastSquare = 9'999'999;
    // Two channels that refuse players, for testing the game's reaction: the crowd fills one, and the other is closed.
    static constexpr int64_t fullSquare = 4, closedSquare = 5;

    struct Channel {
        int64_t id = 0;
        int32_t capacity = 40;
        bool isClosed = false;            // takes nobody in
        Dict<Text, PlayerInfo2> members;  // by player id, in the order in which they came
        Dict<Text, Text> seats;           // the ids of those who sit there, by the seats' numbers
        std::deque<ChatMessage2> lines;   // the latest chat lines
        int64_t lastLine = 0;             // the latest line's number; the first has 1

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

    // Carry out what a member does. The rules have already checked that it is allowed.
    void Join(Channel& channel, PlayerInfo2 member);
    void Leave(Channel& channel, const Text& playerId);
    void LeaveAll(const Text& playerId);
    void Move(Channel& channel, const Text& playerId, const Location2& location);
    void CheckIn(Channel& channel, const Text& playerId, const Text& seat);
    // Lets a player stand up. Returns false if they weren't sitting.
    bool CheckOut(Channel& channel, const Text& playerId);
    void ShowEmotion(Channel& channel, const Text& playerId, const Text& emotionId, const Text& targetPlayerId);
    void Say(Channel& channel, const Text& playerId, const Text& words);
    // Tells the others that the member's `properties` have changed.
    void ShowLook(Channel& channel, const Text& playerId);

private:
    void NoteVisit(const Channel& channel, const Text& playerId);
    template <class Record>
    ChatMessage2 Tell(Channel& channel, ChatMessage2::MessageType type, const Text& senderId, Record entry);

    StandInGameServer& server;
    std::map<int64_t, Channel> channels;
};
