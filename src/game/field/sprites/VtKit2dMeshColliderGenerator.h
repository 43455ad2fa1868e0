// Gives its object a collider: the convex hull of colliderVertices. The two structs in this file are for the tools that
// prepare sprites. The game itself doesn't use them.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

// One outline of a sprite.
struct VtKit2dSpriteColliderIsland {
    // Whether there are enough points: a closed outline needs three, an open one two.
    bool IsValid() const { return points.size() > (connected ? 2u : 1u); }
    void CopyFrom(const VtKit2dSpriteColliderIsland& src) { *this = src; }
    // Whether the other outline is the same, apart from rounding errors.
    bool CompareTo(const VtKit2dSpriteColliderIsland& src) const;

    bool connected = true;
    List<glm::vec3> points;
    RECORD_TYPE(VtKit2dSpriteColliderIsland)
};

// Tells the tools which sprites belong in a separate collection: those whose names begin with one of these texts.
struct VtKit2dSpriteCollectionAutoSplitCopyInfo {
    std::string SplitName;
    List<std::string> StartWithNameList;
};

class VtKit2dMeshColliderGenerator final : public Component {
    CLASS_TYPE(VtKit2dMeshColliderGenerator)

public:
    // Gives the node's HullCollider the vertices that colliderIndicesFwd selects. If the node has no HullCollider, adds
    // one first.
    void CreateCollider();

    List<glm::vec3> colliderVertices;
    // The collider uses the vertices with these indices, or all vertices if the list is empty.
    List<int32_t> colliderIndicesFwd;
    // The outlines from which colliderVertices were made. The game doesn't read them.
    List<VtKit2dSpriteColliderIsland> IsLands;
    float ColliderDepth = 0.1f;

protected:
    void OnCreated() override { CreateCollider(); }
};
