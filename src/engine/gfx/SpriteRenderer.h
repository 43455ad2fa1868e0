// Shows one sprite of a collection. While the renderer is enabled, the collection keeps the sprite's material loaded.
// Derived classes can override Rebuild to make another mesh.
#pragma once

#include "engine/gfx/Renderer.h"
#include "engine/gfx/SpriteCollection.h"

class SpriteRenderer : public Renderer {
    CLASS_TYPE(SpriteRenderer)

public:
    Ref<SpriteCollection> GetCollection() const { return collection; }
    // Changes the collection but keeps the sprite's name. Shows nothing if the new collection has no such sprite.
    void SetCollection(Ref<SpriteCollection> wanted);
    // Returns false and changes nothing when the collection has no such sprite.
    bool SetSprite(std::string_view name);
    bool SetSprite(Ref<SpriteCollection> from, std::string_view name);
    bool SetSprite(int id);
    const std::string& GetSpriteName() const { return name; }
    // Keeps the name even if the collection has no such sprite. The next SetCollection looks for the name again.
    void SetSpriteName(const std::string& wanted);
    // The sprite that is shown, or null.
    const SpriteDefinition* GetSprite() const { return collection ? collection->Get(id) : nullptr; }

    const Color& GetColor() const { return color; }
    void SetColor(const Color& wanted);
    // Scales the picture, but not the object's children. Negative factors mirror the picture.
    const glm::vec3& GetSpriteScale() const { return scale; }
    void SetSpriteScale(const glm::vec3& wanted);
    // Stretches the picture between four corners: lower left, lower right, upper left, upper right.
    void SetCorners(const glm::vec3 (&wanted)[4]);

    // The scaled bounds of the whole source image, in local space. The mesh leaves out the image's transparent edges.
    Bounds GetUntrimmedBounds() const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void UpdateMesh() override;
    // Sets the mesh after a change. Not called while there is no sprite to show.
    virtual void Rebuild(const SpriteDefinition& sprite);
    // Called when the colour has changed.
    virtual void UpdateColors() { MarkChanged(); }
    // The colour for the mesh's vertices: GetColor, multiplied by alpha if the collection is `premultiplied`.
    Color32 GetVertexColor() const;
    // Called when the sprite's material is loaded, changed or unloaded.
    virtual void ApplyMaterial(Ref<Material> material) { SetSharedMaterial(std::move(material)); }
    // Marks the mesh to be rebuilt before its next use.
    void MarkChanged() { changed = true; }

private:
    void Show(int wanted);

    SpriteUse use;
    Ref<SpriteCollection> collection;
    std::string name;
    int id = -1;
    Color color{1};
    glm::vec3 scale{1};
    std::optional<std::array<glm::vec3, 4>> corners;
    Ref<Material> applied;
    bool changed = true;
    bool hadMesh = false;
};

// Shows several sprites one after another, for moving water or a flickering lamp.
class SpriteAnimator : public Component {
    CLASS_TYPE(SpriteAnimator)

public:
    List<Text> sprites;  // names of sprites in the collection of this node's SpriteRenderer
    float picturesPerSecond = 12;
    bool loops = true;

    void Play() { time = 0; }

    // Pauses or resumes all sprite animations.
    static void SetAllPaused(bool paused);

protected:
    void OnFrame() override;

private:
    double time = 0;
    int shown = -1;
};
