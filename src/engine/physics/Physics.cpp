/*
 * Keeps the list of enabled colliders, answers ray casts by trying each of them, and passes
 * enabling, moves and disabling on to Contacts. A collider remembers its index in the list as
 * `place`, so disabling only nulls that slot. CloseGaps later drops the null slots and renumbers
 * the rest. Until then, code that walks the list has to skip null pointers.
 */
#include "engine/physics/Physics.h"

#include "engine/physics/Contacts.h"
#include "engine/scene/Engine.h"

namespace {

// The enabled colliders, in the order in which they were enabled. A disabled one leaves a null pointer until CloseGaps.
struct World {
    std::vector<Collider*> colliders;
    bool hasGaps = false;
};

World& Here() {
    static World* world = new World;
    return *world;
}

const bool joined = (Engine::On(Engine::Stage::Physics, Physics::Step), true);

}  // namespace

void Collider::OnEnabled() {
    // Gaps are closed only when the vector would otherwise have to grow. This must come before
    // `place` is taken from the size, which CloseGaps may reduce.
    if (Here().colliders.size() == Here().colliders.capacity()) Physics::CloseGaps();
    place = Here().colliders.size();
    Here().colliders.push_back(this);
    GetNode().ReportPoseChanges();
    changed = true;
    Contacts::Get().Add(*this);
}

void Collider::ShapeChanged() {
    changed = true;
    Contacts::Get().NoteMove(*this);
}

void Collider::OnPoseChanged() { Contacts::Get().NoteMove(*this); }

void Collider::OnDisabled() {
    // Needs a `place`, so each call must follow an OnEnabled.
    Here().colliders[*std::exchange(place, std::nullopt)] = nullptr;
    Here().hasGaps = true;
    Contacts::Get().Remove(*this);
}

void Physics::Step() { Contacts::Get().Step(); }

void Physics::CloseGaps() {
    if (!std::exchange(Here().hasGaps, false)) return;
    std::vector<Collider*>& colliders = Here().colliders;
    std::erase(colliders, nullptr);
    for (size_t i = 0; i < colliders.size(); ++i) colliders[i]->place = i;
}

std::vector<Physics::Hit> Physics::CastAll(bool flat, const Ray& ray, float length, uint32_t layers, float width) {
    std::vector<Hit> hits;
    for (Collider* collider : Here().colliders) {
        // A layer is a bit of the mask: layer 3 needs bit 3, the value 8. `& 31` keeps the shift
        // within the 32 bits.
        if (!collider || collider->IsFlat() != flat || !((layers >> (collider->GetNode().GetLayer() & 31)) & 1))
            continue;
        if (std::optional<float> distance = collider->Cast(ray, length, width))
            hits.push_back({collider, *distance, ray.origin + glm::normalize(ray.direction) * *distance});
    }
    // A stable sort keeps colliders at equal distances in list order, so equal hits come out the
    // same way each time.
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
