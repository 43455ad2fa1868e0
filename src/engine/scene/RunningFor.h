// Tells for which host the current code runs. What the player touches is handled outside of all routines.
#pragma once

class RoutineHost;

// Whether the current code is a step of one of the host's routines, or of another routine that such a routine has
// called, has started in this step, or waits for.
bool IsRunningFor(const RoutineHost& host);
