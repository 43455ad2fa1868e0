// The data of VtUIWindowQuestStepShortcut: a quest's step or a daily mission, and which buttons the window shows.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDQuestStepShortcut final : public Context, public SharedContext<CDQuestStepShortcut> {
    CLASS_TYPE(CDQuestStepShortcut)

public:
    // Each property starts empty, zero or false, so a context that nobody has filled offers no
    // button. The flags don't depend on each other, so several can be true at once. A new property
    // also needs an entry in the DESCRIBE list of the .cpp file.
    OBSERVABLE(Text, QuestTitle, "")
    OBSERVABLE(Text, StepDesc, "")
    OBSERVABLE(int32_t, ProgressValue, 0)
    OBSERVABLE(int32_t, ComplateValue, 0)
    OBSERVABLE(bool, IsToInven, false)
    OBSERVABLE(bool, ToInvenParent, false)
    OBSERVABLE(bool, IsToFarming, false)
    OBSERVABLE(bool, IsToCrafting, false)
    OBSERVABLE(bool, IsToShop, false)
    OBSERVABLE(bool, IsToNpcShop, false)
    OBSERVABLE(bool, IsToMarket, false)
    OBSERVABLE(bool, IsToRequestBoard, false)
    OBSERVABLE(bool, IsToField, false)
    OBSERVABLE(bool, IsToDressroom, false)
    OBSERVABLE(bool, IsFarmStart, false)
    OBSERVABLE(bool, IsToLuckyBox, false)
};
