/*
 * Fills the popup with an achievement's medal, name and description, plays a sound, and turns a
 * tap into a switch to the achievements window. VtUIAchieveAlarm shows the window first, then
 * calls SetData, and closes the window when its wait ends.
 */
#include "game/quest/achievements/VtUIWindowAchieveObtainPopup.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISound.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowAchieveObtainPopup, VtUIWindow, FIELD(ObtainDelay), FIELD(Sprite_Medal), FIELD(Label_name),
         FIELD(Label_des))
HANDLERS(VtUIWindowAchieveObtainPopup, HANDLER(OnClick))

void VtUIWindowAchieveObtainPopup::SetData(const CDAchievementInfo& info) {
    const Row<DBC_AchieveInfoTable> row = info.AchievementData();
    VtUtil::SetSpriteName(Sprite_Medal.Get(), row->IconId);
    VtUtil::SetLabelText(Label_name.Get(), row->GetAchieveName());
    VtUtil::SetLabelText(Label_des.Get(), row->GetAchieveDescription());
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound(eVtUISound::Show_Achieve_Ready);
    EventExecuteUpdateInfo();
}

void VtUIWindowAchieveObtainPopup::OnClick() {
    // After a tap the popup may be closed before the alarm's wait ends, so the alarm fetches it
    // through IfShown.
    CloseWindow();
    VtUIMode::Begin(eVtUIMode::Achievement, VtUIMode::useWindowTask);
}
