// Tests what the game calculates from the tables: prices, items, buffs and what a new level unlocks.
#include "core/state/VtGameReset.h"
#include "data/FakeMessageBoxes.h"
#include "data/GameTables.h"
#include "data/rules/ItemLimit.h"
#include "data/rules/PetMath.h"
#include "data/rules/VtUtilBuff.h"
#include "data/text/VtString.h"
#include "engine/base/JsonMapper.h"
#include "game/dress/CDChar.h"
#include "game/GameWindows.h"
#include "game/items/CDPopupExtend.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDHome.h"
#include "game/player/NewPlayer.h"
#include "game/player/VtUtilOpenContents.h"
#include "game/shop/CDShop.h"
#include "game/shop/VtUIWindowShopCash.h"
#include "game/shop/VtUtilPrice.h"
#include "game/WindowWatch.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ValueFormatType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_IconTagType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"

using namespace VtUtil;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Stands in for the player: records the message boxes, and lets a test answer the last one.
struct Player final : FakeMessageBoxes {
    // Window offers are written here as well as message boxes, so one list keeps the order of
    // both.
    std::vector<std::string> shown;
    // Holds the callback of the latest recorded box; every new one overwrites it, so a test must
    // answer before it triggers another box.
    MessageBoxes::ReceiveFun answer;

    // Boxes from other sources are dropped before anything is recorded. The rest become the ID
    // followed by the values, separated by spaces, for example "7010 51 캐시". No window is created,
    // so the result is nullptr in both cases.
    VtUIMessageBox* Show(const ShownBox& box) override {
        if (box.source != Source::MessageBox) return nullptr;
        shown.push_back(std::to_string(box.id));
        for (const Value& value : box.values) shown.back() += " " + value.ToString();
        answer = box.receive;
        return nullptr;
    }
};

// Fixture for the rules below. Each test fills the tables it needs with Open, sets up a player if
// the rule depends on one, and then compares results and recorded messages.
class ItemRules : public GameTables {
protected:
    // The player's state outlives a test, so it is cleared here, or the next test would start with
    // this one's wallet and bag. A destructor's body runs before the members are destroyed, so the
    // windows and the message recorder still exist during the reset.
    ~ItemRules() override { VtGameReset::Clear(VtGameReset::Player); }

    GameWindows windows;
    Player player;
    // Declared after player because its callback writes to player.shown, and members are destroyed
    // in reverse order. When the popup opens, the number of slots it offers is recorded, as in
    // "offer 5".
    WindowWatch offers{eVtWindowType::invenroty_popup_expand, [this] {
                           player.shown.push_back("offer " + std::to_string(CDPopupExtend::Get()->ExtendCount()));
                       }};
    // Empties the list while returning it, so each expectation covers just what appeared since the
    // previous call.
    std::vector<std::string> TakeShown() { return std::exchange(player.shown, {}); }
    static Row<DBC_ItemData> Item(int32_t id) { return DBC_ItemData::GetData(id, false); }
};

}  // namespace

// A fraction left by the discount counts as a whole coin: 999 at 10% is 899.1 and costs 900, and 1
// at 50% still costs 1. INT32_MAX without a discount must come back unchanged, which a calculation
// in float couldn't do, as it would round to 2147483648.
TEST_F(ItemRules, DiscountsRoundUp) {
    const struct {
        int32_t price, rate, result;
    } cases[] = {{100, 0, 100},
                 {100, 100, 0},
                 {100, 1, 99},
                 {999, 10, 900},
                 {50, 33, 34},
                 {7, 50, 4},
                 {1, 50, 1},
                 {1000, 15, 850},
                 {50'000'000, 50, 25'000'000},
                 {INT32_MAX, 0, INT32_MAX}};
    for (const auto& c : cases) EXPECT_EQ(GetPriceValue(c.price, c.rate), c.result) << c.price << " at " << c.rate;

    // Every hour begun costs 1, with a minimum of 1: 3600 seconds cost 1, 3601 cost 2, and a wait
    // that is already over (-5) still costs 1.
    const std::pair<float, int32_t> waits[] = {{-5, 1}, {3600, 1}, {3601, 2}, {7200, 2}, {7200.5f, 3}};
    for (auto [seconds, price] : waits) EXPECT_EQ(GetResetCoolTimePrice(seconds), price) << seconds;
    // With equal limits there is no range to divide by, so the slider is either at its start or at
    // its end.
    EXPECT_EQ(GetPriceSliderValueByPrice(5, 5, 5), 0);
    EXPECT_EQ(GetPriceSliderValueByPrice(6, 5, 5), 1);
    // The range is 4,000,000,000 wide, more than an int32_t can hold, so the difference must be
    // taken in a wider type.
    EXPECT_EQ(GetPriceSliderValueByPrice(0, -2'000'000'000, 2'000'000'000), 0.5f);
}

TEST_F(ItemRules, PurchasesAreCheckedBeforeTheyGoOut) {
    // Goods 1 are ten pieces of item 1, so one purchase costs 200 gold. Item 2 has a price of its
    // own (type 2, 9), which must lose to the 7 gold of farm 8. Item 6 refers to farm 9 and goods
    // 7 to item 77, neither of which has a row.
    Open(R"(INSERT INTO ItemData (ItemId, FarmType, FarmId, BuyPriceType, BuyPriceValue) VALUES
            (1, 0, 0, 0, 20), (2, 1, 8, 2, 9), (3, 0, 0, 1, 30), (4, 0, 0, 5, 1), (5, 0, 0, 0, 50000000), (6, 1, 9, 0, 1);
        INSERT INTO FarmData (FarmId, BuyPriceType, BuyPriceValue) VALUES (8, 0, 7);
        INSERT INTO PriceType (Value, Name_Kor) VALUES (1, '캐시');
        INSERT INTO ShopGoods (ShopID, ItemId, ItemValue) VALUES (1, 1, 10), (2, 2, 1), (3, 3, 1), (4, 4, 1), (5, 5, 1), (6, 6, 1), (7, 77, 1))");
    int done = 0;
    // The callback stands for sending the purchase, so done counts the purchases that went out,
    // while the result tells whether the check passed.
    auto check = [&](int32_t goods, int32_t count, bool ask = false) {
        return CheckShopItemPrice(DBC_ShopGoods::GetData(goods, false), count, ask, [&] { ++done; });
    };
    CDProfile& wallet = *NewPlayer().Profile;
    // Exactly enough gold for the first purchase: 3 times goods 1 is 600, and 15% off leaves 510.
    // One coin less must be refused.
    wallet.AddPrice(510, 100, 0, 0, 0);
    CDShop::Get()->SetDisCountInfos({{1, 15}, {2, 15}, {3, 15}, {5, 15}});
    EXPECT_TRUE(check(1, 3));
    EXPECT_EQ(done, 1);
    wallet.SetGold(509);
    EXPECT_FALSE(check(1, 3));
    EXPECT_THAT(TakeShown(), ElementsAre("7008"));
    // Cancelling the box about missing gold has no further effect; accepting it leads to the cash
    // shop.
    player.answer(nullptr, Type_MessageBoxResult::Cancel);
    EXPECT_THAT(TakeShown(), IsEmpty());
    player.answer(nullptr, Type_MessageBoxResult::OkYes);
    EXPECT_EQ(VtUIMode::WindowShopCash()->CurrentTabType(), Type_ShopTapType::GOLD);
    // The tab is chosen at once, but the change of mode needs some frames, so two seconds of game
    // time pass before the mode is checked.
    for (int i = 0; i < 20; ++i) Engine::Frame(0.1f);
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Shop_Cash);

    EXPECT_TRUE(check(2, 1));   // a plant costs what its row in FarmData says
    EXPECT_FALSE(check(4, 1));  // goods can't be bought with mileage points; no message is shown
    // The tables lack the farm of goods 6 and the item of goods 7. Without a price the purchase is
    // refused, not treated as free.
    EXPECT_FALSE(check(6, 1));
    EXPECT_FALSE(check(7, 1));
    // With this much gold, a refusal can't come from a lack of money.
    wallet.SetGold(INT64_MAX);
    // 42 times 50,000,000 is 2,100,000,000, which still fits below 2,147,483,647. 43 times is
    // 2,150,000,000, which doesn't, even though the discounted 1,827,500,000 would.
    EXPECT_TRUE(check(5, 42));
    EXPECT_FALSE(check(5, 43));  // without the discount, the price is above INT32_MAX
    EXPECT_FALSE(check(5, -1));
    // The three are goods 1, goods 2 and the 42 pieces of goods 5. The refusals since the gold
    // message were silent.
    EXPECT_EQ(done, 3);
    EXPECT_THAT(TakeShown(), IsEmpty());

    // When the player is asked first, true means that the question was shown, not that the
    // purchase went out: done stays at 3 until the answer is yes. The price in the box is already
    // discounted: 2 times 30 less 15% is 51.
    EXPECT_TRUE(check(3, 2, true));
    EXPECT_THAT(TakeShown(), ElementsAre("7010 51 캐시"));
    player.answer(nullptr, Type_MessageBoxResult::Cancel);
    EXPECT_EQ(done, 3);
    player.answer(nullptr, Type_MessageBoxResult::OkYes);
    EXPECT_EQ(done, 4);
    // Without the question, the callback runs within the call.
    EXPECT_TRUE(check(3, 2));
    EXPECT_EQ(done, 5);
}

TEST_F(ItemRules, ShopsShowPricesSalesAndTags) {
    // Gold is the one price type with a row, so hearts show what happens without a name or icon.
    // Items 1 and 2 share an ItemType and differ in GetPetId.
    Open(
        R"(INSERT INTO PriceType (Value, Name_Kor, AtlasType, SmallIcon, LargeIcon) VALUES (0, '골드', 1, 'gold_s', 'gold_l');
        INSERT INTO IconTagType (Value, ColorId, Name_Kor) VALUES (1, 5, '신상'), (2, 99, '세일');
        INSERT INTO ColorListData (ColorId, ColorR, ColorG, ColorB, ColorA) VALUES (5, 255, 0, 51, 255);
        INSERT INTO ItemData (ItemId, ItemType, GetPetId) VALUES (1, 5, 0), (2, 5, 3), (3, 101, 0), (4, 103, 0))");
    // Prices get thousands separators and keep a fraction if there is no discount. With one, the
    // result is rounded up: 12,999 less 10% is 11,699.1, shown as 11,700 beside the old price.
    const ShopPriceInfo plain = GetShopPriceInfo(Ref_PriceType::GOLD, 0, 1234.5),
                        sale = GetShopPriceInfo(Ref_PriceType::HEART, 10, 12999);
    EXPECT_EQ(plain.price, "1,234.5");
    EXPECT_TRUE(!plain.isSale && plain.icon->name == "gold_s");
    EXPECT_TRUE(sale.isSale && !sale.icon);
    EXPECT_EQ(sale.price, "11,700");
    EXPECT_EQ(sale.priceBefore, "12,999");

    // A sale tag needs a discount and gives way to a badge, if there is one. The tag for new goods
    // appears despite the badge, and a discount alone doesn't create a tag.
    const struct {
        Ref_IconTagType tag;
        int32_t rate;
        bool hasBadge, isTag;
    } tags[] = {{Ref_IconTagType::NONE, 0, true, false}, {Ref_IconTagType::NEW, 0, true, true},
                {Ref_IconTagType::SALE, 0, true, false}, {Ref_IconTagType::SALE, 5, true, false},
                {Ref_IconTagType::SALE, 5, false, true}, {Ref_IconTagType::NONE, 5, false, false}};
    for (const auto& c : tags)
        EXPECT_EQ(GetShopTagInfo(c.tag, c.rate, c.hasBadge).isTag, c.isTag) << int(c.tag) << " " << c.rate;
    const ShopTagInfo tag = GetShopTagInfo(Ref_IconTagType::NEW, 0, true);
    // The table stores color channels from 0 to 255 and Color uses 0 to 1, so 51 becomes 0.2.
    EXPECT_TRUE(tag.tagText == "신상" && tag.tagColor == Color(1, 0, 0.2f, 1));

    // The second argument asks for the small icon; false yields LargeIcon.
    EXPECT_EQ(GetPriceIconName(Ref_PriceType::GOLD, false), "gold_l");
    EXPECT_EQ(GetPriceName(Ref_PriceType::HEART), "");
    // A pet ID outweighs the item type: items 1 and 2 both have type 5, but item 2 brings pet 3
    // and so counts as an item, not as gold. An ID without a row gives NONE.
    const std::pair<int32_t, Ref_RewardType> rewards[] = {{1, Ref_RewardType::GOLD},
                                                          {2, Ref_RewardType::ITEM},
                                                          {3, Ref_RewardType::CASH},
                                                          {4, Ref_RewardType::ITEM},
                                                          {9, Ref_RewardType::NONE}};
    for (auto [item, reward] : rewards) EXPECT_EQ(GetRewardTypeByItemID(item), reward) << item;
}

TEST_F(ItemRules, ItemsAreClassifiedByTheirRows) {
    // The rows come in near pairs that differ in the column a rule depends on, and some cells are
    // NULL or refer to rows that don't exist.
    Open(
        R"(INSERT INTO ItemData (ItemId, ItemType, UseType, UseAloneType, MaxStack, IsUnique, PlaceType, CraftObjType, IsFloor, ReqBodyType, GetPetId, Grade, BuffDesc) VALUES
            (1, 1, 0, 5, 0, 1, 0, 0, 0, '100', 0, 1, '77|32'), (2, 1, 1, 5, 0, 0, 0, 0, 0, '100|200', 0, 3, '10'),
            (3, 2, 0, 0, 50, 0, 1, 0, 1, NULL, 0, 3, NULL), (4, 2, 0, 0, 0, 0, 2, 0, 1, NULL, 0, 2, NULL), (5, 5, 0, 0, 0, 0, 0, 0, 0, NULL, 6, 0, NULL);
        INSERT INTO BuffDesc (Value, BuffType) VALUES (32, 26), (10, 1);
        INSERT INTO CraftingData (CraftId, GetItemId) VALUES (1, '3|4'), (2, NULL);
        INSERT INTO AchieveInfoTable (AchieveId, TitleName_Kor) VALUES (1, '농부'))");
    // Items 1 and 2 have the same UseAloneType, but a recipe also needs UseType 0.
    EXPECT_TRUE(IsRecipeItem(1) && !IsRecipeItem(2) && !IsRecipeItem(0) && !IsColorPotionItem(1));
    // Both pieces may stand on a floor; PlaceType is what keeps item 4 out of the room.
    EXPECT_TRUE(IsPossiblePlaceInRoom(3) && !IsPossiblePlaceInRoom(4) && !IsPossiblePlaceInRoom(9));
    EXPECT_TRUE(IsPetItem(Item(5)) && !IsPetItem(Item(1)));
    // The character's ID is looked up in the list ReqBodyType: '100|200' contains 200, '100'
    // doesn't, and an item without a list can't be worn.
    NewPlayer().Char->SetChar_ID(200);
    EXPECT_TRUE(IsCanWearItem(Item(2)) && !IsCanWearItem(Item(1)) && !IsCanWearItem(Item(3)));
    // One matching buff in the list is enough. Item 1 lists 77, which has no row and is passed
    // over, and then 32, whose BuffType 26 counts.
    EXPECT_TRUE(IsEffectBuffItem(Item(1)) && !IsEffectBuffItem(Item(2)) && !IsEffectBuffItem(Item(3)));
    // A unique item doesn't stack. For others a MaxStack of 0 means the default of 99, which also
    // applies if there is no row.
    EXPECT_EQ(GetItemMaxStack(Item(1)), 1);
    EXPECT_EQ(GetItemMaxStack(Item(2)), 99);
    EXPECT_EQ(GetItemMaxStack(Item(3)), 50);
    EXPECT_EQ(GetItemMaxStack(nullptr), 99);
    // If a craft yields several items, the first one represents it.
    EXPECT_EQ(GetCraftingGetItemData(DBC_CraftingData::GetData(1, true)), Item(3));
    EXPECT_FALSE(GetCraftingGetItemData(DBC_CraftingData::GetData(2, true)));
    EXPECT_EQ(GetTitle(1), "농부");
    EXPECT_EQ(GetTitle(-1), "");
    // Empty entries are skipped, and of items 3 and 2, both of grade 3, the earlier wins. A result
    // of 0 can also mean that all entries were empty.
    EXPECT_EQ(FindMaxGradeIndex({nullptr, Item(4), Item(3), Item(2)}), 2u);
    EXPECT_EQ(FindMaxGradeIndex({nullptr, nullptr}), 0u);

    // The count belongs to the highest threshold reached: level 9 stays at 5 and level 10 gets 8.
    // Below the first threshold the first count applies, a count of 0 leaves the earlier one in
    // force (level 25 keeps 5), and without counts the limit is 0.
    const struct {
        int32_t level;
        List<int32_t> levels, counts;
        int32_t result;
    } limits[] = {{9, {1, 10, 20}, {5, 8, 12}, 5}, {10, {1, 10, 20}, {5, 8, 12}, 8}, {99, {1, 10, 20}, {5, 8, 12}, 12},
                  {3, {10, 20}, {5, 8}, 5},        {25, {10, 20}, {5, 0}, 5},        {3, {10}, {}, 0}};
    for (const auto& c : limits) EXPECT_EQ(GetItemLimitCount(c.level, c.levels, c.counts), c.result) << c.level;

    EXPECT_EQ(ConvertEquipPart(Type_ItemCharSkinType::ZACC, 4), VtDBChar_eEquip::Accessory4);
    // There is no fifth accessory slot, so Max stands for "no slot".
    EXPECT_EQ(ConvertEquipPart(Type_ItemCharSkinType::ZACC, 5), VtDBChar_eEquip::Max);
    EXPECT_EQ(ConvertEquipPart(Type_ItemCharSkinType::EYE, 0), VtDBChar_eEquip::Eye);
}

TEST_F(ItemRules, WithoutSpaceThePlayerIsOfferedMore) {
    // The bag and the dressroom each start with a single slot. The next rows raise them to 20 and
    // 6, so the offers must be 19 and 5 more.
    Open(R"(INSERT INTO ItemData (ItemId, ItemType, UseSlot) VALUES (1, 3, 1), (2, 0, 1), (3, 0, 0), (7, 0, 1);
        INSERT INTO ItemType (Value) VALUES (0), (3);
        INSERT INTO GameString (String_ID, Name_Kor) VALUES (1119, '부족');
        INSERT INTO InventoryExpandData (InvenId, MaxCnt) VALUES (0, 1), (1, 20);
        INSERT INTO DressroomExpandData (DressroomId, MaxCnt, AddCnt) VALUES (0, 1, 0), (1, 6, 5))");
    CDInventory& bag = *NewPlayer().Inventory;
    // One stack and one unique item use up both single slots, so anything further needs more
    // space.
    bag.AddStackItem(7, 1);
    bag.AddUniqItem(100, 1);
    bag.UpdateUniqueSlotCountInfo();
    // Item 3 has UseSlot 0 and fits in any number. Item 9 has no row and is refused without a
    // message.
    EXPECT_TRUE(IsEnoghInventorySlot(3, 99));
    EXPECT_FALSE(IsEnoghInventorySlot(9, 1));
    // The two lists name the items and counts given up in the same exchange. Their slots become
    // free, so the new item fits into a full bag.
    EXPECT_TRUE(IsEnoghInventorySlot(2, 1, {7}, {1}));
    EXPECT_TRUE(IsEnoghInventorySlot(1, 1, {1}, {1}));
    EXPECT_THAT(TakeShown(), IsEmpty());
    // Item 1 goes to the dressroom and item 2 to the bag, and each opens the offer for its own
    // kind of space.
    EXPECT_FALSE(IsEnoghInventorySlot(1, 1));
    EXPECT_FALSE(IsEnoghInventorySlot(2, 1));
    // With the dressroom's expansion switched off, box 7195 replaces the offer.
    bag.SetIsDressRoomInvenExpand(false);
    EXPECT_FALSE(IsEnoghInventorySlot(1, 1));
    EXPECT_THAT(TakeShown(), ElementsAre("offer 5", "offer 19", "7195"));
    // Without rows in InventoryExpandData and DressroomExpandData, the game can't offer more slots.
    Open("INSERT INTO ItemData (ItemId, ItemType, UseSlot) VALUES (1, 3, 1), (2, 0, 1)");
    EXPECT_FALSE(IsEnoghInventorySlot(1, 1));
    EXPECT_FALSE(IsEnoghInventorySlot(2, 1));
    EXPECT_THAT(TakeShown(), ElementsAre("7047", "7047"));
}

TEST_F(ItemRules, PlacedAndCarriedItemsCountAsOwnedAndRoomsNeedOpenZones) {
    // Items 1 and 2 share subgroup 7 and item 3 is in subgroup 8 of the same group. Fields 10 and
    // 11 belong to one field group, and each has a zone in zone groups 1 and 2.
    Open(
        R"(INSERT INTO ItemData (ItemId, ItemGroupId, InvenTapType, DecoPoint) VALUES (1, 1, 2, 5), (2, 1, 2, 0), (3, 1, 2, 5), (4, 2, 3, 5);
        INSERT INTO GroupItemData (ItemGroupId, ItemId, Grade, SubGroupId) VALUES (1, 1, 1, 7), (1, 2, 2, 7), (1, 3, 3, 8), (2, 4, 1, 0);
        INSERT INTO ItemType (Value) VALUES (0);
        INSERT INTO FieldGroup (Value, FieldId) VALUES (1, 10);
        INSERT INTO FieldList (FieldId, FieldGroupId) VALUES (10, 1), (11, 1), (12, 0);
        INSERT INTO ZoneList (ZoneId, FieldId, ZoneGroupId) VALUES (1, 11, 1), (2, 11, 2), (3, 10, 1), (4, 10, 2))");
    CDUser& me = NewPlayer();
    // The home contains field 10 with zone 3 open, and item 2 placed there.
    UserFieldData home = *JsonMapper::ToObject<UserFieldData>(R"({"fields": [{"fieldSeq": 1, "fieldId": 10}],
        "zones": [{"zoneSeq": 1, "fieldSeq": 1, "zoneId": 3, "zoneGroupId": 1}],
        "velmoraFieldObjects": [{"id": 1, "itemId": 2, "zoneSeq": 1}]})");
    EXPECT_FALSE(IsHaveGroupItem(1));
    me.Inventory->AddStackItem(3, 1);
    // Ownership is decided by subgroup: carrying item 3 doesn't count for item 1. Once the home
    // with item 2 is loaded, item 1 counts as owned, because both are in subgroup 7.
    EXPECT_TRUE(!IsHaveGroupItem(1) && IsHaveGroupItem(3));
    me.Home->SetByDB(home, {}, false, 1);
    EXPECT_TRUE(IsHaveGroupItem(1) && !IsHaveGroupItem(4) && !IsHaveGroupItem(9));

    me.Inventory->AddStackItems({{1, 1}, {2, 1}, {4, 1}});
    EXPECT_EQ(GetReformList().size(), 2u);

    // Field 11 isn't in the home, but field 10 of the same group is, and its zones are compared by
    // zone group. Field 11 needs groups 1 and 2, so it opens after zone 4 adds group 2.
    EXPECT_FALSE(IsOpenRoomFieldZone(11));
    home.zones.push_back(
        *JsonMapper::ToObject<UserZone>(R"({"zoneSeq": 2, "fieldSeq": 1, "zoneId": 4, "zoneGroupId": 2})"));
    me.Home->SetByDB(home, {}, false, 1);
    EXPECT_TRUE(IsOpenRoomFieldZone(11) && IsOpenRoomFieldZone(10) && !IsOpenRoomFieldZone(12));
}

TEST_F(ItemRules, BuffsAddUpOrStandSideBySide) {
    // Item 1 lists buff 6 twice and buff 99, which has no row. Both items have a list of values
    // that is shorter than its partner: item 1 in BuffValue, item 2 in BuffDescValue.
    Open(
        R"(INSERT INTO BuffDesc (Value, ValueFormat, IsAddRemoveType) VALUES (5, 2, 0), (6, 4, 1), (10, 2, 0), (54, 3, 0);
        INSERT INTO ItemData (ItemId, Name_Kor, BuffDesc, BuffDescValue, BuffID, BuffValue) VALUES
            (1, '삽', '5|6|99|6', '3|100|1|200', '1|2|1|3', '10|20|30'), (2, '괭이', '5|6|10', '4|100', NULL, NULL);
        INSERT INTO PetBuffPresetData (PBPId, PBPBuffType, AddCraftCount, PBPBuffTypeValue) VALUES (1, 3, 2, 50), (2, 4, 2, 50), (3, 1, 2, 50);
        INSERT INTO GameString (String_ID, Name_Kor) VALUES (1010, '일'), (1011, '시간'), (1012, '분'), (1013, '초');
        INSERT INTO ValueFormatType (Value, ValueFormat_Kor) VALUES (0, ''), (1, ''), (2, '{0}%'), (4, '[{0}]'), (5, ''))");
    std::vector<BuffValueInfo> buffs;
    AddBuffValueInfo(buffs, Item(1));
    AddBuffValueInfo(buffs, Item(2));
    AddBuffValueInfo(buffs, Row<DBC_ItemData>());
    for (int32_t preset : {1, 2, 3, 4}) AddBuffValueInfo(buffs, GetPetBuff(preset));
    std::vector<std::pair<int, int>> values;
    for (const BuffValueInfo& buff : buffs) values.emplace_back(int(buff.BuffDesc), buff.GetValue());
    // Buff 5 adds up, 3 + 4 = 7. Buff 6 has IsAddRemoveType set, so 100 and 200 stay separate
    // entries, and the second 100 isn't repeated. Item 2 has no value for buff 10, so its 50 comes
    // from a pet preset, as do the 2 extra crafts of buff 54. The missing row and preset 4 add
    // nothing.
    EXPECT_THAT(values, ElementsAre(std::pair(5, 7), std::pair(6, 100), std::pair(6, 200), std::pair(10, 50),
                                    std::pair(54, 2)));

    const auto byId = GetItemBuffValues(Item(1));
    // IDs and values are paired by position: 1 gets 10, 2 gets 20, and the second 1 adds 30. The
    // ID 3 has no value left and is dropped, which leaves two keys.
    EXPECT_THAT(*byId.Find(1), ElementsAre(10, 30));
    EXPECT_EQ(byId.size(), 2u);
    EXPECT_TRUE(GetItemBuffValues(nullptr).empty());

    // The format decides how the number is read: 0 as it is, 1 as a duration in seconds, 2 as a
    // percentage, 4 as the ID of an item whose name is inserted, and 5 as hundredths of a second,
    // so 250 becomes 2.5. An unknown item gives an empty text, without the brackets.
    const struct {
        int32_t format, value;
        const char* text;
    } texts[] = {{0, 7, "7"}, {1, 3600, "1시간"}, {2, 7, "7%"}, {4, 1, "[삽]"}, {4, 9, ""}, {5, 250, "2.5초"}};
    for (const auto& c : texts)
        EXPECT_EQ(GetBuffValueFormat(DBC_ValueFormatType::GetData(c.format, true), c.value), c.text) << c.format;
}

TEST_F(ItemRules, ALevelOrAZoneListsWhatItUnlocksOnce) {
    // Conditions are paired by position: item 2 needs zone 12 (OpenData 2) and level 12 (OpenData
    // 1). Item 3 is hidden, item 6 has an additional condition of another type, and the period of
    // craft 61 is over.
    Open(R"(INSERT INTO OpenData (OpenDataId, OpenType, ZoneId) VALUES (1, 1, 0), (2, 9, 12), (3, 10, 0);
        INSERT INTO FieldGroup (Value, FieldId) VALUES (0, 1);
        INSERT INTO FieldList (FieldId, FieldGroupId) VALUES (1, 0);
        INSERT INTO ItemData (ItemId, IsShow, SortIndex, OpenDataId, OpenValue) VALUES
            (1, 1, 9, '1', '12'), (2, 1, 5, '2|1', '12|12'), (3, 0, 1, '1', '12'), (4, 1, 1, '1', '11'), (5, 1, 7, NULL, NULL), (6, 1, 1, '3|1', '0|12'), (7, 1, 2, '1', '12');
        INSERT INTO FarmData (FarmId, IsShow, GetItemId, OpenDataId, OpenValue) VALUES (50, 1, '1', '1', '12'), (51, 1, '5', '1', '12');
        INSERT INTO CraftingData (CraftId, IsShow, GetItemId, OpenDataId, OpenValue, StartDate, EndDate) VALUES
            (60, 1, '5|8', '1', '12', '', ''), (61, 1, '9', '1', '12', '2001-01-01 00:00:00', '2002-01-01 00:00:00');
        INSERT INTO ZoneList (ZoneId, ItemId, SortIndex, OpenDataId, OpenValue) VALUES (70, 7, 6, '1', '12');
        INSERT INTO ZoneList (ZoneId, FieldId) VALUES (12, 1))");
    auto find = [](Ref_OpenType type, int32_t level, int32_t zone) {
        // The list starts with an entry to show that a search replaces the old contents: at level
        // 11 it comes back empty.
        std::vector<ContentInfo> contents{{1, Ref_OpenContentType::ITEM}};
        FindOpenContents(type, contents, level, zone, true);
        std::vector<int32_t> ids;
        for (const ContentInfo& content : contents) ids.push_back(content.ID);
        return ids;
    };
    CDUser& me = NewPlayer();
    // Item 2 has two conditions. The player has both level 12 and zone 12, so each search finds it
    // with the other condition already met.
    me.LevelInfo->SetUserLevel(12);
    me.Home->SetByDB(
        *JsonMapper::ToObject<UserFieldData>(
            R"({"fields": [{"fieldSeq": 1, "fieldId": 1}], "zones": [{"zoneSeq": 1, "fieldSeq": 1, "zoneId": 12}]})"),
        {}, false, 1);
    // Item 1 is listed, but not farm 50, which produces it. Zone 70 is listed, but not item 7, which represents it.
    EXPECT_THAT(find(Ref_OpenType::USERLEVEL, 12, 0), ElementsAre(51, 8, 2, 70, 1));
    EXPECT_THAT(find(Ref_OpenType::USERLEVEL, 11, 0), IsEmpty());
    EXPECT_THAT(find(Ref_OpenType::ZONEOPEN, 0, 12), ElementsAre(2));
}
