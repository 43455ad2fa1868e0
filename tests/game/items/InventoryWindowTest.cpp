// The bag: its slots, tabs, search, filter, marks and favourites.
#include "core/settings/Constants.h"
#include "engine/ui/Label.h"
#include "game/items/BagTest.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/items/VtUtilItem.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

// Returns only the cells that are drawn at the moment. Items that are scrolled out of view are
// missing.
std::vector<VtUILayoutInventorySlot*> VisibleSlots() {
    return VtUIMode::WindowInventory()->InventoryLayout->FindDrawItems<VtUILayoutInventorySlot>(true, true);
}

// Throws when no visible cell shows the item, which the scrolling test uses as its check. Cells
// are reused for other items, so ask again after each change of the list instead of keeping the
// reference.
VtUIBaseItemSlotInfo& SlotOf(int32_t itemId) {
    for (VtUILayoutInventorySlot* slot : VisibleSlots())
        if (slot->MyItemSlotData()->ItemId() == itemId) return *slot->m_ItemSlotInfo;
    throw std::runtime_error("the item is not in view");
}

}  // namespace

TEST_F(BagTest, ShowsStacksThenFreeSlots) {
    StartWith({{Carrot, 3}, {Chair, 1}, {ShinyShelf, 1}});
    OpenBag();
    EXPECT_EQ(Slots().size(), size_t(Me().Inventory->InventorySlotCount()));
    EXPECT_THAT(Listed(), UnorderedElementsAre(Carrot, Chair, ShinyShelf));
    EXPECT_TRUE(SlotOf(Carrot).m_ItemIconSprite->GetNode().IsActive());
    EXPECT_FALSE(SlotOf(Chair).m_ItemIconSprite->GetNode().IsActive());
    EXPECT_FALSE(SlotOf(Chair).m_ItemCountLabel->GetNode().IsActive());
    EXPECT_EQ(SlotOf(ShinyShelf).m_BuildUpLabel->GetText(), "+1");
    EXPECT_EQ(SlotOf(ShinyShelf).m_DecoLabel->GetText(), "+15");

    // The Materials tab reuses the cells. Those that showed furniture are free slots now, without decoration points.
    Play("expect !Inventory_main/Filter\ntap Inventory_main/Tabs/Materials\nexpect !Inventory_main/Deco");
    EXPECT_THAT(Listed(), ElementsAre(Carrot));

    // During the tutorial a request for another tab is ignored, so the Carrot list stays. The
    // setting is static and has to be reset before the bag is used further.
    Constants::IsStartTutorial = true;
    Bag().UpdateInventoryTabByType(Type_InvenTapType::PLACETAP);
    Constants::IsStartTutorial = false;
    EXPECT_THAT(Listed(), ElementsAre(Carrot));
    Play("tap Inventory_main/Close");
    // Opening the bag again leaves the Materials tab and lists the three items.
    OpenBag();
    EXPECT_EQ(Listed().size(), 3u);
}

// The search ignores case and the spaces around the text, so "  cARr " finds Carrot. The names are
// compared in the game's language, hence the switch to English. Marking a favourite rebuilds
// nothing that would lose the search; only an empty text ends it.
TEST_F(BagTest, SearchesNames) {
    game.language = VtLanguage::_Eng;
    StartWith({{Carrot, 3}, {Potato, 1}, {Chair, 1}});
    OpenBag();
    Play(R"(tap Inventory_main/Search
            tap Popup_Common_Search/Field
            type "  cARr "
            tap Popup_Common_Search/Search)");
    EXPECT_THAT(Listed(), ElementsAre(Carrot));
    TapItem(Carrot);
    Play("tap invenroty_popup_info/Favorite\nback");
    EXPECT_THAT(Listed(), ElementsAre(Carrot));
    Bag().OnInventoryItemSearch("");
    EXPECT_EQ(Listed().size(), 3u);
}

TEST_F(BagTest, FiltersAndSortsFurniture) {
    StartWith({{Table, 1}, {Chair, 1}, {Rug, 1}, {StarLamp, 1}});
    OpenBag();
    Play("tap Inventory_main/Tabs/Furniture");
    // The steps build on each other. After Kind/All the list is back in the order of Order/Fewest,
    // which was chosen three steps earlier, so reordering the steps changes the expected lists.
    const struct {
        const char* option;  // the tapped option; earlier choices in other groups remain
        std::vector<int32_t> listed;
    } steps[] = {{"Order/Most", {StarLamp, Rug, Table, Chair}},
                 {"Order/Fewest", {Chair, Table, Rug, StarLamp}},
                 {"Kind/Carpet", {Rug}},
                 {"Kind/Wall", {}},
                 {"Kind/All", {Chair, Table, Rug, StarLamp}},
                 {"Special/Mailbox", {}}};
    for (const auto& [option, listed] : steps) {
        Play(std::string("tap Inventory_main/Filter\ntap Popup_Inventory_Filter/") + option +
             "\ntap Popup_Inventory_Filter/Apply");
        EXPECT_EQ(Listed(), listed) << option;
    }
    // The last step has left the list empty. Reset puts the choices in the popup back, and the
    // test applies them before it expects the bag to lose its mark and show the four pieces again.
    Play(R"(expect Inventory_main/Narrowed
            tap Inventory_main/Filter
            tap Popup_Inventory_Filter/Reset
            expect Popup_Inventory_Filter/Special/All/On
            tap Popup_Inventory_Filter/Apply
            expect !Inventory_main/Narrowed)");
    EXPECT_EQ(Listed().size(), 4u);
}

TEST_F(BagTest, NewMarksLastUntilTheBagIsLeft) {
    StartWith({{Carrot, 3}});
    // Only items added after the start count as new. Carrot comes from the loaded records and has
    // no mark.
    Me().Inventory->AddStackItem(Potato, 1);
    OpenBag();
    EXPECT_TRUE(SlotOf(Potato).m_newMarkWidget->IsActive());
    EXPECT_FALSE(SlotOf(Carrot).m_newMarkWidget->IsActive());
    Play("tap Inventory_main/Close");
    OpenBag();
    EXPECT_FALSE(SlotOf(Potato).m_newMarkWidget->IsActive());
}

TEST_F(BagTest, TheMenuDropsTheHintAboutAFullBagAfterAnExpansion) {
    // This many carrots fill the bag, which brings up the hint that the first step expects. The
    // wait lets the window with the result of the purchase close by itself.
    StartWith({{Carrot, 99 * 160}});
    Play("expect Room_Hud_Menu/BagHint");
    VtUIMode::WindowPopupExtend()->ShowInventoryExtendWindow("");  // as when a harvest doesn't fit into the bag
    Play("tap invenroty_popup_expand/Buy\n tap Cash_Pay_Ask/Ok\n wait 3\n expect !Room_Hud_Menu/BagHint");
}

TEST_F(BagTest, ScrollsToTheItemThatItPointsAt) {
    StartWith({{Carrot, 99 * 60}, {Perfume, 1}});
    // The carrots push Perfume out of the visible part. The request is made before the bag opens
    // and holds for one opening, so the second time the list starts at its top again.
    Bag().FocusIndicatorByItemID(Perfume, eVtIndicatorOption::Normal);
    OpenBag();
    EXPECT_NO_THROW(SlotOf(Perfume));
    Play("tap Inventory_main/Close");
    OpenBag();
    EXPECT_ANY_THROW(SlotOf(Perfume));
}

TEST_F(BagTest, AFavouriteCountsOnlyOnceItIsStored) {
    StartWith({{Carrot, 3}, {Potato, 1}});
    OpenBag();
    TapItem(Potato);
    // The failure hits the request that the tap sends. Neither the message, the button nor the
    // order of the list may change before the server has agreed.
    Play(R"(fail NIMBO_NOTEXISTDATA
            tap invenroty_popup_info/Favorite
            expect !text:"즐겨찾기에 넣었어요."
            expect invenroty_popup_info/Favorite/Off)");
    EXPECT_THAT(Listed(), ElementsAre(Carrot, Potato));

    Play("tap invenroty_popup_info/Favorite\nexpect invenroty_popup_info/Favorite/On");
    EXPECT_THAT(Listed(), ElementsAre(Potato, Carrot));
    EXPECT_TRUE(SlotOf(Potato).m_FavoriteWidget->IsActive());
    // After the restart the mark can only come from what was stored. Tapping the button in its On
    // state then removes the favourite.
    Play("restart");
    OpenBag();
    TapItem(Potato);
    Play("tap invenroty_popup_info/Favorite/On");
    EXPECT_FALSE(VtUtil::IsFavoriteItem(Potato));
}

TEST_F(BagTest, AFavouriteComesFirstInAllItsForms) {
    constexpr int32_t Shelf = 4007;
    StartWith({{Chair, 3}, {Shelf, 1}, {ShinyShelf, 1}});
    OpenBag();
    // Chair has to be first at the start. Only then does its last place at the end prove that both
    // shelves moved ahead, though just one was marked.
    ASSERT_EQ(Listed().front(), Chair);
    TapItem(ShinyShelf);
    Play("tap invenroty_popup_info/Favorite\nback");
    EXPECT_EQ(Listed().back(), Chair);
}
