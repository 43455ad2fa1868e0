// Lets the player choose the part of a picture that becomes the profile photo or the guild's picture. Either the
// picture is moved, zoomed and turned under a fixed frame, or a frame moves over a fixed picture.
#pragma once

#include "ui/window/VtUIWindow.h"

class Picture;
class Texture;
class UIWidget;

class VtUIWindowPopupImageCrop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupImageCrop)

public:
    static constexpr int32_t SelectFrame = 1, DefaultRenderArea = 2;  // the values of CropType
    static constexpr int32_t StartTouchFrameCount = 3;

    // Set by the layout.
    Ref<Node> BGPanel, InvisiblePanel;  // hidden while a camera renders the cropped picture
    Ref<Picture> image;                 // the fixed picture, if CropType is SelectFrame
    Ref<Picture> image_RenderCropType;  // used if CropType is DefaultRenderArea: the player moves the picture
    Ref<UIWidget> SelectArea;           // the crop frame
    int32_t CropType = DefaultRenderArea;
    bool UseMipmap = false;  // large pictures are shrunk through their mipmaps

    // Opens the window with a picture, and takes ownership of the texture.
    void ShowImageCrop(const std::string& imgPath, Ref<Texture> texture);
    void SetCropType(int32_t type) { CropType = type; }
    void SetResizeType(int32_t type) { UseMipmap = type == 1; }
    // The crop frame's position and size on the screen, in pixels.
    Rect GetCropRect() const;

    void OnAwakeUI() override;
    void OnUpdateUI() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    void OnButton_Confirm();
    void OnButton_Rotation();
    void OnButton_Cancel() { CloseWindow(); }

protected:
    void OnDestroyed() override;

private:
    static Ref<Texture> HalveByMipmaps(const Texture& source);
    Routine _Shrink();
    void ShowPicture();

    bool MovesFrame() const { return CropType == SelectFrame; }
    void FollowTouches();
    void Move(glm::vec2 way);
    void Zoom(float amount);

    Rect GetCropPixels() const;
    Routine _Crop();
    void SetOthersVisible(bool isVisible);

    Ref<Texture> CurrentTex;  // owned
    std::string imgPath;
    glm::ivec2 minSize{100}, maxSize{0};
    int32_t WaitFrame = 0;  // frames since the current touch began
    float xRate = 1;        // the picture's width divided by its height
    int32_t turns = 0;      // clockwise, by 90 degrees each
};
