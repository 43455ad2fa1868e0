// The dishes in players' homes, and who has eaten from them. Each eaten serving leaves the host a heart. When all are
// eaten, an empty plate remains.
#pragma once

#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "standin/game/Rules.h"

class Bag;

// Who has eaten what at the requesting player's home: from all dishes, or from one of them.
List<UserFoodTableEx> ListMeals(const RequestContext& context, int64_t dishId = 0);
// What a player has eaten today in another's home.
List<UserFoodTable> ListMealsToday(const RequestContext& context, const PlayerState& host, const Text& eaterId);

// Lets somebody eat a serving. The host's game is told, unless the host is the requesting player.
UserFoodTable EatServing(RequestContext& context, PlayerState& host, UserFieldObject& dish, const Text& eaterId);

// Collects what is left of the requesting player's dish when it is cleared away: the guests' hearts, or an empty
// plate's bonuses. Returns the hearts, which the caller pays.
int32_t CollectLeavings(RequestContext& context, const UserFieldObject& dish, Bag& bag);

// Sets the servings of dishes that the requesting player has just placed. A dish that went into the bag partly eaten
// is still partly eaten. `home` already has the new layout.
void RestoreDishes(RequestContext& context, UserFieldData& home, ModifiedInfo<int64_t, UserFieldObject>& changes);
// Called after each request. Forgets the partly eaten dishes that the player has sold or handed in.
void ForgetSpentDishes(RequestContext& context);
// Forgets who has eaten from a dish that has left the home for good, or from all dishes.
void ForgetDishes(PlayerState& host, int64_t dishId = 0);

// Lets neighbours come to eat what is on the requesting player's table, one after the other.
void AwaitGuests(RequestContext& context);
// Lets a neighbour who has come to a player's home eat from a dish that has no password.
void DineAsGuest(RequestContext& context, const PlayerState& host);
