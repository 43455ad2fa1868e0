// The websocket logic shared by the client (WebSocket) and the server (LocalSocket): reads incoming texts, queues
// outgoing ones and does the closing handshake. Everything runs on the connection's thread. Internal to this folder.
#pragma once

#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>
#include <deque>

#include "engine/device/ByteStream.h"

class TextSocket : public std::enable_shared_from_this<TextSocket> {
public:
    using Opening = boost::beast::http::request<boost::beast::http::string_body>;

    explicit TextSocket(boost::asio::io_context& context);
    virtual ~TextSocket();

    // Runs a step on the connection's thread. Keeps the socket alive until the step has run. Only this function may be
    // called from other threads.
    void Post(std::function<void()> step);

    // Does the opening handshake as the client (Ask) or as the server (Answer).
    void Ask(std::shared_ptr<ByteStream> stream, const std::string& host, const std::string& target);
    void Answer(std::shared_ptr<ByteStream> stream, Opening opening);

    // Sends a text, which is queued until the socket is open. Texts that come after Close are dropped.
    void Send(std::string text);
    void Ping();
    // Flushes the queue, then does the closing handshake. Ends at once if the socket is not open yet.
    void Close();
    // Drops the connection without a closing handshake.
    void Break();
    // The number of bytes in the queue, including the text that is being sent.
    size_t CountWaiting() const { return waitingBytes; }

protected:
    bool IsOpen() const { return open; }
    bool HasEnded() const { return ended; }
    void End(ByteStream::Error error);
    // Calls a handler. If the handler throws an exception, Tell logs it, and the network's thread goes on.
    static void Tell(const std::function<void()>& handler);

    virtual void OnOpen() = 0;
    // Called when any bytes arrive: part of a text, the answer to a ping or anything else.
    virtual void OnBytes() {}
    virtual void OnText(std::string text) = 0;
    virtual void OnPong() {}
    // The last callback, called exactly once. The reason is empty if either side closed on purpose.
    virtual void OnEnd(const std::string& reason) = 0;

private:
    struct Talk;
    void Start(std::shared_ptr<ByteStream> stream);
    void Opened(ByteStream::Error error);
    void Read();
    void Write();

    boost::asio::io_context& context;
    std::unique_ptr<Talk> talk;  // null until connected
    std::deque<std::string> waiting;
    size_t waitingBytes = 0;
    bool open = false;
    bool writing = false;
    bool closing = false;  // Close was called
    bool leaving = false;  // the close frame was sent
    bool ended = false;
};
