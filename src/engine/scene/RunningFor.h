// Tells whether the current code was called by a routine of a certain host.
#pragma once

class RoutineHost;

// Whether the host owns the current routine, or any routine that directly or indirectly called it or waits for it.
bool IsRunningFor(const RoutineHost& host);
