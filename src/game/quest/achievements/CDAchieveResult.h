// The contents of the popup that appears when the player has claimed an achievement's reward.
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
