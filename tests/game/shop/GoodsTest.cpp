// Purchases in the main shop: into the bag, and straight onto the field.
#include "core/tasks/VtTask.h"
#include "data/rules/Discount.h"
#include "data/rules/ItemTerms.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchPlayer.h"
#include "game/AgreeUntilQuiet.h"
#include "game/ChangedRow.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/EditTest.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/CDMainMenu.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/RefusalOf.h"
#include "game/shop/CDShop.h"
#include "game/shop/gift/VtUIWindowPopupPurchase.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/goods/VtUILayoutShopSlot.h"
#include "game/shop/goods/VtUIShopSlotInfo.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/CDShopNpcItem.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/shop/placing/CDShopEditBottom.h"
#include "game/shop/placing/VtUIWindowShopEditBottom.h"
#include "game/shop/placing/VtUIWindowShopEditCircle.h"
#include "game/shop/sets/VtRequestSets.h"
#include "game/shop/VtUIWindowShop.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Type_ShopType.h"
#include "generated/net/field.h"
#include "generated/net/shop.h"
#include "script/Targets.h"
#include "standin/game/player/Mails.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/render/VtUIOrderSetting.h"
#include "ui/window/VtUIMode.h"

namespace {

// Names that end in Goods are ids of shop offers, the others are ids of items. The two kinds
// aren't interchangeable: a purchase names the offer, while placing and counting use the item.
constexpr int32_t PlotGoods = 1001, PineGoods = 1009, DyeGoods = 1122, Dye = 6023, StrawHat = 7101, Pine = 2201;

// Adds the shop's shortcuts to the edit tests. Most placing tests clear the home, set the wallet,
// hold a plot and then buy or cancel. The wallet and the home belong to the server, so they are
// prepared before the game loads them.
class GoodsTest : public EditTest {
protected:
    static VtUIWindowShop& Shop() { return *VtUIMode::WindowShop(); }
    // Removes everything but the parking sign from the server's list of objects, which leaves room
    // for copies and makes their number predictable.
    void ClearHome() {
        std::erase_if(Player().fields->velmoraFieldObjects,
                      [](const UserFieldObject& object) { return object.itemId != item::ParkingSign; });
    }
    // Counts the objects on the client's field. The copy that is still being placed counts too, so
    // during a placing the result can be higher than the number bought.
    static size_t Placed(int32_t itemId) { return ObjectManager::instance->GetFurnituresByItemId(itemId).size(); }
    void OfferHat() { Play("open Shop_Main\n tap Shop_Main/Tabs/Fashion\n tap Shop_Main/Wardrobe/Name[2]"); }
    // Ends in the middle of a placing, with a plot attached and the confirm button ready. A plot
    // costs 60 gold, which the sums in the tests below build on.
    void HoldPlot() { Play("open Shop_Main\n tap Shop_Main/Farm/Name\n until Menu_Focus_Edit_4B/Confirm"); }
};

// The total is rounded up: 3 * 99 = 297, less 15% is 252.45, which becomes 253. The product of
// 70,000 and 70,000 is 4.9 billion, too much for 32 bits, and gives no result, just like a
// negative number.
TEST(DiscountTest, TakesTheDiscountOffTheSum) {
    EXPECT_EQ(DiscountedTotal(3, 99, 15), 253);
    EXPECT_EQ(DiscountedTotal(1, 100, 40), 60);
    EXPECT_EQ(DiscountedTotal(70'000, 70'000, 0), std::nullopt);
    EXPECT_EQ(DiscountedTotal(-1, 5, 0), std::nullopt);
}

// The shop shows a plant's price from FarmData, but sends the price from ItemData.
TEST_F(GoodsTest, AllGoodsCostWhatTheyShow) {
    Start();
    for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) {
        // Other kinds of shops are skipped, since only these two are compared here.
        if (goods->ShopType != Type_ShopType::NORMALSHOP && goods->ShopType != Type_ShopType::MONEYSHOP) continue;
        const DBC_ItemData& item = *DBC_ItemData::GetData(goods->ItemId, true);
        const std::optional<ItemTerms> terms = ItemTerms::Of(item);
        // Has to stop the test, because the lines below read the terms.
        ASSERT_TRUE(terms) << goods->ShopID;
        EXPECT_GT(item.BuyPriceValue, 0) << goods->ShopID;
        EXPECT_EQ(terms->BuyPriceValue, item.BuyPriceValue) << goods->ShopID;
        EXPECT_EQ(terms->BuyPriceType, item.BuyPriceType) << goods->ShopID;
    }
}

// The list shows goods beyond the player's level, but just for the next two levels at which
// something opens. The set counts levels, so several goods of one level count once.
TEST_F(GoodsTest, ListsTwoLockedLevels) {
    ServerWallet().level = 1;
    ServerWallet().exp = 0;
    Start();
    std::set<int32_t> lockedLevels;
    for (const Row<DBC_ShopGoods> goods : *CDShop::Get()->GetShopItemDictByTab(101))
        if (const int32_t level = ItemTerms::Of(*DBC_ItemData::GetData(goods->ItemId, true))->OpenValueArray[0];
            level > 1)
            lockedLevels.insert(level);
    EXPECT_EQ(lockedLevels.size(), 2u);
}

// The furniture and its frame are drawn separately, so the furniture needs the higher order to be
// seen.
TEST_F(GoodsTest, FurnitureStandsInFrontOfItsFrame) {
    Play("open Shop_Main\n wait 0.2");
    int seen = 0;
    for (VtUILayoutShopSlot* cell : Shop().GetNode().GetAllBelow<VtUILayoutShopSlot>()) {
        const PanelDraw* frame = cell->m_ShopSlotInfo->m_BaseItemInfo->m_ItemBGSprite->GetDraw();
        const auto* order = cell->m_ObjectHandler->Get<VtUISortingOrderSetting>();
        // Cells without a drawn frame or without a rendered object have nothing to compare. The
        // count at the end makes sure that not every cell was skipped.
        if (!frame || !order->IsHaveChildRenderer()) continue;
        ++seen;
        EXPECT_GT(order->Current_SortingOrder(), frame->GetOrder()) << cell->m_ShopSlotInfo->GetNode().name;
    }
    EXPECT_GT(seen, 0);
}

// The shop is closed on the fashion tab and must reopen on the garden tab. All lit toggles are
// collected, so a fashion tab that stayed lit would be found as well.
TEST_F(GoodsTest, ReopensWithOneTabLit) {
    Play("open Shop_Main\n tap Shop_Main/Tabs/Fashion\n tap Shop_Main/Close\n tap Room_Hud_Menu/Shop");
    std::vector<std::string> lit;
    for (const Toggle* tab : Shop().m_ShopTabListView->GetAllBelow<Toggle>())
        if (tab->GetValue()) lit.emplace_back(tab->GetNode().name);
    EXPECT_THAT(lit, testing::ElementsAre("Garden"));
}

TEST_F(GoodsTest, TagsStayClearedUntilThereAreNewGoods) {
    Start();
    EXPECT_TRUE(CDMainMenu::Get()->IsNewShopTab());
    Play("open Shop_Main\n tap Shop_Main/Close");
    EXPECT_TRUE(CDMainMenu::Get()->IsNewShopTab());  // the furniture has not been seen
    // Visits the tabs that still had new goods. The restart shows that this was saved and not just
    // remembered by the client.
    Play("open Shop_Main\n tap Shop_Main/Tabs/Furniture\n tap Shop_Main/Tabs/Sets\n tap Shop_Main/Close\n restart");
    EXPECT_FALSE(CDMainMenu::Get()->IsNewShopTab());

    // The server keeps the seen goods of each tab as ids that end with a bar. With only 1041 left
    // in the list of tab 103, its other goods count as new again.
    Player().etcData["ShopNormalNewTagItems"]["103"] = "1041|";
    Play("restart");
    EXPECT_TRUE(CDMainMenu::Get()->IsNewShopTab());

    // Tab 107 (past seasons) has two lists of sets. The second is added to the first, and doesn't replace it.
    CDShop::Get()->ShopTagCheck().SetItemListByTab(107, {71});
    CDShop::Get()->ShopTagCheck().SetItemListByTab(107, {72});
    // Gives the client time to send the lists, as the check reads the server's copy.
    Settle();
    EXPECT_THAT(std::string(Player().etcData["ShopNormalNewTagItems"]["107"]), testing::HasSubstr("71|72|"));
}

// The request for the sets fails, but the goods don't depend on it. The shop must still open on
// the asked tab and point at the focused goods.
TEST_F(GoodsTest, OpensOnFocusedGoodsAlsoWithoutTheSets) {
    Start();
    Shop().OpenTabType = Type_ShopTapType::CRAFT;
    Shop().FocusSlotByShopGoodsId(1096, eVtIndicatorOption::DespawnByTouch);
    Play("fail UNKNOWN_ITEM\n open Shop_Main");
    // A row has a cell only while it is drawn, so finding one also proves that the list has
    // scrolled to the goods.
    const auto* cell = Shop().ShopCraftingItemLayout->GetLayoutItem(1096)->GetDrawItem<VtUILayoutShopSlot>();
    ASSERT_TRUE(cell);
    EXPECT_TRUE(cell->isShowIndicator);
    // The request for a tab is good for one opening. Afterwards the field is back at its usual
    // value.
    EXPECT_EQ(Shop().OpenTabType, Type_ShopTapType::TREE);
}

// After one second on the slow line the list must already be filled, without waiting for an
// answer.
TEST_F(GoodsTest, OpensFullOnASlowLine) {
    Start();
    Shop().FocusSlotByShopGoodsId(PlotGoods, eVtIndicatorOption::DespawnByTouch);
    Play("line 5\n hurry tap Room_Hud_Menu/Shop\n wait 1\n expect Shop_Main/Farm/Name");
    EXPECT_EQ(Shop().ShopItemLayout->GetShowPosition().y, 0) << "the plot is in the first row";
}

TEST_F(GoodsTest, ClothesSkinsAndPotionsArrive) {
    Start();
    for (const int32_t goodsId : {1101, 1091, 1131}) {
        // The count from before is needed because the player may already own some. One purchase
        // must add exactly one, whichever inventory the item belongs to.
        const int32_t itemId = DBC_ShopGoods::GetData(goodsId, true)->ItemId, held = Me().GetItemCurrentCount(itemId);
        VtTask::Request(VtRequest::_Item_Buying({Goods_BuyPlaceType::NormalShop_Inven, goodsId}));
        Settle();
        EXPECT_EQ(Me().GetItemCurrentCount(itemId), held + 1) << goodsId;
        EXPECT_SAME(RealState(), ServerState());
    }
}

TEST_F(GoodsTest, WhatDoesNotFitComesByMail) {
    constexpr int32_t dungareesGoods = 1101;
    // The bag must hold no dye, or the new one could join its stack. The chairs then fill every
    // slot with a full stack of 99, and the dressing room has no places at all.
    PutInBag(Dye, 0);
    PutInBag(item::Chair, 99 * Player().info->currentSlotCountOfStackItemInventory);
    Player().info->currentSlotCountOfDressroom = 0;
    Start();
    const size_t mails = Player().mails.size();
    for (const int32_t goodsId : {DyeGoods, dungareesGoods}) {
        VtTask::Request(VtRequest::_Item_Buying({Goods_BuyPlaceType::NormalShop_Inven, goodsId}));
        // Waits for the notice that the item went to the mailbox, once for the dye and once for
        // the clothes.
        Play("until Toast 우편함으로\n wait 3");
    }
    VtTask::Request(VtRequest::_Set_Item_Buying(2));  // a set of three clothes
    Settle();
    // Two mails come from the single purchases and three from the set, one for each piece.
    EXPECT_EQ(Player().mails.size(), mails + 2 + 3);

    // A player may own only one sewing machine. The one in the mailbox counts, so the second purchase fails.
    constexpr int32_t sewingMachineGoods = 1043;
    // Raises the level so that the sewing machine is open to the player, and the limit of one is
    // what stops the second purchase.
    Player().info->gameData->level = 30;
    for (int i = 0; i < 2; ++i) {
        VtTask::Request(VtRequest::_Item_Buying({Goods_BuyPlaceType::NormalShop_Inven, sewingMachineGoods}));
        Settle();
    }
    EXPECT_EQ(Player().mails.size(), mails + 2 + 3 + 1);
    EXPECT_SAME(RealState(), ServerState());
}

TEST_F(GoodsTest, AnEggIsSoldToWhoHasRoomForThePet) {
    constexpr int32_t eggGoods = 1146;
    Start();
    const int64_t hearts = ServerWallet().heart;
    // Five eggs lead to the window that moves a pet in. The sixth gets the offer to expand instead
    // and costs nothing, so 5 * 150 = 750 hearts are paid.
    for (int eggs = 1; eggs <= 6; ++eggs) {  // the pet house has space for five more
        VtTask::Request(VtRequest::_Item_Buying({Goods_BuyPlaceType::NormalShop_Inven, eggGoods}));
        Settle();
        Play(eggs <= 5 ? "tap Pet_House_Move/Cancel" : "expect invenroty_popup_expand\n expect !Pet_House_Move");
    }
    EXPECT_EQ(ServerWallet().heart, hearts - 5 * 150);
}

TEST_F(GoodsTest, AStaleDiscountBuysNothingAndIsLoadedAgain) {
    Start();
    const int64_t gold = ServerWallet().gold;
    // Only the client believes in this discount. The price it sends doesn't match the server's, so
    // the server refuses, and the client must load the true rates.
    CDShop::Get()->SetDisCountInfos({{StrawHat, 50}});
    OfferHat();
    Play("tap invenroty_popup_info/Buy\n tap Shop_Sale_Rate_Change/One\n expect !invenroty_popup_info");
    EXPECT_EQ(ServerWallet().gold, gold);
    // The second attempt goes through at the server's price, which shows that the rates were
    // loaded.
    Play("tap Shop_Main/Wardrobe/Name[2]\n tap invenroty_popup_info/Buy");
    EXPECT_EQ(ServerWallet().gold, gold - 190);

    // The same has to work in the villager's shop, which has goods and a window of its own.
    CDShop::Get()->SetDisCountInfos({{CDShopNpc::Get()->GetShopNpcGoods().at(0)->GetShopGoodsData()->ItemId, 50}});
    Play(R"(open Shop_Npc
            tap Shop_Npc/Goods/Name
            tap invenroty_popup_info/Buy
            tap Shop_Sale_Rate_Change/One
            expect !invenroty_popup_info)");
    EXPECT_SAME(RealState(), ServerState());
}

// Three plots cost 3 * 60 = 180 and leave 20 of the 200 gold. The purse shows this before the
// purchase, and the wallet afterwards.
TEST_F(GoodsTest, CopiesAreBoughtTogetherUntilTheMoneyIsGone) {
    ClearHome();
    ServerWallet().gold = 200;
    HoldPlot();
    Play("tap Shop_Edit_Bottom/More\n tap Shop_Edit_Bottom/More\n expect Shop_Edit_Bottom/Price 180");
    EXPECT_EQ(Edit().EditProfile->Gold(), 20);
    VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
    Play("until Room_Hud_Top\n expect !NotEnough_Gold");  // no warning that a fourth plot is too expensive
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    EXPECT_EQ(ServerWallet().gold, 20);
    EXPECT_EQ(Placed(item::Plot), 3u);
    EXPECT_SAME(RealState(), ServerState());
}

TEST_F(GoodsTest, WhatWaitsInTheMailboxCountsTowardsTheLimit) {
    ClearHome();
    HoldPlot();
    // The mail is put on the server while the client already holds a plot. With 99 plots waiting
    // there the limit is reached, so the server must refuse what the client still offered.
    ChangePlayer([](RequestContext& context) {
        SendMail(context, {.itemId = item::Plot, .quantity = 99, .about = AboutKind(Ref_MailBox::Mailbox_Inven_Fail)});
    });
    VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
    Play("until Toast\n wait 1\n expect !Menu_Focus_Edit_4B");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    // The refusal is shown as a passing notice. No box may stay open after the placing has ended.
    EXPECT_EQ(ScriptedGame::GetTopBox(), nullptr);
    EXPECT_SAME(RealState(), ServerState());
}

// The purse already subtracts the copies on the field: 200 - 60 = 140 for the first. After the
// purchase the next copy is attached, which gives 80, and one more gives 20.
TEST_F(GoodsTest, ThePurseShowsWhatEachCopyWillLeave) {
    ClearHome();
    ServerWallet().gold = 200;
    HoldPlot();
    EXPECT_EQ(Edit().EditProfile->Gold(), 140);
    VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
    Play("until Menu_Focus_Edit_4B/Ring\n wait 2");
    EXPECT_EQ(Edit().EditProfile->Gold(), 80) << "with a second copy";
    Play("tap Shop_Edit_Bottom/More");
    EXPECT_EQ(Edit().EditProfile->Gold(), 20);
}

// The home isn't cleared here, because its crops have to ripen. Their balloons must wait until the
// placing ends, and the restart shows that the right number came up then.
TEST_F(GoodsTest, WhatRipensDuringAPlacingIsAnnouncedAfterwards) {
    const auto count = [] {
        return VtUIPanelFieldBalloon::instance->GetKeys(Ref_BalloonIconType::FARMINGRESULT).size();
    };
    HoldPlot();
    Play("skip 60000\n wait 2");
    EXPECT_EQ(count(), 0u);
    Play("tap Menu_Focus_Edit_4B/Cancel\n wait 2");
    const size_t announced = count();
    EXPECT_GT(announced, 0u);
    Play("restart");
    EXPECT_EQ(count(), announced);
}

// A home can have only one anvil, so the placing ends after one purchase. The anvil and the player must stay visible.
TEST_F(GoodsTest, WhatWasBoughtAndThePlayerStayInSight) {
    constexpr int32_t anvil = 4531;
    Play("open Shop_Main\n tap Shop_Main/Furniture\n tap text:\"꼬마 모루\"\n hurry tap Menu_Focus_Edit_4B/Confirm");
    bool wasShown = false;
    // Is true as soon as the anvil isn't there exactly once, or when the player was shown at the
    // last check and isn't now. std::exchange stores the new state and returns the old one, so a
    // player who only appears later isn't reported.
    const auto hasVanished = [&] {
        const bool isShown = VtObjectHandler::UniqueRoomCharHandler->IsObjectActive();
        return Placed(anvil) != 1 || (std::exchange(wasShown, isShown) && !isShown);
    };
    EXPECT_FALSE(game.WaitUntil(hasVanished, 2));
    // Without this, the test would pass even if the player had never been shown.
    EXPECT_TRUE(wasShown);
}

// After an object is dropped near the screen's edge, the view scrolls on. It must stop while a button is pressed.
TEST_F(GoodsTest, TheFieldStandsStillWhileAButtonIsPressed) {
    ClearHome();
    Play("scroll tile:19,26");
    HoldPlot();
    const auto view = [] { return glm::vec2(CameraCtrl::instance->GetNode().GetPosition()); };
    const glm::vec2 before = view();
    // Drops the plot near the edge, which starts the scrolling. The check after 0.3 seconds proves
    // that the view does move, or the rest would show nothing.
    Play("hurry drag Menu_Focus_Edit_4B/Ring at:680,640");
    game.Wait(0.3f);
    EXPECT_GT(glm::distance(view(), before), 0.1f);
    // Keeps the button pressed while the view would scroll on. The purchase succeeds only if that
    // press still counts.
    Play("hold Menu_Focus_Edit_4B/Confirm 1\n wait 1");
    EXPECT_EQ(Placed(item::Plot), 2u) << "the one that was bought, and the next one";
}

TEST_F(GoodsTest, APinchThatBeginsOnTheButtonBuysNothing) {
    ClearHome();
    HoldPlot();
    Play("wait 2");
    const int32_t gold = ServerWallet().gold;
    const glm::vec2 button = Targets::Reach("Menu_Focus_Edit_4B/Confirm").point;
    // Each touch has its own id, so both can be down at the same time.
    TouchPlayer thumb(0), finger(1);
    // The thumb goes down first and comes up last, on the button. Without the second finger in
    // between this would be a tap that buys.
    thumb.Press(button);
    finger.Press(button + glm::vec2(0, 300)).MoveBy({0, 60}, 5).Release();
    thumb.Release();
    Play("wait 2");
    EXPECT_EQ(ServerWallet().gold, gold);
    // The same button must work for a single tap. Otherwise, the check above would also pass with
    // a dead button.
    Play("tap Menu_Focus_Edit_4B/Confirm");
    EXPECT_LT(ServerWallet().gold, gold);
}

TEST_F(GoodsTest, NewTreesTakeThePlacesOfHarvestedOnes) {
    ClearHome();
    Start();
    const auto circle = VtUIMode::WindowShopEditCircle();
    circle->ShowCircleUI(DBC_ShopGoods::GetData(PineGoods, true), Goods_BuyPlaceType::NormalShop_Edit);
    // Buys one pine at a known tile and cancels the copy that follows it, so exactly one tree is
    // left.
    Play(
        "until Menu_Focus_Edit_4B/Ring\n wait 1\n drag Menu_Focus_Edit_4B/Ring tile:24,19\n tap "
        "Menu_Focus_Edit_4B/Confirm\n tap Menu_Focus_Edit_4B/Cancel");
    VtPlacementObject& pine = *ObjectManager::instance->GetFurnituresByItemId(Pine).at(0);
    const TileCoord place = pine.MyCoord();
    pine.contextData->RemainCount = 1;
    constexpr int32_t homeId = 1, villaId = 300;
    // Forgets the earlier places of the pine, reports a harvest on the given field and returns how
    // many places are remembered now.
    const auto remember = [&](int32_t fieldId) {
        CDShopEditBottom::Get()->ClearHarvestItem(Pine);
        CDShopEditBottom::Get()->AddHarvestList(pine, *pine.contextData->CurrentFarm(), fieldId);
        return CDShopEditBottom::Get()->GetPrevHarvestInfoByItemId(Pine).size();
    };
    EXPECT_EQ(remember(villaId), 0u);
    // Harvests in the villa aren't remembered, those at home are. Home has to come last, because
    // its entry is the one that the placing below uses.
    EXPECT_EQ(remember(homeId), 1u);
    // Frees the tile, so that a new tree can stand there.
    ObjectManager::instance->RemoveFurniture(pine, true);

    circle->ShowCircleUI(DBC_ShopGoods::GetData(PineGoods, true), Goods_BuyPlaceType::NormalShop_Edit);
    EXPECT_EQ(ObjectManager::instance->attachObject()->MyCoord(), place);
    // This opens the shop window for the first time. The window must fill its list.
    Play(
        "until Menu_Focus_Edit_4B/Ring\n wait 1\n tap Menu_Focus_Edit_4B/Cancel\n open Shop_Main\n expect "
        "Shop_Main/Farm/Name");
}

TEST_F(GoodsTest, EachFurtherCopyStandsBesideTheLast) {
    ClearHome();
    Start();
    constexpr int32_t fenceGoods = 1071;
    VtUIMode::WindowShopEditCircle()->ShowCircleUI(DBC_ShopGoods::GetData(fenceGoods, true),
                                                   Goods_BuyPlaceType::NormalShop_Edit);
    Play("until Menu_Focus_Edit_4B/Ring\n wait 1\n drag Menu_Focus_Edit_4B/Ring tile:24,19");
    const TileCoord first = ObjectManager::instance->attachObject()->MyCoord();
    for (int32_t fences = 1; fences < 4; ++fences) {
        Play("tap Menu_Focus_Edit_4B/Confirm\n until Menu_Focus_Edit_4B/Confirm\n wait 1");
        // After each purchase the next fence moves one tile further in the same direction: by (0,
        // 1) after the first and by (0, 3) after the third.
        EXPECT_EQ(ObjectManager::instance->attachObject()->MyCoord(), first.Sub({0, fences}));
    }
}

TEST_F(GoodsTest, ADoubleTapBuysOnceAndACancelLeavesNothing) {
    ClearHome();
    HoldPlot();
    AllowError("SameName");
    VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
    // Comes before the first purchase has settled, so it must be ignored.
    VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
    Settle();
    // More adds copies that aren't paid for yet. Cancel has to remove them together with the
    // attached one and leave the bought plot.
    Play("tap Shop_Edit_Bottom/More\n tap Menu_Focus_Edit_4B/Cancel\n expect Shop_Main/Farm/Name");
    EXPECT_EQ(Placed(item::Plot), 1u);
    // The editor and the object manager each have a flag for the edit mode, and both must be off.
    EXPECT_FALSE(Edit().IsEditMode() || ObjectManager::instance->isEditMode);
    EXPECT_SAME(RealState(), ServerState());
}

TEST_F(GoodsTest, ACancelLeadsBackToTheSamePlaceInTheList) {
    constexpr int32_t mapleGoods = 1010;
    // Measures where the maple stands on the screen. It works only while that row is drawn, so the
    // list is dragged to it first.
    const auto findHeight = [] {
        const VtUILayoutItem* row = Shop().ShopItemLayout->GetLayoutItem(mapleGoods);
        return row->GetDrawItem<VtUILayoutShopSlot>()->GetNode().GetPosition().y;
    };
    Play("open Shop_Main\n drag at:360,900 at:360,400\n wait 1");
    const float height = findHeight();
    Play("tap text:단풍나무\n until Menu_Focus_Edit_4B/Ring\n wait 1\n tap Menu_Focus_Edit_4B/Cancel\n wait 1");
    EXPECT_NEAR(findHeight(), height, 0.01);
}

// The purchase gets no answer, so the client can't know whether it counted. After all messages are
// confirmed it must show the server's truth: one plot, and no placing in progress.
TEST_F(GoodsTest, APlacedPurchaseWithoutAnAnswerEndsEqualToTheServer) {
    ClearHome();
    HoldPlot();
    Play("fail silent\n tap Menu_Focus_Edit_4B/Confirm");
    AgreeUntilQuiet(game);
    EXPECT_FALSE(VtUIMode::WindowShopEditCircle()->IsShopEdit);
    EXPECT_EQ(Placed(item::Plot), 1u);
    EXPECT_SAME(RealState(), ServerState());
}

TEST_F(GoodsTest, CopiesWaitBelowTheCurrencyShopButNotOverAReconnect) {
    ClearHome();
    ServerWallet().gold = 100;
    HoldPlot();
    Play("tap Shop_Edit_Bottom/More");
    // Two plots cost 120, but there are only 100 gold, so the purchase leads to the currency shop.
    const auto goForGold = [this] {
        VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
        AgreeUntilQuiet(game);
        ASSERT_EQ(VtUIMode::Current(), eVtUIMode::Shop_Cash);
    };
    goForGold();
    // Coming back continues the placing with both copies and the same price.
    Play("back\n expect Shop_Edit_Bottom/Price 120");
    EXPECT_EQ(Placed(item::Plot), 2u);

    goForGold();
    // A reconnect ends the placing instead, and the unpaid copies go. HoldPlot at the end shows
    // that a new one can begin.
    VtGameStatus::Set(eVtGameStatus::ReConnect);
    AgreeUntilQuiet(game);
    EXPECT_FALSE(VtUIMode::WindowShopEditCircle()->IsShopEdit);
    EXPECT_EQ(Placed(item::Plot), 0u);
    HoldPlot();
}

TEST_F(GoodsTest, TheShopOpensOnTheTabThatWasAskedForThoughAnOldListWasKept) {
    ClearHome();
    HoldPlot();
    // Ends both modes at once and not by Cancel, so the place in the list that was kept for the
    // return isn't used up.
    VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Shop_Edit, eVtUIMode::Shop_Main});
    Settle();
    VtUIMode::WindowShopEditCircle()->ShowCircleUI(DBC_ShopGoods::GetData(PineGoods, true),
                                                   Goods_BuyPlaceType::NormalShop_Edit);
    Play("until Menu_Focus_Edit_4B/Ring\n wait 1\n tap Menu_Focus_Edit_4B/Cancel");
    // The next opening asks for the dye tab. That has to win over the kept list, so the wardrobe
    // goods appear and not the garden.
    Shop().OpenTabType = Type_ShopTapType::DYE;
    Play("open Shop_Main\n expect Shop_Main/Wardrobe/Name");
}

// Each copy is rounded up by itself: 30.6 becomes 31, and three cost 93. Rounding the sum would
// give 91.8, so 92, which the player could just pay.
TEST_F(GoodsTest, EachCopyCostsItsOwnRoundedPrice) {
    ClearHome();
    ServerWallet().gold = 92;
    Start();
    CDShop::Get()->SetDisCountInfos({{item::Plot, 49}});  // makes each plot cost 30.6
    HoldPlot();
    Play("tap Shop_Edit_Bottom/More\n tap Shop_Edit_Bottom/More\n expect Shop_Edit_Bottom/Price 93");
    // The list that would be ordered must carry the rounded price for each copy, as the window
    // shows it.
    const auto copies = CDShopEditBottom::Get()->GetContinuousBuyGoods(*DBC_ShopGoods::GetData(PlotGoods, true));
    ASSERT_EQ(copies.size(), 3u);
    EXPECT_EQ(copies[2].totalItemPrice, 31);
    VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
    Play("until NotEnough_Gold");
}

// The player has too little gold for the plots, and opens the currency shop. The plots stay on the field. If the
// connection is lost in the currency shop, the placing ends.
TEST_F(GoodsTest, PlacingOutlastsTheCurrencyShopButNotTheConnection) {
    ClearHome();
    ServerWallet().gold = 92;
    HoldPlot();
    Play("tap Shop_Edit_Bottom/More\n tap Shop_Edit_Bottom/More");
    VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
    Play(R"(until NotEnough_Gold
            tap NotEnough_Gold/Ok
            until Shop_Cash/Bundles/Name
            tap Shop_Cash/Close
            until Menu_Focus_Edit_4B/Confirm
            wait 1)");
    // The balloons of the field are hidden during a placing, and the visit to the currency shop
    // may not bring them back.
    EXPECT_FALSE(VtUIPanelFieldBalloon::instance->GetNode().IsActive());
    VtUIMode::WindowShopEditCircle()->OnButton_Purchase();
    // This time the purchase in the currency shop gets no answer. Confirming the error leads to
    // the room, so the placing can't go on and the balloons must return.
    Play(R"(until NotEnough_Gold
            tap NotEnough_Gold/Ok
            until Shop_Cash/Bundles/Name
            fail silent
            tap Shop_Cash/Bundles/Name
            tap Cash_Pay_Ask/Ok
            until QvGameServer_Error/One
            tap QvGameServer_Error/One
            until Room_Hud_Menu)");
    EXPECT_FALSE(VtUIMode::WindowShopEditCircle()->IsShopEdit);
    EXPECT_TRUE(VtUIPanelFieldBalloon::instance->GetNode().IsActive());
    HoldPlot();
}

TEST_F(GoodsTest, WhatHasNoPriceIsNeitherOfferedNorOrdered) {
    Start();
    AllowError("");
    const size_t asked = Server().asked.size();
    // Three orders without a usable price: unknown goods, an unknown item, and a count so large
    // that the total doesn't fit. Each must end in the message, before a request is sent.
    for (const auto& [goodsId, itemId, count] : {std::tuple(999'999, 0, 1), {0, 999'999, 1}, {0, Dye, INT32_MAX}}) {
        VtTask::Request(VtRequest::_Item_Buying({Goods_BuyPlaceType::NormalShop_Inven, goodsId, itemId, count}));
        Play("wait 1\n tap Shop_Buy_Failed/One");
    }
    EXPECT_EQ(Server().asked.size(), asked);

    // The cell first shows a garden bed, which has a price. When it then shows goods without a price, it must forget
    // the old price.
    Play("open Shop_Main");
    VtUIShopSlotInfo& cell =
        *Shop().ShopItemLayout->GetLayoutItem(PlotGoods)->GetDrawItem<VtUILayoutShopSlot>()->m_ShopSlotInfo;
    ASSERT_TRUE(cell.IsPossileBuying);
    ChangedRow<DBC_ItemData> pine(Pine);
    // A plant takes its shown price from the farm data, so an id without a row there leaves the
    // pine without a price.
    pine.row.FarmId = 999'999;
    cell.SetShopSlot(DBC_ShopGoods::GetData(PineGoods, true));
    EXPECT_FALSE(cell.IsPossileBuying);
    EXPECT_EQ(cell.GetTotalPrice(1), 0);
}

TEST_F(GoodsTest, ACellNamesTheLevelThatOpensTheItemOrAllowsMore) {
    Start();
    Play("open Shop_Main");
    VtUIShopSlotInfo& cell =
        *Shop().ShopItemLayout->GetLayoutItem(PlotGoods)->GetDrawItem<VtUILayoutShopSlot>()->m_ShopSlotInfo;
    ChangedRow<DBC_ItemData> plot(item::Plot);
    plot.row.OpenValueArray = {99};  // the level at which the shop starts to sell the item
    cell.SetShopSlot(DBC_ShopGoods::GetData(PlotGoods, true));
    EXPECT_EQ(cell.m_RequireLevelLabel->GetText(), "99");
    EXPECT_TRUE(cell.m_RequireLevelWidget->IsActive());

    // The item itself is now open from level 1. The two limit arrays belong together: one plot
    // from level 1, two from level 98. The cell must therefore name 98.
    plot.row.OpenValueArray = {1};
    plot.row.LimitCntLevelArray = {1, 98};
    plot.row.LimitCntArray = {1, 2};
    cell.SetShopSlot(DBC_ShopGoods::GetData(PlotGoods, true));
    EXPECT_EQ(cell.m_RequireLevelLabel->GetText(), "98") << "allows more";
    EXPECT_TRUE(cell.m_RequireLevelWidget->IsActiveInScene());
}

TEST_F(GoodsTest, EqualGoodsAreOrderedByIdAndThoseWithoutAnItemLast) {
    Start();
    AllowError("");
    ChangedRow<DBC_ShopGoods> first(1001), second(1002), third(1003);
    // Equal sort indices below all others put the three goods at the head of the list, where only
    // the further rules can order them.
    first.row.ShopSortIndex = second.row.ShopSortIndex = third.row.ShopSortIndex = -1;
    // Has the lowest id but no item, so it must come after 1002 and 1003.
    first.row.ItemId = 999'999;
    second.row.ItemId = third.row.ItemId;
    CDShop::Get()->SetShopItemInfo();
    const CDShop::Goods& listed = *CDShop::Get()->GetShopItemDictByTab(101);
    EXPECT_EQ(std::tuple(listed[0]->ShopID, listed[1]->ShopID, listed[2]->ShopID), std::tuple(1002, 1003, 1001));
}

TEST_F(GoodsTest, ASliderOfOneStepHoldsOneCopy) {
    ClearHome();
    Start();
    ChangedRow<DBC_ItemData> plot(item::Plot);
    // Allows exactly one plot more than the player owns, so the slider has no range to move in.
    std::ranges::fill(plot.row.LimitCntArray, Me().GetItemCurrentCount(item::Plot) + 1);
    HoldPlot();
    // Wherever the slider is put, it must stand for one copy at 60 gold. Buying it reaches the
    // limit, which ends the placing.
    for (Slider* slider : VtUIMode::WindowShopEditBottom()->GetNode().GetAllBelow<Slider>(true))
        for (const float value : {0.0f, 0.5f, 1.0f}) slider->Set(value, true);
    Play("expect Shop_Edit_Bottom/Price 60\n tap Menu_Focus_Edit_4B/Confirm\n until !Shop_Edit_Bottom");
    EXPECT_EQ(Placed(item::Plot), 1u);
}

TEST_F(GoodsTest, TheVillagersGoodsCanBePlacedWhileTheyAreOnOffer) {
    ClearHome();
    Start();
    ChangedRow<DBC_ShopGoods> goods(PlotGoods);
    goods.row.ShopType = Type_ShopType::NPCSHOP;
    // The plot now belongs to the villager but isn't on offer, so the server must refuse an order
    // that bypasses the window.
    ContinuousBuyGoodsReq req;
    req.continuousBuyGoodsList.push_back(
        {.itemId = item::Plot, .itemValue = 1, .totalItemPrice = 60, .zoneSeq = 1, .posX = 17, .posY = 17});
    EXPECT_EQ(RefusalOf(game, req), Ref_CmdResult::NIMBO_NOTEXISTDATA);

    goods.row.IsAppointedArray = DBC_ShopGoods::GetData(3001, true)->IsAppointedArray;  // on offer every day
    Play("open Shop_Npc");
    // Loads the villager's list again, so that it includes the plot.
    VtTask::Request(VtRequest::_GetShopNpc_GoodsList(true, false, false));
    Play("wait 4\n tap \"text:" + std::string(DBC_ItemData::GetData(item::Plot, true)->GetName()) + "\"");
    // A placing that began at the villager must lead back to the villager's shop and not to the
    // main shop.
    Play(R"(until Menu_Focus_Edit_4B/Confirm
            tap Menu_Focus_Edit_4B/Confirm
            tap Menu_Focus_Edit_4B/Cancel
            expect Shop_Npc/Goods/Name)");
    EXPECT_EQ(Placed(item::Plot), 1u);
    EXPECT_SAME(RealState(), ServerState());
}

TEST_F(GoodsTest, ThePaymentPopupRunsTheLastActionThatItWasGiven) {
    Start();
    std::vector<int> run;
    VtUIWindowPopupPurchase& popup = *VtUIMode::WindowPopupPurchase();
    popup.SetPurchaseInfo("Title", "One", 5, [&] { run.push_back(1); });
    popup.ShowWindow();
    Play("wait 1\n expect popup_Purchase/Contents One\n shot shop-payment.png\n tap popup_Purchase/Ok");
    // The popup is reused without another ShowWindow. The second tap must run the new action once,
    // and the old one not again.
    popup.SetPurchaseInfo("Title", "Two", 70, [&] { run.push_back(2); });
    Play("wait 0.1\n expect text:70\n tap popup_Purchase/Ok\n expect popup_Purchase/Contents Two");
    EXPECT_THAT(run, testing::ElementsAre(1, 2));
}

TEST_F(GoodsTest, TheServerJudgesPricesLimitsAndPlaces) {
    using enum Ref_CmdResult;
    ClearHome();
    Start();
    // Sends copies in rows of eight that begin at tile 17,17. With a step of 1, copy 9 stands at
    // 18,18. A step of 0 puts all of them on one tile.
    const auto place = [&](int32_t itemId, int32_t count, int64_t price, int32_t step = 1) {
        ContinuousBuyGoodsReq req;
        for (int32_t i = 0; i < count; ++i)
            req.continuousBuyGoodsList.push_back({.itemId = itemId,
                                                  .itemValue = 1,
                                                  .totalItemPrice = price,
                                                  .zoneSeq = 1,
                                                  .posX = 17 + i * step % 8,
                                                  .posY = 17 + i * step / 8});
        return RefusalOf(game, req);
    };
    const auto buy = [&](int32_t goodsId, int64_t price) {
        BuyGoodsReq req;
        req.shopId = goodsId;
        req.totalItemPrice = price;
        return RefusalOf(game, req);
    };
    const State before = ServerState();
    // A plot costs 60, so a price that is one too low counts as a changed discount.
    EXPECT_EQ(place(item::Plot, 1, 59), CHANGED_ITEM_DISCOUNT_RATE);
    EXPECT_NE(place(item::Plot, 31, 60), SUCCESS);
    EXPECT_NE(place(item::Plot, 2, 60, 0), SUCCESS);  // both plots on the same tile
    EXPECT_EQ(place(Dye, 1, 200), UNKNOWN_ITEM);
    EXPECT_EQ(buy(DyeGoods, 250), CHANGED_ITEM_DISCOUNT_RATE);
    EXPECT_EQ(buy(2001, 10), UNKNOWN_ITEM);  // gold, which only the currency shop sells
    // Compares the whole state at once, so none of the refused orders may have left a trace.
    EXPECT_SAME(ServerState(), before);
    // One gold less than the dye costs, and still enough for the pine at 30.
    ServerWallet().gold = 199;
    EXPECT_EQ(buy(DyeGoods, 200), NOT_ENOUGH_PRICE);
    EXPECT_EQ(place(Pine, 1, 30), SUCCESS);
    // A placed tree must have its farming data from the start.
    EXPECT_NE(Player().fields->velmoraFieldObjects.back().farmingDataId, 0);
}

}  // namespace
