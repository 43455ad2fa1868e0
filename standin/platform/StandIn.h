// What all stand-ins for outside services have in common: they write down each call, and answer as they are told.
//
//     StandInServices services;
//     services.Answer("Resume", {.code = PzResultCode::NetworkFailure});        // the first one fails,
//     services.Answer("Resume", {.after = 12});                                // the second succeeds after 12 seconds,
//     services.Answer("Resume", {.never = true});                              // and so does no other
#pragma once

#include "engine/base/Value.h"
#include "engine/device/Services.h"

struct StandInAnswer {
    int32_t code = PzResultCode::Success;
    std::string description;  // empty: the usual text for the code
    double after = 0;         // seconds of real time; 0 answers in the next frame
    bool atOnce = false;      // inside the call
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

    // Says how the next call of an operation is answered; said several times, the calls after it. The last answer
    // holds for all further calls. What nobody spoke of succeeds in the next frame.
    void Answer(const std::string& name, StandInAnswer answer);

    // Everything that was asked, in order, or the calls of one operation. The oldest go when there are too many.
    const std::deque<Call>& GetCalls() const { return calls; }
    std::vector<Call> GetCalls(std::string_view name) const;
    void ForgetCalls() { calls.clear(); }
    void ForgetAnswers() { answers.clear(); }

protected:
    ~StandIn() = default;
    void Record(const std::string& name, Value::Items arguments = {});
    // Records a call and gives its result when the answer is due, unless this object is gone by then.
    void Reply(const std::string& name, Value::Items arguments, PzAnswer answer);

private:
    std::deque<Call> calls;
    std::map<std::string, std::deque<StandInAnswer>> answers;
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};
