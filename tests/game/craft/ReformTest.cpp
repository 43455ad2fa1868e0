/*
 * Plays furniture reforms through the game's own windows and checks what the player then owns,
 * pays and sees. A test sets up the bag, runs a script of taps and expectations through Play, and
 * reads the state afterwards. The bag must be set before the bench is tapped, because it decides
 * which cells the list shows and which comes first. Some tests open a window directly or add a
 * guild instead.
 */
#include "game/craft/CDCraftingDetail.h"
#include "game/craft/CraftTest.h"
#include "game/craft/reform/VtUIWindowGuildReformSelect.h"
#include "game/craft/reform/VtUIWindowReformMake.h"
#include "game/guild/office/CDGuildOffince.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/net/field.h"
#include "standin/game/homes/Decoration.h"

namespace {

class Reform : public CraftTest {
protected:
    // A reformed piece has its own item id, 100'000'000 above the old one: lamp 4010 becomes
    // 100'004'010.
    static constexpr int32_t Shelf = 4007, Lamp = 4010, BetterLamp = 100'000'000 + Lamp;

    // Stops with Craft_Result still open, so the caller can check what lies behind it and has to
    // close it. The bag decides which piece is in the first cell.
    void ReformTheFirstPiece() {
        Play(R"(tap item:4571
                until Craft_Select
                wait 2
                tap Craft_Select/ReformCell
                tap Guild_Craft_Ready/Make
                tap Do_Reform_Confirm/Ok
                until Craft_Result
                wait 1)");
    }
};

TEST_F(Reform, ReformsOnePieceAndReturnsToTheList) {
    PutInBag(Shelf, 0);
    PutInBag(Lamp, 2);
    ReformTheFirstPiece();
    Play(R"(tap Craft_Result/Close
            until Craft_Select/ReformCell
            expect !Guild_Reform_Select)");
    // One of the two lamps is used up and comes back as the better one, and the fee of 60 is taken
    // once.
    EXPECT_EQ(Owned(Lamp), 1);
    EXPECT_EQ(Owned(BetterLamp), 1);
    EXPECT_EQ(Gold(), 1'000'000 - 60);
}

TEST_F(Reform, TheLastPieceShowsItsResultBeforeTheListCloses) {
    PutInBag(Shelf, 0);
    ReformTheFirstPiece();
    Play(R"(expect !No_Furniture_Inventory
            tap Craft_Result/Close
            tap No_Furniture_Inventory/One
            expect !Craft_Select)");
    EXPECT_TRUE(Avatar().IsObjectActive());
}

TEST_F(Reform, APieceThatIsPutOnTheMarketLeavesTheList) {
    PutInBag(Shelf, 1);
    PutInBag(Lamp, 1);
    // One shelf and one lamp fill two cells. The market opens while the list is up, so the list
    // has to follow the bag without being reopened.
    Play(R"(tap item:4571
            until Craft_Select/ReformCell[2]
            open Market_Main
            tap Market_Main/SignUp
            tap Market_Select/Furniture
            tap Market_Select/SelectSlot[5]
            tap Market_Ready/Offer
            tap Market_Main/Close
            until Craft_Select/ReformCell
            expect !Craft_Select/ReformCell[2])");
}

TEST_F(Reform, AMaterialFromAnotherBenchLeadsBackToThisOne) {
    PutInBag(Plank, 3);
    // The two ToList taps undo the detour step by step: the first returns from the material's
    // recipe to the reform, the second to the list.
    Play(R"(tap item:4571
            until Craft_Select
            wait 2
            tap Craft_Select/ReformCell
            tap Guild_Craft_Ready/Materials/1
            tap invenroty_popup_info/Craft
            tap Craft_Ready/Make
            until Craft_Result
            wait 1
            tap Craft_Result/Close
            tap Craft_Ready/ToList
            tap Guild_Craft_Ready/ToList
            expect Craft_Select/ReformCell)");
}

TEST_F(Reform, AReformedPieceBringsTheDecorationPointsOfItsRow) {
    Start();
    UserFieldData home = *Player().fields;
    // Returns the points of the whole home with the given item in the bench's place. It changes a
    // copy, so the player's own fields stay as they are.
    const auto score = [&](int32_t itemId) {
        std::ranges::find(home.velmoraFieldObjects, bench, &UserFieldObject::id)->itemId = itemId;
        return CalculateDecoInfo(*Player().info, home).maxDecoPoint;
    };
    // Item 0 gives the points of everything else, so the difference is what the reformed piece
    // alone brings.
    for (const Row<DBC_ReformItemData> reform : DBC_ReformItemData::GetAll())
        EXPECT_EQ(score(reform->ItemId) - score(0), reform->DecoPoint) << reform->ItemId;
}

TEST_F(Reform, AReformOpenedWithoutTheListClosesWithoutIt) {
    Start();
    CDCraftingDetail::Get()->UpdateCraftingDetailList(Ref_CraftType::REFORM, ReformBench);
    VtUIMode::WindowReformMake()->SetRecipeCraftingMakeWindow(CDCraftingDetail::Get()->ReformDetailSlotList[0]);
    Play(R"(until Guild_Craft_Ready/Make
            wait 1
            shot reform-alone.png
            expect !Guild_Craft_Ready/ToList
            tap Guild_Craft_Ready/Make
            tap Do_Reform_Confirm/Ok
            until Craft_Result
            tap Craft_Result/Close
            expect !Guild_Craft_Ready
            expect !Craft_Select)");
    EXPECT_EQ(Owned(100'000'000 + Shelf), 1);
    EXPECT_TRUE(Avatar().IsObjectActive());
}

TEST_F(Reform, AnEmptyListClosesItself) {
    PutInBag(Shelf, 0);
    PutInBag(Lamp, 0);
    PutInBag(BetterLamp, 1);  // its next grade needs a guild
    Play("tap item:4571\n until No_Furniture_Inventory\n tap No_Furniture_Inventory/One\n expect !Craft_Select");
    EXPECT_TRUE(Avatar().IsObjectActive());
}

using ReformOfAMember = GameTest;

// The same bag leaves the list empty in the test above, where the player has no guild. The ids are
// written out because this fixture lacks the constants.
TEST_F(ReformOfAMember, TheGuildsLevelCountsAlsoBeforeTheHallIsVisited) {
    LogIn(Account::Member);
    PutInBag(4007, 0);
    PutInBag(4010, 0);
    PutInBag(100'004'010, 1);
    Play("tap item:4571\n until Craft_Select/ReformCell");
}

TEST_F(Reform, TheGuildsReformsAreFilteredSearchedAndListedAgainAfterOne) {
    PutInBag(BetterLamp, 1);
    Start();
    CDGuildOffince::Get()->SetGuildLevel(2);
    VtUIMode::WindowGuildReformSelect()->ShowReformSelectWindow(ReformBench, Shown(reformBench)->contextData);
    // The filter cuts three cells to two, and the search leaves one. The word is Korean for a
    // bookcase; the spaces around it must not keep it from matching the shelf.
    Play(R"(until Guild_Reform_Select/GuildReformCell[3]
            wait 1
            shot reform-guild.png
            tap Guild_Reform_Select/Filter
            tap Popup_Guild_Reform_Filter/Plus
            tap Popup_Guild_Reform_Filter/Apply
            expect Guild_Reform_Select/GuildReformCell[2]
            expect !Guild_Reform_Select/GuildReformCell[3]
            tap Guild_Reform_Select/Search
            tap Popup_Common_Search/Field
            type " 책장 "
            tap Popup_Common_Search/Search
            expect !Guild_Reform_Select/GuildReformCell[2]
            tap Guild_Reform_Select/GuildReformCell
            tap Guild_Craft_Ready/ToList
            tap Guild_Reform_Select/GuildReformCell
            tap Guild_Craft_Ready/Make
            tap Do_Reform_Confirm/Ok
            until Craft_Result
            tap Craft_Result/Close
            until Guild_Reform_Select)");
    EXPECT_EQ(Owned(100'000'000 + Shelf), 1);
    EXPECT_TRUE(Avatar().IsObjectActive());
}

}  // namespace
