// The pets of a local player.
#pragma once

#include <cstdint>

enum class eVtDBUpdate : int32_t;
struct VtDBPetHouse;

namespace LocalDB {

// Brings their walks and feelings up to date. True when anything has changed.
bool UpdatePets(VtDBPetHouse& house, eVtDBUpdate updateKind);
// A pet that an item brings, with a talent that is drawn for it.
void GivePet(VtDBPetHouse& house, int32_t petId);

}  // namespace LocalDB
