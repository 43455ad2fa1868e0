/*
 * Turns a field and a zone group into a spot, and makes the records of the objects on it. Show()
 * builds on the rest: it checks that the zone exists, and for a foreign field it gets a tile from
 * CreateRecord(), which in turn draws a random area.
 */
#include "game/farm/parking/SpotArea.h"

#include "data/indexes/VtNetGameData.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneAreaInfo.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "net/VtNetRandom.h"

bool HasSpotOfItsOwn(const DBC_ItemData& item) {
    return item.UiLinkType == Ref_UiLinkType::GARAGE || item.UiLinkType == Ref_UiLinkType::GREENHOUSE;
}

bool SpotArea::Exists() const { return VtNetGameData::Get().GetZoneID(fieldId, zoneGroupId) > 0; }

Row<DBC_ZoneAreaInfo> SpotArea::DrawArea() const {
    const Rows<DBC_ZoneAreaInfo> areas = DBC_ZoneAreaInfo::GetAll(VtNetGameData::Get().GetZoneID(fieldId, zoneGroupId));
    return areas.empty() ? nullptr : areas[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(areas.size())))];
}

SpotArea::Record SpotArea::CreateRecord(int32_t itemId) const {
    const Row<DBC_ZoneAreaInfo> area = DrawArea();
    if (!area || !DBC_ItemData::GetData(itemId, true)) return nullptr;
    auto record = std::make_shared<CDFieldObject>();
    record->SetItem_ID(itemId);
    record->SetBaseTileCoord({area->StartX, area->StartY});
    record->startZone_GroupID = record->endZone_GroupID = zoneGroupId;
    return record;
}

SpotArea::Record SpotArea::Show(const Record& object, Ref_FieldGroup ownGroup, Record& copy) const {
    if (!object || !ObjectManager::instance || !Exists()) return nullptr;
    const Row<DBC_FieldGroup> group = VtNetGameData::Get().GetFieldGroupByFieldID(fieldId);
    // A field without a group row counts as foreign, so it gets a copy.
    if (group && Ref_FieldGroup(group->Value) == ownGroup) return object;
    const Record placed = CreateRecord(object->Item_ID());
    if (!placed) return nullptr;
    // Keeps the copy while the item stays the same, so pointers to it remain valid and only the
    // tile changes. For example, a copy of item 5 is moved while `object` is item 5, and replaced
    // once `object` is item 6.
    if (!copy || copy->Item_ID() != object->Item_ID()) return copy = placed;
    copy->SetBaseTileCoord(placed->GetBaseTileCoord());
    return copy;
}
