// Shows the names of the one or two colours of a piece of clothing or a dye.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDPopupColorInfo final : public Context {
    CLASS_TYPE(CDPopupColorInfo)

public:
    // A colour that is 0 or unknown is left out.
    explicit CDPopupColorInfo(int32_t colorId = 0, int32_t colorId_B = 0);

    OBSERVABLE(Text, ColorName, "")
    OBSERVABLE(Color, ColorValue, Color(0))
    OBSERVABLE(bool, IsShowColorB, false)
    OBSERVABLE(Text, ColorNameB, "")
    OBSERVABLE(Color, ColorValueB, Color(0))
    OBSERVABLE(bool, IsShowNumberIcon, false)
};

class VtUIWindowPopupColorInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupColorInfo)

public:
    void SetPopupColorInfo(const glm::vec3& uiWorldPos, int32_t colorId, int32_t colorId_B);
    void OnShowAfter() override;

    Ref<Node> m_TooltipWidget;  // placed at `point`, but kept on the screen

private:
    glm::vec3 point{0};
};
