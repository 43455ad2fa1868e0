// Tests the catching game, in which the player lures a wild pet with a treat and taps at the right moment.
#include "game/ChangedRow.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/GameTest.h"
#include "game/GoToSquare.h"
#include "game/pet/catching/VtUIWindowPetAction.h"
#include "game/pet/catching/VtUIWindowPetReady.h"
#include "game/pet/catching/VtUIWindowPetTamBg.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_PetFoodType.h"
#include "generated/net/pet.h"
#include "standin/game/player/PlayerState.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

// Search opens the window and makes sure of the outcome, Lure puts down a treat, and the test then
// taps in Pet_Action. Tests that reach the window through the square skip Search, so for them food
// stays empty and must not be dereferenced.
class CatchingTest : public GameTest {
protected:
    // Treat is an item id for the bag, TreatRow a row of the pet food table. The two are not
    // interchangeable.
    static constexpr int32_t Treat = 6053, TreatRow = 3;

    // Gives the player three treats that never fail, and opens the window for catching a pet.
    void Search() {
        PutInBag(Treat, 3);
        Start();
        VtUIMode::WindowPetReady()->ShowPetReady();
        Settle();
        food.emplace(TreatRow);
        // All three rates are set alike, so the outcome doesn't depend on which of them applies to
        // the pet.
        food->row.PetCatchRateGrade1 = food->row.PetCatchRateGrade2 = food->row.PetCatchRateGrade3 = 100;
    }
    // Needs the open window and a treat in the slot. Returns once Pet_Action is up, so that the
    // caller can time its tap from there.
    void Lure() { Play("until Pet_Ready/FoodSlot\ndrag Pet_Ready/FoodSlot Pet_TamBG/Ground\nuntil Pet_Action"); }
    int32_t TreatsLeft() { return Player().info->stackItemInventory[Treat].count; }

    // The optional lets Search create the changed row only after the game has started. The row
    // then lives as long as the fixture, so a test can set other rates later.
    std::optional<ChangedRow<DBC_PetFoodType>> food;
};

}  // namespace

TEST_F(CatchingTest, OnlyATapWhileThePetLooksUpCatchesIt) {
    Search();
    Lure();
    Play("tap Pet_Action/Wait/Catch\nuntil Pet_Taming_Fail\ntap Pet_Taming_Fail/Ok\nuntil Room_Hud_Menu");
    EXPECT_EQ(VtUIMode::Current(), VtUIMode::Default()) << "too early";

    VtUIMode::WindowPetReady()->ShowPetReady();
    Settle();
    // The second round must begin with a standing avatar, not with the animation in which the
    // first round ended.
    EXPECT_EQ(VtUIMode::WindowPetTamBg()->m_myCharObjHandler->SkelAnimControl()->CurrentAniStateName(), "stand01")
        << "still puts down the last treat";
    Lure();
    Play("until Pet_Action/Now/Catch\nwait 2\nuntil Pet_Taming_Fail\ntap Pet_Taming_Fail/Ok");
    // Neither the early tap nor the missed moment has led to a request. The game settles both
    // failures without asking the server.
    EXPECT_EQ(CountAsked<CatchPetReq>(), 0) << "too late";

    VtUIMode::WindowPetReady()->ShowPetReady();
    Lure();
    Play("until Pet_Action/Now/Catch\ntap Pet_Action/Now/Catch\nuntil Pet_Taming_Success");
    // The caught pet is only a temporary one until the player taps Together, which makes it the
    // companion.
    EXPECT_TRUE(CDUser::Mine()->PetHouse->IsHaveTempPet());
    Play("tap Pet_Taming_Success/Together\nuntil Room_Hud_Menu\ncompare");
    EXPECT_TRUE(CDUser::Mine()->PetHouse->IsEquipPet());
    // Three treats minus three lures leaves none, so the two failed rounds have cost a treat as
    // well.
    EXPECT_EQ(TreatsLeft(), 0);
}

TEST_F(CatchingTest, OnlyTheVeryFirstPetIsSureToStay) {
    Search();
    // Replaces the rates of 100 from Search. With 0, the first success below can't come from the
    // rates.
    food->row.PetCatchRateGrade1 = food->row.PetCatchRateGrade2 = food->row.PetCatchRateGrade3 = 0;
    Lure();
    Play("until Pet_Action/Now/Catch\ntap Pet_Action/Now/Catch\nuntil Pet_Taming_Success");
    Play("tap Pet_Taming_Success/Together\nuntil Room_Hud_Menu");
    VtUIMode::WindowPetReady()->ShowPetReady();
    Lure();
    // The tap comes at the right moment again, so only the rate of 0 can make this second catch
    // fail.
    Play("until Pet_Action/Now/Catch\ntap Pet_Action/Now/Catch\nuntil Pet_Taming_Fail");
}

TEST_F(CatchingTest, ARefusedCatchCanBeTriedAgain) {
    Search();
    Lure();
    // The refused tap leads back to Pet_Action/Now/Catch once the error is closed. There is no
    // second Lure, so the retry needs no further treat.
    Play(R"(until Pet_Action/Now/Catch
            fail INVALID_CATCH_PET_REQUEST
            tap Pet_Action/Now/Catch
            tap QvGameServer_Error/One
            until Pet_Action/Now/Catch
            tap Pet_Action/Now/Catch
            until Pet_Taming_Success)");
}

TEST_F(CatchingTest, APlayerWithoutTreatsBuysOneWhileThePetWaits) {
    LogIn(Account::Rich);
    // Empties the stock of both 6053 and 6054, so that the window offers Pet_Ready/Shop instead of
    // a treat.
    for (const int32_t treat : {Treat, Treat + 1}) PutInBag(treat, 0);
    Play(GoToSquare);
    Play(R"(tap item:2800,2801
            until Pet_Ready/Shop
            shot pet-no-treat.png
            tap Pet_Ready/Shop
            tap text:"살금살금 간식"
            tap invenroty_popup_info/Buy
            tap Shop_Main/Close)");
    Lure();
    // The window has stayed open behind the shop, and the treat just bought goes down with a
    // single request.
    EXPECT_EQ(CountAsked<PutFoodReq>(), 1);
}

TEST_F(CatchingTest, ANewPlayerLearnsAtWhichLevelTheShopSellsTreats) {
    LogIn(Account::Settled);
    // The text after the widget's name must appear in it. Here it says that sales begin at level
    // 2.
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Square
            until Square_Hud_Group_RT
            tap item:2800,2801
            until Pet_Ready/Shop "레벨 2부터")");
}

TEST_F(CatchingTest, FoodThatHasTouchedTheGroundIsPutDown) {
    Search();
    // This drag goes straight to the avatar and names no stop on the ground, so nothing is put
    // down.
    Play("drag Pet_Ready/FoodSlot Pet_TamBG/Avatar");
    EXPECT_EQ(CountAsked<PutFoodReq>(), 0);
    // The same drag with a stop on the ground counts, although it ends on the avatar again. One of
    // three treats is used, which leaves 2.
    Play("drag Pet_Ready/FoodSlot Pet_TamBG/Ground Pet_TamBG/Avatar\nuntil Pet_Action");
    EXPECT_EQ(TreatsLeft(), 2);
}

TEST_F(CatchingTest, ACaughtPetWaitsUntilThereIsAPlaceForIt) {
    // House 1 has room for three pets, and pets 1 to 3 fill it. Pet 4 walks with the player, and
    // pet 9 waits for a decision.
    ServerWallet().petHouseId = 1;
    for (int64_t i = 1; i <= 3; ++i) Player().info->userPetInfo.Set(i, {.petUid = i, .petId = 1, .evolutionStep = 1});
    Player().info->userPetInfo.Set(9, {.petUid = 9, .petId = 5, .evolutionStep = 1, .isTemp = true});
    Player().info->userPetInfo.Set(4, {.petUid = 4, .petId = 1, .evolutionStep = 1, .isEquip = true});
    // Must name the same pet as the isTemp flag above, here 9.
    Player().info->tempPetUid = 9;
    ServerWallet().heart = 1000;
    Play("tap Room_Hud_Menu/TempPet\nuntil Pet_Taming_Success\nexpect !Pet_Taming_Success/Store");
    Play("tap Pet_Taming_Success/Together\ntap invenroty_popup_expand/Close");  // the pet house is full
    Play("tap Pet_Taming_Success/Extend\ntap invenroty_popup_expand/Buy\nuntil Inventory_Expand_Result");
    // Store was missing while the house was full and can be tapped after the extension. Once pet 9
    // is stored, the room no longer shows the button for a waiting pet.
    Play(
        "until !Inventory_Expand_Result\ntap Pet_Taming_Success/Store\nuntil Room_Hud_Menu\nexpect "
        "!Room_Hud_Menu/TempPet\ncompare");
    EXPECT_EQ(CDUser::Mine()->PetHouse->CurPetHouseSlotCount(), 4);
}
