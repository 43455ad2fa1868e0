#include "engine/physics/Physics.h"

#include <map>

#include "engine/physics/Shapes.h"
#include "engine/scene/Engine.h"

namespace {

struct Pair {
    Ref<Collider> a, b;
};

struct World {
    std::vector<Collider*> colliders;  // those that are switched on, in that order
    std::map<std::pair<int32_t, int32_t>, Pair> touching;
    std::array<uint32_t, 32> meets;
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

const bool joined = (Engine::On(Engine::Stage::Physics, Physics::Step), true);

}  // namespace

void Collider::OnEnabled() {
    changed = true;
    Here().colliders.push_back(this);
}

void Collider::OnDisabled() {
    World& world = Here();
    std::erase(world.colliders, this);
    std::erase_if(world.touching, [this](auto& entry) { return entry.second.a == this || entry.second.b == this; });
    seenVersion = 0;
}

void Physics::SetLayersMeet(int layerA, int layerB, bool meet) {
    auto set = [meet](int a, int b) {
        uint32_t& mask = Here().meets[size_t(a & 31)];
        mask = meet ? mask | (1u << (b & 31)) : mask & ~(1u << (b & 31));
    };
    set(layerA, layerB);
    set(layerB, layerA);
}

// Only colliders that have moved since the last step are looked at again, against those whose boxes lie near.
void Physics::Step() {
    World& world = Here();
    std::vector<Collider*> moved;
    for (Collider* collider : world.colliders) {
        collider->Refresh();
        if (collider->seenVersion == collider->shapeVersion) continue;
        collider->seenVersion = collider->shapeVersion;
        moved.push_back(collider);
    }
    if (moved.empty()) return;

    std::vector<Pair> entered, left;
    for (auto it = world.touching.begin(); it != world.touching.end();) {
        Pair& pair = it->second;
        if (pair.a->Overlaps(*pair.b)) {
            ++it;
        } else {
            left.push_back(pair);
            it = world.touching.erase(it);
        }
    }
    std::vector<Collider*> byLeftEdge = world.colliders;
    std::sort(byLeftEdge.begin(), byLeftEdge.end(), [](Collider* a, Collider* b) {
        return a->bounds.min.x != b->bounds.min.x ? a->bounds.min.x < b->bounds.min.x : a->GetId() < b->GetId();
    });
    float widest = 0;
    for (Collider* collider : byLeftEdge) widest = std::max(widest, collider->bounds.max.x - collider->bounds.min.x);
    for (Collider* collider : moved) {
        auto other = std::lower_bound(byLeftEdge.begin(), byLeftEdge.end(), collider->bounds.min.x - widest,
                                      [](Collider* c, float edge) { return c->bounds.min.x < edge; });
        for (; other != byLeftEdge.end() && (*other)->bounds.min.x <= collider->bounds.max.x; ++other) {
            if (*other == collider || !Meet(*collider, **other) || !collider->Overlaps(**other)) continue;
            Collider *a = collider, *b = *other;
            if (a->GetId() > b->GetId()) std::swap(a, b);
            if (world.touching.emplace(std::pair(a->GetId(), b->GetId()), Pair{a, b}).second) entered.push_back({a, b});
        }
    }
    std::sort(entered.begin(), entered.end(), [](const Pair& x, const Pair& y) {
        return std::pair(x.a->GetId(), x.b->GetId()) < std::pair(y.a->GetId(), y.b->GetId());
    });
    auto tell = [](const std::vector<Pair>& pairs, Event<Collider&> Collider::* event) {
        for (const Pair& pair : pairs) {
            auto both = [&pair] { return pair.a && pair.b && pair.a->IsRunning() && pair.b->IsRunning(); };
            if (both()) ((*pair.a).*event)(*pair.b);
            if (both()) ((*pair.b).*event)(*pair.a);
        }
    };
    tell(left, &Collider::left);
    tell(entered, &Collider::entered);
}

std::vector<Physics::Hit> Physics::CastAll(bool flat, const Ray& ray, float length, uint32_t layers, float width) {
    std::vector<Hit> hits;
    for (Collider* collider : Here().colliders) {
        if (collider->IsFlat() != flat || !((layers >> (collider->GetNode().GetLayer() & 31)) & 1)) continue;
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
