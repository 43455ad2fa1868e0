// Compiled twice, with and without VT_DEVELOPMENT. Each program links the version for its kind of build.
#include "engine/scene/Engine.h"

bool Engine::IsDevelopmentBuild() {
#ifdef VT_DEVELOPMENT
    return true;
#else
    return false;
#endif
}
