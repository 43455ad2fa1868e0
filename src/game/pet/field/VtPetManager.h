// Spawns and removes the pets that follow their owners in the field.
#pragma once

#include "core/state/Singleton.h"

class VtPetAICtrl;

class VtPetManager final : public VtSingleton<VtPetManager> {
    CLASS_TYPE(VtPetManager)

public:
    static inline Ref<VtPetAICtrl> MyPetAICtrl;  // of the player's own pet on the field, or null

    // Removes all pets and spawns the player's own, at home.
    Routine initVelmora();
    // The same in a friend's home, with the friend's pet.
    Routine initFriendHome();
    // Removes all pets and spawns the player's own, in the square.
    Routine initSquare();
};
