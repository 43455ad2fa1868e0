/*
 * The coroutine calls NotBuilt and finishes in the same step.
 */
#include "game/pet/VtRequestPet.h"

#include "game/NotBuilt.h"

Routine VtRequest::_ExpendPetHouse() {
    NotBuilt();
    co_return;
}
