/*
 * Shows the lines of TextList one at a time in a balloon keyed by this component's id, from a
 * routine that runs while the component is enabled. Disabling stops the routine before removing
 * the balloon, as the stopped routine can no longer close it.
 */
#include "game/field/balloons/VtUIDialogBalloonHandler.h"

#include "engine/asset/Fields.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "ui/widgets/WidgetBindings.h"

DESCRIBE(VtUIDialogBalloonHandler, Component, FIELD(StartWaitSeconds), FIELD(TextList))

void VtUIDialogBalloonHandler::OnEnabled() {
    if (!TextList.empty()) talk = Start(_Talk());
}

void VtUIDialogBalloonHandler::OnDisabled() {
    talk.Stop();
    if (VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->RemoveBalloon(Ref_BalloonIconType::DIALOG, GetId());
}

Routine VtUIDialogBalloonHandler::_Talk() {
    const Ref<VtUIPanelFieldBalloon>& overlay = VtUIPanelFieldBalloon::instance;
    for (;;) {
        // Waits at least one frame per pass, so the loop still yields if every line is skipped and
        // the pauses are zero.
        do co_await NextFrame();
        while (!overlay);
        co_await Seconds(StartWaitSeconds);
        for (const List<VtUIDialogData> lines = TextList; const VtUIDialogData& line : lines) {
            if (!overlay || !overlay->AddDialogBalloon(*this, LocalizeFormat(line.DisplayText))) continue;
            co_await Seconds(line.DisplaySeconds);
            if (overlay) overlay->CloseBalloon(Ref_BalloonIconType::DIALOG, GetId());
            co_await Seconds(line.WaitSeconds);
        }
    }
}
