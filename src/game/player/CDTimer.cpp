#include "game/player/CDTimer.h"

#include "core/time/VtUtilTime.h"
#include "engine/scene/Clock.h"

DESCRIBE(CDTimer, Context, OBSERVED(RemainSeconds), FIELD(RemainTimeTextProperty), FIELD(IsPause),
         FIELD(IsLineAlignment))

namespace {

constexpr double ClockTolerance = 1;  // the seconds by which two clocks may differ and still count as equal

int64_t msLastKey = 0;

double ToSeconds(TimeSpan span) { return std::chrono::duration<double>(span).count(); }

}  // namespace

// The list of running timers. OnCompleteTimer may stop timers while Pass goes through the list. For this reason, Remove
// only replaces a timer with null. Pass deletes the nulls when it ends.
struct CDTimer::Registry {
    std::vector<CDTimer*> timers;
    size_t gaps = 0;
    int passDepth = 0;

    // UpdateTimers reads the clocks once, not for each timer, and stores the result here.
    static constexpr int64_t NotStepping = -1;
    int64_t previousPass = NotStepping;
    Moment now{.pass = 1};
    double step = 0;  // the seconds between the last two calls of UpdateTimers

    static Registry instance;

    // A timer that is restarted during a pass moves to the end of the list. Otherwise, the same pass could shorten the
    // new countdown.
    void Add(CDTimer& timer) {
        if (passDepth > 0) Remove(timer);
        if (timer.slot != Unregistered) return;
        timer.slot = timers.size();
        timers.push_back(&timer);
    }

    void Remove(CDTimer& timer) {
        if (timer.slot == Unregistered) return;
        timers[std::exchange(timer.slot, Unregistered)] = nullptr;
        ++gaps;
    }

    // Returns the seconds since `last`, and sets `last` to now.
    double Advance(Moment& last) const {
        if (last.pass != previousPass) [[unlikely]]
            return AdvanceAlone(last);
        last = now;
        return step;
    }

    // Like Advance, but for timers that weren't updated in the previous pass, such as new ones.
    [[gnu::noinline]] double AdvanceAlone(Moment& last) const {
        const Moment next = previousPass != NotStepping ? now : Moment::Now();
        return next.SecondsSince(std::exchange(last, next));
    }

    // Calls `visit` for all running timers, but not for timers that are added during this call.
    template <class Visit>
    void Pass(Visit visit) {
        struct Guard {
            Registry& registry;
            ~Guard() {
                registry.previousPass = NotStepping;
                if (--registry.passDepth == 0) registry.CloseGaps();
            }
        } guard{*this};
        ++passDepth;
        for (size_t i = 0, count = timers.size(); i < count; ++i) {
            if (timers[i]) visit(*timers[i]);
            if (timers[i] && !(timers[i]->mRealRemainSeconds > 0)) Remove(*timers[i]);
        }
    }

    void CloseGaps() {
        if (std::exchange(gaps, 0) == 0) return;
        std::erase(timers, nullptr);
        for (size_t i = 0; i < timers.size(); ++i) timers[i]->slot = i;
    }

    // Removes all timers, so that a static timer that is destroyed later doesn't access the registry.
    ~Registry() { ClearTimers(); }
};
constinit CDTimer::Registry CDTimer::Registry::instance;

CDTimer::Moment CDTimer::Moment::Now() { return {VtTimeSystem::UtcNow(), Clock::UnscaledTime(), Clock::RealTime()}; }

// Returns the seconds since `earlier`. If the three clocks of a Moment disagree, the player has changed the device's
// time, or the application was suspended. In that case, returns at most one frame's time.
double CDTimer::Moment::SecondsSince(const Moment& earlier) const {
    const double byWall = ToSeconds(utc - earlier.utc);
    const double byEngine = unscaled - earlier.unscaled;
    const double byRealTime = real - earlier.real;
    const bool agree = std::abs(byWall - byEngine) < ClockTolerance && std::abs(byWall - byRealTime) < ClockTolerance;
    return std::max(0.0, agree ? byWall : std::min({byWall, byEngine, byRealTime, double(Clock::UnscaledFrameTime())}));
}

CDTimer::CDTimer() : TimerUniqueKey(msLastKey++) {}

CDTimer::~CDTimer() { Registry::instance.Remove(*this); }

void CDTimer::InitTimer(double remainSeconds) {
    hasCompleteTime = false;
    Start(remainSeconds);
}

void CDTimer::InitTimer(Date serverTime, Date completeTime) { InitTimer(serverTime, completeTime, 0); }

void CDTimer::InitTimer(Date serverTime, Date completeTime, double remainSeconds) {
    mTimerCompleteTime = completeTime;
    hasCompleteTime = true;
    Start(std::max(ToSeconds(completeTime - serverTime), remainSeconds));
}

// Start, UpdateTimer and Correct call OnCompleteTimer last, because OnCompleteTimer may destroy the timer.
void CDTimer::Start(double remainSeconds) {
    const bool isRunning = remainSeconds > 0;
    lastStep = Moment::Now();
    SetRealRemainTime(isRunning ? remainSeconds : 0);
    if (isRunning)
        Registry::instance.Add(*this);
    else
        OnCompleteTimer();
}

void CDTimer::UpdateTimer() {
    if (!(mRealRemainSeconds > 0) || IsPause) return;
    const double remainSeconds = mRealRemainSeconds - Registry::instance.Advance(lastStep);
    if (remainSeconds > 0) [[likely]]
        return SetRealRemainTime(remainSeconds);
    SetRealRemainTime(0);
    OnCompleteTimer();
}

// If the timer has a completion time, calculates the remaining time from it. Otherwise, subtracts the seconds since the
// timer's last step.
void CDTimer::AdjustTimer(Date serverTime) {
    Correct(hasCompleteTime ? ToSeconds(mTimerCompleteTime - serverTime)
                            : mRealRemainSeconds - std::max(0.0, ToSeconds(serverTime - lastStep.utc)));
}

void CDTimer::AdjustTimer(double elapsedSeconds) { Correct(mRealRemainSeconds - elapsedSeconds); }

void CDTimer::Correct(double remainSeconds) {
    if (IsPause) return;
    const bool completes = mRealRemainSeconds > 0 && remainSeconds <= 0;
    lastStep = Moment::Now();
    SetRealRemainTime(remainSeconds);
    if (completes) OnCompleteTimer();
}

void CDTimer::UpdateTimers() {
    Registry& registry = Registry::instance;
    const Moment before = std::exchange(registry.now, Moment::Now());
    registry.now.pass = before.pass + 1;
    registry.previousPass = before.pass;
    registry.step = registry.now.SecondsSince(before);
    registry.Pass([](CDTimer& timer) { timer.UpdateTimer(); });
}

// Skips stopped timers. Some may still be in the registry, and AdjustTimer would start them again.
void CDTimer::AdjustTimers(Date serverTime) {
    Registry::instance.Pass([serverTime](CDTimer& timer) {
        if (timer.mRealRemainSeconds > 0) timer.AdjustTimer(serverTime);
    });
}

void CDTimer::AdjustTimers(double elapsedSeconds) {
    Registry::instance.Pass([elapsedSeconds](CDTimer& timer) { timer.AdjustTimer(elapsedSeconds); });
}

void CDTimer::ClearTimers() {
    Registry& registry = Registry::instance;
    for (CDTimer* timer : registry.timers)
        if (timer) registry.Remove(*timer);
}

size_t CDTimer::CountRegistered() { return Registry::instance.timers.size() - Registry::instance.gaps; }

void CDTimer::SetRealRemainTime(double seconds) {
    mRealRemainSeconds = seconds;
    // Most timers have no listener, and are quicker to update without a notification.
    if (RemainSecondsProperty.changed.IsEmpty()) [[likely]]
        const_cast<float&>(RemainSeconds()) = float(seconds);
    else
        SetRemainSeconds(float(seconds));
}

const Text& CDTimer::RemainTimeText() {
    UpdateTimeText();
    return RemainTimeTextProperty.Get();
}

// Builds the text again if the number of whole seconds has changed. In most frames, it hasn't.
void CDTimer::UpdateTimeText() {
    constexpr float Longest = 1e12f;  // in seconds; prevents an overflow in the conversion to int64_t
    const float shown = RemainSeconds() > 0 ? std::min(std::ceil(RemainSeconds()), Longest) : 0;
    if (std::exchange(lastRemainSeconds, shown) == shown) return;
    SetRemainTimeText(VtUtil::GetLabelTime(int64_t(shown), IsLineAlignment));
}
