// Tells whether a routine of a certain host runs the current code. Touch handlers don't run in a routine.
#pragma once

class RoutineHost;

// True if the current routine belongs to the host, or if one of the host's routines is waiting for it.
bool IsRunningFor(const RoutineHost& host);
