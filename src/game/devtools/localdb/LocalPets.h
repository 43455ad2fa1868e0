// Changes the pets of a local player, using the formulas in data/rules/PetMath.h. Of these functions, only EvolvePet
// also changes the player's bag.
#pragma once

#include "generated/net/localprogress.h"

enum class eVtDBUpdate : int32_t;
struct VtDBPet;
struct VtDBPetHouse;
struct VtDBProfile;
struct VtDBUser;

namespace LocalDB {

// Counts of items, by their ids.
using ItemCounts = Dict<int32_t, int32_t>;
// Pets that an operation has changed, by key.
using PetChanges = Dict<int64_t, VtDBPet>;

// Whether one more pet fits into the house.
bool HasRoom(const VtDBPetHouse& house);
// Adds a new pet with a random talent.
const VtDBPet& GivePet(VtDBPetHouse& house, int32_t petId);

// Picks at random which pet a food attracts, and stores the pet in TammingPetInfo. CatchPet accepts only this pet.
RES_PUT_FOOD_eResult PutFood(VtDBPetHouse& house, int32_t foodItemId);
RES_CATCH_PET_eResult CatchPet(VtDBPetHouse& house, int32_t petId, int32_t buffId);
RES_KEEP_PET_eResult KeepPet(VtDBPetHouse& house, int64_t petUid, bool isEquip, PetChanges& changed);
// Releases a pet unless it is locked, and lists the items that it leaves behind.
RES_RELEASE_PET_eResult ReleasePet(VtDBPetHouse& house, int64_t petUid, int32_t& petId, ItemCounts& rewards,
                                   ItemCounts& rareRewards);

RES_DO_DEFAULT_ACTION_eResult DoDefaultAction(VtDBPetHouse& house, int64_t petUid, int32_t foodPresetId);
RES_GIVE_FOOD_eResult GiveFood(VtDBPetHouse& house, int64_t petUid, int32_t foodItemId);
// Feeds all of these pets or none.
RES_GIVE_FOODS_eResult GiveFoods(VtDBPetHouse& house, const List<int64_t>& petUids, int32_t foodItemId);
RES_PASS_PET_FOOD_COOL_TIME_eResult PassPetFoodCoolTime(VtDBUser& user, int64_t petUid);

// Each of these three functions charges a price. If the player can't pay all of it, the function does nothing.
RES_EVOLVE_PET_eResult EvolvePet(VtDBUser& user, int64_t petUid, int32_t nextEvolutionStep);
RES_CHANGE_PET_NAME_eResult ChangePetName(VtDBUser& user, int64_t petUid, bool isFree, const Text& petName);
RES_EXPEND_PET_HOUSE_eResult ExpendPetHouse(VtDBUser& user, int32_t nextPetHouseId);

RES_EQUIP_PET_eResult EquipPet(VtDBPetHouse& house, int64_t petUid, bool isEquip, PetChanges& changed);
RES_LOCK_PET_eResult LockPet(VtDBPetHouse& house, int64_t petUid);
RES_UN_LOCK_PET_eResult UnLockPet(VtDBPetHouse& house, int64_t petUid);
// Lists what the pet has found, and sends the pet out again.
RES_CONFIRM_EXPLORE_PET_eResult ConfirmExplorePet(VtDBPetHouse& house, int64_t petUid, ItemCounts& rewards);

// Lowers the affection of the equipped pet for each hour that has passed.
void LookAfterCompanion(VtDBPetHouse& house);
// Shows the equipped pet in the player's profile.
void ShowCompanion(VtDBProfile& profile, const VtDBPetHouse& house);
// If updateKind includes PetTime, updates the ExploreStackCount of the pets. Returns whether a pet may have changed.
bool UpdatePets(VtDBPetHouse& house, eVtDBUpdate updateKind);

}  // namespace LocalDB
