/*
 * Opens the window for another player's photo without using the address it gets, and takes over no
 * changed picture from UpdateByChangeUrl.
 */
#include "game/timeline/images/VtUIWindowPopupPhotoPreview.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPopupPhotoPreview, VtUIWindow)

void VtUIWindowPopupPhotoPreview::ShowFriendPhotoPreview(const Text& Url) {
    NotBuilt();
    ShowWindow();  // says "Coming soon!"
}

void VtUIWindowPopupPhotoPreview::UpdateByChangeUrl(int32_t Idx, const Text& Url, bool IsMain) { NotBuilt(); }
