// Covers the field while two rooms swap their contents. It shows the new room and a two-second bar, and closes when the
// bar is full and the field is rebuilt.
//
//     VtUIMode::WindowRoomSwapLoading()->ShowRoomSwapLoading(reply);      // the server has agreed
#pragma once

#include "ui/window/VtUIWindow.h"

class ProgressBar;
class Sprite;
struct SwapZoneRes;

class VtUIWindowRoomSwapLoading final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomSwapLoading)

public:
    // Set by the layout.
    float m_duration = 2;  // seconds
    Ref<Sprite> m_RoomIcon;
    Ref<ProgressBar> m_Progress;
    Ref<Node> m_tween;  // shown when the swap is done

    // Nothing happens without a reply.
    void ShowRoomSwapLoading(std::shared_ptr<const SwapZoneRes> res);
    // The developer mode's version: applySwap applies its reply.
    void ShowRoomSwapLoading(int32_t roomFieldId, std::function<void()> applySwap);
    bool isRemainTime() const { return m_time < m_duration; }

    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;
    void OnDestroyUI() override;

private:
    Routine _Swap();

    std::function<void()> applySwap;  // of the last reply
    float m_time = 0;
};
