// Brings the callbacks of other threads to the main thread, in the order in which they were sent, and runs work
// on other threads.
#pragma once

#include <functional>

namespace MainThread {

// From any thread. The call runs at the start of the next frame; one that is posted while the queue is emptied
// waits for the frame after. An error in a call is reported, and the next one runs.
void Post(std::function<void()> call);
// Whether the caller is on the main thread.
bool IsHere();
// Called by the engine.
void Run();
void Clear();

}  // namespace MainThread

namespace Workers {

// Runs work on another thread and then, if given, something on the main thread.
void Run(std::function<void()> work, std::function<void()> then = {});
// For scripts and tests, which must go the same way every time: work and web requests are done within the call that
// starts them.
void SetSynchronous(bool isSynchronous);
bool IsSynchronous();

}  // namespace Workers
