/*
 * Builds the mesh of a skeleton in its current pose and reuses as much of the previous mesh as it
 * can. LayOut does the costly part: it chooses the drawn slots and their submeshes, triangles,
 * depths, texture coordinates and colours, and records the slots in drawnSlots. WritePositions
 * then fills in x, y and the bounds, and can run alone while the slots, their order and their
 * attachments stay the same. When it finds a difference from drawnSlots it returns false, and
 * Build makes a new layout.
 */
#include "game/field/skeletons/SkeletonMeshBuilder.h"

#include "game/field/skeletons/SkeletonRenderer.h"
#include "ui/render/VtRendererClippingByWidget.h"

using namespace VtSkel;

namespace {

// Two points side by side, so that one instruction transforms both.
using PointPair = float __attribute__((ext_vector_type(4)));

// Truncates the colour's values and keeps their low eight bits. Color32 would round and clamp them instead.
Color32 ToBytes(const Color& scaled) {
    const auto byte = [](float value) { return uint8_t(Truncate(value)); };
    return {byte(scaled.r), byte(scaled.g), byte(scaled.b), byte(scaled.a)};
}

// Leaves z alone, since AddVertices has set it to the slot's depth.
void SetPoint(glm::vec3& vertex, float x, float y) {
    const float point[] = {x, y};
    std::memcpy(&vertex, point, sizeof point);
}

}  // namespace

void SkeletonMeshBuilder::Build(const Skeleton& skeleton, Mesh& mesh, int clipCount) {
    // The vertex colours contain the skeleton's colour, so a change of it needs a new layout. If
    // WritePositions stops halfway, the positions written so far don't matter, because LayOut
    // starts afresh.
    if (IsUpToDate(clipCount) && skeleton.color == lastSkeletonColor && WritePositions(skeleton, mesh)) return;
    LayOut(skeleton, mesh, clipCount);
    WritePositions(skeleton, mesh);
}

void SkeletonMeshBuilder::LayOut(const Skeleton& skeleton, Mesh& mesh, int clipCount) {
    lastClipCount = clipCount;
    lastSkeletonColor = skeleton.color;
    isMaterialMissing = isAnyMaterialMissing = false;
    drawnSlots.clear();
    pageMaterials.clear();
    mesh.vertices.clear();
    mesh.uvs.clear();
    mesh.colors.clear();

    size_t submeshCount = 0;
    bool keepTriangles = false;
    const Material* lastMaterial = nullptr;
    int drawPosition = 0;
    for (const Slot* slot : skeleton.drawOrder) {
        // Undrawn slots get an entry too, because WritePositions goes through drawnSlots and
        // drawOrder in step and must notice when such a slot gets another attachment.
        DrawnSlot& drawn = drawnSlots.emplace_back(slot, slot->GetAttachment(), slot->color);
        const Ref<Material> material = FindMaterial(*slot, clipCount);
        if (!material) {
            // An undrawn slot uses up one position. A slot with two copies, an undrawn slot and a
            // plain slot get the positions 0 and 1, 2, and 3.
            ++drawPosition;
            continue;
        }
        // Successive drawn slots with the same material share a submesh, so the materials A, A, B,
        // A make three. A '*' at the start of the name forces a new one. As lastMaterial starts as
        // null, the first drawn slot always makes a submesh, which keeps submeshCount - 1 valid
        // below.
        if (material != lastMaterial || slot->data->name.starts_with('*')) {
            if (mesh.parts.size() <= submeshCount) mesh.parts.emplace_back();
            keepTriangles = renderer.immutableTriangles && !mesh.parts[submeshCount].empty();
            if (!keepTriangles) mesh.parts[submeshCount].clear();
            renderer.SetSharedMaterial(material, int(submeshCount++));
            lastMaterial = material.Get();
        }
        drawn.firstVertex = uint32_t(mesh.vertices.size());
        drawn.vertexCount = uint32_t(drawn.attachment->GetVertexCount());
        drawn.copies = uint32_t(1 + drawn.attachment->layerRenderInfos.size());
        AddVertices(drawn, drawPosition, mesh);
        WriteColors(drawn, mesh);
        drawPosition += int(drawn.copies);
        // With firstVertex 20 and four vertices per copy, index 3 of copy 2 becomes 20 + 2 * 4 + 3
        // = 31.
        for (uint32_t copy = 0; copy < drawn.copies && !keepTriangles; ++copy)
            for (const int32_t index : drawn.attachment->GetTriangles())
                mesh.parts[submeshCount - 1].push_back(int32_t(drawn.firstVertex + copy * drawn.vertexCount) + index);
    }
    // Clear the submeshes that are no longer needed, but keep their memory for later.
    for (size_t unused = submeshCount; unused < mesh.parts.size(); ++unused) {
        mesh.parts[unused].clear();
        renderer.SetSharedMaterial(nullptr, int(unused));
    }
    mesh.normals.assign(renderer.calculateNormals ? mesh.vertices.size() : 0, {0, 0, -1});
    mesh.tangents.assign(renderer.calculateTangents ? mesh.normals.size() : 0, {0, 0, 1, 0});
    isLaidOut = !isMaterialMissing && !(isAnyMaterialMissing && renderer.MaterialNull_Is_DrawSkip);
}

// The material with which a slot is drawn; null for a slot that is not drawn.
Ref<Material> SkeletonMeshBuilder::FindMaterial(const Slot& slot, int clipCount) {
    const Attachment* attachment = slot.GetAttachment();
    if (!attachment || attachment->type == AttachmentType::boundingbox) return nullptr;
    Ref<Material> material = attachment->GetRendererMaterial();
    // This comes before the IsDot check, so it also counts slots that are then skipped.
    // isMaterialMissing covers only slots that pass the check, and looks at the final material.
    isAnyMaterialMissing |= !material;
    if (slot.IsDot()) return nullptr;
    if (material && !std::ranges::count(pageMaterials, material)) pageMaterials.push_back(material);
    if (material && slot.data->additiveBlending) material = renderer.GetAdditiveMaterial(*material);
    if (clipCount > 0) material = VtRendererClippingByWidget::FindSharedMaterial(material, clipCount);
    isMaterialMissing |= !material;
    return renderer.renderMeshes || attachment->type == AttachmentType::region ? material : nullptr;
}

void SkeletonMeshBuilder::AddVertices(const DrawnSlot& drawn, int drawPosition, Mesh& mesh) const {
    const auto addCopy = [&](const std::vector<float>& uvs) {
        // x and y stay 0 until WritePositions. Each copy lies one step further: with zSpacing -0.1
        // and drawPosition 3, two copies get the depths -0.3 and -0.4.
        mesh.vertices.insert(mesh.vertices.end(), drawn.vertexCount, {0, 0, renderer.zSpacing * float(drawPosition++)});
        for (size_t i = 0; i < drawn.vertexCount; ++i) mesh.uvs.emplace_back(uvs[2 * i], uvs[2 * i + 1]);
    };
    addCopy(drawn.attachment->uvs);
    for (const VtCharLayerRenderData& layer : drawn.attachment->layerRenderInfos) addCopy(layer.uvs);
    mesh.colors.resize(mesh.vertices.size());
}

void SkeletonMeshBuilder::WriteColors(DrawnSlot& drawn, Mesh& mesh) const {
    const Attachment& attachment = *drawn.attachment;
    const VtSkeletonDyeingInfo* dye =
        renderer.ColorTable ? renderer.GetDyeingInfo(attachment.layerDyeingType, attachment.ItemName) : nullptr;
    const auto dyeOr = [&](int layer, const Color& otherwise) {
        const Color* color = dye ? dye->CalculateLayerColors.At(layer) : nullptr;
        return (color ? *color : otherwise) * (lastSkeletonColor * 255.0f) * drawn.color;
    };
    // Set this before the first call of dyeOr, which multiplies by it. WritePositions compares it
    // with the slot's colour later.
    drawn.color = drawn.slot->color;
    auto out = mesh.colors.begin() + drawn.firstVertex;
    // The first copy takes the dye of layer 0, or else the tint, times the attachment's colour.
    // The other copies take their own layer's dye, or else white, without the attachment's colour.
    out = std::fill_n(out, drawn.vertexCount, ToBytes(dyeOr(0, renderer.TintColor) * attachment.color));
    for (const VtCharLayerRenderData& layer : attachment.layerRenderInfos)
        out = std::fill_n(out, drawn.vertexCount, ToBytes(dyeOr(layer.layerIndex, Color(1))));
}

bool SkeletonMeshBuilder::WritePositions(const Skeleton& skeleton, Mesh& mesh) {
    // Keeps its memory between calls. All builders share it, so this function must not run on two
    // threads at once.
    static std::vector<float> tempVertices;
    constexpr float infinity = std::numeric_limits<float>::infinity();
    PointPair low = infinity, high = -infinity;
    const auto include = [&](PointPair points) {
        low = points < low ? points : low;
        high = points > high ? points : high;
    };
    const PointPair origin = {skeleton.x, skeleton.y, skeleton.x, skeleton.y};
    const Slot* const* ordered = skeleton.drawOrder.data();
    for (DrawnSlot& drawn : drawnSlots) {
        // Relies on drawOrder having at least as many slots as drawnSlots.
        const Slot& slot = **ordered++;
        if (&slot != drawn.slot || slot.GetAttachment() != drawn.attachment) return false;
        if (drawn.copies == 0) continue;
        // A slot that fades gets only its own colours rewritten, without a new layout.
        if (std::memcmp(&slot.color, &drawn.color, sizeof(Color)) != 0) WriteColors(drawn, mesh);
        glm::vec3* out = mesh.vertices.data() + drawn.firstVertex;

        // Nearly all attachments are quads. This code transforms them faster than ComputeWorldVertices.
        if (drawn.attachment->type == AttachmentType::region) {
            const Bone& bone = *slot.bone;
            const PointPair right = {bone.m00, bone.m10, bone.m00, bone.m10},
                            up = {bone.m01, bone.m11, bone.m01, bone.m11};
            const PointPair at = origin + PointPair{bone.worldX, bone.worldY, bone.worldX, bone.worldY};
            PointPair local[2];
            // offset holds four corners as x, y pairs, and each PointPair takes two of them. If
            // `at` is (10, 5) and the bone is turned by 90 degrees (m00 = 0, m10 = 1, m01 = -1,
            // m11 = 0), the corner (2, 1) lands on (10 - 1, 5 + 2) = (9, 7).
            std::memcpy(local, static_cast<const RegionAttachment*>(drawn.attachment)->offset.data(), sizeof local);
            const PointPair first = at + right * local[0].xxzz + up * local[0].yyww;
            const PointPair second = at + right * local[1].xxzz + up * local[1].yyww;
            include(first);
            include(second);
            for (const glm::vec3* end = out + 4 * drawn.copies; out != end; out += 4) {
                SetPoint(out[0], first.x, first.y);
                SetPoint(out[1], first.z, first.w);
                SetPoint(out[2], second.x, second.y);
                SetPoint(out[3], second.z, second.w);
            }
            continue;
        }
        tempVertices.resize(2 * size_t(drawn.vertexCount));
        drawn.attachment->ComputeWorldVertices(slot, tempVertices);
        for (size_t i = 0; i < drawn.vertexCount; ++i) {
            const float x = tempVertices[2 * i], y = tempVertices[2 * i + 1];
            include(PointPair{x, y, x, y});
            for (size_t copy = 0; copy < drawn.copies; ++copy) SetPoint(out[copy * drawn.vertexCount + i], x, y);
        }
    }
    Bounds bounds;
    // Without vertices, low and high are still infinite, so the default bounds are used.
    if (!mesh.vertices.empty()) {
        // Depth changes in one direction along the draw order, so the first and last vertices have
        // the extremes. minmax sorts them, as zSpacing may be negative.
        const auto [back, front] = std::minmax(mesh.vertices.front().z, mesh.vertices.back().z);
        // low and high hold two points each, which are merged here: a low of (1, 2, -3, 4) gives
        // the minimum (-3, 2).
        bounds = {{std::min(low.x, low.z), std::min(low.y, low.w), back},
                  {std::max(high.x, high.z), std::max(high.y, high.w), front}};
    }
    mesh.SetBounds(bounds);
    return true;
}
