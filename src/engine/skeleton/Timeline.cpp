/*
 * Finds the keys that apply at a time and writes their values into a skeleton's bones, slots, draw
 * order or IK constraints. Continuous values go through FindSegment, which turns the time into a
 * fraction between two keys and bends it by the key's curve; Apply then moves the current pose
 * toward the result by alpha. Attachments and flips use FindCrossedFrame instead, and events walk
 * over the keys passed. All searches rely on key times in ascending order. Because blending starts
 * from what the skeleton already holds, the order in which timelines are applied matters.
 */
#include "engine/skeleton/Timeline.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonMath.h"

namespace VtSkel {

namespace {
constexpr float afterAllKeys = 2147483648.0f;
}

// Rejecting zero frames lets the searches read frames[0] and GetEndTime read the last key without
// a check.
Timeline::Timeline(Kind kind, size_t frameCount, uint32_t stride)
    : kind(kind), frameCount(uint32_t(frameCount)), stride(stride), frames(frameCount * stride) {
    if (frameCount == 0) throw SkeletonException("A timeline needs at least one frame.");
}

void Timeline::SetValues(size_t frameIndex, std::initializer_list<float> values) {
    std::ranges::copy(values, &frames.at(frameIndex * stride));
}

// Binary search in which the key at `first` is never later than `time`. For keys at 0, 1 and 2 and
// the time 1.5, `first` moves to 1, then key 2 is too late, and the result is 1. Of several keys
// with equal times, the last one wins. The negated comparison also sends NaN to nullopt.
inline std::optional<size_t> Timeline::FindFrame(float time) const {
    if (!(time >= frames[0])) return std::nullopt;
    size_t first = 0;
    for (size_t count = GetFrameCount(); count > 1;) {
        const size_t half = count / 2;
        if (GetFrameTime(first + half) <= time) first += half;
        count -= half;
    }
    return first;
}

std::optional<size_t> Timeline::FindCrossedFrame(float lastTime, float time) const {
    if (lastTime > time) {
        // The animation has looped. If the new round hasn't reached a key yet, search the end of the previous round.
        if (time < frames[0])
            time = afterAllKeys;
        else
            lastTime = -1;
    }
    // A key exactly at lastTime counts too. With keys at 0.5 and 1, a loop from 0.9 to 0.1 finds
    // the key at 1, while a loop from 0.9 to 0.6 finds the key at 0.5.
    const std::optional<size_t> frame = FindFrame(time);
    return frame && GetFrameTime(*frame) >= lastTime ? frame : std::nullopt;
}

float* CurveTimeline::MakeCurve(size_t frameIndex) {
    // The first call allocates the curves of all keys. The new floats are zero, which equals
    // LINEAR, so keys without a curve of their own stay linear.
    curves.resize(GetFrameCount() * BEZIER_SIZE);
    return &curves.at(frameIndex * BEZIER_SIZE);
}

void CurveTimeline::SetLinear(size_t frameIndex) { *MakeCurve(frameIndex) = LINEAR; }

void CurveTimeline::SetStepped(size_t frameIndex) { *MakeCurve(frameIndex) = STEPPED; }

// Samples the Bezier curve at steps of a tenth, by forward differences.
void CurveTimeline::SetCurve(size_t frameIndex, float cx1, float cy1, float cx2, float cy2) {
    // The control points of a curve that runs from (0, 0) to (1, 1), with x as the share of time
    // and y as the share of change.
    const glm::vec2 first(cx1, cy1), second(cx2, cy2);
    const glm::vec2 square = second - 2.0f * first, cube = 3.0f * (first - second) + 1.0f;
    // The first step leads from the start to the point at 0.1. The powers of 0.1 are already
    // multiplied in: 3 * 0.1 for the linear term, 3 * 0.01 for the square and 0.001 for the cube.
    glm::vec2 step = first * 0.3f + square * 0.03f + cube * 0.001f;
    glm::vec2 stepChange = square * 0.06f + cube * 0.006f;
    glm::vec2 point = step;
    float* curve = MakeCurve(frameIndex);
    curve[0] = BEZIER;
    // Stores the points at 0.1 to 0.9. Both ends are left out, as GetCurvePercent supplies them.
    // `step` must change before `point` moves, because the first point already used the initial
    // step.
    for (size_t i = 1; i < BEZIER_SIZE; i += 2) {
        curve[i] = point.x;
        curve[i + 1] = point.y;
        step += stepChange;
        stepChange += cube * 0.006f;
        point += step;
    }
}

float CurveTimeline::GetCurvePercent(size_t frameIndex, float percent) const {
    if (curves.empty()) return percent;
    const float* curve = &curves[frameIndex * BEZIER_SIZE];
    if (curve[0] == LINEAR) return percent;
    if (curve[0] == STEPPED) return 0;
    size_t i = 1;
    while (i < BEZIER_SIZE && curve[i] < percent) i += 2;
    // Interpolates between the stored points around `percent`. Between (0.1, 0.3) and (0.2, 0.5),
    // a percent of 0.15 gives 0.4. The equality test below avoids a division by zero where two
    // points share the same x.
    const glm::vec2 from = i == 1 ? glm::vec2(0) : glm::vec2(curve[i - 2], curve[i - 1]);
    const glm::vec2 to = i == BEZIER_SIZE ? glm::vec2(1) : glm::vec2(curve[i], curve[i + 1]);
    return to.x == from.x ? from.y : from.y + (to.y - from.y) * (percent - from.x) / (to.x - from.x);
}

[[gnu::always_inline]] inline std::optional<CurveTimeline::Segment> CurveTimeline::FindSegment(float time) const {
    const std::optional<size_t> frame = FindFrame(time);
    if (!frame) return std::nullopt;
    const float *from = &frames[*frame * stride], *to = from + stride;
    // The last key has no successor. With both pointers on it, Value returns its values unchanged.
    if (to == frames.data() + frames.size()) return Segment{*frame, from, from, 0};
    // For keys at 1 and 3 and the time 1.5, this is 1 - (-1.5 / -2) = 0.25.
    const float percent = std::clamp(1 - (time - to[0]) / (from[0] - to[0]), 0.0f, 1.0f);
    return Segment{*frame, from, to, GetCurvePercent(*frame, percent)};
}

void RotateTimeline::Apply(Skeleton& skeleton, float, float time, FiredEvents*, float alpha) const {
    Bone* bone = skeleton.GetBone(boneIndex);
    const std::optional<Segment> keys = FindSegment(time);
    if (!bone || !keys) return;
    // Wrapping the difference turns the short way round: from 170 to -170 is a turn of 20, not
    // -340, so halfway the angle is 180. The blend below wraps for the same reason.
    const float angle = keys->from[1] + WrapDegrees(keys->to[1] - keys->from[1]) * keys->percent;
    bone->rotation += WrapDegrees(bone->data->rotation + angle - bone->rotation) * alpha;
}

void TranslateTimeline::Apply(Skeleton& skeleton, float, float time, FiredEvents*, float alpha) const {
    Bone* bone = skeleton.GetBone(boneIndex);
    const std::optional<Segment> keys = FindSegment(time);
    if (!bone || !keys) return;
    // The keys hold offsets from the setup pose, so a key of 0 leads back to the setup position.
    bone->x += (bone->data->x + keys->Value(1) - bone->x) * alpha;
    bone->y += (bone->data->y + keys->Value(2) - bone->y) * alpha;
}

void ScaleTimeline::Apply(Skeleton& skeleton, float, float time, FiredEvents*, float alpha) const {
    Bone* bone = skeleton.GetBone(boneIndex);
    const std::optional<Segment> keys = FindSegment(time);
    if (!bone || !keys) return;
    // A bone with a setup scale of 2 and a key value of 1.5 moves toward 3.
    bone->scaleX += (bone->data->scaleX * keys->Value(1) - bone->scaleX) * alpha;
    bone->scaleY += (bone->data->scaleY * keys->Value(2) - bone->scaleY) * alpha;
}

void ColorTimeline::Apply(Skeleton& skeleton, float, float time, FiredEvents*, float alpha) const {
    Slot* slot = skeleton.GetSlot(slotIndex);
    const std::optional<Segment> keys = FindSegment(time);
    if (!slot || !keys) return;
    // Unlike bone keys, color keys are absolute and ignore the setup pose.
    const Color color(keys->Value(1), keys->Value(2), keys->Value(3), keys->Value(4));
    slot->color = alpha < 1 ? slot->color + (color - slot->color) * alpha : color;
}

void AttachmentTimeline::SetFrame(size_t frameIndex, float time, std::string attachmentName) {
    // Comes first because it throws if the index is out of range, before the unchecked access
    // below.
    SetValues(frameIndex, {time});
    attachmentNames[frameIndex] = std::move(attachmentName);
}

void AttachmentTimeline::Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents*, float) const {
    Slot* slot = skeleton.GetSlot(slotIndex);
    const std::optional<size_t> frame = FindCrossedFrame(lastTime, time);
    if (!slot || !frame) return;
    // The key holds just a name, which the skeleton looks up anew each time, so shared timelines
    // work with different skins. Alpha is ignored, as a switch cannot be blended.
    slot->SetAttachment(skeleton.GetAttachment(slotIndex, attachmentNames[*frame]));
    skeleton.SettingAttachmentRendererObject(slotIndex);
}

void EventTimeline::SetFrame(size_t frameIndex, float time, Event event) {
    SetValues(frameIndex, {time});
    event.InitEventInfo();
    // Clones of the timeline share these events. Apply hands out raw pointers to them, so some
    // owner must outlive the list of fired events.
    events[frameIndex] = std::make_shared<const Event>(std::move(event));
}

void EventTimeline::Apply(Skeleton&, float lastTime, float time, FiredEvents* fired, float) const {
    if (!fired) return;
    const auto fire = [&](float after, float until) {
        const std::optional<size_t> passed = FindFrame(after);
        for (size_t i = passed ? *passed + 1 : 0; i < frames.size() && frames[i] <= until; ++i)
            fired->push_back(events[i].get());
    };
    // After a loop, this first fires the rest of the old round and then restarts at -1, so that a
    // key at 0 fires as well. With keys at 0, 0.5 and 0.9, going from 0.8 to 0.1 fires 0.9, then
    // 0.
    if (lastTime > time) fire(std::exchange(lastTime, -1), afterAllKeys);
    fire(lastTime, time);
}

void DrawOrderTimeline::SetFrame(size_t frameIndex, float time, std::vector<int> drawOrder) {
    SetValues(frameIndex, {time});
    drawOrderEntitys[frameIndex] = std::move(drawOrder);
}

void DrawOrderTimeline::Apply(Skeleton& skeleton, float, float time, FiredEvents*, float) const {
    const std::optional<size_t> frame = FindFrame(time);
    if (!frame) return;
    const std::vector<int>& order = drawOrderEntitys[*frame];
    // An empty order differs in size from the slots and so selects the setup order, as does an
    // order made for another number of slots.
    const bool setupOrder = order.size() != skeleton.slots.size();
    for (size_t i = 0; i < skeleton.slots.size(); ++i)
        skeleton.drawOrder[i] = &skeleton.slots[setupOrder ? i : size_t(order[i])];
}

void FFDTimeline::SetFrame(size_t frameIndex, float time, std::vector<float> vertices) {
    SetValues(frameIndex, {time});
    frameEntitys[frameIndex] = std::move(vertices);
}

void FFDTimeline::Apply(Skeleton& skeleton, float, float time, FiredEvents*, float alpha) const {
    Slot* slot = skeleton.GetSlot(slotIndex);
    if (!slot || !slot->GetAttachment() || slot->GetAttachment()->Name != attachmentName) return;
    const std::optional<Segment> keys = FindSegment(time);
    if (!keys) {
        // Before the first key there is no deform. The old values stay in the vector, but their
        // count is zero.
        slot->attachmentVerticesCount = 0;
        return;
    }
    const std::vector<float>& from = frameEntitys[keys->frameIndex];
    // Adds 1 for the next key, or 0 after the last key, where both pointers are equal.
    const std::vector<float>& to = frameEntitys[keys->frameIndex + (keys->to != keys->from)];
    std::vector<float>& vertices = slot->attachmentVertices;
    if (vertices.size() != from.size()) alpha = 1;  // the slot has no earlier deform to mix with
    vertices.resize(from.size());
    slot->attachmentVerticesCount = from.size();
    for (size_t i = 0; i < from.size(); ++i) {
        const float value = from[i] + (to[i] - from[i]) * keys->percent;
        vertices[i] = alpha < 1 ? vertices[i] + (value - vertices[i]) * alpha : value;
    }
}

void IkConstraintTimeline::Apply(Skeleton& skeleton, float, float time, FiredEvents*, float alpha) const {
    const std::optional<Segment> keys = FindSegment(time);
    if (size_t(ikConstraintIndex) >= skeleton.ikConstraints.size() || !keys) return;
    IkConstraint& constraint = skeleton.ikConstraints[size_t(ikConstraintIndex)];
    constraint.mix += (keys->Value(1) - constraint.mix) * alpha;
    // Taken from the earlier key without blending, since a value between -1 and 1 would be no
    // direction.
    constraint.bendDirection = int(keys->from[2]);
}

void FlipXTimeline::Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents*, float) const {
    Bone* bone = skeleton.GetBone(boneIndex);
    const std::optional<size_t> frame = FindCrossedFrame(lastTime, time);
    // Calls the virtual SetFlip, so FlipYTimeline reuses this whole method and changes just the
    // axis.
    if (bone && frame) SetFlip(*bone, frames[*frame * stride + 1] != 0);
}

void FlipXTimeline::SetFlip(Bone& bone, bool flip) const { bone.flipX = flip; }

void FlipYTimeline::SetFlip(Bone& bone, bool flip) const { bone.flipY = flip; }

}  // namespace VtSkel
