// One photo of a profile, large, with arrows to the others.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPopupPhotoPreview final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupPhotoPreview)

public:
    // Shows another player's photo. Its arrows call VtUIWindowPopupFriendProfile::MoveProfileFriendButton.
    void ShowFriendPhotoPreview(const Text& Url);
    // Takes over a picture that the server has accepted for one of the player's slots (see CDPopupProfile).
    void UpdateByChangeUrl(int32_t Idx, const Text& Url, bool IsMain);
};
