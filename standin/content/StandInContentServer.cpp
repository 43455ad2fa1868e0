/*
 * Looks up each request in the folder, after a fault queued for that file name has had its chance
 * to change the reply. Callers queue faults and collect the asked paths from their own threads, so
 * the lock covers both containers.
 */
#include "standin/content/StandInContentServer.h"

#include "engine/device/Files.h"

StandInContentServer::StandInContentServer(std::string folder, uint16_t port)
    : folder(std::move(folder)),
      listener({.request = [this](const LocalRequest& request) { return Answer(request); }}, port) {}

void StandInContentServer::Spoil(const std::string& file, Fault fault) {
    const std::lock_guard guard(lock);
    faults[file].push_back(std::move(fault));
}

std::vector<std::string> StandInContentServer::TakeAsked() {
    const std::lock_guard guard(lock);
    return std::exchange(asked, {});
}

LocalReply StandInContentServer::Answer(const LocalRequest& request) {
    Fault fault;
    {
        const std::lock_guard guard(lock);
        asked.push_back(request.path);
        // The key is what follows the last slash: "/Patch_3/Patch.xml" gives "Patch.xml". Without
        // a slash, npos + 1 wraps to 0 and the whole path is the key.
        std::deque<Fault>& waiting = faults[request.path.substr(request.path.rfind('/') + 1)];
        if (!waiting.empty()) {
            fault = std::move(waiting.front());
            waiting.pop_front();
        }
    }
    LocalReply reply{.status = fault.status,
                     .body = fault.body,
                     .delay = fault.delay,
                     .duration = fault.duration,
                     .breakAfter = fault.breakAfter};
    const bool isInFolder = request.path.find("..") == std::string::npos;
    // A body from the fault is sent without reading the disk. Otherwise a failed read gives 404,
    // even if the fault asked for another status.
    if (fault.body.IsNone() && (!isInFolder || Files::Read(folder + request.path, reply.body) != FileResult::Done))
        reply.status = 404;
    return reply;
}
