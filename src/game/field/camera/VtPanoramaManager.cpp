#include "game/field/camera/VtPanoramaManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtPanoramaManager, Component)

void VtPanoramaManager::PanoramaOff() { NotBuilt(); }
