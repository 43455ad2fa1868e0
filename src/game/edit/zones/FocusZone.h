#pragma once

#include <cstdint>

class Node;

// Moves the camera to a zone. If the zone editor's list is enlarged, the zone appears above the list. Does nothing if
// the loaded field doesn't have the zone.
void SetFocusZone(int32_t zoneId);
void SetFocusZone(Node& zone);
