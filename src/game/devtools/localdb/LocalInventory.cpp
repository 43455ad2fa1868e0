/*
 * Gives, counts, takes and sells a local player's items. Stacked items are kept by item id in
 * m_InventoryItemDict, and unique ones in m_InventoryBuffItemDict under a key per copy.
 * AddItemToInventory turns money items into balances or points, stores what is accepted and mails
 * the rest; bundles send their contents back through it. When ModifiedInfo is set, additions and
 * removals are noted there too, and its lists must still lead the client to the same stock after
 * several changes to one item.
 */
#include "game/devtools/localdb/LocalInventory.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/time/VtTimeSystem.h"
#include "data/rules/ItemGrade.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalMails.h"
#include "game/devtools/localdb/LocalPets.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalPackets.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "game/items/VtUtilItem.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_BookCollection.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_GroupItemData.h"
#include "generated/data/DBC_InvenPreset.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"

namespace LocalDB {

namespace {

Row<DBC_ItemData> FindItem(int32_t itemId) { return DBC_ItemData::GetData(itemId, false); }

// Rounds up: 250 pieces with a stack size of 99 give (250 + 98) / 99 = 3 slots. A stack size below
// 1 counts as 1, which prevents a division by zero.
int64_t SlotsFor(int64_t count, const DBC_ItemData& item) {
    const int64_t most = std::max(1, VtUtil::GetItemMaxStack(&item));
    return (count + most - 1) / most;
}

// Finds the step whose price type is DEFAULT, which is the one a new player starts with. If there
// is none, InitInventory leaves the matching values untouched.
template <class Expansion>
Row<Expansion> FirstStep() {
    for (const Row<Expansion> step : Expansion::GetAll())
        if (step->BuyPriceType == Ref_PriceType::DEFAULT) return step;
    return nullptr;
}

// Checks no limits, so callers must decide first whether the items may go in. An existing stack
// stops at the largest int32_t instead of overflowing.
void AddStack(VtDBInventory& inventory, int32_t itemId, int32_t count) {
    if (VtDBItem* stack = inventory.m_InventoryItemDict.Find(itemId)) {
        const int32_t before = std::exchange(stack->ItemStackCount, SaturatingAdd(stack->ItemStackCount, count));
        if (inventory.ModifiedInfo) AddUpdateStackList(*inventory.ModifiedInfo, itemId, before, stack->ItemStackCount);
        return;
    }
    VtDBItem& stack = inventory.m_InventoryItemDict[itemId];
    stack.Item_ID = itemId;
    stack.ItemStackCount = count;
    if (!inventory.ModifiedInfo) return;
    // The client handles AddItemList, then RemoveItemList, and then UpdateStackList. An item in RemoveItemList must be
    // added through UpdateStackList, or the client would remove it again.
    if (inventory.ModifiedInfo->RemoveItemList.Contains(itemId))
        AddUpdateStackList(*inventory.ModifiedInfo, itemId, 0, count);
    else
        inventory.ModifiedInfo->AddItemList.push_back(stack);
}

// Pays out the contents of `count` bundles at once. Items go through AddItemToInventory, so a
// bundle inside a bundle is opened as well, and the tables must not let a bundle contain itself.
void OpenBundle(VtDBUser& user, const DBC_ItemData& bundle, int32_t count, ResLevelUpInfo* levelUpInfo) {
    // Multiplies in 64 bits and then clamps, so that many bundles with large values can't wrap
    // around to a negative amount.
    const auto each = [count](int64_t value) { return SaturateToInt32(value * count); };
    AddGold(*user.Profile, int64_t(bundle.GetGoldValue) * count);
    AddCash(*user.Profile, each(bundle.GetPayCashValue));
    AddCashfree(*user.Profile, each(bundle.GetFreeCashValue));
    AddHeart(*user.Profile, each(bundle.GetHeartValue));
    AddStarJewel(*user.Profile, each(bundle.GetStarJewelValue));
    // Each pet is a record of its own, so pets are given one by one and not as an amount.
    for (int32_t i = 0; i < count && bundle.GetPetId > 0; ++i) {
        const VtDBPet& pet = GivePet(*user.PetHouse, bundle.GetPetId);
        if (user.Inventory->ModifiedInfo) user.Inventory->ModifiedInfo->AddPetList.push_back(pet);
    }
    // The two arrays are paired by index, and entries without a partner are skipped. Passing false
    // keeps the storage limits in force, so contents that are refused go to the mailbox.
    for (size_t i = 0; i < std::min(bundle.GetItemIdArray.size(), bundle.GetItemValueArray.size()); ++i)
        AddItemToInventory(user, bundle.GetItemIdArray[i], each(bundle.GetItemValueArray[i]), false, levelUpInfo);
}

// Returns the keys of an item's unworn copies.
std::vector<int64_t> FindUnworn(const VtDBInventory& inventory, int32_t itemId) {
    std::vector<int64_t> keys;
    for (const auto& [key, item] : inventory.m_InventoryBuffItemDict)
        if (item.Item_ID == itemId && item.AvatarId == 0) keys.push_back(key);
    return keys;
}

// The 64-bit result lets SellStackItem multiply by the count without overflowing int32_t.
int64_t PriceOf(const DBC_ItemData& item, int32_t itemId) { return GradedSellPrice(item.SellPriceValue, itemId); }

}  // namespace

// An unknown step is stored too, but the slot count then keeps its old value.
void SetInventoryExpandId(VtDBInventory& inventory, int32_t invenId) {
    inventory.InventorySlotExpandID = invenId;
    if (const auto step = DBC_InventoryExpandData::GetData(invenId, false)) inventory.InventorySlotCount = step->MaxCnt;
}

// Here an unknown step sets the slot count to 0, unlike in SetInventoryExpandId.
void SetDressRoomExpandId(VtDBInventory& inventory, int32_t dressroomId) {
    inventory.DressRoomExpandDataID = dressroomId;
    const Row<DBC_DressroomExpandData> step = DBC_DressroomExpandData::GetData(dressroomId, false);
    inventory.DressRoomSlotCount = step ? step->MaxCnt : 0;
}

// The player's character must be chosen before this call, since preset clothes are given only for
// its Char_ID. Other preset items go to every character and ignore the slot limits.
void InitInventory(VtDBUser& user) {
    VtDBInventory& inventory = *user.Inventory;
    if (const auto step = FirstStep<DBC_InventoryExpandData>()) SetInventoryExpandId(inventory, step->InvenId);
    if (const auto step = FirstStep<DBC_DressroomExpandData>()) SetDressRoomExpandId(inventory, step->DressroomId);
    if (const auto step = FirstStep<DBC_MarketExpandData>()) user.Market->MarketExpandId = step->MarketId;
    for (const Row<DBC_InvenPreset> preset : DBC_InvenPreset::GetAll()) {
        const Row<DBC_ItemData> item = FindItem(preset->ItemId);
        if (!item) continue;
        if (item->ItemType != Ref_ItemType::CLOTHITEM) {
            AddItemToInventory(user, preset->ItemId, preset->ItemValue, true);
            continue;
        }
        if (preset->CharId != user.Char->Char_ID) continue;
        for (int32_t i = 0; i < preset->ItemValue; ++i) {
            // Made anew for each copy, because AddUniqItem refuses a key that is already stored. A
            // shared record would leave the player with a single copy.
            VtDBUniqItem cloth = MakeUniqItem(preset->ItemId);
            if (preset->IsEquip) AddEquipItem(*user.Char, cloth);
            AddUniqItem(inventory, cloth);
        }
    }
}

bool IsUniqueItem(int32_t itemId) {
    const Row<DBC_ItemData> item = FindItem(itemId);
    return item && item->IsUnique;
}

// These are the types that AddMoneyByItemID pays out, and the two lists must stay in step. Such
// items are never stored by AddItemToInventory, so the checks for room and for stock refuse them.
bool IsMoneyItem(int32_t itemId) {
    using enum Ref_ItemType;
    const Row<DBC_ItemData> item = FindItem(itemId);
    if (!item) return false;
    const Ref_ItemType type = item->ItemType;
    return type == MONEYITEM || type == GETGOLDITEM || type == GETCASHITEM || type == GETHEARTITEM ||
           type == GETEXPITEM || type == GETGFITEM;
}

// For unique items this counts just the copies that no avatar wears.
int32_t GetItemCount(const VtDBUser& user, int32_t itemId) {
    if (IsUniqueItem(itemId)) return int32_t(FindUnworn(*user.Inventory, itemId).size());
    const VtDBItem* stack = user.Inventory->m_InventoryItemDict.Find(itemId);
    return stack ? stack->ItemStackCount : 0;
}

// A missing stack gives false even for a count of 0. SubtractItem relies on this when it uses the
// stack without a null check.
bool IsEnoughItemCount(const VtDBInventory& inventory, int32_t itemId, int32_t count) {
    if (IsMoneyItem(itemId)) return false;
    if (IsUniqueItem(itemId)) return std::ssize(FindUnworn(inventory, itemId)) >= count;
    const VtDBItem* stack = inventory.m_InventoryItemDict.Find(itemId);
    return stack && stack->ItemStackCount >= count;
}

// Items that are unknown or don't use slots are left out. The sum is built in 64 bits and clamped
// at the end.
int32_t GetStackItemTotalSlotCount(const VtDBInventory& inventory) {
    int64_t slots = 0;
    for (const auto& [itemId, stack] : inventory.m_InventoryItemDict)
        if (const Row<DBC_ItemData> item = FindItem(itemId); item && item->UseSlot)
            slots += SlotsFor(stack.ItemStackCount, *item);
    return SaturateToInt32(slots);
}

bool IsAddItemToInventory(const VtDBUser& user, int32_t itemId, int32_t count) {
    const VtDBInventory& inventory = *user.Inventory;
    const Row<DBC_ItemData> item = FindItem(itemId);
    if (!item || IsMoneyItem(itemId)) return false;
    // `count` plays no part for unique items: the question is whether one more copy fits.
    // AddItemToInventory therefore asks again for each copy.
    if (item->IsUnique) {
        // Equipped clothes stay in the dictionary but take no dress room slot, so they are
        // subtracted. With 12 copies, 4 of them equipped, 8 slots are in use.
        const int64_t stored =
            int64_t(inventory.m_InventoryBuffItemDict.size()) - int64_t(user.Char->EquipItemDic.size());
        return stored < inventory.DressRoomSlotCount;
    }
    if (!item->UseSlot) return true;
    // Limited items follow their own limit, and the free slots aren't checked for them.
    if (item->IsLimit) return IsEnoughLimitCount(user, itemId, count, true);
    const VtDBItem* stack = inventory.m_InventoryItemDict.Find(itemId);
    if (!stack)
        return inventory.InventorySlotCount >= SlotsFor(count, *item) - 1 + GetStackItemTotalSlotCount(inventory);
    // Only the partly filled slot matters here. With 250 pieces and a stack size of 99, it holds
    // 52, so 40 more make 92 and still fit into one slot. They are then accepted without a look at
    // the slot count.
    const int64_t slots = SlotsFor(int64_t(stack->ItemStackCount % VtUtil::GetItemMaxStack(item)) + count, *item);
    return slots <= 1 || inventory.InventorySlotCount >= slots - 1 + int64_t(inventory.m_InventoryItemDict.size());
}

// False means that nothing was paid out, and the caller has to store the item itself.
bool AddMoneyByItemID(VtDBUser& user, int32_t itemId, int32_t count, ResLevelUpInfo* levelUpInfo) {
    const Row<DBC_ItemData> item = FindItem(itemId);
    // An unknown item is given the type Max, which leads to the default case without reading the
    // null row.
    switch (item ? item->ItemType : Ref_ItemType::Max) {
        case Ref_ItemType::MONEYITEM:
            OpenBundle(user, *item, count, levelUpInfo);
            return true;
        case Ref_ItemType::GETGOLDITEM:
            AddGold(*user.Profile, count);
            return true;
        case Ref_ItemType::GETCASHITEM:
            // The cash from such an item goes to the free balance. Paid cash comes only from
            // bundles here.
            AddCashfree(*user.Profile, count);
            return true;
        case Ref_ItemType::GETHEARTITEM:
            AddHeart(*user.Profile, count);
            return true;
        case Ref_ItemType::GETEXPITEM:
            AddUserExp(user, count, levelUpInfo);
            return true;
        case Ref_ItemType::GETGFITEM:
            // The count is the number of points, and the item's row names the villager who gets
            // them.
            AddGFExp(*user.GFInfo, item->GFTargetNpcId, count);
            return true;
        default:
            return false;
    }
}

// Nothing is lost when storage is full: refused items are mailed, and IsAddPost notes that there
// is new mail. `ignoreMaxCheck` skips the limits. Counts below 1 do nothing.
void AddItemToInventory(VtDBUser& user, int32_t itemId, int32_t count, bool ignoreMaxCheck, ResLevelUpInfo* levelUpInfo,
                        int32_t skinColorIdA, int32_t skinColorIdB) {
    VtDBInventory& inventory = *user.Inventory;
    const Row<DBC_ItemData> item = FindItem(itemId);
    if (!item) return LogWarning(Format("A local player can't get the unknown item {0}.", itemId));
    if (count < 1 || AddMoneyByItemID(user, itemId, count, levelUpInfo)) return;
    const auto notePost = [&inventory] {
        if (inventory.ModifiedInfo) inventory.ModifiedInfo->IsAddPost = true;
    };
    if (!item->IsUnique) {
        // A stack is stored or mailed as a whole and isn't split between bag and mailbox.
        if (ignoreMaxCheck || IsAddItemToInventory(user, itemId, count)) return AddStack(inventory, itemId, count);
        VtDBItem stack;
        stack.Item_ID = itemId;
        stack.ItemStackCount = count;
        AddPost(*user.PostBox, Ref_MailBox::Mailbox_Inven_Fail, stack, count);
        return notePost();
    }
    for (int32_t i = 0; i < count; ++i) {
        const VtDBUniqItem cloth = MakeUniqItem(itemId, skinColorIdA, skinColorIdB);
        // Checked again for each copy, because every stored one takes up room. With one free slot
        // and a count of 3, the first copy is stored and the other two are mailed.
        if (ignoreMaxCheck || IsAddItemToInventory(user, itemId, 1)) {
            AddUniqItem(inventory, cloth);
            continue;
        }
        AddPost(*user.PostBox, Ref_MailBox::Mailbox_Dressroom_Fail, cloth);
        notePost();
    }
}

// Ignores the slot limits and sends no mail, so a full bag still takes the item. It fails only for
// an unknown item.
bool AddItem(VtDBUser& user, const VtDBItem& item, ResLevelUpInfo* levelUpInfo) {
    if (!FindItem(item.Item_ID)) return false;
    if (!AddMoneyByItemID(user, item.Item_ID, item.ItemStackCount, levelUpInfo))
        AddStack(*user.Inventory, item.Item_ID, item.ItemStackCount);
    return true;
}

// A key that is already stored changes nothing, and ModifiedInfo isn't told of an addition that
// didn't happen.
bool AddUniqItem(VtDBInventory& inventory, const VtDBUniqItem& item) {
    if (!inventory.m_InventoryBuffItemDict.Add(item.Item_UniqueKey, item)) return false;
    if (inventory.ModifiedInfo) inventory.ModifiedInfo->AddUniqItemList.push_back(item);
    return true;
}

// A color id of 0 means the item's own color from the table. For an unknown item, the copy still
// gets a key, but passed colors aren't applied.
VtDBUniqItem MakeUniqItem(int32_t itemId, int32_t skinColorIdA, int32_t skinColorIdB) {
    VtDBUniqItem item;
    item.Item_ID = itemId;
    item.Item_UniqueKey = VtKeyGenerator::Instance().NewKey();
    if (const Row<DBC_ItemData> row = FindItem(itemId)) {
        item.SkinColorIdA = skinColorIdA ? skinColorIdA : row->SkinColorAId;
        item.SkinColorIdB = skinColorIdB ? skinColorIdB : row->SkinColorBId;
    }
    return item;
}

// The time runs from now, so a second use restarts the buff and doesn't add to the time left. The
// flag is combined with OR to keep the other bits of the state.
void SetBuffEndTime(VtDBUniqItem& item, int32_t buffSeconds) {
    item.BuffEndTime = VtTimeSystem::UtcNow() + std::chrono::seconds(buffSeconds);
    item.ItemState = eItemState(int32_t(item.ItemState) | int32_t(eItemState::IsUseItem));
}

// Takes the full count or nothing. A negative count is refused, since subtracting it would add
// items.
bool SubtractItem(VtDBInventory& inventory, int32_t itemId, int32_t count) {
    if (count < 0 || !IsEnoughItemCount(inventory, itemId, count)) return false;
    if (IsUniqueItem(itemId)) {
        std::vector<int64_t> keys = FindUnworn(inventory, itemId);
        // The check above ensures that there are at least `count` keys, so this only shortens the
        // list. The keys are a copy, which allows the loop to remove entries from the dictionary.
        keys.resize(size_t(count));
        for (const int64_t key : keys) RemoveUniqItem(inventory, key);
        return true;
    }
    VtDBItem& stack = *inventory.m_InventoryItemDict.Find(itemId);
    const int32_t before = std::exchange(stack.ItemStackCount, stack.ItemStackCount - count);
    if (stack.ItemStackCount > 0) {
        if (inventory.ModifiedInfo) AddUpdateStackList(*inventory.ModifiedInfo, itemId, before, stack.ItemStackCount);
        return true;
    }
    // An empty stack is removed, so an item in the dictionary means that the player owns some of
    // it.
    inventory.m_InventoryItemDict.Remove(itemId);
    if (inventory.ModifiedInfo) {
        inventory.ModifiedInfo->RemoveItemList.push_back(itemId);
        // The client handles updates after removals, so an earlier update left here would bring
        // the item back. If a stack goes from 10 to 4 and then to 0, the update to 4 has to go.
        inventory.ModifiedInfo->UpdateStackList.Remove(itemId);
    }
    return true;
}

bool RemoveUniqItem(VtDBInventory& inventory, int64_t itemUniqueKey) {
    if (!inventory.m_InventoryBuffItemDict.Remove(itemUniqueKey)) return false;
    if (inventory.ModifiedInfo) inventory.ModifiedInfo->RemoveUniqItemList.push_back(itemUniqueKey);
    return true;
}

// The items are taken before the money is paid, so a failed sale pays nothing.
bool SellStackItem(VtDBUser& user, int32_t itemId, int32_t count) {
    const Row<DBC_ItemData> item = FindItem(itemId);
    if (!item || count < 1 || !SubtractItem(*user.Inventory, itemId, count)) return false;
    VtNetFunction::AddMoney(*user.Profile, item->SellPriceType, PriceOf(*item, itemId) * count);
    return true;
}

bool SellUniqItem(VtDBUser& user, int64_t itemUniqueKey) {
    const VtDBUniqItem* cloth = user.Inventory->m_InventoryBuffItemDict.Find(itemUniqueKey);
    const Row<DBC_ItemData> item = cloth ? FindItem(cloth->Item_ID) : nullptr;
    // A missing copy also leaves `item` null, so the first test protects the use of `cloth`.
    // Clothes worn by an avatar or by the character can't be sold.
    if (!item || cloth->AvatarId != 0 || IsEquipItem(*user.Char, itemUniqueKey)) return false;
    // The price must be worked out before the removal, because `cloth` points into the dictionary
    // and its record is gone afterwards.
    VtNetFunction::AddMoney(*user.Profile, item->SellPriceType, PriceOf(*item, cloth->Item_ID));
    return RemoveUniqItem(*user.Inventory, itemUniqueKey);
}

// Adds items but takes none out, so an item stays collected after the player sells it. The first
// test also prevents duplicates if several entries need the same item.
void UpdateCollections(VtDBUser& user) {
    List<int32_t>& collected = user.Inventory->CollectedItemIDList;
    for (const Row<DBC_BookCollection> entry : DBC_BookCollection::GetAll())
        if (!collected.Contains(entry->ReqItemId) && GetItemCurrentCount(user, entry->ReqItemId, false) > 0)
            collected.push_back(entry->ReqItemId);
}

// Counts entries and not distinct items: if two entries of a book need the same item, collecting
// it adds 2.
int32_t CountCollected(const VtDBInventory& inventory, int32_t bookId) {
    int32_t count = 0;
    for (const Row<DBC_BookCollection> entry : DBC_BookCollection::GetAll())
        count += entry->BookId == bookId && inventory.CollectedItemIDList.Contains(entry->ReqItemId);
    return count;
}

// `grade` is a minimum, so with 3, members of grade 3 and above are returned. An unknown group
// gives an empty list.
List<int32_t> GetGroupItemID(int32_t groupId, int32_t grade) {
    auto itemIds = List<int32_t>::Empty();
    for (const Row<DBC_GroupItemData> member : DBC_GroupItemData::GetAll())
        if (member->ItemGroupId == groupId && member->Grade >= grade) itemIds.push_back(member->ItemId);
    return itemIds;
}

// The clothes stay in the inventory and count as unworn again for FindUnworn and for sales. The
// accessory slot is reset along with the avatar, and nothing is noted in ModifiedInfo.
void UnequipByAvatarId(VtDBInventory& inventory, int32_t avatarId) {
    for (auto& [key, item] : inventory.m_InventoryBuffItemDict) {
        if (item.AvatarId != avatarId) continue;
        item.AvatarId = 0;
        item.AccessorySlot = {};
    }
}

}  // namespace LocalDB
