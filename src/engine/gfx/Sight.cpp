/*
 * Decides from the cameras' views whether an object can be skipped. GetViews collects each
 * camera's layers, area and covered state, and raises the version if anything differs from the
 * previous collection. IsFarFrom tests bounds against these views, and Cover objects mark cameras
 * whose picture is hidden.
 */
#include "engine/gfx/Sight.h"

#include "engine/gfx/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

namespace {

struct View {
    uint32_t layers;
    Rect area;  // in the world
    bool isCovered;
    bool operator==(const View&) const = default;
};

uint32_t version = 1;

// The depth of each existing Cover's camera.
std::multiset<float>& Covers() {
    static auto& covers = *new std::multiset<float>;
    return covers;
}

// A view 10 units wide gets 2.5 on each side, so 15 in all.
constexpr float Margin = 0.25f;  // added on each side, as a fraction of the view's size

Rect GetWidened(const Camera& camera) {
    const Rect view = camera.GetExtents();
    const glm::vec2 margin = view.Size() * Margin, corner = view.Corner() + glm::vec2(camera.GetNode().GetPosition());
    return {corner.x - margin.x, corner.y - margin.y, view.width + 2 * margin.x, view.height + 2 * margin.y};
}

// The views of all cameras. They are updated at the first call in each frame.
const std::vector<View>& GetViews() {
    static auto &views = *new std::vector<View>, &before = *new std::vector<View>;
    static auto& cameras = *new std::vector<Camera*>;
    static int64_t frame = -1;
    if (std::exchange(frame, Clock::FrameNumber()) == frame) return views;
    Camera::GetAll(cameras);
    // Keeps the last views for the comparison below, and reuses both vectors' memory.
    before.swap(views);
    views.clear();
    for (const Camera* camera : cameras) {
        // The area is an upright rectangle that fits only an unturned camera. Any other gets a
        // practically endless area, so nothing is wrongly taken for out of sight.
        const bool isTurned = glm::mat3(camera->GetWorldToCamera()) != glm::mat3(1);
        // The last element of the set is the greatest depth. A camera at that same depth isn't
        // covered.
        const bool isCovered = !Covers().empty() && camera->depth < *Covers().rbegin();
        views.push_back(
            {camera->layerMask, isTurned ? Rect{-1e9f, -1e9f, 2e9f, 2e9f} : GetWidened(*camera), isCovered});
    }
    if (views != before) ++version;
    return views;
}

}  // namespace

// The depth is copied, so the destructor finds the same entry even if the camera's depth has
// changed since.
Sight::Cover::Cover(const Camera& camera) : depth(camera.depth) { Covers().insert(depth); }
// Erasing by iterator removes one entry; erasing by value would also remove other covers of equal
// depth.
Sight::Cover::~Cover() { Covers().erase(Covers().find(depth)); }

uint32_t Sight::GetVersion() {
    GetViews();
    return version;
}

bool Sight::IsFarFrom(const Bounds& bounds, int layer) {
    const Rect area{bounds.min.x, bounds.min.y, bounds.max.x - bounds.min.x, bounds.max.y - bounds.min.y};
    bool isShown = false;
    for (const View& view : GetViews()) {
        if (!(view.layers >> layer & 1)) continue;
        // Empty bounds count as in sight of an uncovered camera. A covered camera shows nothing,
        // but still counts as showing the layer.
        if (!view.isCovered && (bounds.IsEmpty() || view.area.Overlaps(area))) return false;
        isShown = true;
    }
    return isShown;
}
