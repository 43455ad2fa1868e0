// Makes the process forget the client that ran in it, as if the program had been started anew: every object, the
// loaded content and all static variables. For the scripts' command `restart`, and between tests.
//
// A feature with static state needs no line in GlobalState.cpp if it registers a VtGameReset.
#pragma once

// Resets the static variables to the values that they had at the first call.
void ResetGlobalState();
