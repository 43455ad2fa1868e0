// Tests with real sockets on this machine. For TLS there is a small server that uses only OpenSSL.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <signal.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>

#include "engine/device/Crypto.h"
#include "engine/device/Http.h"
#include "engine/device/TempFolder.h"
#include "engine/device/WebSocket.h"
#include "standin/web/LocalServer.h"

namespace {

// Collects what happens on other threads, in order, and lets a test wait for it.
class Events {
public:
    void Add(std::string event) {
        // The lock is needed because events are added on other threads while the test may be
        // waiting or copying the list.
        std::lock_guard guard(lock);
        events.push_back(std::move(event));
        changed.notify_all();
    }
    // Waits until `count` events have come, or until `last` is the newest event. Gives up after half a minute. Returns
    // all events so far.
    std::vector<std::string> Wait(size_t count, const std::string& last = {}) {
        std::unique_lock guard(lock);
        // The condition is checked before the first wait too, so events that came earlier aren't
        // missed. An empty `last` turns the second condition off.
        changed.wait_for(guard, std::chrono::seconds(30), [&] {
            return events.size() >= count || (!last.empty() && !events.empty() && events.back() == last);
        });
        return events;
    }

private:
    std::mutex lock;
    std::condition_variable changed;
    std::vector<std::string> events;
};

// Each function holds a share of the collector, so events can still be added after the test's
// WebSocket is gone. The error's text is dropped, so tests compare only that an error came and
// when.
WebSocketEvents Record(const std::shared_ptr<Events>& events) {
    return {.open = [=] { events->Add("open"); },
            .text = [=](std::string text) { events->Add("text " + text); },
            .error = [=](std::string) { events->Add("error"); },
            .close = [=] { events->Add("close"); }};
}

using Lines = std::vector<std::string>;

// Chooses a reply by path. A path not listed here, such as "/never", gets its answer after 30
// seconds, long after the limits of 0.2 used in the tests.
LocalReply AnswerForTests(const LocalRequest& request) {
    if (request.path == "/echo") {
        // Single spaces separate the parts, and a header that wasn't sent leaves its part empty. A
        // PUT without query or headers therefore shows three spaces before its body.
        return {.body = request.method + " " + request.query + " " + request.Header("AI") + " " +
                        request.Header("content-type") + request.body};
    }
    if (request.path == "/missing") return {.status = 404, .body = "gone"};
    if (request.path == "/moved") return {.status = 302, .headers = {{"Location", "/echo?moved"}}};
    if (request.path == "/file") return {.status = 302, .headers = {{"Location", "file:///etc/passwd"}}};
    if (request.path == "/slow") return {.body = std::string(100000, 'x'), .duration = 0.4};
    if (request.path == "/broken") return {.body = std::string(100000, 'x'), .breakAfter = 50000};
    return {.body = "late", .delay = 30};
}

}  // namespace

TEST(Http, AnswersManyRequestsAtOnce) {
    LocalServer server({.request = AnswerForTests});
    // What a request should end with. Status 0 stands for a request that got no usable answer. The
    // body is expected to be empty in each case with an error.
    struct Case {
        HttpRequest request;
        int status;
        bool error;
        std::string body;
    };
    std::string address = server.HttpAddress();
    std::vector<Case> cases;
    auto add = [&](HttpRequest request, int status, bool error, std::string body) {
        cases.push_back({std::move(request), status, error, std::move(body)});
    };
    // The line break inside the value must not start a second header, so the server sees one
    // value, "keyX-More: 1". It also finds the header "ai" under the name "AI".
    add(HttpRequest::Get(address + "/echo?a=1&b=%20", {.headers = {{"ai", "key\r\nX-More: 1"}}}), 200, false,
        "GET a=1&b=%20 keyX-More: 1 ");
    // The lengths keep the zero byte in both strings: "PUT", three spaces and three bytes of body
    // make 9.
    add(HttpRequest::Put(address + "/echo", std::string("a\0b", 3)), 200, false, std::string("PUT   a\0b", 9));
    add(HttpRequest::Send("POST", address + "/echo", "{}", {.headers = {{"Content-Type", "application/json"}}}), 200,
        false, "POST   application/json{}");
    add(HttpRequest::Get(address + "/missing"), 404, false, "gone");
    // The page is the same as above, but the request names an origin and the reply doesn't allow
    // it. The answer is withheld, status included.
    add(HttpRequest::Get(address + "/missing", {.headers = {{"Origin", "http://a.page"}}}), 0, true, "");
    add(HttpRequest::Get(address + "/moved"), 200, false, "GET moved  ");
    // A redirect is followed to another web address but not to a file, so the status stays 302.
    add(HttpRequest::Get(address + "/file"), 302, true, "");
    // Half of the body arrives before the connection breaks. The status is known by then, but the
    // part is not handed out.
    add(HttpRequest::Get(address + "/broken"), 200, true, "");
    // The body is one byte longer than the limit.
    add(HttpRequest::Get(address + "/slow", {.sizeLimit = 99999}), 200, true, "");
    add(HttpRequest::Get(address + "/never", {.timeLimit = 0.2}), 0, true, "");
    add(HttpRequest::Get(address + "/never", {.silenceLimit = 0.2}), 0, true, "");
    add(HttpRequest::Get("http://127.0.0.1:1/"), 0, true, "");
    add(HttpRequest::Get("file:///etc/passwd"), 0, true, "");
    // All requests were made before the first Wait, so they can run side by side, and a slow one
    // doesn't add its time to the others.
    for (size_t i = 0; i < cases.size(); i++) {
        auto& c = cases[i];
        c.request.Wait();
        EXPECT_TRUE(c.request.IsDone());
        EXPECT_EQ(c.request.Status(), c.status) << i;
        EXPECT_EQ(!c.request.Error().empty(), c.error) << i << c.request.Error();
        EXPECT_EQ(c.request.Body(), c.body) << i;
    }
}

TEST(Http, AsksNoProxyForThisMachine) {
    setenv("http_proxy", "http://127.0.0.1:9", 1);  // must stay unused
    LocalServer server({.request = AnswerForTests});
    const HttpRequest request = HttpRequest::Get(server.HttpAddress() + "/missing");
    request.Wait();
    // The variable belongs to the whole process, so it is removed for later tests, but only after
    // the request has ended.
    unsetenv("http_proxy");
    EXPECT_EQ(request.Body(), "gone") << request.Error();
}

TEST(Http, TellsProgressAndStopsWhenReleased) {
    LocalServer server({.request = AnswerForTests});
    HttpRequest request = HttpRequest::Get(server.HttpAddress() + "/slow");
    float progress = 0;
    int steps = 0;
    while (!request.IsDone()) {
        EXPECT_GE(request.Progress(), progress);
        // Counts how often the progress has grown. The reply is spread over 0.4 seconds and the
        // loop looks about every 5 milliseconds, so more than 3 steps are expected.
        steps += request.Progress() > progress;
        progress = request.Progress();
        // The order matters: if the request ends between the two calls, the second one already
        // sees it as done.
        EXPECT_TRUE(request.Body().empty() || request.IsDone()) << "not before it is whole";
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_GT(steps, 3);
    EXPECT_EQ(request.Progress(), 1);
    EXPECT_EQ(request.Body().size(), 100000u);

    request = HttpRequest::Get(server.HttpAddress() + "/never");
    // A released request counts as done, so a loop that waits for IsDone ends.
    request.Release();
    EXPECT_TRUE(request.IsNone());
    EXPECT_TRUE(request.IsDone());
}

TEST(LocalServer, GivesUpOnAClientThatReadsNothingOfAReply) {
    // The limit is shared by all servers in the process. The destructor restores it even if an
    // ASSERT leaves the test early, and since this object is made before the server, that happens
    // after the server is gone.
    struct Restore {
        double seconds = std::exchange(LocalServer::longestSilence, 0.2);
        ~Restore() { LocalServer::longestSilence = seconds; }
    } restore;
    constexpr size_t length = 32 << 20;  // too large for the system's socket buffers
    Events events;
    LocalServer server({.request = [&](const LocalRequest&) { return LocalReply{.body = std::string(length, 'x')}; }});
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(server.Port()), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    ASSERT_EQ(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof(address)), 0);
    const std::string request = "GET /picture HTTP/1.1\r\nHost: here\r\n\r\n";
    send(client, request.data(), request.size(), 0);
    std::string part(1 << 20, ' ');
    // Waits for the first byte but leaves it in the socket.
    recv(client, part.data(), 1, MSG_PEEK);  // the answer has begun
    // One second is well beyond the limit of 0.2, so the server has given up when this event
    // comes.
    server.After(1, [&] { events.Add("later"); });
    events.Wait(1);  // the client reads nothing, so the server gives up

    size_t received = 0;
    // Takes what the system's buffers still hold. The loop ends when the connection does, and less
    // than the full length shows that the reply was cut off.
    for (ssize_t count; received < length && (count = recv(client, part.data(), part.size(), 0)) > 0;)
        received += size_t(count);
    EXPECT_LT(received, length);
    close(client);
}

TEST(WebSocket, CarriesTextsInOrderBothWays) {
    auto atServer = std::make_shared<Events>();
    auto atClient = std::make_shared<Events>();
    // The server sends each text back with "re:" in front but records only the last one. Its list
    // therefore has three entries: the request, "last words" and "closed".
    LocalServer server(
        {.open = [&](auto& socket) { atServer->Add(socket->Request().path + " " + socket->Request().query); },
         .text =
             [&](auto& socket, auto& text) {
                 if (text == "last words") atServer->Add(text);
                 socket->Send("re:" + text);
             },
         .close = [&](auto&) { atServer->Add("closed"); }});
    {
        // The query has characters that are often escaped or decoded on the way. The server must
        // see them unchanged.
        WebSocket socket(server.WebSocketAddress() + "?prereq=Ab+/cd==&x=%7B", Record(atClient));
        EXPECT_FALSE(socket.Ping());
        for (int i = 0; i < 200; i++) socket.Send(std::to_string(i));  // the first calls come before the socket is open
        // One "open" and 200 answers make 201 events.
        Lines events = atClient->Wait(201);
        ASSERT_EQ(events.size(), 201u);
        EXPECT_EQ(events[0], "open");
        for (int i = 0; i < 200; i++) EXPECT_EQ(events[size_t(i) + 1], "text re:" + std::to_string(i));
        EXPECT_TRUE(socket.Ping());
        // The object is destroyed right after this call, and the text must still reach the server.
        socket.Send("last words");
    }
    EXPECT_EQ(atServer->Wait(3), (Lines{"/ prereq=Ab+/cd==&x=%7B", "last words", "closed"}));
    // 1000 events won't come, so this waits until "close" is the newest one.
    EXPECT_EQ(atClient->Wait(1000, "close").back(), "close") << "events still come when the object is gone";
}

TEST(WebSocket, EndsOnceHoweverItEnds) {
    // Declared before the server, so the list outlives the function that adds to it. It keeps the
    // sockets for the sending at the end.
    std::vector<std::shared_ptr<LocalSocket>> sockets;
    LocalServer server({.open = [&](auto& socket) {
        sockets.push_back(socket);
        if (socket->Request().path == "/close") socket->Close();
        if (socket->Request().path == "/break") socket->Break();
    }});
    struct Case {
        std::string address;
        Lines events;
    };
    // A failed connection gives "error" and "close" without "open". However a connection ends,
    // "close" comes once and last.
    for (auto& [address, expected] :
         std::vector<Case>{{server.WebSocketAddress() + "/close", {"open", "close"}},
                           {server.WebSocketAddress() + "/break", {"open", "error", "close"}},
                           {"ws://127.0.0.1:1/", {"error", "close"}},
                           {"ws://127.0.0.1:1/a b", {"error", "close"}},
                           {"http://127.0.0.1/", {"error", "close"}}}) {
        auto events = std::make_shared<Events>();
        WebSocket socket(address, Record(events));
        EXPECT_EQ(events->Wait(expected.size()), expected) << address;
        EXPECT_FALSE(socket.Ping());
        // Sending after the end must do nothing, and in particular add no further event.
        socket.Send("into the void");
    }
    Events sent;
    server.After(0, [&] {
        for (auto& socket : sockets) socket->Send("to a client that has gone");
        // This is reached only if every Send to an ended connection has returned.
        sent.Add("all");
    });
    EXPECT_EQ(sent.Wait(1), Lines{"all"});
}

namespace {

// A server for one connection at a time, with or without TLS. The test's function `answer` makes the replies.
class RawServer {
public:
    // Makes the answer to a connection's first request. After that the connection stays open, but the server is silent.
    using Answer = std::function<std::string(const std::string& request)>;

    // No port is set, so the system picks a free one, and getsockname tells which. The thread
    // starts last because Run uses the listener. The TLS context stays with the caller, who must
    // keep it until the server is gone.
    RawServer(Answer answer, SSL_CTX* tls = nullptr)
        : answer(std::move(answer)), tls(tls), listener(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof(address);
        bind(listener, reinterpret_cast<sockaddr*>(&address), length);
        listen(listener, 8);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
        port = std::to_string(ntohs(address.sin_port));
        thread = std::thread([this] { Run(); });
    }
    ~RawServer() {
        // This makes the waiting accept fail, which ends the loop in Run. The thread must be
        // joined before the sockets are closed, because until then it may still add to the list.
        shutdown(listener, SHUT_RDWR);
        thread.join();
        for (int socket : sockets) close(socket);
        close(listener);
    }

    std::string port;

private:
    void Run() {
        sigset_t broken;
        sigemptyset(&broken);
        sigaddset(&broken, SIGPIPE);  // SIGPIPE would end the test when a client rejects the certificate
        pthread_sigmask(SIG_BLOCK, &broken, nullptr);
        for (int client; (client = accept(listener, nullptr, nullptr)) >= 0;) {
            // Kept open until the destructor runs, so a client sees silence after the reply and
            // not the end of the connection.
            sockets.push_back(client);
            char request[4096];
            if (!tls) {
                ssize_t length = recv(client, request, sizeof(request), 0);
                // recv gives -1 on failure, which is taken as an empty request.
                std::string reply = answer(std::string(request, size_t(std::max<ssize_t>(length, 0))));
                send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
                continue;
            }
            SSL* ssl = SSL_new(tls);
            SSL_set_fd(ssl, client);
            // If the client rejects the certificate, the handshake fails, the length stays 0 and
            // no reply is made.
            int length = SSL_accept(ssl) == 1 ? SSL_read(ssl, request, sizeof(request)) : 0;
            if (length > 0) {
                std::string reply = answer(std::string(request, size_t(length)));
                SSL_write(ssl, reply.data(), int(reply.size()));
            }
            // This frees the TLS state but leaves the descriptor open, since SSL_set_fd doesn't
            // hand over its ownership.
            SSL_free(ssl);
        }
    }

    Answer answer;
    SSL_CTX* tls;
    int listener;
    std::vector<int> sockets;
    std::thread thread;
};

// Answers a WebSocket handshake. The client's key runs up to the end of its line and is joined
// with the protocol's fixed text, hashed and sent back as proof. The header's name must be spelled
// exactly as here. The last four bytes already are a message with the text "hi", so a client gets
// "open" and "text hi" from one reply.
std::string AcceptWebSocket(const std::string& request) {
    std::string name = "Sec-WebSocket-Key: ";
    size_t start = request.find(name) + name.size();
    std::string key = request.substr(start, request.find("\r\n", start) - start);
    return "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: " +
           Crypto::ToBase64(Crypto::Sha1(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11")) + "\r\n\r\n\x81\x02hi";
}

// A server identity with a self-signed certificate, which is also written to a file so that clients can trust it.
SSL_CTX* MakeIdentity(const std::string& name, const std::string& file) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Versions count from zero, so 2 means version 3, the first with extensions.
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    // Valid from an hour ago until an hour from now, which leaves room for small differences
    // between clocks.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>(name.c_str()), -1, -1, 0);
    X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
    // Clients compare the host they asked for with this name.
    X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("DNS:" + name).c_str());
    X509_add_ext(certificate, names, -1);
    // The certificate has its own copy of the extension.
    X509_EXTENSION_free(names);
    // The signature covers all the fields above, so it must come after them.
    X509_sign(certificate, key, EVP_sha256());
    FILE* out = fopen(file.c_str(), "w");
    PEM_write_X509(out, certificate);
    fclose(out);
    SSL_CTX* tls = SSL_CTX_new(TLS_server_method());
    SSL_CTX_use_certificate(tls, certificate);
    SSL_CTX_use_PrivateKey(tls, key);
    // The context holds its own references to the certificate and the key. The caller frees the
    // context.
    X509_free(certificate);
    EVP_PKEY_free(key);
    return tls;
}

}  // namespace

TEST(WebSocket, CanBeGivenUpBeforeItIsOpen) {
    // The empty reply leaves the handshake unfinished, so the WebSocket is destroyed while it is
    // still connecting. That is expected to give "close" without "error".
    RawServer server([](auto&) { return ""; });
    auto events = std::make_shared<Events>();
    {
        WebSocket socket("ws://127.0.0.1:" + server.port, Record(events));
    }
    EXPECT_EQ(events->Wait(1), Lines{"close"});
}

TEST(WebSocket, NoticesAServerThatStopsAnswering) {
    RawServer server(AcceptWebSocket);
    auto events = std::make_shared<Events>();
    WebSocket socket("ws://127.0.0.1:" + server.port, Record(events), 0.05);
    ASSERT_EQ(events->Wait(2), (Lines{"open", "text hi"}));
    EXPECT_TRUE(socket.Ping());
    // The server is silent after "hi". 100 milliseconds are twice the 0.05 seconds given to the
    // WebSocket, so the missing answer to the first Ping must show by now.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_FALSE(socket.Ping());
    EXPECT_FALSE(socket.IsHeard());
}

TEST(LocalServer, EndsTheConnectionOfAClientThatReadsNothing) {
    auto events = std::make_shared<Events>();
    LocalServer server({.open =
                            [](auto& socket) {
                                // 64 texts of 1 MiB each are more than the socket buffers are
                                // expected to take, so sending gets stuck on a client that doesn't
                                // read.
                                for (int i = 0; i < 64; ++i) socket->Send(std::string(1 << 20, '.'));
                            },
                        .close = [=](auto&) { events->Add("close"); }});
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(server.Port()), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    ASSERT_EQ(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof(address)), 0);
    // The handshake is written by hand on a plain socket, so no library reads in the background
    // for this client.
    const std::string greeting =
        "GET / HTTP/1.1\r\nHost: here\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
        "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n\r\n";
    send(client, greeting.data(), greeting.size(), MSG_NOSIGNAL);
    EXPECT_EQ(events->Wait(1), Lines{"close"});
    close(client);
}

TEST(Network, SecuredServersMustProveWhoTheyAre) {
    TempFolder temp;
    // One kind of server and whether clients should accept it. Only the first has a trusted
    // certificate, the right name and a current protocol. Each of the others fails in one point,
    // so a refusal shows that this point is checked.
    struct Case {
        const char* what;
        const char* name;
        bool trusted;
        int version;
        bool accepted;
    };
    for (auto& [what, name, trusted, version, accepted] :
         std::vector<Case>{{"known", "localhost", true, TLS1_3_VERSION, true},
                           {"unknown", "localhost", false, TLS1_3_VERSION, false},
                           {"another's name", "example.com", true, TLS1_3_VERSION, false},
                           {"old protocol", "localhost", true, TLS1_1_VERSION, false}}) {
        SSL_CTX* identity = MakeIdentity(name, temp.path + "/certificate");
        // At the usual level OpenSSL may itself refuse TLS 1.1. Level 0 lets the server offer it,
        // so that the refusal is up to the client.
        SSL_CTX_set_security_level(identity, 0);
        SSL_CTX_set_max_proto_version(identity, version);
        // OpenSSL looks in this file for the certificates it trusts by default. In the "unknown"
        // case the file is written too, but nothing points to it.
        if (trusted)
            setenv("SSL_CERT_FILE", (temp.path + "/certificate").c_str(), 1);
        else
            unsetenv("SSL_CERT_FILE");
        {
            RawServer web([](auto&) { return "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok"; }, identity);
            HttpRequest request = HttpRequest::Get("https://localhost:" + web.port + "/", {.timeLimit = 30});
            request.Wait();
            EXPECT_EQ(request.Body(), accepted ? "ok" : "") << what << request.Error();
            EXPECT_EQ(request.Error().empty(), accepted) << what;
        }
        {
            // The same identity is tried with a WebSocket, because HTTP requests passing the
            // checks doesn't show that WebSockets do.
            RawServer web(AcceptWebSocket, identity);
            auto events = std::make_shared<Events>();
            WebSocket socket("wss://localhost:" + web.port + "/", Record(events));
            EXPECT_EQ(events->Wait(2), accepted ? (Lines{"open", "text hi"}) : (Lines{"error", "close"})) << what;
        }
        // Both servers have ended with their blocks, so their threads no longer use the context.
        SSL_CTX_free(identity);
    }
    unsetenv("SSL_CERT_FILE");
}
