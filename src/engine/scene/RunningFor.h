// Tells a function whether a routine of a certain host has called it.
#pragma once

class RoutineHost;

// True if one of the host's routines is running now, or is waiting for the current routine.
bool IsRunningFor(const RoutineHost& host);
