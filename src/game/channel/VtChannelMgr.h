// The base of VtSquareMgr and VtGuildMgr, which manage the two places that players share: the square and the guild
// hall. Each place has channels, whose players see each other walk, sit and talk. While the chat service is
// unavailable, a player can still enter, but meets nobody.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Date.h"
#include "engine/scene/Component.h"
#include "game/channel/ChannelPlayers.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/objects/VtFieldActionCtrl.h"

class CDChannelChat;
class CDField;
enum class eSummaryLog : int32_t;
enum class eVtSettingFieldOption : int32_t;
enum class eVtUIMode : int32_t;
enum class FieldType : int32_t;
enum class Ref_FieldGroup : int32_t;
enum class Ref_UserEmotion : int32_t;
enum class SendActionType : int32_t;
enum class SendMessageType : int32_t;
enum class Type_FieldType : int32_t;
struct DBC_FieldList;
class VtFieldChange;
class VtObjectHandler;
class VtUIWindowChannelChat;

class VtChannelMgr : public Component {
    CLASS_TYPE(VtChannelMgr)

public:
    // The manager of the square or the guild hall, if the player is there; otherwise null.
    static VtChannelMgr* Current();
    // The manager of the square or of the guild hall; null for any other type.
    static VtChannelMgr* Of(FieldType fieldType);
    // The manager whose channel the player is in. Null if the player is in no channel, or in another channel than the
    // given one.
    static VtChannelMgr* InChannel(int64_t channelId);
    static VtChannelMgr* InChannel();
    // Whether the server must be told when the player leaves this place. True in a channel and in the guild hall.
    static bool IsCountedIn();

    // Enters the square or the hall, or changes the channel there. If `nChannel` is 0, joins the default channel. If
    // `isChecked` is set, calls IsEnterCheck first, and does nothing if the player isn't allowed to enter.
    void _ChannelJoin(int64_t nChannel, bool isChecked);
    // Joins the channel again after a pause or a lost connection, while the player goes on playing. If the channel is
    // full by now, joins another one. If the player is in no channel, does the same as _ChannelJoin, which shows the
    // loading window.
    void _ChannelReJoin();
    // Joins the channel, and loads the square or the hall. `change` comes from VtFieldChange::Begin.
    static Routine _Enter(Ref<VtChannelMgr> self, std::shared_ptr<VtFieldChange> change, int64_t nChannel);
    // Whether the player may enter the square or the guild hall. If not, a message says why.
    bool IsEnterCheck() const;

    // Visits the player `VisitPlayerID`. If this id is empty, goes home or to the guild hall, as `ActionType` says.
    // `targetFieldGroup` is only used on the way home (see VtRequest::_GoToVelmora).
    void _ChannelLeave(const Text& VisitPlayerID, VtFieldActionCtrl::eActionType ActionType,
                       Ref_FieldGroup targetFieldGroup);
    // Call this before the player goes to any other place. In the square or the hall, it tells the server that the
    // player leaves. Check InChannel() afterwards: if the server has refused, the player is still in a channel, and
    // must stay.
    static Routine _LeaveSharedField();

    // Call OnJoined when the player has entered a channel, and OnChannelLeft when the player is no longer in one.
    void OnJoined(const ChannelJoin2Res& res);
    void OnChannelLeft();  // keeps the other players' avatars
    void StayAlone();      // removes the other players' avatars
    // Called when the game switches to the square or the hall, and when it unloads that place.
    void OnFieldEntered();
    void OnFieldLeft(FieldType next);

    // Whether the other players see the local player's actions now. If not, they see the local player's new position
    // later, when the game returns to the channel.
    bool IsHeard() const;
    // Tell the channel what the player does. Nothing is sent without a channel.
    void _SendActionMove(TileCoord coord, const VtWaypointMap& MovePaths, const VtWaypointMap& PetMovePaths);
    void _SendActionCheck(TileCoord coord, int32_t objectId, SendActionType type);  // takes or leaves a shared seat
    void OnPlaced();  // sends the player's tile, without a path
    void _SendActionEmotion(Ref_UserEmotion emotion, const Text& targetPlayerId);  // the target may be empty
    void _SendMessageReq(SendMessageType type, const Text& message);
    void DressChange_ModifyPlayer2Req();
    void _PetChange_ModifyPlayer2Req();
    // Shows others the player's new name, title, photo, scents, pet or rank. Does nothing outside a channel.
    static void ShowChangesToOthers();
    // Loads the chat lines from one id to another, both included.
    void _GetMessageReq(int64_t BeginID, int64_t EndID);
    // Called when the player drags the camera. Closes the menu of a tapped avatar.
    void OnDrag();
    // Makes OnFrame wait another minute before it reports the player's tile.
    void ResetSyncLocationTime();

    // The players in the channel, including the local one.
    ChannelPlayers Players{*this};
    // The id of the player with this avatar; empty if nobody in the channel has it.
    Text GetPlayerID(const VtObjectHandler& avatar) const;
    // The ids of all players in the channel, including the local one. Empty without a channel.
    List<Text> GetChannelPlayerIds() const;

    // These differ between the square and the guild hall.
    virtual FieldType GetFieldType() const = 0;
    virtual VtUIWindowChannelChat* ChatWindow() const = 0;
    virtual std::shared_ptr<CDChannelChat> Chat() const = 0;
    Row<DBC_FieldList> FieldRow() const;  // may be null

    // The player's clothes, level, title, photo, scents and pet, as JSON text for the other players' games.
    Text GetMyLook() const;

    bool IsChatServerLive = false;        // the chat service lets players join
    bool IsChatServerConnecting = false;  // despite its name, true while the player is in a channel
    bool bSummaryLogChat = false;         // the player's first chat line after entering hasn't been logged yet
    int64_t m_CurChannelID = 0;           // 0 without a channel
    int32_t FieldActionCtrlIndex = -1;    // the shared object that the player is using or waiting for; -1 for none

protected:
    // The settings with which the square or the guild hall is loaded.
    struct FieldPolicy {
        Type_FieldType fieldType;  // the place's type in the data tables
        eVtUIMode mode;
        eVtSettingFieldOption option;  // Load() adds more options
        eSummaryLog entered;
    };
    virtual FieldPolicy GetFieldPolicy() const = 0;
    // The channel to join when none is named; 0 lets the server choose.
    virtual int64_t DefaultChannel() const { return 0; }
    // Called when the loading window is about to close.
    virtual void OnArrived() {}

private:
    void OnFrame() override;
    void OnPause(bool paused) override;
    static Routine _Join(Ref<VtChannelMgr> self, int64_t nChannel);
    static Routine _ReJoin(Ref<VtChannelMgr> self);
    static Routine _StayAlone(Ref<VtChannelMgr> self);
    void OnOtherChannel(int64_t channelId);
    // Called when the player has joined a channel whose square or guild hall is already loaded.
    void Stay(const ChannelJoin2Res& joined);
    // The record of the square or the hall, from CDHome; null if there is none.
    std::shared_ptr<CDField> GetField() const;
    // The tile where the player stands, is walking to, or will appear after loading.
    TileCoord GetArrival() const;
    void Load(VtFieldChange& change, const Box<ChannelJoin2Res>& joined);
    void ShowChannel() const;
    void CountEntry();

    // Queues a request to the channel. The channel gets the requests in the order of the player's actions.
    void Send(Routine request);
    struct Walk;
    static Routine _SendWalk(std::shared_ptr<Walk> walk);
    static Routine _Say(Ref<VtChannelMgr> self, SendMessageType type, Text message, bool isRepeated);

    std::weak_ptr<Walk> waitingWalk;  // the last queued request, if it is a walk that hasn't been sent yet
    Date SyncLocationReqTime;
    int64_t listedChannel = 0;  // the chat window has the lines of this channel
    bool isReturnDue = false;   // _ChannelReJoin was called, but _ReJoin hasn't begun yet
};
