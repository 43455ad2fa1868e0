/*
 * Checks the lookups that VtNetGameData builds from the game's tables. A test inserts its rows
 * with Open(), which also drops the previous index, and the first call of Index() then builds a
 * new one from those rows. Changes to the clock, the test data switch or the network kind
 * therefore have to come before the index is built, or be followed by InitGameData(). Many rows
 * are there to be left out: hidden ones, test data, duplicates and references to rows that don't
 * exist.
 */
#include "core/HookOverride.h"
#include "core/state/VtNetworkState.h"
#include "data/indexes/VtNetGameData.h"
#include "GameTables.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_FriendScript.h"
#include "generated/data/DBC_GoogleAchieveTable.h"
#include "generated/data/DBC_GuildShopSetItem.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/data/DBC_MinigameData.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_SeasonShopSetInfo.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_SummonNpcScript.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_CraftType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_FriendScriptType.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "generated/enums/Type_GoogleAchieveSteptype.h"
#include "generated/enums/Type_InvenTapType.h"
#include "generated/enums/Type_SetItemType.h"
#include "generated/enums/Type_SummonNpcActionType.h"

using testing::ElementsAre;
using testing::IsEmpty;

class CDInventoryStackItem {};

namespace {

class NetGameData : public GameTables {
protected:
    // The clock is shared by the whole program, so a time from SetNow() would otherwise reach
    // later tests. The base class still has to run to clear the index and the tables.
    void TearDown() override {
        VtTimeSystem::Instance().SetRealTime();
        GameTables::TearDown();
    }
    // The text has to match the pattern, as the parsed date is used directly. Korean time is nine
    // hours ahead of UTC, so 12:00 here sets the clock to 03:00 UTC.
    static void SetNow(std::string_view now) {  // in Korean time
        VtTimeSystem::Instance().SetCustomTime(Date::Parse(now, "yyyy-MM-dd HH:mm:ss")->KoreanToUtc(), 0);
    }
    // Asks for the index on each call instead of keeping a reference, because Open() and Clear()
    // drop the current one.
    static VtNetGameData& Index() { return VtNetGameData::Get(); }
};

}  // namespace

TEST_F(NetGameData, IsMadeOnceAndAnewForTestData) {
    Open(
        R"(INSERT INTO ItemData (ItemId, IsShow, IsTestData, IsTrade) VALUES (1, 1, 0, 1), (2, 1, 1, 1), (3, 0, 0, 1), (4, 1, 0, 0);
        INSERT INTO UserPreset (UserLevel, Gold) VALUES (1, 700);
        INSERT INTO InventoryExpandData (InvenId, MaxCnt) VALUES (1, 10), (2, 20), (5, 30), (4, 40), (3, 50);
        INSERT INTO PetHouseExpend (PetHouseId) VALUES (7), (6);
        INSERT INTO MinigameData (MinigameId, IsShow, SortIndex) VALUES (1, 1, 3), (2, 0, 2), (3, 1, 1))");
    // Opening the tables doesn't build the index; the first lookup does.
    EXPECT_FALSE(VtNetGameData::IsInstancing());
    EXPECT_EQ(Index().UserPreset()->Gold, 700);
    EXPECT_TRUE(VtNetGameData::IsInstancing());
    const RowList<DBC_ItemData> held = Index().ProductItemDataList();
    // Item 2 is test data, item 3 is hidden and item 4 can't be traded, so one item is left. The
    // list is kept to see below that it outlives the rebuilds.
    EXPECT_THAT(ColumnOf(held, &DBC_ItemData::ItemId), ElementsAre(1));

    VtUtil::AllowTestData = true;
    // The lists are filtered while they are built, so the index is built again after each change
    // of the switch.
    Index().InitGameData();
    EXPECT_THAT(ColumnOf(Index().ProductItemDataList(), &DBC_ItemData::ItemId), ElementsAre(1, 2));
    VtUtil::AllowTestData = false;
    Index().InitGameData();
    EXPECT_THAT(ColumnOf(Index().ProductItemDataList(), &DBC_ItemData::ItemId), ElementsAre(1));

    // The 50 belongs to InvenId 3, while the row with the greatest id, 5, has just 30. So the
    // limit can't be read from the row with the greatest id.
    EXPECT_EQ(Index().InventorySlotMaxCount, 50);
    // The answer changes one below the greatest id: with ids up to 5, 3 has a next step and 4 has
    // none. Pet houses follow the same pattern, with 7 as the greatest id and the change between 5
    // and 6.
    EXPECT_TRUE(Index().IsNextInventoryExpandData(3) && !Index().IsNextInventoryExpandData(4));
    EXPECT_TRUE(Index().IsNextPetHouseExpandData(5) && !Index().IsNextPetHouseExpandData(6));
    // No rows: nothing to expand.
    EXPECT_EQ(Index().DressRoomSlotMaxCount, 0);
    EXPECT_FALSE(Index().IsNextDressRoomExpandData(0) || Index().IsNextAvatarExpandData(0));

    // Ordered by SortIndex, so game 3 comes before game 1. Game 2 is hidden.
    EXPECT_THAT(ColumnOf(Index().GetMiniGameDataList(), &DBC_MinigameData::MinigameId), ElementsAre(3, 1));

    VtNetGameData::Clear();
    EXPECT_FALSE(VtNetGameData::IsInstancing());
    EXPECT_THAT(ColumnOf(held, &DBC_ItemData::ItemId), ElementsAre(1));  // a list stays valid while a caller holds it
}

TEST_F(NetGameData, FindsRecipesByMaterialAndKind) {
    // The time has to be set before the first lookup, because the recipes are filtered by their
    // dates when the index is built.
    SetNow("2026-06-01 12:00:00");
    Open(R"(INSERT INTO ItemData (ItemId, IsShow, PublicCraftObj) VALUES (1, 0, 0), (50, 1, 1), (51, 1, 0);
        INSERT INTO CraftingData (CraftId, CraftType, ReqItemId, IsShow, ShowItemInfoShotcut, SortIndex, CraftObjItemId, StartDate, EndDate) VALUES
            (30, 6, '1|9', 1, 1, 5, 0, '', ''),
            (12, 6, '1|1', 1, 1, 5, 0, '', '2020-01-01 00:00:00'),
            (40, 1, '1', 1, 1, 1, 0, '', ''),
            (41, 6, '1', 0, 1, 1, 0, '', ''),
            (42, 6, '1', 1, 1, 9, 0, '2026-05-01 00:00:00', '2026-06-01 12:00:00'),
            (43, 6, '1', 1, 1, 1, 0, '2026-06-01 12:00:01', '2026-07-01 00:00:00'),
            (44, 6, '1', 1, 1, 1, 0, 'soon', '2026-07-01 00:00:00'),
            (60, 6, '1', 1, 0, 3, 50, '', ''), (61, 6, '1', 1, 0, 2, 50, '', ''), (62, 6, '1', 1, 0, 1, 77, '', ''),
            (12, 6, '1', 1, 1, 6, 0, '', ''))");
    auto ids = [](const RowList<DBC_CraftingData>& recipes) { return ColumnOf(recipes, &DBC_CraftingData::CraftId); };
    // Ordered by SortIndex, then by id: 12 and 30 both have 5. Recipe 12 has two rows, and the
    // first one counts, since the 6 of the second would put it behind 30. It is listed once
    // although it names the material twice. Recipe 42 ends at this very second and is still in; 43
    // begins one second later, and the start of 44 is no date.
    EXPECT_THAT(ids(Index().GetCraftItemIDList(1)), ElementsAre(40, 12, 30, 42));
    // Recipe 30 names item 9 as a material, but without a row in ItemData the result is null and
    // not an empty list.
    EXPECT_FALSE(Index().GetCraftItemIDList(9));  // no such item

    // Item 51 has a PublicCraftObj of 0 and gets the recipes of this kind that are bound to no
    // object. Item 50 has a 1 and gets only the recipes with its own id in CraftObjItemId, 61
    // before 60 by SortIndex.
    const RowList<DBC_CraftingData> held = Index().GetCraftList(Ref_CraftType::COOKING, 51);
    EXPECT_THAT(ids(held), ElementsAre(12, 30, 42));
    EXPECT_THAT(ids(Index().GetCraftList(Ref_CraftType::COOKING, 50)), ElementsAre(61, 60));
    // A known kind without recipes gives an empty list, an unknown kind gives null. Callers have
    // to tell the two apart before they use the list.
    EXPECT_TRUE(Index().GetCraftList(Ref_CraftType::SEWING, 0)->empty());
    EXPECT_FALSE(Index().GetCraftList(Ref_CraftType(99), 0));

    SetNow("2026-06-01 12:00:01");
    // Recipe 42 has ended and drops out without a rebuild. Recipe 43 begins at this second but
    // isn't added here; a recipe that was left out when the index was built has to wait for
    // InitGameData().
    EXPECT_THAT(ids(Index().GetCraftList(Ref_CraftType::COOKING, 0)), ElementsAre(12, 30));
    // The list that was fetched earlier still has recipe 42, so the lookup doesn't change lists
    // that it has handed out.
    EXPECT_EQ(held->size(), 3u);
    EXPECT_EQ(Index().GetCraftItemIDList(1)->size(), 4u);  // this list only changes with InitGameData
    Index().InitGameData();
    EXPECT_THAT(ids(Index().GetCraftItemIDList(1)), ElementsAre(40, 43, 12, 30));
}

TEST_F(NetGameData, FindsTheRecipeThatLeadsToAnItem) {
    // Recipe 2 yields item 202, which teaches recipe 3. Recipe 3 yields item 201, which teaches recipe 2.
    Open(R"(INSERT INTO ItemData (ItemId, ItemType, UseType, UseAloneType, UseAloneValue) VALUES
            (100, 0, 0, 0, 0), (201, 1, 0, 5, 2), (202, 1, 0, 5, 3), (300, 0, 0, 0, 0), (400, 0, 0, 0, 0);
        INSERT INTO CraftingData (CraftId, CraftType, IsShow, ShowItemInfoShotcut, GetItemId, RareItemId, CraftObjGroupId) VALUES
            (1, 1, 1, 1, '100', '201', 5), (2, 0, 0, 0, '202', NULL, 0), (3, 0, 0, 0, '201|300', NULL, 0),
            (4, 2, 1, 0, '400|100', NULL, 6))");
    // Turns a missing recipe into 0, so that the cases below can compare plain ids.
    auto found = [](int32_t item, int32_t group) {
        const Row<DBC_CraftingData> recipe = Index().InContainItemInCraftingReward(item, group);
        return recipe ? recipe->CraftId : 0;
    };
    // Group 0 means any group, and recipe 1 comes before recipe 4, which also yields item 100.
    // With group 6, only recipe 4 fits.
    EXPECT_EQ(found(100, 0), 1);
    EXPECT_EQ(found(100, 6), 4);
    // Recipe 3 is found although it is hidden and item 300 is the second in its list. It has no
    // group, so asking for group 6 finds nothing.
    EXPECT_EQ(found(300, 0), 3);
    EXPECT_EQ(found(300, 6), 0);
    EXPECT_EQ(found(999, 0), 0);
    // The result is the item of recipe 1 that leads on: its rare item 201 teaches recipe 2, which
    // yields 202. The search goes one recipe deep. Item 300 would take a second step through
    // recipe 3, and as recipes 2 and 3 teach each other, an unlimited search could go in circles.
    EXPECT_EQ(Index().IsCraftingResultItem(DBC_CraftingData::GetData(1, true), 202), 201);
    // Recipe 1 yields items 100 and 201. Neither of them teaches a recipe for item 300.
    EXPECT_EQ(Index().IsCraftingResultItem(DBC_CraftingData::GetData(1, true), 300), 0);
    EXPECT_EQ(Index().IsCraftingResultItem(nullptr, 100), 0);
}

TEST_F(NetGameData, SortsGoodsByTabAndLevel) {
    std::map<int32_t, size_t> notedTabs;
    // Records the tabs that the index reports while it is being built. The override lasts as long
    // as this object, so it has to exist before the first lookup and stay until the last one.
    const HookOverride note(Hooks::noteShopGoods,
                            [&](int32_t tab, const auto& goods) { notedTabs[tab] = goods.size(); });
    Open(R"(INSERT INTO ItemData (ItemId, IsShow, IsTestData, FarmId, OpenDataId, OpenValue) VALUES
            (1, 1, 0, 0, '3|1', '99|12'), (2, 1, 0, 7, '1', '0'), (3, 1, 0, 8, NULL, NULL), (4, 1, 1, 0, NULL, NULL), (5, 1, 0, 0, '1', '3');
        INSERT INTO FarmData (FarmId, OpenDataId, OpenValue) VALUES (7, '1', '5'), (8, '2', '6');
        INSERT INTO FieldList (FieldId, isShow) VALUES (70, 1), (71, 0);
        INSERT INTO ShopGoods (ShopID, ShopType, TabID, ItemId) VALUES (1, 1, 101, 1), (2, 1, 101, 2), (3, 1, 101, 3), (4, 1, 102, 4), (5, 1, 101, 5),
            (6, 1, 101, 2), (7, 2, 201, 1), (8, 2, 202, 4), (9, 2, 201, 3), (10, 3, 0, 4), (11, 3, 0, 5), (12, 5, 501, 70), (13, 5, 501, 71), (14, 4, 9, 1);
        INSERT INTO ShopSetInfo (ShopSetId, ShowBonusItem) VALUES (1, 44))");
    // Goods are grouped by the user level that opens them. Condition 1 is the level, and its value
    // stands at the same place in the other list: '3|1' with '99|12' gives 12. Item 2 has 0
    // itself, but its farm 7 asks for level 5. Farm 8 has only condition 2, so item 3 is open from
    // level 0.
    const auto tab = Index().GetShopGoodsDataByTabID(101);
    std::vector<std::pair<int32_t, size_t>> levels;
    for (const auto& [level, goods] : *tab) levels.emplace_back(level, goods.size());
    EXPECT_THAT(levels, ElementsAre(std::pair(0, 1u), std::pair(3, 1u), std::pair(5, 2u), std::pair(12, 1u)));
    // Goods 2 and 6 sell the same item and share level 5, where they keep the order of the table.
    EXPECT_EQ(tab->at(5)[0]->ShopID, 2);
    EXPECT_TRUE(Index().GetShopGoodsDataByTabID(102)->empty());  // a tab with only hidden goods is empty
    EXPECT_FALSE(Index().GetShopGoodsDataByTabID(103));
    EXPECT_FALSE(Index().GetCashShopGoodsDataByTabID(202));  // the cash shop leaves out a tab with only hidden goods
    EXPECT_THAT(ColumnOf(Index().GetCashShopGoodsDataByTabID(201), &DBC_ShopGoods::ShopID), ElementsAre(7, 9));
    // Goods 10 are left out because item 4 is test data.
    EXPECT_THAT(ColumnOf(Index().NpcShopGoods(), &DBC_ShopGoods::ShopID), ElementsAre(11));
    // Goods of the room shop name a field in ItemId, not an item. Field 71 is hidden, so goods 13
    // are missing.
    EXPECT_THAT(ColumnOf(Index().GetRoomShopGoodsData(), &DBC_ShopGoods::ShopID), ElementsAre(12));
    // Only the tab of the cash shop is reported, with both of its goods. The other shops and the
    // empty tab 202 report nothing.
    EXPECT_THAT(notedTabs, ElementsAre(std::pair(201, 2u)));
    EXPECT_EQ(Index().GetBonusItemIdByShopSetId(1), 44);
    EXPECT_EQ(Index().GetBonusItemIdByShopSetId(2), 0);

    notedTabs.clear();
    // The kind has to change before the index is built again, as the reports are made during the
    // build. It is a global value that Reset() doesn't set, so it is put back right after.
    VtNetworkState::Kind = eVtNetworkKind::Nimbo;  // the live service remembers by itself which goods are new
    Index().InitGameData();
    VtNetworkState::Kind = eVtNetworkKind::None;
    EXPECT_THAT(notedTabs, IsEmpty());
}

TEST_F(NetGameData, FindsTheShownSetsOfSeasonsAndGuild) {
    Open(
        R"(INSERT INTO SeasonShopSetInfo (SeasonSetId, SetItemType, IsShow, SortIndex) VALUES (1, 1, 1, 9), (2, 2, 1, 4), (3, 1, 1, 2), (4, 2, 0, 1);
        INSERT INTO SeasonShopSetItem (SetItemIndex, SeasonSetId, IsShow, SortIndex) VALUES (1, 4, 1, 3), (2, 4, 1, 1), (3, 4, 0, 0), (4, 4, 1, 3), (5, 99, 1, 1);
        INSERT INTO GuildShopSetInfo (SeasonSetId, SetItemType, IsShow, SortIndex) VALUES (1, 1, 1, 1), (2, 1, 1, 0);
        INSERT INTO GuildShopSetItem (SetItemIndex, SeasonSetId, IsShow, SortIndex, BuyPriceValue) VALUES
            (1, 1, 1, 1, 100), (2, 1, 1, 2, 250), (3, 1, 1, 3, 0), (4, 1, 0, 4, 70))");
    auto season = [](Type_SetItemType kind) {
        return ColumnOf(Index().GetSeasonShopSetInfoData(kind), &DBC_SeasonShopSetInfo::SeasonSetId);
    };
    // The season's shown sets are of two kinds, the guild's sets all of one, and only the first
    // case shows the tab.
    EXPECT_TRUE(Index().IsShowSeasonOffToggleTab());
    EXPECT_THAT(season(Type_SetItemType::AVATAR), ElementsAre(3, 1));
    // NONE stands for all kinds. The order is that of SortIndex, and set 4 is hidden.
    EXPECT_THAT(season(Type_SetItemType::NONE), ElementsAre(3, 2, 1));
    // Set 4 is hidden, but its pieces are found. Piece 4 is left out because piece 1 has the same SortIndex.
    EXPECT_THAT(ColumnOf(Index().GetSeasonShopItemById(4), &DBC_SeasonShopSetItem::SetItemIndex), ElementsAre(2, 1));
    // Set 1 exists but has no pieces, so its list is empty. Set 99 has a piece but no row of its
    // own, so the result is null.
    EXPECT_TRUE(Index().GetSeasonShopItemById(1)->empty());
    EXPECT_FALSE(Index().GetSeasonShopItemById(99));

    EXPECT_FALSE(Index().IsShowGuildSetToggleTab());
    EXPECT_EQ(Index().GetGuildSetInfoData(Type_SetItemType::NONE),
              Index().GetGuildSetInfoData(Type_SetItemType::AVATAR));
    EXPECT_FALSE(Index().GetGuildSetInfoData(Type_SetItemType::FUNITURE));
    // The prices of the shown pieces are added up: 100 + 250 + 0. The hidden piece for 70 doesn't
    // count.
    EXPECT_EQ(Index()._Get_GuildSetPrice(1), 350);
    EXPECT_EQ(Index()._Get_GuildSetPrice(99), 0);
}

TEST_F(NetGameData, FindsGradesTabsAndLimits) {
    Open(R"(INSERT INTO ItemData (ItemId, IsShow, IsTestData, IsTrade, ItemType, InvenTapType, DecoPoint) VALUES
            (101, 1, 0, 1, 0, 3, 0), (102, 1, 0, 1, 2, 2, 5), (202, 1, 0, 1, 3, 4, 5), (103, 1, 1, 1, 2, 2, 0), (300, 1, 0, 0, 2, 2, 9);
        INSERT INTO GroupItemData (ItemGroupId, ItemId, Grade, SubGroupId) VALUES (1, 101, 1, 0), (1, 102, 2, 0), (1, 202, 2, 7), (1, 103, 3, 0), (1, 104, 4, 0),
            (1, 909, 2, 7), (1, 101, 5, 7);
        INSERT INTO LimitShareGroup (LsgIndex, LsgId, LsgItemId, LsgLimitCnt, IsShow) VALUES (1, 1, 101, 3, 1), (2, 1, 102, 4, 0))");
    // A subgroup can be asked for like a group, so 7 finds item 202. A known group without a
    // fitting item gives 0, an unknown group gives -1. Item 103 is test data and counts as
    // missing, but 104 is found even though ItemData has no such row. The second row of item 101,
    // with grade 5, is found under neither number.
    const struct {
        int32_t group, grade, item;
    } grades[] = {{1, 2, 102}, {7, 2, 202}, {1, 3, 0}, {1, 4, 104}, {1, 5, 0}, {7, 5, 0}, {8, 1, -1}};
    for (const auto& c : grades)
        EXPECT_EQ(Index().GetNextGradeItemID(c.group, c.grade), c.item) << c.group << " " << c.grade;
    auto item = [](int32_t id) { return DBC_ItemData::GetData(id, true); };
    // Goes from the item to its subgroup 7 and from there to the grade. An item without a group
    // gives -1, a null item gives 0.
    EXPECT_EQ(Index().GetSubGroupGradeItemID(item(202), 2), 202);
    EXPECT_EQ(Index().GetSubGroupGradeItemID(item(300), 2), -1);
    EXPECT_EQ(Index().GetSubGroupGradeItemID(nullptr, 2), 0);
    EXPECT_EQ(Index().GetLimitShareGroupCount(1, 101), 3);
    // A hidden row counts like a missing one, and both fall back to a limit of 1.
    EXPECT_EQ(Index().GetLimitShareGroupCount(1, 102), 1);
    EXPECT_EQ(Index().GetLimitShareGroupCount(2, 101), 1);

    // An item can fit more than one tab, as 202 does. Item 103 is test data and 300 can't be
    // traded, so they fit none.
    const struct {
        Ref_ItemType tab;
        std::vector<int32_t> items;
    } tabs[] = {{Ref_ItemType::MATERIALITEM, {101}},
                {Ref_ItemType::USEITEM, {202}},
                {Ref_ItemType::PLACEITEM, {102}},
                {Ref_ItemType::CLOTHITEM, {202}},
                {Ref_ItemType::MONEYITEM, {}}};
    for (const auto& c : tabs) {
        std::vector<int32_t> fitting;
        for (Row<DBC_ItemData> row : DBC_ItemData::GetAll())
            if (Index().IsAddItemByTap(c.tab, row)) fitting.push_back(row->ItemId);
        EXPECT_EQ(fitting, c.items) << int(c.tab);
    }
}

TEST_F(NetGameData, FindsFieldsFarmsAndDecorationRates) {
    Open(R"(INSERT INTO FieldGroup (Value, FieldId) VALUES (1, 10);
        INSERT INTO FieldList (FieldId, BuyPriceType, FieldGroupId) VALUES (11, 0, 1), (10, 99, 1), (12, 99, 5);
        INSERT INTO ZoneList (ZoneId, FieldId, ZoneGroupId, BuyPriceType, SortIndex) VALUES (12, 10, 2, '0|99', 1), (11, 10, 1, '0', 1), (12, 10, 3, '99', 2), (13, 10, 1, NULL, 1);
        INSERT INTO FarmData (FarmId, ItemId, SortIndex, IsShow, IsTestData, FarmType, GatherFarmType) VALUES
            (3, 1, 2, 1, 0, 4, 1), (2, 1, 1, 1, 0, 4, 1), (1, 1, 2, 1, 0, 1, 1), (4, 1, 0, 1, 1, 4, 1);
        INSERT INTO DecoBonus (DecoBonusId, MinDeco, MaxDeco, DecoRate) VALUES (3, 500, 100000, 10), (2, 100, 399, 5);
        INSERT INTO DecoPenalty (EmptyTileRate, DecoPenaltyValue, DecoPenaltyVaule) VALUES (0, 1, 30), (25, 1, 20), (100, 1, 5))");
    EXPECT_THAT(ColumnOf(Index().DefaultFields(), &DBC_FieldList::FieldId), ElementsAre(10, 12));
    // Field 11 leads to its group 1, whose main field is 10. Group 5 of field 12 has no row in
    // FieldGroup, which gives -1.
    EXPECT_EQ(Index().GetMainFieldID(11), 10);
    EXPECT_EQ(Index().GetMainFieldID(12), -1);
    EXPECT_EQ(Index().GetFieldGroupByZoneID(13), Index().GetFieldGroupByFieldID(10));
    EXPECT_FALSE(Index().GetFieldGroupByZoneID(99));
    std::vector<std::pair<int32_t, int32_t>> zones;
    // Zones keep the order of the table, and the first of the two rows of zone 12 counts, with
    // group 2.
    for (const auto& [id, zone] : *Index().GetZoneList(10)) zones.emplace_back(id, zone->ZoneGroupId);
    EXPECT_THAT(zones, ElementsAre(std::pair(12, 2), std::pair(11, 1), std::pair(13, 1)));
    EXPECT_FALSE(Index().GetZoneList(11));
    // Here both rows of zone 12 are listed, because each has 99 among its price types. The test
    // reads SortIndex since the ids are the same.
    EXPECT_THAT(ColumnOf(Index().GetDefaultZoneList(10), &DBC_ZoneList::SortIndex), ElementsAre(1, 2));
    // Zones 11 and 13 are both in group 1, and the later row is the one that is found.
    EXPECT_EQ(Index().GetZoneID(10, 1), 13);
    EXPECT_EQ(Index().GetZoneID(10, 4), -1);
    // This list is ordered by SortIndex and then by id. The next one keeps the order of the table
    // and leaves out farm 1, whose FarmType differs. Farm 4 is test data and is in neither.
    EXPECT_THAT(ColumnOf(Index().GetFarmDatasByItemID(1), &DBC_FarmData::FarmId), ElementsAre(2, 1, 3));
    EXPECT_THAT(
        ColumnOf(Index().GetFarmDatasByGatherFarmType(Type_GatherFarmType::BEACHCOLLECT), &DBC_FarmData::FarmId),
        ElementsAre(3, 2));
    EXPECT_FALSE(Index().GetFarmDatasByItemID(2));

    // Values below the lowest range get the rate of that range, and values above the highest get
    // the highest rate. The gap between 399 and 500 gives 0.
    const std::pair<int32_t, int32_t> rates[] = {{-5, 5}, {50, 5}, {250, 5}, {450, 0}, {500, 10}, {2'000'000, 10}};
    for (auto [deco, rate] : rates) EXPECT_EQ(Index().GetDecoBonusRate(deco), rate) << deco;
    // The share of empty tiles in percent has to match a row exactly: 30 of 40 filled leaves 25,
    // which costs 20, but 50 has no row and costs 0. The share is kept within 0 and 100, so 50 of
    // 40 counts as 0 and -9 of 40 as 100. No tiles at all count as 0 percent. The penalty comes
    // from the column DecoPenaltyVaule.
    const struct {
        int32_t filled, total, penalty;
    } homes[] = {{30, 40, 20}, {50, 40, 30}, {0, 0, 30}, {0, 40, 5}, {-9, 40, 5}, {20, 40, 0}};
    for (const auto& c : homes)
        EXPECT_EQ(Index().GetDecoPenaltyByTileCount(c.filled, c.total), c.penalty) << c.filled << " of " << c.total;
    Open("");
    EXPECT_EQ(Index().GetDecoBonusRate(50), 0);
}

TEST_F(NetGameData, ExperienceBringsLevelsAndTheirRewards) {
    // AddTo() reaches these fields by their names, so a type that is local to the test will do.
    struct ResLevelUpInfo {
        int32_t Level = 0, LevelUpRewardValue = 0;
        bool IsLevelUp = false;
    };
    Open(
        "INSERT INTO LevelTable (UserLevel, UserExp, RewCashValue) VALUES (3, '300', 20), (1, '0', 0), (2, '100', 10)");
    // Rewards of all levels that are passed add up: from 50 to 350 brings 10 + 20, and the
    // experience stops at the 300 of the top level. Reaching 100 exactly is enough for level 2. A
    // sum below zero ends at level 0 with no experience, and a start below zero reaches level 2
    // without counting as a level-up.
    const struct {
        int64_t exp;
        int32_t gain, level;
        int64_t resultExp;
        int32_t reward;
        bool isLevelUp;
    } cases[] = {{50, 300, 3, 300, 30, true},
                 {150, 10, 2, 160, 0, false},
                 {150, -200, 0, 0, 0, false},
                 {-10, 150, 2, 140, 0, false},
                 {99, 1, 2, 100, 10, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.exp);
        ResLevelUpInfo info;
        const GameDataProgress::LevelGain gain = Index().GetUserLevelInfoByExp(c.exp, c.gain);
        gain.AddTo(info);
        EXPECT_EQ(gain.resultLevel, c.level);
        EXPECT_EQ(gain.resultExp, c.resultExp);
        EXPECT_EQ(info.LevelUpRewardValue, c.reward);
        EXPECT_EQ(info.IsLevelUp, c.isLevelUp);
        // AddTo() sets the level just when there is a level-up; otherwise the 0 from the start
        // remains.
        EXPECT_EQ(info.Level, c.isLevelUp ? c.level : 0);
    }
    EXPECT_EQ(DBC_LevelTable::GetAll()[0]->UserLevel, 1);  // the index has sorted the table itself, not a copy of it
    // A level above the table is treated as the top level, one below it as level 0.
    EXPECT_EQ(Index().GetUserLevelInfoByLevel(9).resultExp, 300);
    EXPECT_EQ(Index().GetUserLevelInfoByLevel(-1).resultLevel, 0);

    Open("");
    // Without levels the top is 0, and so experience can't grow beyond 0.
    EXPECT_EQ(Index().MaxUserLevel(), 0);
    EXPECT_EQ(Index().GetUserLevelInfoByExp(5, 5).resultExp, 0);
}

TEST_F(NetGameData, FindsScriptsAnimationsAndQuests) {
    Open(R"(INSERT INTO GFTable (GFLv, GFExp) VALUES (2, 50), (1, 0), (3, 40);
        INSERT INTO FriendScript (FsId, FsType) VALUES (1, 2), (2, 1);
        INSERT INTO SummonNpcScript (ScriptId, NpcId, ActionType) VALUES (1, 5, 1), (2, 5, 3), (3, 5, 3);
        INSERT INTO GoogleAchieveTable (googleAchiID, steptype) VALUES (8, 1), (7, 1);
        INSERT INTO QuestInfoTable (QuestId, ReqQuestId) VALUES (1, 0), (2, 1), (3, 1);
        INSERT INTO AnimChangeList (ACId, BeforeAnimName, CurrentAnimName, NextAnimName) VALUES (1, 'A', 'B', 'C'), (2, 'A', 'B', 'D'), (3, 'A', 'C', 'Max'), (4, '', 'B', 'C'))");
    Index().InitGameData();
    EXPECT_THAT(*Index().GFTable(), ElementsAre(std::pair(1, 0), std::pair(2, 50), std::pair(3, 40)));
    // The greatest experience counts, not that of the last level, which is 40 here.
    EXPECT_EQ(Index().GF_MAX_EXP(), 50);
    // There is one script of this type, so the random choice has a fixed result.
    EXPECT_EQ(Index().GetRandomFriendScript(Type_FriendScriptType::FSEATFOOD)->FsId, 1);
    EXPECT_FALSE(Index().GetRandomFriendScript(Type_FriendScriptType::FSSITCHAIR));
    // Scripts 2 and 3 both fit, and the first one is taken.
    EXPECT_EQ(Index().GetSummonNPCScript(5, Type_SummonNpcActionType::IDLE), DBC_SummonNpcScript::GetData(2, true));
    // Achievements keep the order of the table and aren't sorted by id.
    EXPECT_THAT(ColumnOf(Index().GetGoogleAchieveTable(Type_GoogleAchieveSteptype::FOOD),
                         &DBC_GoogleAchieveTable::googleAchiID),
                ElementsAre(8, 7));
    // Searches in the other direction: it finds the quest that requires the given one. Quests 2
    // and 3 both require quest 1, and the first is returned. Nothing requires quest 3.
    EXPECT_EQ(Index().FindReqQuestId(1)->QuestId, 2);
    EXPECT_FALSE(Index().FindReqQuestId(3));
    // Rows 1 and 2 have the same pair of names, and the first one decides.
    EXPECT_EQ(Index().GetNextAnimation("A", "B"), "C");
    EXPECT_EQ(Index().GetNextAnimation("A", "C"), "Max");
    EXPECT_EQ(Index().GetNextAnimation("", "B"), "Max");
}
