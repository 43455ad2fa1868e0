/*
 * Takes an exchange from the chosen items to the opening of the result window. The items, counts,
 * prices and expected rewards live in CDExchangeItem, not in the window; methods here change that
 * object first and then redraw from it. OnButton_ExchangeItem checks the balance and asks for
 * confirmation, and Exchange sends the request. ShowExchangeLoading later runs the progress bar
 * and hands over to VtUIWindowExchangeResult.
 */
#include "game/shop/exchange/VtUIWindowExchangeItem.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Slider.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/shop/exchange/CDExchangeItem.h"
#include "game/shop/exchange/VtRequestExchange.h"
#include "game/shop/exchange/VtUILayoutExchangeSlots.h"
#include "game/shop/exchange/VtUIWindowExchangeItemSelect.h"
#include "game/shop/exchange/VtUIWindowExchangeResult.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/items.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowExchangeItem, VtUIWindow, FIELD(exchangeLoadingTime), FIELD(ExchangeItemLayoutScroll),
         FIELD(RewardItemLayoutScroll), FIELD(LoadingSubState), FIELD(LoadingProgressBar), FIELD(SelectAllSwipeToggle))
HANDLERS(VtUIWindowExchangeItem, HANDLER(OnButton_SelectItem), HANDLER(OnButton_ExchangeItem),
         HANDLER(SetMaxAllSelectCount), HANDLER(ResetAllSelectCount))

// While an object of this class exists, the window shows a progress bar, and all input is blocked.
class VtUIWindowExchangeItem::Working {
public:
    // The body runs after the members are built, so input is already blocked when the bar appears.
    // On destruction the order is reversed: the bar goes first, then the blocks are lifted.
    explicit Working(VtUIWindowExchangeItem& window) : subState(window.LoadingSubState) { Show(true); }
    Working(const Working&) = delete;
    ~Working() { Show(false); }

private:
    void Show(bool isWorking) {
        CDExchangeItem::Get()->SetLoading(isWorking);
        if (subState)
            subState->SetState(isWorking ? eVtUISubState::Exchange_Loading_On : eVtUISubState::Exchange_Loading_Off);
    }

    // Kept here so that the destructor can switch the bar off without using the window. May be
    // null if the layout has no such widget.
    Ref<VtUISubState> subState;
    VtUIBackButtonHandler::BlockExecuteBackButtonHandler noBackKey;
    VtUIInputLock noInput{eVtLock::_Exchange_Loading};
};

void VtUIWindowExchangeItem::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDExchangeItem::Get());
}

void VtUIWindowExchangeItem::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDExchangeItem::Get());
    // The machine can still hold items here, because OnHideAfter keeps them during a visit to the
    // shop. The price is therefore checked again, and the lists are redrawn at their old scroll
    // position.
    CDExchangeItem::Get()->CheckEnoughPrice();
    UpdateExchangeItemLayout(true);
    VtUIWindowRoomTop::ShowOwnMoney(true);
}

void VtUIWindowExchangeItem::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    VtUIWindowRoomTop::ShowOwnMoney(false);
}

// Empties the machine, but not while the player is in the shop to buy gold or gems for the fee.
void VtUIWindowExchangeItem::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (VtUtil::IsExistModeNow({eVtUIMode::Shop_Cash})) return;
    CDExchangeItem::Get()->SetEmpty();
    UpdateExchangeItemLayout(false);
}

void VtUIWindowExchangeItem::OnPause(bool paused) {
    VtUIWindow::OnPause(paused);
    // The member is emptied before the box closes, so it no longer refers to the box during
    // closing. When the window resumes, `msgBox` is left alone.
    if (const Ref<VtUIMessageBox> question = paused ? std::exchange(msgBox, nullptr) : nullptr) question->CloseMsgBox();
}

void VtUIWindowExchangeItem::SetSelectedItemList(const std::vector<std::shared_ptr<VtExchangeData>>& chosen) {
    CDExchangeItem::Get()->SetExchangeItemData(chosen);
    UpdateExchangeItemLayout(false);
}

void VtUIWindowExchangeItem::RemoveExchangeItemData(const CDExchangeItemData& entry) {
    CDExchangeItem::Get()->RemoveExchangeItemData(entry);
    UpdateExchangeItemLayout(true);
}

void VtUIWindowExchangeItem::UpdateExchangeItemLayout(bool keepPosition) {
    const CDExchangeItem& machine = *CDExchangeItem::Get();
    // A replaced or empty list switches the toggle off, because it no longer describes the counts.
    // Removing one of several items leaves the toggle as it is.
    if (SelectAllSwipeToggle && (!keepPosition || machine.ExchangeItemDataList.empty()))
        SelectAllSwipeToggle->Set(false, true);
    FillList<VtUILayoutExchangeListSlot::SlotData>(ExchangeItemLayoutScroll.Get(), keepPosition,
                                                   machine.ExchangeItemDataList);
    std::vector<std::shared_ptr<CDExchangeReward>> rewards;
    for (const auto& [itemId, line] : machine.ItemIDToRewardDic) rewards.push_back(line);
    FillList<VtUILayoutExchangeRewardSlot::ItemSlotData>(RewardItemLayoutScroll.Get(), keepPosition, rewards);
    EventExecuteUpdateInfo();
}

void VtUIWindowExchangeItem::SetAllCounts(bool isMost) {
    CDExchangeItem& machine = *CDExchangeItem::Get();
    // The counts are changed in the machine even if the layout has no list. The rows found
    // afterwards only redraw their amounts, so the list isn't refilled and doesn't scroll. The
    // lower count is the entry's own MinItemCount().
    for (const CDExchangeItem::Entry& entry : machine.ExchangeItemDataList)
        machine.ChangeExchangeItemDataCount(*entry, isMost ? entry->MaxItemCount() : entry->MinItemCount());
    if (!ExchangeItemLayoutScroll) return;
    for (VtUILayoutExchangeListSlot* row :
         ExchangeItemLayoutScroll->FindDrawItems<VtUILayoutExchangeListSlot>(true, false))
        row->SettingAmountUI();
}

// Works in one direction only: raising the last item to its maximum does not switch the toggle on.
void VtUIWindowExchangeItem::OnCountChosen(const CDExchangeItemData& entry) {
    // The argument `true` keeps the toggle from firing its event, which would set the counts of all items to one.
    if (SelectAllSwipeToggle && !entry.IsMaxCount()) SelectAllSwipeToggle->Set(false, true);
}

void VtUIWindowExchangeItem::OnButton_SelectItem() {
    if (VtUIWindowExchangeItemSelect* selection = VtUIMode::WindowExchangeSelect()) selection->ShowItemSelect();
}

void VtUIWindowExchangeItem::OnButton_ExchangeItem() {
    const CDExchangeItem& machine = *CDExchangeItem::Get();
    // A press while the confirmation is still shown is ignored, so a second box can't replace the
    // one that `msgBox` refers to.
    if (!machine.EnableExchangeButton() || (msgBox && msgBox->IsShowState())) return;
    // The fee has a gold part and a cash part, and both must be covered. If gold falls short, cash
    // is not checked.
    if (!VtUtil::CheckBalance(Ref_PriceType::GOLD, machine.TotalPriceValue()) ||
        !VtUtil::CheckBalance(Ref_PriceType::CASH, machine.TotalCashValue()))
        return;
    // The request is built when the player answers, not now, so Exchange reads the items and
    // counts that the machine holds at that moment.
    msgBox = VtString::MsgBox(Ref_MessageBox::ExchangeItem_Confirm, OnOkYes(this, [this] { Exchange(); }));
}

void VtUIWindowExchangeItem::Exchange() {
    List<ExchangeItemReq> items;
    for (const CDExchangeItem::Entry& entry : CDExchangeItem::Get()->ExchangeItemDataList) {
        ExchangeItemReq& item = items.emplace_back();
        item.itemId = entry->ExchangeData->m_itemId;
        item.dressroomItemId = entry->ExchangeData->m_UniqueKey;
        item.count = entry->SelectedItemCount();
    }
    VtTask::Request(VtRequest::RequestExchangeItemList(items));
}

void VtUIWindowExchangeItem::ShowExchangeLoading(RewardFlight wait, UserMoney gained, bool isPartMailed) {
    Start(_ExchangeLoading(std::move(wait), gained, isPartMailed));
}

// The parameters are taken by value because the coroutine goes on after its caller has returned. A
// reference to the caller's variable could dangle after the first `co_await`.
Routine VtUIWindowExchangeItem::_ExchangeLoading(RewardFlight wait, UserMoney gained, bool isPartMailed) {
    {
        // The inner block ends the life of `working` before the result window opens. Without it,
        // the bar and the input block would last until the end of the coroutine.
        const Working working(*this);
        // The minimum of 0.1 seconds keeps the division below valid if the layout sets zero or a
        // negative time.
        const double start = Clock::RealTime(), duration = std::max(exchangeLoadingTime, 0.1f);
        for (double elapsed = 0; elapsed < duration; elapsed = Clock::RealTime() - start) {
            // The bar runs from full to empty. With a duration of 2 seconds, it stands at 1 - 0.5
            // / 2 = 0.75 after half a second. Progress follows real time, so the frame rate
            // doesn't change how long it takes.
            if (LoadingProgressBar) LoadingProgressBar->SetValue(float(1 - elapsed / duration));
            co_await NextFrame();
        }
    }
    // `wait` has kept the HUD's numbers frozen so far. ShowResult keeps them frozen from now on.
    if (VtUIWindowExchangeResult* result = VtUIMode::WindowExchangeResult()) result->ShowResult(gained, isPartMailed);
}
