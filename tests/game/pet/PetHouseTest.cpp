// Tests the pet house: its list, and how players feed, rename, evolve and part with their pets.
#include "core/tasks/VtTask.h"
#include "engine/ui/Button.h"
#include "engine/ui/WidgetSpace.h"
#include "game/ChangedRow.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/GameTest.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/pet/house/VtUIWindowPetHouse.h"
#include "game/pet/house/VtUIWindowPetHouseTooltip.h"
#include "game/pet/house/VtUIWindowPetSend.h"
#include "game/pet/slots/VtUILayoutPetHouseSlot.h"
#include "game/quest/book/QuestActions.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_PetData.h"
#include "generated/net/pet.h"
#include "standin/game/player/PlayerState.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/window/VtUIMode.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Tests first describe the pets in the server's player state with AddPet and then open the window.
// Listed and Selected read the rows of the window's list, so they need a window that has been
// filled.
class PetHouseTest : public GameTest {
protected:
    // These are kinds of pets, as in petId. A single pet is known by its petUid, which AddPet
    // assigns.
    static constexpr int32_t Cat = 1, Dog = 3, Rabbit = 5, Blossom = 6, Fox = 8;

    void AddPet(UserPetInfo pet) {
        // Overwrites any petUid in the argument. The uids count up from the number of pets the
        // player has: with none at first, the pets get 1, 2, 3, so a later pet has the higher uid.
        pet.petUid = int64_t(Player().info->userPetInfo.size()) + 1;
        Player().info->userPetInfo.Set(pet.petUid, pet);
        // Set again with each pet, so a test that needs another house must choose it after its
        // last AddPet.
        ServerWallet().petHouseId = 3;
    }
    // The PetId of each pet in the window's list, in the order of the list.
    static std::vector<int32_t> Listed() {
        std::vector<int32_t> ids;
        // Rows that hold other data or no pet are passed over, so the result has one entry for
        // each pet shown.
        for (const VtUILayout::Item& item : VtUIMode::WindowPetHouse()->LayoutScroll->GetLayoutItems())
            if (auto* row = item->GetDrawData<VtUILayoutPetHouseSlot::SlotData>(); row && row->pet())
                ids.push_back(row->pet()->PetId);
        return ids;
    }
    // Like Listed, but for chosen rows only. It reads the pet without a check, so it relies on a
    // chosen row having one.
    static std::vector<int32_t> Selected() {
        std::vector<int32_t> ids;
        for (const VtUILayout::Item& item : VtUIMode::WindowPetHouse()->LayoutScroll->GetLayoutItems())
            if (auto* row = item->GetDrawData<VtUILayoutPetHouseSlot::SlotData>(); row && row->IsSelect())
                ids.push_back(row->pet()->PetId);
        return ids;
    }
    // Needs the open pet house. The word is placed between quotation marks in the script, so it
    // can't contain one itself.
    std::vector<int32_t> Find(const std::string& word) {
        Play("tap Pet_House/Search\ntap Popup_Pet_Search/Field\ntype \"" + word + "\"\ntap Popup_Pet_Search/Search");
        // Must be read before the tap on All, which brings the whole list back for the next
        // search.
        const std::vector<int32_t> found = Listed();
        Play("tap Pet_House/All");
        return found;
    }
};

}  // namespace

TEST_F(PetHouseTest, AMenuNeverHidesItsPet) {
    LogIn(Account::Rich);
    Play("open Pet_House");
    std::vector<Ref<VtUILayoutPetHouseSlot>> pets;
    for (VtUILayoutPetHouseSlot* cell : VtUIMode::WindowPetHouse()->GetNode().GetAllBelow<VtUILayoutPetHouseSlot>())
        if (const auto* row = cell->GetDrawData<VtUILayoutPetHouseSlot::SlotData>(); row && row->pet())
            pets.emplace_back(cell);
    ASSERT_EQ(pets.size(), 3);  // one in each column
    for (size_t i = 0; i < pets.size(); ++i) {
        // The script counts the cells from 1, the vector from 0. The wait gives the menu time to
        // take its place before it is measured.
        Play("tap Pet_House/Grid/Pet[" + std::to_string(i + 1) + "]\nwait 1");
        const Bounds menu = WidgetSpace::BoundsBelow(VtUIMode::WindowPetHouseTooltip()->m_align->GetNode(), nullptr);
        const float x = pets[i]->GetNode().GetPosition().x;
        // The menu must lie entirely to one side of the pet's x. With a pet at x = 100, a menu
        // from 120 to 300 passes, and one from 80 to 260 fails.
        EXPECT_TRUE(menu.min.x > x || menu.max.x < x) << i;
        // Closes the menu, so that the next tap reaches a cell again.
        Play("back");
    }
}

TEST_F(PetHouseTest, PetsAreListedInTheChosenOrder) {
    AddPet({.petId = Cat, .petExp = 100, .evolutionStep = 1, .petGFPoint = 50, .buffId = 1});
    AddPet({.petId = Dog, .petExp = 20, .evolutionStep = 2, .petGFPoint = -40, .buffId = 1});
    AddPet({.petId = Rabbit, .petExp = 20, .evolutionStep = 1, .petGFPoint = 900});
    // The locked fox comes first in each order below, whatever its own values are.
    AddPet({.petId = Fox, .petExp = 0, .evolutionStep = 1, .petGFPoint = 0, .buffId = 8, .isLocked = true});
    // The blossom walks with the player and therefore appears in none of the expected lists.
    AddPet({.petId = Blossom, .evolutionStep = 1, .buffId = 5, .isEquip = true});
    Play("open Pet_House");
    // Dog and Cat share buff 1, and Dog, at evolution step 2, goes ahead of Cat at step 1. Rabbit
    // has no buff and comes last.
    EXPECT_THAT(Listed(), ElementsAre(Fox, Dog, Cat, Rabbit)) << "by effect";
    // Each entry is the list after one more tap on Sort, and the fifth tap closes the circle.
    // Behind the fox, the shyest order follows petGFPoint upwards: -40, 50, 900. The youngest
    // follows petExp: 20, 20, 100. The newest follows petUid downwards: 3, 2, 1.
    const std::pair<const char*, std::vector<int32_t>> orders[] = {{"the shyest", {Fox, Dog, Cat, Rabbit}},
                                                                   {"the closest", {Fox, Rabbit, Cat, Dog}},
                                                                   {"the youngest", {Fox, Dog, Rabbit, Cat}},
                                                                   {"the newest", {Fox, Rabbit, Dog, Cat}},
                                                                   {"by effect again", {Fox, Dog, Cat, Rabbit}}};
    for (const auto& [name, order] : orders) {
        Play("tap Pet_House/Sort");
        EXPECT_EQ(Listed(), order) << name;
    }
}

TEST_F(PetHouseTest, ASearchFindsNamesEffectsAndWhatPetsBring) {
    AddPet({.petId = Cat, .evolutionStep = 1, .buffId = 1, .petName = "Momo"});  // brings wildflowers
    AddPet({.petId = Dog, .evolutionStep = 2, .buffId = 2, .petName = "Bo"});    // helps at the workbench
    AddPet({.petId = Fox, .evolutionStep = 1, .buffId = 7, .petName = "Fox"});   // the buff makes crops grow faster
    Play("open Pet_House");
    // The pet is called Momo, so case doesn't matter and a part of the name is enough.
    EXPECT_THAT(Find("MO"), ElementsAre(Cat));
    EXPECT_THAT(Find("강아지"), ElementsAre(Dog)) << "the kind's name";
    // The search word means workbench and the next one wildflowers. Neither is in a pet's name, so
    // these hits come from the descriptions of what the pets do.
    EXPECT_THAT(Find("작업대"), ElementsAre(Dog));
    EXPECT_THAT(Find("들꽃"), ElementsAre(Cat));
    EXPECT_THAT(Find("밭"), IsEmpty()) << "one letter is not enough for an effect";
    // Shows that the tap on All at the end of Find has lifted the last, fruitless search.
    EXPECT_THAT(Listed(), UnorderedElementsAre(Cat, Dog, Fox));
}

TEST_F(PetHouseTest, ThePetsChosenForFeedingStayChosen) {
    AddPet({.petId = Cat, .evolutionStep = 1, .petGFPoint = 5});
    AddPet({.petId = Dog, .evolutionStep = 1, .petGFPoint = 4});
    // One hour ahead, in milliseconds. Until then the fox's meal lasts, so All must leave it out.
    const int64_t soon = Server().Now().ToUnixMilliseconds() + 3'600'000;
    AddPet({.petId = Fox, .evolutionStep = 1, .foodExpireTime = soon});
    // With no pet chosen, Ok must not open the feeding window.
    Play("open Pet_House\ntap Pet_House/Feed\ntap Pet_House/Feeding/Ok\nexpect !Pet_Care");
    // Sorting arranges the rows anew, and the one chosen pet must still be chosen afterwards.
    Play("tap Pet_House/HouseSlot\ntap Pet_House/Sort");
    EXPECT_EQ(Selected().size(), 1u);
    Play("tap Pet_House/Feeding/All");
    EXPECT_THAT(Selected(), UnorderedElementsAre(Cat, Dog)) << "the fox is full";
    // Three ways to leave the feeding mode: cancel it, close the window, or go off to a friend and
    // come home. Each must end the mode and drop the choice.
    for (const char* end :
         {"tap Pet_House/Feeding/Cancel", "tap Pet_House/Close\nopen Pet_House",
          "open Shop_Main\nopen Friends_main\ntap Friends_main/FriendSlot\ntap Npc_Field_Visit_Ask/Ok\n"
          "until Friend_home_main/Home\ntap Friend_home_main/Home\nopen Pet_House"}) {
        Play(end);
        EXPECT_THAT(Selected(), IsEmpty());
        EXPECT_FALSE(VtUIMode::WindowPetHouse()->IsFeedingMode());
        // Chooses the pets again, so that the next way out has a choice to clear.
        Play("tap Pet_House/Feed\ntap Pet_House/Feeding/All");
    }
}

TEST_F(PetHouseTest, AfterAMealForSeveralPetsThePlayerLearnsWhoCanEvolve) {
    AddPet({.petId = Cat, .petExp = 3119, .evolutionStep = 1});  // one point short of the highest level
    AddPet({.petId = Dog, .evolutionStep = 1});
    // One biscuit for each of the two pets.
    PutInBag(6051, 2);
    Play("open Pet_House\ntap Pet_House/Feed\ntap Pet_House/Feeding/All\ntap Pet_House/Feeding/Ok\nuntil Pet_Care");
    // The text says one animal: the meal lifts only Cat, with its 3119 points, to the highest
    // level. Dog starts from zero.
    Play("tap Pet_Care/FoodSlot\ntap Pet_Multi_Feeding_Ask/Ok\nuntil Pet_Multi_Levelup_Max 1마리");
    // The toast counts both pets that ate, not just the one that can evolve.
    Play("shot pet-house-can-evolve.png\nhurry tap Pet_Multi_Levelup_Max/One\nuntil Toast 2마리가 뼈다귀 비스킷을");
}

TEST_F(PetHouseTest, TheChosenPetsStayChosenWhileThePlayerBuysFood) {
    constexpr int32_t biscuit = 6051, fishCookie = 6052;
    for (const int32_t kind : {Cat, Dog}) AddPet({.petId = kind, .evolutionStep = 1});
    // With neither food in the bag, Pet_Care shows the way to the shop.
    for (const int32_t food : {biscuit, fishCookie}) PutInBag(food, 0);
    ServerWallet().gold = 1000;
    ServerWallet().level = 2;
    // The biscuit is bought twice because two pets are chosen. Closing the shop must lead back to
    // Pet_Care, now with food in its slot.
    Play(R"(open Pet_House
            tap Pet_House/Feed
            tap Pet_House/Feeding/All
            tap Pet_House/Feeding/Ok
            until Pet_Care/Shop
            shot pet-no-food.png
            tap Pet_Care/Shop
            tap text:"뼈다귀 비스킷"
            tap invenroty_popup_info/Buy
            tap text:"뼈다귀 비스킷"
            tap invenroty_popup_info/Buy
            tap Shop_Main/Close
            until Pet_Care/FoodSlot)");
    EXPECT_THAT(Selected(), UnorderedElementsAre(Cat, Dog));
    Play("tap Pet_Care/FoodSlot\ntap Pet_Multi_Feeding_Ask/Ok");
    // One GiveFoodsReq covers both pets.
    EXPECT_EQ(CountAsked<GiveFoodsReq>(), 1);
}

TEST_F(PetHouseTest, TreatsForWildPetsAreNoFoodForThePlayersPets) {
    constexpr int32_t biscuit = 6051, fishCookie = 6052, tiptoeTreat = 6053;
    AddPet({.petId = Dog,
            .evolutionStep = 1,
            .foodExpireTime = (Server().Now() + std::chrono::hours(1)).ToUnixMilliseconds(),
            .isEquip = true});
    // The bag is left with a treat alone, so anything offered as food below could only be that
    // treat.
    for (const int32_t food : {biscuit, fishCookie}) PutInBag(food, 0);
    PutInBag(tiptoeTreat, 1);
    ServerWallet().level = 2;
    // The doubled backslash hands the script a backslash and an n inside the quotes. The line
    // break is thus part of the typed text and doesn't end the command.
    Play("open Inventory_main\ntap Inventory_main/Search\ntype \"살금살금\\n\"\ntap Inventory_main/InventorySlot");
    Play("tap invenroty_popup_info/Use\nexpect !Pet_Care");
    Play("tap invenroty_popup_info/Close\ntap Inventory_main/Close\ntap pet:\nuntil Pet_Care");
    // The dog is still full, but without food in the bag the window offers the shop instead of
    // Pass.
    Play("expect !Pet_Care/Pass\ntap Pet_Care/Full/Shop\nuntil Shop_Main");
}

// The player's only pet walks with the player, so the pet house is empty. The mission must still lead to this pet.
TEST_F(PetHouseTest, AMissionToFeedAPetCanBeDoneWithTheOnlyOne) {
    constexpr int32_t feedTwice = 7, biscuit = 6051;
    AddPet({.petId = Dog, .evolutionStep = 1, .isEquip = true});
    PutInBag(biscuit, 2);
    Start();
    QuestActions::OpenMissionPlace(*DBC_DailyMissionInfoTable::GetData(feedTwice, true), 0, 2);
    // The mission must open the feeding window itself, since a list without pets would leave the
    // player nothing to tap.
    Play("until Pet_Care/FoodSlot\nshot pet-house-only-one.png\ntap Pet_Care/FoodSlot\ntap Eat_Petfood_Confirm/Ok");
    // After the meal the window offers Pass. Going back leads to the pet house, where the
    // companion has a menu although the list is empty.
    Play("until Pet_Care/Pass\nshot pet-house-only-one-fed.png\nback\nexpect Pet_House/Companion/Menu");
    // A single pet is fed with GiveFoodReq, not with the GiveFoodsReq that serves several.
    EXPECT_EQ(CountAsked<GiveFoodReq>(), 1);
}

TEST_F(PetHouseTest, TheLargestPetHouseCannotBeExtended) {
    AddPet({.petId = Cat, .evolutionStep = 1});
    // Comes after AddPet, which would set the house back to 3. House 4 can still grow once, so the
    // button works at first.
    ServerWallet().petHouseId = 4;
    ServerWallet().cashFree = 100;
    Play("open Pet_House");
    EXPECT_TRUE(VtUIMode::WindowPetHouse()->ExtendButton->GetUsable());
    // This extension costs gems, hence the further question in Cash_Pay_Ask.
    Play("tap Pet_House/Extend\ntap invenroty_popup_expand/Buy\ntap Cash_Pay_Ask/Ok\nuntil Inventory_Expand_Result");
    EXPECT_FALSE(VtUIMode::WindowPetHouse()->ExtendButton->GetUsable());
}

TEST_F(PetHouseTest, AnEvolutionTellsWhatItAddsToTheTalent) {
    AddPet({.petId = Fox,
            .petExp = 1'000'000,
            .evolutionStep = 1,
            .buffId = 8});  // lets the player craft 1 more item at a time, or 2 more after the evolution
    Play("open Pet_House\ntap Pet_House/HouseSlot\ntap Pet_House_Tooltip/Info\ntap Pet_popup_info/Evolve");
    // The window shows the gain and not the new total: 2 items after the evolution minus 1 before
    // makes +1.
    Play("until Pet_Evolution_Ready/Grown +1\nshot pet-evolution-grown.png");
}

TEST_F(PetHouseTest, AFullyEvolvedPetOffersNoFurtherEvolution) {
    AddPet({.petId = Fox, .evolutionStep = 5, .buffId = 8, .isEquip = true});
    Play("open Pet_House\nexpect Pet_House/Companion/Menu\nexpect !Pet_House/Evolve");
    // Waits for Store first. Without that, the check for a missing Evolve would also pass on a
    // window that isn't there yet.
    Play("tap Pet_House/Companion/Menu\ntap Pet_House_Tooltip/Info\nuntil Pet_popup_info/Store");
    Play("expect !Pet_popup_info/Evolve");
}

TEST_F(PetHouseTest, AFarewellStillShowsThePetAfterALookAtItsEvolution) {
    AddPet({.petId = Dog, .petExp = 1'000'000, .evolutionStep = 1, .buffId = 1});
    Play("open Pet_House\ntap Pet_House/HouseSlot\ntap Pet_House_Tooltip/Send\ntap Pet_Send/Info");
    // Going back from the evolution must end in Pet_Send again, the window from which the player
    // set out.
    Play("tap Pet_popup_info/Evolve\nuntil Pet_Evolution_Ready\nback\nuntil Pet_Send");
    // The character is checked as well as the window, because Pet_Send could return with an empty
    // stage.
    EXPECT_TRUE(VtUIMode::WindowPetSend()->m_petObjHandler->mCharObject);
}

TEST_F(PetHouseTest, TheMealAndTheNewNameAreKeptWhileThePlayerGetsGems) {
    AddPet({.petId = Dog,
            .evolutionStep = 1,
            .foodExpireTime = (Server().Now() + std::chrono::hours(1)).ToUnixMilliseconds()});
    // Cat is the companion, so the slot tapped in the pet house is Dog, and the tap on the field
    // reaches Cat.
    AddPet({.petId = Cat, .evolutionStep = 1, .freeChangeNameTime = 1, .isEquip = true});
    PutInBag(6051, 1);
    // Both kinds of gems are at zero, so Pass as well as the new name runs into NotEnough_Cash.
    ServerWallet().cashFree = ServerWallet().cashPay = 0;
    Play("open Pet_House\ntap Pet_House/HouseSlot\ntap Pet_House_Tooltip/Feed\ntap Pet_Care/Pass");
    Play("tap NotEnough_Cash/Ok\ntap Shop_Cash/Close\nuntil Pet_Care/Pass\ntap Pet_Care/Close\ntap Pet_House/Close");
    Play("tap pet:\ntap Pet_Care/Info\ntap Pet_popup_info/Rename\ntap SubRoom_Popup_Room_Name_Edit/Name\ntype Coco");
    Play("tap SubRoom_Popup_Room_Name_Edit/Change\ntap NotEnough_Cash/Ok\ntap Shop_Cash/Close");
    // The typed name must still be in the field after the detour to the shop.
    Play("until SubRoom_Popup_Room_Name_Edit/Name Coco");
}

TEST_F(PetHouseTest, ANameWithWrongLettersIsNotReportedAsAFailedConnection) {
    AddPet({.petId = Cat, .evolutionStep = 1});
    Start();
    // The answer reports status 200 outside and errorCode 1001 inside. The game has to look at the
    // inner code to tell the player what is wrong.
    Server().Spoil<ChangePetNameReq>({.body = R"({"status":200,"desc":"","content":{"data":{"errorCode":1001}}})"});
    VtTask::Request(VtRequest::_ChangePetName(1, true, "?!"));
    // The message says that the name can't be used.
    Play("until text:쓸 수 없는 이름");
}

// A pet leaves gifts when the player sends it away. The same window then serves the next pet, which may leave more
// gifts.
TEST_F(PetHouseTest, EachPartingGiftHasAPlaceOfItsOwn) {
    Start();
    VtUIWindowPetSend& window = *VtUIMode::WindowPetSend();
    // This pet exists only in the test and is handed straight to the window.
    const auto pet = std::make_shared<CDPet>();
    pet->SetByDB(UserPetInfo{.petUid = 1, .petId = Cat});
    ChangedRow<DBC_PetData> kind(Cat);
    // The first round, with one gift, has no neighbours to compare. It leaves the window set up
    // for one gift before the second round needs three places.
    for (const List<int32_t>& gifts : {List<int32_t>{1037}, List<int32_t>{1037, 1038, 1024}}) {
        kind.row.PetRewItemIdListArray = gifts;
        window.ShowWindowPetSend(pet);
        Play("wait 1");
        // Compares each gift with the one before it. Each must be further right, so no two can
        // share a place.
        for (size_t i = 1; i < gifts.size(); ++i)
            EXPECT_GT(window.m_rewardItemsWidget[i]->GetPosition().x,
                      window.m_rewardItemsWidget[i - 1]->GetPosition().x);
        Play("back");
    }
}
