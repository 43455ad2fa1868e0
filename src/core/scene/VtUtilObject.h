// The drawing code's shared state, and helpers that destroy textures, meshes, materials and nodes.
#pragma once

#include "engine/gfx/Renderer.h"

// What the game hides or stops while a window is open.
enum class eVtPerformanceOption : uint32_t {
    None = 0,
    BackgroundHide = 1,
    FieldObjectHide = 2,
    SkeletonUpdateStop = 4,
    ObjectMoveStop = 8,
    MaterialRemove = 16
};

namespace VtUtil {

// The combined options of all shown windows, set by the window manager.
inline eVtPerformanceOption PerformanceOption = eVtPerformanceOption::None;
inline constexpr const char* Max = "Max";  // the name that means "no animation"
inline constexpr const int &PropID_Mirror = Property::Mirror, &PropID_WorldPos = Property::WorldPos;
inline constexpr const int &PropertyID_MainTex = Property::MainTex, &PropertyID_MaskTex = Property::MaskTex;
inline constexpr bool UseOnlySharedMaterial = true;
inline constexpr glm::vec3 UnUsedWorldPos{-10000, -10000, -10000};  // for objects not placed in the field

// These functions destroy an object and set the reference to null. Loaded assets may be shared, so they are destroyed
// only if allowDestroyingAssets is set.
void DestroyObject(Ref<Node>& object);
void DestroyTexture(Ref<Texture>& texture, bool allowDestroyingAssets = false);
void DestroyMesh(Ref<Mesh>& mesh, bool allowDestroyingAssets = false);
// With removeinfo, also destroys the material's variants for clipping.
void DestroyMaterial(Ref<Material>& material, bool allowDestroyingAssets = false, bool removeinfo = false);
// Whether the functions above destroy assets at once, not at the frame's end. Has no effect in the developer mode.
inline bool IsDestroyImmediate = true;

// A renderer's distinct materials: the shared ones, or its own copies.
std::vector<Ref<Material>> GetMaterials(Renderer& renderer, bool useShared = UseOnlySharedMaterial);

}  // namespace VtUtil
