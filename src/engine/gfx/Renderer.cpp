/*
 * Keeps a list of all living renderers, and the meshes, materials and clip rectangles that each
 * one is drawn with. The constructor and destructor maintain the list, and each renderer knows its
 * own index in it. Materials and the mesh can be shared or private; private ones are made on first
 * demand and cleaned up by the renderer. World bounds are cached until the mesh or the node's pose
 * changes.
 */
#include "engine/gfx/Renderer.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"

ENUM_VALUES(SortingLayer, {"Default", 0}, {"Background", 1}, {"CarpetShadow", 2}, {"Carpet", 3}, {"Shadow", 4},
            {"FieldFlat", 5}, {"Field", 6}, {"FieldOver", 7}, {"Balloon", 8}, {"UI", 9})
DESCRIBE(Renderer, Component, PROPERTY(SortingLayer), PROPERTY(Order), FIELD(materials))

namespace {
// The list is never destroyed, so renderers that die during program exit can still remove
// themselves.
std::vector<Renderer*>& All() {
    static auto& all = *new std::vector<Renderer*>;
    return all;
}
}  // namespace

// The lower limit keeps a rectangle of zero size from dividing by zero. A half size of 4 gives
// 0.25.
glm::vec4 ClipRect::Range() const { return {center, 1 / std::max(halfSize.x, 1e-6f), 1 / std::max(halfSize.y, 1e-6f)}; }

glm::vec4 ClipRect::Args() const {
    const float turn = glm::radians(-angle);
    // A half size of 50 with softness 10 gives 5. Without softness, 1000 makes the edge so steep
    // that it looks hard.
    return {softness.x > 0 ? halfSize.x / softness.x : 1000.0f, softness.y > 0 ? halfSize.y / softness.y : 1000.0f,
            std::sin(turn), std::cos(turn)};
}

Renderer::Renderer() : place(int(All().size())) { All().push_back(this); }

Renderer::~Renderer() {
    // Removes in constant time by moving the last renderer into this one's slot: if index 1 of 4
    // goes, the renderer at 3 gets place 1. The moved renderer must learn its new place, or its
    // own removal would overwrite a wrong slot.
    All().back()->place = place;
    All()[size_t(place)] = All().back();
    All().pop_back();
    // The renderer's own references are dropped before IsReferred is asked, so that a copy in use
    // elsewhere survives.
    materials.clear();
    for (auto& own : ownMaterials) {
        Material* material = own.Get();
        own = nullptr;
        if (material && !material->IsReferred()) material->Destroy();
    }
    if (ownMesh) ownMesh->Destroy();
}

const std::vector<Renderer*>& Renderer::GetAll() { return All(); }

const char* Renderer::GetSortingLayerName() const { return TypeOf<SortingLayer>().NameOf(int64_t(layer)); }

bool Renderer::SetSortingLayerName(std::string_view name) {
    if (name == GetSortingLayerName()) return true;
    const auto value = TypeOf<SortingLayer>().ValueOf(name);
    if (value) layer = SortingLayer(*value);
    return value.has_value();
}

Bounds Renderer::GetBounds() {
    // This must come first, because it may replace the mesh or change its version, and both are
    // part of the cache key below.
    UpdateMesh();
    const Mesh* shown = mesh.Get();
    const uint32_t pose = GetNode().GetPoseVersion();
    const int32_t id = shown ? shown->GetId() : 0;
    const uint32_t version = shown ? shown->GetVersion() : 0;
    if (boundsMesh != id || boundsMeshVersion != version || boundsPose != pose) {
        bounds = shown ? shown->GetBounds().Moved(GetNode().GetMatrix()) : Bounds();
        boundsMesh = id, boundsMeshVersion = version, boundsPose = pose;
    }
    return bounds;
}

Ref<Material> Renderer::GetSharedMaterial(int part) const {
    return part >= 0 && size_t(part) < materials.size() ? materials[size_t(part)] : nullptr;
}

void Renderer::SetSharedMaterial(Ref<Material> material, int part) {
    if (part < 0) return;
    // Parts skipped by the growth get null materials: setting part 2 of an empty list leaves 0 and
    // 1 null.
    if (materials.size() <= size_t(part)) materials.resize(size_t(part) + 1);
    materials[size_t(part)] = std::move(material);
}

Ref<Material> Renderer::GetOwnMaterial(int part) {
    Ref<Material> shown = GetSharedMaterial(part);
    // A part without a material gives null, and one that already has a private copy returns it, so
    // repeated calls don't clone again.
    if (!shown || std::find(ownMaterials.begin(), ownMaterials.end(), shown) != ownMaterials.end()) return shown;
    std::erase_if(ownMaterials, [&](auto& own) {  // destroys copies that SetSharedMaterial has replaced
        if (own && std::find(materials.begin(), materials.end(), own) != materials.end()) return false;
        if (own) own->Destroy();
        return true;
    });
    Ref<Material> own = shown->Clone();
    ownMaterials.push_back(own);
    SetSharedMaterial(own, part);
    return own;
}

void Renderer::SetClips(std::span<const ClipRect> rects) {
    clipCount = uint8_t(std::min(rects.size(), std::size(clips)));
    std::copy_n(rects.begin(), clipCount, clips);
}

Mesh& Renderer::GetOwnMesh() {
    if (!ownMesh) ownMesh = Mesh::Make();
    // Shows the private mesh again, even if SetMesh has put another in its place.
    mesh = ownMesh;
    return *ownMesh;
}
