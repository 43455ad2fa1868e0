// Turns sprites gray and back on the word of a button or an animation, at once or some seconds later.
#pragma once

#include "engine/scene/Component.h"

class VtUIGrayscaleHandler final : public Component {
    CLASS_TYPE(VtUIGrayscaleHandler)

public:
    float WaitSeconds = 0;

    // The sprite on this object.
    void Self_GrayScale_On();
    void Self_GrayScale_Off();
    void Self_GrayScale_Toggle();
    // All sprites on it and below. Toggling goes by the object's own one.
    void All_GrayScale_On();
    void All_GrayScale_Off();
    void All_GrayScale_Toggle();

private:
    void Change(std::optional<bool> gray, bool all);
};

// Names a picture that lies in no atlas for the object that it sits on: the background of a field area's cut scene.
class VtUISetNonAtlasName final : public Component {
    CLASS_TYPE(VtUISetNonAtlasName)

public:
    std::string m_nonAtlasName;
};
