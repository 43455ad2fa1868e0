/*
 * Steps one notice at a time through showing, waiting and closing, by comparing the game clock
 * with the moment the current status began. Add and Close move the next entry from the queue into
 * Current, and UpdateCtrl puts it on the screen. Init has to run before the first notice, because
 * it supplies the callbacks and the durations.
 */
#include "game/hud/PerfumeNoticeCtrl.h"

#include "engine/scene/Clock.h"
#include "game/dress/CDPerfume.h"
#include "game/dress/perfume/VtUIPerfumeNotice.h"
#include "game/player/CDUser.h"
#include "game/startup/VtGlobalGameStatusMgr.h"

void PerfumeNoticeCtrl::Init(VtUIPerfumeNotice& widget, float duration) {
    NoticeItems.clear();
    ShowFunc = {&widget, &VtUIPerfumeNotice::ShowUI};
    CloseFunc = {&widget, &VtUIPerfumeNotice::CloseUI};
    Duration = duration;
    ShowDuration = widget.ShowDuration();
    CloseDuration = widget.CloseDuration();
}

void PerfumeNoticeCtrl::Add(int32_t itemId, int32_t slotIndex) {
    if (std::ranges::find(NoticeItems, itemId, &NoticeData::ItemId) != NoticeItems.end()) return;
    NoticeItems.push_back({itemId, slotIndex});
    // When nothing is running, the entry is taken at once. Otherwise Close takes it after the
    // notices before it.
    if (!Current && CurrentStatus == NoticeStatus::NONE) Pop();
}

void PerfumeNoticeCtrl::Pop() {
    // The queue must not be empty here. Add has just filled it, and Close checks it first.
    Current = NoticeItems.front();
    NoticeItems.pop_front();
}

void PerfumeNoticeCtrl::UpdateCtrl() {
    if (Current) {
        // Until the game status allows notices, the entry stays in Current and no duration runs.
        if (!VtGlobalGameStatusMgr::CurrentStatusIsAssetBundleAfter()) return;
        ShowFunc(Current->ItemId, Current->SlotIndex);
        Current.reset();
        Enter(NoticeStatus::SHOW);
    }
    // Enter restarts this time, so each duration counts from the start of its own status, not from
    // the start of the notice.
    const double elapsed = Clock::GameTime() - UpdateTime;
    if (CurrentStatus == NoticeStatus::SHOW && elapsed >= ShowDuration)
        Enter(NoticeStatus::WAIT);
    else if (CurrentStatus == NoticeStatus::WAIT && elapsed >= Duration)
        Enter(NoticeStatus::CLOSE);
    else if (CurrentStatus == NoticeStatus::CLOSE && elapsed >= CloseDuration)
        Close();
}

void PerfumeNoticeCtrl::Enter(NoticeStatus status) {
    CurrentStatus = status;
    UpdateTime = Clock::GameTime();
}

void PerfumeNoticeCtrl::Close() {
    // This comes before IsUpdate is read below, which would otherwise still count the closed
    // notice as running.
    Enter(NoticeStatus::NONE);
    CloseFunc();
    if (!NoticeItems.empty()) return Pop();
    if (const CDUser* me = CDUser::Mine()) me->Perfume->UpdateShowPerfume(IsUpdate());
}
