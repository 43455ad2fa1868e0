#include "game/analytics/VtAttributionManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtAttributionManager, Component)

void VtAttributionManager::InitializeAttributionSDK() { NotBuilt(); }
