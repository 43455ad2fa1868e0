// A player's pets, for every rule that gives one.
#pragma once

#include <cstdint>

struct UserPetInfo;
struct Visit;

// A new pet of a kind, young and with a talent of its grade, however full the pet house is.
const UserPetInfo& GivePet(Visit& visit, int32_t petId);
