// Small things that windows, lists and pools do with objects and widgets, hundreds of times for each window. What is
// missing is passed over, so nobody asks first. Atlases: see VtUtilAtlas.h. Animations and gauges: VtUtilTween.h.
#pragma once

#include "core/VtUtilTree.h"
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

// ---- Whether it is there

// Switches an object, or that of a component.
void SetActive(const Component* component, bool active);
void SetActive(Node* object, bool active);
bool GetActive(const UIWidget* widget);  // its object's own switch
void SetEnable(Button* button, bool usable);
void SetToggle(Toggle* toggle, bool value);
void SetSwipeToggle(VtUISwipeToggle* toggle, bool value);
// Has the first objects below an aligner on, the others off, and puts them in order.
void ReAlign(VtUIChildWidgetAlign* align, int count);

// ---- What it shows

void SetLabelText(Label* label, const std::string& text);
// Of the first label on the object or below it.
void SetChildLabelText(const Node* object, const std::string& text);
void SetLabelColor(Label* label, const Color& color);
void SetLabelEffectColor(Label* label, const Color& color);
// A widget with a tint of its own (VtUISpriteColors) keeps that.
void SetWidgetColor(UIWidget* widget, const Color& color);
// Fades a widget to a colour. At once where it can't be seen.
void FadeWidget(UIWidget& widget, const Color& color, float seconds, bool instant = false);
void SetTexture(Picture* picture, Ref<Texture> texture);
void SetSpriteName(Sprite* sprite, const std::string& name, bool makePixelPerfect = false);
void SetSpriteAmount(Sprite* sprite, float amount);  // filled so far, 0 to 1
// As large as its picture in the atlas, if that has it.
void SetOrignSizeSprite(Sprite* sprite);

// ---- Where it is

// Has the object's rectangle find its place and be drawn anew, with all below it if wanted; or, where it has none, the
// nearest ones below it. False when there is none at all.
bool InvalidateUI(Node& node, bool includeChildren);
// Begins the object's tween to a local place or scale.
PositionTween* BeginTweenPosition(Node* object, float duration, const glm::vec3& to, TweenMethod method,
                                  TweenStyle style);
ScaleTween* BeginTweenScale(Node* object, float duration, const glm::vec3& to, TweenMethod method, TweenStyle style);
// How much larger an object is than the units of the interface.
glm::vec3 GetRelativeScaleUIRoot(const Node* object);
// Where something of the field is seen, as a place among the widgets.
glm::vec3 CalcWorldToWidget(const Node* object);
glm::vec3 CalcWorldToWidget(const glm::vec3& worldPosition);

// Effects and figures among the widgets take their place in the order of drawing anew: all below an object, or the
// widget's own.
void RenderQueueReSet(const Node* object);
void RenderQueueReSet(const UIWidget* widget);
// Draws the outline of the object's rectangle, or of all below it, for those who work on layouts.
void SetUIRectDebugMode(const Node* object, bool on, bool recursive);

}  // namespace VtUtil
