#include "game/social/profile/VtUIWindowPopupProfile.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPopupProfile, VtUIWindow)

void VtUIWindowPopupProfile::ReAlignName() { NotBuilt(); }
