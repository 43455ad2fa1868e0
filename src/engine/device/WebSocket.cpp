#include "engine/device/WebSocket.h"

#include <openssl/ssl.h>

#include <boost/asio/executor_work_guard.hpp>
#include <cstdlib>
#include <optional>

#include "engine/device/TextSocket.h"

namespace asio = boost::asio;
using Clock = std::chrono::steady_clock;

namespace {

// The thread that runs all websockets. It starts with the first websocket. The Network object is never deleted, because
// websockets may still be closed while the program ends.
class Network {
public:
    static asio::io_context& Context() { return Get().context; }

private:
    static Network& Get() {
        static Network& network = *new Network;
        return network;
    }
    Network() : work(asio::make_work_guard(context)) {
        OPENSSL_init_ssl(0, nullptr);  // exit handlers run in reverse order, and OpenSSL's must run after ours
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
    // A space or line break in the address could end the request line and add headers to the request.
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

int64_t Now() { return Clock::now().time_since_epoch().count(); }

class Link final : public WebSocket::Connection, public TextSocket {
public:
    Link(Address address, WebSocketEvents events, double answerSeconds)
        : TextSocket(Network::Context()),
          address(std::move(address)),
          events(std::move(events)),
          answerTime(std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(answerSeconds))) {}

    void Start() override {
        Post([this] {
            if (HasEnded()) return;
            connecting = Connecting::To(Network::Context(), address.host, address.port, address.secure,
                                        [self = shared_from_this(), this](ByteStream::Error error, auto stream) {
                                            if (error || HasEnded()) return End(error);
                                            Ask(std::move(stream), address.authority, address.target);
                                        });
        });
    }

    void Send(std::string text) override {
        Post([this, text = std::move(text)]() mutable { TextSocket::Send(std::move(text)); });
    }

    void Close() override {
        Post([this] { TextSocket::Close(); });
    }

    bool Ping() override {
        const int64_t now = Now();
        int64_t unansweredSince = 0;
        const bool isSent = pingedAt.compare_exchange_strong(unansweredSince, now);
        if (isSent) Post([this] { TextSocket::Ping(); });
        return alive && (isSent || now - unansweredSince < answerTime.count());
    }

    bool IsHeard() const override { return alive && Now() - heardAt < answerTime.count(); }

private:
    void OnOpen() override {
        heardAt = Now();
        alive = true;
        pingedAt = 0;
        if (events.open) events.open();
    }

    void OnBytes() override { heardAt = Now(); }

    void OnText(std::string text) override {
        if (events.text) events.text(std::move(text));
    }

    void OnPong() override { pingedAt = 0; }

    void OnEnd(const std::string& reason) override {
        alive = false;
        if (connecting) connecting->Cancel();
        const WebSocketEvents last = std::exchange(events, {});
        if (!reason.empty() && last.error) Tell([&] { last.error(reason); });
        if (last.close) Tell(last.close);
    }

    const Address address;
    WebSocketEvents events;
    const Clock::duration answerTime;
    std::shared_ptr<Connecting> connecting;
    std::atomic<bool> alive = false;
    std::atomic<int64_t> pingedAt = 0;  // when the unanswered ping was sent; 0 if there is none
    std::atomic<int64_t> heardAt = 0;   // when the last bytes came
};

// The connection to a malformed address. Start always fails.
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
    bool IsHeard() const override { return false; }

private:
    WebSocketEvents events;
};

std::shared_ptr<WebSocket::Connection> MakeConnection(const std::string& text, WebSocketEvents events,
                                                      double answerSeconds) {
    if (WebSocket::connectOtherwise)
        if (auto connection = WebSocket::connectOtherwise(text, events, answerSeconds)) return connection;
    std::optional<Address> address = ParseAddress(text);
    if (!address) return std::make_shared<NoLink>(std::move(events));
    return std::make_shared<Link>(*address, std::move(events), answerSeconds);
}

}  // namespace

WebSocket::Connector WebSocket::connectOtherwise;

WebSocket::WebSocket(const std::string& address, WebSocketEvents events, double answerSeconds)
    : connection(MakeConnection(address, std::move(events), answerSeconds)) {
    connection->Start();
}

WebSocket::~WebSocket() { Close(); }
void WebSocket::Send(std::string text) { connection->Send(std::move(text)); }
bool WebSocket::Ping() { return connection->Ping(); }
bool WebSocket::IsHeard() const { return connection->IsHeard(); }
void WebSocket::Close() { connection->Close(); }
