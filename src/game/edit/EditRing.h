// The ring of buttons around an object that is being placed: in the edit mode, and while the shop's goods are placed.
#pragma once

#include "engine/scene/Node.h"

// Lifts a ring off the panel at the bottom of the screen, whose upper edge is given in world space.
inline void LiftAbovePanel(Node& ring, const glm::vec3& panelTop) {
    constexpr float RingBottom = -176;  // from its middle
    const float covered = panelTop.y - ring.ToWorld({0, RingBottom, 0}).y;
    if (covered > 0) ring.SetPosition(ring.GetPosition() + glm::vec3(0, covered, 0));
}
