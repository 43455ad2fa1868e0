/*
 * Covers the change to another room. ShowRoomSwapLoading stores the action and shows the window,
 * and the end of the opening animation starts _Swap, which runs the action and queues the field's
 * tasks. A countdown over m_duration empties the progress bar meanwhile. The window leaves when
 * the countdown is over and, if there are field tasks, _SwapEnd has had its turn.
 */
#include "startup/screens/VtUIWindowRoomSwapLoading.h"

#include "core/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/net/field.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowRoomSwapLoading, VtUIWindow, FIELD(m_duration), FIELD(m_RoomIcon), FIELD(m_Progress), FIELD(m_tween))

void VtUIWindowRoomSwapLoading::ShowRoomSwapLoading(std::shared_ptr<const SwapZoneRes> res) {
    if (!res) return;
    const int32_t fieldId = res->roomField ? res->roomField->fieldId : 0;
    // The lambda shares ownership of the reply, which must live until _Swap applies it.
    ShowRoomSwapLoading(fieldId, [res] { RoomSwapRoom::updatePlayer(*res); });
}

void VtUIWindowRoomSwapLoading::ShowRoomSwapLoading(int32_t roomFieldId, std::function<void()> apply) {
    applySwap = std::move(apply);
    const Row<DBC_FieldList> room = DBC_FieldList::GetData(roomFieldId, true);
    if (const VtUIAtlasManager* atlases = VtUIAtlasManager::Get(); room && atlases)
        atlases->SetSpriteInfo(m_RoomIcon.Get(), room->FieldAtlasType, room->FieldIcon);
    ShowWindow();
}

void VtUIWindowRoomSwapLoading::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUtil::SetActiveWithTweenPlayer(m_tween.Get(), false, true);
}

void VtUIWindowRoomSwapLoading::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    Start(_Swap());
}

Routine VtUIWindowRoomSwapLoading::_Swap() {
    const auto show = [this](float part) {
        if (m_Progress) m_Progress->SetValue(part);
    };
    m_time = 0;
    show(0.99f);
    co_await Seconds(0.2f);
    VtUtil::SetActiveWithTweenPlayer(m_tween.Get(), true);
    if (applySwap) applySwap();
    RoomSwapRoom::despawnNPCs();
    RoomSwapRoom::refreshRoomList();
    std::vector<VtTaskPtr> tasks =
        RoomSwapRoom::makeFieldTasks ? RoomSwapRoom::makeFieldTasks() : std::vector<VtTaskPtr>();
    const bool hasField = !tasks.empty();
    if (hasField) {
        // The end task goes last in the list, so that the field is shown after the tasks that set
        // it up.
        tasks.push_back(std::make_shared<VtTask_Enumerator>(_SwapEnd(this), VtTask::SMALL_TASK_AMOUNT));
        VtTask::AddTaskAtNextList(tasks);
    }
    while (isRemainTime()) {
        co_await NextFrame();
        m_time += Clock::UnscaledFrameTime();
        // With a duration of 2 seconds, the bar shows (2 - 0.5) / 2 = 0.75 after half a second.
        // The last frame may overshoot, hence the lower limit of 0.
        show(std::max(0.0f, (m_duration - m_time) / m_duration));
    }
    // Without field tasks, no _SwapEnd was queued, so the window must leave from here.
    if (!hasField) Leave();
}

// The task queue runs this, not the window, so the window is held by a Ref and checked after each
// wait.
Routine VtUIWindowRoomSwapLoading::_SwapEnd(Ref<VtUIWindowRoomSwapLoading> window) {
    RoomSwapRoom::showField();
    while (window && window->IsShowState() && window->isRemainTime()) co_await NextFrame();
    if (window) window->Leave();
}

void VtUIWindowRoomSwapLoading::Leave() {
    if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->GlobalInputLock(eVtLock::_RoomSwap, false);
    if (VtUIMode::Current() == eVtUIMode::SubRoom_List)
        VtUIMode::End(eVtUIMode::SubRoom_List, VtUIMode::useWindowTask);
    else
        CloseWindow();
}
