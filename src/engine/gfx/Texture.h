// An image for drawing. Its pixels stay in memory, and changes to them are uploaded to the graphics device. Pictures
// from bundles are an exception: their pixels are freed after the upload. The origin is the lower left corner.
#pragma once

#include <span>

#include "engine/base/Geometry.h"
#include "engine/scene/Asset.h"

enum class PixelFormat : uint8_t { Alpha = 1, Rgb = 3, Rgba = 4 };  // the value is the bytes per pixel

// Decoded pixels, not yet a texture. Any thread may decode them.
struct Bitmap {
    // Decodes a PNG file (to 32 bits, with alpha) or a JPEG file (to 24 bits). Returns nothing if the file has another
    // format, is damaged, or has a picture larger than Texture::MaxSize.
    static std::optional<Bitmap> Decode(std::string_view bytes);
    // Premultiplies alpha, and adds mipmaps. Call this only if the picture will be drawn, but never read or changed.
    // levelCount includes the full-size picture.
    void PrepareDrawing(int levelCount);

    int width = 0, height = 0;
    PixelFormat format = PixelFormat::Rgba;
    std::vector<std::vector<uint8_t>> levels;
    bool isDrawnOnly = false;
};

class Texture final : public Asset {
    CLASS_TYPE(Texture)

public:
    // Makes a transparent texture. Sizes are clamped to between 1 and MaxSize.
    static Ref<Texture> Make(int width, int height, PixelFormat format = PixelFormat::Rgba, bool mipmaps = false);
    static Ref<Texture> Make(Bitmap image);
    // Makes a texture from the bytes of a picture file. Null if Bitmap::Decode fails.
    static Ref<Texture> Decode(std::string_view bytes, bool mipmaps = false);
    Ref<Texture> Copy(bool mipmaps) const;
    static constexpr int MaxSize = 8192;

    int GetWidth() const { return width; }
    int GetHeight() const { return height; }
    PixelFormat GetFormat() const { return format; }
    int GetMipCount() const { return int(levels.size()); }

    // The pixels of a rectangle, row by row from its lower left corner. Outside the texture, Read returns transparent
    // pixels, and Write has no effect. Write changes only the full-size level. UpdateMipmaps updates the smaller
    // levels.
    std::vector<Color32> Read(int x, int y, int readWidth, int readHeight, int level = 0) const;
    std::vector<Color32> Read(int level = 0) const;
    void Write(int x, int y, int writeWidth, int writeHeight, std::span<const Color32> pixels);
    // Writes raw bytes in the texture's format; one per pixel for Alpha.
    void WriteBytes(int x, int y, int writeWidth, int writeHeight, const uint8_t* bytes);
    void UpdateMipmaps();
    const std::vector<uint8_t>& GetBytes(int level = 0) const { return levels[size_t(level)]; }

    // Returns the file's bytes; empty if encoding fails.
    std::string EncodePng() const;
    // Quality from 1 to 100.
    std::string EncodeJpeg(int quality) const;

    // Filtering and wrapping: linear and clamped to the edge by default.
    bool smooth = true;
    bool repeats = false;

    // The area written since the last TakeChange, for the graphics device to upload.
    struct Change {
        int x = 0, y = 0, width = 0, height = 0;
    };
    Change TakeChange();
    uint32_t GetVersion() const { return version; }
    // Whether the texture is only for drawing. If so, its pixels are premultiplied, and are freed after the upload.
    bool IsDrawnOnly() const { return isDrawnOnly; }
    // Frees the memory of the pixels. Afterwards, Read returns transparent pixels, and Write does nothing.
    void FreePixels();
    bool HasPixels() const { return !levels[0].empty(); }
    static void Premultiply(std::span<uint8_t> rgba);

private:
    Texture() = default;
    void AddMipmaps();
    void MarkChanged(int x, int y, int changedWidth, int changedHeight);

    int width = 0, height = 0;
    PixelFormat format = PixelFormat::Rgba;
    std::vector<std::vector<uint8_t>> levels;
    bool isDrawnOnly = false;
    int changedLeft = 0, changedBottom = 0, changedRight = 0, changedTop = 0;
    uint32_t version = 0;
};
