#include "game/field/grid/VtFieldDepthChecker.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFieldDepthChecker, Component)

void VtFieldDepthChecker::SettingDepth(eSettingDepthOption option, const std::string& debugString, bool immediate) {
    NotBuilt();
}
