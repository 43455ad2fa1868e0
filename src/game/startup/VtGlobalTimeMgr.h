// Controls the game's time scale and the player's countdown timers. The prologue stops time while it asks whether to
// skip the story. Time can also be slowed down for a while, but never sped up.
#pragma once

#include "core/state/Singleton.h"

class VtGlobalTimeMgr final : public VtSingleton<VtGlobalTimeMgr, VtManagerSingleton> {
    CLASS_TYPE(VtGlobalTimeMgr)

public:
    bool PauseBySystemMenu() const { return m_PauseBySystemMenu; }
    void SetPauseBySystemMenu(bool pause);
    // Slows time down for some seconds of real time. Does nothing if `TimeScale` is 1 or more.
    void AddTimeScale(float Seconds, float TimeScale);
    void UpdateTimeScale();

    // Resumes time if it was paused.
    bool Init() override;
    // Ends all slow-downs and all countdowns.
    void Clear();

private:
    void OnFrame() override;

    void OnDestroyed() override;

    struct VtTimeScaleInfo {
        double end;  // when the slow-down ends, as a value of Clock::RealTime()
        float m_Scale;
    };
    std::vector<VtTimeScaleInfo> m_GlobalTimeScaleList;
    bool m_PauseBySystemMenu = false;
};
