// Routines are coroutines that run over many frames. Every long operation of the game is one.
//
//     Routine VtSplash::_FadeOut() {
//         co_await Seconds(1.5f);            // game time: stands still while the time scale is 0
//         while (alpha > 0) {
//             SetAlpha(alpha - Clock::FrameTime());
//             co_await NextFrame();
//         }
//         co_await Start(_LoadNext());       // waits until _LoadNext has ended
//     }
//
// A component is a host for routines. Start runs a routine up to the first wait, and then returns. When the component's
// node is deactivated or destroyed, the component's routines stop. Routines that wait for a stopped routine resume.
//
// Take parameters by value, because the target of a reference may be destroyed during a wait. If a routine needs a lock
// or an overlay, use a guard object. The guard's destructor also runs when the routine is stopped.
#pragma once

#include <coroutine>
#include <source_location>
#include <string>

#include "engine/scene/Object.h"

class Operation;
class RoutineHost;

namespace routine {

enum class Phase : uint8_t { Frame, FrameEnd, PhysicsStep };

// A routine's shared state, held by its handles, its host and the queue that it waits in.
struct State {
    std::coroutine_handle<> frame;
    std::source_location made;  // where the routine's function is in the source code
    RoutineHost* host = nullptr;
    State* before = nullptr;  // the previous routine in the host's list
    State* after = nullptr;
    std::vector<class StateRef> waiting;  // routines that wait for this one
    State* caller = nullptr;              // the routine that called this routine with `co_await`
    State* callee = nullptr;              // the routine that this routine called with `co_await`
    uint32_t holders = 0;
    bool stepping = false;
    bool ended = false;
};

class StateRef {
public:
    StateRef() = default;
    StateRef(State* state) : state(state) {
        if (state) ++state->holders;
    }
    StateRef(const StateRef& other) : StateRef(other.state) {}
    StateRef(StateRef&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    StateRef& operator=(StateRef other) noexcept {
        std::swap(state, other.state);
        return *this;
    }
    ~StateRef();
    State* Get() const { return state; }
    State* operator->() const { return state; }
    State& operator*() const { return *state; }
    explicit operator bool() const { return state; }

private:
    State* state = nullptr;
};

}  // namespace routine

// A routine that has not been started yet. It can be started once; if it is dropped instead, it never runs.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    Routine() = default;
    Routine(Routine&& other) noexcept = default;
    Routine& operator=(Routine&& other) noexcept = default;

    // The class and function that made the routine, such as "VtRequest::_Login". For file-local functions and lambdas,
    // their location follows: "Fade (Splash.cpp:12)".
    std::string GetKind() const;
    explicit operator bool() const { return bool(state); }

private:
    friend class RoutineHost;
    explicit Routine(routine::State* state) : state(state) {}
    routine::StateRef state;
};

// A handle to a started routine. It does not keep the routine running.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(routine::StateRef state) : state(std::move(state)) {}
    bool IsRunning() const { return state && !state->ended; }
    // Ends the routine. If a routine stops itself, it still runs to its next wait, and then never resumes.
    void Stop();
    std::string GetKind() const;
    const routine::StateRef& GetState() const { return state; }

private:
    routine::StateRef state;
};

// The owner of running routines. This is a component, or Routines::Free() for routines without a component.
class RoutineHost {
public:
    RoutineHost() = default;
    RoutineHost(const RoutineHost&) = delete;
    virtual ~RoutineHost() { StopAll(); }

    // Runs the routine up to its first wait. If the host cannot run routines, the routine ends without running.
    RoutineHandle Start(Routine routine);
    // Ends every routine of this host, also when called from inside one of them.
    void StopAll();
    // Ends the routines that one function made. `kind` is the function's name, such as "VtNPC::MoveNPC" or just
    // "MoveNPC".
    void StopAll(std::string_view kind);
    bool HasRoutines() const { return first != nullptr; }

protected:
    virtual bool CanRunRoutines() const { return true; }

private:
    friend class Routines;
    routine::State* first = nullptr;
    routine::State* last = nullptr;
};

// An asynchronous operation with progress, such as a scene load or a download. Its creator and its observers share it.
// Call Finish on the main thread only.
class Operation {
public:
    virtual ~Operation() = default;
    bool IsDone() const { return done; }
    virtual float GetProgress() const { return done ? 1.0f : progress; }
    void SetProgress(float amount) { progress = amount; }
    void Finish();

private:
    friend struct OperationWait;
    bool done = false;
    float progress = 0;
    std::vector<routine::StateRef> waiting;
};

// `phase` says when the routine resumes: in the next frame, after this frame is drawn, or after the next physics step.
struct PhaseWait {
    routine::Phase phase;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>) const;
    void await_resume() const {}
};
inline PhaseWait NextFrame() { return {routine::Phase::Frame}; }
inline PhaseWait EndOfFrame() { return {routine::Phase::FrameEnd}; }
inline PhaseWait PhysicsStep() { return {routine::Phase::PhysicsStep}; }

// Resumes the routine after some seconds of game time or unscaled time, but not before the next frame.
struct TimeWait {
    double seconds;
    bool scaled;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>) const;
    void await_resume() const {}
};
inline TimeWait Seconds(double seconds) { return {seconds, true}; }
inline TimeWait RealSeconds(double seconds) { return {seconds, false}; }

// HandleWait resumes the routine when another routine has ended, and OperationWait when an operation is done. If
// `awaited` or `operation` is null, the routine resumes in the next frame.
struct HandleWait {
    routine::StateRef awaited;
    bool await_ready() const;
    void await_suspend(std::coroutine_handle<>) const;
    void await_resume() const {}
};
struct OperationWait {
    std::shared_ptr<Operation> operation;
    bool await_ready() const;
    void await_suspend(std::coroutine_handle<>) const;
    void await_resume() const {}
};
// `co_await Other()` runs the routine Other on the caller's host. If the caller is stopped, Other is stopped, too.
struct CalledRoutine {
    routine::StateRef called;
    bool await_ready() const { return !called; }
    void await_suspend(std::coroutine_handle<>) const;
    void await_resume() const {}
};

// The scheduler. Engine calls it at each phase of the frame.
class Routines {
public:
    // A host for routines that no object owns. They end when they are done or stopped.
    static RoutineHost& Free();
    // Resumes the routines that are due in this phase, in the order in which they began to wait.
    static void Run(routine::Phase phase);
    // Stops the routines that no object owns, and clears the queues. Destroy all components first, so that their
    // routines end, too.
    static void Reset();

private:
    friend class RoutineHost;
    friend class RoutineHandle;
    friend struct CalledRoutine;
    static void Step(routine::StateRef state);
    static void End(routine::StateRef state);
    static void Attach(routine::State& state, RoutineHost& host);
};

struct Routine::promise_type {
    routine::State* state = new routine::State;

    Routine get_return_object() {
        state->frame = std::coroutine_handle<promise_type>::from_promise(*this);
        return Routine(state);
    }
    std::suspend_always initial_suspend(std::source_location made = std::source_location::current()) noexcept {
        state->made = made;
        return {};
    }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    PhaseWait await_transform(PhaseWait wait) { return wait; }
    TimeWait await_transform(TimeWait wait) { return wait; }
    HandleWait await_transform(const RoutineHandle& handle) { return {handle.GetState()}; }
    CalledRoutine await_transform(Routine&& routine) { return {std::move(routine.state)}; }
    template <class T>
        requires std::is_base_of_v<Operation, T>
    OperationWait await_transform(const std::shared_ptr<T>& operation) {
        return {operation};
    }
};
