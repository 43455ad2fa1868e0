/*
 * Keeps all of the game's times in one State. BeginFrame advances the frame times and their sums,
 * while real time and UTC are read from the system on request. In manual mode those two come from
 * stored values instead, which move only through BeginFrame and the Manual methods. A tick is 100
 * nanoseconds.
 */
#include "engine/scene/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

namespace {

struct State {
    float frame = 0, unscaled = 0, smooth = 0;
    float fixedStep = 0.02f;
    float scale = 1;
    double game = 0, unscaledSum = 0;
    double turnedBack = 0;
    int64_t frames = 0;
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();

    bool manual = false;
    double manualReal = 0;
    int64_t manualUtc = 0;
    int64_t manualOffset = 0;
};
State state;

constexpr int64_t ticksTo1970 = 621'355'968'000'000'000;

int64_t ReadTicks(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return int64_t(time.tv_sec) * Clock::TicksPerSecond + time.tv_nsec / 100;
}

// A device may set its clock back while the game runs, for example when it gets the time from the network. Crops would
// then take longer to grow, so the game's clock goes on as before until the next start.
int64_t TicksSince1970() {
    static std::atomic<int64_t> startOfDevice = 0;
    const int64_t now = ReadTicks(CLOCK_REALTIME), sinceStart = ReadTicks(CLOCK_BOOTTIME);
    // Remembers the latest start of the device that the clocks have implied. If the clock says
    // 1000 at 100 after the start, that is 900. Set back to 950 at 110, it would imply 840, so 900
    // stays and the result is 1010. Setting the clock forward does take effect.
    startOfDevice = std::max<int64_t>(startOfDevice, now - sinceStart);
    return startOfDevice + sinceStart;
}

}  // namespace

float Clock::FrameTime() { return state.frame; }
float Clock::UnscaledFrameTime() { return state.unscaled; }
float Clock::SmoothFrameTime() { return state.smooth; }
float Clock::FixedStep() { return state.fixedStep; }
void Clock::SetFixedStep(float seconds) { state.fixedStep = std::max(seconds, 0.0001f); }
float Clock::TimeScale() { return state.scale; }
void Clock::SetTimeScale(float scale) { state.scale = std::max(scale, 0.0f); }
double Clock::GameTime() { return state.game; }
double Clock::UnscaledTime() { return state.unscaledSum; }
int64_t Clock::FrameNumber() { return state.frames; }

double Clock::RealTime() {
    if (state.manual) return state.manualReal;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - state.start).count();
}

int64_t Clock::UtcTicks() {
    if (state.manual) return state.manualUtc;
    return ticksTo1970 + TicksSince1970() - int64_t(state.turnedBack * TicksPerSecond);
}

void Clock::TurnBack(double seconds) { state.turnedBack = seconds; }

int64_t Clock::LocalOffsetTicks(int64_t utcTicks) {
    if (state.manual) return state.manualOffset;
    const std::time_t time = (utcTicks - ticksTo1970) / TicksPerSecond;
    std::tm local{};
    localtime_r(&time, &local);
    // The offset is the one in force at the given time, so it follows daylight saving time.
    return local.tm_gmtoff * TicksPerSecond;
}

void Clock::BeginFrame(float seconds) {
    state.unscaled = seconds;
    state.frame = seconds * state.scale;
    // The first frame sets the value; later ones move it a fifth of the way. From 0.02, a frame of
    // 0.03 gives 0.022.
    state.smooth = state.frames == 0 ? state.frame : state.smooth + (state.frame - state.smooth) * 0.2f;
    state.game += state.frame;
    state.unscaledSum += seconds;
    ++state.frames;
    if (!state.manual) return;
    // Manual mode drops the smoothing, and real time and UTC advance by the unscaled seconds, even
    // while the time scale is 0.
    state.smooth = state.frame;
    state.manualReal += seconds;
    state.manualUtc += int64_t(double(seconds) * TicksPerSecond);
}

void Clock::Reset() {
    // Manual mode, its UTC and its offset survive. Everything else returns to its default,
    // including the time scale and TurnBack, and real time starts again from 0.
    State fresh;
    fresh.manual = state.manual;
    fresh.manualUtc = state.manualUtc;
    fresh.manualOffset = state.manualOffset;
    state = fresh;
}

void Clock::Manual::Begin(int64_t utcTicks) {
    state.manual = true;
    state.manualUtc = utcTicks;
    // Local time starts nine hours ahead of UTC, whatever the device's zone, until SetLocalOffset
    // changes it.
    state.manualOffset = 9 * 3600 * TicksPerSecond;
}

void Clock::Manual::End() { state.manual = false; }
void Clock::Manual::MoveRealTime(double seconds) { state.manualReal += seconds; }
void Clock::Manual::MoveUtc(int64_t ticks) { state.manualUtc += ticks; }
void Clock::Manual::SetLocalOffset(int64_t ticks) { state.manualOffset = ticks; }
