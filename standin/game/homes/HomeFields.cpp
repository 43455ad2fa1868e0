/*
 * Builds up a player's home in nested steps: AddField adds a field and calls AddZone for its
 * starting zones, and AddZone calls AddPresetObjects for the objects that stand there. The
 * sequence numbers tie the levels together, since a zone carries its field's fieldSeq and an
 * object its zone's zoneSeq. OpenZone runs the last two steps for the player of a request and
 * returns a copy of the result.
 */
#include "standin/game/homes/HomeFields.h"

#include <set>

#include "core/collections/VtKeyGenerator.h"
#include "data/rules/KnownItems.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_FieldPreset.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

template <class Record>
int32_t NextSeq(const List<Record>& records, int32_t Record::* seq) {
    // Takes the highest number in use instead of counting the records: after 1, 2 and 5 the next
    // is 6, where counting would give 4.
    return records.empty() ? 1 : (*std::ranges::max_element(records, {}, seq)).*seq + 1;
}

}  // namespace

UserFieldData& HomeOf(RequestContext& context) {
    if (!context.player.info || !context.player.info->gameData || !context.player.fields)
        throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    return *context.player.fields;
}

void AddPresetObjects(UserFieldData& home, const UserZone& zone, int32_t fieldId, int32_t starTree) {
    std::map<int32_t, int64_t> ids;  // by FieldPreset.CreateIndex
    // Objects that need a parent: the index in velmoraFieldObjects and the parent's CreateIndex.
    // An index stays right while the list grows, whereas push_back could invalidate a reference.
    std::vector<std::pair<size_t, int32_t>> standing;
    for (Row<DBC_FieldPreset> preset : DBC_FieldPreset::GetAll(fieldId)) {
        if (preset->ZoneId != zone.zoneId) continue;
        UserFieldObject object;
        object.id = VtKeyGenerator::Instance().NewKey();
        object.zoneSeq = zone.zoneSeq;
        object.itemId = preset->ItemId == VtNetConstants::StarTree_Base && starTree > 0 ? starTree : preset->ItemId;
        object.isFlip = preset->IsFlip;
        object.posX = preset->TileCoordX;
        object.posY = preset->TileCoordY;
        ids[preset->CreateIndex] = object.id;
        if (preset->ParentIndex > 0) standing.emplace_back(home.velmoraFieldObjects.size(), preset->ParentIndex);
        home.velmoraFieldObjects.push_back(object);
    }
    // Runs after the loop above, because a preset may come before its parent. A parent outside
    // this zone isn't in `ids`, so the object stays without one.
    for (auto [index, parent] : standing)
        if (auto found = ids.find(parent); found != ids.end()) home.velmoraFieldObjects[index].parentId = found->second;
}

// The wallpaper and floorboards of a new room. They match the picture that the player sees before buying the room.
struct RoomSkin {
    int32_t fieldId, wallItemId, floorItemId;
};
constexpr RoomSkin RoomSkins[] = {{11, 4211, 4201}, {12, 4214, 4202}, {13, 4213, 4203}};

const UserZone& AddZone(UserFieldData& home, int32_t fieldSeq, const DBC_ZoneList& row, int32_t starTree) {
    UserZone zone;
    zone.zoneSeq = NextSeq(home.zones, &UserZone::zoneSeq);
    zone.fieldSeq = fieldSeq;
    zone.zoneId = row.ZoneId;
    zone.zoneGroupId = row.ZoneGroupId;
    if (const auto* skin = std::ranges::find(RoomSkins, row.FieldId, &RoomSkin::fieldId); skin != std::end(RoomSkins))
        std::tie(zone.wallSkinItemId, zone.floorSkinItemId) = std::pair(skin->wallItemId, skin->floorItemId);
    AddPresetObjects(home, zone, row.FieldId, starTree);
    return home.zones.emplace_back(zone);
}

UserZone* FindZone(UserFieldData& home, int32_t fieldSeq, int32_t groupId) {
    for (UserZone& zone : home.zones)
        if (zone.fieldSeq == fieldSeq && zone.zoneGroupId == groupId) return &zone;
    return nullptr;
}

UserZoneEx OpenZone(RequestContext& context, int32_t fieldSeq, const DBC_ZoneList& row) {
    UserFieldData& home = HomeOf(context);
    // New objects are appended, so the old size marks where they begin: with 40 objects before and
    // 3 added, the copy takes indexes 40 to 42.
    const auto oldCount = std::ptrdiff_t(home.velmoraFieldObjects.size());
    UserZoneEx opened;
    static_cast<UserZone&>(opened) = AddZone(home, fieldSeq, row);
    // Comes before the copy, so that changes it makes to the new objects reach the caller too.
    StartProducing(context);
    opened.fieldObjects.assign(home.velmoraFieldObjects.begin() + oldCount, home.velmoraFieldObjects.end());
    return opened;
}

const UserField& AddField(UserFieldData& home, const DBC_FieldList& row, int32_t starTree) {
    UserField field;
    field.fieldSeq = NextSeq(home.fields, &UserField::fieldSeq);
    field.fieldId = row.FieldId;
    field.level = 1;
    home.fields.push_back(field);

    std::set<int32_t> groups;  // zone groups that already have an open zone; each gets only one
    for (Row<DBC_ZoneList> place : DBC_ZoneList::GetAll()) {
        if (place->FieldId != row.FieldId || !place->BuyPriceTypeArray.Contains(Ref_PriceType::DEFAULT)) continue;
        // The first row of a group wins: later rows with the same ZoneGroupId fail to insert, and
        // AddZone isn't called for them.
        if (groups.insert(place->ZoneGroupId).second) AddZone(home, field.fieldSeq, *place, starTree);
    }
    return home.fields.back();
}
