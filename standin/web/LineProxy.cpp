#include "standin/web/LineProxy.h"

#include <array>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <chrono>
#include <thread>

#include "standin/web/Line.h"

namespace asio = boost::asio;
using asio::ip::tcp;
using Error = boost::system::error_code;
using Way = Line::Way;

namespace {

constexpr std::chrono::milliseconds tick(2);
constexpr size_t longestAddress = 200;

// Splits the data from one side of a connection into websocket frames, and finds the beginning of each frame's text.
class Reader {
public:
    // Splits the data into pieces, and calls `pass` for each piece. If the piece begins a frame, `text` is the
    // beginning of the frame's text. Otherwise, `text` is empty.
    void Take(std::string_view bytes, const std::function<void(std::string piece, std::string_view text)>& pass) {
        waiting += bytes;
        while (!waiting.empty()) {
            std::string text;
            if (rest == 0 && !(isWebSocket ? BeginFrame(text) : ReadHead())) return;
            const size_t length = size_t(std::min<uint64_t>(rest, waiting.size()));
            rest -= length;
            pass(waiting.substr(0, length), text);
            waiting.erase(0, length);
        }
    }

private:
    // Looks for the end of the HTTP headers. Only a WebSocket connection has frames after them.
    bool ReadHead() {
        const size_t end = waiting.find("\r\n\r\n");
        if (end == waiting.npos) return false;
        isWebSocket = waiting.substr(0, end).find("Upgrade: websocket") != waiting.npos;
        rest = isWebSocket ? end + 4 : UINT64_MAX;
        return true;
    }
    // Begins a frame. Returns false until the frame's head and the beginning of its text have arrived.
    bool BeginFrame(std::string& text) {
        const auto byteAt = [this](size_t place) { return place < waiting.size() ? uint8_t(waiting[place]) : 0; };
        const size_t shortLength = byteAt(1) & 127;
        const size_t lengthBytes = shortLength == 126 ? 2 : shortLength == 127 ? 8 : 0;
        const size_t maskBytes = byteAt(1) & 128 ? 4 : 0, head = 2 + lengthBytes + maskBytes;
        uint64_t length = lengthBytes > 0 ? 0 : shortLength;
        for (size_t i = 0; i < lengthBytes; ++i) length = length << 8 | byteAt(2 + i);
        if (waiting.size() < head + std::min<uint64_t>(length, longestAddress)) return false;
        text = waiting.substr(head, size_t(std::min<uint64_t>(length, longestAddress)));
        for (size_t i = 0; i < text.size() && maskBytes > 0; ++i) text[i] = char(text[i] ^ waiting[head - 4 + i % 4]);
        rest = head + length;
        return true;
    }

    bool isWebSocket = false;
    std::string waiting;
    uint64_t rest = 0;  // how many bytes are left before the next frame begins
};

// A connection from the game to the proxy, and the matching connection from the proxy to the server.
class Passage : public std::enable_shared_from_this<Passage> {
public:
    Passage(tcp::socket game, tcp::socket server) : sides{Side{std::move(game)}, Side{std::move(server)}} {}

    // Opens a connection on the simulated line. Data passes only after a round trip, which stands for the TCP
    // handshake.
    void Start(Line& line) {
        link = line.Connect([weak = weak_from_this()] {
            if (const auto self = weak.lock())
                for (Side& side : self->sides) side.Close();
        });
        if (!link) return;
        Send(Way::Up, "", "", [self = shared_from_this()] {
            self->Send(Way::Down, "", "", [self] {
                self->Read(Way::Up);
                self->Read(Way::Down);
            });
        });
    }

private:
    struct Side {
        tcp::socket socket;
        Reader reader = {};
        std::array<char, 16384> received = {};
        void Close() {
            Error ignored;
            socket.close(ignored);
        }
    };
    Side& From(Way way) { return sides[way == Way::Up ? 0 : 1]; }
    Side& To(Way way) { return sides[way == Way::Up ? 1 : 0]; }

    void Send(Way way, const std::string& bytes, std::string_view text, std::function<void()> arrive) {
        link->Send(way, bytes.size(), text, std::move(arrive));
    }

    void Read(Way way) {
        Side& from = From(way);
        from.socket.async_read_some(
            asio::buffer(from.received), [self = shared_from_this(), this, way, &from](Error error, size_t length) {
                if (error) return Send(way, "", "", [self, this, way] { End(way); });
                from.reader.Take({from.received.data(), length}, [&](std::string piece, std::string_view text) {
                    Send(way, piece, text, [self, this, way, piece] {
                        Error ignored;  // if the connection is closed, the next read reports it
                        asio::write(To(way).socket, asio::buffer(piece), ignored);
                    });
                });
                Read(way);
            });
    }

    // Tells the receiving side that no more data will come.
    void End(Way way) {
        Error ignored;
        To(way).socket.shutdown(tcp::socket::shutdown_send, ignored);
    }

    std::array<Side, 2> sides;
    std::shared_ptr<Line::Link> link;
};

}  // namespace

struct LineProxy::Core {
    explicit Core(uint16_t serverPort) : server(asio::ip::address_v4::loopback(), serverPort) {}

    void Accept() {
        acceptor.async_accept([this](Error error, tcp::socket game) {
            tcp::socket onward(context);
            if (!error) onward.connect(server, error);
            for (tcp::socket* socket : {&game, &onward})
                if (!error) socket->set_option(tcp::no_delay(true), error);
            if (!error) std::make_shared<Passage>(std::move(game), std::move(onward))->Start(line);
            Accept();
        });
    }

    void Tick() {
        timer.expires_after(tick);
        timer.async_wait([this](Error) {
            const Clock::time_point now = Clock::now();
            line.Pass(std::chrono::duration<double>(now - std::exchange(last, now)).count());
            Tick();
        });
    }

    using Clock = std::chrono::steady_clock;
    const tcp::endpoint server;
    asio::io_context context{1};
    Line line;  // may hold sockets, so it must be destroyed before `context`
    tcp::acceptor acceptor{context, {asio::ip::address_v4::loopback(), 0}};
    asio::steady_timer timer{context};
    Clock::time_point last = Clock::now();
    std::thread thread;
};

LineProxy::LineProxy(uint16_t serverPort) : core(std::make_unique<Core>(serverPort)) {
    core->Accept();
    core->Tick();
    core->thread = std::thread([core = core.get()] { core->context.run(); });
}

LineProxy::~LineProxy() {
    core->context.stop();
    core->thread.join();
}

uint16_t LineProxy::Port() const { return core->acceptor.local_endpoint().port(); }

void LineProxy::Change(std::function<void(Line&)> change) {
    asio::post(core->context, [core = core.get(), change = std::move(change)] { change(core->line); });
}
