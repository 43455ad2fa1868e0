/*
 * Compares a player's info and home with one row of the table of conditions. The row's OpenType
 * chooses what is measured, such as the level or the decoration points, and where a case uses
 * `value`, it is the least that will do. The second IsOpen calls the first for each pair and stops
 * at the first failure.
 */
#include "standin/game/goals/Conditions.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/player/Belongings.h"
#include "standin/game/player/PlayerState.h"

bool IsOpen(const PlayerState& player, int32_t openDataId, int32_t value) {
    const Row<DBC_OpenData> condition = DBC_OpenData::GetData(openDataId, false);
    if (!condition) return true;
    const UserInfo& info = *player.info;
    const UserFieldData& home = *player.fields;
    switch (condition->OpenType) {
        case Ref_OpenType::USERLEVEL:
            return info.gameData->level >= value;
        case Ref_OpenType::HAVEROOM:
            return int32_t(home.fields.size()) >= value;
        case Ref_OpenType::HAVEITEM: {
            const UserStackItem* stack = info.stackItemInventory.Find(condition->ItemId);
            // Items placed in the home count as well: 2 placed and 3 in the bag meet a value of 5.
            const auto placed =
                std::ranges::count(home.velmoraFieldObjects, condition->ItemId, &UserFieldObject::itemId);
            return placed + (stack ? stack->count : 0) >= value;
        }
        case Ref_OpenType::HAVEITEMGRADE:
            // One placed object is enough, but it must have both the group and the grade.
            return std::ranges::any_of(home.velmoraFieldObjects, [&](const UserFieldObject& object) {
                const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, false);
                return item && item->ItemGroupId == condition->ItemGroupId && item->Grade >= value;
            });
        // Needs only the zone itself, so `value` plays no part.
        case Ref_OpenType::ZONEOPEN:
            return std::ranges::count(home.zones, condition->ZoneId, &UserZone::zoneId) > 0;
        case Ref_OpenType::TOTALDECO:
            return CalculateDecoInfo(info, home).currentDecoPoint >= value;
        case Ref_OpenType::NPCGFLEVEL:
            return GetAffectionLevel(info, condition->NpcId) >= value;
        default:
            return true;  // the tables' other conditions are guild levels, which GuildHall.cpp checks
    }
}

bool IsOpen(const PlayerState& player, const List<int32_t>& openDataIds, const List<int32_t>& values) {
    // Ids or values beyond the shorter list are ignored, and empty lists count as open.
    for (size_t i = 0; i < std::min(openDataIds.size(), values.size()); ++i)
        if (!IsOpen(player, openDataIds[i], values[i])) return false;
    return true;
}
