// Logs in to the game server, and requests the new data of each day.
//
// LoginRes_Nimbo keeps the login reply until play starts. VtGameServerMessage keeps the data that the server pushes
// meanwhile. A new player logs in again after creating an account (VtRequestAccount.h).
#pragma once

#include "engine/scene/Routine.h"
#include "net/VtCommandFunction.h"

class Date;
struct Login2Res;
struct ResetDailyUserGameDataRes;
struct VtDBUser;

namespace VtRequest {

// The login reply, which is kept until play starts.
inline std::shared_ptr<Login2Res> LoginRes_Nimbo;      // of the live service
inline std::shared_ptr<VtDBUser> LoginDBUser;          // of the developer mode
inline constexpr float WaitExtraData_MaxDuration = 3;  // seconds to wait for the server's further data

// Logs in, optionally showing the wait indicator.
void Do_Login(bool isShowPacketWaitWindow);
// Logs in to the account that was just created.
Routine _LoginToNewAccount();
// Asks the server to push the data that the login reply lacks, such as the list of friends.
void Do_LoginExtra();
eCommonResponse OnRes_Login_Client(Ref_CmdResult cmdResult, std::shared_ptr<VtDBUser> dbUser, const Text& nickname,
                                   Date lastPlayTime);

// Fetches the data that changes each day.
void Do_ResetDailyGameData();
// Stores the new day's data. VtNetwork also calls this when the server answers a request with REFRESHED_GAME_DATA.
eCommonResponse OnRes_ResetDailyGameData(Ref_CmdResult cmdResult, ResetDailyUserGameDataRes& data);
// Fetches the new day's missions, and closes the mission window if it is open.
void Do_RefreshDailyMission();

// Tells the server that the application goes to the background.
void Do_GoBackground();

}  // namespace VtRequest
