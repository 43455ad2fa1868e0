// Tests how pets follow their owner, how the owner cares for them, and how they help the owner.
#include "core/settings/VtServerConstants.h"
#include "data/rules/PetMath.h"
#include "data/rules/VtUtilBuff.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/GameTest.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/net/pet.h"
#include "standin/game/player/Buffs.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

using namespace testing;

namespace {

// The same pet is seen from two sides: Companion is the server's record, while Mine and OnField
// are the game's data and its figure on the field. Tests change one side and check the other.
class PetTest : public GameTest {
protected:
    // Only logs in. Each test calls Start or plays a script itself and can change the player's
    // state before that.
    PetTest() { LogIn(Account::Rich); }

    // The cast lets tests write to the record that the search returns as const. The player must
    // have a companion, since the result is dereferenced unchecked.
    UserPetInfo& Companion() { return *const_cast<UserPetInfo*>(FindEquippedPet(*Player().info)); }
    // Holds no pet while the companion is stored in the pet house.
    static std::shared_ptr<CDPet> Mine() { return CDUser::Mine()->PetHouse->GetEquipPet(); }
    static VtObjectHandler& Avatar() { return *VtObjectHandler::UniqueRoomCharHandler; }
    // Works only while the pet is on the field. After DespawnMyPet there is no MyPetAICtrl to
    // follow.
    static VtObjectHandler& OnField() { return *VtPetManager::MyPetAICtrl->PetHandler; }
    static std::string AnimationOf(const VtObjectHandler& handler) {
        return handler.SkelAnimControl()->CurrentAniStateName();
    }
    static bool HasBalloon() {  // whether a balloon above the pet shows that the pet has found something
        return !VtUIPanelFieldBalloon::instance->GetKeys(Ref_BalloonIconType::PETBUFFGETITEM).empty();
    }
    // The larger of the two differences counts, so a diagonal step is one tile. An owner at (10,
    // 5) and a pet at (7, 6) are 3 apart.
    static int32_t Distance() {
        const TileCoord owner = Avatar().mCharObject->MyCoord(), pet = OnField().mCharObject->MyCoord();
        return std::max(std::abs(owner.x - pet.x), std::abs(owner.y - pet.y));
    }
};

}  // namespace

TEST_F(PetTest, WalksWithItsOwnerAndJumpsAfterThem) {
    Start();
    const TileCoord start = Avatar().mCharObject->MyCoord();
    const VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    // The spot nine tiles away may be blocked, so the nearest walkable one is taken. The
    // dereference relies on one being found.
    const TileCoord far = *tiles.GetNearWalkableTileCoord(start.Add({-9, 0}), 4);
    Avatar().Move(far);
    Play("wait 1.5");
    EXPECT_EQ(AnimationOf(OnField()), "Pet_walk01");
    // Both must have stopped, as the pet may still be on its way when its owner arrives.
    Until([] { return !Avatar().mCharObject->IsMoveRoutine && !OnField().mCharObject->IsMoveRoutine; });
    EXPECT_LE(Distance(), 7);
    Play("wait 0.2");
    EXPECT_EQ(AnimationOf(OnField()), "Pet_stand01");

    Avatar().mCharObject->SetPositionByTileCoord(start, false);
    // Tells the avatar that it has moved without walking. The pet must follow at once, since no
    // time passes before the check.
    Avatar().OnMoveDirectly(start);
    EXPECT_LE(Distance(), 4);
    const TileCoord place = OnField().mCharObject->MyCoord();
    EXPECT_TRUE(OnField().CanStandOn(place));
    // Mirrors the pet's tile across start. With start at (20, 20) and the pet at (18, 21), the
    // owner goes to (22, 19), and the distance grows from 2 to 4.
    Avatar().OnMoveDirectly(start.Add(start.Sub(place)));  // farther from the pet, but still near it
    EXPECT_EQ(OnField().mCharObject->MyCoord(), place);

    // If the owner steps on the pet's tile, the pet moves away, but not to the tile ahead of the owner.
    Avatar().OnMoveDirectly(place.Add({1, 0}));
    // Coming from x + 1, the owner faces x - 1 when it reaches the pet's tile. The pet must not
    // flee there, because the owner's next step leads to that tile.
    Avatar().OnMoveDirectly(place);
    const TileCoord behind = OnField().mCharObject->MyCoord();
    EXPECT_NE(behind, place);
    Avatar().OnMoveDirectly(place.Add({-1, 0}));
    // Had the pet chosen the tile ahead, it would have to move once more here.
    EXPECT_EQ(OnField().mCharObject->MyCoord(), behind);
}

TEST_F(PetTest, FollowsWithoutJumpsAndSlides) {
    Start();
    // The owner and the pet are set down on the two tiles, and the step then sends the owner off.
    struct Walk {
        const char* about;
        TileCoord owner, pet;
        const char* step;
    };
    for (const Walk& walk : {
             Walk{"a tile that is fenced in is the nearest", {29, 25}, {19, 19}, "hurry tap tile:16,15"},
             Walk{"the tile that it is crossing is the nearest", {22, 25}, {29, 19}, "hurry tap item:4321"},
             Walk{"it passes its owner, who stands already", {29, 25}, {15, 17}, "hurry tap tile:29,18"},
         }) {
        SCOPED_TRACE(walk.about);
        Play("scroll tile:21,21");
        Avatar().mCharObject->SetPositionByTileCoord(walk.owner, false);
        OnField().mCharObject->SetPositionByTileCoord(walk.pet, false);
        Play(walk.step);
        // Uses the position of the figure and not its tile, since jumps and slides happen between
        // tiles.
        glm::vec2 place(OnField().GetNode().GetPosition());
        float longestStep = 0, slide = 0;
        for (int frame = 0; frame < 250; ++frame) {
            game.Wait(ScriptedGame::FrameSeconds);
            // Stores the new position and yields the old one, so each frame is compared with the
            // one before.
            const glm::vec2 before = std::exchange(place, glm::vec2(OnField().GetNode().GetPosition()));
            const float step = glm::distance(before, place);
            longestStep = std::max(longestStep, step);
            // Adds up movement made in the standing animation. The sum also catches slow creeping:
            // 0.01 in each of 60 frames makes 0.6 and fails, though no single step is long.
            if (AnimationOf(OnField()) == "Pet_stand01") slide += step;
        }
        EXPECT_LT(longestStep, 0.5f);
        EXPECT_LT(slide, 0.5f);
        // Without this check, a pet that never moved would pass the two limits above.
        EXPECT_LT(glm::distance(place, glm::vec2(Avatar().GetNode().GetPosition())), 4);
    }
}

TEST_F(PetTest, IsNotHiddenBehindTheFriendWhomItsOwnerVisits) {
    Play("tap Room_Hud_Menu/Social\n tap Room_Hud_Menu/Friends\n until Friends_main/FriendSlot\n tap text:Juniper");
    Play("until Profile_Friend/Visit\n tap Profile_Friend/Visit\n until Friend_home_top/Name Juniper");
    // The way from the pet to the friend, in tiles.
    const TileCoord way =
        VtObjectHandler::UniqueRoomFriendHandler->mCharObject->MyCoord().Sub(OnField().mCharObject->MyCoord());
    // At least two tiles must lie between them in one direction. A pet diagonally next to the
    // friend, at (1, -1), gives 1 and fails.
    EXPECT_GT(std::max(std::abs(way.x), std::abs(way.y)), 1);

    // Juniper's fox surrounds its owner with an effect. The next host's cat doesn't.
    const auto hasEffect = [] {
        // Looks the friend up at each call, so the same check serves Juniper and then Kiko.
        return VtObjectHandler::UniqueRoomFriendHandler->SkelAnimControl()->HasFollowingEffects();
    };
    EXPECT_TRUE(hasEffect());
    // Goes from one friend directly to the next, so an effect left over from the first visit would
    // show.
    Play("tap Friend_home_main/Friends\n tap text:Kiko\n until Friend_home_top/Name Kiko");
    EXPECT_FALSE(hasEffect());
}

TEST_F(PetTest, StaysWhereItsOwnerCaresForIt) {
    Start();
    Avatar().Move(*VtFieldTileMgr::Get()->GetNearWalkableTileCoord(Avatar().mCharObject->MyCoord().Add({-9, 0}), 4));
    // The pet must be in mid-walk when it is tapped. If it stood already, staying in place would
    // prove nothing.
    Until([] { return AnimationOf(OnField()) == "Pet_walk01"; });
    Play("tap pet:\n until Pet_Care");
    const TileCoord place = OnField().mCharObject->MyCoord();
    Play("wait 3");
    EXPECT_EQ(OnField().mCharObject->MyCoord(), place);
    // The owner breaks off its walk too, or it would leave the pet behind during the care.
    EXPECT_FALSE(Avatar().mCharObject->IsMoveRoutine);
}

TEST_F(PetTest, WalksToItsOwnersBed) {
    Start();
    Play("tap item:4001");
    glm::vec2 place(OnField().GetNode().GetPosition());
    float longestStep = 0;
    // The condition also measures: each call takes the distance the pet has covered since the last
    // one. It ends only when the owner lies in bed and the pet has stopped.
    Until([&] {
        const glm::vec2 before = std::exchange(place, glm::vec2(OnField().GetNode().GetPosition()));
        longestStep = std::max(longestStep, glm::distance(before, place));
        return AnimationOf(Avatar()).starts_with("liebed") && !OnField().mCharObject->IsMoveRoutine;
    });
    EXPECT_LT(longestStep, 0.5f);
    EXPECT_LE(Distance(), 5);
}

TEST_F(PetTest, AnOwnerWhoSitsStaysSeatedWhenItIsTouched) {
    Start();
    Play("tap item:4004\n wait 6");
    // Noted before the touch, because the avatar could turn towards the pet without getting up.
    const bool isLeft = Avatar().SkelAnimControl()->IsDirLeft();
    Play("tap pet:\n wait 0.3");
    EXPECT_TRUE(AnimationOf(Avatar()).starts_with("sitchair"));
    EXPECT_EQ(Avatar().SkelAnimControl()->IsDirLeft(), isLeft);
}

TEST_F(PetTest, LeavesTheGardenBedItStandsOnToItsOwner) {
    Start();
    Play("scroll item:2100");
    const VtPlacementObject* bed = ObjectManager::instance->GetFurnituresByItemId(2100).front();
    // The pet stands on the bed, so the tap below hits both. The bed must win and open the farming
    // list, not Pet_Care.
    OnField().mCharObject->SetPositionByTileCoord(bed->MyCoord(), false);
    Play("tap pet:\n until Farming_Bottom_List");
}

TEST_F(PetTest, LeavesTheFurnitureThatIsPutOnIt) {
    Start();
    // The search runs along the row y = 0 and stops at the first tile where the pet can't stand.
    // It needs such a tile in that row to end.
    TileCoord well{0, 0};
    while (OnField().CanStandOn(well)) ++well.x;
    // Sets the pet down without regard to what stands there, which is how it gets onto a forbidden
    // tile.
    OnField().mCharObject->SetPositionByTileCoord(well, false);
    EXPECT_FALSE(OnField().CanStandOn(well));
    // Opens the decorating mode and saves without moving anything. Saving alone must make the pet
    // look for a proper place.
    const char* furnish =
        "tap Room_Hud_Menu/Decorate\n until Room_Edit_Deco_Penalty/Bubble\n tap Room_Hud_BottomEdit/Save\n until "
        "Room_Hud_Menu";
    Play(furnish);
    EXPECT_TRUE(OnField().CanStandOn(OnField().mCharObject->MyCoord()));

    Play("tap item:4004\n wait 6");  // the pet stands where the avatar will get up from the sofa
    Play(furnish);
    EXPECT_NE(OnField().mCharObject->MyCoord(), Avatar().mCharObject->MyCoord());
}

TEST_F(PetTest, NeglectAnAbsenceAndCareCountAlikeOnBothSides) {
    // Written before Start, so the game begins with a neglected pet that isn't angry yet.
    Companion().petGFPoint = -900;
    Companion().buffId = 1;
    Start();
    EXPECT_FALSE(Mine()->IsAngry());
    Play("skip 32400");  // nine hours
    // From -900 to -990 in nine hours is a loss of 10 points an hour.
    EXPECT_EQ(Mine()->PetGFPoint(), -990);
    // The server works the present value out from its record and the time, and the game must
    // arrive at the same number.
    EXPECT_EQ(Mine()->PetGFPoint(), FeelingOf(Companion(), Server().Now()));
    // Two more hours at that pace bring the pet to about -1010, which is low enough for anger.
    Play("skip 7200");
    EXPECT_TRUE(Mine()->IsAngry());
    // The figure on the field has its own answer to this question, which must agree with the pet's
    // data.
    EXPECT_TRUE(VtPetManager::MyPetAICtrl->IsPetAngry());
    Until([] { return AnimationOf(OnField()) == "Pet_angry01"; });

    Play("restart");
    // After the restart the game has no countdown of its own to go by and must find the value from
    // the server's data.
    EXPECT_EQ(Mine()->PetGFPoint(), FeelingOf(Companion(), Server().Now()));
    Play("tap tile:21,17\n wait 6\n tap pet:\n until Pet_Care\n tap Pet_Care/Stroke\n until Pet_Care/Later");
    EXPECT_FALSE(Mine()->IsAngry());
    EXPECT_FALSE(VtPetManager::MyPetAICtrl->IsPetAngry());
    // Compared with the record itself this time, because the stroke has just brought it up to
    // date.
    EXPECT_EQ(Mine()->PetGFPoint(), Companion().petGFPoint);

    // Half a day later the pet has found something, but is angry again.
    Play("back\n skip 43200\n wait 1");
    EXPECT_TRUE(Mine()->IsAngry());
    EXPECT_FALSE(HasBalloon());
}

// The pet loses affection after each countdown. With 0 seconds, countdowns would repeat endlessly, so none may begin.
TEST_F(PetTest, AServerWithoutNeglectLeavesPetsAsTheyAre) {
    Start();
    VtServerConstants::Get().SetPET_GF_POINT_DECREASE_TIME(0);
    // A new pet goes through SetByDB with the changed constant. The companion loaded by Start was
    // set up with the earlier one.
    CDPet pet;
    pet.SetByDB(Companion());
    EXPECT_EQ(pet.PetGFPoint(), Companion().petGFPoint);
    EXPECT_FALSE(pet.IsCoolTimeGFPointCheck());
}

TEST_F(PetTest, TalentsHelpAsMuchAsTheWindowsSay) {
    Start();
    // Carries the sum out of the callback by reference, so it relies on ChangePlayer having run
    // the callback before it returns.
    const auto onServer = [&](Ref_BuffDesc kind) {
        int32_t sum = 0;
        ChangePlayer([&](RequestContext& context) { sum = SumOf(GetBuffs(context), kind); });
        return sum;
    };
    // Read once, before the loop, as the share that is not the pet's. The pet's share is added to
    // it in each case below.
    const int32_t clothesCraft = CDUser::Mine()->GetBuffValue(Ref_BuffDesc::BN_CRAFTCOUNTMAX),
                  clothesFarm = CDUser::Mine()->GetBuffValue(Ref_BuffDesc::BN_FARMTIME_PERCENTAGE);
    // Eight talents, each with a contented and with an angry pet, make 16 cases.
    for (int32_t buffId = 1; buffId <= 8; ++buffId)
        for (const int32_t points : {0, AngryPetPoints}) {
            SCOPED_TRACE(std::to_string(buffId) + " at " + std::to_string(points));
            Companion().buffId = buffId;
            Companion().evolutionStep = 4;
            Companion().petGFPoint = points;
            // Hands the changed record straight to the game, so both sides describe the same pet
            // without a request.
            CDUser::Mine()->PetHouse->ChangePet(Companion());
            std::vector<BuffValueInfo> shown;
            VtUtil::AddBuffValueInfo(shown, Mine()->GetActiveBuff());
            // A talent that doesn't touch this kind of buff counts as 0.
            const auto valueOf = [&](Ref_BuffDesc kind) {
                const auto found = std::ranges::find(shown, kind, &BuffValueInfo::BuffDesc);
                return found == shown.end() ? 0 : found->DefaultValue;
            };
            // If the clothes give 1 and the window promises 2 from the pet, the server must count
            // 3.
            EXPECT_EQ(clothesCraft + valueOf(Ref_BuffDesc::BN_CRAFTCOUNTMAX), onServer(Ref_BuffDesc::BN_CRAFTCOUNTMAX));
            EXPECT_EQ(clothesFarm + valueOf(Ref_BuffDesc::BN_FARMTIME_PERCENTAGE),
                      onServer(Ref_BuffDesc::BN_FARMTIME_PERCENTAGE));
        }
}

TEST_F(PetTest, IsHungryAgainWithoutPaymentIfTheWaitEndsDuringTheQuestion) {
    Start();
    Play("tap tile:14,13\n wait 3\n tap pet:\n until Pet_Care\n drag Pet_Care/FoodSlot pet:\n until Pet_Care/Pass");
    // The 4000 seconds outlast the wait after the meal. The question about gems must then be gone,
    // and the food slot must be back.
    Play("wait 3\n tap Pet_Care/Pass\n skip 4000\n expect !Cash_Pay_Ask\n wait 1\n expect Pet_Care/FoodSlot");
}

TEST_F(PetTest, BringsWhatItHasFoundUnlessItRestsOrSulks) {
    Companion().buffId = 1;
    // Lets the server begin the search at its own present time, before the game loads the pet.
    ChangePlayer([&](RequestContext& context) { StartExploring(Companion(), context.now); });
    Start();
    EXPECT_FALSE(HasBalloon());
    // A little over two hours, after which the pet has found something.
    Play("skip 7300\n wait 1");
    EXPECT_TRUE(HasBalloon());
    VtPetManager::Get()->DespawnMyPet();
    EXPECT_FALSE(HasBalloon());
    EXPECT_FALSE(VtPetManager::MyPetAICtrl);
    // The balloon must return with the pet, since taking it off the field doesn't use up the find.
    VtPetManager::Get()->SpawnMyPet();
    EXPECT_TRUE(HasBalloon());

    // While the pet rests in the pet house, the player can't collect the item that the pet has found. The item isn't
    // lost.
    const int64_t petUid = Mine()->PetUid;
    // Works with the uid noted above, because Mine holds no pet once it is stored and the uid is
    // needed to bring it back.
    VtRequest::StorePet(petUid);
    Settle();
    EXPECT_FALSE(HasBalloon());
    VtTask::Request(VtRequest::_EquipPet(petUid, true));
    Settle();
    EXPECT_TRUE(HasBalloon());
    // While the pet is angry, the player can't collect the item that the pet has found.
    Companion().petGFPoint = AngryPetPoints + 1;
    // The restart makes the game read the changed record. One point above the limit, a little more
    // than an hour of neglect is enough for anger.
    Play("restart\n skip 3700\n wait 1");
    EXPECT_TRUE(Mine()->IsAngry());
    EXPECT_FALSE(HasBalloon());
    // The stroke ends the anger, and the find from before becomes available again.
    Play("restart\n wait 4\n tap pet:\n until Pet_Care\n tap Pet_Care/Stroke\n until Pet_Care/Later\n back");
    EXPECT_TRUE(HasBalloon());

    const auto tapBalloon = [] {
        VtUIPanelFieldBalloon::instance->OnClick_DefaultBalloonIcon(Ref_BalloonIconType::PETBUFFGETITEM,
                                                                    Mine()->PetUid);
    };
    Play("fail OVER_MAX_SLOT_SIZE");  // the bag is full, so the pet keeps the item it found
    tapBalloon();
    Play("until invenroty_popup_expand\n tap invenroty_popup_expand/Close");
    EXPECT_TRUE(HasBalloon());

    const int32_t before = CDUser::Mine()->GetItemCurrentCount(1037, true);
    tapBalloon();
    Play("until Tutorial_Result\n shot pet-finds.png\n tap Tutorial_Result/Close");
    // Exactly one more: the refused attempt before has added nothing.
    EXPECT_EQ(CDUser::Mine()->GetItemCurrentCount(1037, true), before + 1);
    EXPECT_FALSE(HasBalloon());
}

TEST_F(PetTest, ARefusalLeavesThePetWhereItIs) {
    Start();
    const int64_t petUid = Mine()->PetUid;
    AllowError("");
    Play("fail NOT_ENOUGH_USER_PET_SLOT");
    VtRequest::StorePet(petUid);
    Settle();
    // Stops the test here if the pet is gone, since the next line would dereference nothing.
    ASSERT_TRUE(Mine());
    EXPECT_EQ(Mine()->PetUid, petUid);
    EXPECT_TRUE(VtPetManager::MyPetAICtrl);
}

TEST_F(PetTest, TheServerRefusesWhatIsNotAllowed) {
    using enum Ref_CmdResult;
    Start();
    // Refers to the server's own record, so each request below changes what the next one meets.
    // The order of the steps matters.
    UserPetInfo& pet = Companion();
    const auto feed = [&] {
        GiveFoodReq req;
        req.petUid = pet.petUid;
        req.foodItemId = 6051;
        return RefusalOf(game, req);
    };
    const auto evolve = [&](int32_t step) {
        EvolvePetReq req;
        req.petUid = pet.petUid;
        req.nextEvId = step;
        return RefusalOf(game, req);
    };
    pet.petExp = 0;
    EXPECT_EQ(evolve(2), NOT_ENOUGH_USER_PET_EXP);
    pet.petExp = 5000;
    // Step 3 is refused even with enough experience, as the pet is at step 1 and can't skip one.
    EXPECT_EQ(evolve(3), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(evolve(2), SUCCESS);
    // The evolution uses up all the experience: 5000 points become 0, with nothing carried over.
    EXPECT_EQ(std::pair(pet.evolutionStep, pet.petExp), std::pair(2, 0));
    EXPECT_EQ(feed(), SUCCESS);
    // The first meal still lasts, so a second one is refused.
    EXPECT_EQ(feed(), INVALID_USER_PET_FOOD_TIME);
    // Ends the wait on the server's side, so the request to pass it arrives too late to be needed.
    pet.foodExpireTime = 0;
    PassPetFoodCoolTimeReq pass;
    pass.petUid = pet.petUid;
    const int32_t gems = Player().info->gameData->cashFree;
    EXPECT_EQ(RefusalOf(game, pass), SUCCESS) << "the wait may end while this is on its way";
    // The request succeeds, but nothing is charged for a wait that is already over.
    EXPECT_EQ(Player().info->gameData->cashFree, gems);
    // The wait is over, so the missing food is what stands in the way of this meal.
    Player().info->stackItemInventory.Remove(6051);
    EXPECT_NE(feed(), SUCCESS);
    ConfirmExplorePetReq confirm;
    confirm.petUid = pet.petUid;
    // The pet isn't out searching, so there is no find to confirm.
    pet.exploreStartTime = 0;
    EXPECT_EQ(RefusalOf(game, confirm), ALREADY_USER_PET_EXPLORE_STARTED);
    Player().info->gameData->petHouseId = 1;  // a house with space for three pets
    // The same request equips and stores. Left at its defaults apart from the uid, it puts the pet
    // away.
    EquipPetReq store;
    store.petUid = pet.petUid;
    // The player's other pets already fill the three places, so the companion can't be stored.
    EXPECT_EQ(RefusalOf(game, store), NOT_ENOUGH_USER_PET_SLOT);
}
