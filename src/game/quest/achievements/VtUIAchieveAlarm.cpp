#include "game/quest/achievements/VtUIAchieveAlarm.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/UIInput.h"
#include "game/edit/CDEditMode.h"
#include "game/field/change/VtFieldChange.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtUIWindowAchieveObtainPopup.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIAchieveAlarm, Component)

// Whether the achievement popup must wait. A tap on the popup could lose the player's unsaved work.
static bool IsPlayerBound() {
    using enum CDEditMode::eKind;
    const CDEditMode::eKind kind = CDEditMode::Get()->CurrentEditKind();
    return kind == FieldEdit || kind == DressRoom || kind == ShopEdit || UIInput::GetSelected() ||
           VtUIMode::Current() == eVtUIMode::Pet_Taming || VtUtil::IsPopupShown() || VtFieldChange::IsChanging();
}

bool VtUIAchieveAlarm::Alarm::CanBeShown() const {
    // Wait while the task queue is busy, because a queued task may open a window.
    if (IsPlayerBound() || VtTask::CanAddTask()) return false;
    if (isForCollection) return !Constants::BUY_SET_GOODS_TOTAL;
    const CDUser* me = CDUser::Mine();
    const eVtUIMode mode = VtUIMode::Current();
    return me && me->Tutorial->isTutorialComplete_MainRoom() && !Constants::IsStartTutorial &&
           mode != eVtUIMode::Craft_Loading && mode != eVtUIMode::Cut_Scene;
}

void VtUIAchieveAlarm::Add(const List<int32_t>& ids, bool isForCollection) {
    for (const int32_t id : ids)
        if (std::ranges::find(waiting, id, &Alarm::id) == waiting.end()) waiting.push_back({id, isForCollection});
    if (!showing.IsRunning() && !waiting.empty()) showing = Start(_ShowAll());
}

Routine VtUIAchieveAlarm::_ShowAll() {
    constexpr float pause = 0.5f;
    co_await Seconds(pause);
    while (!waiting.empty()) {
        const auto next = std::ranges::find_if(waiting, &Alarm::CanBeShown);
        if (next == waiting.end()) {
            co_await NextFrame();
            continue;
        }
        const Alarm alarm = *next;
        waiting.erase(next);
        const CDUser* me = CDUser::Mine();
        const auto info = me ? me->Achievement->GetAchievementInfo(alarm.id) : nullptr;
        VtUIWindowAchieveObtainPopup* popup = VtUIMode::WindowAchieveObtainPopup();
        // Nothing to announce: the achievement has been claimed meanwhile, or the player is looking at the list.
        if (!info || !info->IsEnableComplete || VtUIMode::WindowAchievementMain().IsShown() || !popup) continue;
        popup->ShowWindow();
        popup->SetData(*info);
        float rest = popup->ObtainDelay - pause;
        for (; rest > 0 && !IsPlayerBound(); rest -= Clock::FrameTime()) co_await NextFrame();
        if (rest > 0) waiting.insert(waiting.begin(), alarm);  // the alarm was interrupted, so show it again later
        VtUIWindow::CloseWindow(VtUIMode::WindowAchieveObtainPopup().IfShown());
        co_await Seconds(pause);
    }
}
