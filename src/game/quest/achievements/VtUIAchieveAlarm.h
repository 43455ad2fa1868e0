// The banner that tells of an achievement that has just become completable.
#pragma once

#include "engine/scene/Component.h"

class VtUIAchieveAlarm final : public Component {
    CLASS_TYPE(VtUIAchieveAlarm)

public:
    // Shows the achievements that an obtained item has completed, once no purchase is being applied.
    Routine SetObtainAlarmByCollection(List<int32_t> ids);

    static inline Ref<VtUIAchieveAlarm> instance;

private:
    void OnCreated() override { instance = this; }
};
