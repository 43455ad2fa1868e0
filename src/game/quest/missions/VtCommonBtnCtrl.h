// Lets buttons outside the daily missions' window refresh that window.
#pragma once

#include "engine/scene/Component.h"

class VtCommonBtnCtrl final : public Component {
    CLASS_TYPE(VtCommonBtnCtrl)

public:
    // Refreshes the missions in the open window.
    void OnClick_DailyMission();
};
