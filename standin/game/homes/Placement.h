// Where objects may stand.
#pragma once
#include "generated/net/field.h"

// Refuses a field's new layout when an object has come to a place where it can't be: off the grid, outside the open
// zones, over the edge of what it stands on, or on another object. One that is where it was before is never refused,
// so a player can save a home that has misplaced objects. `zones` and the objects may be those of all fields.
void CheckPlaces(int32_t fieldId, int32_t fieldSeq, const List<UserZone>& zones, const List<UserFieldObject>& before,
                 const List<UserFieldObject>& after);
