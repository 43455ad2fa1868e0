// Tests the local server's functions for homes, items, clothes and farming.
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtLocalFileDB.h"
#include "game/ChangedRow.h"
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalFarming.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/LocalPlayers.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/eVtFarmState.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_BuffType.h"
#include "generated/net/dbplayer.h"

using namespace LocalDB;

// The tests work on user, a record in memory, and mostly call the functions of LocalDB on it
// directly. Send() instead reaches the record in the store. A test that sends requests must
// therefore store its changes first and call Load() to see the results.
class LocalRulesTest : public LocalTables {
protected:
    // Carrot is the crop that is sown on a plot, and CarrotItem is what its harvest puts into the
    // inventory.
    enum : int32_t {
        Plot = 2100,
        AppleTree = 2101,
        Mine = 2401,
        Carrot = 811,
        Potion = 6001,
        CarrotItem = 1001,
        Bread = 4401,
        Attic = 11,
        Villa = 300
    };

    void SetUp() override {
        LocalTables::SetUp();
        user = MakeUser("Ari", StarTree);
        // New objects go into the first zone unless a test sets yard to another one.
        yard = user.Home->FieldDic.begin()->second.ZoneDic.begin()->first;
    }

    VtDBField& Home() { return user.Home->FieldDic.begin()->second; }
    // Adds an object under a key of its own and returns the one in the home's dictionary, not the
    // local variable it was copied from. Changes made through the result thus take effect in user.
    VtDBFieldObject& Place(int32_t itemId) {
        VtDBFieldObject object;
        object.FieldObject_UniqueKey = ++lastKey;
        object.Item_ID = itemId;
        object.Zone_UniqueKey = yard;
        EXPECT_TRUE(AddFieldObject(user, Home(), object));
        return *Home().FieldObjectDic.Find(lastKey);
    }
    // Sows as if the player had chosen the crop some seconds ago. The time of the choice must lie
    // within the last 60 seconds, so 30 is accepted and 61 is refused.
    RES_FARMING_SELECT_eResult Sow(const VtDBFieldObject& object, int32_t farmId, int64_t secondsAgo = 0) {
        const Date now = VtTimeSystem::UtcNow();
        VtRequestFarmingSelectEntity choice;
        choice.FieldObject_UniqueKey = object.FieldObject_UniqueKey;
        choice.Select_FarmID = farmId;
        choice.ClientSelectTime = now - std::chrono::seconds(secondsAgo);
        return DoFarmingSelect(user, Home(), choice, {now - std::chrono::seconds(60), now});
    }
    RES_FARMING_HARVEST_eResult Harvest(const VtDBFieldObject& object) {
        VtPacketHarvestInfo harvest;
        harvest.FieldObject_UniqueKey = object.FieldObject_UniqueKey;
        return DoHarvest(user, Home(), harvest, nullptr);
    }
    // Acts on the stored player with this id. The member user stays as it was until Load() is
    // called.
    template <class REQ>
    Ref_CmdResult Send(const REQ& req, typename REQ::Reply* reply = nullptr) {
        return SendAs(user.Profile->UserID, req, reply);
    }
    // Registering is refused for a player who is already stored, so the save that follows is what
    // brings an existing record up to date. Calling this again is therefore fine.
    void Store() {
        VtNetFunction::RegisterUserInfo(user.Profile->UserID, user);
        VtNetFunction::SaveUserInfo(user, false);
    }
    // Replaces the whole record, so references and pointers into the old one must not be used
    // afterwards.
    void Load() { user = VtNetFunction::GetUserInfo(user.Profile->UserID, false).value(); }
    // Stores a player who can afford a field or a room.
    void StoreRich() {
        user.LevelInfo->UserLevel = 10;
        user.Profile->Gold = 100'000;
        Store();
    }
    // Lets the player buy the attic, and returns its key.
    int32_t BuyAttic() {
        // Stores what the test has changed in user so far, buys, and loads the record again.
        // References taken before the call are no longer valid. If the reply has no room, the key
        // is 0.
        StoreRich();
        REQ_ROOM_ADD buy;
        buy.m_fieldID = Attic;
        RES_ROOM_ADD bought;
        EXPECT_EQ(Send(buy, &bought), Ref_CmdResult::SUCCESS);
        Load();
        return bought.m_dbRoomInfo ? bought.m_dbRoomInfo->Field_UniqueKey : 0;
    }

    VtDBUser user;
    int32_t yard = 0;
    int64_t lastKey = 0;
};

TEST_F(LocalRulesTest, ANewHomeIsMadeFromTheTables) {
    EXPECT_EQ(user.Home->CurrentFieldUniqueKey, 1);
    EXPECT_EQ(user.Home->RoomDic.Find(1)->OpenZoneGroupIds.size(), Home().ZoneDic.size());
    EXPECT_EQ(GetFieldItemCount(*user.Home, StarTree), 1);
    EXPECT_EQ(user.Profile->StarTreeID, StarTree);
    EXPECT_FALSE(user.Char->EquipItemDic.empty());
    EXPECT_TRUE(DBC_MarketExpandData::GetData(user.Market->MarketExpandId, false));
    const size_t objects = Home().FieldObjectDic.size();
    // Opening the default fields a second time must add neither a field nor an object.
    AllDefaultFieldOpen(user);
    EXPECT_EQ(user.Home->FieldDic.size(), 1u);
    EXPECT_EQ(Home().FieldObjectDic.size(), objects);
    EXPECT_EQ(CreateZone(user, Home(), 1), nullptr);  // open already
    // The zones' keys count up from 1. The refused CreateZone() above must not have used one up,
    // so the last key still equals the number of zones.
    EXPECT_EQ(user.Home->LastUniqueKey_Zone, int32_t(Home().ZoneDic.size()));
}

TEST_F(LocalRulesTest, EachPriceComesFromItsBalance) {
    using enum Ref_PriceType;
    // Paid cash is spent before free cash: a price of 100 with 30 paid and 100 free leaves 0 and
    // 30. With 60 and 39 the sum is 1 short, so nothing is taken. DEFAULT accepts a price of 5
    // without taking any cash, but refuses 0.
    struct {
        Ref_PriceType type;
        int32_t price, paidCash, freeCash;
        bool isPaid;
        int32_t paidLeft, freeLeft;
    } cases[] = {{CASH, 100, 30, 100, true, 0, 30},  {CASH, 100, 150, 0, true, 50, 0},
                 {CASH, 100, 60, 39, false, 60, 39}, {DEFAULT, 5, 1, 1, true, 1, 1},
                 {DEFAULT, 0, 1, 1, false, 1, 1},    {MPOINT, 5, 9, 9, false, 9, 9}};
    for (const auto& c : cases) {
        VtDBProfile profile;
        profile.Cash_Pay = c.paidCash;
        profile.Cash_Free = c.freeCash;
        // There are enough points for the price of 5, so the refusal of MPOINT is due to the type
        // and not to the balance.
        profile.MPoint = 100;
        EXPECT_EQ(PaymentPrice(profile, c.type, c.price), c.isPaid) << int(c.type) << " " << c.price;
        EXPECT_EQ(std::pair(profile.Cash_Pay, profile.Cash_Free), std::pair(c.paidLeft, c.freeLeft));
    }
    user.Profile->Cash_Pay = 30;
    user.Profile->Cash_Free = 0;
    // A balance that exactly matches the price is enough.
    EXPECT_TRUE(VtNetFunction::Payment(user, CASH, 30));
}

TEST_F(LocalRulesTest, ABundleGivesAllThatIsInIt) {
    constexpr int32_t bundle = 8141;  // seeds and potions
    // The row is changed so that the bundle also holds gold and star jewels, which are credited to
    // the profile instead of the inventory.
    ChangedRow<DBC_ItemData> row(bundle);
    row.row.GetStarJewelValue = 5;
    row.row.GetGoldValue = 20;
    const VtDBProfile before = *user.Profile;
    AddItemToInventory(user, bundle, 2);
    // Both amounts are multiplied by the number of bundles: 2 times 20 gold and 2 times 5 star
    // jewels. The 6 potions below are 3 from each.
    EXPECT_EQ(user.Profile->Gold, before.Gold + 40);
    EXPECT_EQ(user.Profile->StarJewel, before.StarJewel + 10);
    EXPECT_EQ(GetItemCount(user, Potion), 6);
    EXPECT_EQ(GetItemCount(user, bundle), 0);
}

TEST_F(LocalRulesTest, WhatDoesNotFitGoesToTheMailbox) {
    VtDBInventory& bag = *user.Inventory;
    // The things a new player starts with would take up slots, so they go first. With one slot
    // left, 99 carrots fill the bag exactly.
    bag.m_InventoryItemDict.clear();
    bag.InventorySlotCount = 1;
    // The record of changes has to exist before items are added, as the checks read from it
    // whether something went to the mailbox.
    bag.ModifiedInfo.Make();
    AddItemToInventory(user, CarrotItem, 99);  // a full slot
    EXPECT_EQ(GetItemCount(user, CarrotItem), 99);
    EXPECT_FALSE(bag.ModifiedInfo->IsAddPost);
    AddItemToInventory(user, CarrotItem, 100);
    // The count stays at 99, so none of the 100 got in, and IsAddPost reports the mail.
    EXPECT_EQ(GetItemCount(user, CarrotItem), 99);
    EXPECT_TRUE(bag.ModifiedInfo->IsAddPost);
    // Asking for one more than there is must take nothing. The next line proves it, since all 99
    // can still be taken.
    EXPECT_FALSE(SubtractItem(bag, CarrotItem, 100));
    EXPECT_TRUE(SubtractItem(bag, CarrotItem, 99));
    // The id is listed because the count has dropped to 0.
    EXPECT_EQ(bag.ModifiedInfo->RemoveItemList, List<int32_t>({CarrotItem}));
}

TEST_F(LocalRulesTest, WornClothesAreNeitherSoldNorHandedOver) {
    // A worn piece stays in the inventory's dictionary too, as the last check shows. Selling and
    // subtracting must therefore find out whether a piece is worn, and being in the inventory
    // isn't enough.
    const VtDBUniqItem worn = user.Char->EquipItemDic.begin()->second;
    EXPECT_FALSE(SellUniqItem(user, worn.Item_UniqueKey));
    EXPECT_FALSE(SubtractItem(*user.Inventory, worn.Item_ID));
    // Two more pieces of the same kind, each with its own unique key. One is sold by that key, the
    // other taken by the item's id.
    const VtDBUniqItem forSale = MakeUniqItem(worn.Item_ID), forFriend = MakeUniqItem(worn.Item_ID);
    AddUniqItem(*user.Inventory, forSale);
    EXPECT_TRUE(SellUniqItem(user, forSale.Item_UniqueKey));
    AddUniqItem(*user.Inventory, forFriend);
    EXPECT_TRUE(SubtractItem(*user.Inventory, worn.Item_ID));
    // Only the id was given, so SubtractItem() had two pieces to choose from and must have left
    // the worn one.
    EXPECT_TRUE(user.Inventory->m_InventoryBuffItemDict.Contains(worn.Item_UniqueKey));
}

TEST_F(LocalRulesTest, UsedClothesStayForAsLongAsTheirBuff) {
    const VtDBUniqItem cloth = MakeUniqItem(user.Char->EquipItemDic.begin()->second.Item_ID);
    ChangedRow<DBC_ItemData> row(cloth.Item_ID);
    row.row.BuffTime = 60;
    AddUniqItem(*user.Inventory, cloth);
    Store();
    REQ_ITEM_USE use;
    use.UseUniqItemDict.Set(cloth.Item_UniqueKey, cloth.Item_ID);
    EXPECT_EQ(Send(use), Ref_CmdResult::SUCCESS);
    // The piece is still in the inventory, but its buff already runs, so it can't be used a second
    // time.
    EXPECT_EQ(Send(use), Ref_CmdResult::NOT_ENOUGH_ITEM);
    Load();
    const VtDBUniqItem* used = user.Inventory->m_InventoryBuffItemDict.Find(cloth.Item_UniqueKey);
    ASSERT_TRUE(used);
    // The comparison can be exact because the test's clock stands still unless Skip() moves it.
    EXPECT_EQ(used->BuffEndTime, VtTimeSystem::UtcNow() + std::chrono::seconds(60));
}

TEST_F(LocalRulesTest, ACropGrowsFromTheMomentOfTheChoice) {
    VtDBFieldObject& plot = Place(Plot);
    const int64_t gold = user.Profile->Gold;
    using Result = RES_FARMING_SELECT_eResult;
    // Neither an unknown crop nor a choice that is too old may cost anything, hence the check of
    // the gold after both.
    EXPECT_EQ(Sow(plot, 99999), Result::MissmathFarmingObject);
    EXPECT_EQ(Sow(plot, Carrot, 61), Result::WrongSelectTime);
    EXPECT_EQ(user.Profile->Gold, gold);
    // The crop was chosen 30 seconds ago. It isn't ripe yet, but becomes so after 30 more, because
    // the growth counts from the choice and not from the arrival of the request.
    EXPECT_EQ(Sow(plot, Carrot, 30), Result::Success);
    EXPECT_EQ(user.Profile->Gold, gold - DBC_FarmData::GetData(Carrot, true)->BuyPriceValue);
    EXPECT_EQ(Harvest(plot), RES_FARMING_HARVEST_eResult::NotFarmingComplete);
    Skip(30);
    EXPECT_EQ(Harvest(plot), RES_FARMING_HARVEST_eResult::Success);
    EXPECT_GE(GetItemCount(user, CarrotItem), 2);
    EXPECT_EQ(user.LevelInfo->UserExp, 2);
    // The first harvest has emptied the plot, so a second one finds no crop and can't pay out
    // again.
    EXPECT_EQ(Harvest(plot), RES_FARMING_HARVEST_eResult::NotFarmingObject);

    ChangedRow<DBC_FarmData> free(Carrot);
    free.row.BuyPriceValue = 0;
    user.Profile->Gold = 0;
    // A crop that costs nothing can be sown with no gold at all. PaymentPrice() refuses a DEFAULT
    // price of 0, so a free crop must not fail in that way.
    EXPECT_EQ(Sow(plot, Carrot), Result::Success);
}

TEST_F(LocalRulesTest, AStorysItemIsInEveryCropThatHidesIt) {
    // The step is set up to hide the potion in carrots: Value1 names the item, Value5Array the
    // crops, and the expected amount of 2 is the first entry of Value4Array.
    ChangedRow<DBC_QuestStepTable> step(100101);
    step.row.Value1 = Potion;
    step.row.Value3 = 1;
    step.row.Value4Array = {2, 3};
    step.row.Value5Array = {Carrot};
    // The step has to be entered as one of the player's current steps before sowing, because the
    // hidden items are already in the crop when Sow() returns.
    user.Quest->StepTypeIDDcit[Ref_StepType::GET_ITEM_FROM_LIST].Set(100101, 1001);
    VtDBFieldObject& plot = Place(Plot);
    Sow(plot, Carrot);
    ASSERT_TRUE(plot.FarmInfo->RareItemDic.Contains(Potion));
    EXPECT_EQ(*plot.FarmInfo->RareItemDic.Find(Potion), 2);
}

TEST_F(LocalRulesTest, OnlyWhatCanBeHarvestedBringsExperience) {
    // A tree needs no sowing: it has its farm data as soon as it is placed.
    VtDBFieldObject& tree = Place(AppleTree);
    Skip(7200);
    EXPECT_EQ(Harvest(tree), RES_FARMING_HARVEST_eResult::Success);
    EXPECT_EQ(tree.FarmInfo->FarmState, eVtFarmState::Producing);  // it grows again

    // The local server doesn't support the slots of a mine.
    VtDBFieldObject& mine = Place(Mine);
    // The mine is started by hand and given plenty of time, so that its refusal can't be put down
    // to an unfinished growth.
    InitFarming(user, mine.FarmInfo.Make(), *DBC_FarmData::GetData(861, true));
    Skip(100'000);
    // Read only now, because the harvest of the tree may have brought experience of its own.
    const int64_t exp = user.LevelInfo->UserExp;
    EXPECT_EQ(Harvest(mine), RES_FARMING_HARVEST_eResult::NotFarmingObject);
    EXPECT_EQ(user.LevelInfo->UserExp, exp);
}

TEST_F(LocalRulesTest, TheTimeLeftSetsThePriceOfFinishingEarly) {
    VtDBFieldObject& plot = Place(Plot);
    ChangedRow<DBC_FarmData> carrot(Carrot);
    // With 50 of the 100 seconds left, half of the full price of 10 is due, so 5 is the least that
    // must be offered.
    carrot.row.GrowthTime = 100;
    carrot.row.PassPriceValue = 10;
    Sow(plot, Carrot, 50);
    using enum RES_FARMING_COMPLETE_eResult;
    const auto finish = [&](Ref_PriceType type, int32_t price) {
        return DoFarmingComplete(user, Home(), plot.FieldObject_UniqueKey, type, price);
    };
    EXPECT_EQ(finish(Ref_PriceType::CASH, 4), MissmathPassPrice);
    // The amount would be right, but the price is in cash, so gold is refused.
    EXPECT_EQ(finish(Ref_PriceType::GOLD, 5), MissmathPassPrice);
    user.Profile->Cash_Free = 7;
    // The offer may exceed the price, for instance when the client worked it out a little earlier.
    // The full 7 are then taken, not just 5.
    EXPECT_EQ(finish(Ref_PriceType::CASH, 7), Success);
    EXPECT_EQ(user.Profile->Cash_Free, 0);
    // No time has been skipped, so the crop is ripe only because of the payment.
    EXPECT_EQ(Harvest(plot), RES_FARMING_HARVEST_eResult::Success);
}

TEST_F(LocalRulesTest, EachBuffOfAPotionTakesEffect) {
    ChangedRow<DBC_ItemData> potion(Potion);
    ChangedRow<DBC_BuffDesc> gift{int32_t(Ref_BuffDesc::BN_FARMEXP)}, haste{int32_t(Ref_BuffDesc::BN_FARMTIME)};
    gift.row.BuffType = Type_BuffType::FARMGETITEM;  // for this type, BuffValueArray holds an item's id
    gift.row.BuffFarmAddItemRate = 10'000;
    // Equal limits leave no room for chance, so the check can expect exactly 3.
    gift.row.BuffFarmAddItemMinCnt = gift.row.BuffFarmAddItemMaxCnt = 3;
    haste.row.BuffType = Type_BuffType::FARMTIME;
    potion.row.BuffIDArray = {gift.row.Value, haste.row.Value};
    // The two arrays belong together by position: 1031 is the item given by the first buff, and 20
    // is the number of seconds saved by the second.
    potion.row.BuffValueArray = {1031, 20};
    AddItemToInventory(user, Potion, 1);

    VtDBFieldObject& plot = Place(Plot);
    Sow(plot, Carrot);
    // Whatever the sowing has hidden in the crop is removed, so that only the potion's gift is
    // left to compare.
    plot.FarmInfo->RareItemDic.clear();
    const Date before = plot.FarmInfo->CompleteTime;
    VtRequestUseAmpouleEntity choice;
    choice.FieldObject_UniqueKey = plot.FieldObject_UniqueKey;
    choice.ClientSelectTime = VtTimeSystem::UtcNow();
    // The accepted period begins and ends at the same moment, so a choice made at any other time
    // would be refused.
    EXPECT_EQ(DoUseAmpoule(user, Home(), choice, {choice.ClientSelectTime, choice.ClientSelectTime}, Potion),
              RES_USE_AMPOULE_eResult::Success);
    EXPECT_EQ(before - plot.FarmInfo->CompleteTime, std::chrono::seconds(20));
    EXPECT_EQ(plot.FarmInfo->RareItemDic, (Dict<int32_t, int32_t>{{1031, 3}}));
}

TEST_F(LocalRulesTest, ObjectsWhoseClientKeyIsUnknownGetKeysOfTheirOwn) {
    const size_t before = Home().FieldObjectDic.size();
    VtPacketInvenToFieldObject packet;
    packet.Item_ID = 4102;
    packet.Zone_UniqueKey = yard;
    packet.FieldObject_ClientKey = 77;
    // The dictionary of keys is empty, so client key 77 can't be looked up, and both packets carry
    // it. If they shared a key such as 0, the second object would replace the first.
    AddFieldObject(user, Home(), KeyPairDic{}, {packet, packet});
    EXPECT_EQ(Home().FieldObjectDic.size(), before + 2);
    EXPECT_FALSE(Home().FieldObjectDic.Contains(0));
}

TEST_F(LocalRulesTest, AvatarsAreNeverLost) {
    VtDBAvatarStorage& storage = *user.AvatarStorage;
    user.Profile->Cash_Pay = user.Profile->Gold = 1'000'000;
    List<VtDBAvatar> changed;
    EXPECT_EQ(CharChange(storage, 9, changed), RES_CHAR_CHANGE_eResult::NotFoundAvatar);
    // The refused change must leave the player with the avatar used so far, not with none.
    EXPECT_TRUE(storage.AvatarDic.Find(1)->IsUse);

    // Leaves a gap at 3. The next id has to follow the highest one, 4, and so is 5. Counting the
    // three avatars and adding one would give 4 and overwrite an avatar.
    storage.AvatarDic[2].AvatarId = 2;
    storage.AvatarDic[4].AvatarId = 4;
    VtDBAvatar next;
    EXPECT_EQ(AvatarSlotExpand(user, next), RES_AVATAR_SLOT_EXPAND_eResult::Success);
    EXPECT_EQ(next.AvatarId, 5);
    EXPECT_EQ(CharChange(storage, 5, changed), RES_CHAR_CHANGE_eResult::Success);
    EXPECT_EQ(storage.CurAvatarId, 5);
    EXPECT_FALSE(storage.AvatarDic.Find(1)->IsUse);
}

TEST_F(LocalRulesTest, APlayerMovesOnlyToAFieldTheyOwn) {
    StoreRich();
    REQ_FIELD_CHANGE move;
    move.Field_Key = Villa;
    RES_FIELD_CHANGE moved;
    // The request itself succeeds; the refusal stands only in the reply's Result, so callers must
    // look at both.
    EXPECT_EQ(Send(move, &moved), Ref_CmdResult::SUCCESS);
    EXPECT_EQ(moved.Result, RES_FIELD_CHANGE_eResult::Fail);
    EXPECT_TRUE(moved.Field.IsNone());

    REQ_FIELD_ADD buy;
    buy.m_fieldID = Villa;
    ASSERT_EQ(Send(buy), Ref_CmdResult::SUCCESS);
    EXPECT_EQ(Send(move, &moved), Ref_CmdResult::SUCCESS);
    ASSERT_EQ(moved.Result, RES_FIELD_CHANGE_eResult::Success);
    EXPECT_EQ(moved.Field->Field_ID, Villa);
    Load();
    EXPECT_EQ(user.Profile->MainHomeFieldUniqueKey, moved.Field->Field_UniqueKey);  // where the game starts next time
}

TEST_F(LocalRulesTest, ARoomSwapKeepsTheStateOfEachObject) {
    // The order matters: BuyAttic() loads the record again, so the zone must be looked up after
    // it.
    const int32_t room = BuyAttic(), cottage = GetZoneByGroupID(Home(), 2)->Zone_UniqueKey;
    yard = cottage;
    // Keeps the keys instead of references, because the record is loaded again after the swap and
    // its objects are then new ones.
    const int64_t dish = Place(Bread).FieldObject_UniqueKey, tree = Place(AppleTree).FieldObject_UniqueKey;
    Home().FieldObjectDic.Find(dish)->RemainCount = 1;
    Home().FieldObjectDic.Find(dish)->baseTileCoord_X = 20;  // 4 tiles from the cottage's edge
    // The time at which the tree is ripe must be the same after the swap. A tree placed anew would
    // start to grow from the beginning.
    const Date ripe = Home().FieldObjectDic.Find(tree)->FarmInfo->CompleteTime;
    VtNetFunction::SaveUserInfo(user, false);

    REQ_ROOM_SWAP swap;
    swap.m_room = room;
    RES_ROOM_SWAP swapped;
    ASSERT_EQ(Send(swap, &swapped), Ref_CmdResult::SUCCESS);
    EXPECT_EQ(swapped.roomFieldModifiedInfo->UpdateZoneSkinItemList.size(), 2u);
    Load();
    const VtDBField& attic = *user.Room->RoomDic.Find(room);
    ASSERT_TRUE(attic.FieldObjectDic.Contains(dish));
    EXPECT_EQ(attic.FieldObjectDic.Find(dish)->RemainCount, 1);
    // The position is kept relative to the zone's edge: the cottage begins at tile 16, so 20
    // becomes 4 in the attic.
    EXPECT_EQ(attic.FieldObjectDic.Find(dish)->baseTileCoord_X, 4);
    EXPECT_EQ(attic.FieldObjectDic.Find(tree)->FarmInfo->CompleteTime, ripe);
    EXPECT_FALSE(Home().FieldObjectDic.Contains(dish));
    EXPECT_TRUE(attic.ModifiedInfo.IsNone());  // the record of changes isn't stored with the player
}

TEST_F(LocalRulesTest, ALargerRoomsHigherLimitOfPointsCountsAtOnce) {
    constexpr int32_t TeaTable = 4321, Plank = 1041, Cloth = 1043, SmallLimit = 150;
    // The materials for the upgrade have to be in the inventory before BuyAttic(), which stores
    // the player with them.
    AddItemToInventory(user, Plank, 15);
    AddItemToInventory(user, Cloth, 3);
    const int32_t room = BuyAttic();
    yard = GetZoneByGroupID(Home(), 2)->Zone_UniqueKey;
    // The tables must be worth more than the larger room's limit as well. Only then is the limit
    // what decides the points, before and after the upgrade.
    for (int i = 0; i < 10; ++i) Place(TeaTable);
    VtNetFunction::SaveUserInfo(user, false);

    REQ_ROOM_SWAP swap;
    swap.m_room = room;
    RES_ROOM_SWAP swapped;
    ASSERT_EQ(Send(swap, &swapped), Ref_CmdResult::SUCCESS);
    EXPECT_EQ(swapped.Roominfo->m_LimitedDeco, SmallLimit);
    REQ_ROOM_UPGRADE upgrade;
    upgrade.m_RoomFieldUniqueKey = swap.m_room;
    RES_ROOM_UPGRADE upgraded;
    ASSERT_EQ(Send(upgrade, &upgraded), Ref_CmdResult::SUCCESS);
    EXPECT_GT(upgraded.Roominfo->m_LimitedDeco, SmallLimit);
    // Both totals are cut off at the room's limit, so the points rise by exactly as much as the
    // limit does, and they do so in the reply to the upgrade itself.
    EXPECT_EQ(upgraded.Profile->DecoPoint - swapped.Profile->DecoPoint, upgraded.Roominfo->m_LimitedDeco - SmallLimit);
}

TEST_F(LocalRulesTest, ARefusedRequestChangesNothing) {
    user.Profile->Gold = 100'000;
    Store();
    // Compares the whole stored record as text, so a change to any stored member would be noticed.
    const auto stored = [] { return JsonMapper::ToJson(*LocalUsers()->GetDataAll().Find("Ari")); };
    const std::string before = stored();
    REQ_ROOM_UPGRADE upgrade;
    upgrade.m_RoomFieldUniqueKey = 1;
    EXPECT_EQ(Send(upgrade), Ref_CmdResult::DB_ERROR);
    REQ_ROOM_SWAP swap;
    swap.m_room = 77;
    EXPECT_EQ(Send(swap), Ref_CmdResult::DB_FIELD_FIND_FALED);
    REQ_FIELD_EDIT edit;
    edit.FieldUniqueKey = 1;
    edit.InvenStackItemSells.push_back({.Item_ID = Bread, .Item_Count = 1});
    // The second sale asks for more bread than the player has. The edit must then be refused as a
    // whole, without storing the sale before it.
    edit.InvenStackItemSells.push_back({.Item_ID = Bread, .Item_Count = 1000});
    EXPECT_EQ(Send(edit), Ref_CmdResult::INVALID_PARAM);
    EXPECT_EQ(stored(), before);
}

TEST_F(LocalRulesTest, AnOldRecordIsCompletedAndKeepsItsLevel) {
    Store();
    VtNetwork::m_userID = "Ari";
    VtDBUser old = MakeUser("Bo", 3001);
    // Stands for a record that was stored without these two members. Reading it has to fill them
    // in, as code that uses them would otherwise find nothing there.
    old.Quest = nullptr;
    old.PetHouse = nullptr;
    old.LevelInfo->UserLevel = 19;
    old.LevelInfo->UserExp = 100;  // in an older version, 100 points were enough for level 19
    EXPECT_TRUE(VtNetFunction::RegisterUserInfo("Bo", old));
    // A second registration must not replace the player who is already there.
    EXPECT_FALSE(VtNetFunction::RegisterUserInfo("Bo", old));
    std::optional<VtDBUser> read = VtNetFunction::GetUserInfo("Bo", false);
    ASSERT_TRUE(read);
    EXPECT_TRUE(read->Quest && read->PetHouse);
    // The total is now 101 points, too few for level 19 by the present table. Gaining experience
    // may raise a level but must not lower it to what the points would give.
    AddUserExp(*read, 1, nullptr);
    EXPECT_EQ(read->LevelInfo->UserLevel, 19);
    EXPECT_FALSE(VtNetFunction::GetUserInfo("Cy", false));
}

TEST_F(LocalRulesTest, AHomeWithoutTilesCanBeStored) {
    VtDBDecoInfo sum;
    // Only the number of used tiles is set, and the other sums keep their defaults, as in a home
    // without tiles. The penalty must still come out as a plain 0.
    sum.m_UseTileCount = 5;
    ApplyDecoPoint(user, sum);
    EXPECT_EQ(user.Profile->DecoPenalty, 0);
}
