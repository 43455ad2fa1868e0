// A local content server. It serves a folder written by Publisher, on the loopback interface only. A test can make it
// answer late, wrongly or incompletely:
//
//     StandInContentServer server(folder);
//     server.Spoil("Patch.xml", {.status = 404});              // the next request for the file fails
//     server.Spoil("Patch.xml", {.delay = 2});                 // the request after that takes 2 seconds
//     server.Spoil("field.lzma", {.breakAfter = 1000});        // this download ends after 1000 bytes
#pragma once

#include <deque>
#include <map>
#include <mutex>

#include "engine/base/Containers.h"
#include "standin/web/LocalServer.h"

class StandInContentServer {
public:
    // Starts to listen. If the port is 0, uses any free port. Throws std::runtime_error if the port is in use.
    explicit StandInContentServer(std::string folder, uint16_t port = 0);

    // The address in the form that the game's options need, with "/" at the end.
    std::string Address() const { return listener.HttpAddress() + "/"; }

    // A fault to inject into a response.
    struct Fault {
        int status = 200;
        Text body;                // sent instead of the file
        double delay = 0;         // seconds until the answer begins
        double duration = 0;      // seconds over which the body is sent
        int64_t breakAfter = -1;  // the connection ends after this many bytes
    };
    // Queues a fault for a file. Each response uses up one fault. `file` is a name, not a path.
    void Spoil(const std::string& file, Fault fault);

    // The paths requested since the last call, in order.
    std::vector<std::string> TakeAsked();

private:
    LocalReply Answer(const LocalRequest& request);

    std::string folder;
    std::mutex lock;  // the server answers on its own thread
    std::map<std::string, std::deque<Fault>> faults;
    std::vector<std::string> asked;
    LocalServer listener;
};
