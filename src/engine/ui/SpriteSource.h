// Where sprites get their pictures: one texture with many named pictures on it. The game's atlases implement this;
// SpriteSheet is a plain implementation, which reads the files of the art baker.
#pragma once

#include "engine/gfx/Material.h"

class Sprite;

// Where a sprite is in its texture, in pixels; y counts from the upper edge.
struct SpriteData {
    std::string name;
    int32_t x = 0, y = 0, width = 0, height = 0;
    // The borders that don't stretch.
    int32_t borderLeft = 0, borderRight = 0, borderTop = 0, borderBottom = 0;
    // The transparent margins trimmed from the source image.
    int32_t paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
    RECORD_TYPE(SpriteData)

    // The size with the margins: that of the source image, unless the texture is scaled (see GetTextureScale).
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
    // UI units per texture pixel.
    virtual float GetPixelSize() { return 1; }
    // Texture pixels per source pixel: 0.5 for a half-size texture. Sprite positions and sizes are in texture pixels,
    // borders and paddings in source pixels.
    virtual float GetTextureScale() { return 1; }
    // For composite sources: the part that holds a picture, or null. Sprites switch to it automatically.
    virtual Ref<SpriteSource> FindHolder(std::string_view name) { return this; }
    // False for a composite source without a texture of its own. Sprites then use the part that FindHolder returns.
    virtual bool HasOwnPictures() { return true; }

    // Called when a running sprite starts and stops using this source.
    virtual void AddUser(Sprite& sprite) {}
    virtual void RemoveUser(Sprite& sprite) {}
    // Redraws all sprites that use this source. Call it after the source's pictures have changed.
    void MarkAsChanged();
};

class SpriteSheet final : public SpriteSource {
    CLASS_TYPE(SpriteSheet)

public:
    // Makes a sheet from the index that the art baker writes ("ui.atlas") and its texture. Null if it can't be read.
    static Ref<SpriteSheet> Read(std::string_view index, Ref<Texture> texture, std::string_view shader = "Sprite");
    // Like Read, from a folder of files: "ui" reads ui.atlas and ui.png.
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
