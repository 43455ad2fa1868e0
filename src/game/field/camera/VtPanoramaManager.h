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
    static inline Ref<VtPanoramaManager> instance;  // null outside the field's scene

    // Start and stop the countdown to the panorama mode. SetDisable also ends the mode.
    void SetStartPanorama();
    void StopPanrama();
    void SetDisable();

    // The first two begin the mode, if the player sees just the field and its HUD. A double tap calls PanoramaOn(true).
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

    double lastTouchTime = 0;  // when the last touch, or the last change of the mode, was
    bool isDobleClick = false;
    bool isModeCovered = false;  // the panorama is off, but its window mode can't end while another one covers it
    ViewModeType lastViewMode{};
};

// Turns a double tap on the ground into the panorama mode. It lies on the object that gets the field's touches.
class VtRoomHudClickCtrl final : public Component, public TouchReceiver {
    CLASS_TYPE(VtRoomHudClickCtrl)

public:
    void OnPress(bool pressed) override;
    void OnDoubleClick() override;

private:
    glm::vec2 pressPos{0}, previousPressPos{0};
};
