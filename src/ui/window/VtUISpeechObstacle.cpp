#include "ui/window/VtUISpeechObstacle.h"

#include "engine/asset/Fields.h"

DESCRIBE_EMPTY(VtUISpeechObstacle, Component)
