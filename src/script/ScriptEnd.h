// Ends a script from outside, as Ctrl-C does.
#pragma once

#include <csignal>

// Set by signal handlers. The next frame of the script throws a ScriptEnd.
inline volatile std::sig_atomic_t isScriptStopped = 0;

// Thrown to end the script. It isn't a std::exception, so that ScriptPlayer doesn't report a failed step.
struct ScriptEnd {};
