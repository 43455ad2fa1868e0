/*
 * Computes where attachments lie in the world and which part of a texture they show. Regions,
 * meshes and bounding boxes follow their slot's bone, while a skinned mesh blends the positions
 * that several weighted bones give. Corner offsets and texture coordinates are cached, also for
 * layers, so UpdateOffset, SetUVs or UpdateUVs must run again after their inputs change. Name
 * endings tell the layers apart.
 */
#include "engine/skeleton/Attachment.h"

#include "engine/asset/PackFile.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonMath.h"

namespace VtSkel {

namespace {

// IsLayerKindNameEndsWidth casts the position in this array to eLayerKind, so both must keep the
// same order.
constexpr std::string_view layerEndings[] = {"_base", "_layer1", "_layer2", "_layer3", "_layer4", "_layer5", "_max"};

std::string InCase(std::string_view name, bool useLower) {
    return useLower ? PackFile::Lower(name) : std::string(name);
}

const std::string_view* FindLayerEnding(std::string_view name, bool useLower) {
    const std::string compared = InCase(name, useLower);
    for (const std::string_view& ending : layerEndings)
        if (compared.ends_with(ending)) return &ending;
    return nullptr;
}

// Adding a layer can move the whole vector, so use the returned reference before the next call.
template <class Layer>
Layer& FindOrAdd(std::vector<Layer>& layers, int index) {
    const auto found = std::ranges::find(layers, index, &Layer::layerIndex);
    return found != layers.end() ? *found : layers.emplace_back(Layer{index});
}

// The corners run from bottom left over top left and top right to bottom right, as in
// UpdateOffset. A rotated region lies on its side in the texture, so going up in the image means
// going from u2 to u.
std::vector<float> CornerUVs(const TextureRegion& region) {
    const auto [u, v, u2, v2, rotate] = region;
    if (rotate) return {u2, v2, u, v2, u, v, u2, v};
    return {u, v2, u, v, u2, v, u2, v2};
}

std::vector<float> MeshUVs(const std::vector<float>& regionUVs, const TextureRegion& region) {
    const auto [u, v, u2, v2, rotate] = region;
    const float width = u2 - u, height = v2 - v;
    std::vector<float> uvs(regionUVs.size());
    for (size_t i = 0; i + 1 < uvs.size(); i += 2) {
        // regionUVs are fractions of the region. For u from 0.5 to 0.75 and v from 0 to 0.5, the
        // point (0.2, 0.4) becomes (0.55, 0.2), or (0.6, 0.4) if the region is rotated.
        uvs[i] = u + regionUVs[rotate ? i + 1 : i] * width;
        uvs[i + 1] = rotate ? v + height - regionUVs[i] * height : v + regionUVs[i + 1] * height;
    }
    return uvs;
}

// `world` must be at least as long as `local` and must not overlap it, because world[i] is written
// before local[i] is read again.
void Transform(const Bone& bone, std::span<const float> local, std::span<float> world) {
    const float x = bone.skeleton->x + bone.worldX, y = bone.skeleton->y + bone.worldY;
    for (size_t i = 0; i + 1 < local.size(); i += 2) {
        world[i] = x + bone.m00 * local[i] + bone.m01 * local[i + 1];
        world[i + 1] = y + bone.m10 * local[i] + bone.m11 * local[i + 1];
    }
}

}  // namespace

Ref<Material> Attachment::GetRendererMaterial() const {
    return SpriteCollection ? SpriteCollection->GetMaterial(MaterialId) : nullptr;
}

void Attachment::SetLayerUVs(int layer, const TextureRegion& region) {
    FindOrAdd(layerRenderInfos, layer).uvs = CornerUVs(region);
}

// Only stores the region. A mesh computes the layer's coordinates from it in the next UpdateUVs.
void Attachment::SetLayerRegionUVs(int layer, const TextureRegion& region) {
    FindOrAdd(layerRegions, layer).region = region;
}

Attachment::eLayerKind Attachment::IsLayerKindNameEndsWidth(std::string_view name, bool useLower) {
    const std::string_view* ending = FindLayerEnding(name, useLower);
    return ending ? eLayerKind(ending - layerEndings) : eLayerKind::Max;
}

std::string Attachment::RenameWithoutLayerKindName(std::string_view name, bool useLower) {
    // The underscore stays: "arm_layer1" becomes "arm_".
    if (const std::string_view* ending = FindLayerEnding(name, useLower)) name.remove_suffix(ending->size() - 1);
    return std::string(name);
}

std::string Attachment::GetSkinName(std::string_view name, char separator, bool useLower) {
    const std::string whole = InCase(name, useLower);
    return whole.substr(0, whole.find(separator));
}

RegionAttachment::RegionAttachment(std::string name) : Attachment(AttachmentType::region, std::move(name)) {
    uvs.resize(8);
}

void RegionAttachment::SetUVs(const TextureRegion& region) { uvs = CornerUVs(region); }

void RegionAttachment::UpdateOffset() {
    const float regionScaleX = width / size.regionOriginalWidth * scaleX;
    const float regionScaleY = height / size.regionOriginalHeight * scaleY;
    // The region may cover only a part of the original image, so its offset counts from the
    // original's corner. With a width of 100, an original width of 50, an offset of 5, a
    // regionWidth of 40 and a scaleX of 1, regionScaleX is 2, `left` is -50 + 10 = -40 and `right`
    // is -40 + 80 = 40.
    const float left = -width / 2 * scaleX + size.regionOffsetX * regionScaleX;
    const float bottom = -height / 2 * scaleY + size.regionOffsetY * regionScaleY;
    const float right = left + size.regionWidth * regionScaleX, top = bottom + size.regionHeight * regionScaleY;
    const auto [sin, cos] = SinCosOfDegrees(rotation);
    const glm::vec2 corners[] = {{left, bottom}, {left, top}, {right, top}, {right, bottom}};
    for (size_t i = 0; i < 4; ++i) {
        offset[2 * i] = corners[i].x * cos + x - corners[i].y * sin;
        offset[2 * i + 1] = corners[i].y * cos + y + corners[i].x * sin;
    }
}

void RegionAttachment::ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const {
    Transform(*slot.bone, offset, worldVertices);
}

std::span<const int32_t> RegionAttachment::GetTriangles() const {
    // Static, because the returned span only points to the array.
    static constexpr int32_t quad[] = {0, 1, 3, 1, 2, 3};
    return quad;
}

void MeshAttachmentBase::UpdateUVs() {
    uvs = MeshUVs(regionUVs, region);
    for (const VtCharLayerSpriteData& layer : layerRegions)
        FindOrAdd(layerRenderInfos, layer.layerIndex).uvs = MeshUVs(regionUVs, layer.region);
}

void MeshAttachment::ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const {
    const std::span<const float> deform = slot.GetDeform();
    // The deform holds whole positions here and replaces the vertices, whereas a skinned mesh adds
    // it to them. A deform of another length is ignored.
    Transform(*slot.bone, deform.size() == vertices.size() ? deform : vertices, worldVertices);
}

void SkinnedMeshAttachment::ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const {
    const Skeleton& skeleton = slot.GetSkeleton();
    // A deform of another length belongs to another skin's mesh, and is ignored.
    const std::span<const float> deform = slot.GetDeform();
    const bool deformed = deform.size() == GetDeformLength();
    size_t influence = 0, out = 0;
    // For each vertex, `bones` holds a count and then that many bone indices. With {2, 0, 3, 1,
    // 4}, the first vertex follows bones 0 and 3, and the second follows bone 4. `influence` runs
    // on across the vertices, because each pair of vertex and bone has its own three floats in
    // `weights` and two in the deform.
    for (size_t at = 0; at < bones.size();) {
        float worldX = 0, worldY = 0;
        for (int32_t count = bones[at++]; count > 0; --count, ++influence) {
            const Bone& bone = skeleton.bones[size_t(bones[at++])];
            float x = weights[influence * 3], y = weights[influence * 3 + 1];
            if (deformed) {
                x += deform[influence * 2];
                y += deform[influence * 2 + 1];
            }
            const float weight = weights[influence * 3 + 2];
            // The sum is not divided by the total weight, so the weights of a vertex must add up
            // to 1, or it shifts relative to the skeleton's origin.
            worldX += (x * bone.m00 + y * bone.m01 + bone.worldX) * weight;
            worldY += (x * bone.m10 + y * bone.m11 + bone.worldY) * weight;
        }
        worldVertices[out++] = worldX + skeleton.x;
        worldVertices[out++] = worldY + skeleton.y;
    }
}

// Uses the vertices as they are, even if the slot has a deform.
void BoundingBoxAttachment::ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const {
    Transform(*slot.bone, vertices, worldVertices);
}

}  // namespace VtSkel
