// The context of the player's own profile popup.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDPopupProfile final : public Context, public SharedContext<CDPopupProfile> {
    CLASS_TYPE(CDPopupProfile)

public:
    // Takes the title and the main photo from the player's profile.
    void SetProfilePopup();

    OBSERVABLE(bool, IsShowOrrinShareBadge, false)
};
