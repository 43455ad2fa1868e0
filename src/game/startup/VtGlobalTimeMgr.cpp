/*
 * Folds the pause flag and the list of running slow-downs into the one time scale of the engine's
 * clock. OnFrame repeats this in each frame, so a slow-down ends without another call.
 */
#include "game/startup/VtGlobalTimeMgr.h"

#include "engine/scene/Clock.h"
#include "game/player/CDTimer.h"

DESCRIBE_EMPTY(VtGlobalTimeMgr, VtManagerSingleton)

bool VtGlobalTimeMgr::Init() {
    SetPauseBySystemMenu(false);
    return true;
}

void VtGlobalTimeMgr::SetPauseBySystemMenu(bool pause) {
    if (m_PauseBySystemMenu == pause) return;
    m_PauseBySystemMenu = pause;
    UpdateTimeScale();
}

void VtGlobalTimeMgr::AddTimeScale(float Seconds, float TimeScale) {
    if (Seconds <= 0 || TimeScale >= 1) return;
    m_GlobalTimeScaleList.push_back({Clock::RealTime() + Seconds, TimeScale});
    UpdateTimeScale();
}

void VtGlobalTimeMgr::UpdateTimeScale() {
    std::erase_if(m_GlobalTimeScaleList, [](const VtTimeScaleInfo& slow) { return Clock::RealTime() > slow.end; });
    float scale = 1;
    // Slow-downs don't multiply; the slowest wins. With 0.5 and 0.2 running, the scale is 0.2,
    // then 0.5 again if the 0.2 ends first.
    for (const VtTimeScaleInfo& slow : m_GlobalTimeScaleList) scale = std::min(scale, slow.m_Scale);
    Clock::SetTimeScale(m_PauseBySystemMenu ? 0 : scale);
}

void VtGlobalTimeMgr::Clear() {
    m_GlobalTimeScaleList.clear();
    UpdateTimeScale();
    CDTimer::ClearTimers();
}

void VtGlobalTimeMgr::OnFrame() {
    CDTimer::UpdateTimers();
    UpdateTimeScale();
}

void VtGlobalTimeMgr::OnDestroyed() { Clock::SetTimeScale(1); }
