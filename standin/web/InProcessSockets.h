// While this object lives, websockets between this program and a local server bypass the network. Messages arrive at
// once, or after the delay of the simulated phone line (Line). Web requests still use the network, but the simulated
// line can delay the replies (see HttpRequest::travel). Use this object on the main thread, and only one at a time.
#pragma once

class Line;
class LocalServer;

class InProcessSockets {
public:
    // The server and the line must outlive this object, which calls line.Pass in each frame.
    InProcessSockets(const LocalServer& server, Line& line);
    ~InProcessSockets();
    InProcessSockets(const InProcessSockets&) = delete;
};
