// The details of one request: who asks for what, and what it brings. After a delivery, the one who asked says thanks
// and the rewards fly to the HUD.
#pragma once

#include "game/hud/RewardFlight.h"
#include "game/player/SharedContext.h"
#include "generated/net/developer.h"
#include "generated/net/reward.h"
#include "ui/window/VtUIWindow.h"

class CDRequestItem;
class Label;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
class VtUIFace;
class VtUIRewardInfoSetter;
enum class eRequestType : int32_t;
struct UserDressroomItem;
struct UserProfile;

class CDRequestInfo final : public Context, public SharedContext<CDRequestInfo> {
    CLASS_TYPE(CDRequestInfo)

public:
    OBSERVABLE(Text, RequesterName, "")
    OBSERVABLE(Text, NpcScript, "")  // what a villager says
    OBSERVABLE(bool, IsShowMeWidget, false)
    OBSERVABLE(bool, IsShowFriendWidget, false)
    OBSERVABLE(bool, IsShowNpcWidget, false)
    // What the player can do: hand the items over; find out where to get them; decline; take back their own request, or
    // close it when it is done; tell friends of it.
    OBSERVABLE(bool, IsShowAcceptButton, false)
    OBSERVABLE(bool, IsShowReadyButton, false)
    OBSERVABLE(bool, IsShowCancelButton, false)
    OBSERVABLE(bool, IsShowMeCancelButton, false)
    OBSERVABLE(bool, IsShowMeOKButton, false)
    OBSERVABLE(bool, IsEnableShareButton, false)

    // A request can be shared once in each of the game's days. shareTime says when it last was; 0 for never.
    void SetShareButton(int64_t shareTime);
};

// What a delivery has brought, to be celebrated by the window.
struct RequestThanks {
    RewardFlight gains;
    int32_t requestDataId = 0;  // the villager's request; 0 for a player's
    List<LevelUpInfo> levelUps = {};
    Box<ResLevelUpInfo> developerLevelUp = {};
    bool IsAddPost = false;  // something went by mail
};

class VtUIWindowRequestInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequestInfo)

public:
    using Request = std::shared_ptr<CDRequestItem>;

    // Each opens the window.
    void SetRequestInfoByUser(Request request);
    void SetRequestInfoByNpc(Request request);
    void SetRequestInfoByFriend(Request request, const Box<UserProfile>& profile,
                                const List<UserDressroomItem>& equipedDressroomItems);
    // Opens the last request again.
    void ShowWindowForce();

    // The shown rewards, ready to fly from where they are. Call it before the reply is applied.
    RewardFlight TakeRewards() const;
    // The thanks last a second or two. Then the board shows what is left, and a new level is announced.
    void AfterAcceptProcess(RequestThanks thanks);

    void UpdateUIByItemChange();
    // How many items the shown request asks for.
    int32_t CurrentRequestRequireCount() const;
    // The id of the player's own request, for a post about it; empty for others.
    Text RequestId_Nimbo() const;
    // Called when the player has shared the request with this id. After a reload of the board it may be a new object.
    void UpdateByShareTimeLine(const Text& requestId, int64_t time);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    void OnButton_RequestAccept();
    void OnButton_RequestReceive();
    void OnButton_RequestGiveUp();
    void OnButton_ShowGetItemInfo();
    // Shows the villager's line for two seconds, and then a small balloon. A tap on that repeats the line.
    void OnButton_NpcDialogueSelfDisable();
    void OnButton_Share();
    void OnButton_Share_Disable();

    // Set by the layout.
    Ref<VtObjectHandler> m_CharacterObjectHandler, m_ItemObjectHandler;
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<Label> m_ItemCountLabel;
    Ref<Node> m_CountEffect;  // the event has lowered the count
    List<Ref<VtUIRewardInfoSetter>> m_Rewards;
    Ref<Node> m_NpcDialogue, m_ReplyNpcDialogue;
    Ref<VtUIFace> m_Face;

private:
    void Show(Request request, eRequestType type);
    void UpdateButtons();
    void HideButtons();
    void SayNpcLine(const Text& line);
    void NotUseDialogue();
    Routine _AfterAcceptProcess(float seconds);
    void FinishThanks();

    Request m_CurrentRequestItem;
    std::vector<RewardActionInfo> shownRewards;
    std::optional<RequestThanks> pendingThanks;
};
