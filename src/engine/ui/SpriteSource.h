// Where sprites get their pictures: one texture with many named pictures on it. The game's atlases implement this;
// SpriteSheet is the plain one, read from what the art baker writes.
#pragma once

#include "engine/gfx/Material.h"

class Sprite;

// All in pixels of the texture, y from its upper edge.
struct SpriteData {
    std::string name;
    int32_t x = 0, y = 0, width = 0, height = 0;
    // What keeps its size when the picture is stretched.
    int32_t borderLeft = 0, borderRight = 0, borderTop = 0, borderBottom = 0;
    // The clear margin of the painted picture that was cut off.
    int32_t paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
    RECORD_TYPE(SpriteData)

    // The size of the picture as it was painted.
    int32_t FullWidth() const { return width + paddingLeft + paddingRight; }
    int32_t FullHeight() const { return height + paddingTop + paddingBottom; }
};

class SpriteSource : public Asset {
    CLASS_TYPE(SpriteSource)

public:
    // Null when it has no such picture. Used up within the call that asks.
    virtual const SpriteData* GetSprite(std::string_view name) = 0;
    // What its pictures are drawn with; null while it is not there.
    virtual Material* GetSpriteMaterial() = 0;
    // Units of the interface in a pixel of the texture.
    virtual float GetPixelSize() { return 1; }
    // Pixels of the texture in a pixel of its painted pictures: 0.5 for a texture of half the size. Places and sizes of
    // pictures are in the texture's pixels, borders and paddings in painted ones.
    virtual float GetTextureScale() { return 1; }
    // For sources that are made of others: the one that holds a picture, or none. Sprites move there by themselves.
    virtual Ref<SpriteSource> FindHolder(std::string_view name) { return this; }
    // Whether sprites may stay with it while none of its parts has their picture.
    virtual bool HasOwnPictures() { return true; }

    // A running sprite begins and ceases to use it.
    virtual void AddUser(Sprite& sprite) {}
    virtual void RemoveUser(Sprite& sprite) {}
    // Has all sprites that show it drawn anew, after its pictures changed.
    void MarkAsChanged();
};

class SpriteSheet final : public SpriteSource {
    CLASS_TYPE(SpriteSheet)

public:
    // From the index that the art baker writes ("ui.atlas") and the texture beside it. None when it can't be read.
    static Ref<SpriteSheet> Read(std::string_view index, Ref<Texture> texture, std::string_view shader = "Sprite");
    // The same from a folder of files: "ui" reads ui.atlas and ui.png.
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
