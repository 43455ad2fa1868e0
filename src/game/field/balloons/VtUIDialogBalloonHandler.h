// Lets an object on the field say its lines in balloons, one after the other, in a loop.
#pragma once

#include "ui/window/VtUIGlobalDialogMgr.h"

class VtUIDialogBalloonHandler final : public Component {
    CLASS_TYPE(VtUIDialogBalloonHandler)

public:
    // Set by the .template file.
    float StartWaitSeconds = 10;    // the pause before the first line, in every loop
    List<VtUIDialogData> TextList;  // a line's DisplayText may be the name of a translated text (Ref_UIString)

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Routine _Talk();

    RoutineHandle talk;
};
