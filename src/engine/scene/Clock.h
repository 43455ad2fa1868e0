// The clocks of the game. RealTime and UtcTicks always run. The engine advances the other clocks at the start of each
// frame. Tests can control all clocks with Clock::Manual.
#pragma once

#include <cstdint>

namespace Clock {

// This frame's duration in seconds, with and without the time scale.
float FrameTime();
float UnscaledFrameTime();
// The mean of the last frames' scaled time, for motion that must not stutter.
float SmoothFrameTime();
// Seconds between two physics steps, in game time.
float FixedStep();
void SetFixedStep(float seconds);
// The speed of game time. At 0, game time stands still, but frames keep running.
float TimeScale();
void SetTimeScale(float scale);

// Seconds since the engine's start. GameTime depends on TimeScale.
double GameTime();
double UnscaledTime();
double RealTime();
int64_t FrameNumber();

// The device's time in ticks of 100 ns since the year 1. If the device's clock is set back, UtcTicks ignores this until
// the game restarts. LocalOffsetTicks is how far local time is ahead of UTC at a given time.
int64_t UtcTicks();
int64_t LocalOffsetTicks(int64_t utcTicks = UtcTicks());
// From now on, UtcTicks is `seconds` behind the device's time.
void TurnBack(double seconds);

constexpr int64_t TicksPerSecond = 10'000'000;

// For tests: stops the clocks from advancing by themselves. Each frame then advances all clocks by its duration.
// MoveRealTime and MoveUtc each advance only one clock.
namespace Manual {
void Begin(int64_t utcTicks = 638'000'000'000'000'000);
void End();
void MoveRealTime(double seconds);
void MoveUtc(int64_t ticks);
void SetLocalOffset(int64_t ticks);
}  // namespace Manual

// Called by the engine at the start of each frame.
void BeginFrame(float seconds);
void Reset();

}  // namespace Clock
