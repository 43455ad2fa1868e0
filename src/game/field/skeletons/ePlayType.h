#pragma once

#include <cstdint>

// Tells VtSkelAnimControl::SetAniState what to play after an animation state.
enum class ePlayType : int32_t {
    Normal = 0,        // the state just plays
    WithRandom = 1,    // random variations from time to time
    CompleteNext = 2,  // when the state has completed, the next one follows
    AutoSetting = 3,   // WithRandom for a looping state, else CompleteNext
    ImmediateNext = 4  // skips a state that doesn't loop, and plays the next one
};
