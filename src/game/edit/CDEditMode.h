// The context of every screen that edits on copies: rooms and zones, the dress room, placing a purchase. An edit copies
// the profile, the inventory, the field and the character; only a completed one changes the real data.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDEditModeProfile;

class CDEditMode final : public Context, public SharedContext<CDEditMode> {
    CLASS_TYPE(CDEditMode)

public:
    CDEditMode();

    // Empties the copies of the field, the inventory and the character's equipment.
    void ClearCopies();

    OBSERVABLE(bool, IsEditMode, false)  // an edit is in progress

    std::shared_ptr<CDEditModeProfile> EditProfile;  // never null

    OBSERVABLE(Text, MainProfileUrl, "")  // the picture in the top bar
};
