// A websocket client for text messages, plain ("ws:") or over TLS ("wss:", with the certificate verified).
//
// Events come on the network's own thread, one after another. The last event is always `close`. Events may still come
// after the WebSocket has been destroyed, so handlers must hold their objects by shared pointer.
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
    // Connects to an address, whose path and query are sent to the server unchanged. `answerSeconds` is the ping
    // timeout.
    WebSocket(const std::string& address, WebSocketEvents events, double answerSeconds = 5);
    // Closes the connection.
    ~WebSocket();
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    // The functions below are thread-safe, may be called from an event handler, and don't block.

    // Queues a text. Queued texts are sent in order once the connection is open. Texts that are still queued when the
    // connection ends are lost.
    void Send(std::string text);
    // Sends a ping if the last one was answered. Returns false if the connection isn't open or an answer is overdue.
    bool Ping();
    // Whether anything, even a part of a text, has arrived within the ping timeout.
    bool IsHeard() const;
    // Sends the queued texts, and then closes the connection. If the connection isn't open yet, drops the texts and
    // closes at once.
    void Close();

    class Connection;
    // A new WebSocket calls connectOtherwise first. If the result is null, the WebSocket uses the network.
    using Connector = std::function<std::shared_ptr<Connection>(const std::string& address,
                                                                const WebSocketEvents& events, double answerSeconds)>;
    static Connector connectOtherwise;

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
