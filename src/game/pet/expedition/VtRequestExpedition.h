// The requests of the balloon expeditions and the voyages.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

Routine _GetHabSeasonRecord();

}  // namespace VtRequest
