#include "engine/scene/Routine.h"

#include <queue>

#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/RunningFor.h"

using routine::Phase;
using routine::State;
using routine::StateRef;

namespace {

struct Waiting {
    StateRef state;
    uint64_t order;
    int64_t frame;  // the frame in which the wait began
};

struct Timer {
    double due;
    Waiting waiting;
    // Reversed, because a priority_queue returns the greatest element first, and the earliest timer is needed first.
    bool operator<(const Timer& other) const {
        return due != other.due ? due > other.due : waiting.order > other.waiting.order;
    }
};

// The waiting routines, with a list for each kind of wait. A waiting routine costs no time until it is due.
struct Waits {
    std::vector<Waiting> phases[3];
    std::priority_queue<Timer> gameTimers;
    std::priority_queue<Timer> realTimers;
    std::vector<StateRef> ready;  // routines whose wait has ended
    std::vector<Waiting> spare;   // an empty list from the last phase; the next phase reuses its memory
    uint64_t order = 0;
};

Waits& All() {
    static Waits waits;
    return waits;
}

State* current = nullptr;  // the running routine
StateRef next;             // set when `current` calls another routine or returns to its caller

// Starting a routine interrupts the running routine until the new routine waits. This linked list has the interrupted
// routines, the latest first.
struct Interrupted {
    State* state;
    const Interrupted* outer;
};
const Interrupted* interrupted = nullptr;

Waiting Wait() { return {StateRef(current), ++All().order, Clock::FrameNumber()}; }

// Adds the running routine to a list. If the list is full, removes stopped routines first, so that they don't pile up.
void WaitIn(std::vector<StateRef>& waiting) {
    if (waiting.size() == waiting.capacity())
        std::erase_if(waiting, [](const StateRef& state) { return state->ended; });
    waiting.emplace_back(current);
}

void TakeDue(std::priority_queue<Timer>& timers, double now, std::vector<Waiting>& due) {
    constexpr double rounding = 1e-6;  // the rounding error when frame times are added
    std::vector<Timer> early;          // timers that were started in this frame; they wait for the next frame
    while (!timers.empty() && timers.top().due <= now + rounding) {
        const Timer& timer = timers.top();
        if (timer.waiting.frame < Clock::FrameNumber())
            due.push_back(timer.waiting);
        else
            early.push_back(timer);
        timers.pop();
    }
    for (Timer& timer : early) timers.push(std::move(timer));
}

std::string NameOf(std::string_view function) {
    // Shortens "Routine (anonymous namespace)::Fade(float)" to "Fade", and "Routine VtNPC::Move(int)" to "VtNPC::Move".
    std::string text(function);
    for (std::string_view noise : {"(anonymous namespace)::", "(anonymous class)::", "[lambda]::"})
        for (size_t at; (at = text.find(noise)) != std::string::npos;) text.erase(at, noise.size());
    text = text.substr(0, text.find('('));
    int depth = 0;
    for (size_t i = text.size(); i-- > 0;) {
        if (text[i] == '>') ++depth;
        if (text[i] == '<') --depth;
        if (text[i] == ' ' && depth == 0) return text.substr(i + 1);
    }
    return text;
}

// Returns the function's name. Adds the file and line for file-local functions and lambdas, whose names aren't unique.
std::string KindOf(const State& state) {
    const std::string_view function = state.made.function_name(), file = state.made.file_name();
    std::string kind = NameOf(function);
    if (function.find("(anonymous") == std::string_view::npos) return kind;
    kind.append(" (").append(file.substr(file.rfind('/') + 1)).append(":").append(std::to_string(state.made.line()));
    return kind + ")";
}

bool IsKind(const State& state, std::string_view kind) {
    std::string own = NameOf(state.made.function_name());
    return own == kind ||
           (own.size() > kind.size() + 2 && own.ends_with(kind) && own[own.size() - kind.size() - 1] == ':');
}

}  // namespace

StateRef::~StateRef() {
    if (!state || --state->holders > 0) return;
    State* last = std::exchange(state, nullptr);
    if (last->frame) {
        ++last->holders;  // keeps the state alive while destroy() runs
        std::exchange(last->frame, nullptr).destroy();
    }
    delete last;
}

RoutineHost& Routines::Free() {
    All();  // makes the queues outlive `host`, because ~RoutineHost uses them
    static RoutineHost host;
    return host;
}

void Routines::Attach(State& state, RoutineHost& host) {
    state.host = &host;
    ++state.holders;
    state.before = host.last;
    (host.last ? host.last->after : host.first) = &state;
    host.last = &state;
}

// Runs a routine up to its next wait. If the routine calls another routine, the called one runs next. If the routine
// returns, its caller runs next. In both cases, `next` is set to the routine to run.
void Routines::Step(StateRef state) {
    const Interrupted outer{std::exchange(current, nullptr), interrupted};
    interrupted = &outer;
    StateRef outerNext = std::exchange(next, {});
    while (state && !state->ended) {
        current = state.Get();
        current->stepping = true;
        current->frame.resume();
        state->stepping = false;
        if (state->frame.done() || state->ended) End(state);
        state = std::exchange(next, {});
    }
    current = outer.state;
    interrupted = outer.outer;
    next = std::move(outerNext);
}

// Ends a routine that has returned, has failed or is being stopped. If it is in the middle of a step, its coroutine
// frame is freed after that step.
void Routines::End(StateRef state) {
    if (!state->ended) {
        state->ended = true;
        if (State* callee = std::exchange(state->callee, nullptr)) {
            callee->caller = nullptr;
            End(callee);
        }
        if (State* caller = std::exchange(state->caller, nullptr)) {
            caller->callee = nullptr;
            if (state.Get() == current)
                next = caller;
            else
                All().ready.push_back(caller);
        }
        for (StateRef& waiting : std::exchange(state->waiting, {})) All().ready.push_back(std::move(waiting));
        if (RoutineHost* host = std::exchange(state->host, nullptr)) {
            (state->before ? state->before->after : host->first) = state->after;
            (state->after ? state->after->before : host->last) = state->before;
            --state->holders;
        }
    }
    if (!state->stepping && state->frame) std::exchange(state->frame, nullptr).destroy();
}

void Routines::Run(Phase phase) {
    Waits& all = All();
    auto runReady = [&all] {
        for (size_t i = 0; i < all.ready.size(); ++i) Step(std::exchange(all.ready[i], {}));
        all.ready.clear();
    };
    runReady();

    std::vector<Waiting>& waiting = all.phases[size_t(phase)];
    std::vector<Waiting> due = std::move(all.spare);
    if (phase == Phase::Frame) {
        auto later = std::find_if(waiting.begin(), waiting.end(),
                                  [](const Waiting& w) { return w.frame >= Clock::FrameNumber(); });
        due.assign(std::make_move_iterator(waiting.begin()), std::make_move_iterator(later));
        waiting.erase(waiting.begin(), later);
        size_t before = due.size();
        TakeDue(all.gameTimers, Clock::GameTime(), due);
        TakeDue(all.realTimers, Clock::UnscaledTime(), due);
        if (due.size() > before)
            std::sort(due.begin(), due.end(), [](const Waiting& a, const Waiting& b) { return a.order < b.order; });
    } else {
        due.assign(std::make_move_iterator(waiting.begin()), std::make_move_iterator(waiting.end()));
        waiting.clear();
    }
    for (Waiting& entry : due) {
        Step(std::move(entry.state));
        runReady();
    }
    due.clear();
    all.spare = std::move(due);
}

bool IsRunningFor(const RoutineHost& host) {
    std::vector<const State*> concerned;
    const auto add = [&](const State* state) {
        if (state && std::ranges::find(concerned, state) == concerned.end()) concerned.push_back(state);
    };
    add(current);
    for (const Interrupted* outer = interrupted; outer; outer = outer->outer) add(outer->state);
    for (size_t i = 0; i < concerned.size(); ++i) {
        const State& state = *concerned[i];
        if (state.host == &host) return true;
        add(state.caller);
        for (const StateRef& waiting : state.waiting) add(waiting.Get());
    }
    return false;
}

void Routines::Reset() {
    Free().StopAll();
    All() = Waits();
}

std::string Routine::GetKind() const { return state ? KindOf(*state) : ""; }
std::string RoutineHandle::GetKind() const { return state ? KindOf(*state) : ""; }

void RoutineHandle::Stop() {
    if (IsRunning()) Routines::End(state);
}

void Routine::promise_type::unhandled_exception() {
    std::string error = "unknown error";
    try {
        throw;
    } catch (const std::exception& e) {
        error = e.what();
    } catch (...) {
    }
    WriteLog(LogLevel::Exception, KindOf(*state) + ": " + error);
}

RoutineHandle RoutineHost::Start(Routine routine) {
    StateRef state = std::move(routine.state);
    if (!state) return {};
    if (!CanRunRoutines()) {
        Routines::End(state);
        return RoutineHandle(state);
    }
    Routines::Attach(*state, *this);
    Routines::Step(state);
    return RoutineHandle(state);
}

void RoutineHost::StopAll() {
    while (first) Routines::End(first);
}

void RoutineHost::StopAll(std::string_view kind) {
    std::vector<StateRef> stopped;
    for (State* state = first; state; state = state->after)
        if (IsKind(*state, kind)) stopped.emplace_back(state);
    for (StateRef& state : stopped) Routines::End(state);
}

void Operation::Finish() {
    if (done) return;
    done = true;
    for (StateRef& state : std::exchange(waiting, {})) All().ready.push_back(std::move(state));
}

void PhaseWait::await_suspend(std::coroutine_handle<>) const { All().phases[size_t(phase)].push_back(Wait()); }

void TimeWait::await_suspend(std::coroutine_handle<>) const {
    double now = scaled ? Clock::GameTime() : Clock::UnscaledTime();
    (scaled ? All().gameTimers : All().realTimers).push({now + std::max(seconds, 0.0), Wait()});
}

bool HandleWait::await_ready() const { return !current->ended && awaited && awaited->ended; }
void HandleWait::await_suspend(std::coroutine_handle<> frame) const {
    if (!awaited) return NextFrame().await_suspend(frame);
    if (!awaited->ended) WaitIn(awaited->waiting);
}

bool OperationWait::await_ready() const { return !current->ended && operation && operation->IsDone(); }
void OperationWait::await_suspend(std::coroutine_handle<> frame) const {
    if (operation)
        WaitIn(operation->waiting);
    else
        NextFrame().await_suspend(frame);
}

void CalledRoutine::await_suspend(std::coroutine_handle<>) const {
    if (current->ended) return;  // the caller has been stopped, so it can't call another routine
    Routines::Attach(*called, *current->host);
    called->caller = current;
    current->callee = called.Get();
    next = called;
}
