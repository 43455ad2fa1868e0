// Tells whether the current code was called by a routine of a certain host.
#pragma once

class RoutineHost;

// Also true if a routine of the host is waiting for the current routine.
bool IsRunningFor(const RoutineHost& host);
