#include "game/pet/house/VtRequestPet.h"

#include "game/NotBuilt.h"
#include "game/pet/house/CDPet.h"

Routine VtRequest::_DoDefaultAction(int64_t petUid, int32_t foodPresetId) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_GiveFood(int64_t petUid, int32_t foodItemId, int32_t itemCount) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_GiveFoods(std::vector<std::shared_ptr<CDPet>> cdPetList, int32_t foodItemId, int32_t itemCount) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_PassPetFoodCoolTime(int64_t petUid) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_EvolvePet(int64_t petUid, int32_t nextEvId) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_ChangePetName(int64_t petUid, bool isFree, std::string petName) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_LockPet(int64_t petUid) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_UnLockPet(int64_t petUid) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_EquipPet(int64_t petUid, bool isEquip) {
    NotBuilt();
    co_return;
}

void VtRequest::StorePet(int64_t petUid) { NotBuilt(); }

Routine VtRequest::_ExpendPetHouse() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_ConfirmExplorePet(int64_t petUid) {
    NotBuilt();
    co_return;
}

void VtRequest::_PutPetFood(int32_t foodItemId, int32_t itemCount) { NotBuilt(); }
void VtRequest::_CatchPet(int32_t petId, int32_t buffId, int64_t channelNumber) { NotBuilt(); }
void VtRequest::_SendToPetInventory(int64_t petUId, bool isEquip) { NotBuilt(); }
void VtRequest::_SendToStarPetCenter(int64_t petUId) { NotBuilt(); }
