// The spot on a field for a car or a greenhouse. Each spot is a zone of its own.
#pragma once

#include "data/store/Row.h"

class CDFieldObject;
enum class Ref_FieldGroup : int32_t;
struct DBC_ItemData;
struct DBC_ZoneAreaInfo;

// Whether an item is a car or a greenhouse. These only stand on their own spots, and have their own windows.
bool HasSpotOfItsOwn(const DBC_ItemData& item);

struct SpotArea {
    using Record = std::shared_ptr<CDFieldObject>;

    bool Exists() const;
    // One of the zone's areas at random, or null.
    Row<DBC_ZoneAreaInfo> DrawArea() const;
    // Makes a record for a new object on this spot, but doesn't save it. Returns null if the item is unknown or the
    // spot has no area.
    Record CreateRecord(int32_t itemId) const;
    // Returns the record that this spot shows, or null. In the field group `ownGroup`, the spot shows `object` itself.
    // Elsewhere, it shows a second record of the same item, which is kept in `copy`. For example, the villa shows the
    // home's car with a second record.
    Record Show(const Record& object, Ref_FieldGroup ownGroup, Record& copy) const;

    int32_t fieldId, zoneGroupId;
};
