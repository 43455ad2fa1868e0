/*
 * Serves HTTP and websockets on the loopback address, with all callbacks on one background thread.
 * Accept gives a connection to a Conversation, which reads a request, asks a handler for the
 * reply, sends the head and then the body, and reads again if the connection is kept alive. A
 * websocket request moves the socket into a Link, which passes its events to the handlers. Pending
 * callbacks own these objects, so a Conversation that starts no further operation disappears.
 * Other threads reach a Link through LocalSocket, which posts its work.
 */
#include "standin/web/LocalServer.h"

#include <sys/resource.h>

#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/write.hpp>
#include <boost/beast/websocket/rfc6455.hpp>
#include <stdexcept>
#include <thread>

#include "engine/base/Log.h"
#include "engine/device/TextSocket.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;

namespace {

constexpr size_t longestBody = 64 << 20;
constexpr int piecesOfSlowBody = 20;
constexpr size_t mostUnread = 8 << 20;  // bytes; a websocket client with more unread data is dropped

std::chrono::nanoseconds Seconds(double seconds) { return std::chrono::nanoseconds(int64_t(seconds * 1e9)); }

// Whether connections use less than half of the program's file descriptors. The other half is for files.
bool IsRoomFor(tcp::socket& connection) {
    // A new descriptor gets the lowest free number, so the number shows roughly how many are in
    // use. With a limit of 1024, descriptor 511 is accepted and 512 is not. If the limit can't be
    // read, the connection is accepted.
    rlimit files{};
    return getrlimit(RLIMIT_NOFILE, &files) != 0 || rlim_t(connection.native_handle()) < files.rlim_cur / 2;
}

LocalRequest Plain(http::request<http::string_body>& message) {
    LocalRequest request = LocalRequest::To(std::string(message.method_string()), std::string(message.target()));
    for (auto& field : message)
        request.headers.emplace_back(std::string(field.name_string()), std::string(field.value()));
    request.body = std::move(message.body());
    return request;
}

}  // namespace

struct LocalServer::Core {
    explicit Core(LocalHandlers handlers) : handlers(std::move(handlers)) {}

    void Accept();

    LocalHandlers handlers;
    // Members are destroyed from last to first: the acceptor goes before the context that it uses,
    // and the handlers outlive the callbacks that the context still holds.
    asio::io_context context{1};
    tcp::acceptor acceptor{context};
    std::thread thread;
};

using Core = LocalServer::Core;

// One websocket. The callback of the pending read keeps this object alive.
class LocalSocket::Link final : public TextSocket {
public:
    explicit Link(Core& core) : TextSocket(core.context), core(core) {}

    void Start(tcp::socket connection, Opening opening) {
        // Plain must read the request before the next line moves it away. LocalSocket gets a weak
        // pointer, because this object already owns the LocalSocket.
        socket = std::make_shared<LocalSocket>(std::static_pointer_cast<Link>(shared_from_this()), Plain(opening));
        Answer(ByteStream::Of(std::move(connection)), std::move(opening));
    }

private:
    void OnOpen() override {
        opened = true;
        if (core.handlers.open) core.handlers.open(socket);
    }
    void OnText(std::string text) override {
        if (core.handlers.text) core.handlers.text(socket, text);
    }
    void OnEnd(const std::string&) override {
        if (opened && core.handlers.close) core.handlers.close(socket);
    }

    Core& core;
    std::shared_ptr<LocalSocket> socket;
    bool opened = false;
};

// The posted action shares the flag instead of using `this`, so this LocalSocket may be destroyed
// first. The limit is checked before the text is added: with 8,388,607 bytes waiting, a text of
// whatever length is still passed on.
void LocalSocket::Send(std::string text) {
    if (auto live = link.lock())
        live->Post([live, isGivenUp = isGivenUp, text = std::move(text)]() mutable {
            if (live->CountWaiting() < mostUnread) return live->Send(std::move(text));
            *isGivenUp = true;
            live->Break();
        });
}

void LocalSocket::Close() {
    if (auto live = link.lock()) live->Post([live] { live->Close(); });
}

void LocalSocket::Break() {
    if (auto live = link.lock()) live->Post([live] { live->Break(); });
}

namespace {

// One HTTP connection: answers request after request until the client leaves or asks for a websocket.
class Conversation : public std::enable_shared_from_this<Conversation> {
public:
    Conversation(Core& core, tcp::socket socket) : core(core), stream(std::move(socket)), pause(core.context) {}

    // Removes the deadline of the last write, because a client may stay idle between requests. A
    // parser takes only one message, but `received` is kept, since it can already hold the
    // beginning of the next request.
    void Read() {
        stream.expires_never();
        parser.emplace();
        parser->body_limit(longestBody);
        http::async_read(stream, received, *parser, [self = shared_from_this()](beast::error_code error, size_t) {
            if (!error) self->Answer(self->parser->release());
        });
    }

private:
    void Answer(http::request<http::string_body> message) {
        if (message.count(http::field::origin) > 0) return stream.close();  // sent by a web page in a browser
        if (beast::websocket::is_upgrade(message)) {
            std::make_shared<LocalSocket::Link>(core)->Start(stream.release_socket(), std::move(message));
            return;
        }
        keepAlive = message.keep_alive();
        reply = core.handlers.request ? core.handlers.request(Plain(message)) : LocalReply{.status = 404};
        After(reply.delay, [](Conversation& self) { self.SendHead(); });
    }

    // Announces the size of the whole body even if `breakAfter` will cut it short, so the client
    // can notice the loss. The length is set after the handler's headers and so overrides theirs.
    void SendHead() {
        head = {http::status(unsigned(reply.status)), 11};
        for (auto& [name, value] : reply.headers) head.set(name, value);
        head.content_length(reply.body.size());
        head.keep_alive(keepAlive);
        serializer.emplace(head);
        LimitSilence();
        http::async_write_header(stream, *serializer, [self = shared_from_this()](beast::error_code error, size_t) {
            if (!error) self->SendBody(0);
        });
    }

    // Sends one piece, then continues from the write's callback until `from` reaches `end`. With
    // `breakAfter` 100 and a body of 1000 bytes, `end` is 100 and the connection is then closed.
    void SendBody(size_t from) {
        size_t end = reply.breakAfter < 0 ? reply.body.size() : std::min(reply.body.size(), size_t(reply.breakAfter));
        if (from >= end) {
            if (reply.breakAfter < 0 && keepAlive) return Read();
            return stream.close();
        }
        // For 1000 bytes over 2 seconds, a piece is 1000 / 20 + 1 = 51 bytes, and a wait of 2 / 20
        // = 0.1 seconds follows each full piece. The + 1 keeps pieces of tiny bodies from being
        // empty.
        size_t piece = reply.duration > 0 ? reply.body.size() / piecesOfSlowBody + 1 : end;
        size_t length = std::min(piece, end - from);
        LimitSilence();
        stream.async_write_some(asio::buffer(reply.body.data() + from, length),
                                [self = shared_from_this(), from, piece](beast::error_code error, size_t sent) {
                                    if (error) return;
                                    const double part = double(sent) / double(piece) / piecesOfSlowBody;
                                    self->After(self->reply.duration * part,
                                                [next = from + sent](Conversation& self) { self.SendBody(next); });
                                });
    }

    // Drops a client that reads nothing. Otherwise the reply would stay in memory as long as the client is connected.
    void LimitSilence() { stream.expires_after(Seconds(LocalServer::longestSilence)); }

    // Without a wait, the step runs within this call. Otherwise the timer's callback keeps this
    // object alive for the step.
    template <class Step>
    void After(double seconds, Step step) {
        if (seconds <= 0) return step(*this);
        pause.expires_after(Seconds(seconds));
        pause.async_wait([self = shared_from_this(), step](beast::error_code error) {
            if (!error) step(*self);
        });
    }

    Core& core;
    beast::tcp_stream stream;
    asio::steady_timer pause;
    beast::flat_buffer received;
    std::optional<http::request_parser<http::string_body>> parser;
    bool keepAlive = false;
    LocalReply reply;
    http::response<http::empty_body> head;
    std::optional<http::response_serializer<http::empty_body>> serializer;
};

}  // namespace

void Core::Accept() {
    acceptor.async_accept([this](beast::error_code error, tcp::socket socket) {
        // Without no_delay, a reply's body would wait up to 40 ms for the client to acknowledge the head.
        if (!error) socket.set_option(tcp::no_delay(true), error);
        if (!error && IsRoomFor(socket)) std::make_shared<Conversation>(*this, std::move(socket))->Read();
        if (acceptor.is_open()) Accept();
    });
}

LocalServer::LocalServer(LocalHandlers handlers, uint16_t port) : core(std::make_unique<Core>(std::move(handlers))) {
    tcp::endpoint place(asio::ip::address_v4::loopback(), port);
    beast::error_code error;
    core->acceptor.open(place.protocol(), error);
    if (!error) core->acceptor.set_option(asio::socket_base::reuse_address(true), error);
    if (!error) core->acceptor.bind(place, error);
    if (!error) core->acceptor.listen(asio::socket_base::max_listen_connections, error);
    if (error) throw std::runtime_error("Can't listen on port " + std::to_string(port) + ": " + error.message());
    // Must come before the thread starts: without pending work, run() would return at once and
    // leave the context stopped, which ends the thread's loop.
    core->Accept();
    core->thread = std::thread([core = core.get()] {
        while (!core->context.stopped()) {
            try {
                // An exception leaves run() without stopping the context, so the loop can enter it
                // again without a restart.
                core->context.run();
            } catch (const std::exception& error) {  // a handler failed: only its connection ends
                WriteLog(LogLevel::Exception, std::string("The local server: ") + error.what());
            }
        }
    });
}

// Waits for the handler that is running. A handler must not destroy the server, because a thread
// can't join itself.
LocalServer::~LocalServer() {
    core->context.stop();
    core->thread.join();
}

const LocalHandlers& LocalServer::Handlers() const { return core->handlers; }
uint16_t LocalServer::Port() const { return core->acceptor.local_endpoint().port(); }
std::string LocalServer::HttpAddress() const { return "http://127.0.0.1:" + std::to_string(Port()); }
std::string LocalServer::WebSocketAddress() const { return "ws://127.0.0.1:" + std::to_string(Port()); }

// The callback owns the timer; otherwise the timer would be destroyed on return, which cancels the
// wait. Even with 0 seconds, the action doesn't run within this call.
void LocalServer::After(double seconds, std::function<void()> action) {
    auto timer = std::make_shared<asio::steady_timer>(core->context, Seconds(seconds));
    timer->async_wait([timer, action = std::move(action)](beast::error_code error) {
        if (!error) action();
    });
}

// For "/a?b=1", `end` is 2, so the path is "/a" and the query "b=1". Without a "?", the second
// std::min keeps substr from starting beyond the end, which would throw.
LocalRequest LocalRequest::To(std::string method, std::string_view target) {
    const size_t end = std::min(target.find('?'), target.size());
    return {.method = std::move(method),
            .path = std::string(target.substr(0, end)),
            .query = std::string(target.substr(std::min(end + 1, target.size())))};
}

std::string LocalRequest::Header(const std::string& name) const {
    for (auto& [key, value] : headers) {
        if (beast::iequals(key, name)) return value;
    }
    return {};
}
