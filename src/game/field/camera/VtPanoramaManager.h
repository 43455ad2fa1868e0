// The panorama mode hides the whole interface until the next touch. It comes on after a while without touches, or by a
// double tap on the ground.
#pragma once

#include <span>

#include "engine/ui/Touch.h"

enum class eVtWindowType : int32_t;
enum class ViewModeType : int32_t;

class VtPanoramaManager final : public Component {
    CLASS_TYPE(VtPanoramaManager)

public:
    static inline Ref<VtPanoramaManager> instance;  // null outside the scene MainRoom

    void SetStartPanorama();  // starts the countdown to the panorama mode
    void StopPanrama();       // stops the countdown
    void SetDisable();        // stops the countdown and ends the mode

    // PanoramaOn and PanoramaOn_DoubleClick only work while the player sees just the field and its HUD.
    void PanoramaOn(bool isDobleClick);
    void PanoramaOn_DoubleClick();
    void PanoramaOff();
    // Whether all windows on the screen, except those in `besides`, belong to the default mode.
    static bool IsDefaultUIGroup(std::span<const eVtWindowType> besides = {});

    float PanoramaDelay = 120;  // seconds without a touch; set by the .template file
    bool StartPanorama = false;
    bool onPanorama = false;
    Ref<Node> CaptureCamera;

private:
    void OnCreated() override;
    void OnFrame() override;
    bool CanBegin();
    void HideAll();

    double lastTouchTime = 0;  // the time from which PanoramaDelay is counted; usually the last touch
    bool isDobleClick = false;
    bool isModeCovered = false;  // whether to end eVtUIMode::HideAll as soon as no other mode covers it
    ViewModeType lastViewMode{};
};

// Begins the panorama mode on a double tap on the ground.
class VtRoomHudClickCtrl final : public Component, public TouchReceiver {
    CLASS_TYPE(VtRoomHudClickCtrl)

public:
    void OnPress(bool pressed) override;
    void OnDoubleClick() override;

private:
    glm::vec2 pressPos{0}, previousPressPos{0};
};
