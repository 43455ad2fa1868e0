// Compiled twice: each program links the answer that fits it.
#include "engine/scene/Engine.h"

bool Engine::IsDevelopmentBuild() {
#ifdef VT_DEVELOPMENT
    return true;
#else
    return false;
#endif
}
