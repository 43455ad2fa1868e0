// The requests about pets. If a function returns a Routine, pass the Routine to VtTask::Request to send the request.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Routine.h"

class CDPet;

namespace VtRequest {

// Caring for pets

// Strokes a pet. The preset, a row of PetFoodType, sets how much good feeling and experience the pet gains.
Routine _DoDefaultAction(int64_t petUid, int32_t foodPresetId);
// Feeds one pet, or each of several. itemCount is how many pieces of the food the player has.
Routine _GiveFood(int64_t petUid, int32_t foodItemId, int32_t itemCount);
Routine _GiveFoods(std::vector<std::shared_ptr<CDPet>> cdPetList, int32_t foodItemId, int32_t itemCount);
// Pays to make a full pet hungry again.
Routine _PassPetFoodCoolTime(int64_t petUid);
Routine _EvolvePet(int64_t petUid, int32_t nextEvId);
Routine _ChangePetName(int64_t petUid, bool isFree, std::string petName);
Routine _LockPet(int64_t petUid);
Routine _UnLockPet(int64_t petUid);

// The pet house

// Takes a pet along, or puts it into the house.
Routine _EquipPet(int64_t petUid, bool isEquip);
// Whether the pet house has a free place. If not, the player is told so and offered a larger house.
bool CheckPetHouseRoom();
// Puts a pet into the house if there is space.
void StorePet(int64_t petUid);
// Buys the next size of the pet house.
Routine _ExpendPetHouse();
// Takes what the pet has found on its exploration.
Routine _ConfirmExplorePet(int64_t petUid);

// Catching pets in the square

// Puts food down. itemCount is how many pieces of this food the player has.
void _PutPetFood(int32_t foodItemId, int32_t itemCount);
// Takes the pet that the food has lured.
void _CatchPet(int32_t petId, int32_t buffId, int64_t channelNumber);
// Keeps the caught pet. With isEquip, it also walks with the player from now on.
void _SendToPetInventory(int64_t petUId, bool isEquip);
// Releases the caught pet or another pet of the player.
void _SendToStarPetCenter(int64_t petUId);

}  // namespace VtRequest
