// Motion that slows down towards its end: how lists come to rest and windows slide. All of it runs on real time,
// counted in whole milliseconds with at most a second a frame, so that it looks the same at any frame rate.
#pragma once

#include "engine/scene/Node.h"

namespace Spring {

// How much of the way is left behind in a time: 0 none, 1 all.
float Factor(float strength, float seconds);
// On the way from one value towards another.
float Lerp(float from, float to, float strength, float seconds);
glm::vec2 Lerp(glm::vec2 from, glm::vec2 to, float strength, float seconds);
glm::vec3 Lerp(glm::vec3 from, glm::vec3 to, float strength, float seconds);
// Slows a velocity down and answers the way that it went meanwhile.
glm::vec3 Dampen(glm::vec3& velocity, float strength, float seconds);

}  // namespace Spring

// Moves its object to a place.
class SpringPosition : public Component {
    CLASS_TYPE(SpringPosition)

public:
    glm::vec3 target{0};
    float strength = 10;
    bool inWorld = false;  // the place is one in the world, not among its parent's children
    bool ignoresTimeScale = true;
    Event<> onFinished;

    // Finds or adds it on an object and lets it go to a place from where it is.
    static SpringPosition& Begin(Node& node, glm::vec3 target, float strength);

protected:
    void OnEnabled() override { threshold = 0; }
    void OnFrame() override;
    virtual void MoveTo(glm::vec3 place);

private:
    float threshold = 0;
};

// Moves a panel and its region against each other, so that what lies in the panel slides through the region.
class SpringPanel final : public SpringPosition {
    CLASS_TYPE(SpringPanel)

public:
    static SpringPanel& Begin(Node& panel, glm::vec3 target, float strength);

protected:
    void MoveTo(glm::vec3 place) override;
};
