// Shows in its node's label how many frames the last second had.
#pragma once

#include "engine/ui/Label.h"

class FMDisplayFPS final : public Component {
    CLASS_TYPE(FMDisplayFPS)

public:
    // Starts a new one-second measurement.
    void InitTime();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    float timeA = 0;  // when the current second began, counted from the scene's start
    int32_t fps = 0, lastFPS = 0;
    Ref<Label> laFps;
};
