#pragma once

#include <memory>

class CDFieldObject;

// The record of a spot at which a pet can be tamed, still without a tile. The server knows nothing of these spots.
std::shared_ptr<CDFieldObject> MakeTamingSpot();
