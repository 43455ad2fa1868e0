// Checks where the objects of a field stand.
#pragma once
#include "generated/net/field.h"

// Refuses a field's new layout if a new or moved object stands at a forbidden place. The lists may also contain the
// zones and objects of other fields.
void CheckPlaces(int32_t fieldId, int32_t fieldSeq, const List<UserZone>& zones, const List<UserFieldObject>& before,
                 const List<UserFieldObject>& after);
