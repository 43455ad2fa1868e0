// Web requests. They run on a thread of their own, several at once; the one who started a request looks at it
// once a frame until it is done. Only http and https are spoken; a server must prove who it is.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct HttpOptions {
    std::vector<std::pair<std::string, std::string>> headers;  // sent besides the usual ones
    double timeLimit = 0;                                      // seconds for the whole exchange; 0 for no limit
    int64_t sizeLimit = 512 << 20;                             // a longer body is a failure
    // Talks in the clear only to this machine: for what nobody on the way may change or read.
    bool onlySecure = false;
    // A development build may lift that, for servers in its own network.
    static inline bool trustsNetwork = false;
};

// One request, or none. It ends with this object: whoever drops or releases it early stops the exchange.
class HttpRequest {
public:
    static HttpRequest Get(const std::string& url, const HttpOptions& options = {});
    // Sends the bytes as they are, without a content type unless the options name one.
    static HttpRequest Put(const std::string& url, std::string body, const HttpOptions& options = {});
    // Any other method: "POST", "DELETE".
    static HttpRequest Send(const std::string& method, const std::string& url, std::string body,
                            const HttpOptions& options = {});

    HttpRequest();
    ~HttpRequest();
    HttpRequest(HttpRequest&&) noexcept;
    HttpRequest& operator=(HttpRequest&&) noexcept;

    // Back to none: stops the exchange if it still runs, and frees the body.
    void Release();
    bool IsNone() const { return !exchange; }

    // Whether nothing more will come. None is done.
    bool IsDone() const;
    // Blocks the calling thread until then; for worker threads.
    void Wait() const;
    // How much of the body has come, or gone when one is sent, from 0 to 1; 1 once it has ended well. Stays 0 while the
    // server doesn't tell the length.
    float Progress() const;

    // The rest is known once the request is done.

    // Why there was no whole answer (no connection, time limit, unknown server, ...). Empty when one came, whatever
    // its status.
    const std::string& Error() const;
    // The HTTP status, 0 without an answer.
    int Status() const;
    // The whole body; empty after an error.
    const std::string& Body() const;

    struct Exchange;

private:
    std::shared_ptr<Exchange> exchange;
};
