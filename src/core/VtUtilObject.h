// When textures, meshes, materials and objects go, and what drawing code shares.
#pragma once

#include "engine/gfx/Renderer.h"

// What a shown window saves: the field behind it need not draw or move all this.
enum class eVtPerformanceOption : uint32_t {
    None = 0,
    BackgroundHide = 1,
    FieldObjectHide = 2,
    SkeletonUpdateStop = 4,
    ObjectMoveStop = 8,
    MaterialRemove = 16
};

namespace VtUtil {

// Of all shown windows together; the window manager writes it.
inline eVtPerformanceOption PerformanceOption = eVtPerformanceOption::None;
inline constexpr const char* Max = "Max";  // the name of no animation
inline const int PropID_Mirror = PropertyId("_Mirror"), PropID_WorldPos = PropertyId("_WorldPos");
inline const int PropertyID_MainTex = PropertyId("_MainTex"), PropertyID_MaskTex = PropertyId("_MaskTex");
inline constexpr bool UseOnlySharedMaterial = true;
inline constexpr glm::vec3 UnUsedWorldPos{-10000, -10000, -10000};  // of an object that has no place in the field

// Each destroys what a reference leads to and clears it. An asset that came from a bundle belongs to everyone: it stays
// unless that is allowed. Assets go at once on the live service, if the platform's options say so, and else with the
// frame.
void DestroyObject(Ref<Node>& object);
void DestroyTexture(Ref<Texture>& texture, bool allowDestroyingAssets = false);
void DestroyMesh(Ref<Mesh>& mesh, bool allowDestroyingAssets = false);
// With removeinfo, the material's clipped variants go first.
void DestroyMaterial(Ref<Material>& material, bool allowDestroyingAssets = false, bool removeinfo = false);
inline bool IsDestroyImmediate = true;

// A renderer's materials, each once: those that it shares, or copies of its own.
std::vector<Ref<Material>> GetMaterials(Renderer& renderer, bool useShared = UseOnlySharedMaterial);

}  // namespace VtUtil
