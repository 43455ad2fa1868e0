// Plays the story with which a new player begins. The avatar is made in one of its steps.
#pragma once

#include "core/tasks/VtTask_Base.h"
#include "engine/scene/Component.h"

class VtPrologueMgr final : public Component {
    CLASS_TYPE(VtPrologueMgr)

public:
    // Null when the content has no story.
    static VtPrologueMgr* Get();
    static bool isPrologue();

    // Shows the prologue's window and plays from the first step.
    void PlayPrologue();
    void PlayNextPrologueStep();
    void PlayLoadingHome();

    std::string NickName;
    bool IsSkipAll = false;
};

// Loads what the story needs before its scene.
class VtTask_LoadingPrologue final : public VtTask_Base {
    CLASS_TYPE(VtTask_LoadingPrologue)

public:
    Routine _DoTask(VtProgress print) override;
};
