// A plain or TLS connection behind one interface, so that the websocket code is compiled once. Include this file only
// in this folder and in the stand-in servers, because it includes the network library.
#pragma once

#include <boost/asio/buffer.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <functional>
#include <memory>
#include <vector>

class ByteStream {
public:
    using Error = boost::system::error_code;
    using Done = std::function<void(Error error, size_t count)>;

    virtual ~ByteStream() = default;
    // A call doesn't always transfer all of the data. `done` gets the number of bytes that were transferred.
    virtual void Read(boost::asio::mutable_buffer into, Done done) = 0;
    virtual void Write(const std::vector<boost::asio::const_buffer>& from, Done done) = 0;
    // Leave() shuts the connection down gracefully. Close() drops it at once.
    virtual void Leave(bool isServer, std::function<void(Error)> done) = 0;
    virtual void Close() = 0;

    static std::shared_ptr<ByteStream> Of(boost::asio::ip::tcp::socket socket);
};

// A connection attempt: resolves the host and connects. TLS requires a trusted certificate that matches the host name.
class Connecting {
public:
    using Done = std::function<void(ByteStream::Error error, std::shared_ptr<ByteStream> stream)>;

    virtual ~Connecting() = default;
    // Makes the attempt fail, unless it has already finished.
    virtual void Cancel() = 0;

    static std::shared_ptr<Connecting> To(boost::asio::io_context& context, const std::string& host,
                                          const std::string& port, bool secure, Done done);
};
