// Shows a reward that has just been granted.
#pragma once

#include "engine/scene/Callback.h"
#include "ui/window/VtUIWindow.h"

struct CDLoginBonusRewardResult;

class VtUIWindowLoginBonusResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLoginBonusResult)

public:
    // The caller shows the window afterwards.
    void SetReward(const CDLoginBonusRewardResult& result, Callback<> onHide = {});
};
