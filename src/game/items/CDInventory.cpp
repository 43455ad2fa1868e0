/*
 * Holds the stacks in the player's own bag, a second list of stacks for the guild field, and the
 * unique items. GetStackItemList picks a stack list by the current field, while the Donate methods
 * use the player's own bag wherever the player is. AddStackItem and AddDonateStackItem share
 * AddCount, which tops up a stack, appends new ones, recounts the slots and checks the collection;
 * the removals by count share RemoveCount. The slot methods turn item counts and an expansion step
 * into the observed values for the HUD, in a fixed order, because later steps read earlier values.
 */
#include "game/items/CDInventory.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/collections/VtUtilList.h"
#include "core/state/VtNetworkState.h"
#include "data/text/CDUIPopupList.h"
#include "engine/base/Members.h"
#include "game/edit/VtRequestEdit.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDHudDisplay.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ItemType.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_InvenTapType.h"

DESCRIBE(CDInventory, Context, OBSERVED(InventorySlotExpandID), OBSERVED(IsInventorySlotExpand),
         OBSERVED(CurrentInventorySlotCount), OBSERVED(InventorySlotCount), OBSERVED(CurrentUniqueSlotCount),
         OBSERVED(MaxUniqueSlotCount), OBSERVED(IsDressRoomInvenFull), OBSERVED(IsDressRoomInvenExpand),
         OBSERVED(EnoughtInventoryType), OBSERVED(InventoryProgressValue), FIELD(RemainInventorySlotCount),
         FIELD(RemainUniqueSlotCount), FIELD(SortByItemType), FIELD(ItemSlotCollection))

namespace {

using Stack = CDInventory::Stack;
using Unique = CDInventory::Unique;

// The inventory warns when fewer slots than this are free.
constexpr int32_t EnoughFreeSlots = 6;
// At most this many stacks are added at once, so that an absurd count from the server doesn't use up the memory. The
// last stack takes all remaining items.
constexpr int32_t MostStacksAtOnce = 10'000;

bool IsInGuildField() { return ObjectManager::GetCurFieldType() == FieldType::Association; }

// At least 1, because GetCurrentCountAfterAddItem divides by this, and AppendStacks must take
// something off the count in each round.
int32_t MaxStackOf(Row<DBC_ItemData> item) { return std::max(1, VtUtil::GetItemMaxStack(item)); }

// Stacks and unique items both draw their client keys here, which lets GetItem search both kinds
// by a single key.
int64_t NewItemKey() { return VtKeyGenerator::Instance().NewKey(VtNetworkState::m_userID, "Item_ClientKey"); }

// Returns a copy, so that callers can remove stacks from the list while they go through the
// result. Stacks of equal size keep their order.
std::vector<Stack> SmallestFirst(CDInventory::StackList::Records stacks) {
    std::vector<Stack> sorted(stacks.begin(), stacks.end());
    std::ranges::stable_sort(sorted, {}, [](const Stack& stack) { return stack->Item_Count(); });
    return sorted;
}

// Of several equally small stacks, the first is returned. Null if there are no stacks.
Stack Smallest(CDInventory::StackList::Records stacks) {
    const auto smallest = std::ranges::min_element(stacks, {}, [](const Stack& stack) { return stack->Item_Count(); });
    return smallest == stacks.end() ? nullptr : *smallest;
}

// An item that has no row in the table takes no slot.
bool TakesSlot(const CDInventoryItem& record) {
    const Row<DBC_ItemData> item = record.ItemData();
    return item && item->UseSlot;
}

}  // namespace

CDInventory::CDInventory() : SortByItemType(std::make_shared<CDEnumItemType>()) {}

void CDInventory::Clear() {
    StackItemList.Clear();
    UniqueItemList.Clear();
    DisPlayInventoryCollection.clear();
}

void CDInventory::CopyFrom(const CDInventory& other) {
    ::CopyTo<CDInventory, CDInventory>(*this, other);
    // This member and the three lists aren't in DESCRIBE above, so they are copied by hand. A new
    // member has to be added either there or here.
    dressRoomExpandDataID = other.dressRoomExpandDataID;
    StackItemList = other.StackItemList.Clone();
    GuildStackItemList = other.GuildStackItemList.Clone();
    UniqueItemList = other.UniqueItemList.Clone();
    // The display list still refers to the stacks from before the copy. The next SortByIndex fills
    // it again.
    DisPlayInventoryCollection.clear();
}

// Splits the count into full stacks and a last one with the rest: 25 items with a maximum of 10
// become 10, 10 and 5. Existing stacks aren't touched. A count of zero or less adds nothing and
// succeeds, and an unknown item gives false.
bool CDInventory::AppendStacks(StackList& list, int32_t itemID, int32_t count, eItemState state, bool markNew) {
    if (count <= 0) return true;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    if (!item) return false;
    const int32_t maximum = MaxStackOf(item);
    for (int32_t made = 1; count > 0; ++made) {
        Stack stack = CreateStack(itemID);
        if (!stack) break;
        stack->ItemState = state;
        stack->isNewItem = markNew;
        stack->SetItem_Count(made < MostStacksAtOnce ? std::min(maximum, count) : count);
        count -= stack->Item_Count();
        list.Add(std::move(stack));
    }
    return true;
}

// Makes a stack that belongs to no list yet; the caller sets its count and adds it. Null if the
// item or its type isn't in the tables.
Stack CDInventory::CreateStack(int32_t itemID) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    const Row<DBC_ItemType> itemType = item ? DBC_ItemType::GetData(item->ItemType, true) : nullptr;
    if (!itemType) return nullptr;
    auto stack = std::make_shared<CDInventoryStackItem>();
    stack->Item_ClientKey = NewItemKey();
    stack->Item_ID = itemID;
    // The sort indexes are copied from the tables, so that SortByIndex needn't look up the item's
    // type again.
    stack->Item_TypeSortIndex = itemType->SortIndex;
    stack->Item_SortIndex = item->SortIndex;
    return stack;
}

// Sets the client key but not Item_UniqueKey, which AddUniqItem fills in afterwards.
Unique CDInventory::CreateUniqItem(int32_t itemID) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    if (!item || !DBC_ItemType::GetData(item->ItemType, true)) return nullptr;
    auto unique = std::make_shared<CDInventoryUniqItem>();
    unique->Item_ClientKey = NewItemKey();
    unique->Item_ID = itemID;
    return unique;
}

// Does nothing while the field is being edited, or before the field and the user exist.
// OutsideGuildField also skips the check while the player's home is in the association.
void CDInventory::CheckCollection(int32_t itemID, Collect when) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    CDUser* me = CDUser::Mine();
    if (when == Collect::Never || !objects || objects->isEditMode || !me) return;
    if (when == Collect::Always || !me->Home->isInAssociation()) me->CheckCollectionStatus(itemID);
}

// Fills the smallest stack first and puts the rest into new stacks. With a maximum of 10 and
// stacks of 8 and 10, adding 15 raises the 8 to 10 and appends stacks of 10 and 3.
// GetCurrentCountAfterAddItem predicts the number of new stacks by the same rule, so the two must
// change together.
void CDInventory::AddCount(StackList& list, int32_t itemID, int32_t count, Collect when) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    if (!item) return;
    const Stack smallest = Smallest(list.OfItem(itemID));
    // This can be negative, since the last stack of a huge addition may exceed the maximum. The
    // test below then leaves that stack alone.
    const int32_t topUp = smallest ? std::min(count, MaxStackOf(item) - smallest->Item_Count()) : 0;
    if (topUp > 0) {
        smallest->SetItem_Count(smallest->Item_Count() + topUp);
        // Items that are added while this edit mode flag is set don't count as new.
        // AddCDInventoryItem follows the same rule.
        if (!VtRequest::m_isAddInventoryEditMode) smallest->isNewItem = true;
        count -= topUp;
    }
    // If the top-up took everything, the count is now 0 and no stack is appended.
    AddCDInventoryItem(itemID, count, eItemState::None, list);
    // Guild stacks don't count towards the player's slots, so a change to that list needs no
    // recount.
    if (&list == &StackItemList) RecountMySlots();
    CheckCollection(itemID, when);
}

void CDInventory::AddStackItem(int32_t itemID, int32_t addStack) {
    AddCount(GetStackItemList(), itemID, addStack, Collect::OutsideGuildField);
}

// Adds to the player's own bag even in the guild field, and checks the collection there, too.
void CDInventory::AddDonateStackItem(int32_t itemID, int32_t addStack) {
    AddCount(StackItemList, itemID, addStack, Collect::Always);
}

void CDInventory::AddStackItems(const StackCounts& stackItems) {
    for (const auto& [itemID, count] : stackItems) AddStackItem(itemID, count);
}

bool CDInventory::AddCDInventoryItem(int32_t itemID, int32_t count, eItemState state, StackList& list) {
    return AppendStacks(list, itemID, count, state, !VtRequest::m_isAddInventoryEditMode);
}

// Takes from the smallest stacks first, which frees slots soonest. Removing 5 from stacks of 3 and
// 10 drops the 3 and leaves 8 in the other. If there are fewer items than `count`, they are all
// removed without an error.
void CDInventory::RemoveCount(StackList& list, int32_t itemID, int64_t count) {
    for (const Stack& stack : SmallestFirst(list.OfItem(itemID))) {
        if (count <= 0) return;
        // The count is below this stack's count here, so it fits into 32 bits. An equal count goes
        // on to the lines below, so that no stack is left with 0 items.
        if (count < stack->Item_Count()) return stack->SetItem_Count(stack->Item_Count() - int32_t(count));
        count -= stack->Item_Count();
        list.Remove(stack);
    }
}

void CDInventory::RemoveStackItem(int32_t itemID, int32_t removeStack) {
    RemoveCount(GetStackItemList(), itemID, removeStack);
}

void CDInventory::RemoveDonateStackItem(int32_t itemID, int32_t removeStack) {
    RemoveCount(StackItemList, itemID, removeStack);
}

void CDInventory::RemoveStackItems(const StackCounts& stackItems) {
    for (const auto& [itemID, count] : stackItems) RemoveStackItem(itemID, count);
}

// `holder` supplies the stacks to look for, and `list` is the list that loses them. Both may be
// the same list, because the loop goes through a copy.
void CDInventory::RemoveStacksOf(int32_t itemID, const StackList& holder, StackList& list) {
    for (const Stack& stack : SmallestFirst(holder.OfItem(itemID))) list.Remove(stack);
}

void CDInventory::RemoveStackItemByItemID(int32_t itemID, StackList& list) {
    RemoveStacksOf(itemID, GetStackItemList(), list);
}

void CDInventory::RemoveDonateStackItemByItemID(int32_t itemID, StackList& list) {
    RemoveStacksOf(itemID, StackItemList, list);
}

// Returns the first stack with room, which needn't be the smallest one that AddCount would fill.
// Null if all stacks are full or the item is unknown.
Stack CDInventory::GetAddEnableStackItem(int32_t itemID) const {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    if (!item) return nullptr;
    for (const Stack& stack : GetStackItemList().OfItem(itemID))
        if (stack->Item_Count() < MaxStackOf(item)) return stack;
    return nullptr;
}

// Returns how many new stacks the addition would need, not a number of items. With a maximum of 10
// and a smallest stack of 8, adding 15 leaves 13, and (13 + 9) / 10 rounds up to 2. The sums use
// 64 bits so that a large count can't overflow.
int32_t CDInventory::GetCurrentCountAfterAddItem(int32_t itemID, int32_t addStack) const {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    if (!item) return 0;
    const int64_t maximum = MaxStackOf(item);
    const Stack smallest = Smallest(GetStackItemList().OfItem(itemID));
    const int64_t rest = addStack - (smallest ? std::max<int64_t>(0, maximum - smallest->Item_Count()) : 0);
    return rest > 0 ? int32_t((rest + maximum - 1) / maximum) : 0;
}

bool CDInventory::AddUniqItem(int64_t uniqueKey, int32_t itemID) {
    // A key that is already in the list is refused, so no two items share a unique key. This is
    // the only case that returns false.
    if (GetUniqItemByUniqueKey(uniqueKey)) return false;
    if (Unique unique = CreateUniqItem(itemID)) {
        unique->Item_UniqueKey = uniqueKey;
        UniqueItemList.Add(std::move(unique));
        CheckCollection(itemID, Collect::OutsideGuildField);
    }
    return true;
}

bool CDInventory::RemoveUniqItemByUniqueKey(int64_t key) { return UniqueItemList.Remove(GetUniqItemByUniqueKey(key)); }

// Removes the item only if the key belongs to an item with this ID. A mismatch changes nothing and
// returns false.
bool CDInventory::RemoveUniqItemByUniqueKey(int64_t key, int32_t itemID) {
    const Unique unique = GetUniqItemByUniqueKey(key);
    return unique && unique->Item_ID == itemID && UniqueItemList.Remove(unique);
}

void CDInventory::SetUniqItemAvatarId(int64_t key, int32_t avatarId) {
    if (const Unique unique = GetUniqItemByUniqueKey(key)) unique->AvatarId = avatarId;
}

// For unique items, `list` is ignored, because they are kept in a list of their own. An unknown
// item counts as 0.
int32_t CDInventory::CountIn(const StackList& list, int32_t itemID) const {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    if (!item) return 0;
    return item->IsUnique ? int32_t(UniqueItemList.OfItem(itemID).size()) : list.CountOf(itemID);
}

int32_t CDInventory::GetHaveUniqItemCount(int32_t itemID) const {
    return DBC_ItemData::GetData(itemID, true) ? int32_t(UniqueItemList.OfItem(itemID).size()) : 0;
}

// The answer changes when the player enters or leaves the guild field, so don't keep the reference
// across a change of field.
CDInventory::StackList& CDInventory::GetStackItemList() {
    return IsInGuildField() ? GuildStackItemList : StackItemList;
}

const CDInventory::StackList& CDInventory::GetStackItemList() const {
    return IsInGuildField() ? GuildStackItemList : StackItemList;
}

std::vector<Stack> CDInventory::GetStackItems(int32_t itemID) const {
    return SmallestFirst(GetStackItemList().OfItem(itemID));
}

std::vector<Stack> CDInventory::GetDonateStackItems(int32_t itemID) const {
    return SmallestFirst(StackItemList.OfItem(itemID));
}

// Returns the first stack in the list's order, not the smallest.
Stack CDInventory::GetStackItem(int32_t itemID) const {
    const auto stacks = GetStackItemList().OfItem(itemID);
    return stacks.empty() ? nullptr : stacks.front();
}

// The argument's type chooses the overload: an int32_t is taken as an item ID, an int64_t as a
// client key. Passing a key in the wrong type compiles but searches for something else.
Stack CDInventory::GetStackItem(int64_t clientKey) const {
    return GetStackItemList().Find([&](const auto& stack) { return stack.Item_ClientKey == clientKey; });
}

std::vector<Stack> CDInventory::GetStackItems(int64_t clientKey) const {
    return SmallestFirst(StackItemList.FindAll([&](const auto& stack) { return stack.Item_ClientKey == clientKey; }));
}

std::vector<Stack> CDInventory::GetStackItemsbyItemGroupId(int32_t ItemGroupId) const {
    const auto stacks = StackItemList.OfGroup(ItemGroupId);
    return {stacks.begin(), stacks.end()};
}

std::vector<Stack> CDInventory::UpdateInventoryByItemUseAloneType(Type_ItemUseAloneType type) const {
    return StackItemList.FindAll([&](const auto& stack) {
        const Row<DBC_ItemData> item = stack.ItemData();
        return item && item->UseAloneType == type;
    });
}

// Several stacks of one item give a single row, in the order in which the items first appear.
std::vector<Row<DBC_ItemData>> CDInventory::GetItemIDInventoryByItemUseAloneType(Type_ItemUseAloneType type) const {
    std::vector<Row<DBC_ItemData>> items;
    for (const Stack& stack : UpdateInventoryByItemUseAloneType(type))
        VtUtil::AddItemToCollectionNoDuplicate(items, stack->ItemData());
    return items;
}

Unique CDInventory::GetUniqItemByUniqueKey(int64_t key) const {
    return UniqueItemList.Find([&](const auto& unique) { return unique.Item_UniqueKey == key; });
}

Unique CDInventory::GetUniqItemByClientKey(int64_t key) const {
    return UniqueItemList.Find([&](const auto& unique) { return unique.Item_ClientKey == key; });
}

std::vector<Unique> CDInventory::GetUniqItemByItemID(int32_t itemID) const {
    const auto uniques = UniqueItemList.OfItem(itemID);
    return {uniques.begin(), uniques.end()};
}

std::vector<Unique> CDInventory::GetUniqItemByAvatarID(int32_t avatarId) const {
    return UniqueItemList.FindAll([&](const auto& unique) { return unique.AvatarId == avatarId; });
}

Dict<int64_t, Unique> CDInventory::GetUniqItemClientKeyDic() const {
    auto byKey = Dict<int64_t, Unique>::Empty();
    for (const Unique& unique : UniqueItemList) byKey.Add(unique->Item_ClientKey, unique);
    return byKey;
}

// Tries the stacks of the current field first, then the unique items. Null if neither has the key.
std::shared_ptr<CDInventoryItem> CDInventory::GetItem(int64_t clientKey) const {
    if (Stack stack = GetStackItem(clientKey)) return stack;
    return GetUniqItemByClientKey(clientKey);
}

// Keeps duplicates: two items with the same skin type give two entries. Items without a row are
// left out.
std::vector<Type_ItemCharSkinType> CDInventory::GetIconTypeList(const std::vector<Unique>& items) {
    std::vector<Type_ItemCharSkinType> types;
    for (const Unique& unique : items)
        if (const Row<DBC_ItemData> item = unique->ItemData()) types.push_back(item->SkinType);
    return types;
}

std::vector<Type_ItemCharSkinType> CDInventory::GetIconTypeListByAvatarID(int32_t avatarId) const {
    return GetIconTypeList(GetUniqItemByAvatarID(avatarId));
}

const std::vector<Stack>& CDInventory::SortByIndex(const StackList& list, bool IsCheckFavorite,
                                                   Type_InvenTapType tabType, bool IsReverseSort) {
    // Calculate each stack's sort key only once. Stacks with lower keys come first.
    using SortKey = std::array<int64_t, 8>;
    const int64_t direction = IsReverseSort ? -1 : 1;
    std::vector<std::pair<SortKey, Stack>> shown;
    for (const Stack& stack : list) {
        const Row<DBC_ItemData> item = stack->ItemData();
        if (!item) continue;
        // Max stands for all tabs together, but clothes are left out there.
        if (tabType == Type_InvenTapType::Max ? item->ItemType == Ref_ItemType::CLOTHITEM
                                              : item->InvenTapType != tabType)
            continue;
        // Without IsCheckFavorite, neither new items nor favourites are moved to the front.
        const bool isNew = IsCheckFavorite && stack->isNewItem;
        // A reformed item uses the row of its base item. If the base item is a favourite, the reformed item is, too.
        const bool isFavorite = IsCheckFavorite && VtUtil::IsFavoriteItem(item->ItemId);
        // The parts are compared from left to right, and false comes before true, which is why the
        // flags are negated. Empty stacks go last, then new ones lead, then favourites. A reverse
        // sort flips the parts with `direction`, but not the empty, new and slot flags. Counts are
        // negated to put large stacks first: 10 and 3 become -10 and -3, and in reverse 10 and 3
        // again.
        shown.emplace_back(SortKey{stack->IsEmpty, !isNew, direction * !isFavorite, !item->UseSlot,
                                   direction * stack->Item_TypeSortIndex, direction * stack->Item_SortIndex,
                                   direction * stack->Item_ID, -direction * stack->Item_Count()},
                           stack);
    }
    std::ranges::stable_sort(shown, {}, &std::pair<SortKey, Stack>::first);

    // The result lives in a member, so the next call overwrites what an earlier caller still
    // refers to. Copy it to keep it.
    DisPlayInventoryCollection.clear();
    for (auto& [key, stack] : shown) DisPlayInventoryCollection.push_back(std::move(stack));
    return DisPlayInventoryCollection;
}

const std::vector<Stack>& CDInventory::UpdateInventoryByITemType(Type_InvenTapType tabType) {
    return SortByIndex(GetStackItemList(), true, tabType, false);
}

// Reorders UniqueItemList itself, whereas SortByIndex fills a separate list.
const CDInventory::UniqueList& CDInventory::SortByIndexUniqItems(int32_t charID) {
    const auto keyOf = [&](const CDInventoryUniqItem& unique) -> std::array<int32_t, 5> {
        const Row<DBC_ItemData> item = unique.ItemData();
        // The other parts are zero, but the first one alone puts items without a row at the end.
        if (!item) return {true};
        // New items come first, then those that `charID` can wear, and then the table's order. The
        // item ID settles ties.
        return {false, !unique.isNewItemMark, !item->ReqBodyTypeArray.Contains(Ref_CharData(charID)), item->SortIndex,
                item->ItemId};
    };
    UniqueItemList.Sort([&](const auto& a, const auto& b) { return keyOf(a) < keyOf(b); });
    return UniqueItemList;
}

// Clears the marks in the current field's list; the other stack list keeps its own.
void CDInventory::AllResetInvenItemNewMark() {
    for (const Stack& stack : GetStackItemList()) stack->isNewItem = false;
}

void CDInventory::AllResetUniqItemNewMark() {
    for (const Unique& unique : UniqueItemList) unique->isNewItemMark = false;
}

void CDInventory::SetSlotCountInfo(const StackList& list, int32_t slotExpandID) {
    // The slot values describe the player's own bag, so the guild's stacks must not overwrite
    // them.
    if (&list == &GuildStackItemList) return;
    const auto used = int32_t(std::ranges::count_if(list, [](const Stack& stack) { return TakesSlot(*stack); }));
    SetInventorySlotExpandID(slotExpandID);
    const Row<DBC_InventoryExpandData> step = DBC_InventoryExpandData::GetData(slotExpandID, true);
    // If the table lacks this step, the bag counts as exactly full.
    const int32_t maximum = step ? step->MaxCnt : used;
    // The bag can hold more than its maximum. With 52 used of 50, no slot remains and the progress
    // is 1.04.
    RemainInventorySlotCount = std::max(0, maximum - used);
    SetInventoryProgressValue(maximum > 0 ? float(used) / float(maximum) : 0.0f);
    // Five free slots give the warning, and six don't.
    SetEnoughtInventoryType(RemainInventorySlotCount < EnoughFreeSlots ? Type_EnoughInventory::LackInventory
                                                                       : Type_EnoughInventory::EnoughInventory);
    // Set these two values last. Their setters update the HUD, which reads the values above.
    if (used != CurrentInventorySlotCount()) SetCurrentInventorySlotCount(used);
    // Like the count above, this is set only when it differs, which spares the HUD a needless
    // refresh.
    if (maximum != InventorySlotCount()) SetInventorySlotCount(maximum);
}

void CDInventory::SetUniqueSlotCountInfo(const UniqueList& list, int32_t ExpandDataID) {
    // Clothes that are being worn don't take up a slot in the dressing room.
    const auto used = int32_t(
        std::ranges::count_if(list, [](const Unique& unique) { return !unique->IsEquipItem() && TakesSlot(*unique); }));
    // This must come before SetDressRoomExpandDataID, which compares the count with the maximum to
    // tell whether the room is full.
    SetCurrentUniqueSlotCount(used);
    SetDressRoomExpandDataID(ExpandDataID);
    // Reads the maximum that the call above has just set.
    RemainUniqueSlotCount = MaxUniqueSlotCount() - used;
}

void CDInventory::SetInventorySlotExpandID(const int32_t& step) {
    InventorySlotExpandIDProperty = step;
    // The bag can grow further if the table has a next step: at step 3, this looks for row 4.
    SetIsInventorySlotExpand(DBC_InventoryExpandData::GetData(step + 1, false) != nullptr);
}

void CDInventory::SetCurrentInventorySlotCount(const int32_t& count) {
    CurrentInventorySlotCountProperty = count;
    // The gauge reads the property, so the new value has to be stored first.
    UpdateHudGauge();
}

// With more slots, the bag may no longer be full, so the main menu's warning is refreshed, too.
void CDInventory::SetInventorySlotCount(const int32_t& count) {
    InventorySlotCountProperty = count;
    UpdateHudGauge();
    if (hudDisplay) hudDisplay->InventoryGageInfo->SetInventoryTooltipSubState();
}

void CDInventory::SetDressRoomExpandDataID(const int32_t& step) {
    dressRoomExpandDataID = step;
    SetIsDressRoomInvenExpand(DBC_DressroomExpandData::GetData(step + 1, false) != nullptr);
    // If the table doesn't have this expansion step, no slot is free.
    const Row<DBC_DressroomExpandData> row = DBC_DressroomExpandData::GetData(step, true);
    // In that case the maximum equals the current count, so the line below reports the dressing
    // room as full.
    SetMaxUniqueSlotCount(row ? row->MaxCnt : CurrentUniqueSlotCount());
    SetIsDressRoomInvenFull(CurrentUniqueSlotCount() >= MaxUniqueSlotCount());
}

// The inventory doesn't own the display. Pass null before the display goes away; the HUD updates
// are then skipped.
void CDInventory::SetHudDisplay(CDHudDisplay* display) { hudDisplay = display; }

void CDInventory::UpdateHudGauge() const {
    if (hudDisplay) hudDisplay->InventoryGageInfo->SetValue(CurrentInventorySlotCount());
}
