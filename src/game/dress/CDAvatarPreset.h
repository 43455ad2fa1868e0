// The avatars that the player has stored.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDAvatarPreset final : public Context, public SharedContext<CDAvatarPreset> {
    CLASS_TYPE(CDAvatarPreset)

public:
    // Forgets them, so that the preset window asks the server again.
    void ClearAvartDic();
};
