#include "game/pet/house/VtRequestPet.h"

#include "game/NotBuilt.h"

Routine VtRequest::_ExpendPetHouse() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_ChangePetName(int64_t petUid, bool isFree, std::string petName) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_ConfirmExplorePet(int64_t petUid) {
    NotBuilt();
    co_return;
}
