// Ray casts and contact detection over all colliders of the scene. Works without a screen.
#pragma once

#include "engine/physics/Collider.h"

class Physics {
public:
    struct Hit {
        Ref<Collider> collider;
        float distance;
        glm::vec3 point;
    };
    static constexpr uint32_t AllLayers = ~0u;

    // These return what a ray hits, the nearest first. Cast and CastAll find solid colliders. CastAllFlat finds flat
    // colliders. `width` is the ray's radius.
    static std::optional<Hit> Cast(const Ray& ray, float length, uint32_t layers = AllLayers, float width = 0);
    static std::vector<Hit> CastAll(const Ray& ray, float length, uint32_t layers = AllLayers, float width = 0);
    static std::vector<Hit> CastAllFlat(const Ray& ray, float length = 1e8f, uint32_t layers = AllLayers);

    // Detects contacts that have begun or ended. The engine calls this regularly. Call it yourself if you have placed
    // or moved an object and need its overlaps at once.
    static void Step();

private:
    friend class Collider;

    static void CloseGaps();
    static std::vector<Hit> CastAll(bool flat, const Ray& ray, float length, uint32_t layers, float width);
};
