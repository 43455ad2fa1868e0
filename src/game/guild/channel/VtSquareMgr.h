// The square: entering and leaving it, and its chat channel.
#pragma once

#include "core/state/Singleton.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/objects/VtFieldActionCtrl.h"

enum class SendActionType : int32_t;
struct ChannelPlayerInfo;
struct ChatMessage2;

class VtSquareMgr final : public VtSingleton<VtSquareMgr> {
    CLASS_TYPE(VtSquareMgr)

public:
    // Channel 0 lets the server choose.
    void _ChannelJoin(int64_t nChannel, bool IsEnterCheck);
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
    // The player drags the camera.
    void OnDrag();
    // Tells the channel what the player wears now.
    void DressChange_ModifyPlayer2Req();
    // Tells the channel which pet follows the player now; zeros and false for none.
    void _PetChange_ModifyPlayer2Req(int32_t petId, int32_t evolutionStep, bool isEquip);
    // Loads the chat lines from one id to another, both included.
    void _GetMessageReq(int64_t BeginID, int64_t EndID);
    // A player in the channel, or null.
    const ChannelPlayerInfo* GetChannelPlayer(const Text& playerId) const;
    // Returns to the player's own home.
    void GoVelmora();
    // Clears what is kept of the square.
    void SquareLeave();
    bool IsChatServerConnecting() const;

    Text m_CurChannelID;
    int32_t mSquare_ID = 0;  // the square's field
};
