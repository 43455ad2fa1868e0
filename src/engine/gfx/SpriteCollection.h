// Named sprites packed into a few textures, for field objects, characters and effects.
#pragma once

#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"

class Component;

// One sprite. Its shape covers only the visible pixels, but untrimmedBounds covers the whole source image. Positions
// are in world units from the pivot. A plain sprite has four corners: lower left, lower right, upper left, upper right.
struct SpriteDefinition {
    enum class Flip : uint8_t { None, Turned, TurnedBack };  // quarter-turn rotation in the texture

    std::string name;
    std::vector<glm::vec3> positions;
    std::vector<glm::vec2> uvs;
    std::vector<int32_t> indices;
    std::vector<glm::vec3> normals;
    std::vector<glm::vec4> tangents;
    Bounds bounds, untrimmedBounds;
    glm::vec2 texelSize{1};  // in world units
    int materialId = 0;
    Ref<Material> material;  // null until it is loaded
    Flip flip = Flip::None;
    bool complex = false;    // the mesh isn't just a rectangle
    bool physics3D = false;  // the sprite uses a BoxCollider instead of a FlatBoxCollider

    // An optional second mesh. A separate renderer draws it with subMaterial.
    std::vector<glm::vec3> subPositions;
    std::vector<glm::vec2> subUvs;
    std::vector<int32_t> subIndices;
    Ref<Material> subMaterial;
    bool HasSubGeometry() const { return !subPositions.empty() && !subUvs.empty() && !subIndices.empty(); }
};

class SpriteCollection : public Asset {
    CLASS_TYPE(SpriteCollection)

public:
    static Ref<SpriteCollection> Make() { return new SpriteCollection; }

    // Adds a sprite, replacing one of the same name, and returns its id.
    int Add(SpriteDefinition definition);
    // Describes a plain sprite. The transparent edges of its picture may have been cut off. Positions are measured from
    // the lower left corner.
    struct Cut {
        std::string name;
        Rect pixels;            // in the texture
        glm::vec2 offset{0};    // where the lower left corner of `pixels` is in the uncut picture
        glm::vec2 painted{0};   // the uncut picture's size; 0, 0 if nothing was cut off
        glm::vec2 pivot{0.5f};  // a fraction of the uncut picture's size
        SpriteDefinition::Flip flip = SpriteDefinition::Flip::None;
    };
    int Add(const Cut& cut, glm::vec2 textureSize, float pixelsPerUnit, int materialId = 0);

    // Look up by exact name; -1 or null if missing.
    int FindId(std::string_view spriteName) const;
    const SpriteDefinition* Find(std::string_view spriteName) const { return Get(FindId(spriteName)); }
    const SpriteDefinition* Get(int id) const {
        return id >= 0 && size_t(id) < sprites.size() ? &sprites[size_t(id)] : nullptr;
    }
    const std::vector<SpriteDefinition>& GetSprites() const { return sprites; }

    // The materials by id. SetMaterial also changes all sprites with this material id. The change appears when the
    // sprites are next drawn.
    Ref<Material> GetMaterial(int id) const {
        return id >= 0 && size_t(id) < materials.size() ? materials[size_t(id)] : nullptr;
    }
    void SetMaterial(int id, Ref<Material> material);

    // Enabled renderers register the sprite that they show (see SpriteUse), so that materials can be loaded on demand.
    virtual void AddUser(Component& user, int spriteId) {}
    virtual void RemoveUser(Component& user) {}
    // A mesh shared by all renderers that show the sprite unmodified, if the collection caches such meshes.
    virtual Ref<Mesh> GetCommonMesh(int spriteId) { return nullptr; }

    // The source art has halfTargetHeight * invOrthoSize pixels per unit.
    float halfTargetHeight = 640;
    float invOrthoSize = 1;
    bool premultiplied = false;

protected:
    SpriteCollection() = default;

    std::vector<SpriteDefinition> sprites;
    std::vector<Ref<Material>> materials;

private:
    std::map<std::string, int, std::less<>> ids;
};

// Keeps a renderer registered with the collection whose sprite it shows.
class SpriteUse {
public:
    // Call this when the renderer `user` shows another sprite, or none.
    void Begin(Component& user, const Ref<SpriteCollection>& from, int spriteId);
    void End(Component& user);

private:
    Ref<SpriteCollection> collection;
    int materialId = -1;
};
