/*
 * The setters record what to show and set `changed`; UpdateMesh later turns that state into a
 * material and a mesh. Each change of picture goes through Show, which also renews the use of the
 * collection while the renderer runs. SpriteAnimator turns elapsed time into an index and calls
 * SetSprite only when that index changes.
 */
#include "engine/gfx/SpriteRenderer.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

DESCRIBE(SpriteRenderer, Renderer, PROPERTY(Collection), PROPERTY(SpriteName), PROPERTY(Color), PROPERTY(SpriteScale))
DESCRIBE(SpriteAnimator, Component, FIELD(sprites), FIELD(picturesPerSecond), FIELD(loops))

namespace {
bool allPaused = false;
}

void SpriteRenderer::SetCollection(Ref<SpriteCollection> wanted) {
    if (collection == wanted) return;
    collection = std::move(wanted);
    Show(collection ? collection->FindId(name) : -1);
}

void SpriteRenderer::SetSpriteName(const std::string& wanted) {
    name = wanted;
    Show(collection ? collection->FindId(name) : -1);
}

bool SpriteRenderer::SetSprite(int wanted) {
    const SpriteDefinition* sprite = collection ? collection->Get(wanted) : nullptr;
    if (!sprite) return false;
    if (id == wanted && name == sprite->name) return true;
    name = sprite->name;
    Show(wanted);
    return true;
}

void SpriteRenderer::Show(int wanted) {
    id = wanted;
    changed = true;
    // Otherwise the id is only stored, and OnEnabled begins the use with the latest values.
    if (IsRunning()) use.Begin(*this, collection, id);
}

void SpriteRenderer::OnEnabled() { use.Begin(*this, collection, id); }
void SpriteRenderer::OnDisabled() { use.End(*this); }

bool SpriteRenderer::SetSprite(std::string_view wanted) { return collection && SetSprite(collection->FindId(wanted)); }

bool SpriteRenderer::SetSprite(Ref<SpriteCollection> from, std::string_view wanted) {
    // Checks the name before changing anything, so a failure leaves the old collection and sprite
    // in place.
    if (!from || from->FindId(wanted) < 0) return false;
    SetCollection(std::move(from));
    return SetSprite(wanted);
}

void SpriteRenderer::SetColor(const Color& wanted) {
    if (color == wanted) return;
    color = wanted;
    UpdateColors();
}

Color32 SpriteRenderer::GetVertexColor() const {
    return collection && collection->premultiplied ? Color(glm::vec3(color) * color.a, color.a) : color;
}

void SpriteRenderer::SetSpriteScale(const glm::vec3& wanted) {
    if (scale == wanted) return;
    scale = wanted;
    changed = true;
}

void SpriteRenderer::SetCorners(const glm::vec3 (&wanted)[4]) {
    corners = std::to_array(wanted);
    changed = true;
}

Bounds SpriteRenderer::GetUntrimmedBounds() const {
    const SpriteDefinition* sprite = GetSprite();
    if (!sprite) return {};
    // A mirrored picture still needs a positive size: a width of 2 at scale -3 gives 6.
    return Bounds::Around(sprite->untrimmedBounds.Center() * scale, glm::abs(sprite->untrimmedBounds.Size() * scale));
}

void SpriteRenderer::UpdateMesh() {
    const SpriteDefinition* sprite = GetSprite();
    const Ref<Material> material = sprite ? sprite->material : nullptr;
    // Checked on every call, even without `changed`, because a material can load or unload without
    // a setter being called.
    if (applied != material) {
        applied = material;
        ApplyMaterial(material);
    }
    // Makes the mesh again after a change, or if a shared mesh has been destroyed.
    if (!std::exchange(changed, false) && (!hadMesh || GetMesh())) return;
    if (sprite)
        Rebuild(*sprite);
    else
        SetMesh(nullptr);
    hadMesh = bool(GetMesh());
}

void SpriteRenderer::Rebuild(const SpriteDefinition& sprite) {
    // Corners, colour and scale are written into the vertices, so a sprite that uses them can't
    // share the common mesh.
    const bool isPlain = !corners && color == Color(1) && scale == glm::vec3(1);
    if (const Ref<Mesh> common = isPlain ? collection->GetCommonMesh(id) : nullptr) return SetMesh(common);
    Mesh& shape = GetOwnMesh();
    shape.Clear();
    shape.vertices = sprite.positions;
    // Corners replace the scale. A sprite without exactly four vertices ignores them and is scaled
    // instead.
    if (corners && sprite.positions.size() == 4)
        shape.vertices.assign(corners->begin(), corners->end());
    else
        for (glm::vec3& vertex : shape.vertices) vertex *= scale;
    shape.uvs = sprite.uvs;
    shape.normals = sprite.normals;
    shape.tangents = sprite.tangents;
    shape.colors.assign(shape.vertices.size(), GetVertexColor());
    shape.Triangles() = sprite.indices;
    shape.MarkChanged();
}

void SpriteAnimator::SetAllPaused(bool paused) { allPaused = paused; }

void SpriteAnimator::OnFrame() {
    SpriteRenderer* sprite = allPaused || sprites.empty() ? nullptr : Get<SpriteRenderer>();
    if (!sprite) return;
    time += Clock::FrameTime();
    // At 12 pictures per second, 0.5 seconds give 6 passed pictures. With four sprites, a loop
    // shows index 6 % 4 = 2, and a single run stays at the last index, 3. A negative rate counts
    // as 0, which keeps the index from going below zero.
    const int64_t count = std::ssize(sprites), passed = int64_t(time * std::max(picturesPerSecond, 0.0f));
    const int next = int(loops ? passed % count : std::min(passed, count - 1));
    if (std::exchange(shown, next) != next) sprite->SetSprite(sprites[size_t(next)]);
}
