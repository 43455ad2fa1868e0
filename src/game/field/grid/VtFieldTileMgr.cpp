#include "game/field/grid/VtFieldTileMgr.h"

DESCRIBE_EMPTY(VtFieldTileMgr, Component)
