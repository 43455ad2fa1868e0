// The column of icons at the top left of the HUD. Each icon is bound to a flag of the player; the operations here set
// the flag and close the gaps.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIChildWidgetAlign;

class VtUIWindowPanelhudGroupLT final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPanelhudGroupLT)

public:
    void OnShowAfter() override;
    void OnUpdateUI() override;

    void ShowDailyMissionIcon(bool isShow);
    void ShowLoginBonusRetentionIcon(bool isShow);
    void ShowRetentionQuestIcon(bool isShow);
    void ReAlign();

    Ref<VtUIChildWidgetAlign> buttonAlign;
};
