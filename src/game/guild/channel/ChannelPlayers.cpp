/*
 * Keeps the channel's players by id and finds them again. The map owns the entries, and the
 * lookups lend out plain pointers to them.
 */
#include "game/guild/channel/ChannelPlayers.h"

#include "game/guild/channel/ChannelPlayerInfo.h"
#include "game/NotBuilt.h"

void ChannelPlayers::Begin(int64_t channel) { channelId = channel; }

Routine ChannelPlayers::Make(ChannelJoin2Res res) {
    NotBuilt();
    co_return;
}

// Drops the map's hold on every entry, so a pointer from Find or MyPlayerInfo must not be used
// afterwards.
void ChannelPlayers::DestroyAllPlayer() { players.clear(); }

void ChannelPlayers::Recv_ChatCsm(const List<ChatMessage2>& messages) { NotBuilt(); }

void ChannelPlayers::AddMessage(const List<ChatMessage2>& messages) { NotBuilt(); }

void ChannelPlayers::UpdateChannelPlayers_New(const List<PlayerInfo2>& members) { NotBuilt(); }

void ChannelPlayers::UpdateFriendInfo(const Text& playerId) {
    if (Find(playerId)) NotBuilt();
}

void ChannelPlayers::DestroyPlayer(const Text& playerId) {
    if (Find(playerId)) NotBuilt();
}

ChannelPlayerInfo* ChannelPlayers::Find(const Text& playerId) const {
    const auto* player = players.Find(playerId);
    return player ? player->get() : nullptr;
}

// Goes through the players until one is flagged bMyChar; null while the player's own entry isn't
// in the map.
ChannelPlayerInfo* ChannelPlayers::MyPlayerInfo() const {
    for (const auto& [playerId, player] : players)
        if (player->bMyChar) return player.get();
    return nullptr;
}
