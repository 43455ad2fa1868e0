// The window over a growing crop. It shows the time until the harvest, and the player can pay to finish the crop at
// once. The window's widgets are bound to the plot's CDFarm.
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

    // OnImmediateHarvest handles the button, and asks the player to pay. OnImmediateHarvestOk then finishes the crop.
    void OnImmediateHarvest();
    void OnImmediateHarvestOk();

private:
    void OnEnabled() override;
    void OnDisabled() override;

    Ref<VtPlacementObject> OwnerObject;
    CDFarm::eStatus LastFarmStatus = CDFarm::eStatus::Ready;  // OwnerObject's status when the window was opened
    FarmProgressParts parts{*this};
};
