/*
 * Connects the game's websockets directly to a local server's handlers, and holds back the answers
 * to web requests, both timed by a simulated Line. The constructor installs two hooks: one creates
 * a ClientEnd for each websocket to the server's address, the other an Exchange for each web
 * request. Both ends of a websocket send through ClientEnd::Carry, which hands a callback to the
 * Line's link. A callback runs at once on a perfect line, and otherwise from Line::Pass, which the
 * input stage of a frame calls through `currentLine`.
 */
#include "standin/web/InProcessSockets.h"

#include <optional>

#include "engine/device/Http.h"
#include "engine/device/WebSocket.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "standin/web/Line.h"
#include "standin/web/LocalServer.h"

namespace {

using Way = Line::Way;

constexpr size_t headBytes = 300;  // the size of the HTTP headers of a request or response
// Added by Carry to every message, even an empty one, so pings and handshakes also take up the
// line's capacity. A text of 94 bytes counts as 100.
constexpr size_t pingBytes = 6;

Line* currentLine = nullptr;
// Registers the frame callback once, when the program starts, and it stays registered. That is why
// it goes through `currentLine`, which is null while no InProcessSockets object lives. The comma
// operator only turns the registration into a value for the constant.
const bool joined = (Engine::On(Engine::Stage::Input,
                                [] {
                                    if (currentLine) currentLine->Pass(Clock::UnscaledFrameTime());
                                }),
                     true);

// The client's end of a connection. It owns the server's end (ServerEnd).
class ClientEnd final : public WebSocket::Connection, public std::enable_shared_from_this<ClientEnd> {
public:
    ClientEnd(Line& line, LocalHandlers server, LocalRequest request, WebSocketEvents client, double answerSeconds)
        : line(line),
          server(std::move(server)),
          request(std::move(request)),
          client(std::move(client)),
          answerSeconds(answerSeconds) {}

    void Start() override;
    void Send(std::string text) override {
        // Open sends these texts once the connection is up. A text sent after Leave also lands
        // here, and is dropped.
        if (!isOpen) return early.push_back(std::move(text));
        Carry(Way::Up, text, [this, text] {
            // Checked on arrival and not when sending, because the server's end may have closed
            // while the text was on its way.
            if (socket && server.text) server.text(socket, text);
        });
    }
    void Close() override {
        // The client's end closes immediately and without an error. The server learns of it one
        // trip later, after the texts that were sent before.
        Leave("");
        Carry(Way::Up, "", [this] { EndServer(); });
    }
    bool Ping() override {
        const double now = Clock::UnscaledTime();
        const bool isFirst = !pingedAt;
        if (isFirst) {
            // Must be set before Carry: on a perfect line the answer comes back within that call
            // and resets it. Set afterwards, it would stay set, and later pings would seem
            // unanswered.
            pingedAt = now;
            Carry(Way::Up, "", [this] { Carry(Way::Down, "", [this] { pingedAt.reset(); }); });
        }
        // While a ping is unanswered, further calls send nothing and only check its age. With
        // answerSeconds = 10 and a ping at second 5, a call at second 12 returns true, and one at
        // second 15 returns false.
        return isOpen && (isFirst || now - pingedAt.value_or(now) < answerSeconds);
    }
    // Silence also grows while nobody sends anything, so on a perfect line it proves nothing and
    // is ignored. A link that has lost its data doesn't count as perfect, and is judged by its
    // silence.
    bool IsHeard() const override { return isOpen && (link->IsPerfect() || link->Silence() < answerSeconds); }

    void Receive(std::string text) {
        Carry(Way::Down, text, [this, text] {
            if (client.text) client.text(text);
        });
    }
    // Ends the connection from the server's side. If the server closes it on purpose, `reason` is empty.
    void End(const std::string& reason) {
        // The client is told one trip later, behind the texts already sent to it, while the
        // server's end closes within this call.
        Carry(Way::Down, "", [this, reason] { Leave(reason); });
        EndServer();
    }

private:
    // Sends a message, and keeps this object alive until the message arrives.
    void Carry(Way way, std::string_view text, std::function<void()> arrive) {
        // There is no link if Start found no network, and the message is then dropped. Holding
        // `self` is what allows callers to capture a plain `this`.
        if (link)
            link->Send(way, text.size() + pingBytes, text,
                       [self = shared_from_this(), arrive = std::move(arrive)] { arrive(); });
    }
    void Open();
    void Leave(const std::string& reason) {
        isOpen = false;
        hasLeft = true;
        // The handlers are taken out before they are called, so a second Leave, even from inside a
        // handler, reports nothing again. It also means that texts still on their way find no
        // handler.
        const WebSocketEvents events = std::exchange(client, {});
        if (!reason.empty() && events.error) events.error(reason);
        if (events.close) events.close();
    }
    void EndServer() {
        // The socket is cleared first. If the server's close handler closes the socket again, this
        // finds null and the handler isn't called twice.
        if (const LocalHandlers::Socket last = std::exchange(socket, nullptr); last && server.close) server.close(last);
    }

    Line& line;
    const LocalHandlers server;
    const LocalRequest request;
    WebSocketEvents client;
    const double answerSeconds;
    std::shared_ptr<Line::Link> link;
    bool isOpen = false, hasLeft = false;  // hasLeft: the client's end is closed; the server's may still be open
    std::vector<std::string> early;        // texts to send when the connection opens
    LocalHandlers::Socket socket;          // the server's socket; null while the connection is closed
    std::optional<double> pingedAt;        // set while a ping has no answer yet
};

// Holds the client's end weakly, because ClientEnd owns this object and two strong pointers would
// keep both alive forever. Calls do nothing once the client's end is gone.
class ServerEnd final : public LocalSocket {
public:
    ServerEnd(std::weak_ptr<ClientEnd> other, LocalRequest request)
        : LocalSocket({}, std::move(request)), other(std::move(other)) {}

    void Send(std::string text) override {
        if (const auto live = other.lock()) live->Receive(std::move(text));
    }
    void Close() override {
        if (const auto live = other.lock()) live->End("");
    }
    void Break() override {
        if (const auto live = other.lock()) live->End("The connection broke off");
    }

private:
    std::weak_ptr<ClientEnd> other;
};

// Opens the connection. The TCP handshake takes one round trip, and the websocket's another.
void ClientEnd::Start() {
    // The link stores this callback and ClientEnd owns the link, so a strong pointer here would be
    // a cycle. Both ends are closed directly, because a cut link carries no more messages.
    link = line.Connect([weak = weak_from_this()] {
        const auto self = weak.lock();
        if (!self) return;
        self->Leave("The connection was cut");
        self->EndServer();
    });
    if (!link) return Leave("There is no network");
    // The answer in Open is the fourth trip. With a roundTrip of 0.4 and no jitter, each trip
    // takes 0.2 seconds, so the client's connection opens after at least 0.8 seconds.
    Carry(Way::Up, "", [this] { Carry(Way::Down, "", [this] { Carry(Way::Up, "", [this] { Open(); }); }); });
}

void ClientEnd::Open() {
    socket = std::make_shared<ServerEnd>(weak_from_this(), request);
    // Sent before server.open runs, so that a text which the server sends from that handler queues
    // behind it. Otherwise the client could receive a text before its connection is open.
    Carry(Way::Down, "", [this] {
        // The client may have closed its end during the handshake, and must not be opened again.
        if (hasLeft) return;
        isOpen = true;
        if (client.open) client.open();
        for (std::string& text : std::exchange(early, {})) Send(std::move(text));
    });
    // On a perfect line the client's open handler has already run by now. If it closed the
    // connection, the socket is null.
    if (socket && server.open) server.open(socket);
}

// Holds back the answer to a web request for as long as the simulated network would take.
class Exchange final : public HttpRequest::Journey {
public:
    Exchange(Line& line, size_t sent, size_t received, const HttpOptions& options)
        : way(sent > 0 ? Way::Up : Way::Down),
          length(double(std::max(sent, received) + headBytes)),
          timeLimit(options.timeLimit),
          silenceLimit(options.silenceLimit) {
        // The callbacks hold the shared State and not `this`, because the request may be destroyed
        // while its data is still on the line.
        link = line.Connect([state = state] { state->error = "The connection was cut"; });
        if (!link) {
            state->error = "There is no network";
            return;
        }
        // The reply starts only when the whole request has arrived. The link stores this callback,
        // so it is captured weakly to avoid a cycle.
        link->Send(Way::Up, sent + headBytes, "", [state = state, weak = std::weak_ptr(link), received] {
            state->isAnswered = true;
            if (const auto link = weak.lock())
                link->Send(Way::Down, received + headBytes, "", [state] { state->isOver = true; });
        });
    }

    bool IsOver() override {
        // Without a link the error is already set, so the code below can rely on `link`.
        if (state->isOver || !state->error.empty()) return true;
        const double now = Clock::UnscaledTime(), left = link->CountWaiting(Way::Up) + link->CountWaiting(Way::Down);
        // Any change in the number of waiting bytes counts as progress and restarts the silence.
        // With a silenceLimit of 10, a request whose last byte moved at second 3 fails at second
        // 13.
        if (std::exchange(lastLeft, left) != left) movedAt = now;
        if (now - movedAt >= silenceLimit || (timeLimit > 0 && now - begunAt >= timeLimit))
            state->error = "Timeout was reached";
        return !state->error.empty();
    }
    float GetProgress() const override {
        // Outside its own phase the progress is fixed: a download stays at 0 until the request has
        // arrived, and an upload is at 1 from then on.
        if (!link || state->isAnswered != (way == Way::Down)) return way == Way::Up && state->isAnswered;
        // For a download of 1700 bytes, `length` is 2000 with the headers. While 500 bytes are
        // waiting, the progress is 0.75.
        return float(1 - link->CountWaiting(way) / length);
    }
    const std::string& GetError() const override { return state->error; }

private:
    struct State {
        bool isAnswered = false, isOver = false;
        std::string error;
    };
    const Way way;  // up for an upload, down for a download
    // Members are initialised in the order of declaration, so `begunAt` must stay before
    // `movedAt`, which copies it.
    const double length, timeLimit, silenceLimit, begunAt = Clock::UnscaledTime();
    double movedAt = begunAt, lastLeft = 0;
    const std::shared_ptr<State> state = std::make_shared<State>();
    std::shared_ptr<Line::Link> link;
};

}  // namespace

InProcessSockets::InProcessSockets(const LocalServer& server, Line& line) {
    (void)joined;
    currentLine = &line;
    WebSocket::connectOtherwise = [&](const std::string& address, const WebSocketEvents& events,
                                      double answerSeconds) -> std::shared_ptr<WebSocket::Connection> {
        const std::string origin = server.WebSocketAddress();
        // The slash ends the port number. Without it, a server on port 80 would also match an
        // address with port 8080. For other addresses the null result declines the connection.
        if (!address.starts_with(origin + "/")) return nullptr;
        // Cuts off the origin but keeps the slash, so the request's path starts with "/".
        return std::make_shared<ClientEnd>(
            line, server.Handlers(), LocalRequest::To("GET", address.substr(origin.size())), events, answerSeconds);
    };
    HttpRequest::travel = [&](size_t sent, size_t received, const HttpOptions& options) {
        return std::make_shared<Exchange>(line, sent, received, options);
    };
}

InProcessSockets::~InProcessSockets() {
    WebSocket::connectOtherwise = nullptr;
    HttpRequest::travel = nullptr;
    currentLine = nullptr;
}
