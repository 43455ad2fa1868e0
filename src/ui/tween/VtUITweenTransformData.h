// What an animation of an object does: which of its place, turn, size and colour change, between which two states, how
// fast and along which curves. Layouts hold such records; VtUITweenTransform plays them.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/ui/Tween.h"

// One state of the object. With a reference object, place and turn count from there and the size is taken from it.
struct VtUITweenTransformUnit {
    Ref<Node> Trans;
    glm::vec3 Pos{0};
    glm::vec3 Angle{0};  // degrees
    glm::vec3 Scale{1};
    ::Color Color{1};
    RECORD_TYPE(VtUITweenTransformUnit)

    glm::vec3 GetPos(bool worldSpacePos) const;
    glm::vec3 GetRot(bool worldSpaceRot) const;
    glm::vec3 GetScale(bool lossyTolocalScale) const;
    const ::Color& GetColor() const { return Color; }
    void CopyTo(const VtUITweenTransformUnit& other) { *this = other; }  // takes over what the other has
};

// What changes; any of them together.
enum class eCalculateType : int32_t {
    None = 0,
    Pos = 1,
    Rot = 2,
    Pos_Rot = 3,
    Scale = 4,
    Pos_Scale = 5,
    Rot_Scale = 6,
    Pos_Rot_Scale = 7,
    Color = 8,
    Pos_Color = 9,
    Rot_Color = 10,
    Pos_Rot_Color = 11,
    Scale_Color = 12,
    Pos_Scale_Color = 13,
    Rot_Scale_Color = 14,
    Pos_Rot_Scale_Color = 15
};
ENUM_TYPE(eCalculateType)
constexpr bool Animates(eCalculateType type, eCalculateType part) { return (int(type) & int(part)) != 0; }

// How turns go between two states: angle by angle, or by the shortest way.
enum class eLerpType : int32_t { Quaternion = 0, Vector3 = 1 };
ENUM_TYPE(eLerpType)

// Lets a tween tell which record it plays, as long as that exists. A copy is another record.
class VtUITweenRecord : public Object {
protected:
    VtUITweenRecord() = default;
    VtUITweenRecord(const VtUITweenRecord&) : Object() {}
    VtUITweenRecord& operator=(const VtUITweenRecord&) { return *this; }
};

class VtUITweenTransformData : public VtUITweenRecord {
    CLASS_TYPE(VtUITweenTransformData)

public:
    VtUITweenTransformData() = default;
    explicit VtUITweenTransformData(eCalculateType type) : calculateType(type) {}

    std::string aniName;
    bool worldSpacePos = false;  // else local
    bool worldSpaceRot = false;
    bool lossyTolocalScale = false;  // of reference objects the size in the world is taken
    eCalculateType calculateType = eCalculateType::Pos_Rot_Scale;
    bool CurrentToFrom = false;  // begins with the object as it is, unless the start has a reference object
    eLerpType lerpType = eLerpType::Vector3;
    VtUITweenTransformUnit mFrom, mTo;
    TweenStyle style = TweenStyle::Once;
    TweenMethod posMethod = TweenMethod::Linear, rotMethod = TweenMethod::Linear;
    TweenMethod scaleMethod = TweenMethod::Linear, colorMethod = TweenMethod::Linear;
    Curve posCurve = Curve::Linear(), rotCurve = Curve::Linear(), scaleCurve = Curve::Linear(),
          colorCurve = Curve::Linear();
    float Duration = 1;
    bool IgnoreTimeScale = true;
    // The way leads by two more states: places along a curve, the rest from state to state.
    bool useBezierControl = false;
    VtUITweenTransformUnit mBezierControl0, mBezierControl1;

    // The states on the way. Only places on a curve go beyond 0 and 1.
    glm::vec3 GetPos(float factor) const;
    glm::quat GetRot(float factor) const;
    glm::vec3 GetScale(float factor) const;
    Color GetColor(float factor) const;
    // Takes over another record for an object that is about to be animated with it.
    void CopyTo(const VtUITweenTransformData& other, const Node* copyOwner);

private:
    // The two states between which a factor lies, and the factor between them.
    struct Leg {
        const VtUITweenTransformUnit &from, &to;
        float factor;
    };
    Leg FindLeg(float factor) const;
};
