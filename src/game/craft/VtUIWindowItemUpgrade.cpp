/*
 * Registers the upgrade window under its own type; opening it and refreshing it after item changes
 * both just call NotBuilt.
 */
#include "game/craft/VtUIWindowItemUpgrade.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowItemUpgrade, VtUIWindow)

void VtUIWindowItemUpgrade::UpdateUIByItemChange() { NotBuilt(); }

void VtUIWindowItemUpgrade::OpenItemUpgradeUI(const std::shared_ptr<CDFieldObject>& object, bool IsOnlyUpdate) {
    NotBuilt();
}
