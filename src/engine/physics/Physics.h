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

    // Casts a ray against the solid colliders or, in CastAllFlat, the flat ones. Returns the nearest hit, or all hits
    // by distance. At equal distances, the collider that was enabled first comes first. `width` is the ray's radius.
    static std::optional<Hit> Cast(const Ray& ray, float length, uint32_t layers = AllLayers, float width = 0);
    static std::vector<Hit> CastAll(const Ray& ray, float length, uint32_t layers = AllLayers, float width = 0);
    static std::vector<Hit> CastAllFlat(const Ray& ray, float length = 1e8f, uint32_t layers = AllLayers);

    // Detects contacts that began or ended. Runs in a frame's last physics step. Call it directly when the overlaps of
    // objects spawned or moved in this frame are needed at once. It is cheap when nothing moved.
    static void Step();

private:
    friend class Collider;

    static void CloseGaps();
    static std::vector<Hit> CastAll(bool flat, const Ray& ray, float length, uint32_t layers, float width);
};
