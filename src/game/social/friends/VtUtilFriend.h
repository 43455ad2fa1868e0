// Whom the player has blocked, and who blocks the player.
#pragma once

#include <string>

namespace VtUtil {

// Whether either player has blocked the other.
bool IsBlockOrBlocker(const std::string& playerId);

}  // namespace VtUtil
