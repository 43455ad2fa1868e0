/*
 * Presents one request at a time, from the player, a friend or a villager, and plays out its
 * delivery. The three setters prepare the character and pass the request to Show, which stores it,
 * flags the kind of requester in the shared CDRequestInfo and refreshes the window through
 * UpdateUIByItemChange. That refresh also runs when items change. A delivery calls for TakeRewards
 * before the bag changes and AfterAcceptProcess afterwards. From then until FinishThanks,
 * pendingThanks is set and holds the refresh back. FinishThanks runs after a short wait or when
 * the window hides, whichever comes first.
 */
#include "game/quest/board/VtUIWindowRequestInfo.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/ItemsChanged.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/quest/board/VtUILayoutRequestSlots.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/server/IsLive.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/profile/VtUIFace.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "net/VtNetConstants.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDRequestInfo, Context, OBSERVED(RequesterName), OBSERVED(NpcScript), OBSERVED(IsShowMeWidget),
         OBSERVED(IsShowFriendWidget), OBSERVED(IsShowNpcWidget), OBSERVED(IsShowAcceptButton),
         OBSERVED(IsShowReadyButton), OBSERVED(IsShowCancelButton), OBSERVED(IsShowMeCancelButton),
         OBSERVED(IsShowMeOKButton), OBSERVED(IsEnableShareButton))
DESCRIBE(VtUIWindowRequestInfo, VtUIWindow, FIELD(m_CharacterObjectHandler), FIELD(m_ItemObjectHandler),
         FIELD(m_BaseItemInfo), FIELD(m_ItemCountLabel), FIELD(m_CountEffect), FIELD(m_Rewards), FIELD(m_NpcDialogue),
         FIELD(m_ReplyNpcDialogue), FIELD(m_Face))
HANDLERS(VtUIWindowRequestInfo, HANDLER(OnButton_RequestAccept), HANDLER(OnButton_RequestReceive),
         HANDLER(OnButton_RequestGiveUp), HANDLER(OnButton_ShowGetItemInfo), HANDLER(OnButton_NpcDialogueSelfDisable),
         HANDLER(OnButton_Share), HANDLER(OnButton_Share_Disable))

namespace {

// The two villager times are equal, so a line of thanks stays up for the whole wait before
// FinishThanks. Raise both together, or the balloon will change before the wait ends.
constexpr float NpcLineSeconds = 2, NpcThanksSeconds = 2, FriendThanksSeconds = 1;
// The tag under which the delayed end of a villager's line is scheduled, so that CancelCalls can
// find it.
constexpr std::string_view NpcLineEnds = "NpcDialogueSelfDisable";

}  // namespace

// Moves both times back by the reset hour and then compares calendar days, so a "day" runs from
// reset to reset. With a reset hour of 5, a share at 04:59 Korean time moves to 23:59 of the day
// before, while 05:00 moves to 00:00 of the same date. The share then belongs to an earlier day,
// and the button is enabled again.
void CDRequestInfo::SetShareButton(int64_t shareTime) {
    const TimeSpan untilReset = std::chrono::hours(VtServerConstants::Get().DAILY_RESET_TIME());
    const auto dayOf = [untilReset](Date korean) { return (korean - untilReset).StartOfDay(); };
    SetIsEnableShareButton(shareTime == 0 || dayOf(VtUtil::UnixTimeStampToKstTime(shareTime)) <
                                                 dayOf(VtNetworkState::CalculateServerKstNow()));
}

void VtUIWindowRequestInfo::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The refresh is tied to the Request mode. It can arrive before a request has been set, which
    // is why UpdateUIByItemChange checks for one.
    ListenToItems(eVtUIMode::Request, {this, &VtUIWindowRequestInfo::UpdateUIByItemChange});
}

// Shows the villager's line again, because hiding the window has removed the line.
void VtUIWindowRequestInfo::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (CDRequestInfo::Get()->IsShowNpcWidget()) OnButton_NpcDialogueSelfDisable();
}

// Shows a clone of the player's own character, with no face picture and no speech balloons.
void VtUIWindowRequestInfo::SetRequestInfoByUser(Request request) {
    VtUtil::SetActive(m_Face.Get(), false);
    NotUseDialogue();
    if (m_CharacterObjectHandler) {
        m_CharacterObjectHandler->SetDisplayType(VtObjectHandler::eDisplay::CloneMyChar);
        m_CharacterObjectHandler->SpawnObject();
    }
    Show(std::move(request), eRequestType::Me);
}

void VtUIWindowRequestInfo::SetRequestInfoByNpc(Request request) {
    const Row<DBC_RequestData> row = request->NpcRequestData();
    const Row<DBC_NpcData> npc = row ? DBC_NpcData::GetData(row->NpcId, true) : nullptr;
    // Without its data row, a villager's request is dropped here, before the window or the shared
    // context has been touched. A missing villager row is tolerated and gives an empty name.
    if (!row) return;
    NotUseDialogue();  // hides the speech balloons until the villager speaks
    VtUtil::SetActive(m_Face.Get(), false);
    CDRequestInfo::Get()->SetRequesterName(npc ? npc->GetNpcName() : "");
    if (m_CharacterObjectHandler) m_CharacterObjectHandler->SetDisplayType(VtObjectHandler::eDisplay::CustomCharWithID);
    // Reads the request, so it has to come before Show, which takes the pointer over by move.
    ShowRequestingNpc(m_CharacterObjectHandler.Get(), *request, nullptr);
    Show(std::move(request), eRequestType::Npc);
    // Comes after Show, which may open the window and so start the line stored earlier. SayNpcLine
    // then replaces the text and restarts the two seconds.
    SayNpcLine(row->GetNpcScript());
}

void VtUIWindowRequestInfo::SetRequestInfoByFriend(Request request, const Box<UserProfile>& profile,
                                                   const List<UserDressroomItem>& equipedDressroomItems) {
    CDRequestInfo::Get()->SetRequesterName(VtUtil::AsWritten(request->NickName()));
    NotUseDialogue();
    VtUtil::SetActive(m_Face.Get(), !VtUIWindowRequest::IsVisiting());  // not needed in the friend's own home
    // A request carries its friend in one of two forms, and nimboFriendInfo wins if it is set. The
    // profile and dressroom arguments are used with that form alone; the other form brings its own
    // FriendChar, which may be null.
    if (request->nimboFriendInfo) {
        if (m_Face) m_Face->Show(*request->nimboFriendInfo);
        VtUtil::SetFriendChar(m_CharacterObjectHandler.Get(), profile.Get(), equipedDressroomItems);
    } else if (const std::shared_ptr<VtFriendInfo>& friendInfo = request->friendInfo) {
        if (m_Face) m_Face->Show(*friendInfo);
        if (friendInfo->FriendChar) VtUtil::SetFriendChar(m_CharacterObjectHandler.Get(), *friendInfo->FriendChar);
    }
    Show(std::move(request), eRequestType::Friend);
}

// The shared last step of the three setters. The widget flags are set before the refresh, because
// UpdateButtons reads IsShowMeWidget to tell the player's own request from the others. Exactly one
// of the three flags ends up true for a Me, Friend or Npc request.
void VtUIWindowRequestInfo::Show(Request request, eRequestType type) {
    m_CurrentRequestItem = std::move(request);
    CDRequestInfo& info = *CDRequestInfo::Get();
    info.SetIsShowMeWidget(type == eRequestType::Me);
    info.SetIsShowFriendWidget(type == eRequestType::Friend);
    info.SetIsShowNpcWidget(type == eRequestType::Npc);
    SetContext(CDRequestInfo::Get());
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(m_CurrentRequestItem->ItemId(), true))
        VtUtil::SetItemInfo(m_ItemObjectHandler.Get(), m_BaseItemInfo.Get(), item);
    UpdateUIByItemChange();
    if (VtUIMode::Current() == eVtUIMode::Request) ShowWindow();
}

void VtUIWindowRequestInfo::UpdateUIByItemChange() {
    // A delivery changes the bag while the requester is still saying thanks. Without the check on
    // pendingThanks, the resulting refresh would bring back the buttons and the count that
    // HideButtons has just removed.
    if (!m_CurrentRequestItem || pendingThanks) return;
    ShowRequestCount(m_ItemCountLabel.Get(), m_CountEffect.Get(), *m_CurrentRequestItem);
    // Kept so that TakeRewards can later hand over the same rewards that the player saw here.
    shownRewards = ShowRequestRewards(m_Rewards, *m_CurrentRequestItem);
    UpdateButtons();
    EventExecuteUpdateInfo();
}

// Shows the buttons for the current request. In a friend's home, only the Accept button can appear.
void VtUIWindowRequestInfo::UpdateButtons() {
    CDRequestInfo& info = *CDRequestInfo::Get();
    const CDRequestItem& request = *m_CurrentRequestItem;
    // Ownership comes from the widget flag that Show has set, not from the request itself.
    const bool isMine = info.IsShowMeWidget(), isAtHome = !VtUIWindowRequest::IsVisiting();
    const bool isDone = request.RequestState == eOtherRequestState::AlreadyDone;
    info.SetIsShowMeOKButton(isMine && isDone);
    info.SetIsShowMeCancelButton(isMine && !isDone);
    // For requests from others, Accept and Ready exclude each other: IsReady picks Accept, and
    // otherwise Ready appears, though not during a visit.
    info.SetIsShowAcceptButton(!isMine && request.IsReady());
    info.SetIsShowReadyButton(!isMine && !request.IsReady() && isAtHome);
    // Declining is limited to requests whose place is Room.
    info.SetIsShowCancelButton(!isMine && isAtHome && request.RequestPlaceType == eRequestPlaceType::Room);
    // Without a UserRequest there is no share time, so 0 is passed, which enables the share
    // button.
    info.SetShareButton(request.UserRequest ? request.UserRequest->shareTime : 0);
}

// Hides the buttons and the item count after a delivery, while the requester says thanks.
void VtUIWindowRequestInfo::HideButtons() {
    CDRequestInfo& info = *CDRequestInfo::Get();
    info.SetIsShowAcceptButton(false);
    info.SetIsShowReadyButton(false);
    info.SetIsShowCancelButton(false);
    VtUtil::SetLabelText(m_ItemCountLabel.Get(), "");
    VtUtil::SetActive(m_CountEffect.Get(), false);
}

// Unlike Show, this opens the window whatever the current mode is. It refreshes first, because
// items may have changed since the request was last shown. Without a stored request it does
// nothing.
void VtUIWindowRequestInfo::ShowWindowForce() {
    if (!m_CurrentRequestItem) return;
    UpdateUIByItemChange();
    ShowWindow();
}

int32_t VtUIWindowRequestInfo::CurrentRequestRequireCount() const {
    // Gives 0 when no request has been set yet.
    return m_CurrentRequestItem ? m_CurrentRequestItem->ItemCount() : 0;
}

Text VtUIWindowRequestInfo::RequestId_Nimbo() const {
    return m_CurrentRequestItem && m_CurrentRequestItem->UserRequest ? m_CurrentRequestItem->UserRequest->id : "";
}

void VtUIWindowRequestInfo::UpdateByShareTimeLine(const Text& requestId, int64_t time) {
    if (RequestId_Nimbo() == requestId) m_CurrentRequestItem->UserRequest->shareTime = time;
    UpdateUIByItemChange();
}

// What the villager says

void VtUIWindowRequestInfo::SayNpcLine(const Text& line) {
    // The script is set before the balloon appears, so that the balloon opens with the new text.
    // OnShowAfter relies on this stored script to repeat the line.
    CDRequestInfo::Get()->SetNpcScript(VtString::GetWithFormat(line));
    OnButton_NpcDialogueSelfDisable();
}

// Swaps the two balloons at once and schedules the opposite swap. Cancelling the earlier call
// first matters when one line replaces another: if a line starts at 0 seconds and the next at 1.5,
// the old call would cut the new line off at 2.0 instead of letting it last until 3.5.
void VtUIWindowRequestInfo::OnButton_NpcDialogueSelfDisable() {
    VtUtil::SetActiveWithTweenPlayer(m_NpcDialogue.Get(), true);
    VtUtil::SetActiveWithTweenPlayer(m_ReplyNpcDialogue.Get(), false);
    CancelCalls(NpcLineEnds);
    const auto end = [this] {
        VtUtil::SetActiveWithTweenPlayer(m_NpcDialogue.Get(), false);
        VtUtil::SetActiveWithTweenPlayer(m_ReplyNpcDialogue.Get(), true);
    };
    CallLater(NpcLineSeconds, end, NpcLineEnds);
    EventExecuteUpdateInfo();
}

// The scheduled end of a line is cancelled before the balloons are hidden. Otherwise it would run
// later and show the reply balloon again, possibly for a different request.
void VtUIWindowRequestInfo::NotUseDialogue() {
    CancelCalls(NpcLineEnds);
    for (const Ref<Node>& balloon : {m_NpcDialogue, m_ReplyNpcDialogue})
        VtUtil::SetActiveWithTweenPlayer(balloon.Get(), false, true);
}

// After a delivery

RewardFlight VtUIWindowRequestInfo::TakeRewards() const {
    RewardFlight gains;
    gains.Hold(Ref_RewardType::ITEM);  // freezes the bag's gauge in the HUD
    // Uses the list stored by the last refresh rather than working the rewards out again, so what
    // flies matches what was shown.
    gains.Add(shownRewards);
    return gains;
}

void VtUIWindowRequestInfo::AfterAcceptProcess(RequestThanks thanks) {
    // An id of 0 marks a request that is not a villager's, so row stays null. The animation, the
    // spoken line and the length of the wait below depend on row.
    const Row<DBC_RequestData> row =
        thanks.requestDataId == 0 ? nullptr : DBC_RequestData::GetData(thanks.requestDataId, true);
    pendingThanks = std::move(thanks);
    // With no window on screen there is nobody to say thanks, so the results are announced at
    // once. pendingThanks must already be set here, because FinishThanks takes its data from it.
    if (!IsShowWindow() || !m_CurrentRequestItem) return FinishThanks();
    HideButtons();
    // A villager's row names its own animation of thanks; other requesters use the common one.
    if (m_CharacterObjectHandler)
        m_CharacterObjectHandler->SettingStartAnimInfo(
            row ? std::string(row->ThankAnimName) : VtNetConstants::REQUEST_ACCEPT_RESULT_ANIMNAME, {},
            ePlayType::AutoSetting, true);
    if (row) SayNpcLine(row->GetNpcThankScript());
    if (VtUIPanelResultObjMgr* effects = VtUIPanelResultObjMgr::Get(); effects && m_BaseItemInfo)
        effects->QuestItemMinus(m_CurrentRequestItem->ItemId(), m_CurrentRequestItem->ItemCount(),
                                m_BaseItemInfo->GetNode().GetPosition());
    // Uses pendingThanks, because the parameter was moved from above.
    pendingThanks->gains.Fly(GetNode().GetPosition());
    Start(_AfterAcceptProcess(row ? NpcThanksSeconds : FriendThanksSeconds));
}

// If the window closes during the wait, OnHideAfter calls FinishThanks.
Routine VtUIWindowRequestInfo::_AfterAcceptProcess(float seconds) {
    // Both locals live as long as the routine, so input and the back button stay blocked during
    // the wait and are released when the routine ends.
    const VtUIInputLock lock(eVtLock::RequestAccept);
    const VtUIBackButtonHandler::BlockExecuteBackButtonHandler block;
    co_await Seconds(seconds);
    FinishThanks();
}

void VtUIWindowRequestInfo::FinishThanks() {
    // Empties pendingThanks while taking its value. A second call, from the routine or from
    // OnHideAfter, then finds nothing and returns, so levels and mail are announced once. It also
    // lets UpdateUIByItemChange work again before the board is updated.
    const std::optional<RequestThanks> thanks = std::exchange(pendingThanks, std::nullopt);
    if (!thanks) return;
    // The board is updated only if it is on screen; the announcements below do not depend on it.
    if (VtUIWindowRequest* board = VtUIMode::WindowRequestMain().IfShown()) board->UpdateByRequestAccept();
    CDLevelUpResult& levelUp = *CDLevelUpResult::Get();
    levelUp.ShowWindowByRequestAccept_Nimbo(thanks->levelUps);
    if (thanks->developerLevelUp) levelUp.ShowLevelUpInfo(*thanks->developerLevelUp);
    if (thanks->IsAddPost) VtString::MsgBox(Ref_MessageBox::Store_Failed_SendTo_Mailbox);
}

// Hiding ends both delayed activities: the balloon swap is cancelled, and thanks that are still
// waiting are finished right away.
void VtUIWindowRequestInfo::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    NotUseDialogue();
    FinishThanks();
}

// Buttons

void VtUIWindowRequestInfo::OnButton_RequestAccept() {
    // While thanks are pending, the stored request is the one just delivered, so a second tap must
    // not send it again.
    if (m_CurrentRequestItem && !pendingThanks) VtTask::Request(VtRequest::_Accept_Request(m_CurrentRequestItem));
}

// With the live service, the items come by mail, so the button only reloads the board.
void VtUIWindowRequestInfo::OnButton_RequestReceive() {
    if (!m_CurrentRequestItem) return;
    if (IsLive()) CloseWindow();
    VtTask::Request(IsLive() ? VtRequest::_Get_Request_List(true) : VtRequest::_Receive_Request(m_CurrentRequestItem));
}

void VtUIWindowRequestInfo::OnButton_RequestGiveUp() {
    if (!m_CurrentRequestItem) return;
    // The lambda holds its own shared pointer. If the window has moved on to another request by
    // the time the player answers, the one that was asked about is still the one given up.
    const auto giveUp =
        OnOkYes(this, [request = m_CurrentRequestItem] { VtTask::Request(VtRequest::_GiveUp_Request(request)); });
    // For the player's own request, the question also names the commission in gold. The action
    // after a yes is the same in both cases.
    if (CDRequestInfo::Get()->IsShowMeWidget())
        VtString::MsgBox(Ref_MessageBox::Request_Cancel_Ask, giveUp, m_CurrentRequestItem->CommissionValue(),
                         VtUtil::GetPriceName(Ref_PriceType::GOLD));
    else
        VtString::MsgBox(Ref_MessageBox::Request_GiveUp_Ask, giveUp);
}

// Shows information about the item. In a friend's home, the links to the item's sources are hidden, because they would
// end the visit.
void VtUIWindowRequestInfo::OnButton_ShowGetItemInfo() {
    VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo();
    if (!m_CurrentRequestItem || !info) return;
    if (IsLive()) TallyPlayManager::Instance().TPStashPet_RequestAccept(*m_CurrentRequestItem);
    info->SetShowItemInfo({.Item_ID = m_CurrentRequestItem->ItemId(),
                           .Item_State = VtUIWindowRequest::IsVisiting() ? eItemState::None : eItemState::IsGetItem});
}

void VtUIWindowRequestInfo::OnButton_Share() {
    VtUIWindowTimelineWrite* post = VtUIMode::WindowTimelineWrite();
    if (m_CurrentRequestItem && post) post->SetGameFeedWrite_Request(Ref_GameFeed::REQUEST, *m_CurrentRequestItem);
}

void VtUIWindowRequestInfo::OnButton_Share_Disable() { VtString::MsgBox(Ref_MessageBox::Request_Gamefeed_Faliled); }
