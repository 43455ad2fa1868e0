// The root component of everything drawn on the tile grid: placed objects, characters, areas and markers. It decides
// the order in which they are drawn.
#pragma once

#include "engine/scene/Component.h"

class VtFieldDepthChecker : public Component {
    CLASS_TYPE(VtFieldDepthChecker)

public:
    enum eSettingDepthOption : int32_t { Background = 1, Field = 2, CalculateLayerKind = 4, DynamicObject = 8 };
    // Asks for a depth sort in the next pass, or at once.
    static void SettingDepth(eSettingDepthOption option, const std::string& debugString = {}, bool immediate = false);
};
