// Plays a VtUITweenTransformData on an object. Buttons, tween players and effects begin their animations here; an
// object keeps its tweens and uses them again.
//
//     VtUITweenTransform::Begin(icon, record, false, {this, &VtShop::OnIconArrived});
#pragma once

#include "ui/tween/VtUITweenTransformData.h"

class Label;
class Renderer;
class UIRect;
class UIWidget;

// What has a colour of its own besides widgets and renderers: the tint of a field object. Counts before the renderers.
class VtTweenTint {
public:
    virtual ~VtTweenTint() = default;
    virtual Color GetTintColor() const = 0;
    virtual void SetTintColor(const Color& color) = 0;
};

class VtUITweenTransform final : public UITweener {
    CLASS_TYPE(VtUITweenTransform)

public:
    // The object as it is now becomes its state to come back to. Instant, and without a duration, the end shows at once
    // and nobody is told. A given callback becomes the only one to be told of the end; without one they stay.
    static VtUITweenTransform& Begin(Node& object, const VtUITweenTransformData& data, bool instant);
    static VtUITweenTransform& Begin(Node& object, const VtUITweenTransformData& data, bool instant, Callback<> finish);

    // The object's tween for such a record, made ready for a new run: the one that animated the same last, or an idle
    // one, or a new one.
    static VtUITweenTransform& GetTweenTransform(Node& object, float duration, eCalculateType type);
    static VtUITweenTransform* Find_SameType_TweenTransForm(const std::vector<VtUITweenTransform*>& components,
                                                            eCalculateType type);
    // All of an object, in order.
    static std::vector<VtUITweenTransform*> GetAll(const Node& object);

    // Stops those that play this very record; or the first that animates the same.
    static void StopLastData(const Node& object, const VtUITweenTransformData* data);
    static void StopSameType(const Node& object, const VtUITweenTransformData& data);
    static bool IsTweenEnabled(const Node& object);
    // Puts the object back to what it was before the record began, if that was its last. False without a tween.
    static bool ApplyBeginValue(const Node& object, const VtUITweenTransformData* data);

    // What is being played: a copy, which may be changed meanwhile.
    VtUITweenTransformData data{eCalculateType::None};
    // The record that began last, while it exists.
    const VtUITweenTransformData* LastBeginData() const { return mWeakLastBeginData.Get(); }

    void SaveBeginValue(const VtUITweenTransformData& record);
    void LoadBeginValue(const VtUITweenTransformData* record);

    // The object's values in the space of the record. Its colour is that of the first there is: its widget, its tint,
    // its picture or material, a widget below it; black without any.
    glm::vec3 GetPosValue() const;
    void SetPosValue(const glm::vec3& value);
    glm::quat GetRotValue() const;
    void SetRotValue(const glm::quat& value);
    glm::vec3 GetScaleValue() const { return GetNode().GetLocalScale(); }
    void SetScaleValue(const glm::vec3& value) { GetNode().SetLocalScale(value); }
    Color GetColorValue();
    void SetColorValue(const Color& value);

protected:
    void OnCreated() override;
    void OnUpdate(float factor, bool isFinished) override;

private:
    void FindColorTarget();

    Ref<const VtUITweenTransformData> mWeakLastBeginData;
    glm::vec3 beginPos{0}, beginScale{1};
    glm::quat beginRot{1, 0, 0, 0};
    Color beginColor{0, 0, 0, 1};

    Ref<UIWidget> mWidget;
    Ref<VtTweenTint> mFieldColor;
    Ref<Renderer> mRenderer;
};
