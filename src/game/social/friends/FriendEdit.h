// The changes that a player can make to their relation to another player.
#pragma once

#include "generated/enums/REQ_PROFILE_EDIT_FRIEND_eEditState.h"

using eEditState = REQ_PROFILE_EDIT_FRIEND_eEditState;

// Unblocks a player, and then follows them.
inline constexpr eEditState UnblockAndFollow =
    eEditState(int32_t(eEditState::RemoveBlock) | int32_t(eEditState::AddFriend));
