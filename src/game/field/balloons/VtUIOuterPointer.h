// The base class of the markers at the screen's edge, which show the way to objects and characters outside the view. A
// marker lies as near to its target as possible, but avoids the HUD, older markers, and everything on the field that
// the player may want to tap. If there is no such place, the marker is pale, and taps go through it.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/OuterSide.h"

class Camera;
class UIWidget;

class VtUIOuterPointer : public Component {
    CLASS_TYPE(VtUIOuterPointer)

public:
    OuterSide outerSide = OuterSide::None;
    Ref<UIWidget> Pointer;  // takes the taps; set by the layout

protected:
    static constexpr float Reach = 41;  // from the tip to the middle of the icon

    // Moves the node to the point on the screen's edge where the marker's tip belongs. Returns the marker's clockwise
    // rotation in degrees; 0 points up.
    float MoveToEdge(const glm::vec3& target, OuterSide side);

private:
    void OnCreated() override;
    void ShowAfterDelay();
    float FindRoom(float wanted, float edge, glm::vec2 stretch);
    // Whether the marker was shown at the same edge in the last frame.
    bool WasAtThisEdge();
    glm::vec2 FindCorner(const Camera& camera, float top, float bottom) const;
    float FindBottom(const Camera& camera) const;
    glm::vec2 FindStretch(const Camera& camera, float place, float bottom, float top) const;
    glm::vec2 PartOfScreen(glm::vec2 size) const;
    void TakeTaps(bool wanted);

    static inline std::vector<Ref<VtUIOuterPointer>> all;  // all markers, in the order in which they were made
    glm::vec2 middle{-1};                                  // the icon's middle, in viewport coordinates
    std::vector<glm::vec2> taken;  // parts of the edge to avoid; not a local variable, so that the memory is reused
    float detour = 0;              // how far the marker has moved along the edge to find space
    OuterSide lastSide = OuterSide::None;
    int64_t lastMove = 0, lastSeen = 0;  // frame numbers
    float seenSeconds = 0;
};
