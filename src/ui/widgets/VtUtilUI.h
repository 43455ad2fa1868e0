// Small helpers for nodes and widgets. They ignore null arguments, so callers need not check. For atlases see
// VtUtilAtlas.h; for animations and gauges, VtUtilTween.h.
#pragma once

#include "core/scene/VtUtilTree.h"
#include "engine/base/Geometry.h"

class Button;
class Label;
class Picture;
class PositionTween;
class ScaleTween;
class Sprite;
class Texture;
class Toggle;
class UIWidget;
class VtUIChildWidgetAlign;
class VtUISwipeToggle;
enum class TweenMethod : int32_t;
enum class TweenStyle : int32_t;

namespace VtUtil {

// Activates or deactivates a node, or a component's node.
void SetActive(const Component* component, bool active);
void SetActive(Node* object, bool active);
bool GetActive(const UIWidget* widget);  // whether the widget's node is active; ignores the node's ancestors
void SetEnable(Button* button, bool usable);
void SetToggle(Toggle* toggle, bool value);
void SetSwipeToggle(VtUISwipeToggle* toggle, bool value);
// Activates an aligner's first `count` children, deactivates the rest, and realigns.
void ReAlign(VtUIChildWidgetAlign* align, int count);

void SetLabelText(Label* label, const std::string& text);
// Sets the text of the first label on the node or below it.
void SetChildLabelText(const Node* object, const std::string& text);
void SetLabelColor(Label* label, const Color& color);
void SetLabelEffectColor(Label* label, const Color& color);
// Sets a widget's colour. If the widget has a VtUISpriteColors, calls its SetSecondColor instead.
void SetWidgetColor(UIWidget* widget, const Color& color);
// Fades a widget to a colour. If the widget is hidden or `instant` is true, changes the colour at once.
void FadeWidget(UIWidget& widget, const Color& color, float seconds, bool instant = false);
void SetTexture(Picture* picture, Ref<Texture> texture);
void SetSpriteName(Sprite* sprite, const std::string& name, bool makePixelPerfect = false);
void SetSpriteAmount(Sprite* sprite, float amount);  // the fill amount, 0 to 1
// Resizes a sprite to its picture's size, if the atlas has the picture.
void SetOrignSizeSprite(Sprite* sprite);

// Forces a new layout and redraw of a node's rectangle. If the node has no rectangle, updates the nearest rectangles
// below the node. Returns false if nothing was updated.
bool InvalidateUI(Node& node, bool includeChildren);
// Start a tween to a local position or scale.
PositionTween* BeginTweenPosition(Node* object, float duration, const glm::vec3& to, TweenMethod method,
                                  TweenStyle style);
ScaleTween* BeginTweenScale(Node* object, float duration, const glm::vec3& to, TweenMethod method, TweenStyle style);
// A node's scale relative to its UIRoot.
glm::vec3 GetRelativeScaleUIRoot(const Node* object);
// Converts a position in the game world to the UI position at which it appears.
glm::vec3 CalcWorldToWidget(const Node* object);
glm::vec3 CalcWorldToWidget(const glm::vec3& worldPosition);

// Reapply the draw order of effects (VtUIRenderQueueSetting).
void RenderQueueReSet(const Node* object);      // for the node and all nodes below it
void RenderQueueReSet(const UIWidget* widget);  // doesn't affect the nodes below the widget
// Draws the outline of the node's rectangle, or of all rectangles below the node, for debugging layouts.
void SetUIRectDebugMode(const Node* object, bool on, bool recursive);

}  // namespace VtUtil
