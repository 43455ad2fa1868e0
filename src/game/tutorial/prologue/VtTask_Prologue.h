// The tasks that load and remove the prologue.
#pragma once

#include "core/tasks/VtTask_Base.h"

// Loads the pictures, the windows in which the account is created, and the assets of the new avatar.
class VtTask_LoadingPrologue final : public VtTask_Base {
    CLASS_TYPE(VtTask_LoadingPrologue)

public:
    Routine _DoTask(VtProgress print) override;
};

// Waits until the home can be shown, and then removes the prologue and its pictures.
class VtTask_EndPrologue final : public VtTask_Base {
    CLASS_TYPE(VtTask_EndPrologue)

public:
    Routine _DoTask(VtProgress print) override;
};
