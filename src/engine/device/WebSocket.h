// The client's side of a websocket: texts in both directions over one connection, plain ("ws:") or secured
// ("wss:", where the server must prove who it is).
//
// Events come one after another on the network's own thread. The order is: open, then any number of texts,
// then an error if there was one, and last, always and once, close. They may still come after Close and after this
// object is gone, so handlers hold what they use by shared pointer; the handlers are let go after the close event.
#pragma once

#include <functional>
#include <memory>
#include <string>

struct WebSocketEvents {
    std::function<void()> open;
    std::function<void(std::string text)> text;
    std::function<void(std::string reason)> error;
    std::function<void()> close;
};

class WebSocket {
public:
    // Connects to an address, which goes to the server unchanged, its query included. `answerSeconds` is how long
    // an answer to a ping may take.
    WebSocket(const std::string& address, WebSocketEvents events, double answerSeconds = 5);
    // Closes.
    ~WebSocket();
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    // These may be called from any thread, also from inside an event, and don't wait.

    // Sends a text after those sent before; before the connection is open it waits for that. Lost when the
    // connection ends first.
    void Send(std::string text);
    // Sends a ping and tells whether the server answers: false while the connection isn't open, and as long as an
    // earlier ping has been without an answer for too long.
    bool Ping();
    // Whether anything has come from the server, an answer to a ping included, within the time that such an answer may
    // take.
    bool IsHeard() const;
    // Sends what waits, then says goodbye; texts that come after that are dropped. A connection that isn't open yet
    // is given up at once.
    void Close();

    class Connection;
    // Asked first for each new connection; null leaves it to the network. For a server inside the same program.
    static inline std::function<std::shared_ptr<Connection>(const std::string& address, const WebSocketEvents& events)>
        connectOtherwise;

private:
    std::shared_ptr<Connection> connection;
};

// One connection, alive until its close event.
class WebSocket::Connection {
public:
    virtual ~Connection() = default;
    virtual void Start() = 0;
    virtual void Send(std::string text) = 0;
    virtual void Close() = 0;
    virtual bool Ping() = 0;
    virtual bool IsHeard() const = 0;
};
