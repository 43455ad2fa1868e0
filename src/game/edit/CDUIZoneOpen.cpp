/*
 * Describes the context as one without fields of its own.
 */
#include "game/edit/CDUIZoneOpen.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDUIZoneOpen, Context)

void CDUIZoneOpen::InitZoneOpen(Row<DBC_ZoneList> zone) { NotBuilt(); }
