// The base of all steps of tutorials. Each kind of step is a class whose name begins with VtTask_TutorialStep_. The
// class's public fields are its JSON keys. Its source file lists the fields and gives the class a title:
//
//     DESCRIBE(VtTask_TutorialStep_Talk, VtTask_TutorialStep, FIELD(NPCId), ...)
//     VT_TASK_TITLE(VtTask_TutorialStep_Talk, "말풍선 출력")
//
// A step object is created once but may run several times, so _DoTask first resets the fields that it changes.
#pragma once

#include "core/tasks/VtTask_Base.h"

class VtTask_TutorialStep : public VtTask_Base, public ITaskTutorial {
    CLASS_TYPE(VtTask_TutorialStep)

public:
    Routine _DoTask(VtProgress print) override;
    std::string GuiDesc() const override { return " "; }

    bool NeedSave = false;  // the step saves the progress at its save point
    // If set, a game that restarts from this save skips the steps up to the next save. So does a game that has skipped
    // the steps before this save.
    bool IgnoreNextSteps = false;
    int32_t SavePointId_Index = 0;
    int32_t TutorialBaseId = 0;
    int32_t SavePointId = 0;
    int32_t TutorialStepId = 0;
    int32_t TutorialId = 0;
    std::string TutorialType;  // the class name

protected:
    // Whether steps are being skipped, up to the next one that saves. Most kinds of steps then end after a frame.
    static bool IsSkipped();
    // Ends the skipping after a save, unless IgnoreNextSteps is set.
    void EndSkipping() const;
    // Saves the progress if NeedSave is set and the step's save point isn't saved yet.
    Routine SaveProgress();
    // Saves the progress and waits until the server has stored it. After a refusal the player may try again, or go on
    // without the save. If isQueued is set, the save waits for the requests before it.
    Routine RequestSave(bool isQueued) const;
};
