/*
 * Keeps a working copy of a field during an edit and works out what changed when the edit is
 * saved. Init copies the real field and keeps a pointer to it in originalField, which the other
 * steps compare against, so Init must run before objects are placed. Placing and selling change
 * the copy only, and sales are also recorded in SellDic and SellSkinDic, because a sold object
 * could otherwise not be told from one that was put away. Objects are matched by client key:
 * Compare sorts the differences into new, removed, sold and modified objects, and then a removed
 * and a new object of the same item are merged into one move.
 */
#include "game/edit/CDEditModeField.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/time/VtTimeSystem.h"
#include "data/rules/ItemGrade.h"
#include "engine/base/Format.h"
#include "game/edit/CDSkinItem.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/farm/CDFarm.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDProfile.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE_EMPTY(CDEditModeField, CDField)

namespace {

using FieldObject = CDField::FieldObject;
using eFarmingKind = CDFieldObject::eFarmingKind;

// Objects that fail this test are skipped on both sides of Compare, so they are reported neither
// as new nor as removed. FindPutAway doesn't bring them back either.
bool IsSaved(const CDFieldObject& object) {
    return !object.IsInvented && object.FarmingKind() != eFarmingKind::CollectFarming;
}

void TellTutorial(int32_t soldItemId) {
    if (VtTutorialManager* tutorial = VtTutorialManager::Running()) tutorial->CheckTutorialItemSell(soldItemId);
}

// Used as the sort of place that two objects must share to count as standing in the same spot:
// same parent, same tile and same flip.
std::tuple<int64_t, TileCoord, bool> PlaceOf(const FieldObject& object) {
    return {object->Parent_ClientKey, object->GetBaseTileCoord(), object->isFlip};
}

// The player may have put away an object and placed another one of the same item. These two changes become a single
// move. Returns the moved objects. Their keys in the result are the client keys of the newly placed objects.
Dict<int64_t, FieldObject> MatchStoredWithNew(FieldChanges& changes) {
    // Only objects without a farming kind can be matched. The others stay in removeFieldObjectDic,
    // even if the same item was placed elsewhere.
    std::unordered_map<int32_t, std::deque<FieldObject>> storedByItem;
    for (const auto& [key, stored] : changes.removeFieldObjectDic)
        if (stored->FarmingKind() == eFarmingKind::None) storedByItem[stored->Item_ID()].push_back(stored);

    Dict<int64_t, FieldObject> moves;
    for (const auto& [key, placed] : changes.newFieldObjectDic) {
        const auto candidates = storedByItem.find(placed->Item_ID());
        if (candidates == storedByItem.end() || candidates->second.empty()) continue;
        // Prefers a stored object that stood in exactly the same place. If chairs at (1,1) and
        // (4,4) were put away and one new chair stands at (4,4), the second chair is matched and
        // turns out unchanged, and only the first is reported as removed. Without a match in
        // place, the first remaining candidate is taken.
        auto best = std::ranges::find(candidates->second, PlaceOf(placed), PlaceOf);
        if (best == candidates->second.end()) best = candidates->second.begin();
        const FieldObject stored = *best;
        // Each stored object can be used for one move only.
        candidates->second.erase(best);
        // The clone has the new object's place but takes both keys of the stored one, so it stands
        // for the old object. Cloning leaves the object in the edited field with its own key.
        const FieldObject move = moves.Set(key, placed->Clone());
        move->FieldObject_ClientKey = stored->FieldObject_ClientKey;
        move->SetFieldObject_UniqueKey(stored->FieldObject_UniqueKey());
    }
    // The changes are applied in a second loop, so that newFieldObjectDic isn't altered while the
    // first loop walks through it.
    for (const auto& [replacedKey, move] : moves) {
        changes.newFieldObjectDic.Remove(replacedKey);
        changes.removeFieldObjectDic.Remove(move->FieldObject_ClientKey);
        changes.modifiedFieldObjectDic.Set(move->FieldObject_ClientKey, move);
    }
    return moves;
}

// Updates the parent keys in `objects`, because MatchStoredWithNew has changed the keys of moved objects.
void FollowMoves(FieldChanges::Objects& objects, const Dict<int64_t, FieldObject>& moves) {
    // If a table with key 7 was put away and its replacement has key 50, a cup on the new table
    // has parent 50. The table is now reported as 7, so the cup's parent must become 7 as well.
    // The cup is cloned first because the dictionary shares its objects with the edited field.
    for (auto& [key, object] : objects) {
        const FieldObject* parent = moves.Find(object->Parent_ClientKey);
        if (!parent) continue;
        object = object->Clone();
        object->Parent_ClientKey = (*parent)->FieldObject_ClientKey;
        object->Parent_UniqueKey = (*parent)->FieldObject_UniqueKey();
    }
}

}  // namespace

// Covers objects only. Changed walls and floors are reported by GetEditMode_SkinItem_ModifiedInfo.
bool FieldChanges::Any() const {
    return !newFieldObjectDic.empty() || !removeFieldObjectDic.empty() || !sellFieldObjectDic.empty() ||
           !modifiedFieldObjectDic.empty();
}

void CDEditModeField::Init(const std::shared_ptr<CDField>& field, bool isRollback) {
    Clear();
    originalField = field;
    CopyFrom(*field);
    TakeWanderersWhereTheyStand(isRollback);
}

// Brings the copy in line with where the Produce_Dynamic objects stand on screen. At the start of
// an edit, their positions are recorded and written into the copy. On a rollback, the recorded
// list is kept and used again, and the shown objects are moved back too. Must run after CopyFrom,
// because it changes objects of the copy.
void CDEditModeField::TakeWanderersWhereTheyStand(bool isRollback) {
    const ObjectManager* shownField = ObjectManager::instance.Get();
    if (!isRollback) wanderers.clear();
    if (!shownField) return;
    if (!isRollback)
        for (const VtPlacementObject* shown : shownField->furnitures())
            if (shown->ObjectKind == eVtFieldObjectKind::Produce_Dynamic && shown->contextData)
                wanderers.push_back({shown->FieldObject_UniqueKey(), shown->GetNode().GetPosition(), shown->MyCoord(),
                                     shown->IsFlip()});

    for (const Wanderer& start : wanderers) {
        const FieldObject copy = GetFieldObjectByFieldObjectUniqueKey(start.uniqueKey);
        // A recorded object may have no counterpart in the copied field, and is then skipped.
        if (!copy) continue;
        copy->SetBaseTileCoord(start.DynamicObjBackupCoord);
        copy->isFlip = start.DynamicObjBackupIsFlip;
        VtPlacementObject* shown = shownField->GetFurnitureByFieldObjectUniqueKey(start.uniqueKey);
        if (!isRollback || !shown) continue;
        shown->GetNode().SetPosition(start.DynamicObjBackupPosition);
        shown->SetMyCoord(start.DynamicObjBackupCoord);
        shown->SetIsFlip(start.DynamicObjBackupIsFlip);
    }
}

void CDEditModeField::Clear() {
    SellDic.clear();
    SellSkinDic.clear();
}

void CDEditModeField::ClearAll() {
    // The qualified call is needed because Clear is overridden here and would drop only the sale
    // records.
    CDField::Clear();
    SkinObjectDic.clear();
    Clear();
    originalField = nullptr;
}

// Finds an object of this item that the player has put away. Prefers the object whose crop ripens first.
FieldObject CDEditModeField::FindPutAway(int32_t itemId) const {
    // Objects without a growing crop get the latest possible date, so they are chosen only if
    // nothing is growing. With crops that ripen at 9:30 and 10:00, the one for 9:30 comes back
    // first.
    const auto ripeTime = [](const FieldObject& object) {
        const CDFarm* farm = object->CurrentFarm().get();
        return farm && farm->IsGrowing() ? farm->CompleteTime : Date::Max();
    };
    FieldObject first;
    for (const FieldObject& object : originalField->ObjectsOfItem(itemId)) {
        const int64_t key = object->FieldObject_ClientKey;
        // An object counts as put away if it is in the original field but neither in the copy nor
        // among the sold objects.
        if (!IsSaved(*object) || IsHaveFieldObjectByClientKey(key) || SellDic.Contains(key)) continue;
        if (!first || ripeTime(object) < ripeTime(first)) first = object;
    }
    return first;
}

// Reusing a stored object keeps its client key, so Compare sees one modified object instead of a
// removed and a new one. This works only if the old object was put away first. In the opposite
// order, MatchStoredWithNew has to join the two.
FieldObject CDEditModeField::EditMode_PlaceItem(int32_t itemId, int64_t parentClientKey, bool isFlip, TileCoord tile) {
    const FieldObject stored = FindPutAway(itemId);
    if (!stored) return AddFieldObject(itemId, parentClientKey, isFlip, tile.x, tile.y);
    const FieldObject parent = GetFieldObjectByClientKey(parentClientKey);
    // FindPutAway returns the original field's own object, which must not change during the edit.
    const FieldObject object = stored->Clone();
    // If the copy has no object with the parent's key, both parent keys become 0.
    object->Parent_ClientKey = parent ? parentClientKey : 0;
    object->Parent_UniqueKey = parent ? parent->FieldObject_UniqueKey() : 0;
    object->isFlip = isFlip;
    object->SetBaseTileCoord(tile);
    // When the player places another object of the same item, it goes beside the one with the latest
    // PlacementClientTime.
    object->PlacementClientTime = VtTimeSystem::UtcNow().Ticks();
    AddFieldObject(object);
    return object;
}

bool CDEditModeField::EditMode_SellFieldObject(const CDFieldObject& fieldObject, CDProfile& profile) {
    // The object is looked up in the copy by its key, and this pointer keeps it alive after it is
    // removed from the field.
    const FieldObject sold = GetFieldObjectByClientKey(fieldObject.FieldObject_ClientKey);
    const Row<DBC_ItemData> item = sold ? sold->ItemData() : nullptr;
    if (!item || sold->IsInvented) return false;
    TellTutorial(sold->Item_ID());
    profile.SellPrice(item->SellPriceType, GradedSellPrice(item->SellPriceValue, sold->Item_ID()));
    RemoveFieldObject(sold.get());
    SellDic.Set(sold->FieldObject_ClientKey, sold);
    return true;
}

bool CDEditModeField::EditMode_SellSkinItem(const Skin& skinItem, CDProfile& profile) {
    const Skin sold = skinItem;  // the argument may be the zone's own slot, which is about to be emptied
    const Row<DBC_ItemData> item = sold ? sold->ItemData() : nullptr;
    if (!item) return false;
    TellTutorial(sold->Item_ID);
    profile.SellPrice(item->SellPriceType, item->SellPriceValue);
    RemoveSkinItem(sold.get());
    SellSkinDic.Add(sold->Item_ClientKey, sold);
    return true;
}

// Example: the original has objects 1, 2 and 3, and the copy has 1, a moved 3 and a new 9. Then 3
// is modified and 9 is new. Object 2 is removed, or only sold if SellDic contains it. The results
// share their objects with the two fields, so they must be cloned before a change.
FieldChanges CDEditModeField::Compare() const {
    FieldChanges changes;
    for (const auto& [key, original] : originalField->FieldObjectDic()) {
        if (!IsSaved(*original)) continue;
        if (const FieldObject* copy = FieldObjectDic().Find(key)) {
            if ((*copy)->IsModifed(*original)) changes.modifiedFieldObjectDic.Set(key, *copy);
        } else if (!SellDic.Contains(key)) {
            changes.removeFieldObjectDic.Set(key, original);
        }
    }
    for (const auto& [key, object] : FieldObjectDic())
        if (!originalField->IsHaveFieldObjectByClientKey(key) && IsSaved(*object))
            changes.newFieldObjectDic.Set(key, object);
    changes.sellFieldObjectDic = SellDic;
    return changes;
}

std::optional<FieldChanges> CDEditModeField::GetEditMode_ModifiedInfo() const {
    const char* step = "";
    try {
        // Thrown inside the try block so that a missing field is reported and returned as nullopt,
        // like the other errors. An edit without changes returns empty dictionaries instead.
        if (!originalField) throw std::logic_error("No field is being edited");
        step = "comparing";
        FieldChanges changes = Compare();
        step = "matching";
        const Dict<int64_t, FieldObject> moves = MatchStoredWithNew(changes);
        FollowMoves(changes.newFieldObjectDic, moves);
        FollowMoves(changes.modifiedFieldObjectDic, moves);
        // Must come after FollowMoves: an object on a replaced table looks moved until its parent
        // key is the old one again. The entry is looked up anew because FollowMoves may have put a
        // clone in its place. The original exists, since each stored object came from
        // originalField.
        for (const auto& [replacedKey, move] : moves) {
            const int64_t key = move->FieldObject_ClientKey;
            const FieldObject* end = changes.modifiedFieldObjectDic.Find(key);
            if (end && !(*end)->IsModifed(*originalField->GetFieldObjectByClientKey(key)))
                changes.modifiedFieldObjectDic.Remove(key);  // the object is back where it was
        }
        return changes;
    } catch (const std::exception& failure) {
        VtUtil::Crash_Exception(Format("CDEditModeField.GetEditMode_ModifiedInfo [ step = {0} ]", step), failure.what(),
                                2);
        return std::nullopt;
    }
}

// Compares the item ids of the skins, not their client keys. Zones that the copy doesn't have are
// ignored.
bool CDEditModeField::GetEditMode_SkinItem_ModifiedInfo() const {
    if (!originalField) return false;
    for (const auto& [zoneId, original] : originalField->ZoneDic) {
        const Zone* copy = ZoneDic.Find(zoneId);
        if (copy && ((*copy)->Skin_Floor->Item_ID != original->Skin_Floor->Item_ID ||
                     (*copy)->Skin_Wall->Item_ID != original->Skin_Wall->Item_ID))
            return true;
    }
    // If a zone's skin was sold and replaced by an equal one, the zone looks unchanged, but the sale must be saved.
    return VtFieldSkinManager::instance && VtFieldSkinManager::instance->HasSkinsTakenOffZones();
}

bool CDEditModeField::RollBackToOriginZoneDic() {
    if (!originalField) return true;
    originalField->UpdateZoneData();
    SkinObjectDic.clear();
    // Each skin is copied, so that the edit doesn't share skin objects with the original field.
    for (const auto& [key, skin] : originalField->SkinObjectDic)
        SkinObjectDic.Set(key, std::make_shared<CDSkinItem>(*skin));
    return true;
}
