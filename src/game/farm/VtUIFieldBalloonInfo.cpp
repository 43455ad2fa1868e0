/*
 * SetSpriteDepth passes straight to NotBuilt and leaves depth untouched.
 */
#include "game/farm/VtUIFieldBalloonInfo.h"

#include "game/NotBuilt.h"

void VtUIFieldBalloonInfo::SetSpriteDepth(const std::string& sortingLayerName, int32_t& depth) { NotBuilt(); }
