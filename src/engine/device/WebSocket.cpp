#include "engine/device/WebSocket.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <cstdlib>
#include <optional>

#include "engine/base/Log.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;
using Clock = std::chrono::steady_clock;

namespace {

constexpr auto connectTime = std::chrono::seconds(30);
constexpr size_t longestText = 64 << 20;

// The thread on which all websockets live. Made on first use; its memory stays until the program is gone, since
// sockets may be dropped very late.
class Network {
public:
    static asio::io_context& Context() { return Get().context; }

private:
    static Network& Get() {
        static Network& network = *new Network;
        return network;
    }
    Network() : work(asio::make_work_guard(context)) {
        OPENSSL_init_ssl(0, nullptr);  // before our exit step is noted, so that OpenSSL is still there when that runs
        thread = std::thread([this] { context.run(); });
        std::atexit([] {
            Get().context.stop();
            Get().thread.join();
        });
    }

    asio::io_context context{1};
    asio::executor_work_guard<asio::io_context::executor_type> work;
    std::thread thread;
};

struct Address {
    bool secure = false;
    std::string authority;  // host and port as written
    std::string host;
    std::string port;
    std::string target;
};

std::optional<Address> ParseAddress(const std::string& text) {
    Address address;
    size_t start = text.starts_with("ws://") ? 5 : text.starts_with("wss://") ? 6 : 0;
    // A space or line break would end the request line and begin headers of the address's own.
    if (!start || std::any_of(text.begin(), text.end(), [](unsigned char c) { return c <= ' ' || c == 127; }))
        return {};
    address.secure = start == 6;
    size_t end = std::min(text.find_first_of("/?", start), text.size());
    address.authority = text.substr(start, end - start);
    address.target = text.substr(end);
    if (!address.target.starts_with('/')) address.target.insert(0, "/");
    size_t colon = address.authority.rfind(':');
    if (colon != std::string::npos && address.authority.find(']', colon) != std::string::npos)
        colon = std::string::npos;
    address.host = address.authority.substr(0, colon);
    address.port = colon == std::string::npos ? address.secure ? "443" : "80" : address.authority.substr(colon + 1);
    if (address.host.starts_with('[') && address.host.ends_with(']'))
        address.host = address.host.substr(1, address.host.size() - 2);
    if (address.host.empty() || address.port.empty()) return {};
    return address;
}

}  // namespace

// One connection, alive until its close event. All but the beginning of the public calls runs on the network's
// thread, so nothing here needs a lock.
class WebSocket::Connection {
public:
    virtual ~Connection() = default;
    virtual void Start() = 0;
    virtual void Send(std::string text) = 0;
    virtual void Close() = 0;
    virtual bool Ping() = 0;
};

namespace {

using PlainStream = beast::websocket::stream<beast::tcp_stream>;
using SecureStream = beast::websocket::stream<beast::ssl_stream<beast::tcp_stream>>;

template <class Stream>
class Link final : public WebSocket::Connection, public std::enable_shared_from_this<Link<Stream>> {
public:
    Link(Address address, WebSocketEvents events, double answerSeconds)
        : address(std::move(address)),
          events(std::move(events)),
          answerTime(std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(answerSeconds))),
          tls(asio::ssl::context::tls_client),
          resolver(Network::Context()),
          stream(MakeStream()) {}

    void Start() override {
        Post([](Link& link) {
            link.resolver.async_resolve(link.address.host, link.address.port, link.Then(&Link::Connect));
        });
    }

    void Send(std::string text) override {
        Post([text = std::move(text)](Link& link) mutable {
            if (link.closing) return;
            link.waiting.push_back(std::move(text));
            link.Write();
        });
    }

    void Close() override {
        Post([](Link& link) {
            if (link.closing || link.ended) return;
            link.closing = true;
            if (link.open) return link.Write();
            link.resolver.cancel();
            beast::get_lowest_layer(link.stream).close();
        });
    }

    bool Ping() override {
        int64_t now = Clock::now().time_since_epoch().count();
        int64_t since = 0;
        bool first = pingedAt.compare_exchange_strong(since, now);
        if (first) {
            Post([](Link& link) {
                if (!link.open || link.closing) return;
                link.stream.async_ping({}, [self = link.shared_from_this()](beast::error_code) {});
            });
        }
        return alive && (first || now - since < answerTime.count());
    }

private:
    Stream MakeStream() {
        if constexpr (std::is_same_v<Stream, SecureStream>)
            return Stream(Network::Context(), tls);
        else
            return Stream(Network::Context());
    }

    // Runs a step on the network's thread while this connection is kept.
    template <class Step>
    void Post(Step step) {
        asio::post(Network::Context(),
                   [self = this->shared_from_this(), step = std::move(step)]() mutable { step(*self); });
    }
    // Goes on with a step once the stream has done what it was asked for.
    template <class... Results>
    auto Then(void (Link::*step)(Results...)) {
        return [self = this->shared_from_this(), step](Results... results) { (*self.*step)(std::move(results)...); };
    }

    // A handler's exception must not end the network's thread.
    template <class Event, class... Values>
    void Tell(Event& event, Values... values) {
        if (!event) return;
        try {
            event(std::move(values)...);
        } catch (const std::exception& error) {
            WriteLog(LogLevel::Exception, std::string("A websocket's event: ") + error.what());
        }
    }

    // Ends the connection when a step has failed.
    bool Failed(beast::error_code error) {
        if (!error && !(closing && !open)) return false;
        End(error);
        return true;
    }

    void End(beast::error_code error) {
        if (ended) return;
        ended = true;
        open = alive = false;
        waiting.clear();
        // An answer to our own goodbye, or an end that we asked for, is no error.
        bool wanted = closing || error == beast::websocket::error::closed;
        if (!wanted) Tell(events.error, error.message());
        Tell(events.close);
        events = {};
        beast::get_lowest_layer(stream).close();
    }

    // The road to an open connection, one step after the other.

    void Connect(beast::error_code error, tcp::resolver::results_type places) {
        if (Failed(error)) return;
        beast::get_lowest_layer(stream).expires_after(connectTime);
        beast::get_lowest_layer(stream).async_connect(places, Then(&Link::Secure));
    }

    void Secure(beast::error_code error, tcp::endpoint) {
        if (Failed(error)) return;
        if constexpr (std::is_same_v<Stream, SecureStream>) {
            // The server must have a certificate that leads to a trusted one and bears the host's name.
            auto& secure = stream.next_layer();
            SSL_set_min_proto_version(secure.native_handle(), TLS1_2_VERSION);
            SSL_set_tlsext_host_name(secure.native_handle(), address.host.c_str());
            tls.set_default_verify_paths(error);
            if (!error) secure.set_verify_mode(asio::ssl::verify_peer, error);
            if (!error) secure.set_verify_callback(asio::ssl::host_name_verification(address.host), error);
            if (!Failed(error)) secure.async_handshake(asio::ssl::stream_base::client, Then(&Link::Handshake));
        } else {
            Handshake({});
        }
    }

    void Handshake(beast::error_code error) {
        if (Failed(error)) return;
        beast::get_lowest_layer(stream).expires_never();  // the websocket has its own time limits from here
        using Limits = beast::websocket::stream_base;
        stream.set_option(Limits::timeout{connectTime, Limits::none(), false});
        stream.read_message_max(longestText);
        stream.control_callback([this](auto kind, auto) {
            if (kind == beast::websocket::frame_type::pong) pingedAt = 0;
        });
        stream.async_handshake(address.authority, address.target, Then(&Link::Open));
    }

    void Open(beast::error_code error) {
        if (Failed(error)) return;
        open = alive = true;
        pingedAt = 0;
        stream.text(true);
        Tell(events.open);
        Read();
        Write();
    }

    void Read() { stream.async_read(received, Then(&Link::TakeText)); }

    void TakeText(beast::error_code error, size_t) {
        if (error) return End(error);
        std::string text = beast::buffers_to_string(received.data());
        received.consume(received.size());
        if (stream.got_text()) Tell(events.text, std::move(text));
        // From its goodbye on the stream reads by itself, and would wait for ever for one more reader.
        if (!leaving) Read();
    }

    // Sends the next waiting text; after the last one the goodbye, if one is due.
    void Write() {
        if (!open || writing || (waiting.empty() && !closing)) return;
        writing = true;
        leaving = waiting.empty();
        if (leaving)
            stream.async_close(beast::websocket::close_code::normal, Then(&Link::End));
        else
            stream.async_write(asio::buffer(waiting.front()), Then(&Link::GoOnWriting));
    }

    void GoOnWriting(beast::error_code error, size_t) {
        writing = false;
        if (error) return End(error);
        waiting.pop_front();
        Write();
    }

    const Address address;
    WebSocketEvents events;
    const Clock::duration answerTime;
    asio::ssl::context tls;
    tcp::resolver resolver;
    Stream stream;
    beast::flat_buffer received;
    std::deque<std::string> waiting;
    bool open = false;
    bool writing = false;
    bool closing = false;  // asked to close
    bool leaving = false;  // has said goodbye
    bool ended = false;
    std::atomic<bool> alive = false;
    std::atomic<int64_t> pingedAt = 0;  // when the ping without an answer was sent, 0 without one
};

// What a wrong address gets: the same events as a connection that fails.
class NoLink final : public WebSocket::Connection, public std::enable_shared_from_this<NoLink> {
public:
    explicit NoLink(WebSocketEvents events) : events(std::move(events)) {}
    void Start() override {
        asio::post(Network::Context(), [self = shared_from_this()] {
            if (self->events.error) self->events.error("Not a websocket address");
            if (self->events.close) self->events.close();
            self->events = {};
        });
    }
    void Send(std::string) override {}
    void Close() override {}
    bool Ping() override { return false; }

private:
    WebSocketEvents events;
};

std::shared_ptr<WebSocket::Connection> MakeConnection(const std::string& text, WebSocketEvents events,
                                                      double answerSeconds) {
    std::optional<Address> address = ParseAddress(text);
    if (!address) return std::make_shared<NoLink>(std::move(events));
    if (address->secure) return std::make_shared<Link<SecureStream>>(*address, std::move(events), answerSeconds);
    return std::make_shared<Link<PlainStream>>(*address, std::move(events), answerSeconds);
}

}  // namespace

WebSocket::WebSocket(const std::string& address, WebSocketEvents events, double answerSeconds)
    : connection(MakeConnection(address, std::move(events), answerSeconds)) {
    connection->Start();
}

WebSocket::~WebSocket() { Close(); }
void WebSocket::Send(std::string text) { connection->Send(std::move(text)); }
bool WebSocket::Ping() { return connection->Ping(); }
void WebSocket::Close() { connection->Close(); }
