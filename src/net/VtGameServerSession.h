// The session behind VtGameServer: the one current connection, the requests, and the listeners, which stay when the
// connection is replaced.
//
// A request is kept until it is answered. When its connection ends first, it goes back to the front of those that wait,
// and is sent again over the next connection. The server recognises its key, and doesn't carry it out twice. So
// whoever asked only ever waits a little longer. A lost connection is replaced at once or, if that fails, a bit later.
// A connection that has merely fallen silent is kept beside its replacement until the server answers on one of them.
#pragma once

#include <deque>

#include "net/VtGameServer.h"

class VtGameServerSession {
public:
    static VtGameServerSession& Instance();

    // Opens a new connection, and from then on always keeps one open. The new one replaces the current one once the
    // server has accepted its login. The callback reports whether the socket opened.
    void Connect(std::function<void(const PzResult&)> opened);
    // Closes the connection and fails the requests sent on it. Requests that weren't sent yet open another connection.
    void Disconnect();
    bool IsOpen() const { return connection && connection->IsOpened(); }
    // Called when the app is paused or resumed. While it is paused, a lost connection is not replaced.
    void SetResting(bool rests);

    // Sends a request as soon as there is a connection, which it opens if necessary.
    void SendRequest(VtSessionRequest request, VtSessionCallback callback);
    // Fails the requests that wait for a connection.
    void RefuseWaiting(const PzResult& result);
    bool IsWaitingForLine() const;

    void RegisterGameServerMessageListener(const VtGameServer::MessageListener& listener) { messages.Add(listener); }
    void UnregisterGameServerMessageListener(const VtGameServer::MessageListener& listener) {
        messages.Remove(listener);
    }
    void RegisterGameServerConnectionListener(const VtGameServer::ConnectionListener& listener) {
        connectionListener = listener;
    }
    void UnregisterGameServerConnectionListener(const VtGameServer::ConnectionListener& listener) {
        if (connectionListener == listener) connectionListener = nullptr;
    }

    // Once a frame: looks after the connection, and sends the requests that wait for it, in their order.
    void Update();

private:
    bool IsAnswering();
    void SendPing();
    void OpenNext();
    void DropNext();
    void FinishOpening(const PzResult& result);
    void Tell(eVtGameServerState state, const PzResult& result) const;
    void FinishLogin(const PzResult& result);
    void Replace();
    void TakeBack(VtSessionConnection& ended);
    void RefuseLogin(const PzResult& result);
    void FailWithoutAddress(const PzResult& result);

    std::shared_ptr<VtSessionConnection> connection;  // the connection whose login was accepted
    std::shared_ptr<VtSessionConnection> next;        // the connection that is to replace the present one
    // The callbacks that were given to Connect and haven't been called yet.
    std::vector<std::function<void(const PzResult&)>> opening;
    std::deque<VtTransaction> waiting;

    bool isWanted = false;  // whether a connection is kept open while there are no requests
    bool isResting = false;
    bool isDoubted = false;                               // whether the game has slept since the server was last heard
    int attempts = 0;                                     // attempts to connect since the last connection that held
    int refusals = 0;                                     // logins that were refused in a row
    double attemptedAt = 0, pingedAt = 0, updatedAt = 0;  // times of Clock::UnscaledTime

    Event<const std::string&, const std::string&> messages;
    VtGameServer::ConnectionListener connectionListener;
};
