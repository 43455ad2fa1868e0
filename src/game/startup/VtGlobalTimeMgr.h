// The game's time: how fast it runs, and the countdown timers of the player's things. It stands still while a menu of
// the system is open, and slows down for a while where the game wants it to; nothing makes it faster.
#pragma once

#include "core/Singleton.h"

class VtGlobalTimeMgr final : public VtSingleton<VtGlobalTimeMgr, VtManagerSingleton> {
    CLASS_TYPE(VtGlobalTimeMgr)

public:
    bool PauseBySystemMenu() const { return m_PauseBySystemMenu; }
    void SetPauseBySystemMenu(bool pause);
    // For so many seconds of real time. Ignored unless it is slower than usual.
    void AddTimeScale(float Seconds, float TimeScale);
    void UpdateTimeScale();

    // Time runs again after a pause.
    bool Init() override;
    // Ends all slow-downs and all countdowns.
    void Clear();

private:
    void OnFrame() override;

    void OnDestroyed() override;

    struct Slow {
        double end;  // seconds of real time
        float scale;
    };
    std::vector<Slow> m_GlobalTimeScaleList;
    bool m_PauseBySystemMenu = false;
};
