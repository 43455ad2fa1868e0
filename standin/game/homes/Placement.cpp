#include "standin/game/homes/Placement.h"

#include <map>
#include <set>

#include "data/rules/Footprint.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/enums/Type_MakeType.h"
#include "generated/net/field.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/Rules.h"

namespace {

using Objects = std::map<int64_t, const UserFieldObject*>;
using Tile = Footprint::Tile;

// An object's position on the field. If the object stands on another object, the saved position is relative to that
// object, so PlaceOf converts it.
struct Place {
    bool operator==(const Place&) const = default;
    int32_t x, y;
    bool isFlip;
};

const UserFieldObject* Find(const Objects& objects, int64_t objectId) {
    const auto found = objects.find(objectId);
    return found != objects.end() ? found->second : nullptr;
}

Place PlaceOf(const UserFieldObject& object, const Objects& objects) {
    const UserFieldObject* parent = Find(objects, object.parentId);
    if (!parent) return {object.posX, object.posY, object.isFlip};
    return {parent->posX + object.posX, parent->posY + object.posY, parent->isFlip != object.isFlip};
}

// Zones that are reserved for a car or for a greenhouse.
constexpr std::pair<int32_t, Ref_UiLinkType> Reserved[] = {{ParkingZoneId, Ref_UiLinkType::GARAGE},
                                                           {VillaParkingZoneId, Ref_UiLinkType::GARAGE},
                                                           {GreenHouseZoneId, Ref_UiLinkType::GREENHOUSE}};

// Returns false for animals, since they walk about, and for gathering spots, since the game chooses their tiles.
bool KeepsItsTiles(const DBC_ItemData& item) {
    return item.PlaceType != Type_ItemPlaceType::PRODUCETYPE ||
           (item.MakeType != Type_MakeType::LIVESTOCK && item.FarmType != Type_FarmType::COLLECTTYPE);
}

class PlaceCheck {
public:
    PlaceCheck(const DBC_FieldList& field, int32_t fieldSeq, const List<UserZone>& zones,
               const List<UserFieldObject>& oldLayout, const List<UserFieldObject>& newLayout)
        : field(field) {
        std::set<int32_t> zoneSeqs;
        for (const UserZone& zone : zones)
            if (zone.fieldSeq == fieldSeq) zoneSeqs.insert(zone.zoneSeq), openZoneIds.insert(zone.zoneId);
        for (const UserFieldObject& object : oldLayout) before[object.id] = &object;
        for (const UserFieldObject& object : newLayout)
            if (zoneSeqs.contains(object.zoneSeq)) after[object.id] = &object;
    }

    void Run() {
        for (const auto& [id, object] : after) {
            const Row<DBC_ItemData> item = DBC_ItemData::GetData(object->itemId, false);
            if (!item) continue;
            const Place place = PlaceOf(*object, after);
            const Footprint footprint(*item, {place.x, place.y}, place.isFlip);
            const bool hasMoved = HasMoved(*object);
            if (hasMoved && object->parentId != 0)
                CheckOnParent(footprint, object->parentId);
            else if (hasMoved && KeepsItsTiles(*item))
                CheckOnGround(*item, footprint);
            else if (hasMoved)
                CheckStroll(footprint, {place.x, place.y});
            if (KeepsItsTiles(*item)) Occupy(footprint, footprint.layer, object->parentId, hasMoved);
            // The soil of a garden bed fills the bed's tiles, so no rug can lie there.
            if (item->MakeType == Type_MakeType::CROP)
                Occupy(footprint, Footprint::Layer::Carpet, object->parentId, hasMoved);
        }
    }

private:
    // Whether the object is new, or the player has moved it. If only the table under the object was moved or removed,
    // the object doesn't count as moved.
    bool HasMoved(const UserFieldObject& object) const {
        const UserFieldObject* old = Find(before, object.id);
        if (!old) return true;
        if (object.parentId == 0) return PlaceOf(*old, before) != PlaceOf(object, after);
        return old->parentId != object.parentId || PlaceOf(*old, {}) != PlaceOf(object, {});
    }

    void CheckOnParent(const Footprint& footprint, int64_t parentId) const {
        const UserFieldObject* parent = Find(after, parentId);
        const Row<DBC_ItemData> item = parent ? DBC_ItemData::GetData(parent->itemId, false) : nullptr;
        if (!item) throw Refusal{Ref_CmdResult::UNKNOWN_FIELD_OBJECT};
        const Footprint top(*item, {parent->posX, parent->posY}, parent->isFlip);
        const bool isOnTop =
            std::ranges::all_of(footprint.tiles, [&](Tile tile) { return std::ranges::count(top.tiles, tile) > 0; });
        if (!isOnTop || parent->parentId != 0) throw Refusal{Ref_CmdResult::INVALID_FIELD_OBJECT};
    }

    void CheckOnGround(const DBC_ItemData& item, const Footprint& footprint) const {
        for (const Tile tile : footprint.tiles) {
            CheckOnGrid(tile);
            for (const auto& [zoneId, owner] : Reserved)
                if (openZoneIds.contains(zoneId) && item.UiLinkType != owner && footprint.IsInZone(tile, zoneId))
                    throw Refusal{Ref_CmdResult::INVALID_FIELD_OBJECT};
            const auto holds = [&](int32_t zoneId) { return footprint.IsInZone(tile, zoneId); };
            if (std::ranges::none_of(openZoneIds, holds)) throw Refusal{Ref_CmdResult::INVALID_ZONE};
        }
    }

    // Checks where an animal has strolled to. The paths between the zones are open to animals.
    void CheckStroll(const Footprint& footprint, Tile tile) const {
        CheckOnGrid(tile);
        for (const Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll())
            if (zone->FieldId == field.FieldId && !openZoneIds.contains(zone->ZoneId) &&
                footprint.IsInZone(tile, zone->ZoneId))
                throw Refusal{Ref_CmdResult::INVALID_ZONE};
    }

    void CheckOnGrid(Tile tile) const {
        if (tile.x < field.StartX || tile.x > field.EndX || tile.y < field.StartY || tile.y > field.EndY)
            throw Refusal{Ref_CmdResult::INVALID_FIELD_OBJECT};
    }

    // Refuses two objects on one tile if either has moved there.
    void Occupy(const Footprint& footprint, Footprint::Layer layer, int64_t parentId, bool hasMoved) {
        for (const Tile tile : footprint.tiles) {
            const auto [other, isFree] = isTakenByMoved.try_emplace({parentId, layer, tile}, hasMoved);
            if (!isFree && (hasMoved || other->second)) throw Refusal{Ref_CmdResult::INVALID_FIELD_OBJECT};
        }
    }

    const DBC_FieldList& field;
    std::set<int32_t> openZoneIds;
    Objects before, after;
    std::map<std::tuple<int64_t, Footprint::Layer, Tile>, bool> isTakenByMoved;  // keys: parent id, layer and tile
};

}  // namespace

void CheckPlaces(int32_t fieldId, int32_t fieldSeq, const List<UserZone>& zones, const List<UserFieldObject>& before,
                 const List<UserFieldObject>& after) {
    const Row<DBC_FieldList> field = DBC_FieldList::GetData(fieldId, false);
    if (!field) throw Refusal{Ref_CmdResult::UNKNOWN_FIELD};
    PlaceCheck(*field, fieldSeq, zones, before, after).Run();
}
