/*
 * Plays crafting as a player would, from a tap on the bench through the list, the recipe and the
 * result back to the field, and compares what the game shows with what the server has recorded.
 * The tests first arrange the bag and the player, then run scripts of taps, and finally count
 * items, money and requests. Where a test alters a row of the game's data, it does so after
 * Start(). The last test leaves the windows out and sends its requests straight to the server.
 */
#include "core/state/VtGameStatus.h"
#include "engine/ui/Button.h"
#include "game/ChangedRow.h"
#include "game/craft/CDCraftingDetail.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/CDCraftingMake.h"
#include "game/craft/CDCraftingResult.h"
#include "game/craft/CraftTest.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/craft/VtUIWindowCraftingResult.h"
#include "game/craft/VtUIWindowRecipeInfo.h"
#include "game/edit/zones/VtUIWindowZoneOpenReady.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/hud/CDHudDisplay.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/RefusalOf.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "standin/game/player/DressRoom.h"

using namespace testing;

namespace {

class Crafting : public CraftTest {
protected:
    // Takes the first entry of the list, which is the recipe for planks as long as there is no
    // favourite and no filter. The number in the script is that of Bench.
    void OpenPlanks() { Play("tap item:4501\n until Craft_Select\n tap Craft_Select/Craft_Select_LayoutItem"); }
    // Leaves the player just short of level 31, and opens the recipe for planks.
    void OpenPlanksShortOfALevel() {
        // One point short of what level 31 needs, so the experience for a single plank is enough.
        ChangePlayer([](RequestContext& context) {
            context.player.info->gameData->exp = DBC_LevelTable::GetData(31, true)->UserExp - 1;
        });
        OpenPlanks();
    }
    // Brings the player to a new level by making a plank, and closes the result window. Returns before the window for
    // the new level opens.
    void RiseALevelAndCloseTheResult() {
        OpenPlanksShortOfALevel();
        // The result is closed in a hurry, and half a second is short enough to stay ahead of the
        // window for the new level. The tests that call this act in that gap.
        Play("tap Craft_Ready/Make\n until Craft_Result\n hurry tap Craft_Result/Close\n wait 0.5");
    }
    // Goes one recipe deeper: the tap on a material opens its information, and from there its own
    // recipe.
    void FollowMaterial(const std::string& slot) { Play("tap " + slot + "\n tap invenroty_popup_info/Craft"); }
    // Returns the recipes in the order in which the window lists them, so that tests can check the
    // sorting as well as the filter.
    static std::vector<int32_t> Listed() {
        std::vector<int32_t> ids;
        for (const auto& slot : CDCraftingDetail::Get()->CraftingDetailSlotList) ids.push_back(slot->GetListId());
        return ids;
    }
};

TEST_F(Crafting, MakesTheChosenCountAndReturnsToTheField) {
    // A plank takes two logs, so seven logs are enough for three planks and leave one over.
    PutInBag(Log, 7);
    PutInBag(Plank, 0);
    Start();
    const float zoom = CameraCtrl::instance->GetZoomFactor();
    OpenPlanks();
    EXPECT_FALSE(Avatar().IsObjectActive());
    // Forgets what was reported while the game started, so that the events below come from this
    // one craft.
    Platform().ForgetCalls();
    const auto canPress = [](const char* button) {
        return VtUIMode::WindowCraftingMake()->GetNode().FindDeep(button)->Get<Button>()->GetUsable();
    };
    // The count starts at its lowest value, 1. At 3 the craft needs 6 of the 7 logs and a fourth
    // is out of reach, so the two buttons have swapped their states.
    EXPECT_FALSE(canPress("Minus"));
    Play("tap Craft_Ready/Plus\n tap Craft_Ready/Plus\n expect Craft_Ready/Need 7/6");
    EXPECT_TRUE(canPress("Minus"));
    EXPECT_FALSE(canPress("Plus"));
    // After the craft one log is left where two are needed. The tap on Lack must therefore not
    // send a second request, which the count of requests below confirms.
    Play(R"(tap Craft_Ready/Make
            until Craft_Result/Count x3
            tap Craft_Result/Close
            expect Craft_Ready/Need 1/2
            tap Craft_Ready/Lack)");
    EXPECT_EQ(Owned(Plank), 3);
    EXPECT_EQ(Owned(Log), 1);
    // One craft costs 2 gold, but three at once cost 8 and not 6, because of the surcharge for
    // several crafts.
    EXPECT_EQ(Gold(), 1'000'000 - 8);
    EXPECT_EQ(CountAsked<CraftItemReq>(), 1);
    EXPECT_THAT(Reported(), ElementsAre("UseCurrency", "UseMaterial", "GetMaterial"));

    // Goes back to the list and into a recipe once more before leaving. The zoom and the avatar
    // must still return to what they were before the first window.
    Play("tap Craft_Ready/ToList\n wait 2\n tap Craft_Select/Craft_Select_LayoutItem\n tap Craft_Ready/Close\n wait 4");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    EXPECT_TRUE(Avatar().IsObjectActive());
    EXPECT_NEAR(CameraCtrl::instance->GetZoomFactor(), zoom, 0.01);
}

TEST_F(Crafting, TapsThatHelpedTheWorkOpenNothingInTheResult) {
    OpenPlanks();
    Play("hurry tap Craft_Ready/Make");
    Until([] { return VtUIMode::WindowCraftingResult().IsShown(); });
    // A tap and a step back that come 0.4 seconds after the result appears are ignored. The same
    // tap works a second later, which proves that there is something to hit at that place.
    Play(R"(wait 0.4
            hurry tap at:360,480
            hurry back
            wait 1
            expect Craft_Result
            expect !invenroty_popup_info
            tap at:360,480
            until invenroty_popup_info)");
}

class CraftFailure : public Crafting, public WithParamInterface<std::pair<const char*, int32_t>> {};

// The parameters are the kind of failure, and the number of planks that the server makes nevertheless.
TEST_P(CraftFailure, IsPaidAndGrantedAtMostOnceAndTheGameGoesOn) {
    // Both kinds of failure that lose the answer have 1 here: the server has done the work, and
    // the game must find that out without having it done again.
    const auto [failure, crafts] = GetParam();
    PutInBag(Log, 10);
    PutInBag(Plank, 0);
    OpenPlanks();
    Play(std::string("fail ") + failure + "\n tap Craft_Ready/Make");
    AgreeUntilQuiet(game, 6);
    // With one craft, 1 plank, 8 logs and 999,998 gold are left. If a repeated request were
    // carried out as well, there would be 2 planks and 6 logs.
    EXPECT_EQ(Owned(Plank), crafts);
    EXPECT_EQ(Owned(Log), 10 - 2 * crafts);
    EXPECT_EQ(Gold(), 1'000'000 - 2 * crafts);

    // A failure may leave any window open, so the test goes back to the room by itself. A further
    // craft must then work as usual and add one plank.
    VtUIMode::Begin(eVtUIMode::Room, VtUIMode::useWindowTask);
    Play("wait 3");
    OpenPlanks();
    Play("tap Craft_Ready/Make\n until Craft_Result");
    EXPECT_EQ(Owned(Plank), crafts + 1);
}

INSTANTIATE_TEST_SUITE_P(, CraftFailure,
                         Values(std::pair{"NOT_ENOUGH_ITEM", 0}, std::pair{"silent", 1}, std::pair{"drop", 1}));

TEST_F(Crafting, ANewLevelWaitsUntilTheResultIsClosed) {
    OpenPlanksShortOfALevel();
    // The new level is reached while the result is open, but its window has to wait. Other windows
    // that the player opens in the meantime must work and must not set it free. It comes when the
    // result is closed, and crafting goes on after it.
    Play(R"(tap Craft_Ready/Make
            until Craft_Result/Value +3
            expect !CHR_LevelUP_Result
            tap Room_Hud_Top/Profile     # what the player does meanwhile doesn't wait
            tap Profile_Main/Write
            type Knock!
            tap Profile_Message/Save
            until !Profile_Message
            tap Profile_Main/Close
            tap Craft_Result/Close
            until CHR_LevelUP_Result/Level 31
            tap CHR_LevelUP_Result/Close
            tap Craft_Ready/Make
            until Craft_Result/Value +3)");
    // The game's count of free gems must match the server's after the new level.
    EXPECT_EQ(CDUser::Mine()->Profile->Cash_Free(), ServerWallet().cashFree);
}

TEST_F(Crafting, ANewLevelThatTheNextCraftHidIsShownAfterIt) {
    RiseALevelAndCloseTheResult();
    // The next craft starts before the window for the new level has opened. The window must not be
    // lost, but come after the second result.
    Play(R"(hurry tap Craft_Ready/Make
            until Craft_Result
            tap Craft_Result/Close
            until CHR_LevelUP_Result/Level 31)");
}

TEST_F(Crafting, ANewLevelThatARefusedCraftHidIsShownAfterIt) {
    RiseALevelAndCloseTheResult();
    // Only the server's gold is taken away. The game still believes that the player can pay, so it
    // sends the request and gets a refusal.
    ServerWallet().gold = 0;
    Play(R"(hurry tap Craft_Ready/Make
            until QvGameServer_Error
            tap QvGameServer_Error/One
            until CHR_LevelUP_Result/Level 31)");
}

TEST_F(Crafting, ANewLevelThatWasSeenInAShopIsNotShownAgain) {
    OpenPlanksShortOfALevel();
    // Here the shop is opened over the result, and the window for the new level appears there.
    // Closing the result afterwards must not show it a second time.
    Play(R"(tap Craft_Ready/Make
            until Craft_Result
            tap Room_Hud_Top/Gold
            until CHR_LevelUP_Result/Level 31
            tap CHR_LevelUP_Result/Close
            tap Shop_Cash/Close
            tap Craft_Result/Close
            wait 3
            expect !CHR_LevelUP_Result)");
}

TEST_F(Crafting, TheGemsOfANewLevelAreShownAlsoIfAReconnectSkipsItsWindow) {
    OpenPlanksShortOfALevel();
    const CDHudValue& gems = *CDHudDisplay::Get()->Cash;
    const int64_t before = gems.DisplayValue();
    Play("tap Craft_Ready/Make\n until Craft_Result/Value +3");
    // The displayed number lags behind on purpose while the window for the new level is waiting.
    EXPECT_EQ(gems.DisplayValue(), before);
    VtGameStatus::Set(eVtGameStatus::ReConnect);
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    // Shows that there were gems to add. Otherwise the next check would pass with a display that
    // had stayed the same.
    EXPECT_GT(CDUser::Mine()->Profile->Cash(), before);
    EXPECT_EQ(gems.DisplayValue(), CDUser::Mine()->Profile->Cash());
}

TEST_F(Crafting, TheListPutsFavouritesFirstAndFilters) {
    PutInBag(Log, 0);
    // With one plank and no logs, the filter keeps four recipes, and the one for planks isn't
    // among them.
    PutInBag(Plank, 1);
    Play("tap item:4501\n until Craft_Select\n tap Craft_Select/Filter");
    EXPECT_THAT(Listed(), ElementsAre(5102, BasketRecipe, 5104, 5106));
    // The index counts from 0, so [2] is recipe 5104. Going back to the list also drops the
    // filter: all 14 recipes are there, with the favourite ahead of the usual first one.
    Play("tap Craft_Select/Craft_Select_LayoutItem[2]\n tap Craft_Ready/Favorite\n tap Craft_Ready/ToList");
    ASSERT_THAT(Listed(), SizeIs(14));
    EXPECT_THAT(std::vector({Listed()[0], Listed()[1]}), ElementsAre(5104, PlankRecipe));

    // The player opens a locked recipe from an item's information. A tooltip then tells how to unlock the recipe.
    Play("tap Craft_Select/Close");
    VtUIWindowCraftingDetail& list = *VtUIMode::WindowCraftingDetail();
    list.SetCraftingDetail(Ref_CraftType::WOODENCRAFTING, Bench, Shown(bench)->contextData);
    list.FocusCraftId = 5110;
    list.IsNotOpenByGetItem = true;
    Play("until Tooltip_open_Condition\n expect !Craft_Ready");
}

TEST_F(Crafting, ARecipeIsDraggedOntoItsBench) {
    // The first drag ends beside the bench and opens nothing. The second ends on the bench and
    // opens the recipe that was dragged.
    Play(R"(tap item:4501
            until Craft_Select
            wait 3
            drag Craft_Select/Craft_Select_LayoutItem at:120,700 at:60,420
            expect !Craft_Ready
            drag Craft_Select/Craft_Select_LayoutItem[3] at:400,700 at:360,300
            until Craft_Ready)");
    EXPECT_EQ(CDCraftingMake::Get()->GetCurrentItemId(), Table);
}

TEST_F(Crafting, AChainOfRecipesLeadsDownToTheMaterialsAndBackToItsGoal) {
    PutInBag(Plank, 0);
    PutInBag(Basket, 1);
    Start();
    const float zoom = CameraCtrl::instance->GetZoomFactor();
    // The chain starts at the upgrade of the bench, which isn't possible yet because a material is
    // missing. That is also where it must end.
    Play("tap item:4501\n until Craft_Select\n tap Craft_Select/Upgrade\n tap Item_Upgrade_popup/Impossible");
    FollowMaterial("Item_Upgrade_popup/Materials/2");
    Play("expect Craft_Ready/Goal/Have 1\n expect Craft_Ready/Goal/Need /4");
    // Three baskets are missing. One plank makes two baskets, so two planks are needed.
    FollowMaterial("Craft_Ready/Materials/1");
    // The first plank leaves the step at 1 of 2, so the window stays there. The second completes
    // it, and closing that result leads back to the goal by itself. Two crafts of two baskets
    // each, added to the one in the bag, give the 5/4 in the upgrade window.
    Play(R"(expect Craft_Ready/Step/Need /2
            tap Craft_Ready/Before
            tap Craft_Ready/After
            tap Craft_Ready/Make
            until Craft_Result
            tap Craft_Result/Close
            expect Craft_Ready/Step/Have 1
            tap Craft_Ready/Make
            until Craft_Result
            tap Craft_Result/Close
            expect Craft_Ready/Goal
            tap Craft_Ready/Plus
            tap Craft_Ready/Make
            until Craft_Result
            tap Craft_Result/Close
            until Item_Upgrade_popup/Materials/2 5/4
            expect !Craft_Ready
            back
            tap Craft_Select/Close
            wait 4)");
    EXPECT_NEAR(CameraCtrl::instance->GetZoomFactor(), zoom, 0.01);
}

TEST_F(Crafting, TheItemInformationLeadsToTheBench) {
    Start();
    const float zoom = CameraCtrl::instance->GetZoomFactor();
    // Starts from the information about a log, without the bench having been tapped. The slot in
    // it leads to a recipe at the bench.
    VtUIMode::WindowItemInfo()->SetShowItemInfo({.Item_ID = Log});
    Play(R"(until invenroty_popup_info/ItemRecipeSlot
            tap invenroty_popup_info/ItemRecipeSlot
            until Craft_Ready
            wait 3)");
    // The camera must really have moved towards the bench, or its return at the end would prove
    // nothing.
    EXPECT_THAT(CameraCtrl::instance->GetZoomFactor(), Not(FloatNear(zoom, 0.01f)));
    Play(R"(tap Craft_Ready/ToList
            until Craft_Select/Craft_Select_LayoutItem
            tap Craft_Select/Close
            wait 4)");
    EXPECT_NEAR(CameraCtrl::instance->GetZoomFactor(), zoom, 0.01);
    EXPECT_TRUE(Avatar().IsObjectActive());
}

TEST_F(Crafting, ARecipeFromTheBagNeedsNoBench) {
    constexpr int32_t LampRecipe = 6041, Lamp = 4010;
    PutInBag(LampRecipe, 1);
    PutInBag(Lamp, 0);
    Play("open Inventory_main");
    // The recipe is itself an item in the bag. As no bench is involved, there is no list to go
    // back to, and closing the recipe leads to the bag again.
    VtUIMode::WindowRecipeInfo()->ShowRecipeInfo(CDUser::Mine()->Inventory->StackItemList.OfItem(LampRecipe)[0]);
    Play(R"(wait 1
            tap invenroty_popup_recipe/Use
            expect !Craft_Ready/ToList
            tap Craft_Ready/Make
            until Craft_Result
            tap Craft_Result/Close
            tap Craft_Ready/Close
            until Inventory_main)");
    EXPECT_EQ(Owned(Lamp), 1);
}

TEST_F(Crafting, LuckyExtrasAreShownAndKept) {
    constexpr int32_t AlchemyTable = 4551, GrowthPotion = 6001, DreamPotion = 6003;
    Put(AlchemyTable, {17, 18});
    PutInBag(DreamPotion, 0);
    Start();
    const ChangedRow<DBC_CraftingData> recipe(5171);
    // A rate of 1 out of at most 1 makes the extra certain, so the test doesn't depend on chance.
    recipe.row.RareItemCnt = recipe.row.RareItemRateMax = 1;
    recipe.row.RareItemIdArray = {DreamPotion};
    recipe.row.RareItemValueArray = recipe.row.RareItemRateArray = recipe.row.RareItemUIShowArray = {1};
    Play(R"(tap item:4551
            until Craft_Select
            tap Craft_Select/Craft_Select_LayoutItem
            expect Craft_Ready/Rare/1
            expect !Craft_Ready/Rare/2)");
    // Leaves the recipe and opens it again, since the changed row has to be read anew.
    const std::string again = "tap Craft_Ready/ToList\n wait 2\n tap Craft_Select/Craft_Select_LayoutItem\n";
    recipe.row.RareItemUIShowArray = {1, 1};  // one flag too many, so the window shows no rare items
    Play(again + "expect !Craft_Ready/Rare/1");
    recipe.row.RareItemUIShowArray = {1};
    // Two crafts, each with a certain extra, bring two potions.
    Play(again + R"(tap Craft_Ready/Plus
            expect Craft_Ready/Rare/1
            tap Craft_Ready/Make
            until Craft_Result/Rare/1/Count 2)");
    EXPECT_EQ(Owned(DreamPotion), 2);

    // The bag is full, so the craft's rare item comes by mail.
    PutInBag(DreamPotion, 0);
    PutInBag(GrowthPotion, 1);
    // No slots at all count as a full bag. The change is made on the server, so the game is
    // restarted to learn of it.
    Player().info->currentSlotCountOfStackItemInventory = 0;
    Play("restart\n tap item:4551\n until Craft_Select\n tap Craft_Select/Craft_Select_LayoutItem");
    Play(R"(hurry tap Craft_Ready/Make
            until Toast 우편함으로
            until Craft_Result/Rare/1)");
    EXPECT_EQ(Owned(DreamPotion), 0);
    // The item must be in the mail and not in the bag as well, or it would have been granted
    // twice.
    EXPECT_EQ(Player().mails.front().items[0].itemCode, std::to_string(DreamPotion));
}

TEST_F(Crafting, BuffsCountAsTheWindowPromises) {
    using enum Ref_BuffDesc;
    static constexpr int32_t Scent = 6012;
    PutInBag(Plank, 0);
    ChangePlayer([](RequestContext& context) {
        auto& perfume = context.player.info->itemConsumingBuffs[Scent];
        perfume.itemId = Scent;
        // The time is in milliseconds, so the perfume lasts ten minutes.
        perfume.endTime = context.now.ToUnixMilliseconds() + 600'000;
    });
    Start();
    const ChangedRow<DBC_ItemData> scent(Scent);
    scent.row.BuffIDArray.clear();
    for (const Ref_BuffDesc kind : {BN_CRAFTEXP, BN_CRAFTGOLD, BN_CRAFTCOUNTMAX, BN_CRAFTOUTPUT, BN_CRAFTTOUCHBONUS})
        scent.row.BuffIDArray.push_back(int32_t(kind));
    // Values belong to the buffs above by position, so both lists must keep the same order and
    // length.
    scent.row.BuffValueArray = {150, 10, 2, 1, 50};
    const auto chooseAll = [&] {
        // The count starts at 1, so eleven taps lead to 12. That is more than the usual limit,
        // which the perfume raises by 2.
        for (int taps = 0; taps < 11; ++taps) Play("tap Craft_Ready/Plus");
    };
    // The player has just enough gold, since the perfume lowers the price by 10.
    const int64_t price = VtNetFunction::GetCraftingPrice(DBC_CraftingData::GetData(PlankRecipe, true), 12);
    // The gold is set on both sides, because the game isn't told about a change made directly on
    // the server.
    ServerWallet().gold = price - 10;
    CDUser::Mine()->Profile->SetGold(price - 10);
    OpenPlanks();
    chooseAll();
    // Twelve planks bring 12 * 3 = 36 experience. The buff adds 150 percent of 3, which is 4.5 and
    // is cut to 4, for each craft: 12 * 4 = 48, and 84 in total. One more plank for each craft
    // makes the 12 extra ones, so the bag holds 24 afterwards.
    Play(R"(expect Craft_Ready/Chosen 12
            expect Craft_Ready/Buffed +84
            expect Craft_Ready/Saved/Amount -10
            tap Craft_Ready/Why
            expect Craft_Ready/GainTip/More
            expect !Craft_Ready/GainTip/Less
            shot craft-experience.png
            tap Craft_Ready/Make
            tap at:360,400
            until Craft_Result/Value +84
            wait 1
            expect Craft_Result/Buff (+48)
            expect Craft_Result/Extra +12
            tap Craft_Result/Close)");
    EXPECT_EQ(Owned(Plank), 24);
    EXPECT_EQ(Gold(), 0);

    // The perfume wears off after the count was chosen.
    chooseAll();
    // 700 seconds are more than the 600 that the perfume lasts. The chosen count stays at 12 until
    // the player taps Make. The tap then sets it back to 1 and sends nothing, so there is still
    // one request in all.
    Play(R"(skip 700
            wait 3
            expect Craft_Ready/Chosen 12
            expect !Craft_Ready/Buffed
            tap Craft_Ready/Make
            wait 1
            expect Craft_Ready/Chosen 1)");
    EXPECT_EQ(CountAsked<CraftItemReq>(), 1);
}

TEST_F(Crafting, ARecipeThatCostsGemsAsksFirst) {
    PutInBag(Plank, 0);
    Start();
    const ChangedRow<DBC_CraftingData> recipe(PlankRecipe);
    // The amount of 2 stays and is now taken in gems.
    recipe.row.CraftPriceType = Ref_PriceType::CASH;
    OpenPlanks();
    Play("tap Craft_Ready/Make\n tap Cash_Pay_Ask/Cancel");
    // Cancelling must stop the craft before anything is sent to the server.
    EXPECT_EQ(CountAsked<CraftItemReq>(), 0);
    Play("tap Craft_Ready/Make\n tap Cash_Pay_Ask/Ok\n until Craft_Result\n tap Craft_Result/Close");
    EXPECT_EQ(Owned(Plank), 1);
    EXPECT_EQ(Gold(), 1'000'000);
    // The sum is checked because the price may come out of free or paid gems.
    EXPECT_EQ(ServerWallet().cashFree + ServerWallet().cashPay, 3'000 - 2);
    EXPECT_EQ(CDUser::Mine()->Profile->Cash_Free(), ServerWallet().cashFree);
}

TEST_F(Crafting, ClothesGoToTheDressRoomWhileItHasSpace) {
    constexpr int32_t SewingTable = 4521, StrawHat = 7101, Scarf = 7103;
    Put(SewingTable, {20, 25});
    UserInfo& info = *Player().info;
    info.dressroomItems.clear();
    // Counts from 1, so one slot stays free. The scarf goes there, and the second craft finds the
    // dress room full.
    for (int32_t used = 1; used < info.currentSlotCountOfDressroom; ++used) StoreCloth(info, StrawHat);
    UserDressroomItem& worn = StoreCloth(info, StrawHat);  // clothes take no slot while the avatar wears them
    worn.avatarId = info.userAvatar->avatarId;
    worn.isEquip = true;
    Play(R"(tap item:4521
            until Craft_Select
            wait 2
            tap Craft_Select/Craft_Select_LayoutItem[2]
            tap Craft_Ready/Make
            until Craft_Loading
            until Craft_Result
            wait 1
            back
            tap Craft_Ready/Make)");
    // The second tap on Make must offer more space without asking the server.
    EXPECT_EQ(CountAsked<CraftItemReq>(), 1);
    EXPECT_TRUE(VtUIMode::WindowPopupExtend().IsShown());
    EXPECT_EQ(CDUser::Mine()->GetItemCurrentCount(Scarf, true, true), 1);
}

TEST_F(Crafting, AChainOfRecipesForAZoneEndsAtTheZonesOffer) {
    constexpr int32_t Orchard = 4;
    // The zone needs five planks, so two are missing, and one tap on Plus chooses them.
    PutInBag(Plank, 3);
    Start();
    VtUIMode::WindowZoneOpenReady()->ShowZoneOpenReady(Orchard);
    Play("until ZoneOpen_ready\n wait 2");
    FollowMaterial("ZoneOpen_ready/MaterialCell");
    Play(R"(expect Craft_Ready/Goal/Have 3
            expect Craft_Ready/Goal/Need /5
            wait 2
            tap Craft_Ready/Plus
            tap Craft_Ready/Make
            until Craft_Result
            wait 1)");
    VtUIMode::WindowCraftingResult()->OnButton_Close();
    // With 5 of 5 the goal is reached, so the recipe closes by itself and the zone's offer returns
    // with the new count.
    Play(R"(wait 1
            expect Toast 5/5
            until ZoneOpen_ready
            expect ZoneOpen_ready/MaterialCell 5/5
            expect !Craft_Ready)");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::ZoneOpen);
    EXPECT_TRUE(Avatar().IsObjectActive());
}

TEST_F(Crafting, TheServerRefusesWhatIsNotAllowed) {
    using enum Ref_CmdResult;
    // Requests go to the server directly, since the windows wouldn't let a player send most of
    // these.
    const auto craft = [&](int64_t objectId, int32_t recipeId, int32_t count) {
        CraftItemReq req;
        req.fieldObjectId = objectId;
        req.craftingId = recipeId;
        req.count = count;
        return RefusalOf(game, req);
    };
    const auto upgrade = [&](auto req, int32_t targetItemId) {
        req.fieldObjectId = bench;
        req.targetItemId = targetItemId;
        return RefusalOf(game, req);
    };
    const auto reform = [&](int32_t itemId) {
        ReformItemReq req;
        req.itemId = itemId;
        return RefusalOf(game, req);
    };
    PutInBag(Log, 5);
    PutInBag(6041, 0);         // the item that teaches recipe 5190
    PutInBag(100'004'010, 1);  // a reformed lamp, whose next grade needs a guild
    // Taken after the bag has been filled. Comparing the whole player later shows that no refusal
    // has cost or granted anything.
    const std::string before = JsonMapper::ToJson(Player());
    // Three planks need six logs, and there are five.
    EXPECT_EQ(craft(bench, PlankRecipe, 3), NOT_ENOUGH_ITEM);
    EXPECT_EQ(craft(bench, PlankRecipe, -1), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(craft(bench, BasketRecipe, 11), CRAFTING_INVALID_MAX_COUNT);
    EXPECT_EQ(craft(bench, BedRecipe, 1), OPEN_CONDITION_FAIL);
    EXPECT_EQ(craft(reformBench, PlankRecipe, 1), CRAFTING_INVALID_TYPE);
    EXPECT_EQ(craft(reformBench, 5303, 1), CRAFTING_INVALID_TYPE);
    // Without a bench, a recipe needs the item that teaches it, and the bag has none.
    EXPECT_EQ(craft(0, 5190, 1), NOT_ENOUGH_ITEM);
    // An upgrade can't skip a grade, so the step from 4501 to 4503 is refused. Completing one that
    // hasn't begun is refused too.
    EXPECT_EQ(upgrade(BeginUpgradeFieldObjectReq(), 4503), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(upgrade(CompleteUpgradeFieldObjectReq(), BetterBench), INVALID_FIELD_OBJECT);
    EXPECT_EQ(reform(Bed), NOT_ENOUGH_ITEM);
    EXPECT_EQ(reform(100'004'010), OPEN_CONDITION_FAIL);
    EXPECT_EQ(JsonMapper::ToJson(Player()), before);

    // Comes after the comparison, because this request is granted and changes the player. While
    // the upgrade runs, the bench can't begin another, can't be completed before its time, and
    // can't be used for crafting.
    EXPECT_EQ(upgrade(BeginUpgradeFieldObjectReq(), BetterBench), SUCCESS);
    EXPECT_EQ(upgrade(BeginUpgradeFieldObjectReq(), BetterBench), INVALID_FIELD_OBJECT);
    EXPECT_EQ(upgrade(CompleteUpgradeFieldObjectReq(), BetterBench), NOT_YET_UPGRADE_DATE);
    EXPECT_EQ(craft(bench, PlankRecipe, 1), INVALID_FIELD_OBJECT);
}

}  // namespace
