// Shows in the label beside it how many frames the last second had.
#pragma once

#include "engine/ui/Label.h"

class FMDisplayFPS final : public Component {
    CLASS_TYPE(FMDisplayFPS)

public:
    // Starts counting anew.
    void InitTime();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    float timeA = 0;  // when the second began, in seconds since the scene was loaded
    int32_t fps = 0, lastFPS = 0;
    Ref<Label> laFps;
};
