/*
 * Picks the configured events that fit a milestone and sends them to a tracking service. The
 * milestone methods pass a type and a condition to TrackAllMatchedEvent, which goes through
 * eventList and calls the virtual TrackEvent for each match. The attribution back end refines the
 * conditions for quests and lucky boxes and turns an event's name into a token. The crash-report
 * back end only takes the player's id.
 */
#include "game/analytics/VtTrackingBase.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/GameDataProgress.h"
#include "engine/base/JsonMapper.h"
#include "engine/device/Crypto.h"
#include "engine/device/Services.h"
#include "game/analytics/VtAttributionManager.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "net/VtNetwork.h"

// DESCRIBE needs a static member called "type". This record has another member with this name, so the description is
// written out.
namespace {
struct EventMembers {
    using Self = TrackingEventInfo;
    static constexpr Member all[] = {FIELD(type),       FIELD(name),       FIELD(nCondition), FIELD(sCondition),
                                     FIELD(fCondition), FIELD(dCondition), FIELD(bCondition)};
};
}  // namespace
constinit const Type TrackingEventInfo_type =
    describe::Class<TrackingEventInfo, void>("TrackingEventInfo", EventMembers::all);

DESCRIBE(VtTrackingBase, Component, FIELD(eventList))
DESCRIBE_EMPTY(VtTrackingAttribution, VtTrackingBase)
DESCRIBE_EMPTY(VtTrackingCrashReport, VtTrackingBase)

std::string TrackingEventInfo::ToString() const { return JsonMapper::ToJson(*this); }

void VtTrackingBase::Reach(eTrackingEventType milestone) {
    TrackAllMatchedEvent(milestone, [](const TrackingEventInfo&) { return true; });
}

void VtTrackingBase::LevelUp(int32_t level) {
    // The level must be equal, not just reached: an event with nCondition 10 is tracked for level
    // 10 but not for level 11.
    TrackAllMatchedEvent(eTrackingEventType::LevelAchieve,
                         [&](const TrackingEventInfo& info) { return info.nCondition == level; });
}

void VtTrackingBase::ComebackUser(Date lastLoginDate) {
    // The absence is counted in fractions of a day by the server's clock. After 2.9 days an event
    // with nCondition 3 doesn't match. After 3 days it does, and so do events with 1 or 2.
    const std::chrono::duration<double, std::chrono::days::period> away =
        VtNetwork::CalculateServerUtcNow() - lastLoginDate;
    TrackAllMatchedEvent(eTrackingEventType::CombackUser,
                         [&](const TrackingEventInfo& info) { return away.count() >= info.nCondition; });
}

void VtTrackingBase::TrackAllMatchedEvent(eTrackingEventType milestone,
                                          const std::function<bool(const TrackingEventInfo&)>& matches,
                                          const Value::Members& args) {
    for (const TrackingEventInfo& info : eventList)
        if (info.type == milestone && matches(info)) TrackEvent(info, args);
}

void VtTrackingAttribution::CompleteQuest(int32_t questId) {
    const Row<DBC_QuestInfoTable> quest = DBC_QuestInfoTable::GetData(questId, true);
    if (!quest) return;
    TrackAllMatchedEvent(eTrackingEventType::CompleteQuest, [&](const TrackingEventInfo& info) {
        // The name is compared in lower case, so "Last:" and "last:" both work. For such an event,
        // the quest must also have no follow-up found by FindReqQuestId.
        const bool onlyLast =
            VtUtil::ToLower(info.name).starts_with(std::string("last") + TRACKING_TYPE_SEPARATOR_CHAR);
        return info.nCondition == int32_t(quest->QuestType) && !(onlyLast && GameDataProgress::FindReqQuestId(questId));
    });
}

void VtTrackingAttribution::BuyLuckyBox(int32_t luckyBoxId, int32_t count, bool isTicket) {
    const Row<DBC_LuckyBoxInfo> box = DBC_LuckyBoxInfo::GetData(luckyBoxId, true);
    // An unknown box or a count of zero tracks nothing. A count of 3 tracks each matching event
    // three times.
    for (int32_t i = 0; box && i < count; ++i)
        TrackAllMatchedEvent(eTrackingEventType::BuyLuckyBox, [&](const TrackingEventInfo& info) {
            return info.nCondition == int32_t(box->LBBuyPriceType) && info.bCondition == isTicket;
        });
}

void VtTrackingAttribution::TrackEvent(const TrackingEventInfo& info, const Value::Members& args) {
    std::string token = info.name;
    const size_t separator = token.find(TRACKING_TYPE_SEPARATOR_CHAR);
    // Only the names of quest events carry a prefix. For other types the whole name is the token,
    // even if it contains a separator.
    if (info.type == eTrackingEventType::CompleteQuest && separator != std::string::npos) {
        token.erase(0, separator + 1);
        // Cuts off everything from the next separator. "Last:abc:x" became "abc:x" above and
        // becomes "abc" here. If there is no further separator, find returns npos and min keeps
        // the full length.
        token.resize(std::min(token.find(TRACKING_TYPE_SEPARATOR_CHAR), token.size()));
    }
    AttributionEvent event{token};
    for (const auto& [key, value] : args) event.callbackParameters.Set(key, JsonMapper::ToJson(value));
    // Without a manager the event is dropped.
    if (VtAttributionManager* manager = VtAttributionManager::Get()) manager->TrackAttributionEvent(event);
}

void VtTrackingCrashReport::SetUserId(const Text& userId) {
    // The same id always gives the same hash, so the reports of one player can still be grouped.
    // Nothing is sent if InitCrashReport isn't set.
    if (VtUtil::InitCrashReport) Services::Get().crashReports->SetUserId(Crypto::ToHex(Crypto::Sha1(userId)));
}
