// The base of a test's own message boxes. While it lives, it gets all boxes that the game wants to show.
#pragma once

#include "core/HookOverride.h"
#include "data/text/VtString.h"

class FakeMessageBoxes : public MessageBoxes {
    HookOverride hook{Hooks::messageBoxes, [this] { return this; }};
};
