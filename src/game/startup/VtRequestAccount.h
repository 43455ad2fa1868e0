// Sends the requests about the account: to check a nickname, create the account, link it to the messenger or delete it.
#pragma once

#include "net/VtCommandFunction.h"

struct CreateUserReq;
struct LeaveRes;
struct VtDBUser;

enum class Ref_CmdResult : int32_t;

namespace VtRequest {

// Asks the server whether a nickname is available. If yes, the player confirms the name, and the game creates the
// account. If not, a message gives the reason.
void Do_CheckNickName(const std::string& nickName);
// Creates the account and logs in. Adds the platform's ids to the request.
void Do_CreateUser(const CreateUserReq& looks);
// Logs in with the account that the developer mode has made.
eCommonResponse OnRes_CreateUser_Client(Ref_CmdResult cmdResult, const std::shared_ptr<VtDBUser>& dbUser);

void Do_LinkOrrinAccount();    // links the account with the messenger
void Do_UpdateOrrinAccount();  // sends the player's new messenger ids to the server

// Deletes the account permanently: first on the server, then on the platform.
void Do_Leave();
// Handles the reply to LeaveReq. Unused, because the game sends LeaveMustDoReq instead.
eCommonResponse OnRes_Leave_Nimbo(Ref_CmdResult cmdResult, LeaveRes&, std::shared_ptr<bool> isLeaveOk);

// Tells the player that the nickname has a banned word. Returns false if `errorCode` reports something else.
bool ShowBannedWordBox(Ref_CmdResult errorCode, const Text& bannedWord);

}  // namespace VtRequest
