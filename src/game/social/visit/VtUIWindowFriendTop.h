// The window at the top of the screen during a visit. It shows the host's face, name and level. For a few seconds, it
// also shows the host's message of the day.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIFace;
class VtUITweenAnimPlayer;

class VtUIWindowFriendTop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriendTop)

public:
    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // Shows the host's message of the day for TodayMsgShowTime seconds. A button calls this to show the message again.
    void OnTodayMessage();
    void OnClickProfile();

    // Set by the layout.
    float TodayMsgShowTime = 5;
    Ref<VtUITweenAnimPlayer> TodayMsg;
    Ref<VtUIFace> Face;

private:
    Routine CloseTodayMessage();
};
