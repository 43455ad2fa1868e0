// A picture in memory that drawing can use. Its pixels are at hand, and the graphics device copies what changed; only
// pages of sprites give theirs up once the device has them. Positions count from the lower left corner.
#pragma once

#include <span>

#include "engine/base/Geometry.h"
#include "engine/scene/Asset.h"

enum class PixelFormat : uint8_t { Alpha = 1, Rgb = 3, Rgba = 4 };  // the number is that of a pixel's bytes

// The pixels of a texture before there is one: any thread may decode them.
struct Bitmap {
    // From the bytes of a PNG file (32 bits, with alpha) or a JPEG file (24 bits). None when they are neither, are
    // damaged, or hold a picture larger than Texture::MaxSize.
    static std::optional<Bitmap> Decode(std::string_view bytes);
    // Does what else the graphics device would need: multiplies the colours by alpha and adds mipmaps down to an
    // eighth. For pictures with alpha only.
    void MakePage();

    int width = 0, height = 0;
    PixelFormat format = PixelFormat::Rgba;
    std::vector<std::vector<uint8_t>> levels;
    bool isPage = false;
};

class Texture final : public Asset {
    CLASS_TYPE(Texture)

public:
    // Clear pixels. Sizes outside 1 to MaxSize are brought inside.
    static Ref<Texture> Make(int width, int height, PixelFormat format = PixelFormat::Rgba, bool mipmaps = false);
    static Ref<Texture> Make(Bitmap image);
    // None for what Bitmap::Decode refuses.
    static Ref<Texture> Decode(std::string_view bytes, bool mipmaps = false);
    Ref<Texture> Copy(bool mipmaps) const;
    static constexpr int MaxSize = 8192;

    int GetWidth() const { return width; }
    int GetHeight() const { return height; }
    PixelFormat GetFormat() const { return format; }
    int GetMipCount() const { return int(levels.size()); }

    // The pixels of a rectangle, row by row from its lower left corner. What lies outside the picture is clear, and
    // not written. Writing changes the full-size level; the smaller ones follow with UpdateMipmaps.
    std::vector<Color32> Read(int x, int y, int readWidth, int readHeight, int level = 0) const;
    std::vector<Color32> Read(int level = 0) const;
    void Write(int x, int y, int writeWidth, int writeHeight, std::span<const Color32> pixels);
    // The same as the bytes are stored. For Alpha, one a pixel.
    void WriteBytes(int x, int y, int writeWidth, int writeHeight, const uint8_t* bytes);
    void UpdateMipmaps();
    const std::vector<uint8_t>& GetBytes(int level = 0) const { return levels[size_t(level)]; }

    // Whole files, ready to be written; empty when the picture can't be encoded.
    std::string EncodePng() const;
    // Quality from 1 to 100.
    std::string EncodeJpeg(int quality) const;

    // Between its pixels a picture is smooth, and beyond its edge it goes on with the edge, unless told otherwise.
    bool smooth = true;
    bool repeats = false;

    // For the graphics device: what was written since the last call.
    struct Change {
        int x = 0, y = 0, width = 0, height = 0;
    };
    Change TakeChange();
    uint32_t GetVersion() const { return version; }
    // A page is uploaded as it is, and then frees its pixels: from then on it reads as clear and can't be written.
    bool IsPage() const { return isPage; }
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
    bool isPage = false;
    int changedLeft = 0, changedBottom = 0, changedRight = 0, changedTop = 0;
    uint32_t version = 0;
};
