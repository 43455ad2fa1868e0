// Tells whether the current code was called by a routine of a certain host.
#pragma once

class RoutineHost;

// Whether the host runs the current routine, or a routine that called it or is waiting for it.
bool IsRunningFor(const RoutineHost& host);
