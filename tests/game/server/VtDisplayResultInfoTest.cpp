/*
 * Checks which gains in a server's reply turn into flying icons, and which HUD numbers stay old
 * meanwhile. SetReward takes in a reply, Play releases its icons, and Held reads the state of the
 * HUD in between. The long test runs four replies through one VtDisplayResultInfo and one player,
 * so each step builds on the numbers that the steps before it have left. A separate test covers
 * the helpers for prices.
 */
#include "data/GameTables.h"
#include "game/farm/VtFarmingResultExp.h"
#include "game/GameWindows.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/player/NewPlayer.h"
#include "game/server/VtDisplayResultInfo.h"
#include "generated/enums/eEtcDataType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/dbitems.h"
#include "generated/net/farming.h"
#include "generated/net/items.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "net/VtUtilMoney.h"

using testing::ElementsAre, testing::IsEmpty, testing::UnorderedElementsAre;

namespace {

class DisplayResult : public GameTables {
protected:
    // For each icon that starts to fly: its kind, the amount that it brings, and the total that the HUD then shows.
    using Icon = std::tuple<Ref_RewardType, int64_t, int64_t>;
    static std::vector<Icon> Play(VtDisplayResultInfo& info) {
        const auto all = [] { return VtUIPanelResultObjMgr::Get()->GetNode().GetAllBelow<VtFarmingResultExp>(); };
        // Icons from earlier calls may still be flying. Comparing the pointers with this list
        // leaves only the new ones.
        const auto before = all();
        info.Play(false, glm::vec3(0));
        std::vector<Icon> icons;
        for (const VtFarmingResultExp* icon : all())
            if (std::ranges::find(before, icon) == before.end())
                icons.emplace_back(icon->RewardType, icon->RewardValue, icon->TotalValue);
        return icons;
    }
    // Whether the HUD still shows the old numbers of gold, cash, hearts and jewels.
    static std::vector<bool> Held() {
        const CDHudDisplay& hud = *CDHudDisplay::Get();
        std::vector<bool> held;
        for (const auto& value : {hud.Gold, hud.Cash, hud.Heart, hud.StarJewel})
            held.push_back(value->Status() != eVtHudStatus::ForceUpdate);
        return held;
    }

    GameWindows windows;
};

UserStackItem Stack(int32_t itemId, int32_t count) {
    UserStackItem stack;
    stack.itemId = itemId;
    stack.count = count;
    return stack;
}

}  // namespace

TEST_F(DisplayResult, ShowsWhatAReplyBrings) {
    using enum Ref_RewardType;
    // Item 3 has an empty IconId, and item 4 has no row at all: two ways to lack a picture.
    Open(R"(INSERT INTO ItemData (ItemId, IconId) VALUES (1, 'apple'), (2, 'pear'), (3, ''), (5, 'plum');
        INSERT INTO ItemType (Value) VALUES (0))");
    CDUser& me = NewPlayer();
    VtUIWindow::ForceShowWindow(VtUIMode::WindowRoomTop().GetWindow());
    VtUIWindow::ForceShowWindow(VtUIMode::WindowMainMenu().GetWindow());
    // The expected gains start from these amounts. Hearts go from 10 to 15, a gain of 5. Gems go
    // from 5 + 5 to 4,000,000,000, a gain of 3,999,999,990. Jewels fall from 3 to 2.
    me.Profile->AddPrice(1000, 5, 5, 3, 10);
    // Item 2 grows from 4 to 6, which gives the icon with 2. Item 5 falls from 9 to 8.
    me.Inventory->AddStackItems({{2, 4}, {5, 9}});
    HarvestHeartRes reply;
    reply.money =
        UserMoney{.gold = 1000, .heart = 15, .starJewel = 2, .cashFree = 2'000'000'000, .cashPay = 2'000'000'000};
    reply.stackItemInventory.Make().added = {{7, Stack(1, 3)}, {8, Stack(3, 1)}, {9, Stack(4, 1)}};
    reply.stackItemInventory->updated = {{2, Stack(2, 6)}, {5, Stack(5, 8)}};
    VtDisplayResultInfo info;
    // SetReward has to come before SetByDB, because the gain is the difference from what the
    // profile still holds.
    info.SetReward(reply);
    EXPECT_THAT(Held(), ElementsAre(false, true, true, false));
    me.Profile->SetByDB(reply.money);
    // An item's icon carries the number of used inventory slots as its total, not the size of the
    // stack.
    const int64_t slots = me.Inventory->CurrentInventorySlotCount();
    // Icon(kind, gain, total). Gold, jewels and item 5 have no icons because they haven't increased. Items 3 and 4 have
    // no icons because they lack a picture.
    EXPECT_THAT(Play(info), UnorderedElementsAre(Icon(HEART, 5, 15), Icon(CASH, 3'999'999'990, 4'000'000'000),
                                                 Icon(ITEM, 3, slots), Icon(ITEM, 2, slots)));
    EXPECT_THAT(Play(info), IsEmpty()) << "a reward flies once";

    PutAwayRemainedFoodRes rich;
    // Gold rises by exactly 2,147,483,647 and jewels from 2 to 4. The cast makes the sum 64 bits
    // wide, since it doesn't fit into 32.
    rich.money = UserMoney{.gold = 1000 + int64_t(INT32_MAX), .heart = 15, .starJewel = 4, .cashFree = 5};
    info.SetReward(rich);
    EXPECT_THAT(Held(), ElementsAre(true, true, true, true)) << "two have icons under way";
    EXPECT_THAT(Play(info), IsEmpty()) << "more gold than an icon can show, and jewels have none";
    // Play lets go of gold and jewels, as no icon will bring them. Cash and hearts stay held by
    // the icons of the first reply.
    EXPECT_THAT(Held(), ElementsAre(false, true, true, false));

    RES_EATFOOD meal;
    // The key -99 stands for hearts here, and the key 1 for item 1. This reply is never applied to
    // the profile, so the total of hearts stays at 15.
    meal.RewardDic = {{-99, 2}, {1, 4}};
    info.SetReward(meal);
    EXPECT_THAT(Play(info), UnorderedElementsAre(Icon(HEART, 2, 15), Icon(ITEM, 4, slots)));
    RES_PUTAWAYPLATE plate;
    VtDBItem& apples = plate.InventoryModifiedInfo.Make().AddItemList.emplace_back();
    apples.Item_ID = 1;
    apples.ItemStackCount = 3;
    // The gain is 5 - 4 = 1, although the new stack holds 5.
    plate.InventoryModifiedInfo->UpdateStackList[2] = {.PrevStack = 4, .NewStack = 5};
    info.SetReward(plate);
    EXPECT_THAT(Play(info), UnorderedElementsAre(Icon(ITEM, 3, slots), Icon(ITEM, 1, slots)));
}

TEST(VtUtilMoney, AddsUpGemsAndBeginsWithoutRememberedPrices) {
    const UserMoney money{.gold = 7, .heart = 8, .starJewel = 9, .cashFree = 2'000'000'000, .cashPay = 2'000'000'000};
    // Each part fits into 32 bits, but their sum doesn't, so it has to be added up in 64 bits.
    EXPECT_EQ(VtUtil::GetTotalValueByPriceType(Ref_PriceType::CASH, money), 4'000'000'000);
    // Jewels yield 0 although the money holds 9 of them.
    EXPECT_EQ(VtUtil::GetTotalValueByPriceType(Ref_PriceType::STARJEWEL, money), 0);
    EXPECT_EQ(VtUtil::GetCurrentPriceKey(eEtcDataType::MarketKeyword), "csp");
    EXPECT_EQ(VtUtil::GetEtcCurrentPrice(eEtcDataType::MarketKeyword, 1), 0);
}
