// The window over a slot of a mine. It shows the time until the production order is finished, and the player can pay to
// finish the order at once.
#pragma once

#include "game/farm/FarmProgressParts.h"
#include "ui/window/VtUIWindow.h"

class VtPlacementObject;
class VtUIPanelMineSlot;

class VtUIWindowReserveFarmingProgress final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowReserveFarmingProgress)

public:
    // Opens the window for a slot, if the slot has an unfinished production order.
    void ShoWFarmingInfo(VtPlacementObject& placementObj, const VtUIPanelMineSlot& mineSlot, const glm::vec3& position);
    const std::shared_ptr<CDFarm>& currFarm() const { return m_currFarm; }

    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;

    // Offers to finish the order immediately, for a price. If the player agrees, OnImmediate sends the request.
    void OnButton_Immediate();
    void OnImmediate();

    Ref<Node> m_ampouleEffect;  // set by the layout; shown while a potion works

private:
    void OnEnabled() override;
    void OnDisabled() override;

    std::shared_ptr<CDFarm> m_currFarm;
    Ref<VtPlacementObject> m_ownerObject;
    FarmProgressParts parts{*this};
};
