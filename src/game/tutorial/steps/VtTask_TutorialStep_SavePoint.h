// Saves the progress. This step may also end the tutorial, or start the step Next_StepId.
#pragma once

#include "game/tutorial/steps/VtTask_TutorialStep.h"

class VtTutorialManager;

class VtTask_TutorialStep_SavePoint final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_SavePoint)

public:
    Routine _DoTask(VtProgress print) override;

    bool isTutorialFinish = false;
    int32_t Next_StepId = 0;

private:
    void Finish(VtTutorialManager& manager) const;
};
