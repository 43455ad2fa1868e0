/*
 * Registers the reform window; its refresh after item changes just calls NotBuilt.
 */
#include "game/craft/VtUIWindowReformMake.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowReformMake, VtUIWindow)

void VtUIWindowReformMake::UpdateCraftingMakeWindow() { NotBuilt(); }
