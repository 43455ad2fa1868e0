/*
 * Checks CDInventory against a small set of item tables written here as SQL. A test loads records
 * with SetByDB, changes them through direct calls or through ModifiedInfo, and then reads the
 * lists of stacks and unique items. StacksOf and IdsOf reduce these lists to plain numbers, so the
 * expectations pin down the order as well as the content. The cases of a loop share one bag, and a
 * new Login replaces what the case before left in it. Other tests cover the guild's list, free
 * slots, the HUD, the collection books and copies.
 */
#include "game/edit/VtRequestEdit.h"
#include "game/field/HomeTables.h"
#include "game/hud/CDHudDisplay.h"
#include "game/items/CDInventory.h"
#include "game/player/NewPlayer.h"
#include "generated/enums/Type_InvenTapType.h"
#include "generated/net/dbitems.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"

namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using Counts = std::vector<int32_t>;
using StackChanges = ModifiedInfo<int32_t, UserStackItem>;

// Unknown has no row in ItemData. Typeless has one, but its ItemType 2 is missing from the
// ItemType table.
enum : int32_t { Wood = 1, Stone = 2, Ticket = 3, Potion = 4, Dress = 10, Suit = 11, Typeless = 20, Unknown = 99 };

// Wood has a MaxStack of 0, for which the tests expect stacks of 99, while Stone stops at 10.
// Ticket has UseSlot 0 and takes up no bag slot. In both expansion tables row 0 is the starting
// size and row 1 the last, so one step reaches the end. Several tests depend on each of these
// numbers.
const std::string Tables = R"(
    INSERT INTO ItemType (Value, SortIndex) VALUES (0, 2), (1, 1), (3, 3);
    INSERT INTO ItemData (ItemId, ItemType, UseSlot, MaxStack, InvenTapType, SortIndex, ItemGroupId) VALUES
        (1, 0, 1, 0, 3, 2, 7), (2, 0, 1, 10, 3, 1, 7), (3, 1, 0, 0, 4, 1, 0), (4, 1, 1, 0, 4, 5, 0), (20, 2, 1, 0, 2, 1, 0);
    INSERT INTO ItemData (ItemId, ItemType, UseSlot, IsUnique, ReqBodyType, IsSkinColorA, SkinColorAId, SortIndex) VALUES
        (10, 3, 1, 1, '100', 1, 55, 2), (11, 3, 1, 1, '200', 0, 66, 1);
    INSERT INTO InventoryExpandData (InvenId, MaxCnt) VALUES (0, 8), (1, 20);
    INSERT INTO DressroomExpandData (DressroomId, MaxCnt) VALUES (0, 2), (1, 5);
    INSERT INTO BookCollection (BookCollectionId, BookId, ReqItemId) VALUES (1, 70, 1), (2, 70, 2), (3, 70, 10);
)";

UserStackItem StackRecord(int32_t itemId, int32_t count) {
    UserStackItem record;
    record.itemId = itemId;
    record.count = count;
    return record;
}

// With avatarId 0 nobody wears the garment, so it takes up a dressroom slot. The slot counts below
// depend on this default.
UserDressroomItem ClothRecord(int64_t key, int32_t itemId, int32_t avatarId = 0) {
    UserDressroomItem record;
    record.id = key;
    record.itemId = itemId;
    record.avatarId = avatarId;
    return record;
}

// The counts of an item's stacks in list order. A negative count means that the stack is marked as new.
Counts StacksOf(const CDInventory::StackList& list, int32_t itemId) {
    Counts counts;
    for (const auto& stack : list)
        if (stack->Item_ID == itemId) counts.push_back(stack->isNewItem ? -stack->Item_Count() : stack->Item_Count());
    return counts;
}

// Keeps the list order and repeats an item for each of its stacks, so 100 Wood gives two entries.
template <class Items>
std::vector<int32_t> IdsOf(const Items& items) {
    std::vector<int32_t> ids;
    for (const auto& item : items) ids.push_back(item->Item_ID);
    return ids;
}

class InventoryModel : public ModelTest {
protected:
    void SetUp() override {
        ModelTest::SetUp();
        Open(Tables);
    }
    // Replaces the bag's own records. Both dictionaries are keyed as the records are: stacks by
    // item id, clothes by their unique key, so two clothes need different keys.
    void Login(const Dict<int32_t, int32_t>& counts, const List<UserDressroomItem>& clothes = {}) {
        auto stacks = Dict<int32_t, UserStackItem>::Empty();
        for (const auto& [itemId, count] : counts) stacks.Set(itemId, StackRecord(itemId, count));
        auto uniques = Dict<int64_t, UserDressroomItem>::Empty();
        for (const UserDressroomItem& cloth : clothes) uniques.Set(cloth.id, cloth);
        // The default record gives the starting sizes of 8 bag slots and 2 dressroom slots. It
        // can't be left out, because SetByDB with a null pointer here keeps the old stacks.
        const UserGameData steps;
        bag.SetByDB(stacks, uniques, &steps);
    }
    Counts Mine(int32_t itemId) const { return StacksOf(bag.StackItemList, itemId); }

    CDInventory bag;
};

// Adding fills the open stack first and then starts others, and each stack that grew is marked as
// new. For example, 179 is 99 and 80. Adding 30 puts 19 on the 80 and opens a stack of 11, which
// gives 99, -99, -11. Removing more than is held ends at zero.
TEST_F(InventoryModel, AddsAndRemovesCounts) {
    const struct {
        int32_t held, change;
        Counts expected;
    } cases[] = {{0, 150, {-99, -51}}, {179, 30, {99, -99, -11}}, {198, 10, {99, 99, -10}}, {90, 150, {-99, -99, -42}},
                 {90, 9, {-99}},       {150, -100, {50}},         {150, -51, {99}},         {150, -1000, {}}};
    for (const auto& c : cases) {
        Login({{Wood, c.held}, {Stone, 3}});
        const size_t before = bag.StackItemList.size();
        // Must be asked before the change, since it predicts how many stacks the change will open.
        const int32_t promised = bag.GetCurrentCountAfterAddItem(Wood, c.change);
        c.change > 0 ? bag.AddStackItem(Wood, c.change) : bag.RemoveStackItem(Wood, -c.change);
        EXPECT_THAT(Mine(Wood), ElementsAreArray(c.expected)) << c.held << " " << c.change;
        EXPECT_EQ(bag.GetItemCount(Wood), std::max(0, c.held + c.change));
        // The extra one is the stack of 3 Stones, which is in group 7 too.
        EXPECT_EQ(bag.GetStackItemsbyItemGroupId(7).size(), c.expected.size() + 1);
        if (c.change > 0) EXPECT_EQ(size_t(promised), bag.StackItemList.size() - before);
    }

    // In this mode added items get no new mark, so 3 and 10 Stones become 10 and 3 without a minus
    // sign. The flag is static and would affect later tests if it stayed set. The negative amounts
    // that follow change nothing in either direction.
    VtRequest::m_isAddInventoryEditMode = true;
    bag.AddStackItem(Stone, 10);
    VtRequest::m_isAddInventoryEditMode = false;
    bag.AddStackItem(Stone, -2);
    bag.RemoveStackItem(Stone, -2);
    EXPECT_THAT(Mine(Stone), ElementsAre(10, 3));

    // At 10 to a stack, INT32_MAX Stones would need over 214 million stacks. The list stops at
    // 10,000, while GetItemCount still reports the full number.
    Login({{Unknown, 1}, {Typeless, 1}, {Stone, INT32_MAX}});
    EXPECT_EQ(bag.GetItemCount(Stone), INT32_MAX);
    EXPECT_EQ(bag.StackItemList.size(), 10'000u);
}

TEST_F(InventoryModel, CountsSlots) {
    // 100 Wood takes two slots and the Tickets none, so 2 of 8 are used and the progress is 0.25.
    // One Stone then brings the free slots from 6 to 5, which already counts as a lack of space.
    Login({{Wood, 100}, {Ticket, 5}}, {ClothRecord(1, Dress), ClothRecord(2, Dress, 1)});
    EXPECT_THAT((std::array{bag.CurrentInventorySlotCount(), bag.RemainInventorySlotCount}), ElementsAre(2, 6));
    EXPECT_EQ(bag.InventoryProgressValue(), 0.25f);
    EXPECT_EQ(bag.EnoughtInventoryType(), Type_EnoughInventory::EnoughInventory);
    EXPECT_TRUE(bag.IsInventorySlotExpand());
    bag.AddStackItem(Stone, 1);
    EXPECT_EQ(bag.EnoughtInventoryType(), Type_EnoughInventory::LackInventory);

    // The second Dress is worn by avatar 1 and takes no slot. Taking it off fills both slots, but
    // the test refreshes the count with UpdateUniqueSlotCountInfo before it reads the result. Step
    // 1 allows 5 clothes and has no step after it.
    EXPECT_EQ(bag.RemainUniqueSlotCount, 1);
    bag.SetUniqItemAvatarId(2, 0);
    bag.UpdateUniqueSlotCountInfo();
    EXPECT_TRUE(bag.IsDressRoomInvenFull());
    bag.SetDressRoomExpandDataID(1);
    EXPECT_FALSE(bag.IsDressRoomInvenFull());
    EXPECT_FALSE(bag.IsDressRoomInvenExpand());

    // The table of bag sizes has no row 7. A bag of unknown size counts as full.
    bag.Clear();
    bag.SetSlotCountInfo(bag.StackItemList, 7);
    EXPECT_EQ(bag.InventoryProgressValue(), 0);
    EXPECT_EQ(bag.EnoughtInventoryType(), Type_EnoughInventory::LackInventory);
}

TEST_F(InventoryModel, AppliesStackChangesToTheListOfTheirRecordsAnywhere) {
    for (FieldType place : {FieldType::Velmora, FieldType::Association}) {
        // Records are loaded in Velmora on both passes, so only the place where the changes arrive
        // differs.
        Show(FieldType::Velmora);
        Login({{Wood, 10}, {Stone, 25}, {Potion, 1}});
        bag.SetByDB(List<GuildStackItem>{{Wood, 500}, {Potion, 2}}, false);
        Show(place);
        // An added record carries an amount to add, so Wood goes from 10 to 15. An updated record
        // carries the new total: Stone falls from 25 to 12, which uses up the stack of 5 and takes
        // 8 off the first 10.
        const StackChanges own{
            .added = {{Wood, StackRecord(Wood, 5)}}, .updated = {{Stone, StackRecord(Stone, 12)}}, .removed = {Potion}};
        bag.SetByModifiedInfo(&own);
        const ModifiedInfo<int32_t, GuildStackItem> guild{.updated = {{Wood, {Wood, 100}}}};
        bag.SetByModifiedInfo(&guild);
        EXPECT_THAT(Mine(Stone), ElementsAre(2, 10));
        bag.UpateRemoveStackItems({{Stone, 2}});

        EXPECT_THAT(Mine(Wood), ElementsAre(-15));
        EXPECT_THAT(Mine(Stone), ElementsAre(10));
        EXPECT_THAT(Mine(Potion), IsEmpty());
        // GetItemCount reads the guild's list in the Association and the player's own list
        // elsewhere. The changes themselves follow the type of their record, whatever the place.
        const bool inGuild = place == FieldType::Association;
        EXPECT_EQ(bag.GetItemCount(Wood), inGuild ? 100 : 15);
        EXPECT_EQ(bag.GetItemCount(Potion), inGuild ? 2 : 0);
        EXPECT_EQ(bag.CurrentInventorySlotCount(), 2);
    }
    // The place is still Association, so this call must leave the player's own list alone.
    bag.AddStackItem(Ticket, 1);
    EXPECT_EQ(bag.GetMyItemCount(Ticket), 0);

    bag.SetByDB({}, {}, nullptr);
    EXPECT_EQ(bag.GetMyItemCount(Wood), 15);
}

// A purchase reports the guild's total, not the amount bought. The difference goes onto a stack
// with room and isn't split at 99: 139 is 99 and 40, and a total of 250 makes the 40 a 151. With
// only full stacks a new one opens, and an unchanged total marks nothing.
TEST_F(InventoryModel, AGuildPurchaseSetsTheTotal) {
    const struct {
        int32_t held;
        Counts totals, expected;
    } cases[] = {
        {139, {250}, {99, -151}}, {198, {250}, {99, 99, -52}}, {139, {250, 260}, {99, -161}}, {198, {198}, {99, 99}}};
    for (const auto& c : cases) {
        bag.SetByDB(List<GuildStackItem>{{Wood, c.held}}, false);
        for (int32_t total : c.totals) bag.SetByDB(List<GuildStackItem>{{Wood, total}}, true);
        EXPECT_THAT(StacksOf(bag.GuildStackItemList, Wood), ElementsAreArray(c.expected)) << c.held;
    }
}

TEST_F(InventoryModel, KeepsUniqueItemsByTheirKeys) {
    Login({}, {ClothRecord(1, Dress), ClothRecord(2, Suit), ClothRecord(3, Unknown)});
    // The Suit's color is 0 although its row names 66, because its IsSkinColorA is 0.
    const auto dress = bag.GetUniqItemByUniqueKey(1);
    EXPECT_THAT((std::array{dress->SkinColorIdA(), bag.GetUniqItemByUniqueKey(2)->SkinColorIdA()}), ElementsAre(55, 0));
    EXPECT_FALSE(bag.AddUniqItem(1, Suit));

    UserDressroomItem dyed = ClothRecord(1, Dress, 3);
    dyed.skinColorIdA = 9;
    const ModifiedInfo<int64_t, UserDressroomItem> changes{.added = {{4, ClothRecord(4, Suit)}},
                                                           .updated = {{1, dyed}}};
    bag.SetByModifiedInfo(&changes);
    // An update changes the existing object, so pointers and client keys that others hold stay
    // valid.
    EXPECT_EQ(bag.GetItem(dress->Item_ClientKey), dress);
    EXPECT_EQ(dress->SkinColorIdA(), 9);
    EXPECT_FALSE(dress->isNewItemMark);
    EXPECT_THAT(bag.GetUniqItemByAvatarID(3), ElementsAre(dress));
    EXPECT_EQ(bag.GetItemCount(Suit), 2);
    // New items come before items that fit the body. All other items come last.
    EXPECT_THAT(IdsOf(bag.SortByIndexUniqItems(100)), ElementsAre(Suit, Dress, Suit));

    bag.UpdateUseItems({}, {{1, Dress}});
    EXPECT_EQ(dress->ItemState, eItemState::IsUseItem);
    // A removal needs both the key and the item to match. Key 1 holds a Dress, so only the Suit
    // with key 2 goes.
    bag.UpdateRemoveItems({}, {{1, Suit}, {2, Suit}});
    EXPECT_THAT(IdsOf(bag.UniqueItemList), ElementsAre(Suit, Dress));
    EXPECT_EQ(bag.CurrentUniqueSlotCount(), 1);
}

TEST_F(InventoryModel, SortsTheStacksOfATab) {
    using enum Type_InvenTapType;
    Login({{Wood, 100}, {Ticket, 1}, {Stone, 1}, {Potion, 1}, {Dress, 1}});
    // Potion's type sorts before that of Stone and Wood. Ticket has the same type as Potion and a
    // lower SortIndex, yet it comes last here and in the reversed order below.
    EXPECT_THAT(IdsOf(bag.UpdateInventoryByITemType(Max)), ElementsAre(Potion, Stone, Wood, Wood, Ticket));
    EXPECT_EQ(bag.DisPlayInventoryCollection[2]->Item_Count(), 99);
    EXPECT_THAT(IdsOf(bag.SortByIndex(bag.StackItemList, false, Max, true)),
                ElementsAre(Wood, Wood, Stone, Potion, Ticket));

    // The Wood goes onto the stack of 1, which becomes new and moves ahead of Stone. The full
    // stack stays behind.
    bag.AddStackItem(Wood, 1);
    EXPECT_THAT(IdsOf(bag.UpdateInventoryByITemType(MATERIALTAP)), ElementsAre(Wood, Stone, Wood));
    bag.AllResetInvenItemNewMark();
    EXPECT_THAT(IdsOf(bag.UpdateInventoryByITemType(MATERIALTAP)), ElementsAre(Stone, Wood, Wood));
}

TEST_F(InventoryModel, TellsTheHudAndTheCollectionBooks) {
    CDUser& me = NewPlayer();
    me.InitTotalCollectionItem();
    Show(FieldType::Velmora);
    me.Inventory->AddStackItem(Wood, 100);
    me.Inventory->AddUniqItem(1, Dress);
    // In edit mode the Stone still counts for the HUD, 2 slots of Wood and 1 of Stone, but not as
    // collected for book 70.
    ObjectManager::instance->isEditMode = true;
    me.Inventory->AddStackItem(Stone, 1);
    EXPECT_EQ(CDHudDisplay::Get()->InventoryGageInfo->DisplayValue(), 3);
    EXPECT_EQ(me.GetCollectionProgressValue(70), 2);
    EXPECT_TRUE(me.IsNewCollectionItem(Stone));
}

TEST_F(InventoryModel, AWorkingCopySharesNoRecord) {
    // The using declaration makes CopyFrom callable from the test.
    struct WorkingCopy : CDInventory {
        using CDInventory::CopyFrom;
    } copy;
    Login({{Wood, 100}}, {ClothRecord(1, Dress)});
    copy.CopyFrom(bag);
    EXPECT_EQ(copy.RemainInventorySlotCount, 6);
    // The copy keeps the client keys, so a key from the bag finds the matching item in the copy,
    // which is a separate object.
    EXPECT_TRUE(copy.GetItem(bag.GetStackItem(Wood)->Item_ClientKey));
    copy.RemoveStackItem(Wood, 10);
    copy.SetUniqItemAvatarId(1, 2);
    EXPECT_THAT(Mine(Wood), ElementsAre(99, 1));
    EXPECT_FALSE(bag.GetUniqItemByUniqueKey(1)->IsEquipItem());
}

TEST_F(InventoryModel, FollowsTheDeveloperModesRecords) {
    const auto stack = [](int32_t itemId, int32_t count) {
        VtDBItem item;
        item.Item_ID = itemId;
        item.ItemStackCount = count;
        return item;
    };
    VtDBInventory record;
    record.InventorySlotExpandID = 1;
    record.m_InventoryItemDict = {{Wood, stack(Wood, 140)}, {Potion, stack(Potion, 1)}};
    VtDBUniqItem& cloth = record.m_InventoryBuffItemDict[5];
    cloth.Item_ID = Dress;
    cloth.Item_UniqueKey = 5;
    cloth.SkinColorIdB = 8;
    bag.SetByDB(&record);
    // Step 1 gives 20 slots, and 140 Wood and one Potion use 3 of them.
    EXPECT_EQ(bag.RemainInventorySlotCount, 17);
    EXPECT_EQ(bag.GetUniqItemByUniqueKey(5)->SkinColorIdB(), 8);

    VtPacketInventoryModifiedInfo changes;
    changes.AddItemList = {stack(Stone, 12)};
    changes.RemoveItemList = {Potion};
    changes.RemoveUniqItemList = {5};
    // Only a rising total marks a stack as new: Wood falls to 125 and stays unmarked, while Ticket
    // starts at 0 and is marked. Stones from AddItemList get no mark either.
    changes.UpdateStackList = {{Wood, {.PrevStack = 140, .NewStack = 125}}, {Ticket, {.PrevStack = 0, .NewStack = 2}}};
    bag.SetByModifiedInfo(&changes, nullptr);
    EXPECT_THAT((std::array{Mine(Wood), Mine(Stone), Mine(Ticket), Mine(Potion)}),
                ElementsAre(Counts{99, 26}, Counts{10, 2}, Counts{-2}, Counts{}));
    EXPECT_FALSE(bag.IsHaveUniqItem(Dress));
    EXPECT_EQ(bag.CurrentInventorySlotCount(), 4);
}

}  // namespace
