/*
 * Applies small changes to nodes and widgets, and does more than forward a call where layout,
 * tweens or coordinates are involved. The public functions that take a pointer test it and then do
 * nothing or return a neutral value: null, false, zero or a scale of 1. FadeWidget and
 * InvalidateUI take references and need a live object. Nothing is remembered here between calls.
 */
#include "ui/widgets/VtUtilUI.h"

#include "core/scene/VtCamera.h"
#include "core/scene/VtGameLayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Tween.h"
#include "engine/ui/UIRoot.h"
#include "ui/render/VtUIOrderSetting.h"
#include "ui/tween/VtUITweenTransform.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISpriteColors.h"
#include "ui/widgets/VtUISwipeToggle.h"

namespace VtUtil {

void SetActive(const Component* component, bool active) {
    if (component) component->GetNode().SetActive(active);
}
void SetActive(Node* object, bool active) {
    if (object) object->SetActive(active);
}
bool GetActive(const UIWidget* widget) { return widget && widget->GetNode().IsActive(); }

void SetEnable(Button* button, bool usable) {
    if (button) button->SetUsable(usable);
}
void SetToggle(Toggle* toggle, bool value) {
    if (toggle) toggle->SetValue(value);
}
void SetSwipeToggle(VtUISwipeToggle* toggle, bool value) {
    if (toggle) toggle->SetValue(value);
}

void ReAlign(VtUIChildWidgetAlign* align, int count) {
    const Ref<VtUIChildWidgetAlign> held(align);
    if (!align) return;
    const std::vector<Node*>& children = align->GetNode().GetChildren();
    // The loop runs over a copy of the children, so it stays valid if other code adds or removes
    // some while SetActive runs. For the same reason the aligner is tested again, through `held`,
    // before the final ReAlign.
    const std::vector<Ref<Node>> all(children.begin(), children.end());
    // With five children and a count of 3, children 0 to 2 are shown and 3 and 4 hidden. The cast
    // keeps the comparison signed, so a negative count hides all of them instead of turning into a
    // huge number.
    for (size_t i = 0; i < all.size(); ++i)
        if (all[i]) all[i]->SetActive(int(i) < count);
    if (held) held->ReAlign();
}

void SetLabelText(Label* label, const std::string& text) {
    if (label) label->SetText(text);
}
void SetChildLabelText(const Node* object, const std::string& text) {
    if (object) SetLabelText(object->GetBelow<Label>(), text);
}
void SetLabelColor(Label* label, const Color& color) {
    if (label) label->SetColor(color);
}
void SetLabelEffectColor(Label* label, const Color& color) {
    if (label) label->SetEffectColor(color);
}

void SetWidgetColor(UIWidget* widget, const Color& color) {
    if (!widget) return;
    if (VtUISpriteColors* colors = widget->Get<VtUISpriteColors>())
        colors->SetSecondColor(color);
    else
        widget->SetColor(color);
}

void FadeWidget(UIWidget& widget, const Color& color, float seconds, bool instant) {
    VtUITweenTransformData fade(eCalculateType::Color);
    // Starting from the present colour keeps a fade that interrupts another one from jumping.
    fade.mFrom.Color = widget.GetColor();
    fade.mTo.Color = color;
    fade.Duration = seconds;
    VtUITweenTransform::Begin(widget.GetNode(), fade, instant || !widget.GetNode().IsActiveInScene());
}

void SetTexture(Picture* picture, Ref<Texture> texture) {
    if (picture) picture->SetTexture(std::move(texture));
}

void SetSpriteName(Sprite* sprite, const std::string& name, bool makePixelPerfect) {
    if (!sprite) return;
    sprite->SetSpriteName(name);
    if (makePixelPerfect) sprite->MakePixelPerfect();
}
void SetSpriteAmount(Sprite* sprite, float amount) {
    if (sprite) sprite->SetFillAmount(amount);
}
void SetOrignSizeSprite(Sprite* sprite) {
    const SpriteData* picture = sprite ? sprite->GetSprite() : nullptr;
    if (!picture) return;
    // Dividing undoes the texture's reduction: a picture of 50 by 31 pixels at scale 0.5 gets the
    // size 100 by 62.
    const float scale = sprite->GetAtlas()->GetTextureScale();  // 0.5 if the texture has half the usual size
    sprite->SetSize(glm::ivec2(glm::round(glm::vec2(picture->width, picture->height) / scale)));
}

// Returns whether a UIRect was found. Lists call this for every cell, so the function allocates no memory.
static bool InvalidateBelow(Node& node, bool nearestOnly) {
    bool found = false;
    for (Node* child : node.GetChildren()) {
        UIRect* rect = child->Get<UIRect>();
        if (rect) rect->Invalidate(false);
        // With nearestOnly, each branch is followed only down to its first rectangle. The operator
        // |= doesn't short-circuit, so the remaining children are still visited after one was
        // found.
        if (!rect || !nearestOnly) found |= InvalidateBelow(*child, nearestOnly);
        found |= rect != nullptr;
    }
    return found;
}

bool InvalidateUI(Node& node, bool includeChildren) {
    UIRect* rect = node.Get<UIRect>();
    if (!rect) return InvalidateBelow(node, true);
    rect->Invalidate(false);
    if (includeChildren) InvalidateBelow(node, false);
    return true;
}

template <class T>
static T* BeginTween(Node* object, float duration, const glm::vec3& from, const glm::vec3& to, TweenMethod method,
                     TweenStyle style) {
    T& tween = UITweener::Begin<T>(*object, duration);
    tween.from = from;
    tween.to = to;
    tween.method = method;
    tween.style = style;
    if (duration > 0) return &tween;
    // With no duration, the end value (factor 1) is applied now and the tween is switched off.
    // This must come after the fields above are set, since Sample works with them. The caller
    // still gets the tween, not null.
    tween.Sample(1, true);
    tween.SetEnabled(false);
    return &tween;
}

PositionTween* BeginTweenPosition(Node* object, float duration, const glm::vec3& to, TweenMethod method,
                                  TweenStyle style) {
    if (!object) return nullptr;
    return BeginTween<PositionTween>(object, duration, object->GetLocalPosition(), to, method, style);
}
ScaleTween* BeginTweenScale(Node* object, float duration, const glm::vec3& to, TweenMethod method, TweenStyle style) {
    if (!object) return nullptr;
    return BeginTween<ScaleTween>(object, duration, object->GetLocalScale(), to, method, style);
}

glm::vec3 GetRelativeScaleUIRoot(const Node* object) {
    glm::vec3 scale(1);
    // The product stops before the UIRoot, whose own scale isn't counted. Scales of 0.5 on the
    // node and 3 on its parent give 1.5. Without a UIRoot, the walk goes up to the top of the
    // tree.
    for (; object && !object->Get<UIRoot>(); object = object->GetParent()) scale *= object->GetLocalScale();
    return scale;
}

glm::vec3 CalcWorldToWidget(const Node* object) {
    return object ? CalcWorldToWidget(object->GetPosition()) : glm::vec3(0);
}
// Goes through the viewport, which both cameras share: a point in the middle of the field camera's
// view lands in the middle of the UI camera's. Only x and y are kept, so the distance from the
// field camera doesn't become a depth in the UI. If either camera is missing, the result is zero,
// which a caller can't tell from a real position at the origin.
glm::vec3 CalcWorldToWidget(const glm::vec3& worldPosition) {
    const UICamera* interface = UICamera::FindForLayer(VtGameLayer::UI);
    if (!VtCamera::FieldCamera || !interface) return glm::vec3(0);
    const glm::vec3 seen = VtCamera::FieldCamera->WorldToViewport(worldPosition);
    return {glm::vec2(interface->GetCamera().ViewportToWorld(seen)), 0};
}

void RenderQueueReSet(const Node* object) {
    if (!object) return;
    for (VtUIRenderQueueSetting* setting : object->GetAllBelow<VtUIRenderQueueSetting>()) setting->RenderQueueReSet();
}
void RenderQueueReSet(const UIWidget* widget) {
    VtUIRenderQueueSetting* own = widget ? widget->Get<VtUIRenderQueueSetting>() : nullptr;
    if (own) own->RenderQueueReSet();
}

void SetUIRectDebugMode(const Node* object, bool on, bool recursive) {
    if (!object) return;
    if (UIRect* own = recursive ? nullptr : object->Get<UIRect>()) own->debug = on;
    if (!recursive) return;
    for (UIRect* rect : object->GetAllBelow<UIRect>()) rect->debug = on;
}

}  // namespace VtUtil
