/*
 * Tests the sale of whole sets and single pieces in the player's shop and in the guild's shop. A
 * window is opened with data from CDShop, scripted taps pick pieces and confirm the price, and the
 * result is read from the server's wallet and stock. Some tests change what the client holds, such
 * as a discount or an end date, so that client and server disagree. One guild test also sends
 * orders straight to the server, past the window.
 */
#include "core/tasks/VtTask.h"
#include "engine/ui/Toggle.h"
#include "game/ChangedRow.h"
#include "game/guild/office/CDGuild.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/goods/VtUILayoutShopSlot.h"
#include "game/shop/guild/VtUIWindowGuildShop.h"
#include "game/shop/sets/SetContexts.h"
#include "game/shop/sets/VtUIWindowSetPieces.h"
#include "game/shop/sets/VtUIWindowShopSetBuyInfo.h"
#include "game/shop/VtUIWindowShop.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Ref_PriceType.h"
#include "net/VtNetwork.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/PlayerState.h"
#include "tests/game/GameTest.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

class Sets : public GameTest {
protected:
    void SetUp() override {
        LogIn(Account::Rich);
        Play("tap Room_Hud_Menu/Shop\nuntil Shop_Main/Farm/Name");
    }
    // Reads the server's inventory, where an item that the player doesn't own has no stack and
    // counts as 0.
    int32_t Held(int32_t itemId) {
        const UserStackItem* stack = Player().info->stackItemInventory.Find(itemId);
        return stack ? stack->count : 0;
    }
    // Opens the first set of a past season, with a discount that the server doesn't know.
    void OpenSeason(int32_t saleRate) {
        // Holds the set by value, so the changed rate goes to the window and not into the shop's
        // own list.
        SeasonOffShopInfo set = CDShop::Get()->GetSeasonShopSetInfoData(Type_SetItemType::NONE).at(0);
        set.SaleRate = saleRate;
        VtUIMode::WindowShopSeasonOffInfo()->ShowSeasonOffInfo(set);
        Settle();
    }
};

TEST_F(Sets, AWholeSetCostsItsPriceAndBringsItsBonus) {
    const int64_t gold = ServerWallet().gold;
    const int32_t chairs = Held(4003), roses = Held(4105);
    VtUIMode::WindowShopSetBuyInfo()->OpenSetBuyInfo(1);
    Settle();
    Play("tap Shop_SetItem_Purchase/BuyAll\ntap Cash_Pay_Ask/Ok");
    EXPECT_EQ(ServerWallet().gold, gold - 1216);
    EXPECT_EQ(Held(4003), chairs + 2);
    EXPECT_EQ(Held(4105), roses + 2);
}

TEST_F(Sets, APieceAtItsLimitEndsTheSaleOfTheWholeSet) {
    const ChangedRow<DBC_ItemData> chair(4003);
    chair.row.IsLimit = true;
    chair.row.LimitCntLevelArray = {1};
    // Leaves room for two more chairs, which is what one whole set brings in the test above. After
    // the message about the limit, the whole set is off sale while another piece can still be
    // bought by itself.
    chair.row.LimitCntArray = {CDUser::Mine()->GetItemCurrentCount(4003) + 2};
    VtUIMode::WindowShopSetBuyInfo()->OpenSetBuyInfo(1);
    Settle();
    Play(R"(tap Shop_SetItem_Purchase/BuyAll
            tap Cash_Pay_Ask/Ok
            shot set-limit.png
            tap Item_Get_Failed_Limit/One
            expect !Shop_SetItem_Purchase/BuyAll
            tap Shop_SetItem_Purchase/Pieces/Buy[2]
            tap Cash_Pay_Ask/Ok)");
    EXPECT_EQ(Held(4001), 2);
}

TEST_F(Sets, ASetThatHasRunOutIsNotSold) {
    GetSetGoodsRes offers;
    offers.shopSetInfos = CDShop::Get()->GetShopSetInfo();
    offers.shopSetItems = *CDShop::Get()->GetSetGoodsByShopSetId(1);
    // Only the client sees this end date, which is far in the past. The check at the end finds a
    // later date again, so the list must have been loaded anew after the message.
    offers.shopSetInfos[0].endDate = 1;
    CDShop::Get()->SettingSetGoods(offers);
    VtUIMode::WindowShopSetBuyInfo()->OpenSetBuyInfo(1);
    Settle();
    Play("tap Shop_SetItem_Purchase/BuyAll\ntap Shop_Set_Timeover/One\nexpect !Shop_SetItem_Purchase");
    EXPECT_GT(CDShop::Get()->GetSetInfoByShopSetId(1)->endDate, 1);
}

TEST_F(Sets, AListThatTimesOutShowsNoError) {
    const std::string address = GetSetGoodsReq().GetUrl();
    AllowError("setgoods");
    AllowError("GetSetGoods");
    for (const auto load : {VtRequest::_Get_SetGoods, VtRequest::_TagUpdate_Get_SetGoods}) {
        // Spoils the first attempt and each retry: a RetryCount of 3 would make 4 refusals. With
        // one fewer, the last retry would get its answer.
        for (int attempt = 0; attempt <= VtNetwork::RetryCount; ++attempt)
            Server().Spoil(address, {.refuse = Ref_CmdResult::SERVER_TIMEOUT});
        VtTask::Request(load());
        Play("wait 5\nexpect !QvGameServer_Error");
        // The list from before the timeout must survive.
        EXPECT_TRUE(CDShop::Get()->GetSetInfoByShopSetId(1));
    }
}

TEST_F(Sets, TicksAddUpAndTheServerJudgesTheTotal) {
    const CDShopSeasonOffInfo& totals = *CDShopSeasonOffInfo::Get();
    OpenSeason(15);
    Play("tap Shop_SeasonItem_Purchase/Foot/Buy\nexpect !Cash_Pay_Ask");
    // All completes the selection without counting the piece that Tick has already picked twice.
    Play("tap Shop_SeasonItem_Purchase/Tick\ntap Shop_SeasonItem_Purchase/Head/All");
    EXPECT_EQ(totals.SelectItemCount(), 4);
    EXPECT_EQ(totals.OrignPrice(), 16 + 20 + 8 + 4);
    // The discount of 15 percent is rounded up for each piece: 16 gives 13.6, so 14, and 4 gives
    // 3.4, so 4. Taken off the total of 48 it would give 40.8, so 41 instead of 42.
    EXPECT_EQ(totals.CurrentPrice(), 14 + 17 + 7 + 4);

    const int32_t cash = ServerWallet().cashPay, arches = Held(4766);
    AllowError("304007");
    Play(R"(tap Shop_SeasonItem_Purchase/Foot/Buy
            tap Cash_Pay_Ask/Ok
            until Shop_Sale_Rate_Change
            expect !Shop_SeasonItem_Purchase)");
    EXPECT_EQ(ServerWallet().cashPay, cash);
    EXPECT_EQ(Held(4766), arches);
}

TEST_F(Sets, TheSeasonsFilterBeginsAnewWithTheShop) {
    Play(R"(tap Shop_Main/Tabs/PastSeasons
            tap Shop_Main/Seasons/Filter/Clothes
            tap Shop_Main/Tabs/Garden
            tap Shop_Main/Close
            tap Room_Hud_Menu/Shop
            until Shop_Main/Farm/Name)");
    std::vector<bool> isOn;
    for (const Ref<Toggle>& filter : VtUIMode::WindowShop()->m_SeasonOffFilterToggles)
        isOn.push_back(filter->GetValue());
    // Clothes was chosen before the shop was closed, and reopening must bring back the first
    // filter.
    EXPECT_EQ(isOn, std::vector({true, false, false}));
}

TEST_F(Sets, AGuildsGreenhouseIsKnownByItsItem) {
    VtUIWindowShopGuildSetInfo& window = *VtUIMode::WindowGuildShopSetInfo().Get();
    window.ShowGuildSetInfo(CDShop::Get()->GetGuildSetInfoData(Type_SetItemType::NONE).at(1));
    Settle();
    Play("tap Guild_Shop_SetItem_Purchase/Tick");
    EXPECT_TRUE(window.CheckExistingGreenHouse({4311}));
    EXPECT_FALSE(window.CheckExistingGreenHouse({4}));  // 4 is the piece's index, not its item id
}

TEST_F(Sets, AGuildsPiecesGoIntoItsStock) {
    using enum Ref_CmdResult;
    // Sends the order directly, so the server's rules are tested without the window's help.
    const auto order = [this](List<int32_t> pieces, int64_t price) {
        BuyGuildShopSetItemsReq req;
        req.setItemIdList = pieces;
        req.priceType = int32_t(Ref_PriceType::STARJEWEL);
        req.priceValue = price;
        return RefusalOf(game, req);
    };
    EXPECT_EQ(order({1}, 4), GUILD_MEMBER_NOT_JOINED);
    GuildHall& hall = Server().players.Get("master").Own<GuildHall>();
    hall.guildId = "guild";
    // Membership is kept in the hall that the master's record owns, so the player joins by being
    // added there.
    hall.memberIds.push_back(Player().playerId);

    VtUIMode::WindowGuildShopSetInfo()->ShowGuildSetInfo(
        CDShop::Get()->GetGuildSetInfoData(Type_SetItemType::NONE).at(0));
    Settle();
    Play("shot guild-set.png");
    Play("tap Guild_Shop_SetItem_Purchase/Head/All\ntap Guild_Shop_SetItem_Purchase/Foot/Buy\ntap Cash_Pay_Ask/Ok");
    EXPECT_EQ(ServerWallet().starJewel, 500 - 28);
    EXPECT_EQ(hall.stock.size(), 6u);
    EXPECT_EQ(CDGuild::Get()->guildInventory->GuildStackItemList.size(), 6u);

    // The price of 8 would be right for two pieces of 4, so it's the repeated piece that is
    // refused. In the next order the piece is fine and 3 is the wrong price.
    EXPECT_EQ(order({1, 1}, 8), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(order({1}, 3), CHANGED_ITEM_DISCOUNT_RATE);
    EXPECT_EQ(order({4}, 300), OPEN_CONDITION_FAIL);  // a greenhouse needs a guild of the highest level
    hall.exp = 150'000;
    EXPECT_EQ(order({4}, 300), SUCCESS);
    // At this point 500 - 28 - 300 = 172 star jewels are left, too few for another greenhouse. The
    // limit on the count is checked before the price, so NOT_ENOUGH_PRICE shows up only once the
    // stock is emptied.
    EXPECT_EQ(order({4}, 300), MAX_COUNT_OVER);
    hall.stock.clear();
    EXPECT_EQ(order({4}, 300), NOT_ENOUGH_PRICE);
}

class GuildShop : public GameTest {};

TEST_F(GuildShop, HighlightsGoodsWhenTheirListIsFilledNext) {
    LogIn(Account::Member);
    Play("tap Room_Hud_Menu/Menu\n tap Room_Hud_Menu/Guild\n until Guild_hud_main/Shop");
    VtUIWindowGuildShop& shop = *VtUIMode::WindowGuildShop();
    // A row that isn't in the list or isn't drawn counts as not highlighted.
    const auto isHighlighted = [&](int32_t goodsId) {
        const VtUILayoutItem* row = shop.ShopCraftingItemLayout->GetLayoutItem(goodsId);
        const auto* cell = row ? row->GetDrawItem<VtUILayoutShopSlot>() : nullptr;
        return cell && cell->isShowIndicator;
    };
    CDShop::Get()->CheckShopItemInfo();
    const int32_t goods = CDShop::Get()->GetShopItemDictByTab(int32_t(Type_ShopTapType::CRAFT))->back()->ShopID;
    // The shop is still closed, so the wish to highlight has to be kept until this tab is shown.
    // It's used up by then, and filling the list again below removes the highlight.
    shop.FocusSlotByShopGoodsId(goods, eVtIndicatorOption::DespawnByTouch);
    Play("tap Guild_hud_main/Shop");  // the shop opens on the tab "Sets"
    EXPECT_TRUE(shop.IsActiveTab(Type_ShopTapType::CRAFT));
    EXPECT_FALSE(shop.IsActiveTab(Type_ShopTapType::DYE));
    Play("tap Guild_Shop/Furniture");
    EXPECT_TRUE(isHighlighted(goods));
    shop.CraftingTab_UpdateLayoutScroll(nullptr, false);
    EXPECT_FALSE(isHighlighted(goods));

    // The shop opens on the saved tab only once. After that, it opens on the sets again.
    shop.SaveCurrentTabType();
    Play("tap Guild_Shop/Close\n tap Guild_hud_main/Shop\n expect Guild_Shop/Shop_LayoutItem");
    Play("tap Guild_Shop/Close\n tap Guild_hud_main/Shop\n expect Guild_Shop/GuildSet");
}

TEST_F(GuildShop, AGuildOfTheHighestLevelBuysOneGreenhouse) {
    LogIn(Account::Member);
    GuildHall& hall = Player().Own<GuildHall>();
    hall.exp = 150'000;
    // Ten short of the 300 for a greenhouse. The two bundles must bring 5 each, as the balance is
    // 0 at the end.
    ServerWallet().starJewel = 290;
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main/Shop
            tap Guild_hud_main/Shop
            tap Guild_Shop/GuildSet[2]
            tap Guild_Shop_SetItem_Purchase/Tick[1]
            tap Guild_Shop_SetItem_Purchase/Buy
            tap NotEnough_StarJewel/Ok
            until Shop_Cash
            tap Shop_Cash/Bundle
            tap Cash_Pay_Ask/Ok
            tap Shop_Cash/Bundle
            tap Cash_Pay_Ask/Ok
            tap Shop_Cash/Close)");

    // The greenhouse is still chosen, but meanwhile another member has built one.
    hall.objects.push_back({.itemId = 4311});
    Play(R"(tap Guild_Shop_SetItem_Purchase/Buy
            tap Cash_Pay_Ask/Ok
            tap Guild_Shop_SetItem_Purchase/Close)");
    // The purchase is stopped on the client's side, so no order reaches the server.
    EXPECT_EQ(CountAsked<BuyGuildShopSetItemsReq>(), 0);
    hall.objects.pop_back();

    Play(R"(tap Guild_Shop/GuildSet[2]
            tap Guild_Shop_SetItem_Purchase/Tick[1]
            tap Guild_Shop_SetItem_Purchase/Buy
            tap Cash_Pay_Ask/Ok
            shot guild-greenhouse.png
            expect !Guild_Shop_SetItem_Purchase/Tick
            tap Guild_Shop_SetItem_Purchase/GuildPiece
            expect !invenroty_popup_info
            tap Guild_Shop_SetItem_Purchase/All)");
    EXPECT_FALSE(VtUIMode::WindowGuildShopSetInfo()->m_SelectAllToggle->GetValue());  // nothing is left to select
    EXPECT_EQ(hall.stock[4311], 1);
    EXPECT_EQ(ServerWallet().starJewel, 0);
}

}  // namespace
