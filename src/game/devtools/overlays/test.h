// Shows the device's memory usage on the screen. While this overlay is shown, the back key ends the game.
#pragma once

#include "engine/device/Device.h"
#include "engine/scene/Component.h"

class test final : public Component {
    CLASS_TYPE(test)

protected:
    void OnCreated() override;
    void OnFirstFrame() override { ReadMemory(); }
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void ReadMemory();
    void OnGUI();

    MemoryFigures meminfo;
};
