// The rectangles that screens are made of: widgets, and the panels that draw them. What both can do stands here: hold
// on to other objects with their four sides, tell their corners, and fade with all that lies below them.
//
// Everything is measured in the units of the interface (see UIRoot), y up, and is right at once after a change.
#pragma once

#include <array>

#include "engine/base/Geometry.h"
#include "engine/scene/Node.h"

// One side of a rectangle, held to another object: to a widget or panel at a part of its width or height (0 left or
// bottom, 1 right or top), to a camera's view likewise, or to the place of any other object. Then so many units
// further.
struct SideAnchor {
    Ref<Node> target;
    float relative = 0;
    int32_t absolute = 0;
    RECORD_TYPE(SideAnchor)
};

enum class AnchorUpdate : uint8_t {
    OnEnable = 0,           // when the rectangle is switched on
    OnUpdate = 1,           // whenever what it holds on to has changed
    OnStart = 2,            // before its first frame
    OnVtUIWindow_Awake = 3  // only by UpdateAnchorsByVtUIWindow
};
ENUM_TYPE(AnchorUpdate)

class UIRect : public Component {
    CLASS_TYPE(UIRect)

public:
    // A side without a target stays where it is; then the rectangle grows and shrinks with the others.
    SideAnchor left{.relative = 0}, right{.relative = 1}, bottom{.relative = 0}, top{.relative = 1};
    AnchorUpdate anchorUpdate = AnchorUpdate::OnUpdate;

    bool IsAnchored() const { return left.target || right.target || bottom.target || top.target; }
    // Holds all four sides to the same sides of an object, so far away. None lets go.
    void SetAnchor(Node* target, int leftOffset = 0, int bottomOffset = 0, int rightOffset = 0, int topOffset = 0);
    // The same for layouts: the target of all sides, and their parts and offsets in the order left, right, bottom, top.
    Ref<Node> GetAnchorTo() const;
    void SetAnchorTo(Ref<Node> target);
    glm::vec4 GetAnchorParts() const { return {left.relative, right.relative, bottom.relative, top.relative}; }
    void SetAnchorParts(glm::vec4 parts);
    glm::vec4 GetAnchorOffsets() const { return {left.absolute, right.absolute, bottom.absolute, top.absolute}; }
    void SetAnchorOffsets(glm::vec4 offsets);
    // Takes the place that the anchors give, now.
    void UpdateAnchors();
    // The same for those that wait for their window (OnVtUIWindow_Awake); nothing for others.
    void UpdateAnchorsByVtUIWindow();

    // What it covers in the space of its own object.
    virtual Rect GetLocalRect() const = 0;
    // Moves it and gives it a size, so that it covers an area in the space of its object's parent.
    virtual void SetRect(const Rect& area) = 0;
    // Moves it in the space of its object's parent; its anchors hold it there.
    virtual void Move(glm::vec2 offset);
    // Bottom left, top left, top right, bottom right.
    std::array<glm::vec3, 4> GetLocalCorners() const;
    std::array<glm::vec3, 4> GetWorldCorners() const;
    // What those see that hold on to it.
    virtual Rect GetAnchorArea() const { return GetLocalRect(); }

    // 0 to 1, of the rectangle alone; and together with all rectangles above it.
    virtual float GetAlpha() const = 0;
    virtual void SetAlpha(float value) = 0;
    float GetFinalAlpha() const;
    // The next rectangle above, or null.
    UIRect* GetRectAbove() const;

    // Finds its place and is drawn anew, for changes that it can't notice. With all rectangles below it, if wanted.
    virtual void Invalidate(bool allBelow = false);
    // Its panel draws the outline, for those who work on layouts.
    bool debug = false;

    // Brings those up to date that follow others (AnchorUpdate::OnUpdate). Part of every frame.
    static void FollowAnchors();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFirstFrame() override;
    void OnParentChanged() override;

    // After any change of size, pivot or region: those that hold on to it follow.
    void ShapeChanged() { ++shapeVersion; }
    static void AlphaChanged() { ++alphaVersion; }

private:
    void Follow();
    uint64_t DescribeTargets() const;

    uint32_t shapeVersion = 1;
    uint64_t followed = 0;  // what the anchors led to when they were followed last
    mutable uint32_t alphaSeen = 0;
    mutable float finalAlpha = 1;
    uint32_t followRound = 0;
    int follower = -1;  // its place in the list of all that run

    static uint32_t alphaVersion;
};
