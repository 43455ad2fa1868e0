/*
 * Forwards each milestone from the game to the back ends in trackingList. The static functions go
 * through Tell, which looks up the back ends, skips empty entries and guards each call on its own.
 * Which events are sent is decided in the back ends, not here. Separately, the manager keeps a
 * small store of texts that are read once by key.
 */
#include "game/analytics/VtTrackingMgr.h"

#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "game/analytics/VtTrackingBase.h"

DESCRIBE(VtTrackingMgr, Component, FIELD(trackingList))

namespace {

// Passes a report to every back end. If a back end fails, the other back ends still get the report.
void Tell(const VtTrackingMgr* manager, const std::function<void(VtTrackingBase&)>& report) {
    // Get() can return null, and the report is then dropped without an error, so callers needn't
    // check for the manager.
    if (!manager) return;
    for (const Ref<VtTrackingBase>& backEnd : manager->trackingList)
        if (backEnd) Engine::Guard("tracking a milestone", [&] { report(*backEnd); });
}

}  // namespace

void VtTrackingMgr::SetUserId(const Text& userId) {
    Tell(Get(), [&](VtTrackingBase& backEnd) { backEnd.SetUserId(userId); });
}

void VtTrackingMgr::SetUserName(const Text& userName) {
    Tell(Get(), [&](VtTrackingBase& backEnd) { backEnd.SetUserName(userName); });
}

void VtTrackingMgr::UnsetUserId() { Tell(Get(), &VtTrackingBase::UnsetUserId); }

void VtTrackingMgr::Login(const std::string& platformCode) { Reach(eTrackingEventType::Login); }

void VtTrackingMgr::LastLoginDate(Date lastLoginDate) {
    Tell(Get(), [&](VtTrackingBase& backEnd) { backEnd.ComebackUser(lastLoginDate); });
}

void VtTrackingMgr::LevelUp(int32_t level) {
    Tell(Get(), [&](VtTrackingBase& backEnd) { backEnd.LevelUp(level); });
}

void VtTrackingMgr::CompleteQuest(int32_t questId) {
    Tell(Get(), [&](VtTrackingBase& backEnd) { backEnd.CompleteQuest(questId); });
}

void VtTrackingMgr::BuyLuckyBox(int32_t luckyBoxId, int32_t count, bool isTicket) {
    Tell(Get(), [&](VtTrackingBase& backEnd) { backEnd.BuyLuckyBox(luckyBoxId, count, isTicket); });
}

void VtTrackingMgr::PurchaseSeasoOffItem(const std::string& name, int32_t count) {
    // The words mean "car" and "music box". They may stand anywhere in the name, and if both
    // occur, the purchase counts as a car.
    const bool isCar = name.find("자동차") != std::string::npos;
    const bool isMusicBox = name.find("뮤직박스") != std::string::npos;
    LogInfo(Format("{0} {1} {2}", name, isCar ? 1 : isMusicBox ? 2 : 0, count));
    if (!isCar && !isMusicBox) return;
    // Each item is a milestone of its own: a count of 3 reports three purchases, and a count of
    // zero reports none.
    for (int32_t i = 0; i < count; ++i) Reach(isCar ? eTrackingEventType::BuyCar : eTrackingEventType::BuyMusicBox);
}

void VtTrackingMgr::Reach(eTrackingEventType milestone) {
    Tell(Get(), [&](VtTrackingBase& backEnd) { backEnd.Reach(milestone); });
}

std::optional<std::string> VtTrackingMgr::GetTrackInfoCache(const std::string& key) {
    // Extract takes the entry out of the map, so a second call with the same key returns nullopt,
    // as does an unknown key.
    const auto entry = _trackInfoCacheDic.extract(key);
    return entry ? std::optional(entry.mapped()) : std::nullopt;
}

// Uses `this` instead of Get(), so that signing the user off doesn't depend on the singleton still
// being available during the quit.
void VtTrackingMgr::OnQuit() { Tell(this, &VtTrackingBase::UnsetUserId); }
