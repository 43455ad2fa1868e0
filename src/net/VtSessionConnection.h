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

// A request to the server, which is sent as one frame.
struct VtSessionRequest {
    std::string uri;
    Value header = Value::EmptyMap();
    Value body = Value::EmptyMap();
    bool resend = true;  // whether to send the request again if the connection ends before the reply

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

// Receives the result of a request, and the reply's content as JSON text. `content` is null if there is none.
using VtSessionCallback = std::function<void(const PzResult& result, const Text& content)>;
using VtPushListener = std::function<void(const std::string& uri, const std::string& body)>;

// A request and its callback. If the connection ends before the reply, a new connection may send the request again.
struct VtTransaction {
    VtSessionRequest request;
    VtSessionCallback callback;  // called once
    int sends = 0;
    double waited = 0;  // seconds without a reply, counted only while the connection works
};

class VtSessionConnection : public std::enable_shared_from_this<VtSessionConnection> {
public:
    static constexpr double replySeconds = 20;  // the longest wait for a reply while the connection works
    static inline double answerSeconds = 5;     // how long IsHeard stays true without data; also the ping timeout

    VtSessionConnection();
    ~VtSessionConnection();

    // Connects to an address. `opened` gets the result of opening the socket, and `authorized` the result of the app
    // login. Each is called once, unless Close comes first. The login fails if the connection ends or no answer comes
    // within loginSeconds.
    void Open(const std::string& address, double loginSeconds, std::function<void(const PzResult&)> opened,
              std::function<void(const PzResult&)> authorized, VtPushListener push);
    // Whether the socket is open and the app login was accepted.
    bool IsOpened() const { return socketOpen && IsAuthorized; }
    // Whether anything has come from the server lately.
    bool IsHeard() const;
    // Sends a ping if the server has been silent for a while. Returns false if the answer to the ping is overdue.
    bool IsAnswering();
    void Close();

    // Sends a request. The callback, if there is one, is called with the reply or a failure.
    void Send(VtTransaction transaction);
    void SendPing();
    // Removes and returns the requests that have no reply yet, in the order in which they were sent.
    std::vector<VtTransaction> TakeUnanswered() { return std::exchange(transactions, {}); }
    bool IsAsked() const { return !transactions.empty(); }  // whether a reply is awaited
    // Called in every frame of the game. `passed` is the time since the last call, in seconds.
    void CheckTimeouts(double passed);

    // Whether a frame's URI marks it as a push.
    static bool IsGsmUri(std::string_view uri);

private:
    std::vector<VtTransaction>::iterator Find(int32_t transactionNo);
    void OnSocketOpen();
    void OnSocketEnd(int32_t code);
    void OnMessage(const std::string& uri, int32_t transactionNo, const std::string& body);
    void OnLoginReply(const std::string& body);
    void FinishLogin(const PzResult& result);

    std::unique_ptr<WebSocket> ws;
    std::vector<VtTransaction> transactions;
    std::function<void(const PzResult&)> openCallback;
    std::function<void(const PzResult&)> authCallback;
    VtPushListener pushListener;
    double loginSeconds = 0;  // seconds left for the login; 0 when nobody waits for it
    bool socketOpen = false;
    bool IsAuthorized = false;
};
