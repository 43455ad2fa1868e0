// Lets a character that has said goodbye fade out, instead of vanishing in one frame.
#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

class VtObjectHandler;

// Makes a character transparent. The caller then despawns the character, which makes it opaque again.
Routine FadeAway(Ref<VtObjectHandler> character);
