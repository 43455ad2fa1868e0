// Motion that slows down towards its target, for lists and sliding windows. It is computed in steps of one millisecond,
// so it looks the same at any frame rate. A frame of more than one second counts as one second.
#pragma once

#include "engine/scene/Node.h"

namespace Spring {

// Returns how far a value moves towards its target in `seconds`, as a fraction (0 to 1) of the distance.
float Factor(float strength, float seconds);
// Moves one value towards another.
float Lerp(float from, float to, float strength, float seconds);
glm::vec2 Lerp(glm::vec2 from, glm::vec2 to, float strength, float seconds);
glm::vec3 Lerp(glm::vec3 from, glm::vec3 to, float strength, float seconds);
// Damps a velocity, given in units per 1/60 second, and returns the distance travelled.
glm::vec3 Dampen(glm::vec3& velocity, float strength, float seconds);

}  // namespace Spring

// Moves its node to a target position, slowing down as it gets closer.
class SpringPosition : public Component {
    CLASS_TYPE(SpringPosition)

public:
    glm::vec3 target{0};
    float strength = 10;
    bool inWorld = false;  // the target is in world space, not local space
    bool ignoresTimeScale = true;
    Event<> onFinished;

    // Starts moving a node towards a target. Adds this component if the node lacks it. Removes the listeners of
    // onFinished.
    static SpringPosition& Begin(Node& node, glm::vec3 target, float strength);

protected:
    void OnEnabled() override { threshold = 0; }
    void OnFrame() override;
    virtual void MoveTo(glm::vec3 place);

private:
    float threshold = 0;
};

// Scrolls a panel by moving it and its clip region in opposite directions.
class SpringPanel final : public SpringPosition {
    CLASS_TYPE(SpringPanel)

public:
    static SpringPanel& Begin(Node& panel, glm::vec3 target, float strength);

protected:
    void MoveTo(glm::vec3 place) override;
};
