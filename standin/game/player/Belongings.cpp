/*
 * Answers "how many does the player have?" for goals, and keeps the records that depend on such
 * counts. GetBelongings wraps CountBelongings, which picks a counting helper by the kind of step
 * and reads the player's current state without changing it. The same helpers for held and placed
 * items decide which villagers are met and which collection book entries are made. Those two
 * functions and AffectionOf do write to the player's record.
 */
#include "standin/game/player/Belongings.h"

#include "data/rules/CraftMath.h"
#include "generated/data/DBC_BookCollection.h"
#include "generated/data/DBC_GFTable.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"

namespace {

using enum Ref_StepType;

// Counts how many copies of an item are in use in the player's home, as objects, wallpaper or floors. Reformed
// furniture and upgraded workbenches count, too.
int64_t CountPlaced(const UserFieldData& home, int32_t itemId) {
    // Two ways lead to a match: the same base item, or a higher grade of the same item group. If
    // grade 1 is wanted, a placed grade 3 of its group counts; if grade 3 is wanted, a placed
    // grade 1 doesn't. Without a table row for the wanted item, only the first way is left.
    const Row<DBC_ItemData> wanted = DBC_ItemData::GetData(itemId, false);
    const auto isWanted = [&](const UserFieldObject& object) {
        if (BaseItemId(object.itemId) == itemId) return true;
        // Group 0 stands for no group. Without this check, unrelated items that have no group
        // would match each other.
        if (!wanted || wanted->ItemGroupId == 0) return false;
        const Row<DBC_ItemData> placed = DBC_ItemData::GetData(object.itemId, false);
        return placed && placed->ItemGroupId == wanted->ItemGroupId && placed->Grade > wanted->Grade;
    };
    int64_t count = std::ranges::count_if(home.velmoraFieldObjects, isWanted);
    // The comparisons add 0 or 1 each, so a zone with the item on both its walls and its floor
    // counts twice.
    for (const UserZone& zone : home.zones) count += (zone.wallSkinItemId == itemId) + (zone.floorSkinItemId == itemId);
    return count;
}

// Adds the stack in the bag and the single pieces in the dress room. Clothes that an avatar wears
// are left out in both cases; for a hand-over, dyed pieces are left out, too.
int64_t CountHeld(const UserInfo& info, int32_t itemId, bool isForHandOver) {
    const UserStackItem* stack = info.stackItemInventory.Find(itemId);
    int64_t count = stack ? stack->count : 0;
    for (const auto& [id, cloth] : info.dressroomItems)
        count += cloth.itemId == itemId && (isForHandOver ? CanBeHandedOver(cloth) : cloth.avatarId == 0);
    return count;
}

// Tests the relation against each listed player except the requesting one, who must not count as
// their own friend or follower.
template <class Relation>
int64_t CountOthers(const RequestContext& context, Relation relation) {
    int64_t count = 0;
    for (const Text& playerId : ListPlayerIds(context))
        count += playerId != context.player.playerId && relation(playerId);
    return count;
}

// How many of a collection book's items the player has ever had.
int64_t CountCollected(const UserInfo& info, int32_t bookId) {
    int64_t count = 0;
    for (const Row<DBC_BookCollection> entry : DBC_BookCollection::GetAll())
        count += entry->BookId == bookId && info.userCollectionBookItems.Contains(entry->ReqItemId);
    return count;
}

int64_t CountFullBooks(const UserInfo& info) {
    std::map<int32_t, int64_t> missing;  // how many items each book lacks
    // The entry is made even when 0 is added. That matters, because a book with nothing missing
    // must be in the map to be counted as full. A book with three items, two of them collected,
    // ends at 1.
    for (const Row<DBC_BookCollection> entry : DBC_BookCollection::GetAll())
        missing[entry->BookId] += !info.userCollectionBookItems.Contains(entry->ReqItemId);
    return std::ranges::count(missing, 0, [](const auto& book) { return book.second; });
}

// Quest id 0 means no particular quest and counts all that ended. Past quests in another state
// than STATE_END don't count.
int64_t CountQuests(const PlayerState& player, int32_t questId) {
    int64_t count = 0;
    for (const auto& [id, state] : player.Own<GoalRecord>().pastQuests)
        count += state == UserQuest::STATE_END && (questId == 0 || id == questId);
    return count;
}

// What `subject` means depends on the kind: an item, a zone, an NPC, a quest or a book. Kinds that
// are about the player as a whole ignore it. A kind that isn't listed counts as 0, so a goal of
// that kind gets no progress from here.
int64_t CountBelongings(const RequestContext& context, Ref_StepType kind, int32_t subject) {
    const PlayerState& player = context.player;
    const UserInfo& info = *player.info;
    switch (kind) {
        case PUT_ITEM:
            return CountPlaced(*player.fields, subject);
        case HAVE_ITEM:
        case GIVE_ITEM:
            return CountHeld(info, subject, kind == GIVE_ITEM);
        case LEVELUP:
            return info.gameData->level;
        case DECOPOINT:
            return CalculateDecoInfo(info, *player.fields).currentDecoPoint;
        case TOTALDECOPOINT:
            return CalculateDecoInfo(info, *player.fields).maxDecoPoint;
        case EXPAND_ZONE:
            return std::ranges::count(player.fields->zones, subject, &UserZone::zoneId);
        case EXPAND_INVENTORY:
            return info.currentSlotCountOfStackItemInventory;
        case EXPAND_DRESSROOM:
            return info.currentSlotCountOfDressroom;
        case FRIEND_COUNT:
            return CountOthers(context, [&](const Text& other) { return AreFriends(context, player.playerId, other); });
        case FOLLOWER_COUNT:
            return CountOthers(context, [&](const Text& other) { return Follows(context, other, player.playerId); });
        case GFPOINT: {
            const UserGFInfo* feeling = info.npcGoodFeelExps.Find(subject);
            return feeling ? feeling->gfExp : 0;
        }
        case QUEST_FINISH:
            return CountQuests(player, subject);
        case ACHIEVE_FINISH:
            // The achievements can be absent, which counts as none rewarded.
            return player.achievements ? int64_t(player.achievements->rewardedUserAchievementMap.size()) : 0;
        case COLLECT_PROGRESS:
            return CountCollected(info, subject);
        case COLLECT_FINISH:
            return CountFullBooks(info);
        default:
            return 0;
    }
}

}  // namespace

// Nothing is counted yet at this point. The returned function holds a reference to the context and
// counts afresh at each call, so it sees changes that the request has made in the meantime.
Belongings GetBelongings(const RequestContext& context) {
    return [&context](Ref_StepType kind, int32_t subject) { return CountBelongings(context, kind, subject); };
}

// Looking up an unknown NPC creates the record, so this isn't a mere query. GetAffectionLevel
// doesn't create one and treats a missing record as 0 points.
UserGFInfo& AffectionOf(UserInfo& info, int32_t npcId) {
    if (UserGFInfo* known = info.npcGoodFeelExps.Find(npcId)) return *known;
    return info.npcGoodFeelExps[npcId] = {.npcId = npcId, .gfExp = 1};
}

// Takes the highest level whose points are reached, so the order of the table's rows doesn't
// matter. If levels 1, 2 and 3 need 0, 10 and 30 points, 12 points give level 2. If no row is
// reached, the result is 0.
int32_t GetAffectionLevel(const UserInfo& info, int32_t npcId) {
    const UserGFInfo* feeling = info.npcGoodFeelExps.Find(npcId);
    int32_t reached = 0;
    for (const Row<DBC_GFTable> level : DBC_GFTable::GetAll())
        if (level->GFExp <= (feeling ? feeling->gfExp : 0)) reached = std::max(reached, level->GFLv);
    return reached;
}

void MeetVillagers(RequestContext& context) {
    UserInfo& info = *context.player.info;
    const Dict<int32_t, int32_t>& pastQuests = context.player.Own<GoalRecord>().pastQuests;
    constexpr int32_t byItems = 2;
    for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll()) {
        // One matching id is enough. Depending on the NPC's type, the ids are items that the
        // player must hold or quests, and a quest counts as soon as it is among the current ones.
        const bool isMet = std::ranges::any_of(npc->NpcOpenValueArray, [&](int32_t id) {
            return npc->NpcOpenType == byItems ? CountHeld(info, id, false) > 0
                                               : pastQuests.Contains(id) || info.quests.Contains(id);
        });
        // Because of |=, a villager once met stays met, even if the item is later used up.
        // AffectionOf is called for unmet villagers as well, which gives them their record.
        AffectionOf(info, npc->NpcId).haveGotten |= isMet;
    }
}

void NoteCollectedItems(RequestContext& context) {
    UserInfo& info = *context.player.info;
    for (const Row<DBC_BookCollection> entry : DBC_BookCollection::GetAll()) {
        const int32_t itemId = entry->ReqItemId;
        // Skipping known entries keeps the time of the first find, and spares the costlier
        // counting below. An entry also stays when the player no longer has the item.
        if (info.userCollectionBookItems.Contains(itemId)) continue;
        if (CountHeld(info, itemId, false) == 0 && CountPlaced(*context.player.fields, itemId) == 0) continue;
        UserCollectionBookItem& item = info.userCollectionBookItems[itemId];
        item.itemId = itemId;
        item.regTime = context.now.ToUnixMilliseconds();
    }
}

bool CanBeHandedOver(const UserDressroomItem& cloth) {
    if (cloth.avatarId != 0) return false;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(cloth.itemId, false);
    // Undyed can be stored in two ways: both colours 0, or both equal to the item's own colours in
    // the table. One differing colour makes the piece dyed. If the item has no table row, only the
    // zeros are accepted.
    const std::pair colors(cloth.skinColorIdA, cloth.skinColorIdB);
    return colors == std::pair(0, 0) || (item && colors == std::pair(item->SkinColorAId, item->SkinColorBId));
}
