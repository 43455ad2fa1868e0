// The session behind VtGameServer: the one current connection, the requests that wait for it, and the listeners, which
// stay when the connection is replaced.
#pragma once

#include <deque>

#include "net/VtGameServer.h"

class VtGameServerSession {
public:
    static VtGameServerSession& Instance();

    // Opens a new connection in place of the current one. The callback reports whether the socket opened.
    void Connect(std::function<void(const PzResult&)> opened);
    // Closes the connection. The requests that were sent on it fail; those that wait for one go on waiting.
    void Disconnect();
    bool IsOpen() const { return connection && connection->IsOpened(); }

    // Sends a request as soon as there is a connection, which it opens if necessary.
    void SendRequest(VtSessionRequest request, VtSessionCallback callback);
    // Fails the requests that still wait.
    void RefuseWaiting(const PzResult& result);
    void SendPing();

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

    // Once a frame: time-outs, and the requests that wait for an open connection, in their order.
    void Update();

private:
    struct Waiting {
        VtSessionRequest request;
        VtSessionCallback callback;
        double since;
        bool hasConnected = false;  // a connection was opened for it
    };
    bool IsAnswering() const { return connection && connection->IsAnswering(); }
    void FailWithoutAddress(std::function<void(const PzResult&)> opened);
    void FinishOpening(const PzResult& result);
    void FinishLogin(const PzResult& result);
    void FailLate();

    std::shared_ptr<VtSessionConnection> connection;
    std::vector<std::shared_ptr<VtSessionConnection>> replaced;  // until nothing of theirs waits any more
    // Told how the opening ends, also when another connection has to take it over.
    std::vector<std::function<void(const PzResult&)>> opening;
    bool isWaitAuth = false;
    std::deque<Waiting> waiting;
    Event<const std::string&, const std::string&> messages;
    VtGameServer::ConnectionListener connectionListener;
};
