// Sends the requests about the account: to check a nickname, create the account, link it to the messenger or delete it.
#pragma once

#include "net/VtCommandFunction.h"

struct CreateUserReq;
struct LeaveRes;
struct VtDBUser;

enum class Ref_CmdResult : int32_t;

namespace VtRequest {

// Checks whether a nickname is available. If so, the player confirms it and the account is created; otherwise a message
// says why not.
void Do_CheckNickName(const std::string& nickName);
// Creates the account and logs in. Adds the platform's ids to the request.
void Do_CreateUser(const CreateUserReq& looks);
// Logs in with the account that the developer mode has made.
eCommonResponse OnRes_CreateUser_Client(Ref_CmdResult cmdResult, const std::shared_ptr<VtDBUser>& dbUser);

// Tell the server the player's ids in the messenger: for the first time, and when they have changed.
void Do_LinkOrrinAccount();
void Do_UpdateOrrinAccount();

// Deletes the account permanently: first on the server, then on the platform.
void Do_Leave();
// Handles the reply to LeaveReq. Unused, since the game sends LeaveMustDoReq.
eCommonResponse OnRes_Leave_Nimbo(Ref_CmdResult cmdResult, LeaveRes&, std::shared_ptr<bool> isLeaveOk);

// Tells the player that a nickname is, or contains, a banned word. False for other codes.
bool ShowBannedWordBox(Ref_CmdResult errorCode, const Text& bannedWord);

}  // namespace VtRequest
