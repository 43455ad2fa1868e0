/*
 * Works out a layout edit on its own copies of the zones, objects and item counts. The constructor
 * runs the whole edit in a fixed order: removals, new objects, moves, skins, sales from the stock,
 * then the check of the stacks. The steps share `byId`, which holds the objects while they change,
 * and `stock`, which Take draws from and Leave fills. A refusal at any step throws out of the
 * constructor, so the caller never gets a half-applied edit.
 */
#include "standin/game/homes/LayoutEdit.h"

#include "core/collections/VtKeyGenerator.h"
#include "data/rules/ItemGrade.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/field.h"
#include "standin/game/Checks.h"
#include "standin/game/Rules.h"

namespace {

constexpr int32_t mostTiles = 1000;  // along a side of any field
constexpr size_t passwordLength = 4;

// Skins are left out because they fill a zone's floor or wall slot instead of standing on tiles.
// COLLECTTYPE items can be neither deployed nor taken off by an edit.
bool IsObject(const DBC_ItemData& item) {
    return item.ItemType == Ref_ItemType::PLACEITEM && item.PlaceType != Type_ItemPlaceType::SKINTYPE &&
           item.FarmType != Type_FarmType::COLLECTTYPE;
}

}  // namespace

int32_t GetInitialCount(const DBC_ItemData& item) {
    if (item.Eatable) return item.EatableCnt;
    const Row<DBC_FarmData> farm =
        item.FarmType == Type_FarmType::CONSUMETYPE ? DBC_FarmData::GetData(item.FarmId, false) : nullptr;
    return farm ? farm->LifeCnt : 0;
}

// The objects and skins that the player stores or sells are removed before the rest of the edit is applied. Stored ones
// go to the stock, from which the same edit can place or sell them.
LayoutEdit::LayoutEdit(const FieldEditReq& req, List<UserZone> allZones, List<UserFieldObject> allObjects,
                       Counts counts)
    : zones(std::move(allZones)), stock(std::move(counts)), fieldSeq(req.fieldSeq) {
    for (UserFieldObject& object : allObjects) byId.Set(object.id, std::move(object));

    // An id that is listed twice, or both stored and sold, is refused: the first TakeOff removes
    // it from `byId`, and the second doesn't find it.
    for (const int64_t objectId : req.storeFieldObjectIds) TakeOff(objectId, Exit::Store);
    for (const int64_t objectId : req.sellFieldObjectIds) TakeOff(objectId, Exit::Sell);
    for (const ZoneSkinInfo& skin : req.storeSkin) TakeOff(skin, Exit::Store);
    for (const ZoneSkinInfo& skin : req.sellSkin) TakeOff(skin, Exit::Sell);
    // Comes before the moves, so that `newIds` is complete when a moved object names a new one as
    // its parent.
    Deploy(req.deployNewFieldObjects);
    for (const UserFieldObjectEx& entry : req.moveFieldObjects) Move(entry);
    for (const ZoneSkinInfo& skin : req.changeSkin) PutOn(skin);
    for (const auto& [itemId, count] : req.sellInventoryStackItems) SellFromStock(itemId, count);
    SettleStacks();

    objects = List<UserFieldObject>::Empty();
    changedObjects.updated = decltype(changedObjects.updated)::Empty();
    for (auto& [objectId, object] : byId) {
        // `added` is tested first, since a new object is in `placed` too. Deploy entered only an
        // empty placeholder, which gets the final state here.
        if (changedObjects.added.Contains(objectId))
            changedObjects.added.Set(objectId, object);
        else if (placed.contains(objectId))
            changedObjects.updated.Set(objectId, object);
        objects.push_back(std::move(object));
    }
}

void LayoutEdit::TakeOff(int64_t objectId, Exit exit) {
    const UserFieldObject& object = RequireObject(objectId);
    const DBC_ItemData& item = RequireItem(object.itemId);
    RefuseUnless(
        IsObject(item) && object.state == UserFieldObject::STATE_NORMAL && (exit == Exit::Sell || item.IsStore),
        Ref_CmdResult::INVALID_FIELD_OBJECT);
    // A dish with 4 servings of which 3 are left goes to `cleared`, whichever exit was asked for;
    // with all 4 it leaves like other items.
    if (item.Eatable && object.remainedCount < item.EatableCnt)
        cleared.push_back(object);
    else
        Leave(object.itemId, 1, exit);
    changedObjects.removed.push_back(objectId);
    // Has to be last, because `object` refers into `byId`.
    byId.Remove(objectId);
}

void LayoutEdit::TakeOff(const ZoneSkinInfo& skin, Exit exit) {
    int32_t& slot = RequireSkinSlot(skin);
    RefuseUnless(slot != 0 && slot == skin.skinItemId, Ref_CmdResult::INVALID_ITEM);
    Leave(std::exchange(slot, 0), 1, exit);
    ReportSkin(skin, 0);
}

// Books the item without taking it from anywhere; the caller does that. For a sale of 3 at a
// graded price of 50, `proceeds` grows by 150 under the item's price type.
void LayoutEdit::Leave(int32_t itemId, int32_t count, Exit exit) {
    const DBC_ItemData& item = RequireItem(itemId);
    if (exit == Exit::Store) {
        stock[itemId] += count;
        stored[itemId] += count;
        return;
    }
    RefuseUnless(item.IsSell, Ref_CmdResult::INVALID_ITEM);
    sold[itemId] += count;
    proceeds[item.SellPriceType] += int64_t(count) * GradedSellPrice(item.SellPriceValue, itemId);
}

// `count` must be positive, since a negative one would pass the check and raise the stock.
void LayoutEdit::Take(int32_t itemId, int32_t count) {
    int32_t* held = stock.Find(itemId);
    RefuseUnless(held && *held >= count, Ref_CmdResult::NOT_ENOUGH_ITEM);
    *held -= count;
}

// Sells items from the stock. The client's `count` may include dishes that this edit has thrown away (see `cleared`).
// The function leaves these dishes out, because they aren't in the stock and can't be sold.
void LayoutEdit::SellFromStock(int32_t itemId, int32_t count) {
    Require(count > 0);
    const int32_t* held = stock.Find(itemId);
    const int64_t missing = int64_t(count) - (held ? *held : 0);
    // Leaves out at most the shortfall: for a count of 5 with 4 in stock and 2 cleared, 1 is
    // dropped and 4 are sold. With 3 in stock and 1 cleared, 4 remain and Take refuses.
    count -= int32_t(std::clamp<int64_t>(missing, 0, std::ranges::count(cleared, itemId, &UserFieldObject::itemId)));
    if (count == 0) return;
    Take(itemId, count);
    Leave(itemId, count, Exit::Sell);
}

// Places new objects. All of them get their ids first, since one may stand on another that comes later in the list.
void LayoutEdit::Deploy(const List<UserFieldObjectEx>& entries) {
    for (const UserFieldObjectEx& entry : entries) {
        // Key 0 is ruled out because a clientParentKey of 0 means that there is no new parent.
        Require(entry.fieldObject && entry.fieldObject->id == 0 && entry.clientKey > 0);
        UserFieldObject object;
        object.id = VtKeyGenerator::Instance().NewKey();
        object.itemId = entry.fieldObject->itemId;
        const DBC_ItemData& item = RequireItem(object.itemId);
        RefuseUnless(IsObject(item), Ref_CmdResult::INVALID_ITEM);
        Take(object.itemId, 1);
        object.remainedCount = GetInitialCount(item);
        Require(newIds.emplace(entry.clientKey, object.id).second);
        changedObjects.added.Set(object.id, {});
        byId.Set(object.id, object);
    }
    for (const UserFieldObjectEx& entry : entries) Place(byId[newIds[entry.clientKey]], entry);
}

void LayoutEdit::Move(const UserFieldObjectEx& entry) {
    Require(bool(entry.fieldObject));
    UserFieldObject& object = RequireObject(entry.fieldObject->id);
    const DBC_ItemData& item = RequireItem(object.itemId);
    // An object that stands on a parent can always be moved, since the parent may be taken away.
    const bool isMovable = item.IsMove || item.IsStore || object.parentId != 0;
    const bool stays = object.posX == entry.fieldObject->posX && object.posY == entry.fieldObject->posY;
    RefuseUnless(object.itemId == entry.fieldObject->itemId && (isMovable || stays),
                 Ref_CmdResult::INVALID_FIELD_OBJECT);
    Place(object, entry);
}

void LayoutEdit::Place(UserFieldObject& object, const UserFieldObjectEx& entry) {
    const UserFieldObject& wanted = *entry.fieldObject;
    Require(placed.insert(object.id).second);
    // Negative positions pass, down to -1000. The cast keeps std::abs defined for the lowest
    // int32_t value.
    Require(std::abs(int64_t(wanted.posX)) <= mostTiles && std::abs(int64_t(wanted.posY)) <= mostTiles);
    object.posX = wanted.posX;
    object.posY = wanted.posY;
    object.isFlip = wanted.isFlip;
    object.parentId = wanted.parentId;
    if (entry.clientParentKey != 0) {
        Require(newIds.contains(entry.clientParentKey));
        object.parentId = newIds[entry.clientParentKey];
    }

    // The game sends no zone for a tile outside all open zones. A new object then gets the field's first zone.
    if (wanted.zoneSeq > 0) object.zoneSeq = wanted.zoneSeq;
    if (const auto first = std::ranges::find(zones, fieldSeq, &UserZone::fieldSeq);
        !object.zoneSeq && first != zones.end())
        object.zoneSeq = first->zoneSeq;
    RefuseUnless(FindZone(object.zoneSeq), Ref_CmdResult::INVALID_ZONE);

    if (!RequireItem(object.itemId).Eatable) return;
    Require(!wanted.isSetPassword || wanted.password.size() == passwordLength);
    object.isSetPassword = wanted.isSetPassword;
    object.passwordColor = wanted.passwordColor;
    object.password = wanted.isSetPassword ? wanted.password : List<int32_t>();
}

void LayoutEdit::PutOn(const ZoneSkinInfo& skin) {
    int32_t& slot = RequireSkinSlot(skin);
    const DBC_ItemData& item = RequireItem(skin.skinItemId);
    RefuseUnless(item.PlaceType == Type_ItemPlaceType::SKINTYPE && item.PlaceSkinType == skin.type,
                 Ref_CmdResult::INVALID_ITEM);
    // The old skin goes to the stock first, so putting on the same skin again works even with none
    // in stock: the count goes from 0 to 1 and back to 0.
    if (slot != 0) Leave(slot, 1, Exit::Store);
    Take(skin.skinItemId, 1);
    slot = skin.skinItemId;
    ReportSkin(skin, slot);
}

// Checks the stacked objects: nothing may stand on itself or on a removed object. Gives each object in a stack the zone
// of the stack's base.
void LayoutEdit::SettleStacks() {
    const std::set<int64_t> removed(changedObjects.removed.begin(), changedObjects.removed.end());
    for (auto& [objectId, object] : byId) {
        // Skips an object if neither it nor its direct parent changed. An untouched dish on a
        // moved table is settled, and one on a removed table is refused by RequireObject below.
        if (!placed.contains(objectId) && !placed.contains(object.parentId) && !removed.contains(object.parentId))
            continue;
        const UserFieldObject* base = &object;
        for (size_t height = 0; base->parentId != 0; ++height) {
            // Stops a loop of parents, such as two objects standing on each other. Without a loop,
            // a chain among n objects has at most n - 1 steps.
            Require(height < byId.size());
            base = &RequireObject(base->parentId);
        }
        if (std::exchange(object.zoneSeq, base->zoneSeq) != object.zoneSeq) placed.insert(objectId);
    }
}

UserZone* LayoutEdit::FindZone(int32_t zoneSeq) {
    const auto zone = std::ranges::find(zones, zoneSeq, &UserZone::zoneSeq);
    return zone != zones.end() && zone->fieldSeq == fieldSeq ? &*zone : nullptr;
}

// `byId` has the objects of all fields, so the zone test keeps an edit to its own field.
UserFieldObject& LayoutEdit::RequireObject(int64_t objectId) {
    UserFieldObject* object = byId.Find(objectId);
    RefuseUnless(object && FindZone(object->zoneSeq), Ref_CmdResult::UNKNOWN_FIELD_OBJECT);
    return *object;
}

int32_t& LayoutEdit::RequireSkinSlot(const ZoneSkinInfo& skin) {
    UserZone* zone = FindZone(skin.zoneSeq);
    RefuseUnless(zone, Ref_CmdResult::UNKNOWN_ZONE);
    Require(skin.type == Type_ItemPlaceSkinType::FLOORSKIN || skin.type == Type_ItemPlaceSkinType::CEILINGSKIN);
    // The ceiling type stands for the wall slot. The reference stays valid because the edit never
    // adds or removes zones.
    return skin.type == Type_ItemPlaceSkinType::FLOORSKIN ? zone->floorSkinItemId : zone->wallSkinItemId;
}

void LayoutEdit::ReportSkin(ZoneSkinInfo skin, int32_t itemId) {
    // Keeps one entry per slot, with its final state: a floor that is stored and then replaced is
    // reported once, with the new skin.
    std::erase_if(changedSkins,
                  [&](const ZoneSkinInfo& other) { return other.zoneSeq == skin.zoneSeq && other.type == skin.type; });
    skin.skinItemId = itemId;
    changedSkins.push_back(skin);
}
