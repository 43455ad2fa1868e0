// Simulates a phone's slow or broken connection in real time. The game connects to the proxy's port. The proxy connects
// to a server on this machine.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

class Line;

class LineProxy {
public:
    explicit LineProxy(uint16_t serverPort);
    // Ends all connections.
    ~LineProxy();
    LineProxy(const LineProxy&) = delete;

    uint16_t Port() const;
    // Schedules a change to the simulated line, for example to its speed. `change` runs on the proxy's own thread.
    void Change(std::function<void(Line&)> change);

    struct Core;

private:
    std::unique_ptr<Core> core;
};
