/*
 * Passes each answered call through Reply, which records it, chooses the scripted answer and
 * delivers it at once, after a delay or through the main thread's queue.
 */
#include "standin/platform/StandIn.h"

#include "engine/scene/MainThread.h"
#include "engine/scene/Routine.h"

namespace {

constexpr size_t mostCalls = 10000;

// The parameters are taken by value because the coroutine outlives the call that starts it.
// References could dangle during the wait.
Routine AnswerAfter(double seconds, std::function<void()> answer) {
    co_await RealSeconds(seconds);
    answer();
}

}  // namespace

void StandIn::Answer(const std::string& name, StandInAnswer answer) { answers[name].push_back(std::move(answer)); }

std::vector<StandIn::Call> StandIn::GetCalls(std::string_view name) const {
    std::vector<Call> found;
    std::copy_if(calls.begin(), calls.end(), std::back_inserter(found),
                 [&](const Call& call) { return call.name == name; });
    return found;
}

void StandIn::Record(const std::string& name, Value::Items arguments) {
    if (calls.size() == mostCalls) calls.pop_front();
    calls.push_back({name, std::move(arguments)});
}

void StandIn::Reply(const std::string& name, Value::Items arguments, PzAnswer answer) {
    Record(name, std::move(arguments));
    StandInAnswer how;
    if (auto said = answers.find(name); said != answers.end()) {
        // With answers A and B, the first call removes A. The second gets B, which stays for later
        // calls.
        how = said->second.front();
        if (said->second.size() > 1) said->second.pop_front();
    }
    if (how.never) return;
    PzResult result = how.description.empty() ? PzResult(how.code) : PzResult(how.code, how.description);
    // Callbacks of derived classes capture `this`, so a late answer must not run after the
    // object's destruction.
    auto give = [result, answer = std::move(answer), alive = std::weak_ptr(alive)] {
        if (!alive.expired() && answer) answer(result);
    };
    if (how.atOnce)
        give();
    else if (how.after > 0)
        Routines::Free().Start(AnswerAfter(how.after, give));
    else
        MainThread::Post(give);
}
