/*
 * Fills the request board's window and keeps it current. The requests come from CDRequest:
 * SetRequestList puts them in display order into ItemDatas, and UpdateLayoutScroll turns these
 * into rows of cells. Changes of items, fulfilled requests and blocked players lead to
 * SetByUpdateList, which rebuilds the list before it deals with a pending highlight. Callers set
 * flags before they open the board to choose whose requests it shows and what opens on top of it.
 * These flags last until they are used or until the board's mode ends.
 */
#include "game/quest/board/VtUIWindowRequest.h"

#include "core/settings/Constants.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Slider.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/ItemsChanged.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/quest/board/VtUIWindowRequestEventTooltip.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/quest/board/VtUIWindowRequestSelect.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowRequest, VtUIWindow, FIELD(RequestLayout), FIELD(HottimeInfo), FIELD(HottimeProgressBar),
         FIELD(m_GiveUpAllWidget), FIELD(m_EmptyWidget))
HANDLERS(VtUIWindowRequest, HANDLER(OnButton_GiveUpAllRequest), HANDLER(OnButton_ShowHotTime))

bool VtUIWindowRequest::IsVisiting() {
    // During a visit, IsOpenRequestInFriendHome means that the window shows the player's own board.
    const VtUIWindowRequest* board = VtUIMode::WindowRequestMain();
    // If there is no board window, being in a friend's home is enough to count as a visit.
    return ObjectManager::GetCurFieldType() == FieldType::FriendHome && !(board && board->IsOpenRequestInFriendHome);
}

void VtUIWindowRequest::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The player's items decide which requests are ready, and so also the order of the list.
    // That's why a change of items rebuilds the whole list, with the scroll position kept.
    ListenToItems(eVtUIMode::Request, {this, [this] { SetByUpdateList(true); }});
}

// Shows the loaded requests at once, and then loads the newest ones.
void VtUIWindowRequest::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    OnUpdateUI();  // updates the event's bar before the window appears
    // The scroll position survives only a return to this window; a fresh opening starts without a
    // saved one.
    SetRequestList(WindowReturn::IsNow());
    // A friend's requests were loaded when the visit began.
    if (!IsVisiting()) VtTask::Request(VtRequest::_Get_Request_List(true));
}

// Opens the details of a new request, if there is one. Otherwise, may start the board's tutorial.
void VtUIWindowRequest::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // Must be read before std::exchange clears IsOpenRequestInfoWindow below. Otherwise, the
    // tutorial could start underneath the details window.
    const bool isCovered = IsOpenGetItem || IsOpenRequestInfoWindow;
    if (VtTutorialManager* tutorials = isCovered ? nullptr : VtTutorialManager::GET())
        tutorials->CheckTutorial_OpenUI("Request_main");
    VtUIWindowRequestInfo* info =
        std::exchange(IsOpenRequestInfoWindow, false) ? VtUIMode::WindowRequestInfo().Get() : nullptr;
    if (info && !info->IsShowWindow()) info->ShowWindowForce();
}

// Whether the board shows the event: only at home and on the square, and not in a tutorial.
bool VtUIWindowRequest::IsEnableEvent() {
    const FieldType field = ObjectManager::GetCurFieldType();
    return CDRequest::Get()->EnableEvent() && !Constants::IsStartTutorial &&
           (field == FieldType::Velmora || field == FieldType::Square);
}

void VtUIWindowRequest::OnUpdateUI() {
    const CDRequest& board = *CDRequest::Get();
    const bool hasEvent = IsEnableEvent();
    VtUtil::SetActive(HottimeInfo.Get(), hasEvent);
    // A total time of 0 would make this a division by zero, so the bar then keeps its last value.
    if (hasEvent && HottimeProgressBar && board.EventTotalTime() > 0)
        HottimeProgressBar->SetValue(board.EventRemainTime() / board.EventTotalTime());
}

void VtUIWindowRequest::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // While the request mode still exists, the flags must stay, because OpenSelection reads
    // IsOpenGetItem later. IsOpenRequestInfoWindow isn't reset below, as OnShowAfter has its own
    // reset for it.
    if (VtUtil::IsExistModeNow({eVtUIMode::Request})) return;
    // Resets what the caller set before it opened the board, so that the next opening isn't affected.
    IsOpenRequestInFriendHome = IsOpenGetItem = false;
    FocusIndicatorOption.reset();
}

void VtUIWindowRequest::ClearLayoutScrollView(bool withDrawData) {
    if (RequestLayout) RequestLayout->ClearLayout(withDrawData);
    // Happens whatever withDrawData says. The layout was given shared pointers to the same
    // entries, so those it still holds stay valid.
    ItemDatas.clear();
}

void VtUIWindowRequest::SetByUpdateList(bool IsSaveScroll) {
    // The list comes first: CheckFocusIndicator searches the layout items that this call creates.
    SetRequestList(IsSaveScroll);
    CDRequest::Get()->ChangeAnimObject();
    CheckFocusIndicator();
    EventExecuteUpdateInfo();
}

void VtUIWindowRequest::UpdateByRequestAccept() {
    SetByUpdateList(true);
    CloseWindow(VtUIMode::WindowRequestInfo().IfShown());
}

void VtUIWindowRequest::UpdateByRequestPush(const Text& requestId) {
    // The same request can be in the player's list, in the visited friend's list, or in both. It's
    // marked in the first and removed from the second. If neither knows it, nothing needs an
    // update.
    const CDRequest::Item* item = CDRequest::Get()->NimboFriendRequests.Find(requestId);
    if (item) (*item)->RequestState = eOtherRequestState::AlreadyDone;
    CDFriendHome* host = VtGlobalUserMgr::Get()->FriendData();
    // The removal has to run even if item was found, so don't merge this call into the condition
    // below, where it would be skipped.
    const bool wasAtHost = host && host->RemoveNimboFriendRequest(requestId);
    if (!item && !wasAtHost) return;
    if (IsShowWindow())
        SetByUpdateList(true);
    else
        CDRequest::Get()->ChangeAnimObject();
    // Closes the details only if they show this very request; details of another one stay open.
    VtUIWindowRequestInfo* details = VtUIMode::WindowRequestInfo().IfShown();
    if (details && details->RequestId_Nimbo() == requestId) details->CloseWindow();
}

void VtUIWindowRequest::RemoveRequestByBlock(const Text& playerId) {
    CDRequest::Get()->RemoveNimboFriendRequestByPlayerId(playerId);
    SetByUpdateList(true);
}

// Lists the requests. On the square, other players' requests come before the villagers' requests. Elsewhere, it's the
// other way round.
void VtUIWindowRequest::SetRequestList(bool IsSaveScroll) {
    CDRequest::Get()->SetSkinByFieldType();
    SetContext(CDRequest::Get());
    VtUtil::SetActive(m_GiveUpAllWidget.Get(), !IsVisiting());
    ItemDatas.clear();
    const CDRequest& board = *CDRequest::Get();
    // Each rebuild makes new draw data, so a highlight set on the old entries is lost unless it's
    // set again.
    const auto add = [this](const CDRequest::Item& item) { ItemDatas.push_back(std::make_shared<SlotData>(item)); };
    CDRequest::Items requests = IsVisiting() ? board.GetFriendRequests() : board.GetRequests(eRequestType::Friend);
    if (!IsVisiting()) {
        const CDRequest::Items own = board.GetRequests(eRequestType::Me), npcs = board.GetRequests(eRequestType::Npc);
        // The player's own requests go straight into ItemDatas. The sorting below doesn't reach
        // them, so they stay on top even while they wait.
        std::ranges::for_each(own, add);
        // A null entry is a free slot. With a limit of 3 and 1 own request, two are added; at or
        // above the limit, none.
        for (auto left = VtServerConstants::Get().REQUEST_MY_LIMIT_COUNT() - std::ssize(own); left > 0; --left)
            add(nullptr);
        // Puts requests from the square before those of other players. For example, friend F1,
        // square S1, friend F2 becomes S1, F1, F2. A villager N1 is then added at the end on the
        // square, and at the front elsewhere.
        std::ranges::stable_partition(
            requests, [](const CDRequest::Item& item) { return item->RequestPlaceType == eRequestPlaceType::Square; });
        requests.insert(board.IsSquareFieldType() ? requests.end() : requests.begin(), npcs.begin(), npcs.end());
        std::erase_if(requests, [](const CDRequest::Item& item) { return item->RequestType == eRequestType::None; });
    }
    // Moves waiting requests to the end and returns where they begin. The next partition works
    // only in front of that point, so a waiting request can't move up. Waiting A, open B, ready C,
    // open D becomes B, C, D, A and then C, B, D, A. Both steps are stable, which keeps the order
    // by place within each group.
    const auto firstResting = std::ranges::stable_partition(requests, [](const CDRequest::Item& item) {
                                  return item->RequestState != eOtherRequestState::Wait;
                              }).begin();
    std::stable_partition(requests.begin(), firstResting, [](const CDRequest::Item& item) { return item->IsReady(); });
    std::ranges::for_each(requests, add);
    VtUtil::SetActive(m_EmptyWidget.Get(), ItemDatas.empty());
    UpdateLayoutScroll(IsSaveScroll);
}

// Null must map to the player's cell: its click handler accepts a free slot, while the handler of
// the friend's cell reads the request without a check.
static const Type& CellOf(const CDRequestItem* request) {
    if (!request) return VtUILayoutRequestUserSlot::type;
    if (request->RequestType == eRequestType::Npc) return VtUILayoutRequestNpcSlot::type;
    return request->RequestType == eRequestType::Me ? VtUILayoutRequestUserSlot::type
                                                    : VtUILayoutRequestFriendSlot::type;
}

void VtUIWindowRequest::UpdateLayoutScroll(bool IsSaveScroll) {
    if (!RequestLayout) return;
    // The position has to be noted before the rebuild starts, and is applied only after the
    // refresh at the end, when the new rows exist.
    IsSaveScroll ? RequestLayout->ShowPositionToStartPosition() : RequestLayout->ClearStartPosition();
    RequestLayout->BeginLayoutScroll(eVtLayoutDir::Vertical, !IsSaveScroll);
    // At least 1, since a step of 0 would never end the loop. With 7 entries and 3 in a line, rows
    // start at 0, 3 and 6, and the last row holds one cell.
    const size_t inLine = size_t(std::max(RequestLayout->AutoLayoutItemCountForLine, 1));
    for (size_t first = 0; first < ItemDatas.size(); first += inLine) {
        RequestLayout->BeginHorizontal({}, eVtLayoutAlign::Left);
        for (size_t i = first; i < std::min(first + inLine, ItemDatas.size()); ++i)
            RequestLayout->AddItem(CellOf(ItemDatas[i]->cdRequestItem.get()), ItemDatas[i]);
        RequestLayout->EndHorizontal();
    }
    RequestLayout->EndLayoutScroll();
    RequestLayout->RefreshScrollView(true);
    RequestLayout->ApplyStartPosition();
}

void VtUIWindowRequest::SetFocusIndicator(eVtIndicatorOption option) { FocusIndicatorOption = option; }

void VtUIWindowRequest::CheckFocusIndicator() {
    // Takes the option out, so that one call of SetFocusIndicator gives one highlight and later
    // updates don't scroll the list again.
    const std::optional<eVtIndicatorOption> option = std::exchange(FocusIndicatorOption, std::nullopt);
    if (!option || !RequestLayout) return;
    std::vector<VtUILayout::Item> own;
    for (const VtUILayout::Item& item : RequestLayout->GetLayoutItems()) {
        SlotData* data = item->GetDrawData<SlotData>();
        if (!data || !data->cdRequestItem || data->cdRequestItem->RequestType != eRequestType::Me) continue;
        data->IndicatorOption = *option;
        own.push_back(item);
    }
    ScrollToMatches(RequestLayout.Get(), own);
    // Cells that are already on show checked their indicator before the option was written, so
    // they need another update. Cells that spawn later read it from their draw data.
    for (VtUILayoutRequestUserSlot* slot : RequestLayout->FindDrawItems<VtUILayoutRequestUserSlot>(true, false))
        slot->UpdateIndicator();
    if (!own.empty()) return;
    // OpenSelection does nothing without this flag.
    IsOpenGetItem = true;
    OpenSelection();
}

void VtUIWindowRequest::OpenSelection() {
    if (!IsOpenGetItem || !VtUtil::IsExistModeNow({eVtUIMode::Request})) return;
    // If this check returns true, the wish to open the selection is dropped, so a later call
    // doesn't try again. In the other case the flag stays set here.
    if (VtUIGlobalWindowMgr::Get()->IsCheckLimitOption(eVtWindowType::Request_Select, false))
        IsOpenGetItem = false;
    else if (VtUIWindowRequestSelect* selection = VtUIMode::WindowRequestSelect())
        selection->ShowRequestSelectWindow();
}

void VtUIWindowRequest::OnButton_GiveUpAllRequest() {
    // Checked before the question, so that the player isn't asked to confirm something that can't
    // be done. The request itself is sent only after the confirmation.
    if (!CDRequest::Get()->IsPossibleGiveUpRequest()) {
        VtString::MsgBox(Ref_MessageBox::Request_Button_Failed);
        return;
    }
    VtString::MsgBox(Ref_MessageBox::Request_Refusal_Ask,
                     OnOkYes(this, [] { VtTask::Request(VtRequest::_GiveUpAllRequest_Nimbo()); }));
}

void VtUIWindowRequest::OnButton_ShowHotTime() {
    VtUIWindow* tooltip = VtUIMode::WindowRequestEventTooltip();
    // Moved before it's shown, so that the tooltip appears at the event's display from the start.
    if (tooltip && HottimeInfo) tooltip->GetNode().SetPosition(HottimeInfo->GetPosition());
    ShowWindow(tooltip);
}
