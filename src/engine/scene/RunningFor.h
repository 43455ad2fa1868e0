// Tells whether the current code was called by a routine of a certain host.
#pragma once

class RoutineHost;

// Returns true if the current code was called by a routine of the host. A routine that waits for another one counts as
// its caller.
bool IsRunningFor(const RoutineHost& host);
