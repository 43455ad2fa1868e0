/*
 * Turns bones toward a target by writing rotationIK and leaving `rotation` alone, so that each
 * frame starts from the unconstrained pose. Skeleton::UpdateWorldTransform brings the chain's
 * world values up to date before apply() reads them, and computes them again afterwards from the
 * new rotations. One bone needs only the angle to the target; two bones form a triangle with it.
 */
#include "engine/skeleton/Skeleton.h"

namespace VtSkel {

namespace {

float Atan2(float y, float x) { return float(std::atan2(double(y), double(x))); }

}  // namespace

IkConstraint::IkConstraint(const IkConstraintData& data, Skeleton& skeleton)
    : data(&data), bendDirection(data.bendDirection), mix(data.mix) {
    // Without a target `bones` stays empty, and apply() then does nothing.
    if (!data.target) return;
    target = skeleton.FindBone(data.target->name);
    for (const BoneData* bone : data.bones) bones.push_back(skeleton.FindBone(bone->name));
}

void IkConstraint::apply() {
    if (bones.size() == 1) apply(*bones[0], {target->worldX, target->worldY}, mix);
    if (bones.size() == 2) apply(*bones[0], *bones[1], {target->worldX, target->worldY}, bendDirection, mix);
}

void IkConstraint::apply(Bone& bone, glm::vec2 target, float alpha) {
    const float parentRotation = bone.data->inheritRotation && bone.parent ? bone.parent->worldRotation : 0;
    // Makes the world angle local: with the parent at 30 degrees and the target at 90, `aimed` is
    // 60. A rotation of 10 and an alpha of 0.5 then give 35.
    const float aimed = Atan2(target.y - bone.worldY, target.x - bone.worldX) * radDeg - parentRotation;
    bone.rotationIK = bone.rotation + (aimed - bone.rotation) * alpha;
}

void IkConstraint::apply(Bone& parent, Bone& child, glm::vec2 worldTarget, int bendDirection, float alpha) {
    if (alpha == 0) {
        child.rotationIK = child.rotation;
        parent.rotationIK = parent.rotation;
        return;
    }
    if (!child.parent) return;

    // worldToLocal returns nullopt for a bone whose scale is 0.
    const Bone* base = parent.parent;
    const std::optional<glm::vec2> localTarget = base ? base->worldToLocal(worldTarget) : worldTarget;
    const std::optional<glm::vec2> localChild =
        child.parent == &parent ? glm::vec2(child.x, child.y)
                                : parent.worldToLocal(child.parent->localToWorld({child.x, child.y}));
    if (!localTarget || !localChild) return;
    glm::vec2 target = *localTarget - glm::vec2(parent.x, parent.y);
    if (base) target *= glm::vec2(base->worldScaleX, base->worldScaleY);
    const glm::vec2 joint = *localChild * glm::vec2(parent.worldScaleX, parent.worldScaleY);

    // The child's origin may lie off the parent's x axis. This angle is taken from the parent's
    // rotation and added to the child's.
    const float offset = Atan2(joint.y, joint.x);
    const float upper = glm::length(joint), lower = child.data->length * child.worldScaleX;
    const float denominator = 2 * upper * lower;
    // If a length is about 0, there is no triangle to solve, so only the child turns.
    if (denominator < 0.0001f) {
        const float turn = Atan2(target.y, target.x) * radDeg - parent.rotation - child.rotation;
        child.rotationIK = child.rotation + turn * alpha;
        return;
    }

    // The law of cosines gives the bend at the joint.
    const float cos = std::clamp((glm::dot(target, target) - upper * upper - lower * lower) / denominator, -1.0f, 1.0f);
    // The clamp straightens the chain (1) for a target out of reach and folds it (-1) for one too
    // near. Lengths 3 and 4 with a target at distance 5 give cos = 0, a bend of 90 degrees; the
    // sign of bendDirection picks the side.
    const float childAngle = float(std::acos(double(cos))) * float(bendDirection);
    const float adjacent = upper + lower * cos, opposite = lower * float(std::sin(double(childAngle)));
    const float parentAngle =
        Atan2(target.y * adjacent - target.x * opposite, target.x * adjacent + target.y * opposite);
    parent.rotationIK = parent.rotation + WrapDegrees((parentAngle - offset) * radDeg - parent.rotation) * alpha;
    const float turn = WrapDegrees((childAngle + offset) * radDeg - child.rotation);
    // The two world rotations cancel out if the child hangs directly from the parent. Otherwise
    // they account for the bones in between.
    child.rotationIK = child.rotation + (turn + parent.worldRotation - child.parent->worldRotation) * alpha;
}

}  // namespace VtSkel
