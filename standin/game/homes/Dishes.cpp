/*
 * Keeps track of the servings eaten from each host's dishes, and plans visits by neighbours who
 * come to eat. The host's DishRecord holds the meals, and each meal points to its dish by object
 * id. EatServing adds meals, ListMeals and ListMealsToday read them, and ForgetDishes removes
 * them. CollectLeavings counts a dish's meals, so it has to run before ForgetDishes for that dish.
 * AwaitGuests schedules visits as ordinary requests, and DineAsGuest schedules the meal that
 * follows a visit.
 */
#include "standin/game/homes/Dishes.h"

#include "core/settings/VtServerConstants.h"
#include "data/rules/PlateRewards.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/onlinepush.h"
#include "generated/net/player.h"
#include "generated/net/push.h"
#include "generated/net/social.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "standin/game/player/Overflow.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/StandInGameServer.h"

namespace {

// A partly eaten dish in its owner's bag. Only older versions of the server put such dishes into bags.
struct StoredDish {
    int32_t itemId = 0;
    List<UserFoodTable> meals;
    RECORD_TYPE(StoredDish)
};

struct DishRecord {
    List<UserFoodTable> meals;  // the earliest first
    List<StoredDish> stored;
    int64_t lastGuestAt = 0;  // when the last of the expected guests will arrive
    RECORD_TYPE(DishRecord)
};

}  // namespace
DESCRIBE(StoredDish, void, FIELD(itemId), FIELD(meals))
DESCRIBE(DishRecord, void, FIELD(meals), FIELD(stored), FIELD(lastGuestAt))

namespace {

constexpr int64_t minute = 60'000;

bool IsDish(const UserFieldObject& object) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, true);
    return item && item->Eatable;
}

// Called when the player places a dish. If the bag contained a partly eaten dish of the same kind, `dish` gets only the
// remaining servings, and the function returns true.
bool RestoreDish(DishRecord& record, UserFieldObject& dish) {
    const auto stored = std::ranges::find(record.stored, dish.itemId, &StoredDish::itemId);
    if (stored == record.stored.end()) return false;
    // The dish has a new object id now, so its old meals must take that id, or ListMeals would not
    // find them under this dish.
    for (UserFoodTable& meal : stored->meals) {
        meal.userFieldObjectId = dish.id;
        record.meals.push_back(meal);
    }
    // A dish with 8 servings and 3 stored meals gets 5. The lower bound of 0 covers a dish with
    // more stored meals than its data row has servings.
    dish.remainedCount = std::max(0, RequireItem(dish.itemId).EatableCnt - int32_t(stored->meals.size()));
    // Each stored dish is used up once, so a second dish of the same kind is placed full unless
    // another partly eaten one is stored.
    record.stored.erase(stored);
    return true;
}

bool IsOffered(const UserFieldObject& object) {
    return IsDish(object) && object.remainedCount > 0 && !object.isSetPassword;
}

}  // namespace

List<UserFoodTableEx> ListMeals(const RequestContext& context, int64_t dishId) {
    List<UserFoodTableEx> meals = List<UserFoodTableEx>::Empty();
    for (const UserFoodTable& meal : context.player.Own<DishRecord>().meals) {
        if (dishId != 0 && meal.userFieldObjectId != dishId) continue;
        UserFoodTableEx& entry = meals.emplace_back();
        // Copies the part that both types share. The eater's name and picture aren't stored with
        // the meal, so they are looked up for each listing.
        static_cast<UserFoodTable&>(entry) = meal;
        BriefPlayer eater;
        Sign(context, eater, meal.eaterId);
        entry.eaterNickName = eater.nickname;
        entry.profileUrl = eater.profileUrl;
    }
    return meals;
}

// Lists what a player has eaten today from the host's dishes. If this player has sent the request, the list comes from
// the player's own record, which also contains meals from dishes that were cleared away.
List<UserFoodTable> ListMealsToday(const RequestContext& context, const PlayerState& host, const Text& eaterId) {
    List<UserFoodTable> meals = List<UserFoodTable>::Empty();
    // A made-up eater is looked up in the host's record even when it is the one sending the
    // request.
    if (eaterId == context.player.playerId && !IsMadeUp(eaterId)) {
        const List<UserFoodTable>* eaten = context.player.info->todayEatenFoods.Find(host.playerId);
        return eaten ? *eaten : meals;
    }
    for (const UserFoodTable& meal : host.Own<DishRecord>().meals)
        if (meal.eaterId == eaterId && meal.regTime >= StartOfDay(context.now)) meals.push_back(meal);
    return meals;
}

// The caller must make sure that a serving is left and that `dish` belongs to the host, because
// neither is checked here. The meal goes only into the host's record, not into the eater's
// todayEatenFoods.
UserFoodTable EatServing(RequestContext& context, PlayerState& host, UserFieldObject& dish, const Text& eaterId) {
    --dish.remainedCount;
    UserFoodTable meal;
    meal.userFieldObjectId = dish.id;
    // The count has already been lowered, so the first serving of a full dish with 8 servings gets
    // 8 - 7 = 1, and the last one gets 8.
    meal.orderNo = RequireItem(dish.itemId).EatableCnt - dish.remainedCount;
    meal.ownerId = host.playerId;
    meal.eaterId = eaterId;
    meal.regTime = context.now.ToUnixMilliseconds();
    host.Own<DishRecord>().meals.push_back(meal);
    // The host may be somebody other than the requesting player, so the change has to be marked
    // for the host.
    context.players.MarkChanged(host);
    if (&host == &context.player) return meal;
    VtOnlinePush_FoodPush push;
    push.userFieldObjectId = dish.id;
    push.remainedCount = dish.remainedCount;
    BriefPlayer eater;
    Sign(context, eater, eaterId);
    push.eaterId = eaterId;
    push.eaterNickname = eater.nickname;
    push.eaterProfileUrl = eater.profileUrl;
    context.PushOnline(host.playerId, Ref_PushData::FOOD_NOTICE, push);
    return meal;
}

int32_t CollectLeavings(RequestContext& context, const UserFieldObject& dish, Bag& bag) {
    // While servings are left, the hearts depend on how many were eaten, and there are no bonus
    // items or money. An untouched dish therefore earns 0 hearts.
    if (dish.remainedCount > 0)
        return int32_t(std::ssize(ListMeals(context, dish.id))) *
               VtServerConstants::Get().FOOD_BALLOON_HEART_REWARD_COUNT();
    const DBC_ItemData& item = RequireItem(dish.itemId);
    for (size_t i = 0; i < std::min(item.EFBonusItemIdArray.size(), item.EFBounsCntArray.size()); ++i)
        GiveStack(context, bag, item.EFBonusItemIdArray[i], item.EFBounsCntArray[i]);
    for (size_t i = 0; i < item.EFBonusRewPriceTypeListArray.size(); ++i)
        if (item.EFBonusRewPriceTypeListArray[i] != Ref_PriceType::HEART)
            Earn(*InfoOf(context).gameData, item.EFBonusRewPriceTypeListArray[i],
                 item.EFBonusRewPriceValueListArray[i]);
    return GetPlateHearts(item);
}

void RestoreDishes(RequestContext& context, UserFieldData& home, ModifiedInfo<int64_t, UserFieldObject>& changes) {
    DishRecord& record = context.player.Own<DishRecord>();
    bool isRestored = false;
    for (auto& [id, added] : changes.added) {
        if (!IsDish(added) || !RestoreDish(record, added)) continue;
        isRestored = true;
        // `changes` and `home` hold separate copies of the object, and both must show the same
        // count. The search result is used without a check, so the dish must already be in `home`.
        std::ranges::find(home.velmoraFieldObjects, id, &UserFieldObject::id)->remainedCount = added.remainedCount;
    }
    if (isRestored) {  // without this push, the game would show the placed dish as full
        FoodInfosGsm foods;
        foods.foodInfos = ListMeals(context);
        context.Push("login", foods);
    }
}

void ForgetSpentDishes(RequestContext& context) {
    if (!context.player.info) return;
    Dict<int32_t, int32_t> counted;
    std::erase_if(context.player.Own<DishRecord>().stored, [&](const StoredDish& dish) {
        const UserStackItem* held = context.player.info->stackItemInventory.Find(dish.itemId);
        // Keeps at most as many stored dishes of a kind as the bag holds. With 2 in the bag and 3
        // stored, the third one counts up to 3 > 2 and is dropped. If the bag has no such item,
        // all of them go.
        return ++counted[dish.itemId] > (held ? held->count : 0);
    });
}

// With a `dishId` of 0, the stored dishes and lastGuestAt are cleared too, so new guests can be
// planned at once. With another id, both stay.
void ForgetDishes(PlayerState& host, int64_t dishId) {
    DishRecord& record = host.Own<DishRecord>();
    if (dishId != 0)
        std::erase_if(record.meals, [=](const UserFoodTable& meal) { return meal.userFieldObjectId == dishId; });
    else
        record = DishRecord();
}

void AwaitGuests(RequestContext& context) {
    const Text& hostId = context.player.playerId;
    DishRecord& record = context.player.Own<DishRecord>();
    // While planned guests are still on their way, nothing more is planned. Otherwise each call
    // would send the same neighbours again.
    if (IsMadeUp(hostId) || record.lastGuestAt > context.now.ToUnixMilliseconds() || !context.player.fields ||
        std::ranges::none_of(context.player.fields->velmoraFieldObjects, IsOffered))
        return;
    int64_t minutes = 0;
    for (const Text& guest : ListBusyNeighbours()) {
        const bool isInvited = Follows(context, guest, hostId) || Follows(context, hostId, guest);
        // A guest needs a follow in at least one direction and no block by the host, and must not
        // have eaten here today.
        if (!isInvited || Blocks(context, hostId, guest) || !ListMealsToday(context, context.player, guest).empty())
            continue;
        // The whole-number division makes the gaps grow: after 13 minutes, 13 / 4 is 3, so the
        // next guest comes 4 + 15 = 19 minutes later, at 32.
        minutes += 4 + 5 * (minutes / 4);  // 4, 13, 32, 76: each guest takes longer than the last
        const Date time = context.now + std::chrono::milliseconds(minutes * minute);
        VisitToOtherHomeReq req;
        req.targetUserId = hostId;
        context.server.ActAt(time, guest, req);
        // The times only increase, so the last guest in the loop leaves the latest time here. If
        // no guest qualifies, the old value stays and the next call tries again.
        record.lastGuestAt = time.ToUnixMilliseconds();
    }
}

// Here the requesting player is the visitor. The host's fields must be loaded, since they are read
// without a check. No serving is taken yet: the meal is a request of its own, one minute later.
void DineAsGuest(RequestContext& context, const PlayerState& host) {
    if (!IsNeighbour(context.player.playerId) || IsMadeUp(host.playerId)) return;
    for (const UserFieldObject& object : host.fields->velmoraFieldObjects) {
        if (!IsOffered(object)) continue;
        EatFoodReq meal;
        meal.ownerId = host.playerId;
        meal.fieldObjectId = object.id;
        meal.ignorePassword = true;
        context.server.ActAt(context.now + std::chrono::minutes(1), context.player.playerId, meal);
        // Stops at the first dish on offer, so one visit leads to one serving at most.
        return;
    }
}
