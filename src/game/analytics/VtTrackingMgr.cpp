#include "game/analytics/VtTrackingMgr.h"

#include "game/NotBuilt.h"

void VtTrackingMgr::SetUserId(const Text& userId) { NotBuilt(); }

void VtTrackingMgr::SetUserName(const Text& userName) { NotBuilt(); }

void VtTrackingMgr::LastLoginDate(Date lastLoginDate) { NotBuilt(); }

void VtTrackingMgr::CreateAccount() { NotBuilt(); }

void VtTrackingMgr::Login(const std::string& idpCode) { NotBuilt(); }

void VtTrackingMgr::LevelUp(int32_t level) { NotBuilt(); }

void VtTrackingMgr::InviteOrrinFriend() { NotBuilt(); }
