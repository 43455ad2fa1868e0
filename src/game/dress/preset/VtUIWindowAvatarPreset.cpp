/*
 * Builds the rows of the avatar list and decides when the window closes by itself. toDressId links
 * the steps: ShowForClothes sets it, the text, the highlight and the scroll position depend on it,
 * OnSwitched compares it with the new avatar, and OnHideAfter resets it.
 */
#include "game/dress/preset/VtUIWindowAvatarPreset.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/preset/VtUILayoutAvatarPresetSlot.h"
#include "game/dress/VtRequestAvatar.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/RowIndicator.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowAvatarPreset, VtUIWindow, FIELD(LayoutScroll), FIELD(About))

void VtUIWindowAvatarPreset::ShowForClothes(int32_t avatarId) {
    // Must be set before ShowWindow, because OnShowAfter picks the text and the highlighted row by
    // it.
    toDressId = avatarId;
    ShowWindow();
}

void VtUIWindowAvatarPreset::OnSwitched(int32_t avatarId) {
    if (avatarId == toDressId) CloseWindow();
}

void VtUIWindowAvatarPreset::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    VtUtil::SetLabelText(About.Get(), VtString::Get(toDressId != 0 ? Ref_UIString::Dsc_Avatar_To_Clothes
                                                                   : Ref_UIString::Dsc_Avatar_Preset));
    SetContext(CDAvatarPreset::Get());
    // With no avatars known, only the request goes out here and the list isn't built yet.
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
    // Otherwise the next ordinary opening would still highlight this avatar and close after a
    // switch to it.
    toDressId = 0;
    if (LayoutScroll) LayoutScroll->ClearLayout();
}

void VtUIWindowAvatarPreset::UpdateLayoutScrollView(bool showPosSave) {
    using SlotData = VtUILayoutAvatarPresetSlot::SlotData;
    if (!LayoutScroll) return;
    std::vector<std::shared_ptr<SlotData>> rows;
    for (const CDAvatarPreset::Avatar& avatar : CDAvatarPreset::Get()->GetListSortById()) {
        rows.push_back(std::make_shared<SlotData>(avatar));
        if (avatar->AvatarId == toDressId && !avatar->IsUse)
            rows.back()->IndicatorOption = eVtIndicatorOption::DespawnByTouch;
    }
    // A row without an avatar counts as locked, so its cell shows the price.
    if (CDAvatarPreset::Get()->GetNextExpandData()) rows.push_back(std::make_shared<SlotData>(nullptr));
    LayoutScroll->AutoSettingLayout(showPosSave, int(rows.size()), rows);
    LayoutScroll->RefreshScrollView(true);
    if (toDressId != 0)
        ScrollToFirst<SlotData>(LayoutScroll.Get(), [this](const SlotData& row) {
            // The row for the locked slot has no avatar, hence the null check.
            return row.Avatar && row.Avatar->AvatarId == toDressId;
        });
}
