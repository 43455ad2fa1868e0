// What the managers of the shared fields have in common: VtSquareMgr and VtGuildMgr. Such a field has channels, whose
// players see each other walk, sit and talk. While the chat service takes nobody in, the field can be entered all the
// same: the player is alone there, and nothing is sent.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/guild/channel/ChannelPlayers.h"

class CDChannelChat;
enum class FieldType : int32_t;
class VtObjectHandler;
class VtUIWindowChannelChat;
enum class Ref_FieldGroup : int32_t;
enum class Ref_UserEmotion : int32_t;
enum class SendActionType : int32_t;
enum class SendMessageType : int32_t;

class VtChannelMgr : public Component {
    CLASS_TYPE(VtChannelMgr)

public:
    // The manager of the field that the player stands in; null in a field that isn't shared.
    static VtChannelMgr* Current();

    // Enters the field. Channel 0 lets the server choose. The check tells the player why not.
    virtual void _ChannelJoin(int64_t nChannel, bool IsEnterCheck);
    // Returns to the channel after the game was in the background.
    void _ChannelReJoin();

    // Leaves for home, for the main field of a group there (Max for the present one), for another player's home, or for
    // the guild hall.
    void _ChannelLeave(const Text& VisitPlayerID, VtFieldActionCtrl::eActionType ActionType,
                       Ref_FieldGroup targetFieldGroup);
    // Forgets the channel and its players. Called whenever another field is loaded.
    void OnFieldLeft();

    // What the player does there. Nothing is sent without a channel.
    void _SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths);
    void _SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type);  // takes or leaves a shared seat
    void _SendActionEmotion(Ref_UserEmotion emotion, const Text& targetPlayerId);   // the target may be empty
    void _SendMessageReq(SendMessageType type, const Text& message);
    void DressChange_ModifyPlayer2Req();
    void _PetChange_ModifyPlayer2Req(int32_t petId, int32_t evolutionStep, bool isEquip);  // zeros and false for none
    // Loads the chat lines from one id to another, both included.
    void _GetMessageReq(int64_t BeginID, int64_t EndID);
    // The player drags the camera: closes the menu of a tapped avatar.
    void OnDrag();

    // What the others do, and what the player's own actions come back as.
    ChannelPlayers Players{*this};
    // Whose avatar it is; empty for somebody else's.
    Text GetPlayerID(const VtObjectHandler& avatar) const;
    // All of them, the player included. Empty without a channel.
    List<Text> GetChannelPlayerIds() const;

    // What differs between the two fields
    virtual FieldType GetFieldType() const = 0;
    virtual VtUIWindowChannelChat* ChatWindow() const = 0;
    virtual std::shared_ptr<CDChannelChat> Chat() const = 0;

    bool IsChatServerLive = false;        // the chat service took players in when it was last asked
    bool IsChatServerConnecting = false;  // the player is in a channel
    bool bSummaryLogChat = false;         // the first line since the player came is still to be counted
    int64_t m_CurChannelID = 0;           // 0 without one
    int32_t FieldActionCtrlIndex = -1;    // the shared object that the player has or asks for; -1 for none
};
