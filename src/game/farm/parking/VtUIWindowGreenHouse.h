// Lists the greenhouses in the guild's stock. A tap builds a greenhouse in the guild hall. The hall's previous
// greenhouse goes back into the stock.
#pragma once

#include "game/farm/parking/VtUIWindowSpotList.h"

struct GuildFieldEditRes;

class VtUIWindowGreenHouse final : public VtUIWindowSpotList {
    CLASS_TYPE(VtUIWindowGreenHouse)

public:
    void OnShowBefore() override { UpdateGreenHouseItemList(); }
    void UpdateGreenHouseItemList();
    static bool IsGreenHouseItem(Row<DBC_ItemData> item);

    // Builds a greenhouse from the guild's inventory. Sends nothing in the developer mode, which has no guilds.
    static void RequestEditGreenHouseObject(int32_t itemId);

private:
    bool IsOnSpot(int32_t itemId) const override;
    void RequestEdit(int32_t itemId) override { RequestEditGreenHouseObject(itemId); }

    static void Build(int32_t itemId);
    static Routine _EditGreenHouseObject(std::shared_ptr<CDField> hall, std::shared_ptr<CDFieldObject> greenHouse);
    static eCommonResponse OnRes_EditGreenHouseObject_Nimbo(Ref_CmdResult cmdResult, GuildFieldEditRes& data);
};

class VtUILayoutGreenHouseSlot final : public VtUILayoutSpotSlot {
    CLASS_TYPE(VtUILayoutGreenHouseSlot)
};
