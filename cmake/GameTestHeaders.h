// Precompiled for the tests of the game library: the library's own headers, and the fixture of nearly all these tests.
#pragma once

#include "cmake/GameHeaders.h"
#include "tests/game/GameTest.h"
