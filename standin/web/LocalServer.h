// A small loopback-only server for HTTP and websockets. The stand-in servers and network tests are built on it.
//
// All its handlers run one after another on the server's own thread.
#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct LocalRequest {
    std::string method;
    std::string path;   // as the client sent it, without the query
    std::string query;  // what follows the "?"
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;

    // The target is the path with the query.
    static LocalRequest To(std::string method, std::string_view target);
    // Returns the value of a header, or an empty text if the header is missing. The case of `name` doesn't matter.
    std::string Header(const std::string& name) const;
};

struct LocalReply {
    int status = 200;
    std::string body;
    std::vector<std::pair<std::string, std::string>> headers;
    double delay = 0;         // seconds until the answer begins
    double duration = 0;      // seconds over which the body is sent
    int64_t breakAfter = -1;  // ends the connection after this many bytes of the body; -1 sends it whole
};

// The server's side of one websocket. While the server exists, any thread can use this object. When the connection has
// ended, the functions do nothing.
class LocalSocket {
public:
    class Link;
    LocalSocket(std::weak_ptr<Link> link, LocalRequest request) : link(std::move(link)), request(std::move(request)) {}
    virtual ~LocalSocket() = default;

    // The request that opened the websocket.
    const LocalRequest& Request() const { return request; }
    virtual void Send(std::string text);
    virtual void Close();
    // Drops the connection without a closing handshake, as if the network had failed.
    virtual void Break();
    // Whether the server dropped the connection because the client had stopped reading.
    bool IsGivenUp() const { return *isGivenUp; }

private:
    std::weak_ptr<Link> link;
    LocalRequest request;
    std::shared_ptr<std::atomic<bool>> isGivenUp = std::make_shared<std::atomic<bool>>(false);
};

struct LocalHandlers {
    using Socket = std::shared_ptr<LocalSocket>;
    std::function<LocalReply(const LocalRequest&)> request;  // without it every answer is 404
    std::function<void(const Socket&)> open;
    std::function<void(const Socket&, const std::string& text)> text;
    std::function<void(const Socket&)> close;
};

class LocalServer {
public:
    static inline double longestSilence = 60;  // a client that reads nothing for this many seconds is dropped

    // Starts to listen. If `port` is 0, the server picks a free port. Throws std::runtime_error when the port is taken.
    explicit LocalServer(LocalHandlers handlers, uint16_t port = 0);
    // Ends all connections; no handler runs from then on.
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;

    const LocalHandlers& Handlers() const;
    uint16_t Port() const;
    std::string HttpAddress() const;       // "http://127.0.0.1:8080"
    std::string WebSocketAddress() const;  // "ws://127.0.0.1:8080"
    // Runs an action on the server's thread after some seconds.
    void After(double seconds, std::function<void()> action);

    struct Core;

private:
    std::unique_ptr<Core> core;
};
