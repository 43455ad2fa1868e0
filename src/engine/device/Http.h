// Web requests. They run concurrently on a background thread, and the caller polls each until it is done. Only http and
// https are allowed, and server certificates are verified.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct HttpOptions {
    std::vector<std::pair<std::string, std::string>> headers;  // sent in addition to the usual ones
    double timeLimit = 0;                                      // seconds for the whole exchange; 0 for no limit
    double silenceLimit = 60;                                  // the request fails after this many idle seconds
    int64_t sizeLimit = 512 << 20;                             // the request fails if the reply has more bytes
    // Refuses plain http to other machines, so that nobody can read or change the data on its way.
    bool onlySecure = false;
    // If true, development builds accept URLs without encryption even where onlySecure is set. This is for developers
    // whose test servers run in their own network.
    static inline bool trustsNetwork = false;
};

// A handle to a request. The handle may be empty. Destroying or releasing it cancels the request.
class HttpRequest {
public:
    static HttpRequest Get(const std::string& url, const HttpOptions& options = {});
    // Sends the body unchanged. A Content-Type header is sent only if the options contain it.
    static HttpRequest Put(const std::string& url, std::string body, const HttpOptions& options = {});
    // For methods other than GET and PUT.
    static HttpRequest Send(const std::string& method, const std::string& url, std::string body,
                            const HttpOptions& options = {});

    HttpRequest();
    ~HttpRequest();
    HttpRequest(HttpRequest&&) noexcept;
    HttpRequest& operator=(HttpRequest&&) noexcept;

    // Empties the handle: cancels a running request and frees the body.
    void Release();
    bool IsNone() const { return !exchange; }

    // Whether the request has finished. True for an empty handle.
    bool IsDone() const;
    // Blocks until the request is done; for worker threads.
    void Wait() const;
    // The progress of the download or upload, from 0 to 1. If the length is unknown, the progress jumps to 1 at the
    // end.
    float Progress() const;

    // The results of the functions below are valid when the request is done.

    // Whether the connection failed. Another try may then succeed.
    bool IsCut() const;

    // The reason why no complete response arrived: no connection, a timeout, an unknown host and so on. Empty after
    // every complete response, even if its status is 404.
    const std::string& Error() const;
    // The HTTP status, 0 without a response.
    int Status() const;
    // The whole body; empty after an error.
    const std::string& Body() const;

    struct Exchange;

    // The simulated delay of a reply. The request counts as done when its Journey is over.
    class Journey {
    public:
        virtual ~Journey() = default;
        virtual bool IsOver() = 0;
        virtual float GetProgress() const = 0;
        virtual const std::string& GetError() const = 0;  // the reason if the reply gets lost, else empty
    };
    using Travel =
        std::function<std::shared_ptr<Journey>(size_t sentBytes, size_t receivedBytes, const HttpOptions& options)>;
    // Returns the simulated delay of each reply. If this function isn't set, replies aren't delayed. Only called if
    // Workers::IsSynchronous().
    static inline Travel travel;
    // Lets Send return at once, even if Workers::IsSynchronous(). Set by scripts that run in real time.
    static inline bool isConcurrent = false;

private:
    bool HasAnswer() const;

    std::shared_ptr<Exchange> exchange;
};
