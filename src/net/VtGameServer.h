// The interface to the game server: keeps a connection open, sends requests until they are answered, and dispatches
// pushes. After the server has kicked the player, the game can't connect or send requests until it is restarted.
// VtGameServerSession does the work.
#pragma once

#include "engine/scene/Callback.h"
#include "net/VtSessionConnection.h"

enum class eVtGameServerState : int32_t { Connected, Disconnected, ConnectionFailed };

class VtGameServer {
public:
    using MessageListener = Callback<const std::string&, const std::string&>;  // uri and body
    using ConnectionListener = Callback<eVtGameServerState, const PzResult&>;

    // Sends a request. If the connection ends before the reply, the request is sent again over the next connection, or
    // fails if `resend` is false. The callback is called once.
    static void Request(const std::string& uri, Value header, Value body, VtSessionCallback callback,
                        bool resend = true);
    // Whether a request has no answer yet because the server can't be reached.
    static bool IsWaitingForLine();

    // Opens a new connection. If another one is open, it is closed first, and its unanswered requests fail. The
    // callback reports whether the socket opened; requests wait until the login is accepted.
    static void ConnectGameServer(std::function<void(const PzResult&)> callback);
    // Like ConnectGameServer, but only connects if the game is on the live service and no connection is open.
    static void ConnectGameServerOnlyNotOpen(std::function<void(const PzResult&)> callback);
    // Call this when the app is paused. A lost connection then isn't replaced until ConnectGameServer or
    // ConnectGameServerOnlyNotOpen is called.
    static void Rest();
    static void DisconnectGameServer();
    static void DisconnectByKickUserGsm();
    static bool IsKicked;
    static bool IsOpen();

    // Message listeners stay registered when the game reconnects.
    static void RegisterGameServerMessageListener(const MessageListener& listener);
    static void UnregisterGameServerMessageListener(const MessageListener& listener);
    // There is only one connection listener.
    static void RegisterGameServerConnectionListener(const ConnectionListener& listener);
    static void UnregisterGameServerConnectionListener(const ConnectionListener& listener);

    // The functions that return the server's address and the player's identity. Tests replace them. The address must
    // use TLS, except for a server on this machine.
    struct Settings {
        std::function<std::string()> gameServerAddress = PlatformAddress;
        std::function<VtSessionRequest::Identity()> identity = PlatformIdentity;
    };
    static Settings settings;
    // Resets all state, including IsKicked. For tests.
    static void Reset();

private:
    static std::string PlatformAddress();
    static VtSessionRequest::Identity PlatformIdentity();
};
