// The shops in the developer mode. The tests themselves answer the client's requests.
#include "core/tasks/VtTask.h"
#include "game/AnswerLocally.h"
#include "game/GameTest.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/CDShopNpcItem.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/shop/sets/VtRequestSets.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localitems.h"
#include "generated/net/packets.h"
#include "generated/net/shop.h"

namespace {

// Logs in and starts with the test server, then changes to the Client network kind, in which the
// functions given to AnswerLocally fill in the replies. Each test registers an answer before it
// sends the matching request.
class DeveloperShop : public GameTest {
protected:
    static constexpr int32_t NpcGoods = 3001, Lamp = 4010;

    void SetUp() override {
        LogIn(Account::Rich);
        Start();
        // Has to come after Start, because the login and the loading of the player still need the
        // server.
        VtNetwork::Kind = eVtNetworkKind::Client;
    }
    // The registered answers don't belong to the fixture, so they have to be removed or they would
    // reach into the next test.
    void TearDown() override { StopAnsweringLocally(); }

    static CDUser& Me() { return *CDUser::Mine(); }
    // Writes a price of 10 gold into a reply.
    static constexpr auto Charge = [](auto& res) { res.PriceDict.Set(Ref_PriceType::GOLD, 10); };
    // Describes the goods as a reply would. With 0 seconds they can be bought at once; with 7200
    // they are out of stock for two hours, counted from the server's time.
    static VtDBShopNpcItem NpcEntry(int waitSeconds) {
        VtDBShopNpcItem entry;
        entry.ShopGoodsID = NpcGoods;
        entry.ShopNpcItemState = waitSeconds > 0 ? eShopNpcItemState::WaitStock : eShopNpcItemState::AvailablePurchase;
        entry.StockEndTime = VtNetwork::CalculateServerUtcNow() + std::chrono::seconds(waitSeconds);
        return entry;
    }
};

TEST_F(DeveloperShop, PurchasesChargeWhatTheReplySays) {
    // Compares the gold before and after a request. The 10 must match the price that Charge writes
    // into the reply, which shows that the client takes the amount from there and not from its own
    // price tables.
    const auto expectCharge = [this](Routine request) {
        const int64_t gold = Me().Profile->Gold();
        VtTask::Request(std::move(request));
        Settle();
        EXPECT_EQ(Me().Profile->Gold(), gold - 10);
    };
    AnswerLocally<REQ_GOODS_BUY>(Charge);
    expectCharge(VtRequest::_Item_Buying({Goods_BuyPlaceType::NormalShop_Inven, 1122}));
    AnswerLocally<REQ_SETGOODS_BUY>(Charge);
    expectCharge(VtRequest::_Set_Item_Buying(1));
    AnswerLocally<REQ_SEASONGOODS_BUY>(Charge);
    expectCharge(VtRequest::_BuySeasonShopItems({.setItemIndexes = {1}, .setId = 1}));
    AnswerLocally<REQ_CONTINUORUS_GOODS_BUY>(Charge);
    expectCharge(
        VtRequest::_Continuorus_Buy_Goods(DBC_ShopGoods::GetData(1001, true), {{.itemId = 2100, .itemValue = 1}}));
}

TEST_F(DeveloperShop, MileageBuysAPrize) {
    const int32_t lamps = Me().GetItemCurrentCount(Lamp);
    // The reply hands over one new item by its number. The client has to add it to the player's
    // items, which raises the count of lamps by one.
    AnswerLocally<REQ_CHANGEMPOINTTOITEM>([](RES_CHANGEMPOINTTOITEM& res) {
        VtDBItem& prize = res.m_modifiedInfo.Make().AddItemList.emplace_back();
        prize.Item_ID = Lamp;
    });
    VtLuckyBoxMgr::Get()->ChangeMPointToItem(VtLuckyBoxMgr::Get()->FindBox(3), *DBC_LBGoods::GetData(27, true));
    Play("until LuckyBox_Result/Confirm");
    EXPECT_EQ(Me().GetItemCurrentCount(Lamp), lamps + 1);
}

TEST_F(DeveloperShop, TheBadgeAtLoginTellsOfGoodsThatCameBack) {
    CDShopNpc& shop = *CDShopNpc::Get();
    // Asks whether a login so many seconds from now would show the badge. The marks are cleared
    // afterwards, so that one question doesn't influence the next.
    const auto hasBadgeAfter = [&](int seconds) {
        const Date login = VtNetwork::CalculateServerUtcNow() + std::chrono::seconds(seconds);
        const bool isNew = shop.Marks().IsNewShopNpc(login);
        shop.Marks().ClearNews();
        return isNew;
    };
    // Buys the goods, and the reply puts them on a wait of 7200 seconds. The request for the list
    // must have run before, since the check reads the shop's first entry.
    const auto buy = [&] {
        AnswerLocally<REQ_GOODS_BUY>([](RES_GOODS_BUY& res) { res.ChangeShopGoodsItem = NpcEntry(7200); });
        VtTask::Request(VtRequest::_Item_Buying({Goods_BuyPlaceType::NpcShop_Inven, NpcGoods}));
        Settle();
        ASSERT_TRUE(shop.GetShopNpcGoods().at(0)->IsWaiting());
    };
    AnswerLocally<REQ_GOODS_NPCSHOP>(
        [](RES_GOODS_NPCSHOP& res) { res.dbShopNpc.Make().m_ShopNpcItems.Set(0, NpcEntry(0)); });
    VtTask::Request(VtRequest::_GetShopNpc_GoodsList(false, false, false));
    Settle();
    shop.SetShopNpcObject(false);
    EXPECT_FALSE(CDMainMenu::Get()->IsNewShopNpc());
    buy();
    // After 7100 seconds the goods are still out of stock. After 7200 they are back: the login
    // time is computed a little later than the end of the wait, so it can't fall short of it.
    EXPECT_FALSE(hasBadgeAfter(7100));
    EXPECT_TRUE(hasBadgeAfter(7200));

    // Needs no function, because the client uses nothing but the fact that the request was
    // answered.
    AnswerLocally<REQ_GOODS_PASS_STOCKTIME>();
    VtTask::Request(VtRequest::_ShopNpc_GoodsPassStockTime(NpcGoods));
    Settle();
    // The wait was skipped, so the goods are already on sale and a later login has nothing to
    // announce. The same 7200 seconds gave a badge before.
    EXPECT_FALSE(hasBadgeAfter(7200));
    shop.SetShopNpcObject(true);
    EXPECT_TRUE(CDMainMenu::Get()->IsNewShopNpc());
}

}  // namespace
