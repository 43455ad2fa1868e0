// Tests how players sell items and buy slots. After a failed request, the game and the server must still agree.
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "engine/ui/Slider.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/items/BagTest.h"
#include "game/items/CDItemInfo.h"
#include "game/items/VtRequestInventory.h"
#include "game/items/VtUIWindowInvenExpandResult.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "generated/data/DBC_CraftingData.h"
#include "script/Belongings.h"
#include "ui/common/VtUIMessageBox.h"

namespace {

const CDPopupItemSell& Offer() { return *CDPopupItemSell::Get(); }

// Keeps the request queue busy for a second, so that a request made after it has to wait.
Routine HoldQueue() { co_await Seconds(1); }

}  // namespace

TEST_F(BagTest, SellsPartOfAStackAndThenTheRest) {
    StartWith({{Carrot, 5}});
    const int64_t gold = Me().Profile->Gold();
    OpenBag();
    TapItem(Carrot);
    // The count starts at 1, so two taps on Plus and one on Minus make 2, for a price of 8. Three
    // carrots remain and the information window stays open with the new count. Dragging the knob
    // to Plus selects the remaining three, and selling them closes both windows.
    Play(R"(tap invenroty_popup_info/Sell
            tap invenroty_popup_sell/Plus
            tap invenroty_popup_sell/Plus
            tap invenroty_popup_sell/Minus
            expect invenroty_popup_sell/Price/Amount 8
            tap invenroty_popup_sell/Sell
            expect !invenroty_popup_sell
            expect invenroty_popup_info/Slot/Count 3
            tap invenroty_popup_info/Sell
            drag invenroty_popup_sell/Knob invenroty_popup_sell/Plus
            tap invenroty_popup_sell/Sell
            expect !invenroty_popup_info)");
    EXPECT_TRUE(Listed().empty());
    // Five carrots at 4 each bring 20. The player's profile and the server's record must agree.
    EXPECT_EQ(Me().Profile->Gold(), gold + 20);
    EXPECT_EQ(Player().info->gameData->gold, gold + 20);
    EXPECT_TRUE(Player().info->stackItemInventory.empty());
}

TEST_F(BagTest, TheSellPopupFollowsItsSlider) {
    StartWith({});
    VtUIWindowPopupItemSell& popup = *VtUIMode::WindowItemSell();
    popup.ShowItemSellWindow(ShinyShelf, 5);
    EXPECT_EQ(Offer().ItemPrice, 242);
    // The slider spans 1 to 5, not 0 to 5: a quarter of the way is 1 + 0.25 * 4 = 2. Its left end
    // therefore still sells one item, and each count button is disabled at its own end.
    for (const auto& [value, count] : {std::pair{0.25f, 2}, {0.5f, 3}, {1.0f, 5}, {0.0f, 1}}) {
        popup.m_CountSlider->SetValue(value);
        EXPECT_EQ(Offer().ItemCount(), count);
        EXPECT_EQ(Offer().IsEnableAddCountButton(), count < 5);
        EXPECT_EQ(Offer().IsEnableMinusCountButton(), count > 1);
    }
    popup.ShowItemSellWindow(StarLamp, 2'000'000'000);
    // Two billion lamps at 450 each cost far more than 32 bits can hold, so the total needs a
    // 64-bit value.
    popup.m_CountSlider->SetValue(1);
    EXPECT_EQ(Offer().PriceValue(), 900'000'000'000);
}

TEST_F(BagTest, ASaleCallsNobodyElsesCallback) {
    StartWith({{Carrot, 5}, {Potato, 5}});
    int calls = 0;
    AllowError("987654");
    // The callback given here must not survive the failed opening. Otherwise the sale of the
    // carrot below would call it.
    VtUIMode::WindowItemSell()->ShowItemSellWindow([&] { ++calls; }, 987'654, 1);  // no such item: nothing opens
    OpenBag();
    TapItem(Carrot);
    Play("tap invenroty_popup_info/Sell");

    // The request to sell a carrot waits in a queue. Meanwhile the window with item information shows the potatoes.
    VtTask::Request(HoldQueue());
    // Called directly, because the sale has to join the queue before the other window switches to
    // the potatoes.
    VtUIMode::WindowItemSell()->OnButton_ItemSell();
    VtUIMode::WindowItemInfo()->ShowItemInfo(Me().Inventory->GetStackItem(Potato));
    Play("until !invenroty_popup_sell\nexpect invenroty_popup_info/Slot/Count 5");
    // The sale takes one carrot, and its late answer must not touch the potatoes that are now on
    // display.
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(Me().Inventory->GetItemCount(Carrot), 4);
    EXPECT_EQ(Me().Inventory->GetItemCount(Potato), 5);
}

TEST_F(BagTest, ASaleLowersHowOftenARecipeCanBeMade) {
    constexpr int32_t JellyWorm = 5122;  // a recipe that takes one carrot
    StartWith({{Carrot, 5}});
    OpenBag();
    TapItem(Carrot);
    // The sell popup starts at one item, so four of the five carrots remain. The information
    // window is still open and must refresh its recipes.
    Play("tap invenroty_popup_info/Sell\ntap invenroty_popup_sell/Sell");
    const auto& recipes = CDItemInfo::Get()->ItemCraftingSlotList;
    const auto worm =
        std::ranges::find(recipes, JellyWorm, [](const auto& entry) { return entry->dbcCraftingData->CraftId; });
    // Stops the test if the recipe isn't listed, since the next line dereferences the iterator.
    ASSERT_NE(worm, recipes.end());
    EXPECT_EQ((*worm)->CraftingMakePossibleCount(), 4);
    Play("expect invenroty_popup_info/ItemRecipeSlot/Possible/Number 4");
}

TEST_F(BagTest, TheServerSellsOnlyWhatThePlayerCanSpare) {
    StartWith({{Carrot, 5}});
    auto& clothes = Player().info->dressroomItems;
    // A garment counts as worn if it is equipped or belongs to an avatar. The result is 0 if there
    // is no garment of the wanted kind.
    const auto keyOf = [&](bool isWorn) {
        for (const auto& [key, clothing] : clothes)
            if ((clothing.isEquip || clothing.avatarId != 0) == isWorn) return key;
        return int64_t(0);
    };
    AllowError("SellItem");
    const Belongings before = Belongings::Read();
    // Asks for too many, a negative number, an item that isn't owned, and clothes by key, the last
    // of them being worn. Each request must be refused with a message box, which has to be
    // confirmed before the next request.
    for (const VtRequest::OwnedItem& item :
         {VtRequest::OwnedItem{Carrot, 6}, {Carrot, -1}, {Potato, 1}, {.uniqueKey = 1}, {.uniqueKey = keyOf(true)}}) {
        VtTask::Request(VtRequest::_Item_Sell(item));
        Until([] { return ScriptedGame::GetTopBox(); });
        Settle();
        ScriptedGame::GetTopBox()->OnButtonOk();
        Settle();
    }
    // The restart loads the belongings from the server again. A change that the server made
    // despite its refusal would show up in the comparison.
    Play("restart");
    EXPECT_EQ(before.Compare(Belongings::Read()), "");

    const int64_t spare = keyOf(false);
    VtTask::Request(VtRequest::_Item_Sell({.uniqueKey = spare}));
    Settle();
    EXPECT_FALSE(clothes.Find(spare));
    EXPECT_FALSE(Me().Inventory->GetUniqItemByUniqueKey(spare));
}

TEST_F(BagTest, BuysTheLastSlots) {
    StartWith({});
    OpenBag();
    // Cancelling the payment costs nothing and leaves the expansion window open, so the purchase
    // can go on from there.
    Play(R"(tap Inventory_main/Extend
            expect invenroty_popup_expand/Count +40
            tap invenroty_popup_expand/Buy
            tap Cash_Pay_Ask/Cancel)");
    EXPECT_EQ(Me().Profile->Cash(), 3000);
    Play(R"(tap invenroty_popup_expand/Buy
            tap Cash_Pay_Ask/Ok
            expect !invenroty_popup_expand
            expect Inventory_Expand_Result/Count +40)");
    // The step costs 80 and raises the bag to 200 slots, its last size. After that the window
    // refuses to open.
    EXPECT_EQ(Me().Profile->Cash(), 2920);
    EXPECT_EQ(Slots().size(), 200u);
    EXPECT_EQ(Player().info->currentSlotCountOfStackItemInventory, 200);
    EXPECT_FALSE(VtUIMode::WindowPopupExtend()->ShowInventoryExtendWindow());

    // The window closes after a countdown. A second result restarts the countdown.
    Play("wait 2");
    // The second result comes 2 seconds after the first. After another 2 seconds the window is
    // still there, which it wouldn't be if the first countdown ran on, and 1.5 seconds later it
    // has closed.
    VtUIMode::WindowInventoryExpandResult()->OpenAvatarStorage(Me().Avatar.get());
    Play("wait 2\nexpect Inventory_Expand_Result\nwait 1.5\nexpect !Inventory_Expand_Result");
}

TEST_F(BagTest, TheDressRoomGrowsIfThePlayerCanPay) {
    StartWith({});
    const int32_t slots = Me().Inventory->MaxUniqueSlotCount();
    Play(R"(tap Room_Hud_Menu/Wardrobe
            tap Dressroom_main/Space
            tap invenroty_popup_expand/Buy
            tap Cash_Pay_Ask/Ok
            expect !invenroty_popup_expand
            expect Dressroom_main/Space 100)");
    EXPECT_EQ(Me().Inventory->MaxUniqueSlotCount(), slots + 20);
    EXPECT_EQ(Player().info->currentSlotCountOfDressroom, slots + 20);

    // Free and paid cash are separate balances, so both must be emptied. A message box then
    // appears in place of the question about the payment.
    Me().Profile->SetCash_Free(0);
    Me().Profile->SetCash_Pay(0);
    ASSERT_TRUE(VtUIMode::WindowPopupExtend()->ShowDressRoomExtendWindow());
    Play("wait 1\ntap invenroty_popup_expand/Buy\nexpect !Cash_Pay_Ask");
    EXPECT_TRUE(ScriptedGame::GetTopBox());
}

// The parameters: the steps before a request, the tap that sends the request, and how the request fails.
class SpoiledRequest
    : public BagTest,
      public testing::WithParamInterface<std::tuple<std::pair<const char*, const char*>, const char*>> {};

// Compares both sides with each other, not with fixed numbers, because a failed request may or may
// not have taken effect on the server. Either outcome is fine as long as the client shows the
// same.
TEST_P(SpoiledRequest, LeavesTheClientEqualToTheServer) {
    const auto& [steps, fault] = GetParam();
    StartWith({{Carrot, 5}});
    OpenBag();
    Play(std::string(steps.first) + "\nfail " + fault + "\n" + steps.second);
    // Gives the game 40 seconds to get over the failure and confirms whatever message box appears
    // on the way.
    for (int i = 0; i < 40; ++i) {
        game.Wait(1);
        if (VtUIMessageBox* box = ScriptedGame::GetTopBox()) box->OnButtonOk();
    }
    ASSERT_TRUE(VtGameStatus::IsPlaying());
    const UserInfo& server = *Player().info;
    EXPECT_EQ(Me().Profile->Gold(), server.gameData->gold);
    EXPECT_EQ(Me().Profile->Cash(), server.gameData->cashFree + server.gameData->cashPay);
    // At most one of the five carrots is sold, so the server's record still exists and can be
    // dereferenced.
    EXPECT_EQ(Me().Inventory->GetItemCount(Carrot), server.stackItemInventory.Find(Carrot)->count);
    EXPECT_EQ(Me().Inventory->InventorySlotCount(), server.currentSlotCountOfStackItemInventory);
    EXPECT_EQ(Me().Inventory->MaxUniqueSlotCount(), server.currentSlotCountOfDressroom);

    // The screen still takes taps.
    for (int i = 0; i < 4 && VtUIMode::Current() != VtUIMode::Default(); ++i) Play("back");
    OpenBag();
    TapItem(Carrot);
}

// The first text prepares the screen and the second holds just the tap that sends the request. The
// failure is switched on between them, so a step that sends a request itself must not move into
// the second text.
constexpr std::pair<const char*, const char*> requests[] = {
    {"tap Inventory_main/Slot/Frame\ntap invenroty_popup_info/Sell", "tap invenroty_popup_sell/Sell"},
    {"tap Inventory_main/Slot/Frame", "tap invenroty_popup_info/Favorite"},
    {"tap Inventory_main/Extend\ntap invenroty_popup_expand/Buy", "tap Cash_Pay_Ask/Ok"},
    {"back\ntap Room_Hud_Menu/Wardrobe\ntap Dressroom_main/Space\ntap invenroty_popup_expand/Buy",
     "tap Cash_Pay_Ask/Ok"}};
// Four requests and three kinds of failure make twelve tests.
INSTANTIATE_TEST_SUITE_P(Bag, SpoiledRequest,
                         testing::Combine(testing::ValuesIn(requests),
                                          testing::Values("NOT_ENOUGH_PRICE", "silent", "drop")));
