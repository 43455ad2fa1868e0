// Shows over a growing plot how long it still takes, and offers to finish it at once. It is bound to the plot's CDFarm.
#pragma once

#include "game/farm/CDFarm.h"
#include "game/farm/FarmProgressParts.h"
#include "game/field/camera/VtUIWindowFieldPos.h"

class VtPlacementObject;

class VtUIWindowFarmingProgress final : public VtUIWindowFieldPos {
    CLASS_TYPE(VtUIWindowFarmingProgress)

public:
    VtUIWindowFarmingProgress() { parts.staysBesidePotions = true; }

    // Opens the window for a plot. Does nothing for an object without a farm.
    void ShowFarmInfo(VtPlacementObject& placementObject);
    void CloseFarmInfo() { CloseWindow(); }
    bool IsMyOwnerObject(const VtPlacementObject& placementObject) const;

    void UpdateTransform() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;

    // The first handles the button, and asks the player. The second finishes the crop.
    void OnImmediateHarvest();
    void OnImmediateHarvestOk();

private:
    void OnEnabled() override;
    void OnDisabled() override;

    Ref<VtPlacementObject> OwnerObject;
    CDFarm::eStatus LastFarmStatus = CDFarm::eStatus::Ready;  // when the window was opened
    FarmProgressParts parts{*this};
};
