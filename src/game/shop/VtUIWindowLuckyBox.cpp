/*
 * Answers both the refill of the list and the focus on a box with NotBuilt.
 */
#include "game/shop/VtUIWindowLuckyBox.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowLuckyBox, VtUIWindow)

void VtUIWindowLuckyBox::UpdateLayoutScroll() { NotBuilt(); }

void VtUIWindowLuckyBox::FocusIndicatorByLuckyBoxID(int32_t boxId, eVtIndicatorOption option) { NotBuilt(); }
