/*
 * Eases values and nodes towards a target by covering a fixed share of the remaining distance per
 * millisecond. SpringPosition::OnFrame gets the next place from Spring::Lerp and hands it to the
 * virtual MoveTo, until the node is close enough to snap to the target. SpringPanel overrides
 * MoveTo to shift the clip region as well.
 */
#include "engine/ui/Spring.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"

DESCRIBE(SpringPosition, Component, FIELD(target), FIELD(strength), FIELD(inWorld), FIELD(ignoresTimeScale))
DESCRIBE_EMPTY(SpringPanel, SpringPosition)

namespace {
int Milliseconds(float seconds) { return int(std::lround(std::clamp(seconds, 0.0f, 1.0f) * 1000)); }
}  // namespace

// Strength 10 covers 1% of the rest per millisecond, so 0.1 seconds give 1 - 0.99^100, about 0.63.
float Spring::Factor(float strength, float seconds) {
    const float step = 0.001f * strength;
    float way = 0;
    for (int i = Milliseconds(seconds); i > 0; --i) way += (1 - way) * step;
    return way;
}

float Spring::Lerp(float from, float to, float strength, float seconds) {
    const float step = 0.001f * strength;
    for (int i = Milliseconds(seconds); i > 0; --i) from += (to - from) * step;
    return from;
}

glm::vec2 Spring::Lerp(glm::vec2 from, glm::vec2 to, float strength, float seconds) {
    return glm::mix(from, to, std::clamp(Factor(strength, seconds), 0.0f, 1.0f));
}

glm::vec3 Spring::Lerp(glm::vec3 from, glm::vec3 to, float strength, float seconds) {
    return glm::mix(from, to, std::clamp(Factor(strength, seconds), 0.0f, 1.0f));
}

// The distance is the integral of the decaying velocity; 0.06 converts units per 1/60 second to
// units per millisecond. Strength 10 over 0.1 seconds turns a velocity of 10 into 3.7 and returns
// about 38. Strength must be above 0 and below 1000, or the logarithm is 0 or undefined.
glm::vec3 Spring::Dampen(glm::vec3& velocity, float strength, float seconds) {
    const float kept = 1 - 0.001f * strength, left = std::pow(kept, float(Milliseconds(seconds)));
    const glm::vec3 before = velocity;
    velocity *= left;
    return before * ((left - 1) / std::log(kept)) * 0.06f;
}

SpringPosition& SpringPosition::Begin(Node& node, glm::vec3 target, float strength) {
    SpringPosition& spring = node.GetOrAdd<SpringPosition>();
    spring.target = target;
    spring.strength = strength;
    spring.onFinished.Clear();
    spring.threshold = 0;
    spring.SetEnabled(true);
    return spring;
}

void SpringPosition::MoveTo(glm::vec3 place) {
    if (inWorld)
        GetNode().SetPosition(place);
    else
        GetNode().SetLocalPosition(place);
}

void SpringPosition::OnFrame() {
    const glm::vec3 now = inWorld ? GetNode().GetPosition() : GetNode().GetLocalPosition();
    // Measured on the first frame of a motion: a way of 500 units ends within 0.5 of the target.
    if (threshold == 0) threshold = std::max(glm::length(target - now) * 0.001f, 1e-5f);
    const glm::vec3 next =
        Spring::Lerp(now, target, strength, ignoresTimeScale ? Clock::UnscaledFrameTime() : Clock::FrameTime());
    const bool arrived = glm::length(target - next) <= threshold;
    MoveTo(arrived ? target : next);
    if (!arrived) return;
    // Comes before onFinished, so that a listener can start the next motion with Begin.
    SetEnabled(false);
    onFinished();
}

SpringPanel& SpringPanel::Begin(Node& panel, glm::vec3 target, float strength) {
    SpringPanel& spring = panel.GetOrAdd<SpringPanel>();
    spring.target = target;
    spring.strength = strength;
    spring.onFinished.Clear();
    // Switching off and on runs OnEnabled, which resets the private threshold for the new target.
    spring.SetEnabled(false);
    spring.SetEnabled(true);
    return spring;
}

void SpringPanel::MoveTo(glm::vec3 place) {
    // Must be computed before the node moves, or it would be zero.
    const glm::vec3 way = place - GetNode().GetLocalPosition();
    SpringPosition::MoveTo(place);
    if (Panel* panel = Get<Panel>()) panel->SetClipOffset(panel->GetClipOffset() - glm::vec2(way));
}
