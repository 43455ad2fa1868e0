// Tells the server which of the placed music boxes plays at home. The server only records the choice; CDMusicBox plays
// the music.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Choose which music box plays. Pass its unique key, or 0 for none. ChangeMusicBoxReq queues _ChangeMusicBoxReq.
void ChangeMusicBoxReq(int64_t objectUniqueKey);
Routine _ChangeMusicBoxReq(int64_t objectUniqueKey);

}  // namespace VtRequest
