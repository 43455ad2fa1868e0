// Where objects may stand.
#pragma once
#include "generated/net/field.h"

// Refuses a field's new layout if a new or moved object is where it can't be: off the grid, outside the open zones,
// over the edge of what it stands on, or on another object. Other objects may be misplaced, so that the player can
// still save. `zones` and the objects may be those of all fields.
void CheckPlaces(int32_t fieldId, int32_t fieldSeq, const List<UserZone>& zones, const List<UserFieldObject>& before,
                 const List<UserFieldObject>& after);
