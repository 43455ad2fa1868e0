// Plays a VtUITweenTransformData on a node. The node keeps its tween components, and uses them again for
// later animations.
//
//     VtUITweenTransform::Begin(icon, record, false, {this, &VtShop::OnIconArrived});
#pragma once

#include "ui/tween/VtUITweenTransformData.h"

class Renderer;
class UIWidget;

// The tint of an object in the game world. If one of the node's components implements this class, colour tweens change
// the tint, and not the colour of the renderer.
class VtTweenTint {
public:
    virtual ~VtTweenTint() = default;
    virtual Color GetTintColor() const = 0;
    virtual void SetTintColor(const Color& color) = 0;
};

class VtUITweenTransform final : public UITweener {
    CLASS_TYPE(VtUITweenTransform)

public:
    // Starts a tween and saves the node's current state for ApplyBeginValue. If `instant` is set or the duration is 0,
    // the end state is applied at once, and no callback runs.
    static VtUITweenTransform& Begin(Node& object, const VtUITweenTransformData& data, bool instant);
    // `finish` replaces the tween's old callbacks. If `finish` is null, the tween keeps its old callbacks and calls
    // them again.
    static VtUITweenTransform& Begin(Node& object, const VtUITweenTransformData& data, bool instant, Callback<> finish);

    // Returns the node's tween of this type. If there is none, reuses one of the node's other tweens that isn't
    // playing, or adds a new tween.
    static VtUITweenTransform& GetTweenTransform(Node& object, float duration, eCalculateType type);
    static VtUITweenTransform* Find_SameType_TweenTransForm(const std::vector<VtUITweenTransform*>& components,
                                                            eCalculateType type);
    // All tweens of a node, in the order of its components.
    static std::vector<VtUITweenTransform*> GetAll(const Node& object);

    // StopLastData stops the tweens that play `data`. StopSameType stops a tween with the type of `data`.
    static void StopLastData(const Node& object, const VtUITweenTransformData* data);
    static void StopSameType(const Node& object, const VtUITweenTransformData& data);
    static bool IsTweenEnabled(const Node& object);  // considers only the node's first tween
    // Restores the state that the node had before the animation `data`. Does nothing unless `data` is the last
    // animation that the node's first tween played. Returns false if the node has no tween.
    static bool ApplyBeginValue(const Node& object, const VtUITweenTransformData* data);

    // The tween's own copy of the data record that it plays.
    VtUITweenTransformData data{eCalculateType::None};
    // The record that was played last, or null if that record has been destroyed.
    const VtUITweenTransformData* LastBeginData() const { return mWeakLastBeginData.Get(); }
    void SetLastBeginData(const VtUITweenTransformData* record) { mWeakLastBeginData = record; }

    void SaveBeginValue(const VtUITweenTransformData& record);
    void LoadBeginValue(const VtUITweenTransformData* record);

    // The node's values. The position and the rotation are in world or local space, as `data` says. GetColorValue
    // returns black if the node has no colour.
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
