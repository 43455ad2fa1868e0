// Caches the meshes of skeletons by owner, animation and frame, so that repeated frames aren't built again. The cache
// is off by default, because cached meshes keep their old tint.
#pragma once

#include "engine/gfx/Material.h"

struct VtSkeletonMeshInfo {
    std::vector<glm::vec3> vertices;
    std::vector<Color32> colors;
    std::vector<glm::vec2> uvs;
    std::vector<Ref<Material>> submeshMaterials;
    std::vector<std::vector<int32_t>> submeshes;
    Bounds bounds;
};

class VtSkeletonMeshCashingMgr {
public:
    static constexpr int32_t CashingFrameForSeconds = 30;

    // Stores a mesh, or returns false if `frame` is too high. Later calls can't raise an animation's maxFrame.
    static bool AddMeshCashingInfo(int32_t kind, int32_t instID, int32_t animID, int32_t frame, int32_t maxFrame,
                                   VtSkeletonMeshInfo newinfo);
    // The mesh of a frame, or null when none is stored.
    static const VtSkeletonMeshInfo* GetMeshCashingInfo(int32_t kind, int32_t instID, int32_t animID, int32_t frame);
    // Forgets all meshes of an owner; false when it had none.
    static bool ClearMeshCashingInfo(int32_t kind, int32_t instID);

    static inline bool IsCashingMode = false;
};
