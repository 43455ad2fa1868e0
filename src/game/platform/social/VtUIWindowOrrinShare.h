// Asks whether to share the player's title, a new level or a photo of the room with messenger friends. Its data comes
// from CDOrrinShare; VtPlatformMgr does the sharing.
//
//     window->ShowRoomSharePostFeed(resizer);                    // the window deletes the photo when it closes
//     window->SetOrrinShare(eOrrinShareType::Room_Feed);
#pragma once

#include "generated/net/reward.h"
#include "ui/window/VtUIWindow.h"

class Picture;
class VtResizeTextureThread;
enum class Ref_MessageBox : int32_t;
enum class Type_MessageBoxResult : int32_t;
enum class eOrrinShareType : int32_t;

class VtUIWindowOrrinShare final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowOrrinShare)

public:
    Ref<Picture> m_RoomShareUITexture;

    void OnHideAfter() override;

    // Shows the window with the question for this kind of share.
    void SetOrrinShare(eOrrinShareType kind);
    // Takes ownership of the camera's resized photo.
    void ShowRoomSharePostFeed(std::shared_ptr<VtResizeTextureThread> photo);
    void ShowTitlePostBadge() {}
    void ShowLevelUpPostFeed() {}

    void OnButton_Share();
    void OnButton_CloseWindow() { CloseWindow(); }

    // Shows the server's reward for sharing. The window closes once the player has read the message.
    void ResponseOrrinShareReward(const Box<UserPromotionHistory>& given);

    eOrrinShareType m_CurrentShareType{};
    std::shared_ptr<VtResizeTextureThread> thread;
    Box<UserPromotionHistory> reward;

private:
    void RewardResult(Ref_MessageBox box, Type_MessageBoxResult result);
};
