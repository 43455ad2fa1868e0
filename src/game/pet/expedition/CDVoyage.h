// The ship. Its crew are avatars that the player isn't using at the moment. The best dressed avatar is the captain.
#pragma once

#include "game/pet/expedition/CDExpedition.h"
#include "game/player/SharedContext.h"

struct DBC_VoyGradeDesc;

class CDVoyage final : public CDExpedition, public SharedContext<CDVoyage> {
    CLASS_TYPE(CDVoyage)

public:
    static constexpr int32_t VOYAGE_CAPTAIN_HAT = 70315;  // an item's id

    CDVoyage() : CDExpedition(ExpeditionKind::Voyage) {}

    void SetGMVoySeasonRecord(const Box<GmVoySeasonRecord>& record);
    void SetVoySeasonRecord(const Box<UserVoySeasonRecord>& record) { TakeMine(record); }
    void SetVoyExpedition(const Box<UserVoyExpedition>& record);
    // Called with the ship's object each time that the field is set up.
    void SetVoyagePlacement(VtPlacementObject* object) { SetPlacement(object); }
    // The ids of the avatars on the expedition. They stay in the list until the player takes the reward.
    const List<int32_t>& GetExpeditionMemberList() const { return members; }
    bool isUsingAvatar(int32_t avatarId) const { return members.Contains(avatarId); }
    int32_t expectLeader() const { return leader; }
    int32_t RegionId() const { return regionId; }  // where the season's voyages go; 0 without a season
    // The badge for a rank among `total` players; null for rank 0.
    static Row<DBC_VoyGradeDesc> GetVoyGradeDesc(int64_t rank, int64_t total);

    // Shows the captain on deck until the expedition's reward is taken. Loads the avatars first if they are missing.
    void UpdateVoyageAvatar();
    // Play the ship's animations. In a friend's home, the ship always looks empty.
    void PlayEmptyVoyageIdle();
    void PlayFullVoyageIdle();
    void PlayVoyageStand();
    void PlayVoyageGo();
    void PlayVoyageExploring();
    void PlayVoyageTouch() {}

private:
    void RefreshWindows() const override;
    void SetMenuMark(bool isNew) const override;
    void ShowOnField() override;
    void ShowReturn() override;
    void PlayVoyageAnimation(Ref_AnimationLists animation);

    List<int32_t> members;
    int32_t leader = 0, regionId = 0;
    bool hasAskedForAvatars = false;  // reset by ShowOnField
};
