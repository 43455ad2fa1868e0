// The talk over a websocket, which is the same at both of its ends: texts are read as they come and written one after
// another, and whoever leaves says goodbye. The game's end is a WebSocket, the other one a LocalSocket. Everything here
// runs on the thread of its connection. For the sources of this folder alone.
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

    // Runs a step on the connection's thread, which keeps the talk until then. The one call for other threads.
    void Post(std::function<void()> step);

    // Opens the talk as the client, or as the server that was asked for it.
    void Ask(std::shared_ptr<ByteStream> stream, const std::string& host, const std::string& target);
    void Answer(std::shared_ptr<ByteStream> stream, Opening opening);

    // Waits until it is open. Nothing more is sent after Close.
    void Send(std::string text);
    void Ping();
    // Sends what waits, then says goodbye. Before it is open it ends at once.
    void Close();
    // Ends without a goodbye.
    void Break();

protected:
    bool IsOpen() const { return open; }
    bool HasEnded() const { return ended; }
    void End(ByteStream::Error error);
    // Calls a handler; its exception is reported and doesn't end the network's thread.
    static void Tell(const std::function<void()>& handler);

    virtual void OnOpen() = 0;
    virtual void OnText(std::string text) = 0;
    virtual void OnPong() {}
    // Once, the last call. Without a reason when one of both had wanted it.
    virtual void OnEnd(const std::string& reason) = 0;

private:
    struct Talk;
    void Start(std::shared_ptr<ByteStream> stream);
    void Opened(ByteStream::Error error);
    void Read();
    void Write();

    boost::asio::io_context& context;
    std::unique_ptr<Talk> talk;  // none before the connection
    std::deque<std::string> waiting;
    bool open = false;
    bool writing = false;
    bool closing = false;  // asked to close
    bool leaving = false;  // has said goodbye
    bool ended = false;
};
