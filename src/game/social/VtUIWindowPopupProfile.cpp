/*
 * Describes the popup as a VtUIWindow; ReAlignName only calls NotBuilt.
 */
#include "game/social/VtUIWindowPopupProfile.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPopupProfile, VtUIWindow)

void VtUIWindowPopupProfile::ReAlignName() { NotBuilt(); }
