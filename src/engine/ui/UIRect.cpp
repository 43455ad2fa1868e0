/*
 * Turns anchored sides into coordinates in the parent's space and passes them to SetRect, which
 * derived classes implement. In each round of FollowAnchors, a rectangle in OnUpdate mode first
 * lets its targets follow their own anchors, then compares a hash of its targets and itself with
 * the one from its last update. Only a difference leads to a new layout. Final alphas are cached
 * under one shared version number, so a single change outdates all of them.
 */
#include "engine/ui/UIRect.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/Camera.h"
#include "engine/ui/Panel.h"
#include "engine/ui/WidgetSpace.h"

ENUM_VALUES(AnchorUpdate, {"OnEnable", 0}, {"OnUpdate", 1}, {"OnStart", 2}, {"OnVtUIWindow_Awake", 3})
DESCRIBE(SideAnchor, void, FIELD(target), FIELD(relative), FIELD(absolute))
DESCRIBE(UIRect, Component, FIELD(left), FIELD(right), FIELD(bottom), FIELD(top), FIELD(anchorUpdate),
         PROPERTY(AnchorTo), PROPERTY(AnchorParts), PROPERTY(AnchorOffsets), PROPERTY(Alpha))

uint32_t UIRect::alphaVersion = 1;

namespace {

uint32_t followingRound = 0;  // counts the calls of FollowAnchors

std::vector<UIRect*>& Followers() {
    static auto& all = *new std::vector<UIRect*>;
    return all;
}

uint64_t Mix(uint64_t hash, uint64_t value) {
    hash = (hash ^ value) * 0x9E3779B97F4A7C15ull;
    return hash ^ (hash >> 32);
}

// The coordinate at which an anchored side lies, in the space of the object `seenFrom`.
float FindSide(const SideAnchor& anchor, int axis, const Node* seenFrom) {
    const Node& target = *anchor.target;
    Rect area;
    glm::mat4 toSeen;
    if (const UIRect* rect = target.Get<UIRect>()) {
        area = rect->GetAnchorArea();
        toSeen = WidgetSpace::Between(target, seenFrom);
    } else if (const Camera* camera = target.Get<Camera>()) {
        const Rect view = camera->GetExtents();
        glm::vec2 point = view.Center();
        // With a view from -2 to 2 and a `relative` of 0.25, the point is -2 + 0.25 * 4 = -1.
        point[axis] = glm::mix(view.Corner()[axis], view.Corner()[axis] + view.Size()[axis], anchor.relative);
        const glm::vec3 world = target.GetPosition() + target.GetRotation() * glm::vec3(point, 0);
        return (seenFrom ? seenFrom->ToLocal(world) : world)[axis] + float(anchor.absolute);
    } else {
        toSeen = WidgetSpace::Between(target, seenFrom);
    }
    // The other axis uses the centre, which matters if the target is rotated relative to
    // `seenFrom`. The offset is added after the conversion, so it counts in units of the parent's
    // space and isn't scaled with the target.
    glm::vec2 point = area.Center();
    point[axis] = glm::mix(area.Corner()[axis], area.Corner()[axis] + area.Size()[axis], anchor.relative);
    return (toSeen * glm::vec4(point, 0, 1))[axis] + float(anchor.absolute);
}

}  // namespace

void UIRect::SetAnchor(Node* target, int leftOffset, int bottomOffset, int rightOffset, int topOffset) {
    left = {target, 0, leftOffset};
    right = {target, 1, rightOffset};
    bottom = {target, 0, bottomOffset};
    top = {target, 1, topOffset};
    // DescribeTargets never returns 0, so the next Follow in OnUpdate mode applies the new
    // anchors.
    followed = 0;
}

Ref<Node> UIRect::GetAnchorTo() const {
    return left.target == right.target && left.target == bottom.target && left.target == top.target ? left.target
                                                                                                    : nullptr;
}

void UIRect::SetAnchorTo(Ref<Node> target) {
    if (!target) return;  // null means that each side keeps its own target
    left.target = right.target = bottom.target = top.target = target;
}

void UIRect::SetAnchorParts(glm::vec4 parts) {
    left.relative = parts.x, right.relative = parts.y, bottom.relative = parts.z, top.relative = parts.w;
}

void UIRect::SetAnchorOffsets(glm::vec4 offsets) {
    left.absolute = int(std::lround(offsets.x)), right.absolute = int(std::lround(offsets.y));
    bottom.absolute = int(std::lround(offsets.z)), top.absolute = int(std::lround(offsets.w));
}

void UIRect::UpdateAnchors() {
    if (!IsAnchored()) return;
    const Node* seenFrom = GetNode().GetParent();
    const Rect own = GetLocalRect();
    // A side without a target keeps these values. At position 60 with a local x from -40 to 40,
    // low.x is 20 and high.x is 100. If the left side is then anchored at 30, the new width is 70.
    const glm::vec2 low = glm::vec2(GetNode().GetLocalPosition()) + own.Corner(), high = low + own.Size();
    const float x0 = left.target ? FindSide(left, 0, seenFrom) : low.x,
                x1 = right.target ? FindSide(right, 0, seenFrom) : high.x;
    const float y0 = bottom.target ? FindSide(bottom, 1, seenFrom) : low.y,
                y1 = top.target ? FindSide(top, 1, seenFrom) : high.y;
    SetRect({x0, y0, x1 - x0, y1 - y0});
    // This must come after SetRect, because the hash includes this rectangle's own pose and shape.
    // An earlier hash would be outdated at once and cause another update in the next round.
    followed = DescribeTargets();
}

void UIRect::UpdateAnchorsByVtUIWindow() {
    if (anchorUpdate == AnchorUpdate::OnVtUIWindow_Awake) UpdateAnchors();
}

void UIRect::Move(glm::vec2 offset) {
    GetNode().SetLocalPosition(GetNode().GetLocalPosition() + glm::vec3(offset, 0));
    const int x = int(std::lround(offset.x)), y = int(std::lround(offset.y));
    // Without this, the next update would pull the anchored sides back. A side without a target
    // needs no change, as it is measured from the node's position.
    if (left.target) left.absolute += x;
    if (right.target) right.absolute += x;
    if (bottom.target) bottom.absolute += y;
    if (top.target) top.absolute += y;
}

std::array<glm::vec3, 4> UIRect::GetLocalCorners() const {
    const Rect area = GetLocalRect();
    return {glm::vec3(area.x, area.y, 0),
            {area.x, area.Top(), 0},
            {area.Right(), area.Top(), 0},
            {area.Right(), area.y, 0}};
}

std::array<glm::vec3, 4> UIRect::GetWorldCorners() const {
    std::array<glm::vec3, 4> corners = GetLocalCorners();
    for (glm::vec3& corner : corners) corner = GetNode().ToWorld(corner);
    return corners;
}

UIRect* UIRect::GetRectAbove() const {
    if (Panel* panel = GetNode().Get<Panel>(); panel && panel != this) return panel;
    // The search starts at the parent, because GetAbove also looks at the node it is called on and
    // would find this rectangle.
    return GetNode().GetParent() ? GetNode().GetParent()->GetAbove<UIRect>() : nullptr;
}

float UIRect::GetFinalAlpha() const {
    // alphaSeen starts at 0 and alphaVersion at 1, so the first call computes the value. The
    // recursion also fills the caches of the ancestors: 0.5 below 0.8 below 0.5 gives 0.2.
    if (alphaSeen == alphaVersion) return finalAlpha;
    const UIRect* above = GetRectAbove();
    finalAlpha = GetAlpha() * (above ? above->GetFinalAlpha() : 1);
    alphaSeen = alphaVersion;
    return finalAlpha;
}

void UIRect::Invalidate(bool allBelow) {
    followed = 0;
    if (anchorUpdate != AnchorUpdate::OnVtUIWindow_Awake) UpdateAnchors();
    if (!allBelow) return;
    // The list already holds all descendants, so each of them invalidates only itself.
    for (UIRect* rect : GetNode().GetAllBelow<UIRect>(true))
        if (rect != this) rect->Invalidate(false);
}

void UIRect::OnEnabled() {
    AlphaChanged();
    followed = 0;
    follower = int(Followers().size());
    Followers().push_back(this);
    if (anchorUpdate == AnchorUpdate::OnEnable || anchorUpdate == AnchorUpdate::OnUpdate) UpdateAnchors();
}

void UIRect::OnDisabled() {
    std::vector<UIRect*>& all = Followers();
    // The last entry fills the gap: removing A from A, B, C leaves C, B. The moved rectangle needs
    // its new index for its own removal.
    all.back()->follower = follower;
    all[size_t(follower)] = all.back();
    all.pop_back();
}

void UIRect::OnFirstFrame() {
    if (anchorUpdate == AnchorUpdate::OnStart) UpdateAnchors();
}

// The new ancestors may have other alphas, and the cache notices only a new version.
void UIRect::OnParentChanged() { AlphaChanged(); }

// A hash of everything that the positions of the anchored sides depend on.
uint64_t UIRect::DescribeTargets() const {
    uint64_t hash = Mix(GetNode().GetPoseVersion(), shapeVersion);
    const Node* last = nullptr;
    for (const SideAnchor* side : {&left, &right, &bottom, &top}) {
        const Node* target = side->target.Get();
        // `relative` fills the upper half and `absolute` the lower. The cast to uint32_t keeps a
        // negative offset such as -1 from setting the upper bits too.
        hash = Mix(hash, uint64_t(std::bit_cast<uint32_t>(side->relative)) << 32 | uint32_t(side->absolute));
        if (target == last) continue;
        last = target;
        if (!target) continue;
        hash = Mix(hash, uint64_t(uint32_t(target->GetId())) << 32 | target->GetPoseVersion());
        if (const UIRect* rect = target->Get<UIRect>()) {
            hash = Mix(hash, rect->shapeVersion);
        } else if (const Camera* camera = target->Get<Camera>()) {
            const Rect view = camera->GetExtents();
            hash =
                Mix(hash, uint64_t(std::bit_cast<uint32_t>(view.width)) << 32 | std::bit_cast<uint32_t>(view.height));
        }
    }
    // 0 is reserved for `followed`, where it means that an update is due.
    return hash | 1;
}

// Updates the anchors if a target has changed. The targets update their own anchors first.
void UIRect::Follow() {
    if (followRound == followingRound) return;
    // Marking the round before the recursion ends cycles: if two rectangles are anchored to each
    // other, the inner call returns at once.
    followRound = followingRound;
    if (anchorUpdate != AnchorUpdate::OnUpdate || !IsAnchored()) return;
    const Node* last = nullptr;
    for (const SideAnchor* side : {&left, &right, &bottom, &top}) {
        const Node* target = side->target.Get();
        if (!target || target == last) continue;
        last = target;
        if (UIRect* rect = target->Get<UIRect>(); rect && rect->IsRunning()) rect->Follow();
    }
    if (followed != DescribeTargets()) UpdateAnchors();
}

void UIRect::FollowAnchors() {
    ++followingRound;
    std::vector<UIRect*>& all = Followers();
    for (size_t i = 0; i < all.size(); ++i) all[i]->Follow();
}
