/*
 * Two tooltips that follow a target node and stay within the panel around it. Each ShowTooltipInfo
 * fills in the text and stores the panel before it shows the window, because OnShowAfter needs the
 * panel to move the tooltip. The first tooltip also keeps its avatar while it is open, so that its
 * button can pass the avatar on to the ship's window.
 */
#include "game/pet/expedition/VtUIWindowVoyageTooltip.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "game/dress/CDAvatar.h"
#include "game/pet/expedition/VtUIWindowVoyageMain.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowVoyageTooltip, VtUIWindowToolTip, FIELD(m_name))
HANDLERS(VtUIWindowVoyageTooltip, HANDLER(OnButton_Info))
DESCRIBE(VtUIWindowVoyageTooltipBuff, VtUIWindowToolTip, FIELD(noBuff), FIELD(buffLabels))

static constexpr eVtUITooltipOption Placement =
    eVtUITooltipOption::TouchHider | eVtUITooltipOption::Pivot | eVtUITooltipOption::RestrictInCamera;

void VtUIWindowVoyageTooltip::ShowTooltipInfo(std::shared_ptr<CDAvatar> avatar, Node& target) {
    VtUtil::SetLabelText(m_name.Get(), avatar->AvatarName());
    mPet = std::move(avatar);
    list = target.GetAbove<Panel>();
    SetFollowTrans(target, Placement, Pivot::Center);
    ShowWindow();
    EventExecuteUpdateInfo();
}

void VtUIWindowVoyageTooltip::OnButton_Info() {
    // Keeps a reference of its own, because OnHideBefore clears mPet when the tooltip closes.
    const std::shared_ptr<CDAvatar> sailor = mPet;
    CloseWindow();
    if (VtUIWindowVoyageMain* ship = sailor ? VtUIMode::WindowVoyageMain().Get() : nullptr) ship->GoDress(*sailor);
}

void VtUIWindowVoyageTooltip::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    KeepWithin(list.Get());  // called here because a hidden tooltip has no size
}

void VtUIWindowVoyageTooltip::OnHideBefore() {
    VtUIWindowToolTip::OnHideBefore();
    mPet = nullptr;
}

void VtUIWindowVoyageTooltipBuff::ShowTooltipInfo(Node& target, const std::vector<Text>& names) {
    VtUtil::SetActive(noBuff.Get(), names.empty());
    // The layout sets how many names fit. With four labels and two names, the last two labels are
    // hidden; names beyond the last label aren't shown.
    for (size_t i = 0; i < buffLabels.size(); ++i) {
        VtUtil::SetActive(buffLabels[i].Get(), i < names.size());
        if (i < names.size()) VtUtil::SetLabelText(buffLabels[i].Get(), names[i]);
    }
    list = target.GetAbove<Panel>();
    SetFollowTrans(target, Placement, Pivot::Center);
    ShowWindow();
}

// Resizes the tooltip to fit its text, and then moves it so that it stays within the avatar list.
void VtUIWindowVoyageTooltipBuff::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    EventExecuteUpdateInfo();
    KeepWithin(list.Get());
}
