// The zone of a field that holds one chosen object: the parking spot, or the greenhouse's ground.
#pragma once

#include "data/store/Row.h"

class CDFieldObject;
enum class Ref_FieldGroup : int32_t;
struct DBC_ItemData;
struct DBC_ZoneAreaInfo;

// Whether an item can only stand on such a spot, where a window of its own puts it: a car or a greenhouse.
bool HasSpotOfItsOwn(const DBC_ItemData& item);

struct SpotArea {
    using Record = std::shared_ptr<CDFieldObject>;

    bool Exists() const;
    // One of the zone's areas at random, or null.
    Row<DBC_ZoneAreaInfo> DrawArea() const;
    // An unsaved record for an object on the spot. Null without the item or an area.
    Record CreateRecord(int32_t itemId) const;
    // The record that the spot shows for an object: the object itself in a field of its own group, elsewhere `copy`,
    // which is brought up to date.
    Record Show(const Record& object, Ref_FieldGroup ownGroup, Record& copy) const;

    int32_t fieldId, zoneGroupId;
};
