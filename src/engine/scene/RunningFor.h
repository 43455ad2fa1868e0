// Tells whether the current code runs for a certain host. Code that handles a touch runs for none.
#pragma once

class RoutineHost;

// True if the current routine belongs to the host, or if one of the host's routines is waiting for it.
bool IsRunningFor(const RoutineHost& host);
