// One photo of a profile, large, with arrows to the others.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPopupPhotoPreview final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupPhotoPreview)

public:
    // Shows another player's photo. Its arrows call VtUIWindowPopupFriendProfile::MoveProfileFriendButton.
    void ShowFriendPhotoPreview(const Text& Url);
};
