// The window with the details of one request: the requester, the item and the rewards. After a delivery, the requester
// says thanks, and the rewards fly to the HUD.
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
    // The buttons and what they do.
    OBSERVABLE(bool, IsShowAcceptButton, false)    // this button hands over the items
    OBSERVABLE(bool, IsShowReadyButton, false)     // this button shows where to get the items
    OBSERVABLE(bool, IsShowCancelButton, false)    // this button declines the request
    OBSERVABLE(bool, IsShowMeCancelButton, false)  // this button withdraws the player's own request
    OBSERVABLE(bool, IsShowMeOKButton, false)      // this button confirms that the player's own request was fulfilled
    OBSERVABLE(bool, IsEnableShareButton, false)   // this button shares the request with friends

    // A request can be shared once between two daily resets. shareTime is when it was last shared; 0 for never.
    void SetShareButton(int64_t shareTime);
};

// The results of a delivery. The window shows `gains` at once. After the requester's thanks, the window announces new
// levels and a reward that came by mail.
struct RequestThanks {
    RewardFlight gains;
    int32_t requestDataId = 0;  // for a villager's request; otherwise 0
    List<LevelUpInfo> levelUps = {};
    Box<ResLevelUpInfo> developerLevelUp = {};
    bool IsAddPost = false;  // a reward had no room in the bag and came by mail
};

class VtUIWindowRequestInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequestInfo)

public:
    using Request = std::shared_ptr<CDRequestItem>;

    // These three set the request that the window shows. They open the window only if the current mode is Request.
    void SetRequestInfoByUser(Request request);
    void SetRequestInfoByNpc(Request request);
    void SetRequestInfoByFriend(Request request, const Box<UserProfile>& profile,
                                const List<UserDressroomItem>& equipedDressroomItems);
    // Opens the window again with the request that it showed last.
    void ShowWindowForce();

    // Returns the shown rewards. Call this before the bag changes, so that the HUD's gauge waits for the flying icons.
    RewardFlight TakeRewards() const;
    // The requester says thanks, which takes a second or two. Then the board is updated, and a new level is announced.
    void AfterAcceptProcess(RequestThanks thanks);

    void UpdateUIByItemChange();
    // How many items the shown request asks for.
    int32_t CurrentRequestRequireCount() const;
    // The shown request's id on the game server; empty for a villager's request.
    Text RequestId_Nimbo() const;
    // Called when the player has shared a request. If the window shows this request, stores the time and updates the
    // share button.
    void UpdateByShareTimeLine(const Text& requestId, int64_t time);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    void OnButton_RequestAccept();
    void OnButton_RequestReceive();
    void OnButton_RequestGiveUp();
    void OnButton_ShowGetItemInfo();
    // Shows the villager's line for two seconds. A tap on m_ReplyNpcDialogue shows the line again.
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
