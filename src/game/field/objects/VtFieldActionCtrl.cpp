#include "game/field/objects/VtFieldActionCtrl.h"

DESCRIBE_EMPTY(VtFieldActionCtrl, Component)
