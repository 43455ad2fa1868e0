#include "game/dress/preset/VtUIWindowAvatarPreset.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/preset/VtUILayoutAvatarPresetSlot.h"
#include "game/dress/VtRequestAvatar.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowAvatarPreset, VtUIWindow, FIELD(LayoutScroll))

void VtUIWindowAvatarPreset::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDAvatarPreset::Get());
    if (CDAvatarPreset::Get()->AvatarDic().empty()) {
        VtTask::Request(VtRequest::_GetAvatarList());
    } else {
        CDAvatarPreset::Get()->UpdateAvatarExpandId();
        UpdateInfo();
    }
    if (VtObjectHandler* avatar = VtObjectHandler::UniqueRoomCharHandler.Get()) avatar->StopMove();
}

void VtUIWindowAvatarPreset::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (LayoutScroll) LayoutScroll->ClearLayout();
}

void VtUIWindowAvatarPreset::UpdateLayoutScrollView(bool showPosSave) {
    using SlotData = VtUILayoutAvatarPresetSlot::SlotData;
    if (!LayoutScroll) return;
    std::vector<std::shared_ptr<SlotData>> rows;
    for (const CDAvatarPreset::Avatar& avatar : CDAvatarPreset::Get()->GetListSortById())
        rows.push_back(std::make_shared<SlotData>(avatar));
    if (CDAvatarPreset::Get()->GetNextExpandData()) rows.push_back(std::make_shared<SlotData>(nullptr));
    LayoutScroll->AutoSettingLayout(showPosSave, int(rows.size()), rows);
    LayoutScroll->RefreshScrollView(true);
}
