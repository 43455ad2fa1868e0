// Logs in to the game server, and fetches what each new day brings.
//
// The login reply holds the player's main data, and is kept here until the start of play applies it. The server pushes
// all further data, which VtGameServerMessage also keeps until then. An unknown player goes through the prologue,
// creates an account (VtRequestAccount.h) and logs in again.
#pragma once

#include "engine/scene/Routine.h"
#include "net/VtCommandFunction.h"

class Date;
struct Login2Res;
struct ResetDailyUserGameDataRes;
struct VtDBUser;

namespace VtRequest {

// The login's reply, kept until the start of play, and how long the start of play waits for the server's further data.
inline std::shared_ptr<Login2Res> LoginRes_Nimbo;      // of the live service
inline std::shared_ptr<VtDBUser> LoginDBUser;          // of the developer mode
inline constexpr float WaitExtraData_MaxDuration = 3;  // seconds

// Logs in, optionally showing the wait indicator.
void Do_Login(bool isShowPacketWaitWindow);
// Logs in to a new account, as a part of the request that has created it.
Routine _LoginToNewAccount();
// Asks the server to push the data that the login reply lacks, such as the list of friends.
void Do_LoginExtra();
eCommonResponse OnRes_Login_Client(Ref_CmdResult cmdResult, std::shared_ptr<VtDBUser> dbUser, const Text& nickname,
                                   Date lastPlayTime);

// Fetches the data that changes each day.
void Do_ResetDailyGameData();
// Takes the new day's values. VtNetwork also calls it when the server demands a daily reset before another request.
eCommonResponse OnRes_ResetDailyGameData(Ref_CmdResult cmdResult, ResetDailyUserGameDataRes& data);
// Fetches the new day's missions, and closes the mission window if it is open.
void Do_RefreshDailyMission();

// Tells the server that the application goes to the background.
void Do_GoBackground();

}  // namespace VtRequest
