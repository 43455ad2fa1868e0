// A connection as websockets need it: bytes in both directions, whether plain or secured. What differs between the two
// ends here, so that the websocket is compiled once. For the sources of this folder alone, since it brings the network
// library along.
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
    // Each does a part of what it is asked for, as much as goes at once, and tells how much that was.
    virtual void Read(boost::asio::mutable_buffer into, Done done) = 0;
    virtual void Write(const std::vector<boost::asio::const_buffer>& from, Done done) = 0;
    // Ends it after a goodbye that the other side has to answer, or at once.
    virtual void Leave(bool isServer, std::function<void(Error)> done) = 0;
    virtual void Close() = 0;

    static std::shared_ptr<ByteStream> Of(boost::asio::ip::tcp::socket socket);
};

// The way to a server: finds it and connects. A secured one must have a certificate that leads to a trusted one and
// bears the host's name.
class Connecting {
public:
    using Done = std::function<void(ByteStream::Error error, std::shared_ptr<ByteStream> stream)>;

    virtual ~Connecting() = default;
    // Ends with an error, unless it has ended before.
    virtual void Cancel() = 0;

    static std::shared_ptr<Connecting> To(boost::asio::io_context& context, const std::string& host,
                                          const std::string& port, bool secure, Done done);
};
