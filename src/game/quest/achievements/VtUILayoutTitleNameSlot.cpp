/*
 * Fills a title's row from its AchievementRow when the list spawns it, and clears the indicator
 * when the list takes it back. CheckButtonUpdate compares the achievement's id with the TitleID in
 * the player's profile, and its overload switches the buttons and the mark. A tap goes through
 * Wear to the achievements window, which sends the request. The window can later call
 * CheckButtonUpdate on its rows to bring them in line with the profile.
 */
#include "game/quest/achievements/VtUILayoutTitleNameSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/AchievementRow.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtUIWindowAchievement.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "ui/layout/RowIndicator.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutTitleNameSlot, VtUILayoutDrawItem, FIELD(Slot_Body), FIELD(Label_Title), FIELD(Label_Info),
         FIELD(Sprite_Medal), FIELD(Sprite_Mark), FIELD(Btn_UseTitle), FIELD(Btn_UnUseTitle))
HANDLERS(VtUILayoutTitleNameSlot, HANDLER(OnClickUse), HANDLER(OnClickUnUse))

eVtLayoutSpawnResult VtUILayoutTitleNameSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    AchievementRow* data = GetDrawData<AchievementRow>();
    ShowIndicator(Slot_Body.Get(), TakeIndicator(data));
    if (!data) return eVtLayoutSpawnResult::None;
    const Row<DBC_AchieveInfoTable> row = data->info->AchievementData();
    VtUtil::SetSpriteName(Sprite_Medal.Get(), row->IconId);
    VtUtil::SetLabelText(Label_Title.Get(), row->GetTitleName());
    VtUtil::SetLabelText(Label_Info.Get(), row->GetAchieveDescription());
    CheckButtonUpdate();
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutTitleNameSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    ShowIndicator(Slot_Body.Get(), eVtIndicatorOption::None);
}

void VtUILayoutTitleNameSlot::CheckButtonUpdate() {
    const AchievementRow* data = GetDrawData<AchievementRow>();
    const CDUser* me = CDUser::Mine();
    // Without data or a player, the buttons keep their present state.
    if (data && me) CheckButtonUpdate(me->Profile->TitleID == data->info->m_AchievementId);
}

// Turns on one of the two buttons and turns off the other, so a row offers either wearing or
// taking off.
void VtUILayoutTitleNameSlot::CheckButtonUpdate(bool isUsing) {
    VtUtil::SetActive(Btn_UnUseTitle.Get(), isUsing);
    VtUtil::SetActive(Sprite_Mark.Get(), isUsing);
    VtUtil::SetActive(Btn_UseTitle.Get(), !isUsing);
}

// Asks the server to let the player wear this title, or no title. The row shows the change before the server has
// answered.
void VtUILayoutTitleNameSlot::Wear(bool isUsing) {
    const AchievementRow* data = GetDrawData<AchievementRow>();
    VtUIWindowAchievement* window = VtUIMode::WindowAchievementMain();
    if (!data || !window) return;
    window->SetUseAchieveTitle(isUsing ? data->info->m_AchievementId : 0);
    // Changes this row alone. A row whose title was worn before keeps its mark until
    // CheckButtonUpdate runs on it.
    CheckButtonUpdate(isUsing);
}
