// The players in the channel of a shared field, as the field shows them: their avatars and pets, what they say and do.
// The manager of the field owns it. Who is in the channel comes with the reply to entering it; from then on the server
// pushes each change. What arrives before the field stands is kept, and applied in order once all players are there.
#pragma once

#include <deque>

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"
#include "generated/net/chat.h"

class VtChannelMgr;
class VtObjectHandler;
struct ChannelPlayerInfo;

class ChannelPlayers {
public:
    explicit ChannelPlayers(VtChannelMgr& manager) : manager(manager) {}

    // The channel has let the player in. From here on its entries are kept, and those of another channel ignored.
    void Begin(int64_t channelId);
    // Behind the loading window, on the new field: makes everybody, a few in each frame.
    Routine Make(ChannelJoin2Res res);
    // Removes all others. The player's own avatar becomes what it was.
    void DestroyAllPlayer();

    void Recv_ChatCsm(const List<ChatMessage2>& messages);
    // Older lines that were asked for.
    void AddMessage(const List<ChatMessage2>& messages);
    // Makes who is missing, and removes who has gone.
    void UpdateChannelPlayers_New(const List<PlayerInfo2>& members);
    void UpdateFriendInfo(const Text& playerId);
    // Never removes the player themselves.
    void DestroyPlayer(const Text& playerId);

    ChannelPlayerInfo* Find(const Text& playerId) const;
    ChannelPlayerInfo* MyPlayerInfo() const;
    // In the order in which they came.
    const Dict<Text, std::shared_ptr<ChannelPlayerInfo>>& All() const { return players; }

private:
    VtChannelMgr& manager;
    Dict<Text, std::shared_ptr<ChannelPlayerInfo>> players;  // by player id
    std::deque<ChatMessage2> waiting;
    int64_t channelId = 0;
    bool isMaking = false;
};
