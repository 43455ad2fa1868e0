/*
 * Describes the component so that layouts can set GivesWay.
 */
#include "ui/window/VtUISpeechObstacle.h"

#include "engine/asset/Fields.h"

DESCRIBE(VtUISpeechObstacle, Component, FIELD(GivesWay))
