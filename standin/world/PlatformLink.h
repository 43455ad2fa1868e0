// Connects this game's platform service to a standin_server on which several people play. The player's mails and pushes
// come from that server. A lost connection is opened again.
#pragma once

#include "engine/device/WebSocket.h"
#include "engine/scene/Routine.h"
#include "standin/platform/StandInServices.h"

class PlatformLink {
public:
    PlatformLink(StandInServices& services, uint16_t port);
    ~PlatformLink();
    PlatformLink(const PlatformLink&) = delete;

    // Tells the link which player is logged in. An empty id means that nobody is.
    void Follow(const std::string& playerId);
    // Sends a coupon code that the player has typed.
    void RedeemCoupon(const std::string& code, PzAnswer answer);

private:
    struct Host : RoutineHost {};

    void Connect();
    void OnLost();
    Routine ConnectLater();
    void OnText(const std::string& text);
    // Tells the server which mails have been read or deleted.
    void Report();

    StandInServices& services;
    const uint16_t port;
    std::string playerId;
    std::vector<PzMessage> mails;
    std::vector<std::string> known;  // the ids of the mails that the server has sent
    std::deque<PzAnswer> coupons;    // callbacks for the server's answers to coupon codes, in order
    std::shared_ptr<bool> alive;     // replaced for each connection, to ignore events of older connections
    std::unique_ptr<WebSocket> socket;
    Host routines;
};
