/*
 * Runs a websocket connection over a ByteStream and leaves the protocol to Beast. Ask or Answer
 * starts the opening handshake; Opened then begins the read loop and sends what was queued
 * meanwhile. Read and Write each have at most one operation under way and start the next from its
 * completion handler. These handlers hold a shared_ptr, so the socket lives until they have run.
 * Errors and a finished closing handshake lead to End, which reports the end once and closes the
 * stream.
 */
#include "engine/device/TextSocket.h"

#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>

#include "engine/base/Log.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using Error = ByteStream::Error;

namespace {

constexpr auto patience = std::chrono::seconds(30);        // for the opening and the closing handshake
constexpr auto longestSilence = std::chrono::seconds(60);  // the server drops a client that is silent for longer
// 64 MiB. A longer incoming message makes the read fail, which ends the connection.
constexpr size_t longestText = 64 << 20;
constexpr size_t keptBuffer = 1 << 20;  // a buffer that has grown beyond this is shrunk after use

// Lets Beast's websocket run over a ByteStream.
struct Layer {
    using executor_type = asio::io_context::executor_type;
    executor_type get_executor() const noexcept { return executor; }

    template <class Buffers, class Step>
    void async_read_some(const Buffers& buffers, Step&& step) {
        // A read may deliver less than was asked for, so it is enough to fill the first buffer
        // that isn't empty. Beast asks again for the rest.
        asio::mutable_buffer into;
        for (auto at = asio::buffer_sequence_begin(buffers); at != asio::buffer_sequence_end(buffers) && !into.size();
             ++at)
            into = *at;
        stream->Read(into, [heard = heard, kept = Keep<size_t>(std::forward<Step>(step))](Error error, size_t length) {
            if (length > 0) heard();
            kept(error, length);
        });
    }
    template <class Buffers, class Step>
    void async_write_some(const Buffers& buffers, Step&& step) {
        // Copies the list of buffers, not their bytes.
        const std::vector<asio::const_buffer> from(asio::buffer_sequence_begin(buffers),
                                                   asio::buffer_sequence_end(buffers));
        stream->Write(from, Keep<size_t>(std::forward<Step>(step)));
    }

    // Wraps a Beast handler in a std::function. This needs a shared_ptr, because Beast's handlers can't be copied.
    template <class... Results, class Step>
    static std::function<void(Error, Results...)> Keep(Step&& step) {
        auto kept = std::make_shared<std::decay_t<Step>>(std::forward<Step>(step));
        // Calls the handler as an rvalue, which may use it up, so the function must be called only
        // once.
        return [kept](Error error, Results... results) { std::move (*kept)(error, results...); };
    }

    std::shared_ptr<ByteStream> stream;
    executor_type executor;
    std::function<void()> heard;  // called whenever bytes have come
};

// Beast finds this function and async_teardown by argument-dependent lookup, so their names and
// parameters must stay as they are.
void beast_close_socket(Layer& layer) { layer.stream->Close(); }

template <class Step>
void async_teardown(beast::role_type role, Layer& layer, Step&& step) {
    layer.stream->Leave(role == beast::role_type::server, Layer::Keep<>(std::forward<Step>(step)));
}

}  // namespace

struct TextSocket::Talk {
    websocket::stream<Layer, false> socket;  // without compression
    beast::flat_buffer received;
};

TextSocket::TextSocket(asio::io_context& context) : context(context) {}
// Defined here because unique_ptr needs the complete Talk to delete it.
TextSocket::~TextSocket() = default;

void TextSocket::Post(std::function<void()> step) {
    asio::post(context, [self = shared_from_this(), step = std::move(step)] { step(); });
}

void TextSocket::Start(std::shared_ptr<ByteStream> stream) {
    // The layer belongs to `talk`, so a shared_ptr in this lambda would make the socket own itself
    // and never be freed.
    const Layer layer{std::move(stream), context.get_executor(), [this] { OnBytes(); }};
    talk.reset(new Talk{websocket::stream<Layer, false>(layer), {}});
    // The client has no idle limit and sends no pings by itself.
    talk->socket.set_option(websocket::stream_base::timeout{patience, websocket::stream_base::none(), false});
    talk->socket.read_message_max(longestText);
    talk->socket.text(true);
    // Beast calls this from within a read, so pongs are noticed only while the read loop runs.
    talk->socket.control_callback([this](websocket::frame_type kind, beast::string_view) {
        if (kind == websocket::frame_type::pong) Tell([this] { OnPong(); });
    });
}

void TextSocket::Ask(std::shared_ptr<ByteStream> stream, const std::string& host, const std::string& target) {
    Start(std::move(stream));
    talk->socket.async_handshake(host, target, [self = shared_from_this()](Error error) { self->Opened(error); });
}

void TextSocket::Answer(std::shared_ptr<ByteStream> stream, Opening opening) {
    Start(std::move(stream));
    // Replaces the client's timeouts from Start. With pings on, Beast sends one after half the
    // idle time, here 30 seconds, so a quiet client that still answers stays connected.
    talk->socket.set_option(websocket::stream_base::timeout{patience, longestSilence, true});
    const auto kept = std::make_shared<Opening>(std::move(opening));
    talk->socket.async_accept(*kept, [self = shared_from_this(), kept](Error error) { self->Opened(error); });
}

void TextSocket::Opened(Error error) {
    // `ended` is already set if Close was called during the handshake. End then does nothing more,
    // and OnOpen is not called.
    if (error || ended) return End(error);
    open = true;
    Tell([this] { OnOpen(); });
    Read();
    Write();
}

void TextSocket::Send(std::string text) {
    if (closing || ended) return;
    waitingBytes += text.size();
    // Adding to the end of a deque leaves its other elements in place. This matters because
    // async_write may still be reading the front text.
    waiting.push_back(std::move(text));
    Write();
}

void TextSocket::Ping() {
    if (open && !closing) talk->socket.async_ping({}, [self = shared_from_this()](Error) {});
}

void TextSocket::Close() {
    if (std::exchange(closing, true)) return;
    // If a text is being sent, Write returns at once, and the handler of that text carries on
    // until the close frame.
    open ? Write() : End({});
}

void TextSocket::Break() {
    if (talk) talk->socket.next_layer().stream->Close();
}

void TextSocket::Tell(const std::function<void()>& handler) {
    try {
        handler();
    } catch (const std::exception& error) {
        WriteLog(LogLevel::Exception, std::string("A websocket's event: ") + error.what());
    }
}

void TextSocket::End(Error error) {
    // Set before OnEnd runs, so that a call from inside the callback or from a late handler has no
    // effect.
    if (std::exchange(ended, true)) return;
    open = false;
    // Reports no error if either side has closed the connection on purpose.
    const bool wanted = closing || error == websocket::error::closed;
    Tell([&] { OnEnd(wanted ? "" : error.message()); });
    Break();
}

void TextSocket::Read() {
    talk->socket.async_read(talk->received, [self = shared_from_this()](Error error, size_t) {
        if (error) return self->End(error);
        beast::flat_buffer& received = self->talk->received;
        std::string text = beast::buffers_to_string(received.data());
        // The text has been copied out, so the buffer can be emptied. Its memory is reused for the
        // next message unless it has grown beyond keptBuffer.
        received.consume(received.size());
        if (received.capacity() > keptBuffer) received.shrink_to_fit();
        // Binary messages are dropped. OnText may call Close, which is why `leaving` is checked
        // only afterwards.
        if (self->talk->socket.got_text()) Tell([&] { self->OnText(std::move(text)); });
        // If `leaving` is set, async_close is reading already. A second read would never end.
        if (!self->leaving) self->Read();
    });
}

// Sends the next waiting text. If no text is waiting and Close was called, sends the close frame.
void TextSocket::Write() {
    if (!open || writing || (waiting.empty() && !closing)) return;
    // Stays true after async_close, so nothing can be sent behind the close frame.
    writing = true;
    leaving = waiting.empty();
    if (leaving) {
        talk->socket.async_close(websocket::close_code::normal,
                                 [self = shared_from_this()](Error error) { self->End(error); });
        return;
    }
    // Beast reads straight from the front text, so it is removed only on completion. With texts of
    // 10 and 5 bytes queued, CountWaiting gives 15 until the first is sent, then 5.
    talk->socket.async_write(asio::buffer(waiting.front()), [self = shared_from_this()](Error error, size_t) {
        self->writing = false;
        if (error || self->ended) return self->End(error);
        self->waitingBytes -= self->waiting.front().size();
        self->waiting.pop_front();
        self->Write();
    });
}
