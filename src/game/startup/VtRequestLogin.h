// Logging in, and the new day.
//
// The login's reply is the whole player. It is kept here until the start of play has taken it over; the server then
// sends the rest as pushes, which VtGameServerMessage holds for the same moment. A player whom the server doesn't know
// goes through the prologue, creates an account (VtRequestAccount.h) and logs in again.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"
#include "net/VtCommandFunction.h"

class Date;
struct CreateUserReq;
struct GmHabSeasonRecord;
struct GmVoySeasonRecord;
struct Login2Res;
struct LuckyBox;
struct RequestBoardHotTime;
struct ResetDailyUserGameDataRes;
struct UserDailyMissionInfo;
struct UserLuckyBoxInfo;
struct UserNpcRequest;
struct UserPlayerRequest;
struct VtDBUser;

namespace VtRequest {

// What the login brings to the rest of the game, in the order in which it is told.
struct LoginResults {
    static inline Callback<const List<LuckyBox>&, const Dict<int32_t, UserLuckyBoxInfo>&> setLuckyBoxes;
    static inline Callback<const Box<RequestBoardHotTime>&> setRequestBoardEvent;
    static inline Callback<const UserDailyMissionInfo&> initDailyMission;
    static inline Callback<const Box<GmHabSeasonRecord>&> setHabSeason;  // the balloon's season, or none
    static inline Callback<const Box<GmVoySeasonRecord>&> setVoySeason;  // the voyage's
    static inline Callback<bool> setMemberRequest;                       // whether someone asks to join the guild
};

// What the new day brings, and what it needs of the windows.
struct DailyResetResults {
    // The request board: what friends ask for, and what NPCs do.
    static inline Callback<const List<UserPlayerRequest>&, const List<UserNpcRequest>&> setRequests;
    static inline Callback<> updateRequestWindow;
    static inline Callback<> clearVisits;  // whose hearts were taken and whose food was eaten today

    static inline std::function<bool()> isDailyMissionShown;
    static inline Callback<> closeDailyMission;
    static inline Callback<> showDailyMissionIcon;
    static inline std::function<Routine(bool isFirstCreate)> getDailyMission;  // the request for today's missions
};

// What analytics and attribution are told of a player's way in.
struct LoginTracking {
    static inline Callback<> join;             // the server doesn't know the player yet
    static inline Callback<> createAccount;    // now it does
    static inline Callback<> chooseCharacter;  // at the first login after that
    static inline Callback<const Text&> setUserName;
    static inline Callback<Date> setLastLogin;
    static inline Callback<> loginApp;
    static inline bool isCharacterChosen = false;  // an account was created, and its first login is to come
};

// The developer mode, in which the device itself answers: how it logs in and creates an account. What it finds it hands
// to the handlers below and in VtRequestAccount.h.
struct DeveloperAccount {
    static inline std::function<Routine()> login;
    static inline std::function<Routine(const CreateUserReq& req)> createUser;
};

// ---- For the start of play

inline bool IsHaveLoginData = false;                   // a reply waits to be taken over: one of the two below
inline std::shared_ptr<Login2Res> LoginRes_Nimbo;      // of the live service
inline std::shared_ptr<VtDBUser> LoginDBUser;          // of the developer mode
inline bool IsWaitExtraData = false;                   // the pushes after the login are on their way
inline constexpr float WaitExtraData_MaxDuration = 3;  // seconds
inline bool IsGoCreateUser = false;                    // the server didn't know the player

// Logs in. The waiting sign shows on demand.
void Do_Login(bool isShowPacketWaitWindow);
// The same as a part of another request.
Routine _Login(bool isShowPacketWaitWindow);
eCommonResponse OnRes_Login_Client(Ref_CmdResult cmdResult, std::shared_ptr<VtDBUser> dbUser, const Text& nickname,
                                   Date lastPlayTime);

// Fetches what changes with the day.
void Do_ResetDailyGameData();
// Its handler, which VtNetwork also needs: a server that finds the day stale wants this first.
eCommonResponse OnRes_ResetDailyGameData(Ref_CmdResult cmdResult, ResetDailyUserGameDataRes& data);
// Fetches the new day's missions, for players who have any. An open mission window is closed instead.
void Do_RefreshDailyMission();

// Tells the server that the application goes to the background.
void Do_GoBackground();

}  // namespace VtRequest
