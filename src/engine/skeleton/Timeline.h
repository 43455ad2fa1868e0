// A timeline holds the keys of one animated property. It stores no state, so many skeletons can share it. If a skeleton
// lacks the timeline's bone, slot or constraint, Apply does nothing.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/skeleton/Event.h"

namespace VtSkel {

class Bone;
class Skeleton;

using FiredEvents = std::vector<const Event*>;

class Timeline {
public:
    // The kinds of timelines, in the order in which an animation applies them.
    enum class Kind : uint8_t {
        Rotate,
        Translate,
        Scale,
        Color,
        Attachment,
        Event,
        DrawOrder,
        FFD,
        IkConstraint,
        FlipX,
        FlipY
    };

    virtual ~Timeline() = default;
    virtual std::shared_ptr<Timeline> MakeClone() const = 0;

    // Poses the skeleton for `time`. `alpha` is the weight of the new pose, from 0 to 1. Attachments, flips and events
    // apply only at keys between `lastTime` and `time`. After a loop, `lastTime` is greater than `time`.
    virtual void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const = 0;

    size_t GetFrameCount() const { return frameCount; }
    float GetFrameTime(size_t frameIndex) const { return frames[frameIndex * stride]; }
    float GetEndTime() const { return frames[frames.size() - stride]; }

    const Kind kind;

protected:
    // Each key consists of `stride` floats. The first float is the key's time. Throws if `frameCount` is 0.
    Timeline(Kind kind, size_t frameCount, uint32_t stride);
    Timeline(const Timeline&) = default;

    void SetValues(size_t frameIndex, std::initializer_list<float> values);
    // The last key at or before a time, or nullopt if the first key is later.
    std::optional<size_t> FindFrame(float time) const;
    // The last key between lastTime and time, if any.
    std::optional<size_t> FindCrossedFrame(float lastTime, float time) const;

    const uint32_t frameCount, stride;
    std::vector<float> frames;
};

// A timeline whose values move from key to key: evenly, in a step, or along a Bezier curve.
class CurveTimeline : public Timeline {
public:
    static constexpr float LINEAR = 0, STEPPED = 1, BEZIER = 2;
    static constexpr size_t BEZIER_SEGMENTS = 10, BEZIER_SIZE = BEZIER_SEGMENTS * 2 - 1;

    // Set how the value moves from a key to the next one.
    void SetLinear(size_t frameIndex);
    void SetStepped(size_t frameIndex);
    void SetCurve(size_t frameIndex, float cx1, float cy1, float cx2, float cy2);
    // Returns the fraction by which the value has changed when `percent` (0 to 1) of the time to the next key has
    // passed.
    float GetCurvePercent(size_t frameIndex, float percent) const;

protected:
    using Timeline::Timeline;

    // The keys before and after a time. After the last key, `from` and `to` both point to the last key.
    struct Segment {
        size_t frameIndex;
        const float *from, *to;
        float percent;
        float Value(size_t position) const { return from[position] + (to[position] - from[position]) * percent; }
    };
    std::optional<Segment> FindSegment(float time) const;

private:
    float* MakeCurve(size_t frameIndex);

    std::vector<float> curves;  // each key's curve: a type and nine points; empty if all curves are linear
};

class RotateTimeline final : public CurveTimeline {
public:
    explicit RotateTimeline(size_t frameCount) : CurveTimeline(Kind::Rotate, frameCount, 2) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<RotateTimeline>(*this); }
    void SetFrame(size_t frameIndex, float time, float angle) { SetValues(frameIndex, {time, angle}); }
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;

    int boneIndex = -1;
};

class TranslateTimeline : public CurveTimeline {
public:
    explicit TranslateTimeline(size_t frameCount, Kind kind = Kind::Translate) : CurveTimeline(kind, frameCount, 3) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<TranslateTimeline>(*this); }
    void SetFrame(size_t frameIndex, float time, float x, float y) { SetValues(frameIndex, {time, x, y}); }
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;

    int boneIndex = -1;
};

// Scales a bone. The keys' values are multiplied by the bone's scale in the setup pose.
class ScaleTimeline final : public TranslateTimeline {
public:
    explicit ScaleTimeline(size_t frameCount) : TranslateTimeline(frameCount, Kind::Scale) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<ScaleTimeline>(*this); }
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;
};

class ColorTimeline final : public CurveTimeline {
public:
    explicit ColorTimeline(size_t frameCount) : CurveTimeline(Kind::Color, frameCount, 5) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<ColorTimeline>(*this); }
    void SetFrame(size_t frameIndex, float time, const Color& color) {
        SetValues(frameIndex, {time, color.r, color.g, color.b, color.a});
    }
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;

    int slotIndex = -1;
};

class AttachmentTimeline final : public Timeline {
public:
    explicit AttachmentTimeline(size_t frameCount)
        : Timeline(Kind::Attachment, frameCount, 1), attachmentNames(frameCount) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<AttachmentTimeline>(*this); }
    // Sets the attachment that the slot shows from this time on. An empty name hides the slot.
    void SetFrame(size_t frameIndex, float time, std::string attachmentName);
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;

    int slotIndex = -1;
    std::vector<std::string> attachmentNames;
};

// An event fires when its time lies in (lastTime, time].
class EventTimeline final : public Timeline {
public:
    explicit EventTimeline(size_t frameCount) : Timeline(Kind::Event, frameCount, 1), events(frameCount) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<EventTimeline>(*this); }
    void SetFrame(size_t frameIndex, float time, Event event);
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* fired, float alpha) const override;

    std::vector<std::shared_ptr<const Event>> events;
};

class DrawOrderTimeline final : public Timeline {
public:
    explicit DrawOrderTimeline(size_t frameCount)
        : Timeline(Kind::DrawOrder, frameCount, 1), drawOrderEntitys(frameCount) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<DrawOrderTimeline>(*this); }
    // `drawOrder` lists the slots' indices from back to front. If it is empty, the order of the setup pose applies.
    void SetFrame(size_t frameIndex, float time, std::vector<int> drawOrder);
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;

    std::vector<std::vector<int>> drawOrderEntitys;
};

// Deforms a slot's mesh while the slot shows an attachment named `attachmentName`, whichever skin that attachment
// belongs to.
class FFDTimeline final : public CurveTimeline {
public:
    FFDTimeline(size_t frameCount, std::string skinName)
        : CurveTimeline(Kind::FFD, frameCount, 1), skinName(std::move(skinName)), frameEntitys(frameCount) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<FFDTimeline>(*this); }
    // All keys have the same number of values: positions for a mesh, offsets for a skinned mesh.
    void SetFrame(size_t frameIndex, float time, std::vector<float> vertices);
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;

    int slotIndex = -1;
    std::string skinName, attachmentName;
    bool isSplitData = false;  // loaded with a SplitSkin, a skin stored in its own file
    std::vector<std::vector<float>> frameEntitys;
};

class IkConstraintTimeline final : public CurveTimeline {
public:
    explicit IkConstraintTimeline(size_t frameCount) : CurveTimeline(Kind::IkConstraint, frameCount, 3) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<IkConstraintTimeline>(*this); }
    void SetFrame(size_t frameIndex, float time, float mix, int bendDirection) {
        SetValues(frameIndex, {time, mix, float(bendDirection)});
    }
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;

    int ikConstraintIndex = -1;
};

class FlipXTimeline : public Timeline {
public:
    explicit FlipXTimeline(size_t frameCount, Kind kind = Kind::FlipX) : Timeline(kind, frameCount, 2) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<FlipXTimeline>(*this); }
    void SetFrame(size_t frameIndex, float time, bool flip) { SetValues(frameIndex, {time, float(flip)}); }
    void Apply(Skeleton& skeleton, float lastTime, float time, FiredEvents* events, float alpha) const override;

    int boneIndex = -1;

protected:
    virtual void SetFlip(Bone& bone, bool flip) const;
};

class FlipYTimeline final : public FlipXTimeline {
public:
    explicit FlipYTimeline(size_t frameCount) : FlipXTimeline(frameCount, Kind::FlipY) {}
    std::shared_ptr<Timeline> MakeClone() const override { return std::make_shared<FlipYTimeline>(*this); }

private:
    void SetFlip(Bone& bone, bool flip) const override;
};

}  // namespace VtSkel
