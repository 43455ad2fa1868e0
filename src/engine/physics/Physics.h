// All colliders of the scene together: what a ray meets, and who touches whom. Needs no screen.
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

    // What a ray meets of the solid colliders, or of the flat ones. The nearest, or all in the order of distance; at
    // the same distance the one that was switched on first. A width makes the ray a moving ball.
    static std::optional<Hit> Cast(const Ray& ray, float length, uint32_t layers = AllLayers, float width = 0);
    static std::vector<Hit> CastAll(const Ray& ray, float length, uint32_t layers = AllLayers, float width = 0);
    static std::vector<Hit> CastAllFlat(const Ray& ray, float length = 1e8f, uint32_t layers = AllLayers);

    // Whether colliders of two layers notice each other; at first all do.
    static void SetLayersMeet(int layerA, int layerB, bool meet);

    // Finds who has begun and who has ceased to touch. Part of every physics step. Call it for the overlaps of what was
    // spawned or moved in this very frame, as a sort of the field must; it costs next to nothing when nothing moved.
    static void Step();

private:
    friend class Collider;
    struct Pair;

    static void CloseGaps();
    static std::vector<Collider*> FindMoved();
    static void SortByLeftEdge(const std::vector<Collider*>& moved);
    static std::vector<Pair> FindLeft(const std::vector<Collider*>& moved);
    static std::vector<Pair> FindEntered(const std::vector<Collider*>& moved);
    static void Tell(std::vector<Pair> pairs, Event<Collider&> Collider::* event);
    static std::vector<Hit> CastAll(bool flat, const Ray& ray, float length, uint32_t layers, float width);
};
