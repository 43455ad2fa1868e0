/*
 * Puts a name and a title into their two labels; one SetData call replaces both texts together.
 */
#include "game/quest/achievements/VtUIAchieveTitleCtrl.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIAchieveTitleCtrl, Component, FIELD(name), FIELD(title))

void VtUIAchieveTitleCtrl::SetData(const Text& nameText, const Text& titleText) {
    VtUtil::SetLabelText(name.Get(), nameText);
    VtUtil::SetLabelText(title.Get(), titleText);
}
