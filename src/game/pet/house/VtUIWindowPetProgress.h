// A marker over the pet while the care window is open. Shows how much longer the pet will look for items, or that it is
// angry.
#pragma once

#include "game/field/camera/VtUIWindowFieldPos.h"
#include "game/player/SharedContext.h"

class CDPet;

class CDPetProgress final : public Context, public SharedContext<CDPetProgress> {
    CLASS_TYPE(CDPetProgress)

public:
    // Sets the pet to show; null for none.
    void InitPetData(std::shared_ptr<CDPet> pet);
    // Updates the marker if the pet's mood has changed, if the pet has stopped looking for items, or if isForced is
    // true.
    void UpdatePetInfo(bool isForced);
    void UpdateTimeText();
    const std::shared_ptr<CDPet>& Pet() const { return mPet; }

    OBSERVABLE(bool, IsShowCoolTime, false)  // the pet is looking for items
    OBSERVABLE(bool, IsShowBad, false)
    OBSERVABLE(Text, CoolTimeText, "")
    OBSERVABLE(int32_t, CoolTimeCur, 0)  // seconds
    OBSERVABLE(int32_t, CoolTimeMax, 0)

private:
    std::shared_ptr<CDPet> mPet;
    int32_t lastGFPoint = 0;
};

class VtUIWindowPetProgress final : public VtUIWindowFieldPos {
    CLASS_TYPE(VtUIWindowPetProgress)

public:
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    Ref<Node> Trip;  // shows how much longer the pet will explore; set by the layout

private:
    // Places the window above the player's pet. Puts the node `Trip` on the side that faces away from the player.
    void FollowPet();
};
