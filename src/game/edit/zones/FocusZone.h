#pragma once

#include <cstdint>

class Node;

// Moves the camera to a zone, above the zone editor's list if this is enlarged. Does nothing when the loaded field
// doesn't have the zone.
void SetFocusZone(int32_t zoneId);
void SetFocusZone(Node& zone);
