// Tells whether the current code runs for a certain host. Code that handles a touch runs for none.
#pragma once

class RoutineHost;

// Whether the current code is a step of one of the host's routines, or of another routine that such a routine has
// called, has started in this step, or waits for.
bool IsRunningFor(const RoutineHost& host);
