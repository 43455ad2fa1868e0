// A developer's panel whose sliders tune the field camera while the game runs.
#pragma once

#include "engine/scene/Component.h"

class Label;
class Slider;

class CameraUIDevCtrl final : public Component {
    CLASS_TYPE(CameraUIDevCtrl)

public:
    // Shows the camera's present values.
    void init();

    void OnChangeZoomSlider();
    void OnChangeMoveSlider();
    void OnChangeSlider_BufferX();
    void OnChangeSlider_BufferY();
    void OnChangeSlider_BufferSpeed();

    // Set by the layout.
    Ref<Slider> slider_Zoom, slider_Move, slider_Buffer_X, slider_Buffer_Y, slider_Buffer_Speed;
    Ref<Label> label_Zoom_value, label_Move_value, label_Buffer_X_value, label_Buffer_Y_value, label_Buffer_Speed_value;

private:
    void OnFirstFrame() override;
};
