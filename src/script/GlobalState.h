// Destroys all objects, unloads the content and resets the static variables, as if the program had been started anew.
// For the scripts' command `restart`, and between tests.
//
// A feature with static state needs no line in GlobalState.cpp if it registers a VtGameReset.
#pragma once

// The first call saves the static variables' values, and must come before the game starts. Later calls restore the
// values.
void ResetGlobalState();
