// The dishes in players' homes, and who has eaten from them. The host earns a heart for each eaten serving.
// When all servings are eaten, an empty plate remains.
#pragma once

#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "standin/game/Rules.h"

class Bag;

// Lists the eaten servings of the requesting player's dishes. If `dishId` isn't 0, lists only this dish's servings.
List<UserFoodTableEx> ListMeals(const RequestContext& context, int64_t dishId = 0);
// Lists the servings that a player has eaten today at the host's home.
List<UserFoodTable> ListMealsToday(const RequestContext& context, const PlayerState& host, const Text& eaterId);

// Lets somebody eat a serving. If the host isn't the requesting player, the host's game gets a push.
UserFoodTable EatServing(RequestContext& context, PlayerState& host, UserFieldObject& dish, const Text& eaterId);

// Called when the requesting player clears away a dish. Returns how many hearts the player earns, and leaves it to the
// caller to add them. If the dish is empty, also gives the player the dish's bonus items and money.
int32_t CollectLeavings(RequestContext& context, const UserFieldObject& dish, Bag& bag);

// Call this after the placed dishes have been added to `home`. A dish that was partly eaten before it went into the bag
// gets only its remaining servings.
void RestoreDishes(RequestContext& context, UserFieldData& home, ModifiedInfo<int64_t, UserFieldObject>& changes);
// Called after each request. Forgets the partly eaten dishes that are no longer in the player's bag.
void ForgetSpentDishes(RequestContext& context);
// Forgets who has eaten from a dish, or from all dishes if `dishId` is 0.
void ForgetDishes(PlayerState& host, int64_t dishId = 0);

// Plans visits by neighbours who will eat from the requesting player's dishes.
void AwaitGuests(RequestContext& context);
// Lets a visiting neighbour eat from one of the host's dishes. Does nothing for other visitors.
void DineAsGuest(RequestContext& context, const PlayerState& host);
