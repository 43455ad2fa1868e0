// The data of the progress window for crafting, dyeing, opening a zone and upgrading a room.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/data/fwd.h"

class CDCommonItemInfo;
class VtUICommonItemInfo;

class CDCraftingLoading final : public Context, public SharedContext<CDCraftingLoading> {
    CLASS_TYPE(CDCraftingLoading)

public:
    CDCraftingLoading();

    void SetCraftingLoadingWindow(VtUICommonItemInfo& panel, const DBC_CraftingData& recipe);
    void SetZoneOpenLoadingWindow(VtUICommonItemInfo& panel, const DBC_ZoneList& zone);
    void SetDyeItemLoadingWindow(VtUICommonItemInfo& panel, const DBC_ItemData& dye);
    void SetRoomUpgradeLoadingWindow(VtUICommonItemInfo& panel, const DBC_FieldList& room);
    void SetPercentValue(float PercentValue);

    OBSERVABLE(std::string, ItemIconName, "")
    OBSERVABLE(std::string, ItemName, "")
    OBSERVABLE(int32_t, ItemProcessValue, 0)    // in percent
    OBSERVABLE(float, ItemProgressBarValue, 1)  // the part of the work that is left
    OBSERVABLE(float, ItemProgressBarMax, 1)
    std::shared_ptr<CDCommonItemInfo> MainGetItemInfo;

private:
    void Start(VtUICommonItemInfo& panel, const std::string& iconName, const std::string& name);
};
