#include "engine/physics/Physics.h"

#include "engine/physics/Shapes.h"
#include "engine/scene/Engine.h"

namespace {

// Two colliders, the one with the lower id first.
struct Pair {
    Pair(Collider* one, Collider* other) : ids(std::minmax({one->GetId(), other->GetId()})), a(one), b(other) {
        if (one->GetId() != ids.first) std::swap(a, b);
    }
    std::pair<int32_t, int32_t> ids;
    Ref<Collider> a, b;
};

// A collider with a copy of its box in x and y, so that a sweep reads memory in order.
struct Entry {
    explicit Entry(Collider* collider)
        : min(collider->GetBounds().min), max(collider->GetBounds().max), collider(collider) {}
    float Left() const { return min.x; }
    glm::vec2 min, max;
    Collider* collider;
};

struct World {
    // Those that are switched on, in that order. One that is switched off leaves a null for a while.
    std::vector<Collider*> colliders;
    bool hasGaps = false;
    std::vector<Entry> byLeftEdge;  // as of the last step, and stale while there are gaps
    std::array<uint32_t, 32> meets;
    std::vector<Collider*> moved;  // since the last step, in any order
    // Of the running step. They keep their memory, so that a step allocates nothing.
    std::vector<Entry> movedEntries, merged;
    std::vector<Pair> left, entered;
    bool isStepping = false;
    World() { meets.fill(~0u); }
};

World& Here() {
    static World* world = new World;
    return *world;
}

bool Meet(const Collider& a, const Collider& b) {
    int layerA = a.GetNode().GetLayer() & 31, layerB = b.GetNode().GetLayer() & 31;
    return (Here().meets[size_t(layerA)] >> layerB) & 1;
}

// Where a collider stands, or would stand, among another's partners.
auto PlaceAmong(std::vector<Collider*>& partners, const Collider& collider) {
    return std::ranges::lower_bound(partners, collider.GetId(), {}, &Collider::GetId);
}

void Tell(std::vector<Pair>& pairs, Event<Collider&> Collider::* event) {
    std::ranges::sort(pairs, {}, &Pair::ids);
    for (const Pair& pair : pairs) {
        const auto both = [&pair] { return pair.a && pair.b && pair.a->IsRunning() && pair.b->IsRunning(); };
        if (both()) ((*pair.a).*event)(*pair.b);
        if (both()) ((*pair.b).*event)(*pair.a);
    }
}

const bool joined = (Engine::On(Engine::Stage::Physics, Physics::Step), true);

}  // namespace

void Collider::OnEnabled() {
    if (Here().colliders.size() == Here().colliders.capacity()) Physics::CloseGaps();
    place = Here().colliders.size();
    Here().colliders.push_back(this);
    Here().moved.reserve(Here().colliders.capacity());  // so that moving allocates nothing
    GetNode().ReportPoseChanges();
    ShapeChanged();
}

void Collider::ShapeChanged() {
    changed = true;
    JoinNextStep();
}

void Collider::OnPoseChanged() { JoinNextStep(); }

void Collider::JoinNextStep() {
    if (!place || std::exchange(hasMoved, true)) return;
    movedPlace = Here().moved.size();
    Here().moved.push_back(this);
}

void Collider::OnDisabled() {
    Here().colliders[*std::exchange(place, std::nullopt)] = nullptr;
    if (std::exchange(hasMoved, false)) {
        std::vector<Collider*>& moved = Here().moved;
        (moved[movedPlace] = moved.back())->movedPlace = movedPlace;
        moved.pop_back();
    }
    Here().hasGaps = true;
    for (Collider* partner : std::exchange(partners, {})) partner->partners.erase(PlaceAmong(partner->partners, *this));
}

void Physics::SetLayersMeet(int layerA, int layerB, bool meet) {
    auto set = [meet](int a, int b) {
        uint32_t& mask = Here().meets[size_t(a & 31)];
        mask = meet ? mask | (1u << (b & 31)) : mask & ~(1u << (b & 31));
    };
    set(layerA, layerB);
    set(layerB, layerA);
}

// Only colliders that have moved since the last step are looked at again: with their partners, and with those whose
// boxes lie near.
void Physics::Step() {
    World& world = Here();
    if (world.isStepping) return;
    if (world.moved.empty()) return;
    CloseGaps();
    SortByLeftEdge();
    FindLeft();
    FindEntered();
    for (Collider* collider : world.moved) collider->hasMoved = false;
    world.moved.clear();
    world.isStepping = true;
    Engine::Guard("a collider's listener", [&] {
        Tell(world.left, &Collider::left);
        Tell(world.entered, &Collider::entered);
    });
    world.isStepping = false;
}

void Physics::CloseGaps() {
    World& world = Here();
    if (!std::exchange(world.hasGaps, false)) return;
    std::erase(world.colliders, nullptr);
    for (size_t i = 0; i < world.colliders.size(); ++i) world.colliders[i]->place = i;
    world.byLeftEdge.clear();
}

// Those that stood still are in order already.
void Physics::SortByLeftEdge() {
    World& world = Here();
    world.movedEntries.clear();
    for (Collider* collider : world.byLeftEdge.empty() ? world.colliders : world.moved)
        world.movedEntries.emplace_back(collider);
    std::ranges::sort(world.movedEntries, {}, &Entry::Left);
    std::erase_if(world.byLeftEdge, [](const Entry& entry) { return entry.collider->hasMoved; });
    world.merged.clear();
    std::ranges::merge(world.byLeftEdge, world.movedEntries, std::back_inserter(world.merged), {}, &Entry::Left,
                       &Entry::Left);
    world.byLeftEdge.swap(world.merged);
}

void Physics::FindLeft() {
    std::vector<Pair>& left = Here().left;
    left.clear();
    for (Collider* collider : Here().moved)
        std::erase_if(collider->partners, [&](Collider* other) {
            if ((other->hasMoved && other->GetId() < collider->GetId()) || collider->Overlaps(*other)) return false;
            other->partners.erase(PlaceAmong(other->partners, *collider));
            left.emplace_back(collider, other);
            return true;
        });
}

void Physics::FindEntered() {
    const std::vector<Entry>& sorted = Here().byLeftEdge;
    float widest = 0;
    for (const Entry& entry : sorted) widest = std::max(widest, entry.max.x - entry.min.x);
    std::vector<Pair>& entered = Here().entered;
    entered.clear();
    for (Collider* collider : Here().moved) {
        const Bounds box = collider->bounds;
        auto next = std::ranges::lower_bound(sorted, box.min.x - widest, {}, &Entry::Left);
        for (; next != sorted.end() && next->min.x <= box.max.x; ++next) {
            if (std::max({box.min.x - next->max.x, box.min.y - next->max.y, next->min.y - box.max.y}) > 0) continue;
            Collider* other = next->collider;
            // Of two that have both moved, the one with the lower id looks.
            if (other->hasMoved && other->GetId() <= collider->GetId()) continue;
            const auto place = PlaceAmong(collider->partners, *other);
            const bool isPartner = place != collider->partners.end() && *place == other;
            if (isPartner || !Meet(*collider, *other) || !collider->Overlaps(*other)) continue;
            collider->partners.insert(place, other);
            other->partners.insert(PlaceAmong(other->partners, *collider), collider);
            entered.emplace_back(collider, other);
        }
    }
}

std::vector<Physics::Hit> Physics::CastAll(bool flat, const Ray& ray, float length, uint32_t layers, float width) {
    std::vector<Hit> hits;
    for (Collider* collider : Here().colliders) {
        if (!collider || collider->IsFlat() != flat || !((layers >> (collider->GetNode().GetLayer() & 31)) & 1))
            continue;
        if (std::optional<float> distance = collider->Cast(ray, length, width))
            hits.push_back({collider, *distance, ray.origin + glm::normalize(ray.direction) * *distance});
    }
    std::stable_sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.distance < b.distance; });
    return hits;
}

std::vector<Physics::Hit> Physics::CastAll(const Ray& ray, float length, uint32_t layers, float width) {
    return CastAll(false, ray, length, layers, width);
}

std::vector<Physics::Hit> Physics::CastAllFlat(const Ray& ray, float length, uint32_t layers) {
    return CastAll(true, ray, length, layers, 0);
}

std::optional<Physics::Hit> Physics::Cast(const Ray& ray, float length, uint32_t layers, float width) {
    std::vector<Hit> hits = CastAll(ray, length, layers, width);
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}
