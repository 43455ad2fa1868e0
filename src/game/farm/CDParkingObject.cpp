/*
 * Gives CDParkingObject an empty description with Context as its base.
 */
#include "game/farm/CDParkingObject.h"

DESCRIBE_EMPTY(CDParkingObject, Context)
