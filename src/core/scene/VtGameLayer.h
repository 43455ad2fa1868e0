// The game's layers. Each camera draws only some layers. Template files contain the layers' names, such as "layer UI".
#pragma once

#include "engine/scene/Layers.h"

class VtGameLayer {
    static int Name(int layer, std::string_view name) {
        Layers::SetName(layer, name);
        return layer;
    }

public:
    static inline const int UI = Name(5, "UI");                // windows
    static inline const int UI_Common = Name(6, "UI_Common");  // message boxes, loading and other overlays
    static inline const int Splash = Name(7, "Splash");        // the logos, which stay while the login gets ready
    static inline const int Field = Name(8, "Field");
    static inline const int BuildObject = Name(9, "BuildObject");
    static inline const int Character = Name(10, "Character");
    static inline const int Outline = Name(11, "Outline");  // shown only while the player moves an object
};
