// The countdown behind everything that shows or waits for a remaining time: crops, perfumes, restocks, the daily reset.
// A feature derives from it and overrides OnCompleteTimer, or uses CDCompleteCallbackTimer or CDUpdateTimer.
//
//     timer.InitTimer(VtNetwork::PacketRecvServerTime, harvestTime);
//
// Running timers are stepped once per frame by VtGlobalTimeMgr, which doesn't own them: a timer that is destroyed just
// stops. OnCompleteTimer may start, stop and destroy timers, its own included.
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

    // Starts or restarts the countdown. With no time left it completes inside the call.
    void InitTimer(double remainSeconds);
    void InitTimer(Date serverTime, Date completeTime);
    // Starts a countdown that runs until completeTime, but at least for remainSeconds.
    void InitTimer(Date serverTime, Date completeTime, double remainSeconds);

    // Does one step of the countdown. An override must call this function.
    virtual void UpdateTimer();
    // Corrects the countdown after a pause. If the time is up by now, the timer completes and may keep a value below 0.
    void AdjustTimer(Date serverTime);
    void AdjustTimer(double elapsedSeconds);

    // These update or correct all running timers.
    static void UpdateTimers();
    static void AdjustTimers(Date serverTime);
    static void AdjustTimers(double elapsedSeconds);
    // Stops all timers until they are started again. They keep their values.
    static void ClearTimers();
    static size_t CountRegistered();

    double RealRemainSeconds() const { return mRealRemainSeconds; }
    // Sets the remaining time without starting or completing the timer. 0 stops a running one silently.
    void SetRealRemainTime(double seconds);
    // The shown copy of the remaining time. Setting it changes nothing else.
    OBSERVABLE(float, RemainSeconds, 0)

    // The remaining time as a text: "3시간 20분". It is built only when it is read, so a window with a bound label
    // calls UpdateTimeText each frame.
    const Text& RemainTimeText();
    void SetRemainTimeText(const Text& text) { RemainTimeTextProperty.Set(text); }
    void UpdateTimeText();
    Observable<Text> RemainTimeTextProperty{""};

    const int64_t TimerUniqueKey;
    bool IsPause = false;          // the value stands still, and catches up when the pause ends
    bool IsLineAlignment = false;  // the text takes two lines

protected:
    // Called once each time the countdown runs out.
    virtual void OnCompleteTimer() {}

    Date mTimerCompleteTime = VtTimeSystem::MaxValue;

private:
    // The three clocks, read together.
    struct Moment {
        Date utc = VtTimeSystem::MinValue;
        double unscaled = 0;
        double real = 0;
        int64_t pass = 0;  // the number of the UpdateTimers call that read the clocks; 0 if other code read them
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
    std::optional<float> lastRemainSeconds;  // the value that the text shows
};
