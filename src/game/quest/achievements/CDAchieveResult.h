// The achievement whose reward the player has just claimed, as the popup shows it.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDAchieveResult final : public Context, public SharedContext<CDAchieveResult> {
    CLASS_TYPE(CDAchieveResult)

public:
    OBSERVABLE(Text, AchieveTitle, "")
    OBSERVABLE(Text, TitleName, "")      // the title that the achievement unlocks
    OBSERVABLE(Text, GradeIconName, "")  // the medal
    OBSERVABLE(bool, IsBtnShare, false)  // shown until the achievement has been posted

    int32_t AchieveID = 0;
};
