// Tells the server which placed music box plays at home. It only records the choice; CDMusicBox plays the music.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// By the object's unique key; 0 for none. The first queues the second.
void ChangeMusicBoxReq(int64_t objectUniqueKey);
Routine _ChangeMusicBoxReq(int64_t objectUniqueKey);

}  // namespace VtRequest
