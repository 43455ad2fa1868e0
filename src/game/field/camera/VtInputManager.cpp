#include "game/field/camera/VtInputManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtInputManager, Component)

void VtInputManager::ClearLastTouchCount() { NotBuilt(); }
