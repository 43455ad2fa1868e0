// The clocks of the game. The engine moves them at the start of each frame, except RealTime and UtcTicks, which always
// run on. A test drives every one of them: see Clock::Manual.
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

// Seconds since the engine's start: scaled, unscaled (both as of this frame), and of the real world (now).
double GameTime();
double UnscaledTime();
double RealTime();
int64_t FrameNumber();

// The device's clock: 100 ns ticks since the year 1, and how far local time is ahead of UTC at a given time. In many
// countries that differs between summer and winter. If the clock is set back, the game follows only after a restart.
int64_t UtcTicks();
int64_t LocalOffsetTicks(int64_t utcTicks = UtcTicks());
// Makes UtcTicks lag by some seconds; 0 ends the lag. With this, the game can date a pause back to the moment at which
// the device went to sleep.
void TurnBack(double seconds);

constexpr int64_t TicksPerSecond = 10'000'000;

// For tests: stops the clocks from advancing by themselves. Each frame then advances all clocks by its duration, and
// MoveRealTime and MoveUtc advance a single one.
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
