// Tests the preview of items, and how the game leads players to the places where they can get an item.
#include "core/collections/VtKeyGenerator.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/BagTest.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/sound/VtBGMPlay.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_StepType.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

using namespace testing;

namespace {

// Checks the links both as data, through Places, and as a player uses them, by opening the item
// window with Ask and tapping.
class WhereToGetTest : public BagTest {
protected:
    static constexpr int32_t MusicBox = 4124, Plank = 1041, Dress = 7002, Workbench = 4501;

    // The state matters: the same item asked about with eItemState::None has no places at all.
    static QuickMoves Places(int32_t itemId) { return VtGetItemMgr::GetItemQuickMove(itemId, eItemState::IsGetItem); }
    // Needs a tree with a row in FarmData and at least one product; the first product is used.
    static int32_t FruitOf(int32_t tree) { return DBC_FarmData::GetData(Item(tree)->FarmId, true)->GetItemIdArray[0]; }
    // Counts the shortcut balloons over the field, which mark the objects a link led to.
    static size_t CountPointers() {
        return VtUIPanelFieldBalloon::instance->GetKeys(Ref_BalloonIconType::SHORTCUT).size();
    }
    // Waits until the window has settled, so that its links can be tapped right afterwards.
    void Ask(int32_t itemId) {
        VtUIMode::WindowItemInfo()->SetShowItemInfo({.Item_ID = itemId, .Item_State = eItemState::IsGetItem});
        Settle();
    }
};

TEST_F(WhereToGetTest, PlacesFollowWhatThePlayerHas) {
    constexpr int32_t RoseScent = 6011, TeddyBear = 4627;
    StartWith({{AppleTree, 1}, {Workbench, 1}, {TeddyBear, 1}});
    using enum eQuickMove;
    EXPECT_TRUE(Places(Carrot).Has(Farm));
    EXPECT_FALSE(Places(Carrot).Has(Inven));
    // The fruit itself isn't in the bag, but the tree that bears it is, so the link focuses on the
    // tree.
    EXPECT_EQ(Places(FruitOf(AppleTree)).InvenFocusItemId, AppleTree);
    EXPECT_FALSE(Places(AppleTree).Has(Inven)) << "it doesn't yield itself";
    EXPECT_TRUE(Places(MusicBox).Has(FieldObject) && Places(MusicBox).Has(FarmStart));
    EXPECT_TRUE(Places(7002).Has(Dressroom));
    EXPECT_FALSE(VtGetItemMgr::GetItemQuickMove(Carrot, eItemState::None).Has(All));

    const int32_t farmId = Item(AppleTree)->FarmId;
    // For this step the quest gives a farm ID, which must be translated back to the item that is
    // planted.
    EXPECT_THAT(VtGetItemMgr::GetQuickItemIds(Ref_StepType::START_FARMING, farmId), ElementsAre(AppleTree));
    EXPECT_FALSE(VtGetItemMgr::GetQuestItemQuickMove({}, Ref_StepType::HAVE_ITEM).Has(All));
    EXPECT_TRUE(VtGetItemMgr::GetQuestItemQuickMove({Carrot}, Ref_StepType::HAVE_ITEM).Has(Farm));
    // Planks are made at the workbench, which is in the bag. Therefore the game leads the player to the bag.
    const QuickMoves toPlanks = VtGetItemMgr::GetQuestItemQuickMove({Plank}, Ref_StepType::GET_ITEM_FROM_CRAFTING);
    EXPECT_TRUE(toPlanks.Has(InvenParent) && toPlanks.InvenFocusItemId == Workbench);
    EXPECT_FALSE(Places(RoseScent).Has(Inven)) << "its workbench is on the square";
}

TEST_F(WhereToGetTest, TheFieldIsShownWhereAnItemIsSureToBe) {
    constexpr int32_t Wildflower = 1037, WildflowerSpot = 2601;
    LogIn(Account::Rich);
    auto& objects = Player().fields->velmoraFieldObjects;
    // The spot goes into the account's data before Start, so the game loads it like any other
    // object. It borrows the zone of an existing object, which requires the account to have one.
    UserFieldObject spot;
    spot.id = VtKeyGenerator::Instance().NewKey();
    spot.zoneSeq = objects.front().zoneSeq;
    spot.itemId = WildflowerSpot;
    spot.farmingDataId = 881;
    spot.seedTime = spot.harvestTime = 1;
    objects.push_back(spot);
    Start();
    const auto found = VtGetItemMgr::FindFarmFieldObjecs(Wildflower);
    // With a single result, the order checked next would prove nothing.
    ASSERT_GT(found.size(), 1u) << "a pine has one now and then";
    // The spot was appended last and still comes first, so sure sources are sorted ahead of those
    // that yield the item by chance.
    EXPECT_EQ(found[0]->Item_ID(), WildflowerSpot);
}

TEST_F(WhereToGetTest, LinksLeadToTheFieldAndTheBag) {
    StartWith({{AppleTree, 1}, {Table, 1}});
    Ask(Carrot);
    Play("tap invenroty_popup_info/Links/Farm\nexpect !invenroty_popup_info");
    // Every object found gets a pointer. The check against 0 keeps two empty results from passing
    // as equal.
    EXPECT_EQ(CountPointers(), VtGetItemMgr::FindFarmFieldObjecs(Carrot).size());
    EXPECT_GT(CountPointers(), 0u);

    // Places(Carrot) must not change the targets of the open window's links.
    Ask(FruitOf(AppleTree));
    Places(Carrot);
    Play("tap invenroty_popup_info/Links/Bag");
    for (const auto* slot : Bag().InventoryLayout->FindDrawItems<VtUILayoutInventorySlot>(true, true))
        if (slot->MyItemSlotData()->ItemId() == AppleTree) EXPECT_TRUE(slot->isShowIndicator);
    Play("expect !invenroty_popup_info");

    // A player can own only one music box, and this player has one on the field. So no link leads to the shop.
    Ask(MusicBox);
    Play("expect !invenroty_popup_info/Sources");
}

TEST_F(WhereToGetTest, TheShopHighlightsTheGoodsWithItsOwnRing) {
    constexpr int32_t Bed = 4001;
    StartWith({});
    Ask(Bed);
    Play("tap invenroty_popup_info/Links/Shop\nuntil Shop_Main");
    // The ring is looked up beneath the indicator manager, and the name of its node tells which
    // prefab it was copied from.
    const VtUIIndicator* ring = VtUIPanelIndicatorMgr::Get()->GetNode().GetBelow<VtUIIndicator>();
    ASSERT_TRUE(ring);
    EXPECT_EQ(ring->GetNode().name, "Default_Shop(Clone)");
}

TEST_F(WhereToGetTest, TheItemsWindowDoesntComeBackFromTheShop) {
    constexpr int32_t Pumpkin = 1008;
    // The script below compares an English text, so the language is set before the game starts.
    game.language = VtLanguage::_Eng;
    StartWith({{Pumpkin, 1}});
    OpenBag();
    TapItem(Pumpkin);
    // The way leads from the pumpkin to an item of its recipe, then to the shop, where a second
    // item window opens. After going back twice, the extra second gives the first window time to
    // reappear if it were still waiting.
    Play(R"(tap invenroty_popup_info/ItemRecipeSlot
            expect invenroty_popup_info/Limit "You have 0/1"
            tap invenroty_popup_info/Links/Shop
            until Shop_Main
            tap Shop_Main/Tabs/Potions
            tap Shop_Main/Potion/Name
            expect invenroty_popup_info/Buy
            back
            back
            until Inventory_main
            wait 1
            expect !invenroty_popup_info)");
}

TEST_F(WhereToGetTest, SomeFurnitureIsPaidInTheGuildsBadgePoints) {
    constexpr int32_t Cello = 4688;
    StartWith({});
    // The game is already running with the old wallet, so it needs the restart to load the 450
    // points.
    ServerWallet().dBadge = 450;
    Play("restart");
    const auto findInShop = [this] {
        Ask(Cello);
        Play("tap invenroty_popup_info/Links/Shop\nuntil Shop_Main\nwait 1");
    };
    findInShop();
    // The cello costs 400, and the bar shows the 50 that will remain before the purchase is
    // confirmed. The server's wallet must agree afterwards.
    Play(R"(tap text:"낮은 목소리 첼로"
            expect Shop_Edit_Bottom/Badges 50
            expect !Shop_Edit_Bottom/Heart
            tap Menu_Focus_Edit_4B/Confirm
            until Room_Hud_Menu)");
    EXPECT_EQ(ServerWallet().dBadge, 50);
    // 50 points are too few for a second cello, so a message appears instead of the bar for
    // placing it.
    findInShop();
    Play(R"(hurry tap text:"낮은 목소리 첼로"
            until Toast "배지 포인트가 모자라요."
            expect !Shop_Edit_Bottom)");
}

TEST_F(WhereToGetTest, TheWayToAWorkbenchOpensTheRecipe) {
    // Unlike the case with a workbench in the bag, the player carries none here, so the link goes
    // directly to crafting.
    StartWith({});
    Ask(Plank);
    Play("tap invenroty_popup_info/Links/Craft\nuntil Craft_Ready\nexpect !invenroty_popup_info");
}

TEST_F(WhereToGetTest, APotionLeadsToTheFieldOnlyIfSomethingTakesIt) {
    StartWith({{6001, 1}});
    OpenBag();
    TapItem(6001);
    Play("tap invenroty_popup_info/Use");
    // Either outcome is valid, depending on what stands on the field, but the two must agree: the
    // room is shown exactly when something in it is marked.
    EXPECT_EQ(VtUIMode::Current() == eVtUIMode::Room, CountPointers() > 0);
}

TEST_F(WhereToGetTest, APreviewShowsAThingAlsoAfterAnOutfit) {
    StartWith({});
    // The outfit comes first because its preview shows the turn button, which must be gone when
    // the same window shows a thing.
    Ask(Dress);
    Play("tap invenroty_popup_info/Preview\nexpect Inventory_Info_Preview/TurnLeft\ntap Inventory_Info_Preview/Done");
    Ask(MusicBox);
    Play("tap invenroty_popup_info/Preview\nexpect !Inventory_Info_Preview/TurnLeft");
}

TEST_F(WhereToGetTest, AMusicBoxCanBeHeardInTheShopAndTheMusicComesBack) {
    LogIn(Account::Settled);
    ServerWallet().level = 30;
    ServerWallet().gold = 5000;
    // Gives an empty name when no music plays, so silence can be compared like any tune.
    const auto playing = [] {
        return VtBGMPlay::GetCurrentPlayBGM() ? VtBGMPlay::GetCurrentPlayBGM()->GetNode().name : "";
    };
    Play(R"(tap Room_Hud_Menu/Shop
            tap Shop_Main/Tabs/Furniture
            tap text:오르골
            tap Menu_Focus_Edit_4B/Info)");
    const std::string music = playing();
    // Without music in the shop, there would be nothing to come back to.
    ASSERT_NE(music, "");
    // The preview ends in two ways, by tapping Done or by itself when its time is up, and the
    // shop's music must return after both.
    for (const char* ending : {"tap Inventory_Info_Preview/Done", "wait 31\nexpect !Inventory_Info_Preview/Music"}) {
        Play("tap invenroty_popup_info/Preview\nwait 2\nexpect Inventory_Info_Preview/Music");
        // Must differ from the shop's music and also from silence, or a preview that merely stops
        // the music would pass.
        EXPECT_THAT(playing(), AllOf(Ne(music), Ne("")));
        Play(ending);
        EXPECT_EQ(playing(), music);
    }
}

}  // namespace
