// While it lives, this program's websockets to a local server bypass the network: the handlers of each side run within
// the other side's call. Nothing is ever on its way, so scripts and tests need no real time for an answer.
// For the main thread, and one at a time.
#pragma once

class LocalServer;

class InProcessSockets {
public:
    // The server must outlive it.
    explicit InProcessSockets(const LocalServer& server);
    ~InProcessSockets();
    InProcessSockets(const InProcessSockets&) = delete;
};
