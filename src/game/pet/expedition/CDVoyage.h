// The ship: its season and the running voyage.
#pragma once

#include "engine/bind/Context.h"
#include "engine/scene/Object.h"
#include "game/player/SharedContext.h"
#include "generated/net/expedition.h"

class VtPlacementObject;
enum class eVoyExploreState : int32_t;

class CDVoyage final : public Context, public SharedContext<CDVoyage> {
    CLASS_TYPE(CDVoyage)

public:
    // Starts the countdown, or stops it for none.
    void SetVoyExpedition(const Box<UserVoyExpedition>& expedition);
    eVoyExploreState GetCurrentExploreState() const;
    // Dresses the captain on the ship.
    void UpdateVoyageAvatar();
    // The avatars that are away or just back; none without an expedition.
    List<int32_t> GetExpeditionMemberList() const;
    bool isExploring() const;

    Box<UserVoySeasonRecord> m_voySeasonRecord;  // the player's own

    void SetGMVoySeasonRecord(const Box<GmVoySeasonRecord>& record);
    // The ship on the field.
    void SetVoyagePlacement(VtPlacementObject* object);
    void PlayVoyageTouch();
    Ref<VtPlacementObject> m_objVoyage;
};
