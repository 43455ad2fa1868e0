// The base of all steps of tutorials. Each kind of step is a class whose name begins with VtTask_TutorialStep_. The
// class's public fields are its JSON keys. Its source file lists the fields and gives the class a title:
//
//     DESCRIBE(VtTask_TutorialStep_Talk, VtTask_TutorialStep, FIELD(NPCId), ...)
//     VT_TASK_TITLE(VtTask_TutorialStep_Talk, "말풍선 출력")
//
// A step object is created once but may run several times. Each run finds the fields as the last run left them.
#pragma once

#include "core/tasks/VtTask_Base.h"

class VtTask_TutorialStep : public VtTask_Base, public ITaskTutorial {
    CLASS_TYPE(VtTask_TutorialStep)

public:
    Routine _DoTask(VtProgress print) override;
    std::string GuiDesc() const override { return " "; }

    bool NeedSave = false;  // the step saves the player's progress as save point SavePointId
    // If true, the tutorial can't be resumed at this save point. After a restart or after skipped steps, it continues
    // at the next save point.
    bool IgnoreNextSteps = false;
    int32_t SavePointId_Index = 0;
    int32_t TutorialBaseId = 0;
    int32_t SavePointId = 0;
    int32_t TutorialStepId = 0;
    int32_t TutorialId = 0;
    std::string TutorialType;  // the class name

protected:
    // Whether the tutorial is skipping the steps before the next save. If so, most steps only wait for a frame.
    static bool IsSkipped();
    // Call this after a save. The tutorial then stops skipping steps, unless IgnoreNextSteps is set.
    void EndSkipping() const;
    // Saves the progress if NeedSave is set and the step's save point isn't saved yet.
    Routine SaveProgress();
    // Saves the progress and waits until the server has stored it. If the server refuses, the player may try again or
    // go on without saving. With isQueued, the save waits for earlier requests.
    Routine RequestSave(bool isQueued) const;
};
