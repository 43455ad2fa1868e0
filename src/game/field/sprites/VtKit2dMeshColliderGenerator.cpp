/*
 * Selects the vertices of a node's hull collider when the component is created, and compares
 * sprite outlines.
 */
#include "game/field/sprites/VtKit2dMeshColliderGenerator.h"

#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Node.h"

DESCRIBE(VtKit2dSpriteColliderIsland, void, FIELD(connected), FIELD(points))
DESCRIBE(VtKit2dMeshColliderGenerator, Component, FIELD(IsLands), FIELD(ColliderDepth), FIELD(colliderVertices),
         FIELD(colliderIndicesFwd))

bool VtKit2dSpriteColliderIsland::CompareTo(const VtKit2dSpriteColliderIsland& src) const {
    // Points count as equal if they are less than 0.00001 apart.
    const auto isSame = [](const glm::vec3& a, const glm::vec3& b) { return glm::distance(a, b) < 1e-5f; };
    return connected == src.connected && std::ranges::equal(points, src.points, isSame);
}

void VtKit2dMeshColliderGenerator::CreateCollider() {
    List<glm::vec3> points;
    // Goes through the vertices, not the indices: an index that occurs twice adds one point, and
    // one outside the list adds none.
    for (size_t i = 0; i < colliderVertices.size(); ++i)
        if (colliderIndicesFwd.empty() || colliderIndicesFwd.Contains(int32_t(i)))
            points.push_back(colliderVertices[i]);
    GetNode().GetOrAdd<HullCollider>().SetPoints(std::move(points));
}
