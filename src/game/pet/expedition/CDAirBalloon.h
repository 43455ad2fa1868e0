// The hot-air balloon, in which pets travel.
#pragma once

#include "game/pet/expedition/CDExpedition.h"
#include "game/player/SharedContext.h"

class CDAirBalloon final : public CDExpedition, public SharedContext<CDAirBalloon> {
    CLASS_TYPE(CDAirBalloon)

public:
    CDAirBalloon() : CDExpedition(ExpeditionKind::Balloon) {}

    void SetGMHabSeasonRecord(const Box<GmHabSeasonRecord>& record) { TakeSeason(record); }
    void SetHabSeasonRecord(const Box<UserHabSeasonRecord>& record) { TakeMine(record); }
    void SetHabExpedition(const Box<UserHabExpedition>& record);
    // Called with the balloon's object each time that the field is set up.
    void SetAirBalloonPlacement(VtPlacementObject* object) { SetPlacement(object); }
    // The unique ids of the pets on the expedition. They stay in the list until the player takes the reward.
    const List<int64_t>& GetExpeditionMemberList() const { return members; }
    // The time until the balloon is back; nullopt while it isn't travelling.
    std::optional<float> GetExploringRemainSeconds() const;

    // Play the balloon's animations. In a friend's home, the balloon always looks empty.
    void PlayEmptyAirBalloonIdle();
    void PlayFullAirBalloonIdle();
    void PlayAirBalloonStand();  // landing
    void PlayAirBalloonGo();     // taking off
    void PlayAirBalloonExploring();
    void PlayAirBalloonTouch();

private:
    void RefreshWindows() const override;
    void SetMenuMark(bool isNew) const override;
    void ShowOnField() override;
    void ShowSettingOut() override;
    void ShowReturn() override;
    void PlayAirBalloonAnimation(Ref_AnimationLists animation);

    List<int64_t> members;
};
