// Fades out a character that has said goodbye, so that it doesn't vanish in one frame.
#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

class VtObjectHandler;

// Makes a character more and more transparent. The caller must then despawn the character.
Routine FadeAway(Ref<VtObjectHandler> character);
