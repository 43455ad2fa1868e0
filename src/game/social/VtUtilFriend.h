// Whom the player has blocked, and who blocks the player.
#pragma once

#include <string>

#include "data/Neighbour.h"

// The friend lists of the live service, and the game's own of the developer mode. CDFriend answers.
class BlockLists : public Neighbour<BlockLists> {
public:
    virtual bool IsBlockNimboFriend(const std::string& id) const = 0;
    virtual bool IsBlockerNimboFriend(const std::string& id) const = 0;
    virtual bool IsBlockFriend(const std::string& id) const = 0;
    virtual bool IsBlockMeFriend(const std::string& id) const = 0;
};

namespace VtUtil {

// Whether one of both has blocked the other.
bool IsBlockOrBlocker(const std::string& playerId);

}  // namespace VtUtil
