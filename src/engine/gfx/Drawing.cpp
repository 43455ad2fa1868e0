#include "engine/gfx/Drawing.h"

#include "engine/device/Files.h"
#include "engine/gfx/Painter.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Engine.h"

namespace {

Drawing::Figures figures, lastFigures;
int64_t frameNumber = 1;
bool onDemand = false;

// Keeps the geometry of draw calls from frame to frame, and finds it by the meshes that it was built from.
class GeometryPool {
public:
    DrawGeometry* Find(uint64_t key, const std::vector<DrawGeometry::Source>& sources) {
        auto found = byKey.find(key);
        if (found == byKey.end() || found->second->sources != sources) return nullptr;
        found->second->usedAt = frameNumber;
        return found->second;
    }

    // Returns an empty geometry and stores it under the key. If there is a geometry that no recent frame has used,
    // reuses it.
    DrawGeometry& Take(uint64_t key) {
        DrawGeometry* taken = nullptr;
        for (size_t i = 0; i < all.size() && !taken; ++i, next = (next + 1) % all.size())
            if (all[next]->usedAt < frameNumber - 1) taken = all[next].get();
        if (!taken) {
            all.push_back(std::make_unique<DrawGeometry>());
            taken = all.back().get();
            taken->place = int(all.size()) - 1;
        }
        auto entry = byKey.extract(taken->key);
        if (entry) {  // reuses the old entry, which saves an allocation
            entry.key() = key;
            byKey.insert(std::move(entry)).position->second = taken;
        } else {
            byKey[key] = taken;
        }
        taken->key = key;
        taken->usedAt = frameNumber;
        ++taken->version;
        taken->vertices.clear();
        taken->indices.clear();
        return *taken;
    }

private:
    std::vector<std::unique_ptr<DrawGeometry>> all;
    std::unordered_map<uint64_t, DrawGeometry*> byKey;
    size_t next = 0;
};
GeometryPool& Pool() {
    static auto& pool = *new GeometryPool;
    return pool;
}

uint64_t Mix(uint64_t hash, uint64_t value) {
    hash = (hash ^ value) * 0x9E3779B97F4A7C15ull;
    return hash ^ (hash >> 29);
}

uint64_t KeyOf(const std::vector<DrawGeometry::Source>& sources) {
    uint64_t key = sources.size();
    for (auto& source : sources) {
        key = Mix(key, uint64_t(uint32_t(source.mesh)) << 32 | source.meshVersion);
        key = Mix(key, uint64_t(uint32_t(source.node)) << 32 | source.pose);
        key = Mix(key, uint64_t(uint32_t(source.part)));
        for (int i = 0; i < 4; ++i) key = Mix(key, std::bit_cast<uint32_t>(source.tint[i]));
    }
    return key;
}

void Fill(DrawGeometry& geometry, const Mesh& mesh, const glm::mat4& pose, const DrawGeometry::Source& source) {
    const std::vector<int32_t>& triangles = mesh.parts[size_t(source.part)];
    const auto [lowest, highest] = std::minmax_element(triangles.begin(), triangles.end());
    const int first = *lowest, last = *highest;
    if (first < 0 || size_t(last) >= mesh.vertices.size()) return;  // broken content
    const uint32_t base = uint32_t(geometry.vertices.size());
    const bool tinted = source.tint != Color(1);
    for (int i = first; i <= last; ++i) {
        DrawVertex vertex;
        vertex.position = glm::vec3(pose * glm::vec4(mesh.vertices[size_t(i)], 1));
        if (source.mirror.x != 1)
            vertex.position.x = source.mirror.y + (vertex.position.x - source.mirror.y) * source.mirror.x;
        vertex.uv = size_t(i) < mesh.uvs.size() ? mesh.uvs[size_t(i)] : glm::vec2(0);
        vertex.color = size_t(i) < mesh.colors.size() ? mesh.colors[size_t(i)] : Color32(255, 255, 255);
        if (tinted) vertex.color = Color32(Color(vertex.color) * source.tint);
        geometry.vertices.push_back(vertex);
    }
    for (int32_t index : triangles) geometry.indices.push_back(base + uint32_t(index - first));
}

// Frees memory if most of a buffer is unused. Geometries are reused for draw calls of all sizes. Without this function,
// their buffers would keep the size that the largest draw call needed.
template <class T>
void Trim(std::vector<T>& values) {
    if (values.capacity() > 4 * values.size() + 1000) values.shrink_to_fit();
}

// Prefetches data of the next renderers, since a loop over them spends most of its time waiting for memory.
void FetchAhead(const std::vector<Renderer*>& all, size_t i) {
    constexpr size_t steps = 8;
    if (i + 2 * steps >= all.size()) return;
    __builtin_prefetch(all[i + 2 * steps]);
    const Node* node = &all[i + steps]->GetNode();
    __builtin_prefetch(reinterpret_cast<const char*>(node + 1) - 1);  // the node's last bytes: layer and pose version
}

}  // namespace

bool DrawCall::LooksLike(const DrawCall& other) const {
    return mainTexture == other.mainTexture && maskTexture == other.maskTexture && clipTexture == other.clipTexture &&
           blend == other.blend && gray == other.gray && shine == other.shine && clipCount == other.clipCount &&
           std::equal(clips, clips + clipCount * 2, other.clips);
}

void DrawList::Gather(const Camera& camera) {
    items.clear();
    const Rect view = camera.GetExtents();
    const glm::mat4 toCamera = camera.GetWorldToCamera();
    Bounds seen;
    seen.min = {view.x, view.y, camera.nearClip};
    seen.max = {view.Right(), view.Top(), camera.farClip};
    const bool turned = glm::mat3(toCamera) != glm::mat3(1);
    const std::vector<Renderer*>& all = Renderer::GetAll();
    for (size_t i = 0; i < all.size(); ++i) {  // by index, since updating a renderer may create others
        FetchAhead(all, i);
        Renderer* renderer = all[i];
        if (!renderer->IsRunning() || !camera.Shows(renderer->GetNode().GetLayer())) continue;
        Bounds bounds = renderer->GetBounds();
        if (turned) {
            bounds = bounds.Moved(toCamera);
        } else {
            bounds.min += glm::vec3(toCamera[3]);
            bounds.max += glm::vec3(toCamera[3]);
        }
        const Mesh* mesh = renderer->mesh.Get();
        if (!mesh || !seen.Overlaps(bounds)) continue;
        const uint64_t rank = uint64_t(renderer->layer) << 32 | (uint32_t(renderer->order) ^ 0x80000000u);
        const float distance = (bounds.min.z + bounds.max.z) * 0.5f;
        for (size_t part = 0; part < mesh->parts.size() && part < renderer->materials.size(); ++part) {
            const Material* material = renderer->materials[part].Get();
            if (!material || mesh->parts[part].empty()) continue;
            items.push_back({rank, renderer->renderQueue.value_or(material->renderQueue), distance, renderer->GetId(),
                             int(part), renderer, mesh, material});
        }
    }
    auto isBefore = [](const Item& a, const Item& b) {
        if (a.rank != b.rank) return a.rank < b.rank;
        if (a.queue != b.queue) return a.queue < b.queue;
        if (a.distance != b.distance) return a.distance > b.distance;
        return a.renderer != b.renderer ? a.renderer < b.renderer : a.part < b.part;
    };
    if (!std::is_sorted(items.begin(), items.end(), isBefore)) std::sort(items.begin(), items.end(), isBefore);
}

// Finds the textures and settings for drawing an item. False if one of its textures has been destroyed.
bool DrawList::Resolve(const Item& item, DrawCall& look) {
    const Shader& shader = item.material->GetShader();
    const PropertyBlock& own = item.from->properties;
    const PropertyBlock& shared = item.material->GetValues();
    auto findTexture = [&](int property, Texture*& found) {
        const PropertyBlock& block = own.Holds(property) ? own : shared;
        found = block.GetTexture(property).Get();
        return found || !block.Holds(property);
    };
    if (!findTexture(Property::MainTex, look.mainTexture)) return false;
    if (shader.GetLook().mask && !findTexture(Property::MaskTex, look.maskTexture)) return false;
    look.blend = shader.GetLook().blend;
    look.gray = shader.GetLook().gray;
    look.shine = shader.GetLook().shine;
    if (item.from->clipCount > 0) {
        look.clipCount = item.from->clipCount;
        look.clipTexture = item.from->clipTexture.Get();
        for (int i = 0; i < look.clipCount; ++i) {
            look.clips[i * 2] = item.from->clips[i].Range();
            look.clips[i * 2 + 1] = item.from->clips[i].Args();
        }
        return true;
    }
    look.clipCount = shader.GetClipCount();
    for (int i = 0; i < look.clipCount; ++i) {
        look.clips[i * 2] = own.GetVector(Property::ClipRange[i], shared.GetVector(Property::ClipRange[i]));
        look.clips[i * 2 + 1] =
            own.GetVector(Property::ClipArgs[i], shared.GetVector(Property::ClipArgs[i], {1000, 1000, 0, 1}));
    }
    return true;
}

DrawGeometry::Source DrawList::Describe(const Item& item) {
    const PropertyBlock& own = item.from->properties;
    const PropertyBlock& shared = item.material->GetValues();
    const Node& node = item.from->GetNode();
    DrawGeometry::Source source{item.mesh->GetId(),
                                node.GetId(),
                                item.part,
                                item.mesh->GetVersion(),
                                node.GetPoseVersion(),
                                own.GetVector(Property::Tint, shared.GetVector(Property::Tint, Color(1))),
                                {1, 0}};
    if (item.material->GetShader().GetLook().mirror) {
        source.mirror.x = own.GetFloat(Property::Mirror, shared.GetFloat(Property::Mirror, 1));
        if (source.mirror.x != 1)
            source.mirror.y = own.GetFloat(Property::WorldPos, shared.GetFloat(Property::WorldPos));
    }
    return source;
}

void DrawList::FinishCall() {
    if (sources.empty()) return;
    const uint64_t key = KeyOf(sources);
    DrawGeometry* geometry = Pool().Find(key, sources);
    if (!geometry) {
        geometry = &Pool().Take(key);
        geometry->sources = sources;
        for (size_t i = 0; i < sources.size(); ++i) {
            const Item& item = items[firstItem + i];
            Fill(*geometry, *item.mesh, item.from->GetNode().GetMatrix(), sources[i]);
        }
        Trim(geometry->vertices);
        Trim(geometry->indices);
        Trim(geometry->sources);
        figures.filledVertices += int(geometry->vertices.size());
    }
    calls.back().geometry = geometry;
    sources.clear();
}

void DrawList::Build(const Camera& camera) {
    Gather(camera);
    calls.clear();
    sources.clear();
    size_t kept = 0;
    const Material* lastMaterial = nullptr;  // the previous item's, or null if that item wasn't `plain`
    for (size_t i = 0; i < items.size(); ++i) {
        const Item item = items[i];
        const bool plain = item.from->clipCount == 0 && item.from->properties.IsEmpty();
        if (!plain || item.material != lastMaterial) {
            lastMaterial = nullptr;
            DrawCall look;
            if (!Resolve(item, look)) continue;
            if (sources.empty() || !calls.back().LooksLike(look)) {
                FinishCall();
                calls.push_back(look);
                firstItem = kept;
            }
            if (plain) lastMaterial = item.material;
        }
        items[kept++] = item;
        sources.push_back(Describe(item));
    }
    FinishCall();
}

namespace {

DrawList& List() {
    static auto& list = *new DrawList;
    return list;
}

void DrawView(Camera& camera, glm::ivec2 size) {
    camera.onBeforeRender(camera);
    List().Build(camera);
    figures.drawCalls += int(List().GetCalls().size());
    if (Painter* painter = Painter::Get()) painter->Draw(camera, size, List().GetCalls());
}

void DrawScreen() {
    ++frameNumber;
    static auto& cameras = *new std::vector<Camera*>;
    Camera::GetAll(cameras);
    if (Painter* painter = Painter::Get()) painter->BeginScreen();
    for (size_t i = 0; i < cameras.size(); ++i) DrawView(*cameras[i], Screen::Size());
}

}  // namespace

void Drawing::Install() {
    static const bool once = (Engine::On(Engine::Stage::Draw, Frame), true);
    (void)once;
}

void Drawing::Frame() {
    if (!onDemand) DrawScreen();
    Asset::DestroyLeft();
    lastFigures = std::exchange(figures, {});
}

void Drawing::SetOnDemand(bool isOnDemand) { onDemand = isOnDemand; }

const Drawing::Figures& Drawing::GetFigures() { return lastFigures; }

Ref<Texture> Drawing::Render(Camera& camera, glm::ivec2 size, const Rect& part) {
    const glm::ivec2 corner(part.Corner()), partSize = glm::max(glm::ivec2(part.Size()), glm::ivec2(1));
    Painter* painter = Painter::Get();
    if (painter) painter->BeginPicture(size);
    DrawView(camera, size);
    if (painter) {
        Ref<Texture> picture = painter->Read(corner, partSize, PixelFormat::Rgba);
        painter->EndPicture();
        return picture;
    }
    Ref<Texture> picture = Texture::Make(partSize.x, partSize.y);
    if (camera.clear == Camera::Clear::Color)
        picture->Write(0, 0, partSize.x, partSize.y,
                       std::vector(size_t(partSize.x) * size_t(partSize.y), Color32(camera.background)));
    return picture;
}

Ref<Texture> Drawing::ReadScreen(const Rect& pixels) {
    const glm::ivec2 corner(pixels.Corner()), size = glm::max(glm::ivec2(pixels.Size()), glm::ivec2(1));
    if (onDemand) DrawScreen();
    if (Painter* painter = Painter::Get()) return painter->Read(corner, size, PixelFormat::Rgb);
    return Texture::Make(size.x, size.y, PixelFormat::Rgb);
}

bool Drawing::SaveScreen(const std::string& path) {
    const Ref<Texture> picture = ReadScreen({0, 0, float(Screen::Size().x), float(Screen::Size().y)});
    if (!picture) return false;
    const std::string bytes = picture->EncodePng();
    picture->Destroy();
    return !bytes.empty() && Files::Write(path, bytes) == FileResult::Done;
}
