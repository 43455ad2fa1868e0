/*
 * Supplies the player's side of step progress, for which the rules in StepProgress.h do the
 * counting. A step either measures what the player has now, through the lookup from BelongingsOf,
 * or counts deeds one action at a time. LooksAtBelongings decides between the two, both when a
 * step begins and when it advances.
 */
#include "game/devtools/localdb/LocalSteps.h"

#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"

namespace LocalDB {

// Whether the zone is open in one of these fields.
static bool HasZone(const Dict<int32_t, VtDBField>& fields, int32_t zoneId) {
    return std::ranges::any_of(fields, [zoneId](const auto& field) {
        return std::ranges::any_of(field.second.ZoneDic,
                                   [zoneId](const auto& zone) { return zone.second.Zone_ID == zoneId; });
    });
}

Belongings BelongingsOf(const VtDBUser& user) {
    return [&user](Ref_StepType kind, int32_t subject) -> int64_t {
        using enum Ref_StepType;
        switch (kind) {
            case PUT_ITEM:
                return GetFieldItemCount(*user.Home, subject);
            case HAVE_ITEM:
            case GIVE_ITEM:
                return GetItemCount(user, subject);
            case LEVELUP:
                return user.LevelInfo->UserLevel;
            case DECOPOINT:
                return user.Profile->DecoPoint;
            case TOTALDECOPOINT:
                return user.Profile->PlusDecoPoint;
            case EXPAND_ZONE:
                // The result is 1 if the zone is open in the home or in a room, otherwise 0.
                return HasZone(user.Home->FieldDic, subject) || HasZone(user.Room->RoomDic, subject);
            case EXPAND_INVENTORY:
                return user.Inventory->InventorySlotCount;
            case EXPAND_DRESSROOM:
                return user.Inventory->DressRoomSlotCount;
            case GFPOINT:
                return GetGFExp(*user.GFInfo, subject);
            case QUEST_FINISH:
                // Subject 0 counts every finished quest, any other subject only the quest with
                // that id. With three entries of which one was given up, subject 0 gives 2.
                return std::ranges::count_if(user.Quest->QuestInfoCompleteDict, [subject](const auto& quest) {
                    return quest.second.m_State != GivenUp && (subject == 0 || subject == quest.first);
                });
            case ACHIEVE_FINISH:
                return int64_t(user.Achievement->AchieveInfoCompleteDict.size());
            case COLLECT_PROGRESS:
                return CountCollected(*user.Inventory, subject);
            default:
                return 0;
        }
    };
}

static bool IsWorn(const VtDBUser& user, int32_t itemId) {
    return std::ranges::any_of(user.Char->EquipItemDic,
                               [itemId](const auto& worn) { return worn.second.Item_ID == itemId; });
}

// Steps that count deeds normally start without progress. The exceptions are an item already worn
// or already owned, which counts as one deed, even if the player owns five of it.
void Begin(StepProgress& step, const StepGoal& goal, const VtDBUser& user) {
    using enum Ref_StepType;
    if (LooksAtBelongings(goal.kind))
        Measure(step, goal, BelongingsOf(user));
    else if ((goal.kind == WARE_ITEM && IsWorn(user, goal.subject)) ||
             (goal.kind == STORE_ITEM && GetItemCount(user, goal.subject) > 0))
        CountDeed(step, goal, goal.subject, 1);
}

// Steps that look at belongings ignore `itemId` and `value`. For the others, selling 5 units in
// one go adds 5, or just 1 if the kind counts how often something is done.
bool Advance(StepProgress& step, const StepGoal& goal, const VtDBUser& user, int32_t itemId, int32_t value) {
    if (LooksAtBelongings(goal.kind)) return Measure(step, goal, BelongingsOf(user));
    return CountDeed(step, goal, itemId, CountsTimes(goal.kind) ? 1 : value);
}

// Both ends belong to the period. If `start` is later than `end`, no time lies within it.
bool IsInPeriod(std::string_view start, std::string_view end, Date now) {
    const std::optional<Date> first = Date::Parse(start), last = Date::Parse(end);
    return (!first || *first <= now) && (!last || *last >= now);
}

}  // namespace LocalDB
