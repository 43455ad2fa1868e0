#include "standin/web/InProcessSockets.h"

#include "engine/device/WebSocket.h"
#include "standin/web/LocalServer.h"

namespace {

// The client's end of a connection. It owns the server's end, which points back weakly.
class ClientEnd final : public WebSocket::Connection, public std::enable_shared_from_this<ClientEnd> {
public:
    ClientEnd(LocalHandlers server, LocalRequest request, WebSocketEvents client)
        : server(std::move(server)), request(std::move(request)), client(std::move(client)) {}

    void Start() override;
    void Send(std::string text) override {
        if (socket && server.text) server.text(socket, text);
    }
    void Close() override { End(""); }
    bool Ping() override { return IsHeard(); }
    bool IsHeard() const override { return socket != nullptr; }

    void Receive(std::string text) {
        if (socket && client.text) client.text(std::move(text));
    }
    // Without a reason when one of the two sides has wanted it.
    void End(const std::string& reason) {
        const LocalHandlers::Socket last = std::exchange(socket, nullptr);
        if (!last) return;
        const WebSocketEvents events = std::exchange(client, {});
        if (!reason.empty() && events.error) events.error(reason);
        if (events.close) events.close();
        if (server.close) server.close(last);
    }

private:
    const LocalHandlers server;
    const LocalRequest request;
    WebSocketEvents client;
    LocalHandlers::Socket socket;  // while the connection is open
};

class ServerEnd final : public LocalSocket {
public:
    ServerEnd(std::weak_ptr<ClientEnd> other, LocalRequest request)
        : LocalSocket({}, std::move(request)), other(std::move(other)) {}

    void Send(std::string text) override {
        if (const auto live = other.lock()) live->Receive(std::move(text));
    }
    void Close() override {
        if (const auto live = other.lock()) live->End("");
    }
    void Break() override {
        if (const auto live = other.lock()) live->End("The connection broke off");
    }

private:
    std::weak_ptr<ClientEnd> other;
};

void ClientEnd::Start() {
    socket = std::make_shared<ServerEnd>(weak_from_this(), request);
    if (client.open) client.open();
    if (server.open) server.open(socket);
}

}  // namespace

InProcessSockets::InProcessSockets(const LocalServer& server) {
    WebSocket::connectOtherwise = [&server](const std::string& address,
                                            const WebSocketEvents& events) -> std::shared_ptr<WebSocket::Connection> {
        const std::string origin = server.WebSocketAddress();
        if (!address.starts_with(origin + "/")) return nullptr;
        return std::make_shared<ClientEnd>(server.Handlers(), LocalRequest::To("GET", address.substr(origin.size())),
                                           events);
    };
}

InProcessSockets::~InProcessSockets() { WebSocket::connectOtherwise = nullptr; }
