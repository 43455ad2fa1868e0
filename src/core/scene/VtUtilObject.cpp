/*
 * Destroys nodes and assets through the caller's reference, and lists a renderer's materials.
 * Textures, meshes and materials share one template that decides between now, later and not at
 * all, while nodes skip these checks.
 */
#include "core/scene/VtUtilObject.h"

#include "core/Hooks.h"
#include "core/state/VtNetworkState.h"
#include "engine/scene/Node.h"

namespace VtUtil {

namespace {

template <class T>
void DestroyAsset(Ref<T>& reference, bool allowDestroyingAssets) {
    // The caller's reference becomes null even if the asset is loaded and therefore kept.
    Ref<T> asset = std::exchange(reference, nullptr);
    if (!asset || (asset->loaded && !allowDestroyingAssets)) return;
    if (IsDestroyImmediate && VtNetworkState::Kind == eVtNetworkKind::Nimbo)
        asset->Destroy();
    else
        asset->DestroyLater();
}

}  // namespace

void DestroyObject(Ref<Node>& object) {
    if (object) object->Destroy();
    object = nullptr;
}

void DestroyTexture(Ref<Texture>& texture, bool allowDestroyingAssets) { DestroyAsset(texture, allowDestroyingAssets); }
void DestroyMesh(Ref<Mesh>& mesh, bool allowDestroyingAssets) { DestroyAsset(mesh, allowDestroyingAssets); }
void DestroyMaterial(Ref<Material>& material, bool allowDestroyingAssets, bool removeinfo) {
    // Must come before DestroyAsset, which clears the reference that supplies the id.
    if (removeinfo && material) Hooks::removeMaterialInfo(material->GetId());
    DestroyAsset(material, allowDestroyingAssets);
}

std::vector<Ref<Material>> GetMaterials(Renderer& renderer, bool useShared) {
    std::vector<Ref<Material>> all;
    for (int part = 0; part < int(renderer.GetSharedMaterials().size()); ++part) {
        Ref<Material> material = useShared ? renderer.GetSharedMaterial(part) : renderer.GetOwnMaterial(part);
        // Skips empty parts and repeats, keeping the order: parts with materials A, B, A give A,
        // B.
        if (material && std::find(all.begin(), all.end(), material) == all.end()) all.push_back(material);
    }
    return all;
}

}  // namespace VtUtil
