// The context of two windows: one offers to open a closed zone, the other celebrates an opened zone or an upgraded
// room.
#pragma once

#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/player/SharedContext.h"

class CDItemMaterialSlot;
class CDRoomInfo;
struct DBC_ZoneList;

class CDUIZoneOpen final : public CDUIOpenConditionRoot, public SharedContext<CDUIZoneOpen> {
    CLASS_TYPE(CDUIZoneOpen)

public:
    // Fills in the values for offering a zone and for celebrating its opening. Does nothing for null.
    void InitZoneOpen(Row<DBC_ZoneList> zone);
    // Fills in the result of an upgrade. Must be called while the room still has its old level.
    void SetRoomUpgrade(const CDRoomInfo& roominfo);

    OBSERVABLE(int32_t, Zone_ID, 0)
    OBSERVABLE(Text, ZoneName, "")
    OBSERVABLE(Text, ZoneDesc, "")
    OBSERVABLE(Type_AtlasType, ZoneIconAtlas, Type_AtlasType())  // the atlas with the icon of the zone or upgraded room
    OBSERVABLE(Text, ZoneIconName, "")
    std::vector<std::shared_ptr<CDItemMaterialSlot>> ReqItemCollection;
    OBSERVABLE(bool, IsReqItemAllOk, false)
    OBSERVABLE(bool, IsAllMet, false)  // the conditions are met, and the player has the items
    OBSERVABLE(int32_t, GoldValue, 0)
    OBSERVABLE(int32_t, HeartValue, 0)
    OBSERVABLE(int32_t, CashValue, 0)         // the price in gems, including the missing materials
    OBSERVABLE(bool, IsPassCash, false)       // the zone can be opened for CashValue
    OBSERVABLE(int32_t, ActionPointValue, 0)  // always 0, because zones don't cost action points

    OBSERVABLE(Text, ResultTitle, "")
    OBSERVABLE(Text, ResultDesc, "")
    OBSERVABLE(bool, IsBtnShare, false)
    OBSERVABLE(bool, IsRoomUpgrade, false)
};
