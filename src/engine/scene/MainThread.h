// Runs callbacks on the main thread, in the order in which they were posted. Also runs work on worker threads.
#pragma once

#include <functional>

namespace MainThread {

// Thread-safe. The call runs at the start of the next frame. If it posts another call, that call runs one frame later.
// An exception in a call is logged, and the next call runs.
void Post(std::function<void()> call);
// Whether the caller is on the main thread.
bool IsHere();
// Called by the engine.
void Run();
void Clear();

}  // namespace MainThread

namespace Workers {

// Runs `work` on a worker thread, and afterwards runs `then` on the main thread. `then` may be empty.
void Run(std::function<void()> work, std::function<void()> then = {});
// For deterministic runs: `work` and web requests end inside the call that starts them, and `then` runs in the next
// frame.
void SetSynchronous(bool isSynchronous);
bool IsSynchronous();

}  // namespace Workers
