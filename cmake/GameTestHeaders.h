// These headers are precompiled for the game's tests. Nearly all these tests use the fixture in GameTest.h.
#pragma once

#include "cmake/GameHeaders.h"
#include "tests/game/GameTest.h"
