/*
 * Keeps a record of each player in the channel and builds the avatars from those records, one per
 * frame. After Begin has started the queueing of messages, Make or CatchUp loads the server's
 * reply into `players`, and Listen then replays what has queued up. New records put their ids in
 * `withoutAvatar`, which a single routine works through. The local player is the exception: that
 * avatar exists already, so it is borrowed from UniqueRoomCharHandler and is neither made nor
 * removed here.
 */
#include "game/channel/ChannelPlayers.h"

#include "core/text/ReadNumber.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/chat/CDSquareChat.h"
#include "game/channel/chat/VtUIWindowChannelChat.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/objects/ObjectManager.h"
#include "game/social/friends/CDFriend.h"

using eOption = VtObjectHandler::eOption;

void ChannelPlayers::Begin(int64_t channel) {
    channelId = channel;
    isEntering = channel != 0;
    if (channel == 0) manager.FieldActionCtrlIndex = -1;
    manager.ResetSyncLocationTime();
    waiting.clear();
}

Routine ChannelPlayers::Make(ChannelJoin2Res res) {
    // Must come before TakeMyAvatar, which sets ObjectHandler: AddMembers doesn't touch the seat
    // of a player who has an avatar, so the local player's seat would be lost.
    AddMembers(res.playerInfos, res.channelObject);
    if (ChannelPlayerInfo* me = MyPlayerInfo()) TakeMyAvatar(*me, res.myLocation);
    Listen(res.messageId);
    ShowUserCount();
    co_await NextFrame();  // reading all members is enough work for one frame
    co_await MakeAvatars();
}

// Applies the messages that arrived while the player was entering the channel.
void ChannelPlayers::Listen(int64_t newestLine) {
    isEntering = false;
    if (VtUIWindowChannelChat* chat = manager.ChatWindow()) chat->CatchUp(newestLine);
    for (const ChatMessage2& entry : std::exchange(waiting, {})) Apply(entry);
}

void ChannelPlayers::CatchUp(const ChannelJoin2Res& res) {
    // A seat index that can't be read counts as -1, as it does in AddMembers, so such a player
    // isn't mistaken for one who has changed seats.
    const auto seatOf = [&](const Text& playerId) {
        for (const auto& [index, sitter] : res.channelObject)
            if (sitter == playerId) return ReadNumber<int32_t>(index).value_or(-1);
        return -1;
    };
    for (const PlayerInfo2& member : res.playerInfos) {
        ChannelPlayerInfo* player = GetChannelPlayer(member.playerId);
        if (!player || player->bMyChar) continue;
        if (player->seat != seatOf(member.playerId)) {
            DestroyPlayer(member.playerId);  // UpdateChannelPlayers_New adds the player again, in the right place
            continue;
        }
        ChangeLook(*player, member);
        if (member.location) player->PlayerInfo_.location = member.location;
    }
    // The next two calls return at once while this flag is set, so clearing it can't be left to
    // Listen.
    isEntering = false;
    UpdateChannelPlayers_New(res.playerInfos, res.channelObject);
    CatchUpWithWalks();
    Listen(res.messageId);
}

void ChannelPlayers::Add(const PlayerInfo2& member, const Text& playerId) {
    if (playerId.empty() || players.Contains(playerId) || CDFriend::Get()->IsBlockNimboFriend(playerId)) return;
    const auto player = std::make_shared<ChannelPlayerInfo>(member, playerId);
    players.Set(playerId, player);
    if (!player->bMyChar) withoutAvatar.push_back(playerId);
}

void ChannelPlayers::AddMembers(const List<PlayerInfo2>& members, const Dict<Text, Text>& seats) {
    for (const PlayerInfo2& member : members) Add(member, member.playerId);
    // Needs the records from the loop above. Players with an avatar get their seat changes from
    // Recv_CheckIn2Csm and Recv_CheckOut2Csm instead.
    for (const auto& [index, playerId] : seats)
        if (ChannelPlayerInfo* player = GetChannelPlayer(playerId); player && !player->ObjectHandler)
            player->seat = ReadNumber<int32_t>(index).value_or(-1);
}

void ChannelPlayers::TakeMyAvatar(ChannelPlayerInfo& me, const Box<Location2>& myLocation) {
    VtObjectHandler* avatar = VtObjectHandler::UniqueRoomCharHandler.Get();
    if (!avatar) return;
    me.ObjectHandler = avatar;
    // Saved only once. A second call would otherwise store the value that already includes
    // IgnoreDialogIdea, and DestroyAllPlayer would restore that.
    if (!MySpawnOption) MySpawnOption = avatar->SpawnOption;
    avatar->SpawnOption = eOption(int32_t(*MySpawnOption) | int32_t(eOption::IgnoreDialogIdea));
    if (myLocation) me.PlayerInfo_.location = myLocation;
    me.Place();
    if (me.seat >= 0) me.Sit(ePlayType::ImmediateNext);
}

// A running routine is shared, not restarted. Its loop checks `withoutAvatar` again after each
// frame, so ids added in the meantime are handled too.
RoutineHandle ChannelPlayers::MakeAvatars() {
    if (!making.IsRunning()) making = manager.Start(_MakeAvatars());
    return making;
}

Routine ChannelPlayers::_MakeAvatars() {
    while (!withoutAvatar.empty()) {
        // The id is copied before pop_front destroys it. The record is looked up anew each time,
        // because the player may have left since the last frame.
        const Text playerId = withoutAvatar.front();
        withoutAvatar.pop_front();
        ChannelPlayerInfo* player = GetChannelPlayer(playerId);
        if (!player || player->ObjectHandler || !player->PlayerData) continue;  // gone, already made, or can't be drawn
        player->MakeSquareChar();
        if (isHidden) player->SetShown(false);
        VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, "ChannelPlayers");
        co_await NextFrame();
    }
}

void ChannelPlayers::SetShown(bool isShown) {
    if (isHidden == !isShown) return;
    isHidden = !isShown;
    for (const auto& [playerId, player] : players)
        if (!player->bMyChar) player->SetShown(isShown);
}

void ChannelPlayers::CatchUpWithWalks() {
    if (isHidden || isEntering) return;
    for (const auto& [playerId, player] : players) {
        if (player->bMyChar || player->seat >= 0 || !player->ObjectHandler) continue;
        player->ObjectHandler->StopMove();
        player->Place();
        player->ObjectHandler->OnMoveDirectly(player->tile);  // makes the pet follow
    }
}

void ChannelPlayers::MakeRoomAt(TileCoord tile) {
    if (isHidden || isEntering) return;
    for (const auto& [playerId, player] : players)
        if (!player->bMyChar && player->seat < 0 && player->tile == tile) player->StepAside();
}

void ChannelPlayers::DestroyAllPlayer() {
    // Stopped before the records go, so that the routine doesn't go on making avatars while the
    // channel is being cleared.
    making.Stop();
    isHidden = false;
    withoutAvatar.clear();
    for (const auto& [playerId, player] : std::exchange(players, {}))
        if (!player->bMyChar) player->RemoveAvatar();
    if (VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get(); me && MySpawnOption)
        me->SpawnOption = *MySpawnOption;
    MySpawnOption.reset();
    ShowUserCount();
}

void ChannelPlayers::DestroyPlayer(const Text& playerId) {
    const Player* found = players.Find(playerId);
    // This copy of the shared pointer keeps the record alive after Remove, so that RemoveAvatar
    // can still run on it. If the id is still in `withoutAvatar`, _MakeAvatars skips it.
    const Player player = found ? *found : nullptr;
    if (!player || player->bMyChar) return;
    players.Remove(playerId);
    player->RemoveAvatar();
    ShowUserCount();
}

void ChannelPlayers::UpdateChannelPlayers_New(const List<PlayerInfo2>& members, const Dict<Text, Text>& seats) {
    if (isEntering || members.IsNone()) return;
    AddMembers(members, seats);
    // Loops over a copy, because DestroyPlayer removes entries from `players`. If A and B are
    // present and the list holds A and C, C has been added above and B is removed here.
    for (const auto& [playerId, player] : Dict(players))
        if (std::ranges::find(members, playerId, &PlayerInfo2::playerId) == members.end()) DestroyPlayer(playerId);
    ShowUserCount();
    MakeAvatars();
}

void ChannelPlayers::UpdateFriendInfo(const Text& playerId) {
    ChannelPlayerInfo* player = GetChannelPlayer(playerId);
    if (!player || player->bMyChar) return;
    player->bFriend = CDFriend::Get()->IsNimboFriend(playerId);
    player->ShowRelation();
}

// Removes one entry only. If the player has sent "ok" twice, the first echo leaves one "ok" for
// the second.
bool ChannelPlayers::TakeUnheard(const Text& words) {
    const auto line = std::ranges::find(unheard, words);
    if (line == unheard.end()) return false;
    unheard.erase(line);
    return true;
}

void ChannelPlayers::ShowUserCount() const { manager.Chat()->SetUserCount(int32_t(players.size())); }

ChannelPlayerInfo* ChannelPlayers::GetChannelPlayer(const Text& playerId) const {
    const Player* player = players.Find(playerId);
    return player ? player->get() : nullptr;
}

VtObjectHandler* ChannelPlayers::GetVtObjectHandler(const Text& playerId) const {
    const ChannelPlayerInfo* player = GetChannelPlayer(playerId);
    return player ? player->ObjectHandler.Get() : nullptr;
}

ChannelPlayerInfo* ChannelPlayers::MyPlayerInfo() const {
    for (const auto& [playerId, player] : players)
        if (player->bMyChar) return player.get();
    return nullptr;
}
