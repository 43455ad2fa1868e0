// Runs the publisher's platform, the content server, the game server and the image server inside the game's process.
// Other machines can't reach these services. The services keep their data as readable files in one folder:
//
//     platform.json    who is logged in, and the application's options
//     players/         the game server's players
//     players/images/  the pictures that the players have uploaded
//
// Tests can make each service answer late, wrongly or never. The headers of the services show how.
#pragma once

#include <optional>

#include "standin/content/StandInContentServer.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/StandInGameServer.h"
#include "standin/platform/StandInServices.h"
#include "standin/world/PlatformLink.h"

class LocalWorld {
public:
    // `packs` is the folder with the packed bundles. The constructor compresses them for the content server. This takes
    // seconds, so unchanged bundles are skipped.
    LocalWorld(std::string folder, const std::string& packs);
    ~LocalWorld();

    // Logs in a developer account, which is created on first use.
    void LogIn(Account account);
    // Makes the game use a standin_server on this machine. Such a server lets several people play together.
    void JoinServer(uint16_t port);
    // Makes the platform remember that this player is logged in. With an empty id, nobody is logged in.
    void RememberAccount(const std::string& playerId);
    // Creates the account's home, as if the player had finished the prologue. Does nothing if the home exists.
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
    // Makes this world's own game server refuse logins. Called when the game plays on another server.
    void CloseOwnServer();
    // Sends the code of a coupon to the server that the game plays on.
    void RedeemCoupon(const std::string& code, PzAnswer answer);

    std::optional<PlatformLink> link;
    std::string packs, folder, patchFolder;
    std::map<std::string, std::string> own;  // platform options that LocalWorld sets; Save skips these values
};
