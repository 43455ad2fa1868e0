// Reports the player's milestones to every tracking back end.
#pragma once

#include "engine/base/Containers.h"
#include "engine/base/Date.h"

class VtTrackingMgr {
public:
    static void SetUserId(const Text& userId);
    static void SetUserName(const Text& userName);
    static void LastLoginDate(Date lastLoginDate);

    static void CreateAccount();
    static void Login(const std::string& idpCode);
    static void LevelUp(int32_t level);
    static void InviteOrrinFriend();
};
