// Precompiled for the tests of the game library: what it has, and the fixture that nearly all of them use.
#pragma once

#include "cmake/GameHeaders.h"
#include "tests/game/GameTest.h"
