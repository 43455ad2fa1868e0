// The tasks that load the prologue and, once the home is ready, remove it.
#pragma once

#include "core/tasks/VtTask_Base.h"

// Loads the pictures, the windows in which the account is created, and the assets of the new avatar.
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
