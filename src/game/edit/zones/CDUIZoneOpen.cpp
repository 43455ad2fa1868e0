/*
 * Turns a zone's data row and the player's stock into the observed values that both windows show.
 * InitZoneOpen() works out conditions, required items and prices, and also prepares the success
 * texts, so the result window needs no second lookup. SetRoomUpgrade() overwrites just the icon,
 * the result texts and two flags; all other values stay as they were. IsRoomUpgrade tells which of
 * the two ran last.
 */
#include "game/edit/zones/CDUIZoneOpen.h"

#include "data/rules/ZoneOpenPrice.h"
#include "data/text/VtString.h"
#include "game/craft/CDItemMaterialSlot.h"
#include "game/edit/CDRoomInfo.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_GameString.h"

DESCRIBE(CDUIZoneOpen, CDUIOpenConditionRoot, OBSERVED(Zone_ID), OBSERVED(ZoneName), OBSERVED(ZoneDesc),
         OBSERVED(ZoneIconAtlas), OBSERVED(ZoneIconName), OBSERVED(IsReqItemAllOk), OBSERVED(IsAllMet),
         OBSERVED(GoldValue), OBSERVED(HeartValue), OBSERVED(CashValue), OBSERVED(IsPassCash),
         OBSERVED(ActionPointValue), OBSERVED(ResultTitle), OBSERVED(ResultDesc), OBSERVED(IsBtnShare),
         OBSERVED(IsRoomUpgrade))

void CDUIZoneOpen::InitZoneOpen(Row<DBC_ZoneList> zone) {
    const CDUser* me = CDUser::Mine();
    if (!zone || !me) return;
    ContextUtills::IsCheckOpenCondition(zone->OpenDataIdArray, zone->OpenValueArray, this);
    SetZone_ID(zone->ZoneId);
    SetZoneName(zone->GetName());
    SetZoneDesc(zone->GetDesc());
    SetZoneIconAtlas(zone->AtlasType);
    SetZoneIconName(zone->IconId);

    ReqItemCollection.clear();
    // Runs parallel to ReqItemCollection: counts[i] is the player's stock of the i-th required
    // item. The price calculation below needs it to value what is missing.
    std::vector<int32_t> counts;
    bool hasAll = true;
    // The shorter array sets the limit: three ids with two amounts give two slots. Without
    // required items, hasAll stays true.
    for (size_t i = 0; i < std::min(zone->ReqItemIdArray.size(), zone->ReqItemValueArray.size()); ++i) {
        const int32_t itemId = zone->ReqItemIdArray[i], needed = zone->ReqItemValueArray[i];
        counts.push_back(me->GetItemCurrentCount(itemId, true, true, false));
        ReqItemCollection.push_back(std::make_shared<CDItemMaterialSlot>(itemId, needed));
        hasAll = hasAll && counts.back() >= needed;
    }
    SetIsReqItemAllOk(hasAll);
    SetIsAllMet(hasAll && IsOpenConditionOk());

    VtNetZoneOpenPayInfo prices;
    // The call fills `prices` by reference. The values are shown below even if the zone can't be
    // opened for cash.
    const bool canPassWithCash = VtNetFunction::CalculateZoneOpenPayInfo(*zone, counts, prices);
    // The guild hall's zones aren't for sale: they open when the guild reaches a certain level.
    SetIsPassCash(canPassWithCash && Ref_FieldGroup(zone->FieldGroupId) != Ref_FieldGroup::Guild);
    SetGoldValue(prices.GoldValue);
    SetHeartValue(prices.HeartValue);
    SetCashValue(prices.PassCashValue);

    SetResultTitle(VtString::Get(Ref_GameString::Zone_Open_Success_Title, zone->GetName()));
    SetResultDesc(VtString::Get(Ref_GameString::Zone_Open_Success));
    SetIsRoomUpgrade(false);
}

void CDUIZoneOpen::SetRoomUpgrade(const CDRoomInfo& roominfo) {
    SetIsRoomUpgrade(true);
    SetIsBtnShare(false);
    if (const Row<DBC_FieldList> room = roominfo.FieldData()) {
        SetZoneIconAtlas(room->FieldAtlasType);
        SetZoneIconName(room->FieldIcon);
    }
    const std::optional<RoomUpgrade> upgrade = roominfo.NextUpgrade();
    SetResultTitle(VtString::Get(Ref_GameString::BuyRoom_UpgradeComplete));
    // The old limit comes first, the new one second. Without a next upgrade the text is emptied,
    // so that none is left from an earlier result.
    SetResultDesc(upgrade ? VtString::Get(Ref_GameString::BuyRoom_UpgradeInfo, roominfo.MaxDeco(), upgrade->maxDeco)
                          : std::string());
}
