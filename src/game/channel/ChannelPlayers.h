// Shows the players in a channel of the square or the guild hall: their avatars and pets, and what they say and do.
// When the local player enters the channel, the server's reply lists all players in it. Later, the server sends each
// change. Changes that arrive while the game loads the square or the hall are queued, and applied after loading.
//
// Only one avatar is made per frame, because many players may come at once. Each avatar is made from the player's
// ChannelPlayerInfo, which always holds the latest state.
#pragma once

#include <deque>

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"
#include "generated/net/chat.h"

class VtChannelMgr;
class VtObjectHandler;
enum class VtObjectHandler_eOption : int32_t;
struct ChannelPlayerInfo;
struct TileCoord;

class ChannelPlayers {
public:
    explicit ChannelPlayers(VtChannelMgr& manager) : manager(manager) {}

    // Sets the channel whose messages are handled. Messages from other channels are ignored. Call this function when
    // the player has entered a channel, and with 0 when the player is no longer in a channel.
    void Begin(int64_t channelId);
    // Makes all players' avatars while the loading window is shown. Ends when all have been made.
    Routine Make(ChannelJoin2Res res);
    // Moves all other players' avatars to where the players are now. Call it after a return to the channel, or after a
    // change to another channel of the same place.
    void CatchUp(const ChannelJoin2Res& res);
    // Forgets all players. Removes the other players' avatars, and gives the player's own avatar its original
    // SpawnOption back.
    void DestroyAllPlayer();

    // Hides the other players while the guild hall is being furnished, and shows them again afterwards.
    void SetShown(bool isShown);
    // Moves the other players' avatars to where the players are now. Call this when a window that covered the field has
    // closed, because covered avatars stop walking.
    void CatchUpWithWalks();
    // Call this when the local player goes to a tile. Other avatars that stand there, or are on their way there, step
    // aside.
    void MakeRoomAt(TileCoord tile);

    void Recv_ChatCsm(const List<ChatMessage2>& messages);
    // Adds chat lines that the player has missed. VtChannelMgr::_GetMessageReq has loaded them.
    void AddMessage(const List<ChatMessage2>& messages);
    // Adds missing players, and removes those who have left.
    void UpdateChannelPlayers_New(const List<PlayerInfo2>& members, const Dict<Text, Text>& seats);
    void UpdateFriendInfo(const Text& playerId);
    // Removes another player. The local player always stays.
    void DestroyPlayer(const Text& playerId);

    // An unheard line is a chat line that the player has sent and the channel hasn't echoed yet.
    void AddUnheard(const Text& words) { unheard.push_back(words); }
    bool IsUnheard(const Text& words) const { return std::ranges::find(unheard, words) != unheard.end(); }
    // Removes a line from `unheard`. Returns false if the line isn't there.
    bool TakeUnheard(const Text& words);

    // These return a player's record and the player's avatar, or null if there is none.
    ChannelPlayerInfo* GetChannelPlayer(const Text& playerId) const;
    VtObjectHandler* GetVtObjectHandler(const Text& playerId) const;
    ChannelPlayerInfo* MyPlayerInfo() const;
    // All players in the channel, in the order in which they came.
    const Dict<Text, std::shared_ptr<ChannelPlayerInfo>>& ChannelPlayerInfos() const { return players; }

private:
    using Player = std::shared_ptr<ChannelPlayerInfo>;

    // These functions apply the channel's messages, and are defined in ChannelPlayersEntries.cpp.
    void Apply(const ChatMessage2& entry);
    void Recv_Move2Csm(const Move2Csm& res);
    void Recv_Join2Csm(const Join2Csm& res);
    void Recv_Leave2Csm(const Leave2Csm& res);
    void Recv_Message2Csm(const Message2Csm& res);
    void Recv_PlayerNotice2Csm(const PlayerNotice2Csm& res);
    void Recv_Emotion2Csm(const Emotion2Csm& res);
    void Recv_CheckIn2Csm(const CheckIn2Csm& res);
    void Recv_CheckOut2Csm(const CheckOut2Csm& res);
    void Recv_ModifyPlayer2Csm(const ModifyPlayer2Csm& res);
    void AddChatLine(const Message2Csm& res, ChannelPlayerInfo& player, bool isHistory);
    void ChangeLook(ChannelPlayerInfo& player, const PlayerInfo2& member);

    void Listen(int64_t newestLine);
    // Ignores blocked players.
    void Add(const PlayerInfo2& member, const Text& playerId);
    // `seats` maps each seat in use to the id of its player. Players who already have an avatar keep their old seats.
    void AddMembers(const List<PlayerInfo2>& members, const Dict<Text, Text>& seats);
    void TakeMyAvatar(ChannelPlayerInfo& me, const Box<Location2>& myLocation);
    void ShowUserCount() const;
    // Makes the avatars that are still missing.
    RoutineHandle MakeAvatars();
    Routine _MakeAvatars();

    VtChannelMgr& manager;
    Dict<Text, Player> players;      // by player id
    std::deque<Text> withoutAvatar;  // player ids
    RoutineHandle making;
    int64_t channelId = 0;
    bool isEntering = false;           // true from the reply that admits the player until the scene is loaded
    bool isHidden = false;             // see SetShown
    std::deque<ChatMessage2> waiting;  // messages that arrived while isEntering was set
    std::vector<Text> unheard;
    std::optional<VtObjectHandler_eOption> MySpawnOption;  // the avatar gets this back when it leaves the channel
};
