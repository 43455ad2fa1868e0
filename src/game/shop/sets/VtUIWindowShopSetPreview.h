// A full-screen picture of a set, or of a home in a timeline post. The player can move and enlarge it.
#pragma once

#include "engine/ui/Touch.h"
#include "ui/window/VtUIWindow.h"

class Texture;
class UIWidget;
class VtUIUrlImageLoader;

class VtUIWindowShopSetPreview final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopSetPreview)

public:
    // Loads a set's picture from the image server and shows it.
    void SetPreviewWindow(const std::string& PreviewResUrlName);
    // Show a home's picture in its own proportions. The second overload loads it from the image server.
    void SetFieldImage(Ref<Texture> texture);
    void SetFieldImage(const std::string& address);
    void OnMovePreview(float dx, float dy);
    void OnScalePreview(float delta);
    void OnUpdateUI() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<VtUIUrlImageLoader> m_UrlLoader;  // shows the picture, which the player can move and enlarge
    Ref<UIWidget> Widget;                 // the picture's widget, which FitToScreen resizes
    int32_t SCALE_MIN_VALUE = 1, SCALE_MAX_VALUE = 5;
    int32_t MOVE_RANGE_X_VALUE = 500, MOVE_RANGE_Y_VALUE = 500;  // maximum offset at scale 1; twice as much at scale 2

private:
    void ShowWhole();
    void TakeProportions(Ref<Texture> picture);
    // Makes a home's picture as large as the screen allows. Called in each frame, since the window may be resized.
    void FitToScreen();

    glm::vec2 pictureSize{0};  // of a home's picture, in pixels
};

// The area of the preview that reacts to drags, pinches and the mouse wheel.
class VtUIShopSetPreviewCtrl final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUIShopSetPreviewCtrl)

public:
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float delta) override;

    float scrollWheelValue = 0.1f;  // the change of scale in each frame of a pinch; not used for the wheel
    float scrollWheelFactor = 1;

private:
    void OnFrame() override;

    float touchDist = 0;
};
