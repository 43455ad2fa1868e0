// The player's account: its nickname and making, its link with the messenger, and its end.
#pragma once

#include "engine/scene/Callback.h"
#include "net/VtCommandFunction.h"

struct CreateUserReq;
struct UserOrrinIds;
struct VtDBUser;

namespace VtRequest {

// The player's account on the publisher's platform, as the platform manager knows it, and what that learns from here.
struct PlatformAccount {
    bool isOrrin = false;            // the platform login went through the messenger
    bool isLoggedInByOrrin = false;  // it did, and holds
    int64_t OrrinUserId = 0;
    int64_t OrrinServiceUserId = 0;
    Text OrrinUUID;

    static inline std::function<PlatformAccount()> get;
    static PlatformAccount Get() { return get ? get() : PlatformAccount(); }

    static inline Callback<const Text&> setServerPlayerId;  // also the player's id from now on, unless it is empty
    static inline Callback<const UserOrrinIds&> checkOrrinUserInfo;  // updates the account when they are others now
    static inline Callback<> writeNicknameLog;
    static inline Callback<bool> setPauseToReConnectCheck;  // whether a pause is followed by a reconnect
};

struct AccountResults {
    // The player has confirmed the nickname: gives the profile and the character in the game the looks that were
    // chosen, and returns them.
    static inline std::function<CreateUserReq()> takeNewAvatar;
};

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

}  // namespace VtRequest
