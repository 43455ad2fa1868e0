// Ready-made tasks for the common overlay: the wait indicator and scene changes.
#pragma once

#include "core/tasks/VtTask_Base.h"

class SceneLoad;

class VtTask_PacketWaitShow : public VtTask_Base {
    CLASS_TYPE(VtTask_PacketWaitShow)
public:
    Routine _DoTask(VtProgress print) override;
};

class VtTask_PacketWaitHide : public VtTask_Base {
    CLASS_TYPE(VtTask_PacketWaitHide)
public:
    Routine _DoTask(VtProgress print) override;
};

// Loads a scene, replacing the current one or adding to it.
class VtTask_LoadingScene : public VtTask_Base {
    CLASS_TYPE(VtTask_LoadingScene)
public:
    VtTask_LoadingScene() = default;
    VtTask_LoadingScene(std::string levelname, bool bAddtive, int myAmount, int childAmount);
    Routine _DoTask(VtProgress print) override;
    void ProgressUpdate() override;
    std::string DebugString() const override;

private:
    std::string m_LevelName;
    bool m_Additive = false;
    std::shared_ptr<SceneLoad> m_Async;
    VtProgress m_ProgressPrint;
};
