// Lets the player take a photo, or choose a picture from the device. Then opens the popup in which the player crops the
// picture.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowPopupPhotoSelect final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupPhotoSelect)

public:
    Ref<Node> CameraButton;  // hidden on devices without a camera

    void ShowPhotoSelect() { ShowWindow(); }
    // Called after an upload. Tells the player if it has failed.
    static void ProcessByAfterUpload(bool IsSuccess);

    void OnShowBefore() override;
    void OnHideAfter() override;

    void OnButton_Camera();
    void OnButton_SignUpPhoto();  // chooses a picture from the gallery
    void OnButton_Close() { CloseWindow(); }

private:
    static Routine _GetPicture(bool isFromCamera);

    bool IsButtonSignupPhoto = false;  // the gallery button was tapped; further taps are ignored
};
