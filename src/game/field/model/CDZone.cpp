/*
 * Fills a zone from one of three kinds of record, copies it, and works out whether a closed zone
 * can be opened. The SetByDB overloads share Open for the keys and the state, then write the skins
 * into the items that the constructor made. LateUpdateZoneOpenCondition gets the zone's table row
 * through ZoneListData, stores the result of the conditions first, and uses it to decide whether
 * the zone is ready.
 */
#include "game/field/model/CDZone.h"

#include "data/indexes/VtNetGameData.h"
#include "game/edit/CDSkinItem.h"
#include "game/field/model/CDField.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"

DESCRIBE(CDZone, Context, FIELD(Field_UniqueKey), FIELD(Zone_UniqueKey), FIELD(Zone_ID), FIELD(ZoneState),
         FIELD(Skin_Wall), FIELD(Skin_Floor), OBSERVED(IsAllConditionOk), OBSERVED(IsReadyToOpen),
         OBSERVED(IsNextToOpen), FIELD(IsInvented))

CDZone::CDZone()
    : Skin_Wall(std::make_shared<CDSkinItem>(Type_ItemPlaceSkinType::CEILINGSKIN)),
      Skin_Floor(std::make_shared<CDSkinItem>(Type_ItemPlaceSkinType::FLOORSKIN)) {}

void CDZone::Open(const CDField& field, int32_t uniqueKey, int32_t groupId) {
    Field_UniqueKey = field.Field_UniqueKey;
    Zone_UniqueKey = uniqueKey;
    // The zone id depends on the field's id as well as the group, so `field` must already have its
    // Field_ID.
    Zone_ID = VtNetGameData::Get().GetZoneID(field.Field_ID, groupId);
    ZoneState = eVtZoneState::Opened;
    IsInvented = false;
}

void CDZone::SetByDB(const CDField& field, const UserZone& record) {
    Open(field, record.zoneSeq, record.zoneGroupId);
    Skin_Wall->SetByDB(record.zoneSeq, record.wallSkinItemId);
    Skin_Floor->SetByDB(record.zoneSeq, record.floorSkinItemId);
}

void CDZone::SetByDB(const CDField& field, const GuildZone& record) {
    Open(field, record.zoneSeq, record.zoneGroupId);
    Skin_Wall->SetByDB(record.zoneSeq, record.wallSkinItemId);
    Skin_Floor->SetByDB(record.zoneSeq, record.floorSkinItemId);
}

void CDZone::SetByDB(const CDField& field, const VtDBZone& record) {
    Open(field, record.Zone_UniqueKey, record.Zone_GroupID);
    // This kind of record may come without a skin. The zone then keeps the one it has, which in a
    // new zone is the empty skin from the constructor.
    if (record.Skin_Wall) Skin_Wall->SetByDB(*record.Skin_Wall);
    if (record.Skin_Floor) Skin_Floor->SetByDB(*record.Skin_Floor);
}

std::shared_ptr<CDZone> CDZone::Clone() const {
    auto copy = std::make_shared<CDZone>();
    CopyTo(*copy);
    return copy;
}

// Copies the contents of the skins and not the pointers, so a later change to one zone's skin
// items doesn't reach the other. IsReadyToOpen and IsNextToOpen are not copied.
void CDZone::CopyTo(CDZone& destination) const {
    destination.Field_UniqueKey = Field_UniqueKey;
    destination.Zone_UniqueKey = Zone_UniqueKey;
    destination.Zone_ID = Zone_ID;
    destination.ZoneState = ZoneState;
    *destination.Skin_Wall = *Skin_Wall;
    *destination.Skin_Floor = *Skin_Floor;
    destination.SetIsAllConditionOk(IsAllConditionOk());
    destination.IsInvented = IsInvented;
}

// Matches ids and amounts by index, up to the end of the shorter list. With amounts {2, 1},
// holding 2 of the first and 0 of the second fails at index 1. Without a player any requirement
// fails, but an empty list still passes.
static bool HasMaterials(const DBC_ZoneList& zone) {
    const CDUser* me = CDUser::Mine();
    for (size_t i = 0; i < std::min(zone.ReqItemIdArray.size(), zone.ReqItemValueArray.size()); ++i)
        if (!me || me->GetItemCurrentCount(zone.ReqItemIdArray[i], true, true, false) < zone.ReqItemValueArray[i])
            return false;
    return true;
}

void CDZone::LateUpdateZoneOpenCondition() {
    const Row<DBC_ZoneList> row = ZoneListData();
    SetIsAllConditionOk(row && ContextUtills::IsCheckOpenCondition(row->OpenDataIdArray, row->OpenValueArray));
    // Must follow the line above: IsAllConditionOk is true just when `row` exists, and this is
    // what allows `*row` here.
    SetIsReadyToOpen(ZoneState == eVtZoneState::Closed && IsAllConditionOk() && HasMaterials(*row));
}

// An unknown zone has the id -1 and an unset one 0; neither is looked up.
Row<DBC_ZoneList> CDZone::ZoneListData() const { return Zone_ID > 0 ? DBC_ZoneList::GetData(Zone_ID, true) : nullptr; }
