// Asks the player whether to show something to his friends in the messenger: his title, a new level, or a photo of his
// room. What it shows comes from CDOrrinShare; VtPlatformMgr does the sharing.
//
//     window->ShowRoomSharePostFeed(resizer);                    // the photo, which the window releases
//     window->SetOrrinShare(eOrrinShareType::Room_Feed);
#pragma once

#include "generated/net/reward.h"
#include "ui/window/VtUIWindow.h"

class Picture;
class VtResizeTextureThread;
class VtUIMessageBox;
enum class Ref_MessageBox : int32_t;
enum class Type_MessageBoxResult : int32_t;
enum class eOrrinShareType : int32_t;

class VtUIWindowOrrinShare final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowOrrinShare)

public:
    Ref<Picture> m_RoomShareUITexture;

    void OnHideAfter() override;

    // Shows the window for this kind.
    void SetOrrinShare(eOrrinShareType kind);
    // Takes over the photo that the camera has made smaller.
    void ShowRoomSharePostFeed(std::shared_ptr<VtResizeTextureThread> photo);
    void ShowTitlePostBadge() {}
    void ShowLevelUpPostFeed() {}

    // ---- The player's buttons
    void OnButton_Share();
    void OnButton_CloseWindow() { CloseWindow(); }

    // What the server gives for it. The player is told; the window goes once he has read that.
    void ResponseOrrinShareReward(const Box<UserPromotionHistory>& given);

    eOrrinShareType m_CurrentShareType{};
    std::shared_ptr<VtResizeTextureThread> thread;
    Box<UserPromotionHistory> reward;

private:
    void RewardResult(Ref_MessageBox box, Type_MessageBoxResult result);
};
