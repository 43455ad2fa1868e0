// A component that makes sprites gray or coloured, at once or after a delay. Buttons and animations call its functions.
#pragma once

#include "engine/scene/Component.h"

class VtUIGrayscaleHandler final : public Component {
    CLASS_TYPE(VtUIGrayscaleHandler)

public:
    float WaitSeconds = 0;

    // Change the sprite on this object.
    void Self_GrayScale_On();
    void Self_GrayScale_Off();
    void Self_GrayScale_Toggle();
    // Change all sprites in the subtree. Toggle makes them all gray if this node's sprite is coloured, and vice versa.
    void All_GrayScale_On();
    void All_GrayScale_Off();
    void All_GrayScale_Toggle();

private:
    void Change(std::optional<bool> gray, bool all);
};

// Names a picture that is in no atlas, such as the background of a field area's cut scene.
class VtUISetNonAtlasName final : public Component {
    CLASS_TYPE(VtUISetNonAtlasName)

public:
    std::string m_nonAtlasName;
};
