// The interface to the game server: keeps a connection open, sends requests until they are answered, and dispatches
// pushes. Once the server has kicked the player, every connect and request is refused until the program is restarted.
// The work is done by the one VtGameServerSession.
#pragma once

#include "engine/scene/Callback.h"
#include "net/VtSessionConnection.h"

enum class eVtGameServerState : int32_t { Connected, Disconnected, ConnectionFailed };

class VtGameServer {
public:
    using MessageListener = Callback<const std::string&, const std::string&>;  // uri and body
    using ConnectionListener = Callback<eVtGameServerState, const PzResult&>;

    // Sends a request. If the connection ends before the reply, sends it again over the next one, unless `resend` is
    // false. The callback is called once.
    static void Request(const std::string& uri, Value header, Value body, VtSessionCallback callback,
                        bool resend = true);
    // Whether a request has no answer yet because the server can't be reached.
    static bool IsWaitingForLine();

    // Opens a new connection. The callback reports whether the socket opened; requests wait until the login is
    // accepted.
    static void ConnectGameServer(std::function<void(const PzResult&)> callback);
    // Connects unless the connection is already open or the game isn't on the live service.
    static void ConnectGameServerOnlyNotOpen(std::function<void(const PzResult&)> callback);
    // Call this when the game goes to sleep. Until the next ConnectGameServer or ConnectGameServerOnlyNotOpen, a lost
    // connection isn't replaced.
    static void Rest();
    static void DisconnectGameServer();
    static void DisconnectByKickUserGsm();
    static bool IsKicked;
    static bool IsOpen();

    // Push listeners survive reconnects. There is only one listener for the connection's state.
    static void RegisterGameServerMessageListener(const MessageListener& listener);
    static void UnregisterGameServerMessageListener(const MessageListener& listener);
    static void RegisterGameServerConnectionListener(const ConnectionListener& listener);
    static void UnregisterGameServerConnectionListener(const ConnectionListener& listener);

    // The server's address and the player's identity, from the platform's services unless a test overrides them. The
    // address must use TLS unless it is on this machine.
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
