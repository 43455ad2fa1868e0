#include "game/devtools/localdb/LocalPets.h"

#include "game/NotBuilt.h"

bool LocalDB::UpdatePets(VtDBPetHouse& house, eVtDBUpdate updateKind) { return NotBuilt(false); }
void LocalDB::GivePet(VtDBPetHouse& house, int32_t petId) { NotBuilt(); }
