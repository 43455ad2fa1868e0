// One websocket connection to the game server. It logs in through its URL, sends requests as frames, matches replies by
// transaction number, and recognises pushes. All callbacks run on the main thread.
//
// A frame is the JSON list [uri, header, body]; a reply carries its request's "txNo" in the header, and "status",
// "desc" and "content" in the body.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/device/Services.h"

class WebSocket;

// One outgoing frame.
struct VtSessionRequest {
    std::string uri;
    int64_t timeout = 0;  // milliseconds that it may wait for an open connection
    Value header = Value::EmptyMap();
    Value body = Value::EmptyMap();

    // The transaction number that the reply will carry; 0 until it is set.
    int32_t GetTransactionNo() const { return int32_t(header["txNo"].ToInt()); }
    void SetTransactionNo(int32_t number) { header["txNo"] = number; }

    std::string RequestString() const;
    std::string EncodedRequestString() const;  // in Base64

    // The login credentials. They are secrets: never log or report them.
    struct Identity {
        std::string appId, appSecret, playerId, deviceId, accessToken;
    };
    static VtSessionRequest CreateAppLoginRequest(const Identity& identity);
};

// The reply's content as JSON text; none when there was none.
using VtSessionCallback = std::function<void(const PzResult& result, const Text& content)>;
using VtPushListener = std::function<void(const std::string& uri, const std::string& body)>;

class VtSessionConnection : public std::enable_shared_from_this<VtSessionConnection> {
public:
    static constexpr double replySeconds = 20;  // while the game runs: a reply waits for a game that sleeps
    static inline double answerSeconds = 5;     // the silence before a ping, and the ping's timeout

    VtSessionConnection();
    ~VtSessionConnection();

    // Connects to an address. `opened` is called once with the socket's result, and `authorized` once with the app
    // login's, even if the connection ends first or the login times out.
    void Open(const std::string& address, std::function<void(const PzResult&)> opened,
              std::function<void(const PzResult&)> authorized, VtPushListener push);
    // Whether the socket is open and the app login was accepted.
    bool IsOpened() const { return socketOpen && IsAuthorized; }
    // Whether a request sent now can be expected to arrive. A network can drop silently, so after a silence the server
    // is pinged and this is false until it answers. If it doesn't, the connection ends.
    bool IsAnswering();
    // Closes the connection and fails the pending requests with a timeout.
    void Close();
    // Closes the socket but leaves the pending requests to time out. For a connection that is being replaced.
    void Abandon();

    // Sends a frame. The optional callback is called once, with the reply or a failure.
    void Send(VtSessionRequest request, VtSessionCallback callback);
    void SendPing();
    size_t CountPending() const { return transactions.size(); }

    // Called once a frame.
    void CheckTimeouts();

    // Whether a frame's URI marks it as a push.
    static bool IsGsmUri(std::string_view uri);

private:
    struct VtTransaction {
        VtSessionCallback callback;
        double deadline;  // by Clock::UnscaledTime
    };
    void OnSocketOpen();
    void OnSocketEnd(int32_t code);
    void OnMessage(const std::string& uri, int32_t transactionNo, const std::string& body);
    void OnLoginReply(const std::string& body);
    void FinishLogin(const PzResult& result);

    std::unique_ptr<WebSocket> ws;
    std::map<int32_t, VtTransaction> transactions;
    std::function<void(const PzResult&)> openCallback;
    std::function<void(const PzResult&)> authCallback;
    VtPushListener pushListener;
    double loginDeadline = 0;
    bool socketOpen = false;
    bool IsAuthorized = false;
};
