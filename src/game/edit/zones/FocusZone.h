#pragma once

#include <cstdint>

// Moves the camera to a zone. Does nothing when the loaded field doesn't have it.
void SetFocusZone(int32_t zoneId);
