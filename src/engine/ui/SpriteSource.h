// SpriteSource is the base class of atlases. An atlas is a texture with many named pictures for sprites. The game's
// atlases are UIAtlas objects. Tests and benchmarks use SpriteSheet, which needs only an index and a texture.
#pragma once

#include "engine/gfx/Material.h"

class Sprite;

// A sprite's name and its place in the texture, in pixels. y counts from the upper edge.
struct SpriteData {
    std::string name;
    int32_t x = 0, y = 0, width = 0, height = 0;
    // The borders that don't stretch, in pixels of the source image.
    int32_t borderLeft = 0, borderRight = 0, borderTop = 0, borderBottom = 0;
    // The transparent margins that were trimmed, in pixels of the source image.
    int32_t paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
    RECORD_TYPE(SpriteData)

    // The size including the trimmed margins. If the texture isn't scaled, this is the size of the source image.
    int32_t FullWidth() const { return width + paddingLeft + paddingRight; }
    int32_t FullHeight() const { return height + paddingTop + paddingBottom; }
};

class SpriteSource : public Asset {
    CLASS_TYPE(SpriteSource)

public:
    // The data of a sprite, or null. Do not keep the pointer.
    virtual const SpriteData* GetSprite(std::string_view name) = 0;
    // The sprites' material; null while it is not loaded.
    virtual Material* GetSpriteMaterial() = 0;
    // UI units per pixel of the source images.
    virtual float GetPixelSize() { return 1; }
    // 0.5 if the texture shows the source images at half their size, otherwise 1.
    virtual float GetTextureScale() { return 1; }
    // Returns the source from which a sprite should take the picture `name`. A group of sources returns the member that
    // has the picture, or null.
    virtual Ref<SpriteSource> FindHolder(std::string_view name) { return this; }
    // False for a source that only groups other sources and has no texture of its own.
    virtual bool HasOwnPictures() { return true; }

    // These are called when an active sprite starts or stops using this source.
    virtual void AddUser(Sprite& sprite) {}
    virtual void RemoveUser(Sprite& sprite) {}
    // Redraws all sprites that use this source. Call it after the source's pictures have changed.
    void MarkAsChanged();
};

class SpriteSheet final : public SpriteSource {
    CLASS_TYPE(SpriteSheet)

public:
    // Makes a sheet from a texture and the content of its .atlas file. Returns null if the content is invalid.
    static Ref<SpriteSheet> Read(std::string_view index, Ref<Texture> texture, std::string_view shader = "Sprite");
    // Reads a sheet from two files in a folder. For the name "ui", these are ui.atlas and ui.png.
    static Ref<SpriteSheet> Load(const std::string& folder, const std::string& name);
    ~SpriteSheet() override;

    const SpriteData* GetSprite(std::string_view name) override;
    Material* GetSpriteMaterial() override { return material.Get(); }
    const std::vector<SpriteData>& GetSprites() const { return sprites; }

private:
    friend struct SheetLoading;
    SpriteSheet() = default;
    bool ReadIndex(std::string_view index);

    std::vector<SpriteData> sprites;
    std::map<std::string, size_t, std::less<>> byName;
    Ref<Material> material;
};
