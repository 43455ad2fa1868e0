// For whom the code that runs now is at work. What the player touches is handled outside of all routines.
#pragma once

class RoutineHost;

// Whether it is a step of one of the host's routines, or of one that such a routine has called, started in this step or
// waits for.
bool IsRunningFor(const RoutineHost& host);
