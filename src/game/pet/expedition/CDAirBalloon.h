// The hot-air balloon: its season and the running expedition.
#pragma once

#include "engine/bind/Context.h"
#include "engine/scene/Object.h"
#include "game/player/SharedContext.h"
#include "generated/net/expedition.h"

class VtPlacementObject;
enum class eHABExploreState : int32_t;

class CDAirBalloon final : public Context, public SharedContext<CDAirBalloon> {
    CLASS_TYPE(CDAirBalloon)

public:
    // Starts the countdown, or stops it for none.
    void SetHabExpedition(const Box<UserHabExpedition>& expedition);
    eHABExploreState GetCurrentExploreState() const;

    Box<UserHabSeasonRecord> m_habSeasonRecord;  // the player's own

    void SetGMHabSeasonRecord(const Box<GmHabSeasonRecord>& record);
    // Until the balloon is back; none unless it is on an expedition.
    std::optional<float> GetExploringRemainSeconds() const;

    // Whether a result or a reward waits.
    bool isShowNoticeMainMenu() const;
    // The balloon on the field.
    void SetAirBalloonPlacement(VtPlacementObject* object);
    void PlayAirBalloonTouch();
    Ref<VtPlacementObject> m_objAirBalloon;
};
