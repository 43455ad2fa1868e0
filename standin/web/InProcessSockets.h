// While it lives, this program's connections to a local server bypass the network: the handlers of each side run within
// the other side's call, unless the line takes its time. Nothing else is ever on its way, so scripts and tests need no
// real time for an answer. Web requests wait for their server, and then take the line's time, too.
// For the main thread, and one at a time.
#pragma once

class Line;
class LocalServer;

class InProcessSockets {
public:
    // Both must outlive it. Each frame's time passes for the line.
    InProcessSockets(const LocalServer& server, Line& line);
    ~InProcessSockets();
    InProcessSockets(const InProcessSockets&) = delete;
};
