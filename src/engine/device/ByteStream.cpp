/*
 * Opens outgoing connections, and wraps plain and TLS sockets so that callers handle both alike.
 * An attempt goes from Begin() through resolving and connecting to Secure(), which adds the TLS
 * handshake if it is wanted. Success, failure, timeout and cancellation all meet in End(), which
 * hands over a stream or an error. The network handlers share ownership of the attempt, so it
 * lives until the last of them has run.
 */
#include "engine/device/ByteStream.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/websocket/ssl.hpp>

namespace asio = boost::asio;
using asio::ip::tcp;
using Error = ByteStream::Error;
using SecureSocket = asio::ssl::stream<tcp::socket>;

namespace {

// One allowance for resolving, connecting and the TLS handshake together, since Begin() starts the
// timer once.
constexpr auto connectTime = std::chrono::seconds(30);

template <class Stream>
class Bytes final : public ByteStream {
public:
    explicit Bytes(Stream stream) : stream(std::move(stream)) {}

    void Read(asio::mutable_buffer into, Done done) override { stream.async_read_some(into, std::move(done)); }
    // The list may go away after the call, but the bytes it points to must stay valid until `done`
    // runs.
    void Write(const std::vector<asio::const_buffer>& from, Done done) override {
        stream.async_write_some(from, std::move(done));
    }
    // Beast declares the teardown for TLS streams in boost::beast and the one for TCP sockets in
    // its websocket namespace. Both names are brought in, and the type of `stream` selects one.
    void Leave(bool isServer, std::function<void(Error)> done) override {
        using boost::beast::async_teardown;
        using boost::beast::websocket::async_teardown;
        async_teardown(isServer ? boost::beast::role_type::server : boost::beast::role_type::client, stream,
                       std::move(done));
    }
    void Close() override {
        Error ignored;
        stream.lowest_layer().close(ignored);
    }

private:
    Stream stream;
};

class ConnectionAttempt final : public Connecting, public std::enable_shared_from_this<ConnectionAttempt> {
public:
    ConnectionAttempt(asio::io_context& context, std::string host, bool secure, Done done)
        : host(std::move(host)),
          secure(secure),
          done(std::move(done)),
          resolver(context),
          timer(context),
          tls(asio::ssl::context::tls_client),
          socket(context, tls) {}

    void Begin(const std::string& port) {
        timer.expires_after(connectTime);
        // The weak pointer keeps the timer from holding a finished attempt alive. A cancelled
        // timer reports an error and is ignored.
        timer.async_wait([attempt = weak_from_this()](Error error) {
            if (const auto self = error ? nullptr : attempt.lock()) self->End(asio::error::timed_out);
        });
        resolver.async_resolve(
            host, port, [self = shared_from_this()](Error error, tcp::resolver::results_type places) {
                // Cancel() or the timer may have ended the attempt while this result was queued,
                // so connecting must not start.
                if (error || !self->done) return self->End(error);
                asio::async_connect(self->socket.lowest_layer(), places,
                                    [self](Error error, const tcp::endpoint&) { self->Secure(error); });
            });
    }

    void Cancel() override { End(asio::error::operation_aborted); }

private:
    void Secure(Error error) {
        if (error || !done || !secure) return End(error);
        // The socket's SSL object took its settings from `tls` when it was constructed, so the
        // version is set on that object. The certificate store stays in `tls`, where the handshake
        // still finds paths added now.
        SSL_set_min_proto_version(socket.native_handle(), TLS1_2_VERSION);
        SSL_set_tlsext_host_name(socket.native_handle(), host.c_str());
        tls.set_default_verify_paths(error);
        if (!error) socket.set_verify_mode(asio::ssl::verify_peer, error);
        if (!error) socket.set_verify_callback(asio::ssl::host_name_verification(host), error);
        if (error) return End(error);
        socket.async_handshake(asio::ssl::stream_base::client,
                               [self = shared_from_this()](Error error) { self->End(error); });
    }

    void End(Error error) {
        if (!done) return;
        timer.cancel();
        resolver.cancel();
        std::shared_ptr<ByteStream> stream;
        if (error) {
            Error ignored;
            // Closing makes a pending connect or handshake complete, and its handler then releases
            // the attempt.
            socket.lowest_layer().close(ignored);
        } else if (secure) {
            stream = std::make_shared<Bytes<SecureSocket>>(std::move(socket));
        } else {
            stream = ByteStream::Of(std::move(socket.next_layer()));
        }
        // Clears `done` before the call, so that later calls, even a Cancel() from inside the
        // callback, return at the top.
        std::exchange(done, nullptr)(error, std::move(stream));
    }

    const std::string host;
    const bool secure;
    Done done;  // null once the attempt has ended
    tcp::resolver resolver;
    asio::steady_timer timer;
    asio::ssl::context tls;
    SecureSocket socket;  // a connection without TLS uses only socket.next_layer()
};

}  // namespace

std::shared_ptr<ByteStream> ByteStream::Of(tcp::socket socket) {
    return std::make_shared<Bytes<tcp::socket>>(std::move(socket));
}

std::shared_ptr<Connecting> Connecting::To(asio::io_context& context, const std::string& host, const std::string& port,
                                           bool secure, Done done) {
    auto attempt = std::make_shared<ConnectionAttempt>(context, host, secure, std::move(done));
    attempt->Begin(port);
    return attempt;
}
