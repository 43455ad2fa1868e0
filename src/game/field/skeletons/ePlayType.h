#pragma once

#include <cstdint>

// Tells VtSkelAnimControl::SetAniState how to play an animation state, and what follows.
enum class ePlayType : int32_t {
    Normal = 0,        // the state just plays
    WithRandom = 1,    // the state plays, with random variations from time to time
    CompleteNext = 2,  // the state plays once, and the next state follows
    AutoSetting = 3,   // like WithRandom for a looping state, otherwise like CompleteNext
    ImmediateNext = 4  // a looping state just plays; any other state is skipped, and the next one plays
};
