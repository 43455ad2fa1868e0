// One websocket connection to the game server. It opens itself with an app login in its address, sends requests as
// frames, matches replies to them by number, and tells pushes apart. Everything it reports comes on the main thread.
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

    // The number under which the reply comes; 0 while there is none.
    int32_t GetTransactionNo() const { return int32_t(header["txNo"].ToInt()); }
    void SetTransactionNo(int32_t number) { header["txNo"] = number; }

    std::string RequestString() const;
    std::string EncodedRequestString() const;  // in Base64

    // Who is logging in. The values are secrets: no log and no report ever holds them.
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
    static constexpr double replySeconds = 20;
    static inline double answerSeconds = 5;  // how long a silence may be, and then the wait for an answer to a ping

    VtSessionConnection();
    ~VtSessionConnection();

    // Connects to an address. `opened` is told once whether the socket opened, `authorized` once how the app login
    // went, also when the connection ended before its answer or none came in time.
    void Open(const std::string& address, std::function<void(const PzResult&)> opened,
              std::function<void(const PzResult&)> authorized, VtPushListener push);
    // Whether the socket is open and the app login was accepted.
    bool IsOpened() const { return socketOpen && IsAuthorized; }
    // Whether a request that is sent now can be expected to arrive. A network can be gone without a word, so after a
    // silence the server is asked first: this is false until it answers. If it doesn't, the connection has ended.
    bool IsAnswering();
    // Ends the connection; what still waits for a reply is told of a time-out.
    void Close();
    // Closes the socket, and lets what waits run into its time-outs: for a connection that another one replaces.
    void Abandon();

    // Sends a frame. The callback, if any, is told once: of the reply, or that none came.
    void Send(VtSessionRequest request, VtSessionCallback callback);
    void SendPing();
    size_t CountPending() const { return transactions.size(); }

    // Called once a frame.
    void CheckTimeouts();

    // Whether a frame's address marks it as something that the server sends on its own.
    static bool IsGsmUri(std::string_view uri);

private:
    struct VtTransaction {
        VtSessionCallback callback;
        double deadline;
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
