// Holds the result of one platform call for the routine that polls it:
//
//     PlatformAnswer<> answer;
//     Services::Get().session->Resume(answer);
//     while (!answer) co_await NextFrame();
//     if (answer->isSuccess) ...
//
// Any further result, such as a link, is in `value`. A result that arrives after the routine has ended is ignored.
#pragma once

#include <optional>

#include "engine/device/Services.h"

template <class T = std::monostate>
class PlatformAnswer {
public:
    void operator()(const PzResult& result) const { state->result = result; }
    void operator()(const PzResult& result, const T& value) const {
        state->value = value;
        state->result = result;
    }
    explicit operator bool() const { return state->result.has_value(); }
    const PzResult* operator->() const { return &*state->result; }
    const T& Value() const { return state->value; }

private:
    struct State {
        std::optional<PzResult> result;
        T value{};
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};
