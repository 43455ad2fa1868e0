#pragma once

#include <cstdint>

// What happens once an animation state has been set.
enum class ePlayType : int32_t {
    Normal = 0,        // the state just plays
    WithRandom = 1,    // random variations from time to time
    CompleteNext = 2,  // when the state has completed, the next one follows
    AutoSetting = 3,   // WithRandom for a looping state, else CompleteNext
    ImmediateNext = 4  // a state that plays once is replaced by its next state at once
};
