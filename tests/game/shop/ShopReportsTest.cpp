// What the shops, the market and the lucky boxes report to the analytics service.
#include "core/tasks/VtTask.h"
#include "engine/base/Format.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/GameTest.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtRequestLuckyBox.h"
#include "game/shop/market/VtRequestMarket.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"

namespace {

// Checks the analytics calls that a purchase leaves behind on the platform. The fixture signs in
// to a rich account, starts the game and drops the calls recorded so far, so that a test sees just
// its own events. A test then triggers a report through the game's windows, through a request or
// by calling the manager directly. Events() turns the recorded calls into one string and clears
// them, so the steps of a longer test are compared one at a time and in order.
class ShopReports : public GameTest {
protected:
    void SetUp() override {
        LogIn(Account::Rich);
        Start();
        Platform().ForgetCalls();
    }
    static TallyPlayManager& Tally() { return TallyPlayManager::Instance(); }
    // Returns the events since the last call, such as "UseCurrency 골드 9 | GetMaterial 3 | ". Each "|" is an upload.
    std::string Events() {
        // The game settles first, so that events which follow from a server reply are already
        // among the calls.
        Settle();
        std::string events;
        for (const StandIn::Call& call : Platform().GetCalls()) {
            if (call.name == "Upload") events += "| ";
            // An upload has added its bar by now and goes no further. Calls that are neither a
            // stash nor an upload leave no trace in the string.
            if (call.name != "Stash") continue;
            const std::string operation = call.arguments[0].ToString();
            events += operation + " ";
            // A currency event has one more word than the others: element 2 names the currency,
            // and element 3 is the amount. So a spend of 9 gold reads "UseCurrency 골드 9", while
            // three materials read "GetMaterial 3".
            if (operation.ends_with("Currency")) events += call.arguments[1].At(2).ToString() + " ";
            events += call.arguments[1].At(3).ToString() + " ";
        }
        Platform().ForgetCalls();
        return events;
    }
    // The row is used without a check, so the id must exist in the item table.
    static int32_t PriceOf(int32_t itemId) { return DBC_ItemData::GetData(itemId, true)->BuyPriceValue; }
};

TEST_F(ShopReports, EachTabHasItsOwnEvents) {
    AllowError("=999");
    // The strings also fix the order: the spend is uploaded first, and the goods follow in a
    // second upload. The pieces of a set are separate events that share one upload. Where a tab
    // has no events of its own, a lone bar remains.
    const struct {
        TPShopBuyInfo purchase;
        std::string events;
    } cases[] = {
        {{.shopTabId = 101, .totalPrice = 180, .goodsId = 1001, .goodsCount = 3},
         "UseCurrency 골드 180 | GetEquipment 3 | "},
        {{.shopTabId = 301, .totalPrice = 9, .goodsId = 3001, .goodsCount = 3},
         "UseCurrency 골드 9 | GetMaterial 3 | "},
        {{.shopTabId = 104, .totalPrice = 70, .setId = 1, .isSelectAll = true, .setItemIndexList = {1, 2}},
         "UseCurrency 골드 70 | GetEquipment 1 GetEquipment 1 | "},
        // The report ends at the unknown piece 999.
        {{.shopTabId = 107, .setId = 1, .setItemIndexList = {1, 999, 2}},
         Format("UseCurrency 별보석 {0} | GetEquipment 1 ", PriceOf(4002))},
        {{.shopTabId = 106, .totalPrice = 6, .goodsId = 1131}, "| "},
        {{.shopTabId = 999}, "| "},
    };
    // The case with piece 999 has no total price and expects the price of item 4002 instead. Its
    // string lacks the closing bar, because the report breaks off before the second upload.
    for (const auto& [purchase, events] : cases) {
        Tally().TPStashShop_Buy(purchase, true);
        EXPECT_EQ(Events(), events) << purchase.shopTabId;
    }
}

TEST_F(ShopReports, PurchasesReportWhatTheyCost) {
    // The cost is taken from the server's gold before and after the purchase, so the test needs no
    // price of its own.
    const int64_t gold = Player().info->gameData->gold;
    Play("open Shop_Main\n tap Shop_Main/Tabs/Fashion\n tap Shop_Main/Wardrobe/Name[2]\n tap invenroty_popup_info/Buy");
    EXPECT_EQ(Events(), Format("UseCurrency 골드 {0} | GetEquipment 1 | ", gold - Player().info->gameData->gold));
    VtTask::Request(VtRequest::_Item_Buying_ShopCash(2001));
    // In a regular expression a bar would separate alternatives, so a dot stands where the bar is.
    // The number patterns reject zero and negative amounts.
    EXPECT_THAT(Events(), testing::MatchesRegex("UseCurrency 보석 [1-9][0-9]* . GetCurrency 골드 [1-9][0-9]* . "));

    VtLuckyBoxMgr::ShowLuckyBoxGroup = VtLuckyBoxMgr::LuckyBoxGroup_Velmora;
    VtTask::Request(VtRequest::_Buy_LuckyBox(VtLuckyBoxMgr::Get()->FindBox(3), false, false, false));
    const DBC_LuckyBoxInfo& box = *DBC_LuckyBoxInfo::GetData(3, true);
    // Only the start is compared, since what comes out of the box differs. No bar stands between
    // the spend and the box, so both go out in one upload.
    EXPECT_THAT(Events(), testing::StartsWith(Format("UseCurrency 보석 {0} GetRandomBox 1 ", box.LBBuyPriceValue_1)));

    Tally().TPStashMarket_ExpandSlot(2);
    const DBC_MarketExpandData& step = *DBC_MarketExpandData::GetData(2, true);
    // The ability is reported with the MaxCnt of the step's row, which is the new total and not
    // the number of slots added.
    EXPECT_EQ(Events(), Format("UseCurrency 골드 {0} ChangeCustomAbility {1} | ", step.BuyPriceValue, step.MaxCnt));
}

TEST_F(ShopReports, AMarketPurchaseReportsItsGoldAndItsGoods) {
    game.World().MakeHome("seller");
    Server().players.Get("seller").sales.push_back(
        {.saleId = "wheat", .sellerId = "seller", .state = 1, .itemId = 1002, .itemPrice = 7, .itemCount = 3});
    // Whatever was recorded while the seller and the sale were set up must not count as part of
    // the purchase.
    Platform().ForgetCalls();
    VtTask::Request(VtRequest::_Nimbo_Market_Purchase("wheat"));
    // Three pieces at 7 gold each cost 21, so the report has to multiply the unit price by the
    // count.
    EXPECT_EQ(Events(), "UseCurrency 골드 21 | GetMaterial 3 | ");
}

TEST_F(ShopReports, MailsTakenTogetherReportTheirOwnAmounts) {
    constexpr int32_t gold = 101;
    for (const int64_t amount : {300, 500})
        ChangePlayer([&](RequestContext& context) {
            SendMail(context, {.itemId = gold, .quantity = amount, .about = AboutKind(Ref_MailBox::Mailbox_Request)});
        });
    Play("open Postbox_main\n tap Postbox_main/TakeAll");
    // The mail sent last is reported first, hence 500 before 300. Each amount has its own upload,
    // and a merged 800 would fail. Other mails may be reported around them, so a substring is
    // enough.
    EXPECT_THAT(Events(), testing::HasSubstr("GetCurrency 골드 500 | GetCurrency 골드 300 | "));
}

TEST_F(ShopReports, AnExchangesFeeIsASpendAndStarJewelsAreNoGold) {
    UserMoney fee;
    fee.gold = 30;
    // Both lists of goods are empty, so the fee is all there is to report, and it makes a single
    // upload.
    Tally().TPStashSquare_ItemExchange({}, {}, fee);
    EXPECT_EQ(Events(), "UseCurrency 골드 30 | ");
    EXPECT_EQ(TallyPlayManager::GetPriceType(Ref_PriceType::STARJEWEL), Ref_PriceType::STARJEWEL);
}

}  // namespace
