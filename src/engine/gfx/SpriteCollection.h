// Pictures by name that lie together in a few textures: what field objects, characters and effects are drawn from.
#pragma once

#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"

class Component;

// One picture. Its shape is cut close around what can be seen (trimmed); the untrimmed bounds are those of the picture
// as it was painted. Positions are in the world's units from the pivot. A plain picture has four corners: lower left,
// lower right, upper left, upper right.
struct SpriteDefinition {
    enum class Flip : uint8_t { None, Turned, TurnedBack };  // how it lies in its texture, by a quarter

    std::string name;
    std::vector<glm::vec3> positions;
    std::vector<glm::vec2> uvs;
    std::vector<int32_t> indices;
    std::vector<glm::vec3> normals;
    std::vector<glm::vec4> tangents;
    Bounds bounds, untrimmedBounds;
    glm::vec2 texelSize{1};  // the size of a pixel
    int materialId = 0;
    Ref<Material> material;  // none until it is loaded
    Flip flip = Flip::None;
    bool complex = false;    // a shape of its own instead of four corners
    bool physics3D = false;  // its colliders are boxes, not flat

    // More triangles over the same picture, drawn with a material of their own.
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

    // Adds a picture; one that has its name already is replaced. Answers its number.
    int Add(SpriteDefinition definition);
    // Adds a plain picture: its pixels in the material's texture of the given size (from the lower left corner), where
    // in the painted picture they lie, the size of that, and the pivot in it (parts from 0 to 1).
    struct Cut {
        std::string name;
        Rect pixels;
        glm::vec2 offset{0};
        glm::vec2 painted{0};  // 0, 0: as large as the pixels
        glm::vec2 pivot{0.5f};
        SpriteDefinition::Flip flip = SpriteDefinition::Flip::None;
    };
    int Add(const Cut& cut, glm::vec2 textureSize, float pixelsPerUnit, int materialId = 0);

    // By exact name, or -1 and null.
    int FindId(std::string_view spriteName) const;
    const SpriteDefinition* Find(std::string_view spriteName) const { return Get(FindId(spriteName)); }
    const SpriteDefinition* Get(int id) const {
        return id >= 0 && size_t(id) < sprites.size() ? &sprites[size_t(id)] : nullptr;
    }
    const std::vector<SpriteDefinition>& GetSprites() const { return sprites; }

    // The materials by number. Setting one gives it to all its sprites; those that show them follow with the next
    // frame.
    Ref<Material> GetMaterial(int id) const {
        return id >= 0 && size_t(id) < materials.size() ? materials[size_t(id)] : nullptr;
    }
    void SetMaterial(int id, Ref<Material> material);

    // Renderers say which sprite they show while they are enabled (see SpriteUse), for collections that load a
    // material only while it is needed.
    virtual void AddUser(Component& user, int spriteId) {}
    virtual void RemoveUser(Component& user) {}
    // A mesh for all who show a sprite as it is, where the collection keeps such meshes.
    virtual Ref<Mesh> GetCommonMesh(int spriteId) { return nullptr; }

    // The scale at which the sprites were painted: the product of both is the pixels of one unit.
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
    // Ends the last use, unless the same material is needed again. Without a sprite it only ends it.
    void Begin(Component& user, const Ref<SpriteCollection>& from, int spriteId);
    void End(Component& user);

private:
    Ref<SpriteCollection> collection;
    int materialId = -1;
};
