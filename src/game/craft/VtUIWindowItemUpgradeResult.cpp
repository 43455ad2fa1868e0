/*
 * Registers the window for finished upgrades; a request to show a result reads no argument and
 * just calls NotBuilt.
 */
#include "game/craft/VtUIWindowItemUpgradeResult.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowItemUpgradeResult, VtUIWindow)

void VtUIWindowItemUpgradeResult::Request_ItemUpgradeResult(VtPlacementObject* object, Ref_CraftType craftType,
                                                            bool IsPass) {
    NotBuilt();
}
