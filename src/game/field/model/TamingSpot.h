#pragma once

#include <memory>

class CDFieldObject;

// Makes the record of a spot where the player can tame a pet. The record has no tile yet. The server doesn't know about
// these spots.
std::shared_ptr<CDFieldObject> MakeTamingSpot();
