// A countdown, for example until a crop is ripe or a shop has new goods. To react when the countdown ends, override
// OnCompleteTimer in a derived class, or use CDCompleteCallbackTimer or CDUpdateTimer.
//
//     timer.InitTimer(VtNetwork::PacketRecvServerTime, harvestTime);
//
// VtGlobalTimeMgr updates all running timers once per frame. If a running timer is destroyed, OnCompleteTimer isn't
// called. OnCompleteTimer may start, stop and destroy any timer, including its own.
#pragma once

#include "core/time/VtTimeSystem.h"
#include "engine/bind/Context.h"

class CDTimer : public Context {
    CLASS_TYPE(CDTimer)

public:
    CDTimer();
    CDTimer(const CDTimer&) = delete;
    CDTimer& operator=(const CDTimer&) = delete;
    ~CDTimer() override;

    // Starts or restarts the countdown. If no time is left, calls OnCompleteTimer immediately.
    void InitTimer(double remainSeconds);
    void InitTimer(Date serverTime, Date completeTime);
    // Starts a countdown that runs until completeTime, but at least for remainSeconds.
    void InitTimer(Date serverTime, Date completeTime, double remainSeconds);

    // Does one step of the countdown. An override must call this function.
    virtual void UpdateTimer();
    // Corrects the countdown after the application was paused. If no time is left, calls OnCompleteTimer.
    void AdjustTimer(Date serverTime);
    void AdjustTimer(double elapsedSeconds);

    // These call UpdateTimer or AdjustTimer for all running timers.
    static void UpdateTimers();
    static void AdjustTimers(Date serverTime);
    static void AdjustTimers(double elapsedSeconds);
    // Stops all timers until they are started again. They keep their values.
    static void ClearTimers();
    static size_t CountRegistered();

    double RealRemainSeconds() const { return mRealRemainSeconds; }  // can be negative after AdjustTimer
    // Sets the remaining time, but never starts the timer. 0 stops the timer without calling OnCompleteTimer.
    void SetRealRemainTime(double seconds);
    // A copy of the remaining time, for display in windows. SetRemainSeconds doesn't change the countdown.
    OBSERVABLE(float, RemainSeconds, 0)

    // The remaining time as a text, such as "3시간 20분". RemainTimeText updates the text before returning it. A window
    // that binds a label to RemainTimeTextProperty must call UpdateTimeText in each frame.
    const Text& RemainTimeText();
    void SetRemainTimeText(const Text& text) { RemainTimeTextProperty.Set(text); }
    void UpdateTimeText();
    Observable<Text> RemainTimeTextProperty{""};

    const int64_t TimerUniqueKey;
    bool IsPause = false;          // the countdown stands still, and catches up after the pause
    bool IsLineAlignment = false;  // the text takes two lines

protected:
    // Called once each time the countdown runs out.
    virtual void OnCompleteTimer() {}

    Date mTimerCompleteTime = VtTimeSystem::MaxValue;

private:
    // The same moment on three clocks: VtTimeSystem::UtcNow, Clock::UnscaledTime and Clock::RealTime.
    struct Moment {
        Date utc = VtTimeSystem::MinValue;
        double unscaled = 0;
        double real = 0;
        int64_t pass = 0;  // which call of UpdateTimers made this Moment; 0 if other code did
        static Moment Now();
        double SecondsSince(const Moment& earlier) const;
    };
    struct Registry;
    static constexpr size_t Unregistered = SIZE_MAX;

    void Start(double remainSeconds);
    void Correct(double remainSeconds);

    double mRealRemainSeconds = 0;
    Moment lastStep;
    size_t slot = Unregistered;  // the timer's place in the registry
    bool hasCompleteTime = false;
    std::optional<float> lastRemainSeconds;  // what RemainTimeText shows
};
