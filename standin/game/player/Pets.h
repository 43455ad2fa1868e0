// Functions for a player's pets. The handlers of the requests about pets are in PetRules.cpp.
#pragma once

#include "standin/game/Rules.h"

struct UserInfo;
struct UserPetInfo;

inline constexpr int32_t petNeglectSeconds = 3600, petNeglectPoints = 10;  // a walking pet loses 10 points per hour
inline constexpr int32_t petNamePrice = 10;                                // in cash; a pet's first renaming is free
inline constexpr int32_t petCatchSeconds = 60;                             // the longest attempt to catch a pet

// Gives the player a young pet with a random talent. Refuses the request if the pet house is full.
const UserPetInfo& GivePet(RequestContext& context, int32_t petId);
// Makes the record of a new pet, without giving the pet to the player.
UserPetInfo MakePet(const RequestContext& context, int32_t petId, int32_t buffId);
int32_t DrawTalent(int32_t grade);
// Whether the pet house can take one more pet. The pet that walks with its owner needs no place.
bool HasRoomForPet(const UserInfo& info);

// Returns the pet that walks with the player, or null when the player walks alone.
const UserPetInfo* FindEquippedPet(const UserInfo& info);
// The feeling points that a pet has now. A pet that walks with its owner loses some each hour.
int32_t FeelingOf(const UserPetInfo& pet, Date now);
// Updates the feelings in the records of the player's pets. Call this at the login, and before a request uses a pet.
void LookAfterPets(RequestContext& context);
// Sends a pet to look for items, if the pet is able to. The pet keeps its earlier finds.
void StartExploring(UserPetInfo& pet, Date now);
// Ends a pet's trip. The pet keeps what it has found up to this time.
void StopExploring(UserPetInfo& pet, Date time);
// How often a pet has found something on its trip. A trip that lasts longer brings more, up to the talent's limit.
int32_t CountFinds(const UserPetInfo& pet, Date now);
