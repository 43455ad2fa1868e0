// Everything that the game needs from outside, on one machine and in its own process: the publisher's platform, the
// content server with the bundles of this build, the game server and its image server. They answer on the loopback
// only. All that they know lies in one folder as readable files:
//
//     platform.json    who is logged in, and the application's options
//     players/         the game server's players, and in images/ their uploads
//
// Tests can make each part answer late, wrongly or never; see its header.
#pragma once

#include <optional>

#include "standin/content/StandInContentServer.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/StandInGameServer.h"
#include "standin/platform/StandInServices.h"
#include "standin/world/PlatformLink.h"

class LocalWorld {
public:
    // `packs` is the packer's output. The published content is cached beside it and only rebuilt when it changes, since
    // compressing takes seconds.
    LocalWorld(std::string folder, const std::string& packs);
    ~LocalWorld();

    // Logs in a developer account, which is created on first use.
    void LogIn(Account account);
    // Makes the game use a standin_server on this machine. Such a server lets several people play together.
    void JoinServer(uint16_t port);
    // Makes the platform remember this account, as after a messenger login. An empty id clears it.
    void RememberAccount(const std::string& playerId);
    // Creates the account's home, as if the player had finished the prologue. Does nothing if it has one.
    void MakeHome(const std::string& playerId, Account account = Account::Known, const std::string& nickname = "Mori");
    // Changes a player's record on the server. `change` may read the game's tables even if the game isn't running.
    void Change(const std::string& playerId, const std::function<void(RequestContext&)>& change);

    // The content server's folder with the newest bundles and their list.
    const std::string& PatchFolder() const { return patchFolder; }

    StandInServices services;
    StandInGameServer game;
    std::optional<StandInContentServer> content;

private:
    void PublishContent();
    void Load();
    void Save() const;
    // Lets nobody log in to the game's own server, since the game plays on another one.
    void CloseOwnServer();
    // Sends the code of a coupon to the server that the game plays on.
    void RedeemCoupon(const std::string& code, PzAnswer answer);

    std::optional<PlatformLink> link;
    std::string packs, folder, patchFolder;
    std::map<std::string, std::string> own;  // the platform's options that hold the addresses of this world's servers
};
