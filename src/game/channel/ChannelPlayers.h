// The players in the channel of a shared field, as the field shows them: their avatars and pets, what they say and do.
// The manager of the field owns it. Who is in the channel comes with the reply to entering it; from then on the server
// pushes each change. What arrives before the field stands is kept, and applied in order once the players are known.
//
// A player's record always tells the latest state, and avatars are made from it, one in a frame. So it doesn't matter
// how many players come at once, or what they do before their turn.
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

    // The channel has let the player in. From here on its entries are kept, and those of another channel ignored. With
    // 0 the player is in none any more.
    void Begin(int64_t channelId);
    // Behind the loading window, on the new field: makes everybody. Ends when all avatars are there.
    Routine Make(ChannelJoin2Res res);
    // On the same field, after a return to the channel or the way into another one: everybody is where they are now.
    // The player's own avatar goes on with what it does.
    void CatchUp(const ChannelJoin2Res& res);
    // Removes all others. The player's own avatar becomes what it was.
    void DestroyAllPlayer();

    // While the hall is furnished, nobody else stands in the way. Afterwards everybody is where they are by then.
    void SetShown(bool isShown);
    // Behind a window that covers the field nobody gets on. When it closes, they are where they have gone meanwhile.
    void CatchUpWithWalks();
    // The player goes to this tile. Who stands there on this screen, or walks there, steps aside.
    void MakeRoomAt(TileCoord tile);

    void Recv_ChatCsm(const List<ChatMessage2>& messages);
    // Older lines that were asked for.
    void AddMessage(const List<ChatMessage2>& messages);
    // Makes who is missing, and removes who has gone.
    void UpdateChannelPlayers_New(const List<PlayerInfo2>& members, const Dict<Text, Text>& seats);
    void UpdateFriendInfo(const Text& playerId);
    // Never removes the player themselves.
    void DestroyPlayer(const Text& playerId);

    // The player's own words come back, too. Until then, or until the server has answered, they count as unheard.
    void AddUnheard(const Text& words) { unheard.push_back(words); }
    bool IsUnheard(const Text& words) const { return std::ranges::find(unheard, words) != unheard.end(); }
    // False if they have come back.
    bool TakeUnheard(const Text& words);

    // Null for who isn't there; an avatar also before its turn to be made has come.
    ChannelPlayerInfo* GetChannelPlayer(const Text& playerId) const;
    VtObjectHandler* GetVtObjectHandler(const Text& playerId) const;
    ChannelPlayerInfo* MyPlayerInfo() const;
    // In the order in which they came.
    const Dict<Text, std::shared_ptr<ChannelPlayerInfo>>& ChannelPlayerInfos() const { return players; }

private:
    using Player = std::shared_ptr<ChannelPlayerInfo>;

    // ChannelPlayersEntries.cpp: what the channel tells.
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
    // Nobody whom the player has blocked.
    void Add(const PlayerInfo2& member, const Text& playerId);
    // `seats` names who has which shared object. Those who are here already move with the entries.
    void AddMembers(const List<PlayerInfo2>& members, const Dict<Text, Text>& seats);
    void TakeMyAvatar(ChannelPlayerInfo& me, const Box<Location2>& myLocation);
    void ShowUserCount() const;
    // For those who have none yet.
    RoutineHandle MakeAvatars();
    Routine _MakeAvatars();

    VtChannelMgr& manager;
    Dict<Text, Player> players;      // by player id
    std::deque<Text> withoutAvatar;  // player ids
    RoutineHandle making;
    int64_t channelId = 0;
    bool isEntering = false;  // from the channel's answer until the field stands
    bool isHidden = false;    // see SetShown
    std::deque<ChatMessage2> waiting;
    std::vector<Text> unheard;
    std::optional<VtObjectHandler_eOption> MySpawnOption;  // of the player's avatar before it came here
};
