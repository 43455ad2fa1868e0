#include "game/devtools/overlays/CameraUIDevCtrl.h"

#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/field/camera/CameraCtrl.h"

DESCRIBE(CameraUIDevCtrl, Component, FIELD(slider_Zoom), FIELD(slider_Move), FIELD(slider_Buffer_X),
         FIELD(slider_Buffer_Y), FIELD(slider_Buffer_Speed), FIELD(label_Zoom_value), FIELD(label_Move_value),
         FIELD(label_Buffer_X_value), FIELD(label_Buffer_Y_value), FIELD(label_Buffer_Speed_value))

namespace {

constexpr float SpeedScale = 10;  // the highest zoom speed and drag speed that the sliders can set

void Show(const Ref<Slider>& slider, const Ref<Label>& label, float value, float scale = 1) {
    if (slider) slider->Set(value / scale, false);
    if (label) label->SetText(Format("{0}", value));
}

void Take(const Ref<Slider>& slider, const Ref<Label>& label, float& value, float scale = 1) {
    if (!slider || !label) return;
    value = slider->GetValue() * scale;
    label->SetText(Format("{0}", value));
}

}  // namespace

void CameraUIDevCtrl::OnFirstFrame() {
    const auto listen = [this](const Ref<Slider>& slider, void (CameraUIDevCtrl::*handler)()) {
        if (slider) slider->onChange.Add({this, handler});
    };
    listen(slider_Zoom, &CameraUIDevCtrl::OnChangeZoomSlider);
    listen(slider_Move, &CameraUIDevCtrl::OnChangeMoveSlider);
    listen(slider_Buffer_X, &CameraUIDevCtrl::OnChangeSlider_BufferX);
    listen(slider_Buffer_Y, &CameraUIDevCtrl::OnChangeSlider_BufferY);
    listen(slider_Buffer_Speed, &CameraUIDevCtrl::OnChangeSlider_BufferSpeed);
    init();
}

void CameraUIDevCtrl::init() {
    const CameraCtrl* camera = CameraCtrl::instance.Get();
    if (!camera) return;
    Show(slider_Zoom, label_Zoom_value, camera->m_ZoomSpeed, SpeedScale);
    Show(slider_Move, label_Move_value, camera->MoveSpeed, SpeedScale);
    Show(slider_Buffer_X, label_Buffer_X_value, camera->ZoomBuffer.x);
    Show(slider_Buffer_Y, label_Buffer_Y_value, camera->ZoomBuffer.y);
    Show(slider_Buffer_Speed, label_Buffer_Speed_value, camera->ZoomSpeed_Buffer_Out);
}

void CameraUIDevCtrl::OnChangeZoomSlider() {
    if (CameraCtrl::instance) Take(slider_Zoom, label_Zoom_value, CameraCtrl::instance->m_ZoomSpeed, SpeedScale);
}

void CameraUIDevCtrl::OnChangeMoveSlider() {
    if (CameraCtrl::instance) Take(slider_Move, label_Move_value, CameraCtrl::instance->MoveSpeed, SpeedScale);
}

void CameraUIDevCtrl::OnChangeSlider_BufferX() {
    if (CameraCtrl::instance) Take(slider_Buffer_X, label_Buffer_X_value, CameraCtrl::instance->ZoomBuffer.x);
}

void CameraUIDevCtrl::OnChangeSlider_BufferY() {
    if (CameraCtrl::instance) Take(slider_Buffer_Y, label_Buffer_Y_value, CameraCtrl::instance->ZoomBuffer.y);
}

void CameraUIDevCtrl::OnChangeSlider_BufferSpeed() {
    if (CameraCtrl::instance)
        Take(slider_Buffer_Speed, label_Buffer_Speed_value, CameraCtrl::instance->ZoomSpeed_Buffer_Out);
}
