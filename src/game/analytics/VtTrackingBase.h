// The back ends of VtTrackingMgr. Each has a list of events to report. When the player reaches a milestone, the back
// end sends the matching events to its service.
#pragma once

#include "engine/base/Date.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "generated/enums/eTrackingEventType.h"

struct TrackingEventInfo {
    eTrackingEventType type{};
    Text name;               // the event's name in the tracking service
    int32_t nCondition = 0;  // depends on type: a level, days of absence, a quest type or a lucky box's price type
    Text sCondition;
    float fCondition = 0;
    double dCondition = 0;
    bool bCondition = false;  // for BuyLuckyBox: whether the player pays with tickets

    std::string ToString() const;
};
PLAIN_TYPE(TrackingEventInfo)

class VtTrackingBase : public Component {
    CLASS_TYPE(VtTrackingBase)

public:
    virtual void SetUserId(const Text& userId) {}
    virtual void SetUserName(const Text& userName) {}
    virtual void UnsetUserId() {}

    // Tracks all events of the type `milestone`, without checking their conditions.
    void Reach(eTrackingEventType milestone);
    void LevelUp(int32_t level);
    // Tracks the comeback events. Each event needs an absence of at least nCondition days.
    void ComebackUser(Date lastLoginDate);
    virtual void CompleteQuest(int32_t questId) { Reach(eTrackingEventType::CompleteQuest); }
    virtual void BuyLuckyBox(int32_t luckyBoxId, int32_t count, bool isTicket) {
        Reach(eTrackingEventType::BuyLuckyBox);
    }

    // Tracks each event of the type `milestone` for which `matches` is true, and sends `args` with it.
    void TrackAllMatchedEvent(eTrackingEventType milestone,
                              const std::function<bool(const TrackingEventInfo&)>& matches,
                              const Value::Members& args = {});

    List<TrackingEventInfo> eventList;

protected:
    virtual void TrackEvent(const TrackingEventInfo& info, const Value::Members& args) {}
};

// Sends events to the attribution service. An event's name is a token from the service. For a quest event, "Last:"
// before the token means that only the last quest of a chain triggers the event.
class VtTrackingAttribution final : public VtTrackingBase {
    CLASS_TYPE(VtTrackingAttribution)

public:
    static constexpr char TRACKING_TYPE_SEPARATOR_CHAR = ':';

    void CompleteQuest(int32_t questId) override;
    // Tracks one event for each box.
    void BuyLuckyBox(int32_t luckyBoxId, int32_t count, bool isTicket) override;

private:
    void TrackEvent(const TrackingEventInfo& info, const Value::Members& args) override;
};

// Identifies the player to the crash-report service by a hash of the player's id. The nickname is never passed on.
class VtTrackingCrashReport final : public VtTrackingBase {
    CLASS_TYPE(VtTrackingCrashReport)

public:
    void SetUserId(const Text& userId) override;
};
