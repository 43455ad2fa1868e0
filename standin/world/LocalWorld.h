// Everything that the game needs from outside, on one machine and in its own process: the publisher's platform, the
// content server with the bundles of this build, the game server and its image server. They answer on the loopback
// only. All that they know lies in one folder as readable files:
//
//     platform.json    who is logged in, and the application's options
//     players/         the game server's players, and in images/ their uploads
//
// Tests have each part answer late, wrongly or never, as its own header tells.
#pragma once

#include <optional>

#include "standin/content/StandInContentServer.h"
#include "standin/game/Accounts.h"
#include "standin/game/StandInGameServer.h"
#include "standin/platform/StandInServices.h"

class LocalWorld {
public:
    // The bundles are those that the packer has written. What the content server gives out lies beside them: to
    // compress it takes seconds, and is done when it has changed.
    LocalWorld(std::string folder, const std::string& packs);
    ~LocalWorld();

    // Logs in one of the accounts for developers, which is made when it is first used.
    void LogIn(Account account);
    // The platform remembers this account from now on, as after a login by the messenger; an empty id for none.
    void RememberAccount(const std::string& playerId);
    // Makes a home for the account, as if the player had gone through the prologue. Nothing if it has one.
    void MakeHome(const std::string& playerId, Account account = Account::Known, const std::string& nickname = "Mori");
    // Changes a player as a rule does, with the game's tables at hand, whether the game runs or not. Nothing is pushed.
    void Change(const std::string& playerId, const std::function<void(Visit&)>& change);

    // The folder of the content server that holds the newest bundles and their list.
    const std::string& PatchFolder() const { return patchFolder; }

    StandInServices services;
    StandInGameServer game;
    std::optional<StandInContentServer> content;

private:
    void Load();
    void Save() const;

    std::string packs, folder, patchFolder;
    std::map<std::string, std::string> own;  // the options that say where these servers are
};
