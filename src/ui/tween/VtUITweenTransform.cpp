/*
 * Runs a transform or colour animation on a node from a copy of a record. Begin picks or adds a
 * tween component, copies the record, saves the node's state and shows the first pose; after that,
 * OnUpdate computes the values of the animated parts. Stopping and restoring find an animation by
 * the address of its original record. The getters and setters choose world or local space from the
 * copy, and colour goes to a target that is looked up when first needed and then kept.
 */
#include "ui/tween/VtUITweenTransform.h"

#include "engine/gfx/SpriteRenderer.h"
#include "engine/ui/UIWidget.h"

DESCRIBE(VtUITweenTransform, UITweener, FIELD(data))

VtUITweenTransform& VtUITweenTransform::Begin(Node& object, const VtUITweenTransformData& record, bool instant) {
    return Begin(object, record, instant, nullptr);
}

VtUITweenTransform& VtUITweenTransform::Begin(Node& object, const VtUITweenTransformData& record, bool instant,
                                              Callback<> finish) {
    // A plain tween on the same property would write over this one's values. Others keep running:
    // a record that animates only Pos leaves a ScaleTween alone.
    const auto stop = [&]<class T>(eCalculateType part, T* plain) {
        if (plain && Animates(record.calculateType, part)) plain->SetEnabled(false);
    };
    stop(eCalculateType::Pos, object.Get<PositionTween>());
    stop(eCalculateType::Rot, object.Get<RotationTween>());
    stop(eCalculateType::Scale, object.Get<ScaleTween>());

    VtUITweenTransform& tween = GetTweenTransform(object, record.Duration, record.calculateType);
    // Must come before SaveBeginValue, which reads worldSpacePos and worldSpaceRot from the copy
    // to choose the space of the saved values.
    tween.data.CopyTo(record, &object);
    tween.style = record.style;
    tween.duration = record.Duration;
    // Must come before Sample, which already changes the node.
    tween.SaveBeginValue(record);
    if (finish) {
        tween.onFinished.Clear();
        tween.onFinished.Add(std::move(finish));
    }
    const bool atOnce = instant || record.Duration <= 0;
    // Applies the start pose now, so that the node doesn't show its old pose until the first
    // update.
    if (record.calculateType != eCalculateType::None) tween.Sample(atOnce ? 1 : 0, atOnce);
    if (atOnce || record.calculateType == eCalculateType::None) tween.SetEnabled(false);
    return tween;
}

std::vector<VtUITweenTransform*> VtUITweenTransform::GetAll(const Node& object) {
    std::vector<VtUITweenTransform*> all;
    for (Component* component : object.GetComponents())
        if (component->GetType().Is(type)) all.push_back(static_cast<VtUITweenTransform*>(component));
    return all;
}

VtUITweenTransform* VtUITweenTransform::Find_SameType_TweenTransForm(const std::vector<VtUITweenTransform*>& components,
                                                                     eCalculateType wanted) {
    const auto found = std::find_if(components.begin(), components.end(),
                                    [&](auto* tween) { return tween->data.calculateType == wanted; });
    return found == components.end() ? nullptr : *found;
}

VtUITweenTransform& VtUITweenTransform::GetTweenTransform(Node& object, float duration, eCalculateType wanted) {
    const std::vector<VtUITweenTransform*> all = GetAll(object);
    // A tween with exactly this type is taken over even while it plays. Otherwise one that isn't
    // playing is used. If a Pos tween still runs, a Scale animation thus gets another component,
    // and both run side by side.
    VtUITweenTransform* tween = Find_SameType_TweenTransForm(all, wanted);
    if (!tween) {
        const auto idle = std::find_if(all.begin(), all.end(), [](auto* other) { return !other->IsEnabled(); });
        tween = idle == all.end() ? &object.Add<VtUITweenTransform>() : *idle;
    }
    InitByBegin(tween, duration);
    return *tween;
}

// Matches by address, so the tween of a second record with equal contents isn't stopped.
void VtUITweenTransform::StopLastData(const Node& object, const VtUITweenTransformData* record) {
    if (!record) return;
    for (VtUITweenTransform* tween : GetAll(object))
        if (tween->IsEnabled() && tween->LastBeginData() == record) tween->SetEnabled(false);
}

void VtUITweenTransform::StopSameType(const Node& object, const VtUITweenTransformData& record) {
    if (VtUITweenTransform* tween = Find_SameType_TweenTransForm(GetAll(object), record.calculateType))
        tween->SetEnabled(false);
}

bool VtUITweenTransform::IsTweenEnabled(const Node& object) {
    const VtUITweenTransform* tween = object.Get<VtUITweenTransform>();
    return tween && tween->IsEnabled();
}

bool VtUITweenTransform::ApplyBeginValue(const Node& object, const VtUITweenTransformData* record) {
    VtUITweenTransform* tween = object.Get<VtUITweenTransform>();
    if (tween) tween->LoadBeginValue(record);
    return tween != nullptr;
}

// Saves all four values, whatever the record animates, and LoadBeginValue writes all four back. A
// change that other code made to one of them in between is lost on restoring.
void VtUITweenTransform::SaveBeginValue(const VtUITweenTransformData& record) {
    SetLastBeginData(&record);
    beginPos = GetPosValue();
    beginRot = GetRotValue();
    beginScale = GetScaleValue();
    beginColor = GetColorValue();
}

void VtUITweenTransform::LoadBeginValue(const VtUITweenTransformData* record) {
    if (!record || LastBeginData() != record) return;
    SetPosValue(beginPos);
    SetRotValue(beginRot);
    SetScaleValue(beginScale);
    SetColorValue(beginColor);
}

void VtUITweenTransform::OnCreated() {
    style = data.style;
    duration = data.Duration;
}

void VtUITweenTransform::OnUpdate(float factor, bool) {
    style = data.style;
    duration = data.Duration;
    // The curve is applied after the easing: if Ease turns a factor of 0.5 into 0.25, the curve is
    // read at 0.25. An empty curve leaves the eased value as it is.
    const auto at = [factor](TweenMethod method, const Curve& curve) {
        const float eased = Ease(method, factor);
        return curve.IsEmpty() ? eased : curve.At(eased);
    };
    if (Animates(data.calculateType, eCalculateType::Pos)) SetPosValue(data.GetPos(at(data.posMethod, data.posCurve)));
    if (Animates(data.calculateType, eCalculateType::Scale))
        SetScaleValue(data.GetScale(at(data.scaleMethod, data.scaleCurve)));
    if (Animates(data.calculateType, eCalculateType::Rot)) SetRotValue(data.GetRot(at(data.rotMethod, data.rotCurve)));
    if (Animates(data.calculateType, eCalculateType::Color))
        SetColorValue(data.GetColor(at(data.colorMethod, data.colorCurve)));
}

glm::vec3 VtUITweenTransform::GetPosValue() const {
    return data.worldSpacePos ? GetNode().GetPosition() : GetNode().GetLocalPosition();
}

void VtUITweenTransform::SetPosValue(const glm::vec3& value) {
    if (data.worldSpacePos) return GetNode().SetPosition(value);
    // An anchored rectangle must be moved together with its anchors. Otherwise, the anchors would pull it back.
    UIRect* rect = GetNode().Get<UIRect>();
    // Move takes an offset: to get from a local x of 10 to a value of 15, it receives 5.
    if (rect && rect->IsAnchored() && rect->anchorUpdate == AnchorUpdate::OnUpdate)
        rect->Move(glm::vec2(value - GetNode().GetLocalPosition()));
    else
        GetNode().SetLocalPosition(value);
}

glm::quat VtUITweenTransform::GetRotValue() const {
    return data.worldSpaceRot ? GetNode().GetRotation() : GetNode().GetLocalRotation();
}

void VtUITweenTransform::SetRotValue(const glm::quat& value) {
    if (data.worldSpaceRot)
        GetNode().SetRotation(value);
    else
        GetNode().SetLocalRotation(value);
}

// The order decides what is coloured: the node's own widget, then a VtTweenTint, then a renderer,
// and a widget below the node only if none of these exists. Once found, the target is kept.
void VtUITweenTransform::FindColorTarget() {
    if (mWidget || mFieldColor || mRenderer) return;
    mWidget = GetNode().Get<UIWidget>();
    if (mWidget) return;
    // VtTweenTint isn't a Component, so the list is searched with dynamic_cast. The Ref also
    // receives the component that implements the tint.
    for (Component* component : GetNode().GetComponents())
        if (VtTweenTint* tint = dynamic_cast<VtTweenTint*>(component)) {
            mFieldColor = Ref<VtTweenTint>(tint, *component);
            return;
        }
    mRenderer = GetNode().Get<Renderer>();
    if (!mRenderer) mWidget = GetNode().GetBelow<UIWidget>(true);
}

Color VtUITweenTransform::GetColorValue() {
    FindColorTarget();
    if (mWidget) return mWidget->GetColor();
    if (mFieldColor) return mFieldColor->GetTintColor();
    if (mRenderer && mRenderer->GetType().Is(SpriteRenderer::type))
        return static_cast<SpriteRenderer&>(*mRenderer).GetColor();
    // Reading uses the shared material, but SetColorValue writes to the node's own one, so that
    // other objects with the same material keep their colour.
    if (const Ref<Material> material = mRenderer ? mRenderer->GetSharedMaterial() : nullptr)
        return material->GetColor();
    return {0, 0, 0, 1};
}

void VtUITweenTransform::SetColorValue(const Color& value) {
    FindColorTarget();
    if (mWidget)
        mWidget->SetColor(value);
    else if (mFieldColor)
        mFieldColor->SetTintColor(value);
    else if (mRenderer && mRenderer->GetType().Is(SpriteRenderer::type))
        static_cast<SpriteRenderer&>(*mRenderer).SetColor(value);
    else if (const Ref<Material> material = mRenderer ? mRenderer->GetOwnMaterial() : nullptr)
        material->SetColor(value);
}
