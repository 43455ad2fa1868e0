// Does the work of VtGameServer. The session owns the current connection, the requests and the listeners. When the
// connection is replaced, the requests and the listeners stay.
//
// If the connection ends before the reply to a request, the session puts the request back at the front of the queue,
// and sends it again over the next connection. The server recognises the request by its key, and doesn't carry it out
// twice.
//
// The session replaces a lost connection at once. If that fails, it tries again a bit later. If the server only stops
// answering, the session opens a second connection, and keeps the connection on which the server answers first.
#pragma once

#include <deque>

#include "net/VtGameServer.h"

class VtGameServerSession {
public:
    static VtGameServerSession& Instance();

    // Connects to the server. From then on, the session replaces every lost connection. `opened` is told whether the
    // socket opened.
    void Connect(std::function<void(const PzResult&)> opened);
    // Closes the connection, and fails the requests that were already sent. If other requests are still waiting to be
    // sent, Update connects again.
    void Disconnect();
    bool IsOpen() const { return connection && connection->IsOpened(); }
    // Called when the app is paused or resumed. While it is paused, a lost connection is not replaced.
    void SetResting(bool rests);

    // Sends a request. If no connection is open, the request waits until Update has opened one.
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

    // Called in every frame. Replaces the connection if necessary, and sends the waiting requests in order.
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
    bool isDoubted = false;                               // true after a pause of the app, until the server answers
    int attempts = 0;                                     // connection attempts since the last working connection
    int refusals = 0;                                     // consecutive refused logins
    double attemptedAt = 0, pingedAt = 0, updatedAt = 0;  // times of Clock::UnscaledTime

    Event<const std::string&, const std::string&> messages;
    VtGameServer::ConnectionListener connectionListener;
};
