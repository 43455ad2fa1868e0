// Covers the screen while the field is rebuilt, after a room and the home have swapped their furniture.
// The window shows the room's icon and a two-second timer. It closes when the time is over and the field is ready.
#pragma once

#include "core/state/ScreenLock.h"
#include "ui/window/VtUIWindow.h"

class ProgressBar;
class Sprite;

class VtUIWindowRoomSwapLoading final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomSwapLoading)

public:
    // Set by the layout.
    float m_duration = 2;  // seconds
    Ref<Sprite> m_RoomIcon;
    Ref<ProgressBar> m_Progress;
    Ref<Node> m_tween;  // rotating rays of light, shown while the field is rebuilt

    // Shows the window. Call this after the home's data has changed. The screen stays locked until the window closes.
    void ShowRoomSwapLoading(int32_t roomFieldId, ScreenLock lock);
    bool isRemainTime() const { return m_time < m_duration; }

    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;
    void OnDestroyUI() override;

private:
    Routine _Swap();

    ScreenLock input;
    float m_time = 0;
};
