#include "game/startup/screens/VtUIWindowRoomSwapLoading.h"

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

namespace {

// The request for the swap has taken it.
void ReleaseInput() {
    if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->GlobalInputLock(eVtLock::_RoomSwap, false);
}

Routine ShowField(std::shared_ptr<void>) {
    RoomSwapRoom::showField();
    co_return;
}

// Sets up the field anew, in the global queue. The sign is gone once that is done, and also when the queue is emptied.
std::weak_ptr<void> RebuildField() {
    std::vector<VtTaskPtr> tasks =
        RoomSwapRoom::makeFieldTasks ? RoomSwapRoom::makeFieldTasks() : std::vector<VtTaskPtr>();
    if (tasks.empty()) return {};
    const std::shared_ptr<void> sign = std::make_shared<char>();
    tasks.push_back(std::make_shared<VtTask_Enumerator>(ShowField(sign), VtTask::SMALL_TASK_AMOUNT));
    VtTask::AddTaskAtNextList(tasks);
    return sign;
}

}  // namespace

void VtUIWindowRoomSwapLoading::ShowRoomSwapLoading(std::shared_ptr<const SwapZoneRes> res) {
    if (!res) return;
    const int32_t fieldId = res->roomField ? res->roomField->fieldId : 0;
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
    const std::weak_ptr<void> rebuilding = RebuildField();
    while (isRemainTime() || !rebuilding.expired()) {
        co_await NextFrame();
        m_time += Clock::UnscaledFrameTime();
        show(std::max(0.0f, (m_duration - m_time) / m_duration));
    }
    ReleaseInput();
    if (VtUIMode::Current() == eVtUIMode::SubRoom_List)
        VtUIMode::End(eVtUIMode::SubRoom_List, VtUIMode::useWindowTask);
    else
        CloseWindow();
}

void VtUIWindowRoomSwapLoading::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ReleaseInput();
}

void VtUIWindowRoomSwapLoading::OnDestroyUI() {
    VtUIWindow::OnDestroyUI();
    ReleaseInput();
}
