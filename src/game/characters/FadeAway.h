// Lets a character that has said goodbye fade out, instead of vanishing in one frame.
#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

class VtObjectHandler;

// Fades a character away. Its visual is opaque again once it has been despawned.
Routine FadeAway(Ref<VtObjectHandler> character);
