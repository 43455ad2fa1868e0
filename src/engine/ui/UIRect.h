// The base class of widgets and panels: a rectangle whose sides can be anchored to other nodes. The rectangle's
// alpha also applies to all widgets below its node.
//
// All lengths are in UI units (see UIRoot), and y points up.
#pragma once

#include <array>

#include "engine/base/Geometry.h"
#include "engine/scene/Node.h"

// Anchors one side of a rectangle to a target, with an offset (`absolute`) in units. If the target is a widget, a panel
// or a camera, `relative` selects a point in its width or height: 0 is left or bottom, 1 right or top. Other targets
// have no size, so only their position counts.
struct SideAnchor {
    Ref<Node> target;
    float relative = 0;
    int32_t absolute = 0;
    RECORD_TYPE(SideAnchor)
};

enum class AnchorUpdate : uint8_t {
    OnEnable = 0,           // when the rectangle is enabled
    OnUpdate = 1,           // whenever a target has changed
    OnStart = 2,            // before the rectangle's first frame
    OnVtUIWindow_Awake = 3  // when UpdateAnchorsByVtUIWindow is called
};
ENUM_TYPE(AnchorUpdate)

class UIRect : public Component {
    CLASS_TYPE(UIRect)

public:
    // A side without a target stays where it is, so the rectangle is resized when its other sides move.
    SideAnchor left{.relative = 0}, right{.relative = 1}, bottom{.relative = 0}, top{.relative = 1};
    AnchorUpdate anchorUpdate = AnchorUpdate::OnUpdate;

    bool IsAnchored() const { return left.target || right.target || bottom.target || top.target; }
    // Anchors all four sides to the same sides of a node, with offsets. Null removes the anchors.
    void SetAnchor(Node* target, int leftOffset = 0, int bottomOffset = 0, int rightOffset = 0, int topOffset = 0);
    // These properties set all four sides at once. AnchorParts sets `relative`, and AnchorOffsets sets `absolute`.
    Ref<Node> GetAnchorTo() const;
    void SetAnchorTo(Ref<Node> target);
    glm::vec4 GetAnchorParts() const { return {left.relative, right.relative, bottom.relative, top.relative}; }
    void SetAnchorParts(glm::vec4 parts);
    glm::vec4 GetAnchorOffsets() const { return {left.absolute, right.absolute, bottom.absolute, top.absolute}; }
    void SetAnchorOffsets(glm::vec4 offsets);
    // Applies the anchors now.
    void UpdateAnchors();
    // Applies the anchors only if their update mode is OnVtUIWindow_Awake.
    void UpdateAnchorsByVtUIWindow();

    // The rectangle in local space.
    virtual Rect GetLocalRect() const = 0;
    // Moves and resizes the rectangle to cover an area in its parent's space.
    virtual void SetRect(const Rect& area) = 0;
    // Moves the rectangle in its parent's space and adjusts its anchors to match.
    virtual void Move(glm::vec2 offset);
    // The corners in the order bottom left, top left, top right, bottom right.
    std::array<glm::vec3, 4> GetLocalCorners() const;
    std::array<glm::vec3, 4> GetWorldCorners() const;
    // The area that other rectangles anchor to.
    virtual Rect GetAnchorArea() const { return GetLocalRect(); }

    // GetAlpha returns the rectangle's own alpha, from 0 to 1. GetFinalAlpha multiplies it by the alphas of all
    // ancestors.
    virtual float GetAlpha() const = 0;
    virtual void SetAlpha(float value) = 0;
    float GetFinalAlpha() const;
    // Returns the nearest UIRect above, or null. For a widget on the same node as a panel, returns that panel instead.
    UIRect* GetRectAbove() const;

    // Forces a new layout and redraw, optionally of all descendants too.
    virtual void Invalidate(bool allBelow = false);
    // Whether the panel draws this rectangle's outline, for debugging layouts.
    bool debug = false;

    // Updates all anchors in AnchorUpdate::OnUpdate mode. Runs every frame.
    static void FollowAnchors();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFirstFrame() override;
    void OnParentChanged() override;

    // Call after any change of size, pivot or region, so that anchored rectangles follow.
    void ShapeChanged() { ++shapeVersion; }
    static void AlphaChanged() { ++alphaVersion; }

private:
    void Follow();
    uint64_t DescribeTargets() const;

    uint32_t shapeVersion = 1;
    uint64_t followed = 0;  // what DescribeTargets returned at the last update
    mutable uint32_t alphaSeen = 0;
    mutable float finalAlpha = 1;
    uint32_t followRound = 0;
    int follower = -1;  // the index in Followers(), the list of all enabled rectangles

    static uint32_t alphaVersion;
};
