// Saves how players have furnished their home, villa and rooms, and the guild hall.
#include "data/rules/CraftMath.h"
#include "engine/base/Members.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/homes/Dishes.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/homes/LayoutEdit.h"
#include "standin/game/homes/Placement.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

namespace {

using Counts = LayoutEdit::Counts;

template <class Test>
bool DeploysAny(const LayoutEdit& edit, Test test) {
    // Looks only at objects that the edit has newly placed. Objects that were merely moved don't
    // count.
    return std::ranges::any_of(edit.changedObjects.added, [&](const auto& added) {
        return test(*DBC_ItemData::GetData(added.second.itemId, false));
    });
}

// Sorts the differences between two stock counts into added, updated and removed. From {7: 2, 8:
// 1} to {7: 5, 9: 1}, item 7 is updated to 5, item 9 is added with 1, and item 8 is removed.
// Counts in the result are new totals, not differences.
template <class Stack>
ModifiedInfo<int32_t, Stack> Compare(const Counts& before, const Counts& after) {
    ModifiedInfo<int32_t, Stack> changes;
    for (const auto& [itemId, count] : after) {
        const int32_t* old = before.Find(itemId);
        // A missing item counts as 0, so an item that is new in `after` with a count of 0 is no
        // change.
        if (count == (old ? *old : 0)) continue;
        // A used-up stack may still be in `after` with a count of 0. It is reported as removed.
        if (count == 0) {
            changes.removed.push_back(itemId);
            continue;
        }
        Stack& stack = (old ? changes.updated : changes.added)[itemId];
        stack.itemId = itemId;
        stack.count = count;
    }
    // Finds the stacks that are gone from `after` altogether. Those with a count of 0 were handled
    // above, so no id is reported twice.
    for (const auto& [itemId, count] : before)
        if (!after.Contains(itemId)) changes.removed.push_back(itemId);
    return changes;
}

// Takes a copy of the counts, which FieldEdit later compares with the inventory after the edit.
Counts CountStacks(const UserInfo& info) {
    Counts counts;
    for (const auto& [itemId, stack] : info.stackItemInventory) counts.Set(itemId, stack.count);
    return counts;
}

// Refuses edits that exceed the limits for the bag or the decoration. If a limit was already exceeded before the edit,
// the excess may stay, but not grow.
void CheckLimits(const UserInfo& info, const LayoutEdit& edit, const Counts& bag, const DecoInfo& before,
                 const DecoInfo& after) {
    // The limit is the larger of the player's slots and the slots used before. With 50 slots and
    // 53 in use, an edit may end with 53 but not 54. With 40 in use, it may end with 50.
    if (CountSlots(edit.stock) > std::max<int64_t>(info.currentSlotCountOfStackItemInventory, CountSlots(bag)))
        throw Refusal{Ref_CmdResult::OVER_MAX_SLOT_SIZE};
    CheckDecoration(before, after, DeploysAny(edit, [](const DBC_ItemData& item) { return item.DecoPoint < 0; }));
}

// Gives the player the hearts and items for dishes that the edit has removed. Guests have eaten from these dishes.
void ClearDishes(RequestContext& context, const std::vector<UserFieldObject>& dishes) {
    UserInfo& info = *context.player.info;
    Bag bag(info);
    // All dishes share one bag, which is committed once after the loop. Hearts are paid dish by
    // dish.
    for (const UserFieldObject& dish : dishes) GiveHearts(*info.gameData, CollectLeavings(context, dish, bag));
    bag.Commit();
}

// Removes what refers to an object that is gone: its dish records, its farm reservation, and its
// role as music player or parked car, where 0 means none. The reservation is removed from `home`,
// the working copy, because FieldEdit later overwrites the player's fields with it.
void ForgetObject(PlayerState& player, UserFieldData& home, int64_t objectId) {
    UserInfo& info = *player.info;
    ForgetDishes(player, objectId);
    home.reservedFarmDataList.Remove(objectId);
    if (info.gameData->bgmObjectId == objectId) info.gameData->bgmObjectId = 0;
    if (info.gameData->garageObjectId == objectId) info.gameData->garageObjectId = 0;
}

// The slots that a player buys for a mine are stored under the mine's id. If the player puts the mine away and places
// it again later, the mine gets its old id back, and so keeps its slots. The same goes for the shell basin. A player
// has at most one of each.
void ReturnSlots(const UserFieldData& before, UserFieldData& home, ModifiedInfo<int64_t, UserFieldObject>& changes) {
    // Each stored slot record is matched to a newly placed object by its item's FarmSlotId. If
    // none was placed, the record stays under its old id for a later edit.
    for (const auto& [oldId, slots] : home.userFarmSlotDataMap) {
        const auto isSame = [&](const auto& added) {
            return DBC_ItemData::GetData(added.second.itemId, false)->FarmSlotId == slots.farmSlotId;
        };
        const auto added = std::ranges::find_if(changes.added, isSame);
        if (added == changes.added.end()) continue;
        UserFieldObject& mine = *std::ranges::find(home.velmoraFieldObjects, added->first, &UserFieldObject::id);
        // The entry must be removed while the mine still has its new id, which is its key here. If
        // slots are stored under 12 and the mine was placed as 40, entry 40 goes and the mine is
        // reported as 12.
        changes.added.Remove(mine.id);
        mine.id = oldId;
        // If the same edit has put the mine away and placed it again, the mine has only moved. It keeps its orders.
        const bool hasMoved = std::erase(changes.removed, oldId) > 0;
        // Only the UserFarmData part is copied from the old object. The rest, such as the zone,
        // stays as the new placement has set it.
        if (hasMoved)
            static_cast<UserFarmData&>(mine) =
                *std::ranges::find(before.velmoraFieldObjects, oldId, &UserFieldObject::id);
        (hasMoved ? changes.updated : changes.added).Set(oldId, mine);
    }
}

// A car that the edit has put on the parking spot becomes the player's parked car.
void ParkNewCar(UserGameData& data, const UserFieldData& home, const LayoutEdit& edit) {
    // Both conditions are needed: a car placed in another zone is not parked. If the edit puts
    // several cars on the spot, the last one visited becomes the parked car.
    for (const auto& [objectId, object] : edit.changedObjects.added)
        if (DBC_ItemData::GetData(object.itemId, false)->UiLinkType == Ref_UiLinkType::GARAGE &&
            std::ranges::find(home.zones, object.zoneSeq, &UserZone::zoneSeq)->zoneId == ParkingZoneId)
            data.garageObjectId = objectId;
}

// Writes totals, not differences. Items that aren't in `stock` keep their count, so a stack
// disappears only if `stock` lists it with 0.
void StoreStacks(UserInfo& info, const Counts& stock) {
    for (const auto& [itemId, count] : stock) {
        UserStackItem& stack = info.stackItemInventory[itemId];
        stack.itemId = itemId;
        stack.count = count;
        if (count == 0) info.stackItemInventory.Remove(itemId);
    }
}

void NoteEdit(RequestContext& context, const FieldEditReq& req, const LayoutEdit& edit) {
    for (const UserFieldObjectEx& moved : req.moveFieldObjects)
        Note(context, Ref_StepType::MOVE_ITEM, moved.fieldObject->itemId);
    // Stored items are noted under their base item id, sold items under the id they were sold
    // with.
    for (const auto& [itemId, count] : edit.stored) Note(context, Ref_StepType::STORE_ITEM, BaseItemId(itemId), count);
    for (const auto& [itemId, count] : edit.sold) Note(context, Ref_StepType::SELL_ITEM, itemId, count);
}

FieldEditRes FieldEdit(RequestContext& context, const FieldEditReq& req) {
    Require(context.player.info && context.player.fields);
    UserInfo& info = *context.player.info;
    // The edit works on a copy. Until all checks have passed, nothing is written to the player, so
    // a refusal leaves home and bag unchanged.
    UserFieldData home = *context.player.fields;
    const auto field = std::ranges::find(home.fields, req.fieldSeq, &UserField::fieldSeq);
    const Row<DBC_FieldList> row = field != home.fields.end() ? DBC_FieldList::GetData(field->fieldId, false) : nullptr;
    if (!row) throw Refusal{Ref_CmdResult::UNKNOWN_FIELD};

    const Counts bag = CountStacks(info);
    // The zones and objects are moved into the edit and taken back in the next two lines. The copy
    // is incomplete in between.
    LayoutEdit edit(req, std::move(home.zones), std::move(home.velmoraFieldObjects), bag);
    home.zones = std::move(edit.zones);
    home.velmoraFieldObjects = std::move(edit.objects);
    // Rooms may not get new producing items. Their decoration points are updated here, before the
    // field is copied into the response.
    if (row->FieldType == Type_FieldType::Room) {
        if (DeploysAny(edit,
                       [](const DBC_ItemData& item) { return item.PlaceType == Type_ItemPlaceType::PRODUCETYPE; }))
            throw Refusal{Ref_CmdResult::CANNOT_PLACED_FARM_ITEM_ON_ROOM_FIELD};
        UpdateRoomDecoPoints(*field, home);
    }
    FieldEditRes res;
    res.decoInfo = CalculateDecoInfo(info, home);
    // Compares the decoration of the edited copy with that of the player's stored fields, which
    // are still the old ones.
    CheckLimits(info, edit, bag, CalculateDecoInfo(info, *context.player.fields), *res.decoInfo);
    CheckPlaces(field->fieldId, req.fieldSeq, home.zones, context.player.fields->velmoraFieldObjects,
                home.velmoraFieldObjects);

    res.fieldSeq = req.fieldSeq;
    res.userField = *field;
    // The first change to the player. It must come before ClearDishes: it writes absolute counts,
    // and would overwrite the items that the dishes bring.
    StoreStacks(info, edit.stock);
    for (const auto& [currency, amount] : edit.proceeds) Earn(*info.gameData, currency, amount);
    ClearDishes(context, edit.cleared);
    // Must run before the removed objects are forgotten. A mine that was put away and placed again
    // is still listed as removed until ReturnSlots takes it off, and ForgetObject would drop its
    // reservation.
    ReturnSlots(*context.player.fields, home, edit.changedObjects);
    for (const int64_t objectId : edit.changedObjects.removed) ForgetObject(context.player, home, objectId);
    // Runs after ReturnSlots, so that new objects have their final ids. A mine that has only moved
    // is now listed as updated, and so isn't started afresh. The response gets each object as
    // StartProducing has left it.
    for (UserFieldObject& object : home.velmoraFieldObjects)
        if (UserFieldObject* added = edit.changedObjects.added.Find(object.id)) {
            StartProducing(context, object);
            *added = object;
        }
    // Comes after ForgetObject. If the edit swaps cars, the old one is cleared first and the new
    // one then set.
    ParkNewCar(*info.gameData, home, edit);
    RestoreDishes(context, home, edit.changedObjects);
    *context.player.fields = std::move(home);
    // Called once the edited home is stored, because it gets only the context.
    AwaitGuests(context);
    // The inventory is counted again rather than taken from edit.stock, so that items from cleared
    // dishes are included.
    res.stackItemInventory = Compare<UserStackItem>(bag, CountStacks(info));
    res.money = GetMoney(*info.gameData);
    res.fieldObjects = std::move(edit.changedObjects);
    res.changeSkin = std::move(edit.changedSkins);
    // edit.changedObjects and edit.changedSkins have been moved into the response by now. NoteEdit
    // reads only the stored and sold counts.
    NoteEdit(context, req, edit);
    return res;
}

// Converts a guild's record into a player's record, or back. LayoutEdit can then edit guild halls as well as homes.
template <class To, class From>
To Convert(const From& from) {
    To to;
    CopyTo(to, from);
    return to;
}

template <class To, class From>
List<To> ConvertAll(const List<From>& records) {
    auto converted = List<To>::Empty();
    for (const From& record : records) converted.push_back(Convert<To>(record));
    return converted;
}

// The object inside each entry has a different type for guilds, so it is converted separately. An
// entry without an object is refused.
List<UserFieldObjectEx> ConvertEntries(const List<GuildFieldObjectEx>& entries) {
    List<UserFieldObjectEx> converted;
    for (const GuildFieldObjectEx& entry : entries) {
        Require(bool(entry.fieldObject));
        converted.push_back(Convert<UserFieldObjectEx>(entry));
        converted.back().fieldObject = Convert<UserFieldObject>(*entry.fieldObject);
    }
    return converted;
}

// Removes from `layout` the changes that another guild member has already made, such as putting the same object away.
void LeaveOutWhatIsDone(FieldEditReq& layout, const GuildHall& hall) {
    // Tells whether a skin lies on its zone's floor or wall right now. For a zone that the hall
    // doesn't have, the answer is no.
    const auto isLaid = [&](const ZoneSkinInfo& skin) {
        const auto zone = std::ranges::find(hall.zones, skin.zoneSeq, &GuildZone::zoneSeq);
        const bool isFloor = skin.type == Type_ItemPlaceSkinType::FLOORSKIN;
        return zone != hall.zones.end() && (isFloor ? zone->floorSkinItemId : zone->wallSkinItemId) == skin.skinItemId;
    };
    std::erase_if(layout.storeFieldObjectIds,
                  [&](int64_t id) { return std::ranges::count(hall.objects, id, &GuildFieldObject::id) == 0; });
    // The two skin lists need opposite tests. If skin 30 is already on a floor, a request to lay
    // it there is done and dropped, while a request to store it still has work to do and stays.
    std::erase_if(layout.storeSkin, std::not_fn(isLaid));
    std::erase_if(layout.changeSkin, isLaid);
}

LayoutEdit CarryOut(const FieldEditReq& layout, const GuildField& field, const GuildHall& hall,
                    const List<UserFieldObject>& before, bool isLate) {
    // Computes the edit without touching the hall. A refusal of a late edit is reported as an
    // invalid state, since it may stem from what others have saved. An edit in time keeps its own
    // reason.
    try {
        LayoutEdit edit(layout, ConvertAll<UserZone>(hall.zones), before, hall.stock);
        CheckPlaces(field.fieldId, field.fieldSeq, edit.zones, before, edit.objects);
        return edit;
    } catch (const Refusal&) {
        if (isLate) throw Refusal{Ref_CmdResult::GUILD_INVALID_STATE};
        throw;
    }
}

GuildFieldEditRes GuildFieldEdit(RequestContext& context, const GuildFieldEditReq& req) {
    PlayerState& master = RequireGuildMaster(context);
    GuildHall& hall = master.Own<GuildHall>();
    // Only the master and the member currently entered as the hall's editor may save.
    if (&master != &context.player && hall.editorId != context.player.playerId)
        throw Refusal{Ref_CmdResult::GUILD_MEMBER_INVALID_AUTHORITY};
    const auto field = std::ranges::find(hall.fields, req.fieldSeq, &GuildField::fieldSeq);
    if (field == hall.fields.end()) throw Refusal{Ref_CmdResult::UNKNOWN_FIELD};

    auto layout = Convert<FieldEditReq>(req);
    layout.deployNewFieldObjects = ConvertEntries(req.deployNewFieldObjects);
    layout.moveFieldObjects = ConvertEntries(req.moveFieldObjects);
    auto before = ConvertAll<UserFieldObject>(hall.objects);
    for (UserFieldObject& object : before)  // nobody eats in a guild hall, so all dishes are full
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, false))
            object.remainedCount = GetInitialCount(*item);
    // If somebody else has saved since this edit began, the edit is late. A late edit is still carried out, unless it
    // conflicts with what was saved.
    const bool isLate = req.editTime != hall.editTime;
    // Needs the hall as it is now stored, and must come before CarryOut, which would otherwise get
    // changes that are already made.
    if (isLate) LeaveOutWhatIsDone(layout, hall);
    const LayoutEdit edit = CarryOut(layout, *field, hall, before, isLate);

    GuildFieldEditRes res;
    res.fieldSeq = req.fieldSeq;
    res.guildField = *field;
    // Compared before hall.stock is replaced below, as the old counts are lost then.
    res.stackItemInventory = Compare<GuildStackItem>(hall.stock, edit.stock);
    auto& objects = res.fieldObjects.Make();
    objects.updated = decltype(objects.updated)::Empty();
    for (const auto& [id, object] : edit.changedObjects.added) objects.added.Set(id, Convert<GuildFieldObject>(object));
    for (const auto& [id, object] : edit.changedObjects.updated)
        objects.updated.Set(id, Convert<GuildFieldObject>(object));
    objects.removed = edit.changedObjects.removed;
    res.changeSkin = edit.changedSkins;

    // From here on the hall changes. CarryOut has accepted the edit by now, so a refused one
    // leaves the hall as it was.
    hall.zones = ConvertAll<GuildZone>(edit.zones);
    hall.objects = ConvertAll<GuildFieldObject>(edit.objects);
    // The objects went through player records, so the guild's id is set again on each, including
    // the new ones.
    for (GuildFieldObject& object : hall.objects) object.guildId = hall.guildId;
    hall.stock = edit.stock;
    // Drops the stacks that the edit has used up, which may still be in edit.stock with a count of
    // 0.
    for (const int32_t itemId : res.stackItemInventory->removed) hall.stock.Remove(itemId);
    // The time must grow with every save, or a late edit would pass as one in time. If the last
    // save was at 5000 and the clock still says 5000, this one gets 5001. At 7000 it gets 7000.
    hall.editTime = std::max(hall.editTime + 1, context.now.ToUnixMilliseconds());
    context.players.MarkChanged(master);
    return res;
}

const Rules rules{FieldEdit, GuildFieldEdit};

}  // namespace
