// The panorama mode: the windows hide and the camera roams the field until the next touch.
#pragma once

#include "engine/scene/Component.h"

class VtPanoramaManager final : public Component {
    CLASS_TYPE(VtPanoramaManager)

public:
    static inline Ref<VtPanoramaManager> instance;  // null outside the field's scene

    void PanoramaOff();

private:
    void OnCreated() override { instance = this; }
};
