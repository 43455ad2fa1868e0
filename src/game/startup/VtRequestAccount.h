// The player's account: its nickname and making, its link with the messenger, and its end.
#pragma once

#include "net/VtCommandFunction.h"

struct CreateUserReq;
struct VtDBUser;

enum class Ref_CmdResult : int32_t;

namespace VtRequest {

// Asks whether a nickname can be had. The player then confirms it, and the account is made; or a message says why not.
void Do_CheckNickName(const std::string& nickName);
// Makes the account, and logs in. The platform's ids are filled in here.
void Do_CreateUser(const CreateUserReq& looks);
eCommonResponse OnRes_CreateUser_Client(Ref_CmdResult cmdResult, const std::shared_ptr<VtDBUser>& dbUser);

// Tell the server the messenger's ids: for the first time, or new ones.
void Do_LinkOrrinAccount();
void Do_UpdateOrrinAccount();

// Ends the player's membership for good: the server is told first, then the platform.
void Do_Leave();

// Tells the player that a nickname is, or contains, a banned word. Nothing for other codes.
void ShowBannedWordBox(Ref_CmdResult errorCode, const Text& bannedWord);

}  // namespace VtRequest
