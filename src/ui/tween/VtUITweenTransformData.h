// An animation of a node's position, rotation, scale or colour. It has a first and a last state, a duration and curves.
// Layouts hold these records, and VtUITweenTransform plays them.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/ui/Tween.h"

// One state of an animated node. If Trans is set, the state is relative to the node Trans.
struct VtUITweenTransformUnit {
    Ref<Node> Trans;
    glm::vec3 Pos{0};    // added to the position of Trans
    glm::vec3 Angle{0};  // in degrees, added to the angles of Trans
    glm::vec3 Scale{1};  // replaced by the scale of Trans if Trans is set
    ::Color Color{1};
    RECORD_TYPE(VtUITweenTransformUnit)

    glm::vec3 GetPos(bool worldSpacePos) const;
    glm::vec3 GetRot(bool worldSpaceRot) const;
    glm::vec3 GetScale(bool lossyTolocalScale) const;
    const ::Color& GetColor() const { return Color; }
    void CopyTo(const VtUITweenTransformUnit& other) { *this = other; }  // despite the name, copies from `other`
};

// Flags for the animated properties.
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

// How rotations are interpolated: by the shortest arc, or per Euler angle.
enum class eLerpType : int32_t { Quaternion = 0, Vector3 = 1 };
ENUM_TYPE(eLerpType)

// The base class of animation records. Unlike other Objects, records can be copied.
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
    bool lossyTolocalScale = false;  // takes the world scale of mFrom.Trans and mTo.Trans, not the local one
    eCalculateType calculateType = eCalculateType::Pos_Rot_Scale;
    bool CurrentToFrom = false;  // starts from the node's current place, rotation and scale, unless mFrom.Trans is set
    eLerpType lerpType = eLerpType::Vector3;
    VtUITweenTransformUnit mFrom, mTo;
    TweenStyle style = TweenStyle::Once;
    TweenMethod posMethod = TweenMethod::Linear, rotMethod = TweenMethod::Linear;
    TweenMethod scaleMethod = TweenMethod::Linear, colorMethod = TweenMethod::Linear;
    Curve posCurve = Curve::Linear(), rotCurve = Curve::Linear(), scaleCurve = Curve::Linear(),
          colorCurve = Curve::Linear();
    float Duration = 1;
    bool IgnoreTimeScale = true;
    // Adds two states between mFrom and mTo. For the position, they are the control points of a Bezier curve.
    bool useBezierControl = false;
    VtUITweenTransformUnit mBezierControl0, mBezierControl1;

    // The interpolated values. Only Bezier positions accept a `factor` below 0 or above 1.
    glm::vec3 GetPos(float factor) const;
    glm::quat GetRot(float factor) const;
    glm::vec3 GetScale(float factor) const;
    Color GetColor(float factor) const;
    // Copies `other`. If other.CurrentToFrom is true, the copy's animation starts from copyOwner's current state.
    void CopyTo(const VtUITweenTransformData& other, const Node* copyOwner);

private:
    // A part of the animation, from one state to the next. `factor` is the progress within this part.
    struct Leg {
        const VtUITweenTransformUnit &from, &to;
        float factor;
    };
    Leg FindLeg(float factor) const;
};
