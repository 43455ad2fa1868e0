// Handles dishes: guests eat from them, and hosts lock them or clear them away. Villagers are invited in MealRules.cpp.
#include "core/settings/VtServerConstants.h"
#include "data/rules/PlateRewards.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Dishes.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Overflow.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"

namespace {

// Each request to clear, lock or unlock dishes may name up to mostDishes ids. A password has
// exactly passwordLength entries.
constexpr size_t passwordLength = 4, mostDishes = 500;
// Colours 0 to 3 can be chosen for a lock. The value 4 lies just outside that range and marks a
// dish without a password.
constexpr int32_t lastBadge = 14, noColor = 4;  // a password has digits (0 to 9) and badges (10 to 14)

// Searches the home's list by id. An unknown id and an object that can't be eaten get the same
// refusal. The returned reference points into the list, so callers can change the dish through it,
// but must not use it after Clear has erased objects.
UserFieldObject& RequireDish(UserFieldData& home, int64_t dishId) {
    const auto dish = std::ranges::find(home.velmoraFieldObjects, dishId, &UserFieldObject::id);
    RefuseUnless(dish != home.velmoraFieldObjects.end() && RequireItem(dish->itemId).Eatable,
                 Ref_CmdResult::NOT_FOUND_FOOD);
    return *dish;
}

UserFieldObject& RequireOwnDish(RequestContext& context, int64_t dishId) {
    InfoOf(context);
    return RequireDish(*context.player.fields, dishId);
}

// Checks the password for a locked dish. Ignores req.ignorePassword, so that guests can't skip the check.
void CheckPassword(const UserFieldObject& dish, const EatFoodReq& req) {
    // An unlocked dish accepts the request whatever password it carries.
    if (!dish.isSetPassword) return;
    // A wrong length and a wrong password are refused with different results: three entries are
    // INVALID, four entries that don't match are UNCORRECT. The order counts, so 4, 3, 2, 1
    // doesn't open a dish locked with 1, 2, 3, 4.
    RefuseUnless(req.password.size() == passwordLength, Ref_CmdResult::INVALID_FOOD_PASSWORD);
    RefuseUnless(std::ranges::equal(req.password, dish.password), Ref_CmdResult::UNCORRECT_FOOD_PASSWORD);
}

// All checks come before the first reward, so a refused guest gets nothing and the dish keeps its
// servings.
EatFoodRes EatFood(RequestContext& context, const EatFoodReq& req) {
    UserInfo& info = InfoOf(context);
    UserGameData& data = *info.gameData;
    const Text& me = context.player.playerId;
    PlayerState& host = RequireHost(context, req.ownerId);
    // It is enough that one of the two players follows the other. Villagers need no such tie.
    RefuseUnless(IsNpcPlayer(req.ownerId) || Follows(context, me, req.ownerId) || Follows(context, req.ownerId, me),
                 Ref_CmdResult::SOCIAL_NOT_FOUND_FRIEND);
    UserFieldObject& dish = RequireDish(*host.fields, req.fieldObjectId);
    RefuseUnless(dish.remainedCount > 0, Ref_CmdResult::NO_REMAINED_FOOD);
    const VtServerConstants& limits = VtServerConstants::Get();
    const List<UserFoodTable> meals = ListMealsToday(context, host, me);
    RefuseUnless(std::ranges::count(meals, dish.id, &UserFoodTable::userFieldObjectId) == 0,
                 Ref_CmdResult::ALREADY_EAT_FOOD);
    // Both limits are compared with the meals before this one. With a limit of 3, a guest who has
    // had 2 meals may eat, and one who has had 3 is refused.
    RefuseUnless(std::ssize(meals) < limits.DAILY_FOOD_BALLOON_MAX_PER_FRIEND() &&
                     data.foodCount < limits.DAILY_FOOD_BALLOON_MAX_TOTAL(),
                 Ref_CmdResult::MAX_COUNT_OVER);
    CheckPassword(dish, req);

    const DBC_ItemData& item = RequireItem(dish.itemId);
    Bag bag(info);
    // Ids and counts are paired by index. The shorter array sets the end, so 3 ids with 2 counts
    // give two rewards.
    for (size_t i = 0; i < std::min(item.EatFriendRewIdArray.size(), item.EatFriendRewCntArray.size()); ++i)
        GiveStack(context, bag, item.EatFriendRewIdArray[i], item.EatFriendRewCntArray[i]);
    GiveHearts(data, item.EatFriendRewHeartCnt);
    ++data.foodCount;
    // The meal is recorded under the host's id, in the guest's own data.
    info.todayEatenFoods[req.ownerId].push_back(EatServing(context, host, dish, me));
    EatFoodRes res;
    res.foodCountOnToday = data.foodCount;
    // Read after EatServing, so that the guest is told the count which this meal has left.
    res.remainCount = dish.remainedCount;
    res.money = GetMoney(data);
    res.modifiedInventoryStackItems = bag.Commit();
    return res;
}

// ForgetDishes is called while the object is still in the list. Erasing moves the later objects,
// so references into the list are no longer valid afterwards.
void Clear(RequestContext& context, int64_t dishId) {
    ForgetDishes(context.player, dishId);
    std::erase_if(context.player.fields->velmoraFieldObjects,
                  [&](const UserFieldObject& object) { return object.id == dishId; });
}

// Clears away a dish that isn't empty. The host loses the remaining servings, but gets the hearts for the eaten ones.
PutAwayRemainedFoodRes PutAwayFood(RequestContext& context, const PutAwayRemainedFoodReq& req) {
    const UserFieldObject& dish = RequireOwnDish(context, req.fieldObjectId);
    RefuseUnless(dish.remainedCount > 0, Ref_CmdResult::NO_REMAINED_FOOD_ON_PLATE);
    UserGameData& data = *InfoOf(context).gameData;
    Bag bag(*context.player.info);  // CollectLeavings needs a bag, but adds items only for an empty plate
    // The leavings must be collected before Clear, because `dish` refers to the list entry that
    // Clear erases.
    GiveHearts(data, CollectLeavings(context, dish, bag));
    Clear(context, req.fieldObjectId);
    PutAwayRemainedFoodRes res;
    res.money = GetMoney(data);
    return res;
}

// Clears away empty plates and pays their bonuses. If a request clears several plates at once, the player gets only a
// part of the hearts.
template <class RES>
RES ClearPlates(RequestContext& context, const List<int64_t>& plateIds) {
    Require(!plateIds.empty() && plateIds.size() <= mostDishes);
    UserInfo& info = InfoOf(context);
    Bag bag(info);
    int32_t hearts = 0;
    // The first loop only checks. If the third plate still has food, the request is refused before
    // the first two are cleared. An id listed twice is refused too, as the second loop would no
    // longer find the plate.
    for (const int64_t plateId : plateIds) {
        const UserFieldObject& plate = RequireOwnDish(context, plateId);
        Require(std::ranges::count(plateIds, plateId) == 1);
        RefuseUnless(plate.remainedCount < 1, Ref_CmdResult::STILL_REMAINED_FOOD_ON_PLATE);
    }
    for (const int64_t plateId : plateIds) {
        // Each plate is looked up again, because clearing the previous one has shifted the list.
        hearts += CollectLeavings(context, RequireOwnDish(context, plateId), bag);
        Clear(context, plateId);
    }
    // The commission is taken once from the sum, not from each plate. If the plates bring 30
    // hearts and the commission is 3, the player gets 27. A single plate pays none.
    if (plateIds.size() > 1)
        hearts -= GetPlateCommission(hearts, VtServerConstants::Get().FOOD_PUTAWAY_EMPTY_PLATE_ALL_RATE());
    GiveHearts(*info.gameData, hearts);
    RES res;
    res.stackItemInventory = bag.Commit();
    res.money = GetMoney(*info.gameData);
    return res;
}

PutAwayEmptyPlateRes PutAwayPlate(RequestContext& context, const PutAwayEmptyPlateReq& req) {
    // A list of one id keeps ClearPlates from taking a commission.
    return ClearPlates<PutAwayEmptyPlateRes>(context, List<int64_t>{req.fieldObjectId});
}

PutAwayEmptyPlateListRes PutAwayPlates(RequestContext& context, const PutAwayEmptyPlateListReq& req) {
    return ClearPlates<PutAwayEmptyPlateListRes>(context, req.fieldObjectIds);
}

GetFoodInfoRes GetFoodInfo(RequestContext& context, const GetFoodInfoReq& req) {
    // Called only for its check: the host can ask about the meals of a dish in their own home, and
    // about no other.
    RequireOwnDish(context, req.fieldObjectId);
    GetFoodInfoRes res;
    res.foodInfos = ListMeals(context, req.fieldObjectId);
    return res;
}

GetFoodInfosRes GetFoodInfos(RequestContext& context, const GetFoodInfosReq&) {
    GetFoodInfosRes res;
    res.foodInfos = ListMeals(context);
    return res;
}

SetFoodPasswordRes LockDishes(RequestContext& context, const SetFoodPasswordReq& req) {
    Require(!req.foodObjects.empty() && req.foodObjects.size() <= mostDishes);
    // Every lock is checked before any dish changes, so a request locks all its dishes or none.
    // The entries 0, 9, 10, 14 are accepted, while a 15 is refused.
    for (const SetPasswordFoodObject& lock : req.foodObjects) {
        RequireOwnDish(context, lock.fieldObjectId);
        Require(lock.password.size() == passwordLength && lock.passwordColor >= 0 && lock.passwordColor < noColor);
        for (const int32_t entry : lock.password) Require(entry >= 0 && entry <= lastBadge);
    }
    SetFoodPasswordRes res;
    for (const SetPasswordFoodObject& lock : req.foodObjects) {
        UserFieldObject& dish = RequireOwnDish(context, lock.fieldObjectId);
        // Locking a locked dish replaces its password. If a request names a dish twice, the last
        // entry wins.
        dish.isSetPassword = true;
        dish.password = lock.password;
        dish.passwordColor = lock.passwordColor;
        res.fieldObjects.Set(dish.id, dish);
    }
    return res;
}

ReleaseFoodPasswordRes UnlockDishes(RequestContext& context, const ReleaseFoodPasswordReq& req) {
    Require(!req.fieldObjectIds.empty() && req.fieldObjectIds.size() <= mostDishes);
    // Checks all ids first, so that an unknown one can't leave half of the dishes unlocked.
    for (const int64_t dishId : req.fieldObjectIds) RequireOwnDish(context, dishId);
    ReleaseFoodPasswordRes res;
    for (const int64_t dishId : req.fieldObjectIds) {
        UserFieldObject& dish = RequireOwnDish(context, dishId);
        dish.isSetPassword = false;
        dish.password = List<int32_t>::Empty();
        dish.passwordColor = noColor;
        res.fieldObjects.Set(dish.id, dish);
    }
    // Called once, after the whole batch, so that it finds all the dishes already unlocked.
    AwaitGuests(context);
    return res;
}

// The handlers have internal linkage, so this object is their way out of the file. A new handler
// must be added here.
const Rules rules{EatFood,     PutAwayFood,  PutAwayPlate, PutAwayPlates,
                  GetFoodInfo, GetFoodInfos, LockDishes,   UnlockDishes};

}  // namespace
