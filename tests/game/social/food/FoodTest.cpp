// Guests eat from the dishes in a player's home.
#include "core/settings/VtServerConstants.h"
#include "engine/scene/Clock.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/farm/VtFarmingResultExp.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/HomeTest.h"
#include "game/GoToSquare.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/RefusalOf.h"
#include "game/social/food/CDFoodPassword.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/food/VtUIWindowFoodEmptyList.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "generated/net/social.h"
#include "net/VtNetwork.h"
#include "standin/game/homes/Dishes.h"
#include "standin/game/people/Neighbours.h"
#include "ui/window/VtUIMode.h"

namespace {

using enum Ref_CmdResult;

// The scripts and the JSON below spell this id out, as in "item:4401", so they must change
// together with it.
constexpr int32_t Bread = 4401;

// The player is the host, and the neighbours eat on the server without a client of their own. The
// client learns of their meals as it would from real guests, so tests can let them eat at any
// point of a script.
class FoodTest : public HomeTest {
protected:
    // Each of them eats once from a loaf with three servings, so together they finish it.
    const Text bori = GetNeighbours()[0], juniper = GetNeighbours()[1], kiko = GetNeighbours()[2];

    // `Put` adds the object at the end of the list, so `back()` is the dish that was just placed.
    int64_t Serve(int32_t itemId, TileCoord tile, int32_t servings) {
        const int64_t id = Put(itemId, tile);
        Player().fields->velmoraFieldObjects.back().remainedCount = servings;
        return id;
    }
    // Puts a loaf with three servings into an empty home. Returns a guest's request to eat from the loaf.
    EatFoodReq ServeToGuests() {
        // The home is prepared before `Start`, so the game begins with the loaf already in place.
        ClearHome();
        EatFoodReq meal;
        meal.fieldObjectId = Serve(Bread, {22, 22}, 3);
        meal.ownerId = Player().playerId;
        Start();
        return meal;
    }
    // `Act` throws when the server refuses, and the exception becomes a result code here. It is
    // caught inside the lambda, so it never passes through `ChangePlayer`. Without a refusal, the
    // result stays SUCCESS.
    Ref_CmdResult Eat(const Text& guest, EatFoodReq req) {
        Ref_CmdResult code = SUCCESS;
        ChangePlayer([&](RequestContext&) {
            try {
                Server().Act(guest, req);
            } catch (const Refusal& refusal) {
                code = refusal.code;
            }
        });
        return code;
    }
};

}  // namespace

TEST_F(FoodTest, TheServerDecidesWhoEats) {
    ClearHome();
    // The open dish has a single serving: Juniper takes it, and Kiko finds the dish empty. The
    // locked one has enough servings that its refusals can't come from an empty dish.
    const int64_t locked = Serve(Bread, {22, 22}, 3), open = Serve(Bread, {24, 22}, 1);
    Start();
    SetFoodPasswordReq lock;
    lock.foodObjects.emplace_back().fieldObjectId = locked;
    lock.foodObjects[0].password = {1, 2, 14, 0};
    EXPECT_EQ(RefusalOf(game, lock), SUCCESS);
    EatFoodReq meal;
    meal.ownerId = Player().playerId;
    meal.fieldObjectId = locked;
    // The guest asks to skip the password and gives none. The server must not obey, because that
    // isn't the guest's decision.
    meal.ignorePassword = true;
    EXPECT_EQ(Eat(bori, meal), INVALID_FOOD_PASSWORD);
    // One digit is wrong. The code differs from that for a missing password.
    meal.password = {1, 2, 13, 0};
    EXPECT_EQ(Eat(bori, meal), UNCORRECT_FOOD_PASSWORD);
    meal.password = {1, 2, 14, 0};
    EXPECT_EQ(Eat(bori, meal), SUCCESS);
    // Eating twice from one dish has its own code. Trying another dish in the same home, below,
    // gives a different one.
    EXPECT_EQ(Eat(bori, meal), ALREADY_EAT_FOOD);
    meal.fieldObjectId = open;
    EXPECT_EQ(Eat(bori, meal), MAX_COUNT_OVER);  // a guest may eat only one dish a day in each home
    EXPECT_EQ(Eat(juniper, meal), SUCCESS);
    EXPECT_EQ(Eat(kiko, meal), NO_REMAINED_FOOD);
    // Nothing in this home has this id.
    meal.fieldObjectId = 12345;
    EXPECT_EQ(Eat(kiko, meal), NOT_FOUND_FOOD);
}

// In earlier versions, players could put partly eaten dishes into the bag. Some bags still contain such dishes.
TEST_F(FoodTest, ADishThatGuestsHaveEatenFromComesOutOfTheBagAsItIsAndTheNextOneWhole) {
    ClearHome();
    Start();
    // Places a loaf by a save of the home and returns the servings that the reply gives it, or 0
    // if the reply has no objects. It then clears the home, so the next call can use the same
    // tile.
    const auto placeBread = [&] {
        FieldEditReq edit;
        edit.fieldSeq = 1;
        UserFieldObjectEx& placed = edit.deployNewFieldObjects.emplace_back();
        placed.clientKey = 7;
        placed.fieldObject.Make().itemId = Bread;
        placed.fieldObject->posX = placed.fieldObject->posY = 22;
        FieldEditRes res;
        EXPECT_EQ(RefusalOf(game, edit, &res), SUCCESS);
        ClearHome();
        return res.fieldObjects ? (*res.fieldObjects->added.begin()).second.remainedCount : 0;
    };
    // Builds the state that such a bag has: one loaf, and a record of one meal that was eaten from
    // it.
    const auto fillBag = [&] {
        PutInBag(Bread, 1);
        Player().StoreOwnRecords();
        Player().features["DishRecord"] = ParseJson(R"({"stored":[{"itemId":4401,"meals":[{"eaterId":"x"}]}]})");
        // Replaces the player's whole state with one read from JSON, so the record above is read
        // as a stored one would be.
        Player() = *JsonMapper::ToObject<PlayerState>(JsonMapper::ToJson(Player()));  // as when the server restarts
    };
    fillBag();
    // A whole loaf has 3 servings and the record names one meal, so 2 are left.
    EXPECT_EQ(placeBread(), 2);

    fillBag();
    // Selling the loaf must also remove its record. Otherwise the next loaf in the bag would
    // inherit the meal and come out with 2 servings instead of 3.
    SellItemReq sale;
    sale.sellStackItems.Set(Bread, 1);
    VtNetwork::RequestNimbo(sale, [](Ref_CmdResult, SellItemRes&) { return eCommonResponse::PassThrough; });
    Settle();
    PutInBag(Bread, 1);
    EXPECT_EQ(placeBread(), 3);
}

TEST_F(FoodTest, ADishThatGuestsHaveEatenFromIsNeitherPutAwayNorSold) {
    const EatFoodReq meal = ServeToGuests();
    ASSERT_EQ(Eat(bori, meal), SUCCESS);
    // The pause gives the client time to hear of Bori's meal before the dish is tapped.
    Play("wait 2\n tap Room_Hud_Menu/Decorate\n tap item:4401\n wait 1");
    for (const char* button : {"Keep", "Sell"})
        EXPECT_FALSE(script.Play(std::string("tap Room_Menu_Focus_Edit/") + button, "disabled"));
    // Moving the dish remains possible, and the save must not refill it: 3 servings less one meal
    // are 2.
    Play("drag Room_Menu_Focus_Edit/Ring tile:25,19\n tap Room_Menu_Focus_Edit/Confirm\n tap Room_Hud_BottomEdit/Save");
    EXPECT_EQ(Player().fields->velmoraFieldObjects.back().remainedCount, 2);
}

// While the host is furnishing, the client believes that the dish is whole and lets the host put
// it away or even sell it. The save then meets a dish that guests have eaten from. It must clear
// the dish and pay its hearts, without returning a loaf or paying gold.
TEST_F(FoodTest, ADishThatIsPutAwayWhileGuestsEatFromItIsClearedByTheSave) {
    const char* sell = R"(tap Room_Hud_BottomEdit/Tabs/Food
                          tap Room_Hud_BottomEdit/List/EditSlot
                          tap invenroty_popup_info/Sell
                          tap invenroty_popup_sell/Sell)";
    // One guest brings 1 heart, whether the dish was put away or also sold. Three guests finish
    // the loaf and bring 7, so the hearts are not simply one for each guest.
    const struct {
        const char* andThen;
        std::vector<Text> guests;
        int32_t hearts;
    } cases[] = {{"", {bori}, 1}, {sell, {bori}, 1}, {"", {bori, juniper, kiko}, 7}};
    for (const auto& [andThen, guests, hearts] : cases) {
        // Starts without bread in the bag, so the check at the end can't find a loaf from
        // elsewhere.
        PutInBag(Bread, 0);
        const EatFoodReq meal = ServeToGuests();
        Play("restart\n tap Room_Hud_Menu/Decorate\n tap item:4401\n wait 1\n tap Room_Menu_Focus_Edit/Keep");
        Play(andThen);
        // The guests eat after the dish was put away and before the save. In another order, the
        // save would have nothing to sort out.
        for (const Text& guest : guests) ASSERT_EQ(Eat(guest, meal), SUCCESS);
        // This copy is taken after the meals, so the hearts counted below come from the save and
        // not from the eating.
        const UserGameData before = ServerWallet();
        Play("tap Room_Hud_BottomEdit/Save\n until Room_Hud_Menu\n wait 3");
        EXPECT_TRUE(Player().fields->velmoraFieldObjects.empty());
        EXPECT_FALSE(Player().info->stackItemInventory.Contains(Bread));
        EXPECT_EQ(ServerWallet().gold, before.gold);
        EXPECT_EQ(ServerWallet().heart, before.heart + hearts);
        Play("compare");
    }
}

// The server has to remember the meal apart from the dish. If it forgot the meal along with the
// plate, a guest could eat again in the same home on the same day.
TEST_F(FoodTest, AHostWhoClearsTheDishAwayDoesNotMakeTheGuestHungryAgain) {
    Start();
    VisitToOtherHomeReq visit;
    visit.targetUserId = bori;
    VisitToOtherHomeRes home;
    ASSERT_EQ(RefusalOf(game, visit, &home), SUCCESS);
    const List<UserFieldObject>& objects = home.userFieldData->velmoraFieldObjects;
    EatFoodReq meal;
    meal.ownerId = bori;
    // Relies on Bori having a loaf at home. The id comes from the visit's reply, as it would for
    // the client.
    meal.fieldObjectId = std::ranges::find(objects, Bread, &UserFieldObject::itemId)->id;
    ASSERT_EQ(RefusalOf(game, meal), SUCCESS);
    PutAwayRemainedFoodReq clear;
    clear.fieldObjectId = meal.fieldObjectId;
    ChangePlayer([&](RequestContext&) { Server().Act(bori, clear); });
    ASSERT_EQ(RefusalOf(game, visit, &home), SUCCESS);
    // The loaf is gone, but the second visit still lists the player's meal.
    EXPECT_EQ(home.foodTable.size(), 1u);
}

TEST_F(FoodTest, AMealThatFailsWithTheConnectionCanBeTriedAgain) {
    Start();
    VtRequest::UserVisit(bori, false);
    Settle();
    // Looks the dish up on each call, so no pointer has to outlast the requests in between.
    const auto dish = [&] { return Objects().GetFurnituresByItemId(Bread).at(0); };
    const auto isOffered = [&] {
        return VtUIPanelFieldBalloon::instance->GetBallon(Ref_BalloonIconType::FRIENDFOOD,
                                                          dish()->FieldObject_ClientKey()) != nullptr;
    };
    ASSERT_TRUE(isOffered());
    // The key is kept, because the request is looked up by it after it has failed.
    const int64_t key = dish()->FieldObject_UniqueKey();
    // Spoils one meal. The second attempt below reaches the server as usual.
    Server().Spoil<EatFoodReq>({.refuse = CONNECT_ERROR});
    EXPECT_TRUE(VtRequest::Do_Eat_Food(*dish(), Ref_BalloonIconType::FRIENDFOOD, true, nullptr));
    Settle();
    // A failed request must be taken off the list of running ones. If its key stayed there, the
    // dish would look as if a meal were still under way.
    EXPECT_FALSE(VtRequest::IsHaveRequestUniqueKey(key));
    EXPECT_TRUE(isOffered());
    EXPECT_TRUE(VtRequest::Do_Eat_Food(*dish(), Ref_BalloonIconType::FRIENDFOOD, true, nullptr));
    Settle();
    EXPECT_FALSE(isOffered());
    // The failed attempt used no serving, so 3 less one successful meal are 2.
    EXPECT_EQ(dish()->contextData->RemainCount, 2);
}

TEST_F(FoodTest, ADishThatIsLockedMeanwhileAsksForItsPassword) {
    Start();
    VtRequest::UserVisit(bori, false);
    Settle();
    VtPlacementObject* dish = Objects().GetFurnituresByItemId(Bread).at(0);
    SetFoodPasswordReq lock;
    lock.foodObjects.emplace_back().fieldObjectId = dish->FieldObject_UniqueKey();
    lock.foodObjects[0].password = {1, 2, 3, 4};
    // Bori locks the dish after the visit was loaded, so the client still takes it for an open
    // one.
    ChangePlayer([&](RequestContext&) { Server().Act(bori, lock); });
    const auto tap = [&] {
        VtUIPanelFieldBalloon::instance->OnClick_DefaultBalloonIcon(Ref_BalloonIconType::FRIENDFOOD,
                                                                    dish->FieldObject_ClientKey());
        Settle();
    };
    // The first tap sends a meal without a password, and the server refuses it. From this the
    // client learns of the lock, so the second tap opens the keypad.
    tap();
    EXPECT_FALSE(VtUIMode::WindowFoodPasswordKeypad().IsShown());
    tap();
    EXPECT_TRUE(VtUIMode::WindowFoodPasswordKeypad().IsShown());

    // If the server refuses the meal for a reason other than a wrong password, the keypad closes.
    Server().Spoil<EatFoodReq>({.refuse = SOCIAL_NOT_FOUND_FRIEND});
    // These digits don't match the lock, but that doesn't matter here: the spoiled reply decides
    // how the meal ends.
    for (size_t i = 0; i < CDFoodPassword::PasswordMaxCount; ++i) Play("tap Food_Password_Keypad/Keys/1");
    Play("tap Food_Password_Keypad/Confirm\n expect QvGameServer_Error");
    EXPECT_FALSE(VtUIMode::WindowFoodPasswordKeypad().IsShown());
}

// The hearts that fly to the counter must start at the row that was cleared, not at some other
// place on the screen.
TEST_F(FoodTest, AClearedPlatesHeartsStartWhereItsRowShowsThem) {
    const EatFoodReq meal = ServeToGuests();
    // The loaf has three servings. It takes all three guests to turn it into an empty plate, which
    // opens the list of plates when it is tapped.
    for (const Text& guest : {bori, juniper, kiko}) ASSERT_EQ(Eat(guest, meal), SUCCESS);
    Play("wait 2\n tap item:4401\n until Food_Empty_List/Clean");
    const auto* hearts = VtUIMode::WindowFoodEmptyList()->GetNode().GetBelow<VtUIFoodEmptyBonusSlot>();
    // Kept as a number, so nothing depends on the row still being there after the tap.
    const float start = hearts->GetNode().GetPosition().x;
    // The check comes very soon after the tap, because a little later the hearts would have moved
    // away from their start.
    Play("hurry tap Food_Empty_List/Clean\n wait 0.2");
    const auto* flight = VtUIPanelResultObjMgr::Get()->GetBelow<VtFarmingResultExp>();
    ASSERT_TRUE(flight);
    EXPECT_NEAR(flight->GetNode().GetPosition().x, start, 0.1f);
}

TEST_F(FoodTest, DishesThatGuestsHaveEatenUpMeanwhileAreNotLocked) {
    ClearHome();
    const int64_t bread = Serve(Bread, {22, 22}, 1);
    Start();
    Play("wait 2\n tap item:4401\n tap invenroty_popup_info/Lock\n tap Food_Password_Keypad/All");
    for (size_t i = 0; i < CDFoodPassword::PasswordMaxCount; ++i) Play("tap Food_Password_Keypad/Keys/1");
    // Empties the dish in the client's data while the keypad is open, as if a guest had taken the
    // last serving. The lock must then leave this dish out, or the server would answer with an
    // error.
    CDUser::Mine()->Home->GetFieldObjectByFieldObjectUniqueKey(bread)->RemainCount = 0;
    Play("tap Food_Password_Keypad/Confirm\n wait 1\n expect !QvGameServer_Error");
}

TEST_F(FoodTest, ALockThatIsPutOnWhileFurnishingCanBeReverted) {
    ClearHome();
    Serve(Bread, {22, 22}, 3);
    Start();
    Play("tap Room_Hud_Menu/Decorate\n tap item:4401\n wait 1\n tap Room_Menu_Focus_Edit/Password");
    for (size_t i = 0; i < CDFoodPassword::PasswordMaxCount; ++i) Play("tap Food_Password_Keypad/Keys/1");
    // Cancel closes the menu of the focused dish but keeps the lock. Reverting the whole edit is
    // what takes it off.
    Play("tap Food_Password_Keypad/Confirm\n wait 1\n tap Room_Menu_Focus_Edit/Cancel");
    const auto& dishes = CDEditMode::Get()->EditField->FieldObjectDic();
    const auto isLocked = [&] {
        return std::ranges::any_of(dishes, [](const auto& dish) { return dish.second->IsHavePassword; });
    };
    // Makes sure that there was a lock at all. Otherwise the last check would succeed even if
    // reverting did nothing.
    ASSERT_TRUE(isLocked());
    Play("tap Room_Hud_BottomEdit/Revert\n tap Room_EditMode_Revert/Ok");
    EXPECT_FALSE(isLocked());
}

TEST_F(FoodTest, TheCardOfADishShowsWhatGuestsLeaveOfIt) {
    const EatFoodReq meal = ServeToGuests();
    // Nobody has eaten yet, so the card must not show any eaters.
    Play("wait 2\n tap item:4401\n until invenroty_popup_info\n expect !invenroty_popup_info/Eaters");
    ASSERT_EQ(Eat(bori, meal), SUCCESS);
    Play("wait 2\n expect invenroty_popup_info/Eaters");
    // When the player blocks a guest, the guest's photo disappears from the dish's window.
    Play(R"(
        expect !invenroty_popup_info/FoodEaterSlot/Villager
        tap invenroty_popup_info/FoodEaterSlot
        tap Profile_Friend/Block
        tap Friend_Block_Ask/Ok
        expect invenroty_popup_info/FoodEaterSlot/Villager
    )");
    // Bori took one of the three servings, so these two finish the loaf. The card closes, since it
    // describes a dish that is no longer there.
    for (const Text& guest : {juniper, kiko}) ASSERT_EQ(Eat(guest, meal), SUCCESS);
    Play("wait 2\n expect !invenroty_popup_info");
}

TEST_F(FoodTest, WhoEatsWhileTheConnectionIsLostIsSeenAfterwards) {
    const EatFoodReq meal = ServeToGuests();
    Play("line cut 3");
    // The meal takes place while the line is cut, so the client misses the message about it.
    ASSERT_EQ(Eat(bori, meal), SUCCESS);
    // The pause outlasts the cut, so the line is back before the client is asked to catch up.
    Play("wait 5\n open Request_main");
    Until([&] {
        return CDUser::Mine()->Home->GetFieldObjectByFieldObjectUniqueKey(meal.fieldObjectId)->RemainCount == 2;
    });
}

TEST_F(FoodTest, AHostWhoMovesADishWhileGuestsEatItUpFindsThePlateWhereItWasPut) {
    const EatFoodReq meal = ServeToGuests();
    Play("tap Room_Hud_Menu/Decorate\n tap item:4401\n wait 1");
    // The guests finish the loaf while the host has it selected. The move and the save that follow
    // therefore apply to what is now an empty plate.
    for (const Text& guest : {bori, juniper, kiko}) ASSERT_EQ(Eat(guest, meal), SUCCESS);
    Play(R"(wait 1
            drag Room_Menu_Focus_Edit/Ring tile:25,19
            tap Room_Menu_Focus_Edit/Confirm
            tap Room_Hud_BottomEdit/Save
            until Room_Hud_Menu)");
    const VtPlacementObject& plate = *Shown(meal.fieldObjectId);
    EXPECT_EQ(plate.CurrentDrawKind(), eVtFieldObjectDrawKind::FoodEmpty);
    EXPECT_NE(plate.MyCoord(), (TileCoord{22, 22}));
    const UserFieldObject& served = Player().fields->velmoraFieldObjects.back();
    // Compares the client's tile with the server's, and not with 25,19. What counts is that both
    // agree and that the plate has left its old tile.
    EXPECT_EQ(plate.MyCoord(), (TileCoord{served.posX, served.posY}));
}

// When somebody sets the device's clock, all countdowns become wrong. So after a pause, the game compares its clock
// with the server's.
TEST_F(FoodTest, AClockThatWasSetWhileTheGameWasAwayLeadsToANewLogin) {
    LogIn(Account::Rich);
    // The clock can be wrong in either direction, so both are tried. The third case repeats the
    // first in the square, because the check must not depend on being at home.
    for (const auto& [minutes, way] : {std::pair(25, ""), {-25, ""}, {25, GoToSquare}}) {
        Play(way);
        const long logins = CountAsked<Login2Req>();
        Engine::Pause(true);
        Clock::Manual::MoveUtc(minutes * 60 * Clock::TicksPerSecond);
        // Keeps the server's time where it was, so that only the device's clock jumps. For 25, the
        // server ends up 25 minutes behind the device, and for -25 it is 25 minutes ahead.
        Server().clockAhead -= std::chrono::minutes(minutes);
        Engine::Pause(false);
        Play("wait 10");
        // Exactly one login: none would leave the countdowns wrong, and more would mean that the
        // game keeps restarting.
        EXPECT_EQ(CountAsked<Login2Req>(), logins + 1) << minutes << way;
    }
}
