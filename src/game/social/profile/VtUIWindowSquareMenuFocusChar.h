// The small menu beside another player's character: profile, walking there, emotions.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtObjectHandler;

class VtUIWindowSquareMenuFocusChar final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowSquareMenuFocusChar)

public:
    void Open(VtObjectHandler& obj, bool MoveTargetChar, bool isUniqueFriendChar);
};
