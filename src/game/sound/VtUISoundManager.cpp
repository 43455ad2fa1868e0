#include "game/sound/VtUISoundManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUISoundManager, Component)

void VtUISoundManager::PlaySound(const std::string& soundTypeName) { NotBuilt(); }
