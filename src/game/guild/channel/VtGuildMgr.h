// The guild hall: entering and leaving it, and its chat channel.
#pragma once

#include "core/state/Singleton.h"
#include "engine/scene/Callback.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/objects/VtFieldActionCtrl.h"

enum class Ref_FieldGroup : int32_t;
enum class SendActionType : int32_t;
struct ChatMessage2;
struct GuildProfile;

class VtGuildMgr final : public VtSingleton<VtGuildMgr> {
    CLASS_TYPE(VtGuildMgr)

public:
    void GetGuildInfo(bool reload);

    void _ChannelReJoin();
    void _ChannelLeave(const Text& channelId, const Text& VisitPlayerID, VtFieldActionCtrl::eActionType ActionType,
                       Ref_FieldGroup targetFieldGroup);
    // Tell the other players of the avatar's walk, and that it takes or leaves a shared seat.
    void _SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths);
    void _SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type);
    void Recv_ChatCsm(const List<ChatMessage2>& messages);
    // Shows a changed relation at a player's avatar; removes the avatar of a blocked player.
    void UpdateFriendInfo(const Text& playerId);
    void DestroyPlayer(const Text& playerId);

    std::shared_ptr<GuildProfile> GuildInfo;  // null until the hall has been entered
    Text CurrentChannelId;
    Callback<> TransDelegate;  // runs when the loading window has closed

    bool IsChatServerConnecting() const;
    // Clears what is kept of the hall.
    void GuildLeave();
};
