#include "game/devtools/overlays/FMDisplayFPS.h"

#include "engine/base/Format.h"
#include "engine/scene/Engine.h"

DESCRIBE_EMPTY(FMDisplayFPS, Component)

void FMDisplayFPS::InitTime() { timeA = float(Engine::TimeInScene()); }

void FMDisplayFPS::OnFirstFrame() {
    InitTime();
    laFps = Get<Label>();
    if (laFps) laFps->SetText("FPS : 0");
}

void FMDisplayFPS::OnFrame() {
    const float now = float(Engine::TimeInScene());
    if (now < timeA) timeA = now;  // TimeInScene restarts at 0 with each scene
    if (now - timeA <= 1) {
        ++fps;
        return;
    }
    lastFPS = fps + 1;
    timeA = now;
    fps = 0;
    if (laFps) laFps->SetText(Format("FPS : {0}", lastFPS));
}
