// Tells whether the current code was called by a routine of a certain host.
#pragma once

class RoutineHost;

// Returns true if the current code was called by a routine of the host. If routine A waits for routine B, A counts as a
// caller of B.
bool IsRunningFor(const RoutineHost& host);
