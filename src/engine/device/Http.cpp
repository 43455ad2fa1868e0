/*
 * Carries out web requests with libcurl's multi interface on one thread. Send fills an Exchange,
 * and WebThread::Start queues it and wakes the thread, which configures it in Prepare, lets the
 * callbacks move the data and closes it in Finish. The handle and the thread share the Exchange
 * through a shared_ptr, so a handle can go away while its transfer still runs. The atomic `done`
 * is the handover: Finish sets it after the results are complete. In synchronous mode, unless
 * isConcurrent is set, Send itself waits and may then attach a Journey that postpones IsDone.
 */
#include "engine/device/Http.h"

#include <curl/curl.h>
#include <pthread.h>
#include <signal.h>
#include <sys/socket.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <thread>

#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"

// libcurl keeps pointers to this object and to `errorText`, so it must stay at one address until
// curl_easy_cleanup. It is therefore passed around by pointer and not copied.
struct HttpRequest::Exchange {
    std::string url;
    std::string method;
    std::string sent;  // the request's body; a GET has none
    size_t sentLength = 0;
    HttpOptions options;

    // Set by the handle in Release, and read by the web thread in OnProgress and Run.
    std::atomic<bool> released = false;
    std::atomic<float> progress = 0;
    std::atomic<bool> done = false;  // until this is true, only the web thread may use the members below
    std::string error;
    int status = 0;
    std::string body;
    // Set by Send and cleared by Wait, both after `done`; the web thread doesn't touch it.
    std::shared_ptr<HttpRequest::Journey> journey;

    CURL* curl = nullptr;
    curl_slist* headers = nullptr;
    char errorText[CURL_ERROR_SIZE] = "";
    bool tooLong = false, isSilent = false, isCut = false;
    // The sum of received and sent bytes at the latest OnProgress call. `movedAt` is the time when
    // this sum last changed.
    int64_t movedBytes = 0;
    std::chrono::steady_clock::time_point movedAt = std::chrono::steady_clock::now();
};

namespace {

using Exchange = HttpRequest::Exchange;

// This is below the default silenceLimit of 60, so by default a server that can't be reached fails
// with curl's own error text.
constexpr long connectSeconds = 30;

struct Place {
    bool isEncrypted = false;  // the URL's protocol is https
    bool isHere = false;       // the URL's host is this machine
};

Place PlaceOf(const std::string& url) {
    CURLU* parts = curl_url();
    char *scheme = nullptr, *host = nullptr;
    curl_url_set(parts, CURLUPART_URL, url.c_str(), 0);
    curl_url_get(parts, CURLUPART_SCHEME, &scheme, 0);
    curl_url_get(parts, CURLUPART_HOST, &host, 0);
    // These views point into curl's strings, so the comparisons must come before curl_free.
    const std::string_view protocol = scheme ? scheme : "", name = host ? host : "";
    const Place place{protocol == "https", name == "127.0.0.1" || name == "localhost" || name == "[::1]"};
    curl_free(scheme);
    curl_free(host);
    curl_url_cleanup(parts);
    return place;
}

size_t OnReceive(char* data, size_t, size_t length, void* user) {
    Exchange& exchange = *static_cast<Exchange*>(user);
    // A reply may come without a stated length, so the limit is checked for each piece. With a
    // limit of 100 and 90 bytes stored, 10 more pass and 11 abort the request.
    exchange.tooLong = int64_t(exchange.body.size() + length) > exchange.options.sizeLimit;
    if (exchange.tooLong) return CURL_WRITEFUNC_ERROR;
    // The first piece reserves the announced length, so that the string needn't grow again and
    // again. An unknown length is -1 and becomes 0.
    if (exchange.body.empty()) {
        curl_off_t whole = 0;
        curl_easy_getinfo(exchange.curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &whole);
        exchange.body.reserve(size_t(std::clamp<curl_off_t>(whole, 0, exchange.options.sizeLimit)));
    }
    exchange.body.append(data, length);
    return length;
}

size_t OnSend(char* data, size_t, size_t length, void* user) {
    Exchange& exchange = *static_cast<Exchange*>(user);
    // With a buffer of 16,384 bytes, a body of 40,000 goes out as 16,384, 16,384 and 7,232 bytes.
    // After that the length is 0, which tells curl that the body has ended.
    length = std::min(length, exchange.sent.size() - exchange.sentLength);
    std::memcpy(data, exchange.sent.data() + exchange.sentLength, length);
    exchange.sentLength += length;
    return length;
}

// Rewinds the body, which is sent again when the server redirects.
int OnSendAgain(void* user, curl_off_t offset, int origin) {
    if (origin != SEEK_SET) return CURL_SEEKFUNC_CANTSEEK;
    static_cast<Exchange*>(user)->sentLength = size_t(offset);
    return CURL_SEEKFUNC_OK;
}

// A result other than 0 makes curl abort the transfer. The progress follows the reply for GET and
// the sent body otherwise: 3,000 of 12,000 bytes give 0.25. While the length is unknown, `whole`
// is 0 and the progress stays as it was.
int OnProgress(void* user, curl_off_t toReceive, curl_off_t received, curl_off_t toSend, curl_off_t sent) {
    Exchange& exchange = *static_cast<Exchange*>(user);
    bool sends = exchange.method != "GET";
    curl_off_t whole = sends ? toSend : toReceive;
    curl_off_t part = sends ? sent : received;
    if (whole > 0) exchange.progress = std::min(1.0f, float(double(part) / double(whole)));
    const auto now = std::chrono::steady_clock::now();
    // std::exchange stores the new sum and returns the old one, so a difference restarts the
    // silence clock. Bytes in both directions count.
    if (std::exchange(exchange.movedBytes, received + sent) != received + sent) exchange.movedAt = now;
    exchange.isSilent = std::chrono::duration<double>(now - exchange.movedAt).count() > exchange.options.silenceLimit;
    return exchange.released || exchange.isSilent ? 1 : 0;
}

// Makes the system's send buffer small. libcurl counts bytes as sent when they enter this buffer. With a large buffer,
// OnProgress would see no new bytes while the buffer slowly empties, and might end the upload.
int OnSocket(void*, curl_socket_t socket, curlsocktype) {
    constexpr int bytes = 32 << 10;
    setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &bytes, sizeof(bytes));
    return CURL_SOCKOPT_OK;
}

void Prepare(Exchange& exchange) {
    CURL* curl = exchange.curl = curl_easy_init();
    // A request that starts with https may not be redirected to http, even if onlySecure is false.
    // The comparison ignores case, as URL schemes do.
    bool secure = exchange.url.size() > 6 && curl_strnequal(exchange.url.c_str(), "https:", 6);
    curl_easy_setopt(curl, CURLOPT_PRIVATE, &exchange);
    curl_easy_setopt(curl, CURLOPT_URL, exchange.url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, secure || exchange.options.onlySecure ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(curl, CURLOPT_SSLVERSION, long(CURL_SSLVERSION_TLSv1_2));
    // The environment variable SSL_CERT_FILE can name a file of trusted certificates. libcurl doesn't read this
    // variable itself.
    if (const char* trusted = std::getenv("SSL_CERT_FILE")) curl_easy_setopt(curl, CURLOPT_CAINFO, trusted);
    // Uses no proxy for servers on this machine, since the desktop's proxy can't reach them.
    if (PlaceOf(exchange.url).isHere) curl_easy_setopt(curl, CURLOPT_PROXY, "");
    // Otherwise libcurl may use signals for timeouts, which doesn't work well with several
    // threads.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, connectSeconds);
    // 2.5 seconds become 2500, and 0 means no limit to curl too.
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, long(exchange.options.timeLimit * 1000));
    // Ends the request early if the server announces a longer reply; OnReceive covers replies
    // without a stated length.
    curl_easy_setopt(curl, CURLOPT_MAXFILESIZE_LARGE, curl_off_t(exchange.options.sizeLimit));
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, exchange.errorText);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, OnReceive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &exchange);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, OnProgress);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &exchange);
    if (exchange.method != "GET") {
        // CURLOPT_UPLOAD alone would send a PUT. CURLOPT_CUSTOMREQUEST below replaces just the
        // method's name, so other methods send their body through OnSend in the same way.
        curl_easy_setopt(curl, CURLOPT_UPLOAD, 1L);
        curl_easy_setopt(curl, CURLOPT_SOCKOPTFUNCTION, OnSocket);
        curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, exchange.method.c_str());
        curl_easy_setopt(curl, CURLOPT_INFILESIZE_LARGE, curl_off_t(exchange.sent.size()));
        curl_easy_setopt(curl, CURLOPT_READFUNCTION, OnSend);
        curl_easy_setopt(curl, CURLOPT_READDATA, &exchange);
        curl_easy_setopt(curl, CURLOPT_SEEKFUNCTION, OnSendAgain);
        curl_easy_setopt(curl, CURLOPT_SEEKDATA, &exchange);
        exchange.headers =
            curl_slist_append(exchange.headers, "Expect:");  // so that curl doesn't wait for the server's consent
    }
    for (auto& [name, value] : exchange.options.headers) {
        // curl takes "Name:" as an order to leave a header out, and "Name;" as a header with an
        // empty value. So the pair "X-A" and "" becomes "X-A;".
        std::string line = name + (value.empty() ? ";" : ": " + value);
        std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });  // so that a value can't add headers
        exchange.headers = curl_slist_append(exchange.headers, line.c_str());
    }
    // curl doesn't copy this list, so it is freed only in Finish, after the easy handle.
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, exchange.headers);
}

void Finish(Exchange& exchange, CURLcode result) {
    long status = 0;
    curl_easy_getinfo(exchange.curl, CURLINFO_RESPONSE_CODE, &status);
    exchange.status = int(status);
    // A reply over the limit would probably be too long again, so it doesn't count as cut.
    exchange.isCut = result != CURLE_OK && !exchange.tooLong && result != CURLE_FILESIZE_EXCEEDED;
    // The specific reasons come first, because after an abort by a callback curl itself knows only
    // that a callback stopped it.
    if (exchange.tooLong || result == CURLE_FILESIZE_EXCEEDED)
        exchange.error = "The answer is longer than allowed";
    else if (exchange.isSilent)
        exchange.error = "Nothing gets through";
    else if (result != CURLE_OK)
        exchange.error = *exchange.errorText ? exchange.errorText : curl_easy_strerror(result);
    if (exchange.error.empty())
        exchange.progress = 1;
    else
        exchange.body = std::string();
    exchange.sent = std::string();
    curl_easy_cleanup(exchange.curl);
    curl_slist_free_all(exchange.headers);
    // This must follow all writes to the results, since another thread may read them as soon as it
    // sees `done`. The atomic store also makes those writes visible to that thread.
    exchange.done = true;
    exchange.done.notify_all();
}

// The thread that runs all web requests. It starts with the first request. The WebThread object is never deleted,
// because requests may still be released while the program ends.
class WebThread {
public:
    // The first call starts the thread and registers Stop for the program's end. In a forked
    // process, `current` is a new object that has none of the parent's requests.
    static WebThread& Get() {
        static std::once_flag once;
        std::call_once(once, [] {
            curl_global_init(CURL_GLOBAL_DEFAULT);
            current = new WebThread;
            std::atexit([] { current->Stop(); });
            // Some tests fork the process, and the new process inherits no threads.
            pthread_atfork(nullptr, nullptr, [] { current = new WebThread; });
        });
        return *current;
    }

    void Start(std::shared_ptr<Exchange> exchange) {
        std::lock_guard guard(lock);
        // After Stop no thread would take the request, so it ends here with an error and Wait
        // can't block on it. Nobody can be waiting yet, because Send hasn't returned the handle,
        // so no notification is needed.
        if (stop) {
            exchange->error = "The program ends";
            exchange->done = true;
            return;
        }
        added.push_back(std::move(exchange));
        curl_multi_wakeup(multi);
    }
    // Wakes the thread, so that it immediately aborts the requests that HttpRequest::Release has marked.
    void Wake() {
        std::lock_guard guard(lock);
        // Run destroys `multi` after it has seen `stop` under this lock, so `multi` may be used
        // here only while `stop` is false.
        if (!stop) curl_multi_wakeup(multi);
    }

private:
    WebThread() {
        multi = curl_multi_init();
        thread = std::thread([this] { Run(); });
    }

    void Stop() {
        {
            std::lock_guard guard(lock);
            stop = true;
            curl_multi_wakeup(multi);
        }
        // The lock must be free by now: Run needs it in TakeAdded, and join would otherwise never
        // return.
        thread.join();
    }

    // Starts the requests in `added`. Returns false if the program is ending.
    bool TakeAdded() {
        std::lock_guard guard(lock);
        // Queued requests move to `running` even if `stop` is set, so that Run can end them and
        // wake their waiters.
        for (auto& exchange : added) {
            Prepare(*exchange);
            curl_multi_add_handle(multi, exchange->curl);
            running.push_back(std::move(exchange));
        }
        added.clear();
        return !stop;
    }

    void End(Exchange* exchange, CURLcode result) {
        // The easy handle must leave `multi` before Finish destroys it. The erasing comes last,
        // because `running` may hold the last reference to the exchange.
        curl_multi_remove_handle(multi, exchange->curl);
        Finish(*exchange, result);
        std::erase_if(running, [=](auto& other) { return other.get() == exchange; });
    }

    void Run() {
        // If a secured connection is already closed, writing to it raises SIGPIPE, which would end the game.
        sigset_t broken;
        sigemptyset(&broken);
        sigaddset(&broken, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &broken, nullptr);
        // Each round takes new requests, lets curl move data, ends finished and released requests,
        // and then sleeps until a socket is ready, a wake-up comes or the time is over.
        while (TakeAdded()) {
            int count = 0;
            curl_multi_perform(multi, &count);
            while (CURLMsg* message = curl_multi_info_read(multi, &count)) {
                Exchange* exchange = nullptr;
                // Prepare stored this pointer with CURLOPT_PRIVATE; it leads from curl's handle
                // back to the Exchange.
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
                // The result is passed by value, since `message` becomes invalid when End removes
                // the handle.
                if (message->msg == CURLMSG_DONE) End(exchange, message->data.result);
            }
            // End erases the entry, so the loop runs backwards: if entry 2 of 0 to 3 goes, entries
            // 1 and 0 keep their places and are still checked.
            for (size_t i = running.size(); i-- > 0;) {
                if (running[i]->released) End(running[i].get(), CURLE_ABORTED_BY_CALLBACK);
            }
            constexpr int milliseconds = 250;  // how often connections are checked for silence
            curl_multi_poll(multi, nullptr, 0, milliseconds, nullptr);
        }
        while (!running.empty()) End(running.back().get(), CURLE_ABORTED_BY_CALLBACK);
        curl_multi_cleanup(multi);
    }

    static inline WebThread* current = nullptr;
    std::mutex lock;  // guards `added` and `stop`
    std::vector<std::shared_ptr<Exchange>> added;
    bool stop = false;
    // Used only on the web thread, so it needs no lock.
    std::vector<std::shared_ptr<Exchange>> running;
    CURLM* multi = nullptr;
    std::thread thread;
};

// The getters return references, so they need a lasting empty string for the cases without a
// result.
const std::string none;

}  // namespace

HttpRequest HttpRequest::Get(const std::string& url, const HttpOptions& options) {
    return Send("GET", url, {}, options);
}

HttpRequest HttpRequest::Put(const std::string& url, std::string body, const HttpOptions& options) {
    return Send("PUT", url, std::move(body), options);
}

HttpRequest HttpRequest::Send(const std::string& method, const std::string& url, std::string body,
                              const HttpOptions& options) {
    HttpRequest request;
    request.exchange = std::make_shared<Exchange>();
    request.exchange->method = method;
    request.exchange->url = url;
    request.exchange->sent = std::move(body);
    request.exchange->options = options;
    const Place place = PlaceOf(url);
    const bool isSecure = place.isEncrypted || place.isHere;
    // A refused request never reaches the web thread. It is done at once, and IsCut stays false,
    // since another try would be refused as well.
    if (options.onlySecure && !isSecure && !(Engine::IsDevelopmentBuild() && HttpOptions::trustsNetwork)) {
        request.exchange->error = "The address is not a secure one";
        request.exchange->done = true;
        return request;
    }
    // Read before Start, because afterwards the web thread uses `sent` and Finish empties it.
    const size_t length = request.exchange->sent.size();
    WebThread::Get().Start(request.exchange);
    if (!Workers::IsSynchronous() || isConcurrent) return request;
    // Wait clears `journey`, so a Journey can only be attached after it.
    request.Wait();
    if (travel) request.exchange->journey = travel(length, request.exchange->body.size(), options);
    return request;
}

HttpRequest::HttpRequest() = default;
HttpRequest::~HttpRequest() { Release(); }
HttpRequest::HttpRequest(HttpRequest&& other) noexcept = default;

HttpRequest& HttpRequest::operator=(HttpRequest&& other) noexcept {
    // Without this check, moving a handle onto itself would release its own request.
    if (this == &other) return *this;
    Release();
    exchange = std::move(other.exchange);
    return *this;
}

void HttpRequest::Release() {
    if (!exchange) return;
    // A running request is only marked here; the web thread has its own reference and ends it. A
    // finished one just loses the handle's reference.
    if (!exchange->done) {
        exchange->released = true;
        WebThread::Get().Wake();
    }
    exchange.reset();
}

bool HttpRequest::IsDone() const {
    return !exchange || (exchange->done && (!exchange->journey || exchange->journey->IsOver()));
}

// Blocks until the real reply is there, and skips the delay that a Journey simulates.
void HttpRequest::Wait() const {
    if (!exchange) return;
    // Returns at once if `done` is already true, else sleeps until Finish notifies.
    exchange->done.wait(false);
    exchange->journey = nullptr;
}

float HttpRequest::Progress() const {
    if (!exchange) return 0;
    return exchange->journey ? exchange->journey->GetProgress() : exchange->progress.load();
}

// True if the exchange's own members hold the outcome, which can also be a failure. False while
// the request runs, for an empty handle, and if the Journey loses the reply.
bool HttpRequest::HasAnswer() const {
    return exchange && IsDone() && (!exchange->journey || exchange->journey->GetError().empty());
}

const std::string& HttpRequest::Error() const {
    if (HasAnswer()) return exchange->error;
    // A finished request without an answer must have a Journey with an error, so `journey` isn't
    // null here.
    return exchange && IsDone() ? exchange->journey->GetError() : none;
}

// A reply lost by its Journey counts as cut too, even though the real transfer succeeded.
bool HttpRequest::IsCut() const { return exchange && IsDone() && (exchange->isCut || !HasAnswer()); }

int HttpRequest::Status() const { return HasAnswer() ? exchange->status : 0; }
const std::string& HttpRequest::Body() const { return HasAnswer() ? exchange->body : none; }
