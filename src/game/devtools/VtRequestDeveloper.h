// The developer mode, in which the device itself answers requests from its own player database.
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

// Adds the developers' login, which takes any player's id, to a page of the login window.
void AddLocalLogin(Node& page);
// The context of the cheat console; null in programs for players.
std::shared_ptr<CDUICheatConsole> MakeCheatConsole();

namespace VtRequest {

// Answers a request by the rule that VtNetwork::Dispatch finds for it, and passes the answer to `func`.
Routine _AnswerLocally(std::shared_ptr<Req_Base> packet, std::shared_ptr<VtCommandFunction> func,
                       double waitForSeconds);

// Load or make the stored player, and pass the result to OnRes_Login_Client or OnRes_CreateUser_Client.
Routine _Login_Client();
Routine _CreateUser_Client(std::shared_ptr<CreateUserReq> looks);
// Loads or makes the stored player when a developer starts the home's scene without a login.
std::shared_ptr<VtDBUser> OpenLocalUser();

// Stores what the player gets for drawing from a lucky box: mileage, and progress in quests.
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
