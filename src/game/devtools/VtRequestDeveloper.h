// Functions for the developer mode. In this mode, the device itself answers the game's requests, and keeps the players
// in a local database.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

class VtCommandFunction;
struct CreateUserReq;
struct GetUserCollectionBookItemRes;
struct Req_Base;
struct VtDBUser;
class CDUICheatConsole;
class Node;

// Adds the developers' login to a page of the login window. This login accepts any player's id.
void AddLocalLogin(Node& page);
// The context of the cheat console. Returns null if the game is built without the developers' tools.
std::shared_ptr<CDUICheatConsole> MakeCheatConsole();

namespace VtRequest {

// Calls the function that is registered for the request, and passes the reply to `func`.
Routine _AnswerLocally(std::shared_ptr<Req_Base> packet, std::shared_ptr<VtCommandFunction> func,
                       double waitForSeconds);

// Loads the player from the local database, and calls OnRes_Login_Client.
Routine _Login_Client();
// Adds a new player to the local database, and calls OnRes_CreateUser_Client.
Routine _CreateUser_Client(std::shared_ptr<CreateUserReq> looks);
// Called when a developer starts the home's scene without a login. Loads the player, or adds a new one.
std::shared_ptr<VtDBUser> OpenLocalUser();

// Stores the mileage and the quest progress that the player earns with draws from a lucky box.
void DrawLuckyBox_Client(int32_t luckyBoxId, int32_t draws, int64_t mileage);
// The items that the player has collected for the guide book.
GetUserCollectionBookItemRes GetCollections_Client();

// Ask for the bonuses and offers that are due after a login or a level-up, and apply them.
Routine _LoginBonus_Client();
Routine _LoginBonusMonthly_Client();
Routine _CashPromotionLogin_Client();
Routine _CashPromotionLvUp_Client();
// Loads the voyage season, and then updates what the game shows about the player's ship.
Routine _VoyageSeason_Client();

}  // namespace VtRequest
