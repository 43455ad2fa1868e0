/*
 * Keeps two colours apart and, whenever one is set, passes their product to the widget on the same
 * node, so that changing one never loses the other.
 */
#include "ui/widgets/VtUISpriteColors.h"

#include "engine/asset/Fields.h"
#include "engine/ui/UIWidget.h"

DESCRIBE(VtUISpriteColors, Component, FIELD(FirstColor), FIELD(SecondColor))

void VtUISpriteColors::SetFirstColor(const Color& color) {
    FirstColor = color;
    Apply();
}
void VtUISpriteColors::SetSecondColor(const Color& color) {
    SecondColor = color;
    Apply();
}
void VtUISpriteColors::Apply() {
    if (UIWidget* widget = Get<UIWidget>()) widget->SetColor(FirstColor * SecondColor);
}
