/*
 * Works out how an animated node looks at a given progress, from the states in its record.
 * Rotation, scale and colour ask FindLeg for two neighbouring states and the progress between
 * them, while a position with Bezier control uses all four states at once. The getters read the
 * Trans nodes anew at each call, so the animation follows a Trans that moves. CopyTo can instead
 * fix the start at the state a node has when the record is copied.
 */
#include "ui/tween/VtUITweenTransformData.h"

#include "core/math/VtUtilCurve.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Angles.h"

// The values are sums of bits: Pos is 1, Rot 2, Scale 4 and Color 8, so Rot_Scale_Color is 2 + 4 +
// 8 = 14. They must match the enum, whose bits Animates tests.
ENUM_VALUES(eCalculateType, {"None", 0}, {"Pos", 1}, {"Rot", 2}, {"Pos_Rot", 3}, {"Scale", 4}, {"Pos_Scale", 5},
            {"Rot_Scale", 6}, {"Pos_Rot_Scale", 7}, {"Color", 8}, {"Pos_Color", 9}, {"Rot_Color", 10},
            {"Pos_Rot_Color", 11}, {"Scale_Color", 12}, {"Pos_Scale_Color", 13}, {"Rot_Scale_Color", 14},
            {"Pos_Rot_Scale_Color", 15})
ENUM_VALUES(eLerpType, {"Quaternion", 0}, {"Vector3", 1})
DESCRIBE(VtUITweenTransformUnit, void, FIELD(Trans), FIELD(Pos), FIELD(Angle), FIELD(Scale), FIELD(Color))
DESCRIBE(VtUITweenTransformData, Object, FIELD(aniName), FIELD(worldSpacePos), FIELD(worldSpaceRot),
         FIELD(lossyTolocalScale), FIELD(calculateType), FIELD(CurrentToFrom), FIELD(lerpType), FIELD(mFrom),
         FIELD(mTo), FIELD(style), FIELD(posMethod), FIELD(rotMethod), FIELD(scaleMethod), FIELD(colorMethod),
         FIELD(posCurve), FIELD(rotCurve), FIELD(scaleCurve), FIELD(colorCurve), FIELD(Duration),
         FIELD(IgnoreTimeScale), FIELD(useBezierControl), FIELD(mBezierControl0), FIELD(mBezierControl1))

glm::vec3 VtUITweenTransformUnit::GetPos(bool worldSpacePos) const {
    if (!Trans) return Pos;
    return (worldSpacePos ? Trans->GetPosition() : Trans->GetLocalPosition()) + Pos;
}

glm::vec3 VtUITweenTransformUnit::GetRot(bool worldSpaceRot) const {
    if (!Trans) return Angle;
    return (worldSpaceRot ? Angles::Of(Trans->GetRotation()) : Trans->GetLocalAngles()) + Angle;
}

glm::vec3 VtUITweenTransformUnit::GetScale(bool lossyTolocalScale) const {
    if (!Trans) return Scale;
    return lossyTolocalScale ? Trans->GetScale() : Trans->GetLocalScale();
}

VtUITweenTransformData::Leg VtUITweenTransformData::FindLeg(float factor) const {
    const auto leg = [](const VtUITweenTransformUnit& from, const VtUITweenTransformUnit& to, float part) {
        return Leg{from, to, std::clamp(part, 0.0f, 1.0f)};
    };
    if (!useBezierControl) return leg(mFrom, mTo, factor);
    // A factor of 0.5 falls in the middle part and gives (0.5 - 0.33) / 0.33, about 0.52 of the
    // way between the control states. The last part is 0.34 wide, so that a factor of 1 reaches
    // mTo.
    if (factor >= 0 && factor <= 0.33f) return leg(mFrom, mBezierControl0, factor / 0.33f);
    if (factor <= 0.66f) return leg(mBezierControl0, mBezierControl1, (factor - 0.33f) / 0.33f);
    return leg(mBezierControl1, mTo, (factor - 0.66f) / 0.34f);
}

glm::vec3 VtUITweenTransformData::GetPos(float factor) const {
    const glm::vec3 from = mFrom.GetPos(worldSpacePos), to = mTo.GetPos(worldSpacePos);
    if (!useBezierControl) return glm::mix(from, to, std::clamp(factor, 0.0f, 1.0f));
    return VtUtil::ComputeBezier4ToVec3(from, mBezierControl0.GetPos(worldSpacePos),
                                        mBezierControl1.GetPos(worldSpacePos), to, factor);
}

glm::quat VtUITweenTransformData::GetRot(float factor) const {
    const Leg leg = FindLeg(factor);
    const glm::vec3 from = leg.from.GetRot(worldSpaceRot), to = leg.to.GetRot(worldSpaceRot);
    // Mixing angles keeps the long way round: halfway from 0 to 350 degrees about one axis is 175.
    // The slerp below takes the short way of -10 degrees and is then at -5.
    if (lerpType == eLerpType::Vector3) return Angles::ToTurn(glm::mix(from, to, leg.factor));
    return glm::slerp(Angles::ToTurn(from), Angles::ToTurn(to), leg.factor);
}

glm::vec3 VtUITweenTransformData::GetScale(float factor) const {
    const Leg leg = FindLeg(factor);
    return glm::mix(leg.from.GetScale(lossyTolocalScale), leg.to.GetScale(lossyTolocalScale), leg.factor);
}

Color VtUITweenTransformData::GetColor(float factor) const {
    const Leg leg = FindLeg(factor);
    return glm::mix(leg.from.GetColor(), leg.to.GetColor(), leg.factor);
}

void VtUITweenTransformData::CopyTo(const VtUITweenTransformData& other, const Node* copyOwner) {
    *this = other;
    if (!other.CurrentToFrom || !copyOwner || other.mFrom.Trans) return;
    mFrom.Trans = nullptr;
    // The flags have just been copied from `other`, so the snapshot is in the space that the
    // getters expect. Without a Trans they return these values unchanged. The colour stays the
    // copied one.
    mFrom.Pos = worldSpacePos ? copyOwner->GetPosition() : copyOwner->GetLocalPosition();
    mFrom.Angle = worldSpaceRot ? Angles::Of(copyOwner->GetRotation()) : copyOwner->GetLocalAngles();
    mFrom.Scale = lossyTolocalScale ? copyOwner->GetScale() : copyOwner->GetLocalScale();
}
