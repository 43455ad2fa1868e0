/*
 * Sets up the field again behind a window with a countdown. ShowRoomSwapLoading takes over the
 * screen lock and opens the window; when the opening animation ends, OnShowActionFinish starts
 * _Swap, which queues the rebuilding tasks and waits for them and the timer. The lock is given up
 * at the end of _Swap, and also on hiding or destruction in case the window goes away earlier.
 */
#include "game/startup/screens/VtUIWindowRoomSwapLoading.h"

#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/edit/rooms/VtUIWindowRoomList.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowRoomSwapLoading, VtUIWindow, FIELD(m_duration), FIELD(m_RoomIcon), FIELD(m_Progress), FIELD(m_tween))

namespace {

// The unnamed parameter is needed: the routine's frame holds the pointer, and so keeps the sign
// alive until the routine is destroyed.
Routine ShowField(std::shared_ptr<void>) {
    VtRequest::Room_CameraInit();
    co_return;
}

// Queues the tasks that set up the field again. The returned pointer expires when the tasks are done or cancelled.
std::weak_ptr<void> RebuildField() {
    const CDUser* me = CDUser::Mine();
    const CDHome* home = me ? me->Home.get() : nullptr;
    // An empty weak pointer counts as expired, so without a current field _Swap waits for the
    // timer alone.
    if (!home || !home->CurrentField()) return {};
    const eVtSettingFieldOption option = VtFieldChange::DefaultOption();
    const std::shared_ptr<void> sign = std::make_shared<char>();
    // ShowField has to stay last. It carries the sign, whose end tells _Swap that the tasks before
    // it are over too.
    VtTask::AddTaskAtNextList({std::make_shared<VtTask_SettingFieldEnviroment>(home->CurrentField(), false, option),
                               std::make_shared<VtTask_SettingField>(home->CurrentField(), option),
                               AsTask(ShowField(sign))});
    return sign;
}

}  // namespace

void VtUIWindowRoomSwapLoading::ShowRoomSwapLoading(int32_t roomFieldId, ScreenLock lock) {
    input = std::move(lock);
    const Row<DBC_FieldList> room = DBC_FieldList::GetData(roomFieldId, true);
    // If the room's row or the atlas manager is missing, the icon stays unchanged and the window
    // still opens.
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
    // The window can be shown more than once. With the old time left in place, isRemainTime would
    // be false at once.
    m_time = 0;
    show(0.99f);
    // This pause isn't counted in m_time, so a duration of 2 keeps the window up for about 2.2
    // seconds after it has opened.
    co_await Seconds(0.2f);
    VtUtil::SetActiveWithTweenPlayer(m_tween.Get(), true);
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->DespawnEveryNPCs();
    if (VtUIWindowRoomList* window = VtUIMode::WindowRoomList().IfShown()) window->RefreshHavInfos();
    const std::weak_ptr<void> rebuilding = RebuildField();
    while (isRemainTime() || !rebuilding.expired()) {
        co_await NextFrame();
        // Unscaled time keeps the countdown going when the game's time is slowed or paused.
        m_time += Clock::UnscaledFrameTime();
        // With a duration of 2, the bar shows 0.75 after 0.5 seconds. If the tasks take longer
        // than the timer, it stays at 0.
        show(std::max(0.0f, (m_duration - m_time) / m_duration));
    }
    input = {};
    if (VtUIMode::Current() == eVtUIMode::SubRoom_List)
        VtUIMode::End(eVtUIMode::SubRoom_List, VtUIMode::useWindowTask);
    else
        CloseWindow();
}

void VtUIWindowRoomSwapLoading::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    input = {};
}

void VtUIWindowRoomSwapLoading::OnDestroyUI() {
    VtUIWindow::OnDestroyUI();
    input = {};
}
