// The ring of buttons around an object that is being placed: in the edit mode, and while the shop's goods are placed.
#pragma once

#include "engine/scene/Node.h"

inline constexpr float PanelHalfWidth = 360, RingRadius = 176;

// Whether a point of the interface is behind the panel at the bottom of the screen. `top` is the panel's upper edge
// in the panel's local space.
inline bool IsBehindPanel(const glm::vec3& point, const Node& panel, float top) {
    const glm::vec3 place = panel.ToLocal(point);
    return place.y < top && std::abs(place.x) < PanelHalfWidth;
}

// Lifts a ring that the panel at the bottom of the screen would cover.
inline void LiftAbovePanel(Node& ring, const Node& panel, float top) {
    glm::vec3 middle = panel.ToLocal(ring.GetPosition());
    const float covered = top - (middle.y - RingRadius);
    const float overPanel = PanelHalfWidth + RingRadius - std::abs(middle.x);
    // Near the panel's left and right ends, the ring is lifted less, so that it doesn't jump when it moves off the
    // panel.
    const float lift = std::min(covered, 2 * overPanel);
    if (lift <= 0) return;
    middle.y += lift;
    ring.SetPosition(panel.ToWorld(middle));
}
