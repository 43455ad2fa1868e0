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
    // The buttons, in this order: hand over the items, find out where to get them, decline, take back the player's own
    // request, close it when it is done, and share it with friends.
    OBSERVABLE(bool, IsShowAcceptButton, false)
    OBSERVABLE(bool, IsShowReadyButton, false)
    OBSERVABLE(bool, IsShowCancelButton, false)
    OBSERVABLE(bool, IsShowMeCancelButton, false)
    OBSERVABLE(bool, IsShowMeOKButton, false)
    OBSERVABLE(bool, IsEnableShareButton, false)

    // A request can be shared once between two daily resets. shareTime is when it was last shared; 0 for never.
    void SetShareButton(int64_t shareTime);
};

// What a delivery has brought. The window shows the gains at once, and the rest a few seconds later.
struct RequestThanks {
    RewardFlight gains;
    int32_t requestDataId = 0;  // the villager's request; 0 for a player's
    List<LevelUpInfo> levelUps = {};
    Box<ResLevelUpInfo> developerLevelUp = {};
    bool IsAddPost = false;  // a reward had no room in the bag and came by mail
};

class VtUIWindowRequestInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequestInfo)

public:
    using Request = std::shared_ptr<CDRequestItem>;

    // These three show a request, and open the window.
    void SetRequestInfoByUser(Request request);
    void SetRequestInfoByNpc(Request request);
    void SetRequestInfoByFriend(Request request, const Box<UserProfile>& profile,
                                const List<UserDressroomItem>& equipedDressroomItems);
    // Opens the window again with the last request.
    void ShowWindowForce();

    // Returns the shown rewards, whose icons can then fly from the window to the HUD. Call it before the reply is
    // applied.
    RewardFlight TakeRewards() const;
    // Shows the thanks for a second or two. Then the board is updated, and a new level is announced.
    void AfterAcceptProcess(RequestThanks thanks);

    void UpdateUIByItemChange();
    // How many items the shown request asks for.
    int32_t CurrentRequestRequireCount() const;
    // The shown request's id on the game server; empty for a villager's request.
    Text RequestId_Nimbo() const;
    // Called when the player has shared the request with this id. The board and this window may hold different objects
    // for the same request, so the window updates its own.
    void UpdateByShareTimeLine(const Text& requestId, int64_t time);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    void OnButton_RequestAccept();
    void OnButton_RequestReceive();
    void OnButton_RequestGiveUp();
    void OnButton_ShowGetItemInfo();
    // Shows the villager's line for two seconds, and then a small balloon. A tap on the balloon repeats the line.
    void OnButton_NpcDialogueSelfDisable();
    void OnButton_Share();
    void OnButton_Share_Disable();

    // Set by the layout.
    Ref<VtObjectHandler> m_CharacterObjectHandler, m_ItemObjectHandler;
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<Label> m_ItemCountLabel;
    Ref<Node> m_CountEffect;  // shown while an event lowers the number of items to hand in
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
