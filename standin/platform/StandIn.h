// The base of all stand-ins for outside services: they record each call and give scripted answers.
//
//     StandInServices services;
//     services.Answer("Resume", {.code = PzResultCode::NetworkFailure});        // the first one fails,
//     services.Answer("Resume", {.after = 12});                                // the second succeeds after 12 seconds,
//     services.Answer("Resume", {.never = true});                              // the rest never answer
#pragma once

#include "engine/base/Value.h"
#include "engine/device/Services.h"

struct StandInAnswer {
    int32_t code = PzResultCode::Success;
    std::string description;  // if empty, the default text for `code`
    double after = 0;         // the delay in seconds of real time; if 0, the answer comes in the next frame
    bool atOnce = false;      // answers before the call returns
    bool never = false;
};

class StandIn {
public:
    struct Call {
        std::string name;
        Value::Items arguments;
    };

    StandIn() = default;
    StandIn(const StandIn&) = delete;
    StandIn& operator=(const StandIn&) = delete;

    // Adds an answer for an operation. Each call uses up one answer, but the last answer stays for all further calls.
    // Without answers, calls succeed in the next frame.
    void Answer(const std::string& name, StandInAnswer answer);

    // All recorded calls in order, or those of one operation. The oldest are dropped when there are too many.
    const std::deque<Call>& GetCalls() const { return calls; }
    std::vector<Call> GetCalls(std::string_view name) const;
    void ForgetCalls() { calls.clear(); }
    void ForgetAnswers() { answers.clear(); }

protected:
    ~StandIn() = default;
    void Record(const std::string& name, Value::Items arguments = {});
    // Records a call and answers it with the operation's next StandInAnswer. After this object has been destroyed,
    // `answer` is no longer called.
    void Reply(const std::string& name, Value::Items arguments, PzAnswer answer);

private:
    std::deque<Call> calls;
    std::map<std::string, std::deque<StandInAnswer>> answers;
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};
