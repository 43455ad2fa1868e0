// The tasks that load the prologue and, once the home is ready, remove it.
#pragma once

#include "core/tasks/VtTask_Base.h"

// Makes the pictures, and the windows and the character with which the account is created.
class VtTask_LoadingPrologue final : public VtTask_Base {
    CLASS_TYPE(VtTask_LoadingPrologue)

public:
    Routine _DoTask(VtProgress print) override;
};

// Waits for the first tutorial to take over, and removes the prologue with its art.
class VtTask_EndPrologue final : public VtTask_Base {
    CLASS_TYPE(VtTask_EndPrologue)

public:
    Routine _DoTask(VtProgress print) override;
};
