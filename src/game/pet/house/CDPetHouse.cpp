#include "game/pet/house/CDPetHouse.h"

#include "game/NotBuilt.h"

DESCRIBE(CDPetHouse, Context, OBSERVED(IsHaveTempPet))

void CDPetHouse::SetByDB(const UserInfo& userInfo, const UserGameData& gameData) { NotBuilt(); }

void CDPetHouse::SetByDB(const VtDBPetHouse& record) { NotBuilt(); }

bool CDPetHouse::AddPet(const UserPetInfo& pet) { return NotBuilt(false); }

std::shared_ptr<CDPet> CDPetHouse::GetEquipPet() const { return NotBuilt(std::shared_ptr<CDPet>()); }

void CDPetHouse::GetEffectBuffPresetDataIDList(List<int32_t>& ids) const { NotBuilt(); }
