/*
 * Registers the guild bench's reform list as a window whose one action ignores its arguments and
 * calls NotBuilt.
 */
#include "game/craft/VtUIWindowGuildReformSelect.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuildReformSelect, VtUIWindow)

void VtUIWindowGuildReformSelect::ShowReformSelectWindow(int32_t craftItemId,
                                                         std::shared_ptr<CDFieldObject> craftingObject) {
    NotBuilt();
}
