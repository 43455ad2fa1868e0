// The way to the game server for everyone else: connects, sends requests (waiting for the connection, or reconnecting,
// when it isn't open), and hands pushes on. After a kick every connect and request is refused for the rest of the run.
#pragma once

#include "engine/scene/Callback.h"
#include "net/VtSessionConnection.h"

enum class eVtGameServerState : int32_t { Connected, Disconnected, ConnectionFailed };

class VtGameServer {
public:
    using MessageListener = Callback<const std::string&, const std::string&>;  // uri and body
    using ConnectionListener = Callback<eVtGameServerState, const PzResult&>;

    // Sends a request; it may wait so many milliseconds for the connection. The callback is told once.
    static void Request(const std::string& uri, Value header, Value body, int64_t timeout, VtSessionCallback callback);

    // Connects anew. The callback learns whether the socket opened; requests wait until the login is accepted.
    static void ConnectGameServer(std::function<void(const PzResult&)> callback);
    // The same unless there is nothing to do: the connection is open, or the game runs without the server.
    static void ConnectGameServerOnlyNotOpen(std::function<void(const PzResult&)> callback);
    static void DisconnectGameServer();
    static void DisconnectByKickUserGsm();
    static bool IsKicked;
    static bool IsOpen();
    static void SendPing();

    // Listeners of pushes stay through every reconnect. There is one listener of the connection's state.
    static void RegisterGameServerMessageListener(const MessageListener& listener);
    static void UnregisterGameServerMessageListener(const MessageListener& listener);
    static void RegisterGameServerConnectionListener(const ConnectionListener& listener);
    static void UnregisterGameServerConnectionListener(const ConnectionListener& listener);

    // Where the server is and who the player is: as the platform's services say, unless a test says otherwise. An
    // address must be secure unless it leads to this machine.
    struct Settings {
        std::function<std::string()> gameServerAddress = PlatformAddress;
        std::function<VtSessionRequest::Identity()> identity = PlatformIdentity;
    };
    static Settings settings;
    // Forgets everything, the kick included: for tests.
    static void Reset();

private:
    static std::string PlatformAddress();
    static VtSessionRequest::Identity PlatformIdentity();
};
