// While this object lives, this program's websockets to a local server bypass the network. What one side sends reaches
// the other side's handler within the same call, so scripts and tests need no real time for an answer. Only the
// simulated phone line (Line) can delay it. Web requests still use the network.
// Use it on the main thread, and only one at a time.
#pragma once

class Line;
class LocalServer;

class InProcessSockets {
public:
    // The server and the line must outlive this object. Each frame advances the line by the frame's time.
    InProcessSockets(const LocalServer& server, Line& line);
    ~InProcessSockets();
    InProcessSockets(const InProcessSockets&) = delete;
};
