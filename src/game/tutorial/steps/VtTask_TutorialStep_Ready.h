// The first step of the main tutorial. The prologue ends after this step.
#pragma once

#include "game/tutorial/steps/VtTask_TutorialStep.h"

class VtTask_TutorialStep_Ready final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_Ready)

public:
    Routine _DoTask(VtProgress print) override;
};
