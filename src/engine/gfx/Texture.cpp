/*
 * Pictures are decoded into rows that run from the bottom up, held as one byte array per mipmap
 * level, with level 0 at full size. Textures take over those arrays, and edits to level 0 are
 * clipped to the picture. MarkChanged gathers the edits into one rectangle and raises the version,
 * and TakeChange hands out the rectangle and empties it. Smaller levels are refreshed only by
 * UpdateMipmaps, so it must follow a series of writes. After FreePixels the level count and sizes
 * remain, but the arrays are empty, which is why methods test HasPixels first.
 */
#include "engine/gfx/Texture.h"

#include <png.h>
#include <turbojpeg.h>

#include "engine/gfx/PngFile.h"

DESCRIBE_EMPTY(Texture, Asset)

namespace {

// A side never shrinks below one pixel: 8 x 2 has the levels 4 x 1, 2 x 1 and 1 x 1.
int LevelSize(int size, int level) { return std::max(size >> level, 1); }

Color32 GetPixel(const uint8_t* at, PixelFormat format) {
    // Alpha textures hold no colour, so their pixels read as white.
    if (format == PixelFormat::Alpha) return {255, 255, 255, at[0]};
    return {at[0], at[1], at[2], format == PixelFormat::Rgba ? at[3] : uint8_t(255)};
}

void SetPixel(uint8_t* at, PixelFormat format, Color32 color) {
    if (format == PixelFormat::Alpha) {
        at[0] = color.a;
        return;
    }
    at[0] = color.r, at[1] = color.g, at[2] = color.b;
    if (format == PixelFormat::Rgba) at[3] = color.a;
}

std::optional<Bitmap> MakeClear(int64_t width, int64_t height, PixelFormat format) {
    // The 64-bit parameters hold any unsigned 32-bit size from a file header without wrapping, and
    // the limits are tested before the sizes are multiplied or narrowed to int.
    if (width < 1 || height < 1 || width > Texture::MaxSize || height > Texture::MaxSize) return std::nullopt;
    Bitmap image{int(width), int(height), format};
    image.levels.emplace_back(size_t(width * height) * size_t(format));
    return image;
}

std::optional<Bitmap> DecodePng(std::span<const uint8_t> bytes) {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&file, bytes.data(), bytes.size())) return std::nullopt;
    std::unique_ptr<png_image, decltype(&png_image_free)> freed(&file, png_image_free);
    // Must come after the header is read, because that step sets the format to the file's own.
    // libpng then converts every file to RGBA.
    file.format = PNG_FORMAT_RGBA;
    std::optional<Bitmap> image = MakeClear(file.width, file.height, PixelFormat::Rgba);
    // The negative row stride makes libpng store the bottom row first, to match the texture's
    // origin.
    if (!image || !png_image_finish_read(&file, nullptr, image->levels[0].data(), -image->width * 4, nullptr))
        return std::nullopt;
    return image;
}

std::optional<Bitmap> DecodeJpeg(std::span<const uint8_t> bytes) {
    std::unique_ptr<void, decltype(&tjDestroy)> reader(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, space = 0;
    if (tjDecompressHeader3(reader.get(), bytes.data(), bytes.size(), &width, &height, &sampling, &space) != 0)
        return std::nullopt;
    std::optional<Bitmap> image = MakeClear(width, height, PixelFormat::Rgb);
    if (!image) return std::nullopt;
    constexpr int flags = TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS;  // without a limit, a small file could take years
    const bool clean = tjDecompress2(reader.get(), bytes.data(), bytes.size(), image->levels[0].data(), width, 0,
                                     height, TJPF_RGB, flags) == 0;
    // Ignores warnings about stray bytes. But the warning "Premature end" means that the file is truncated.
    if (!clean && (tjGetErrorCode(reader.get()) != TJERR_WARNING || strstr(tjGetErrorStr2(reader.get()), "remature")))
        return std::nullopt;
    return image;
}

// Returns the picture at half its width and height, as its next mipmap. The pixels must be premultiplied.
std::vector<uint8_t> Halve(const std::vector<uint8_t>& from, int width, int height) {
    // An odd last column or row is dropped: a width of 5 gives 2, made from columns 0 to 3.
    std::vector<uint8_t> half(size_t(width / 2) * size_t(height / 2) * 4);
    uint8_t* to = half.data();
    for (int y = 0; y < height / 2; ++y) {
        const uint8_t *lower = &from[size_t(y) * 2 * width * 4], *upper = lower + width * 4;
        for (int x = 0; x < width / 2; ++x, lower += 8, upper += 8)
            for (int i = 0; i < 4; ++i) *to++ = uint8_t((lower[i] + lower[i + 4] + upper[i] + upper[i + 4] + 2) / 4);
    }
    return half;
}

}  // namespace

std::optional<Bitmap> Bitmap::Decode(std::string_view file) {
    const std::span bytes(reinterpret_cast<const uint8_t*>(file.data()), file.size());
    if (bytes.size() < 8) return std::nullopt;
    // Anything without the PNG signature goes to the JPEG decoder, which rejects other formats.
    return png_sig_cmp(bytes.data(), 0, 8) == 0 ? DecodePng(bytes) : DecodeJpeg(bytes);
}

void Bitmap::PrepareDrawing(int levelCount) {
    // The flag also guards against a second call, which would multiply the colours by alpha again.
    // Formats other than Rgba are marked as drawn only, but get no mipmaps.
    if (std::exchange(isDrawnOnly, true) || format != PixelFormat::Rgba) return;
    Texture::Premultiply(levels[0]);
    // Stops once the shorter side is one pixel, because Halve needs at least two in both
    // directions. An 8 x 4 picture gets 4 x 2 and 2 x 1, then ends, even if levelCount allows
    // more.
    for (int level = 0; level + 1 < levelCount && std::min(width, height) >> level >= 2; ++level)
        levels.push_back(Halve(levels.back(), width >> level, height >> level));
}

Ref<Texture> Texture::Make(int width, int height, PixelFormat format, bool mipmaps) {
    // The clamped sizes always pass the limits in MakeClear, so its result can be dereferenced
    // without a test.
    Ref<Texture> made = Make(*MakeClear(std::clamp(width, 1, MaxSize), std::clamp(height, 1, MaxSize), format));
    if (mipmaps) made->AddMipmaps();
    return made;
}

Ref<Texture> Texture::Make(Bitmap image) {
    Texture* made = new Texture;
    made->width = image.width;
    made->height = image.height;
    made->format = image.format;
    made->levels = std::move(image.levels);
    made->isDrawnOnly = image.isDrawnOnly;
    // Needs the width and height set above, since it clips to them. The first upload then covers
    // the whole picture.
    made->MarkChanged(0, 0, made->width, made->height);
    return made;
}

Ref<Texture> Texture::Decode(std::string_view file, bool mipmaps) {
    std::optional<Bitmap> image = Bitmap::Decode(file);
    if (!image) return nullptr;
    Ref<Texture> made = Make(std::move(*image));
    if (mipmaps) made->AddMipmaps();
    made->UpdateMipmaps();
    return made;
}

Ref<Texture> Texture::Copy(bool mipmaps) const {
    Ref<Texture> made = Make(width, height, format, mipmaps);
    made->name = name;
    made->smooth = smooth;
    made->repeats = repeats;
    if (HasPixels()) made->levels[0] = levels[0];
    made->UpdateMipmaps();
    return made;
}

void Texture::AddMipmaps() {
    // Appends zeroed levels until the longer side is one pixel, so it must run only once for a
    // texture. UpdateMipmaps fills them.
    for (int level = 1; std::max(width, height) >> level > 0; ++level)
        levels.emplace_back(size_t(LevelSize(width, level)) * LevelSize(height, level) * size_t(format));
}

void Texture::FreePixels() {
    // Assigning a new vector releases the memory, whereas clear() would keep the capacity.
    for (std::vector<uint8_t>& level : levels) level = std::vector<uint8_t>();
}

void Texture::Premultiply(std::span<uint8_t> rgba) {
    // Adding 127 rounds to the nearest value: 200 at alpha 128 becomes (25600 + 127) / 255 = 100.
    // Opaque pixels would not change, so they are skipped.
    for (uint8_t* pixel = rgba.data(); pixel < rgba.data() + rgba.size(); pixel += 4)
        for (int i = 0; i < 3 && pixel[3] != 255; ++i) pixel[i] = uint8_t((pixel[i] * pixel[3] + 127) / 255);
}

std::vector<Color32> Texture::Read(int level) const {
    return Read(0, 0, LevelSize(width, level), LevelSize(height, level), level);
}

std::vector<Color32> Texture::Read(int x, int y, int readWidth, int readHeight, int level) const {
    // An empty area or an unknown level gives an empty list. Otherwise the result has the full
    // requested size, even where the rectangle leaves the texture: with x = -2, columns 0 and 1
    // stay untouched and column 2 reads the texture's column 0.
    if (readWidth <= 0 || readHeight <= 0 || level < 0 || level >= GetMipCount()) return {};
    std::vector<Color32> pixels(size_t(readWidth) * size_t(readHeight));
    if (!HasPixels()) return pixels;
    const int levelWidth = LevelSize(width, level), levelHeight = LevelSize(height, level), bytes = int(format);
    for (int row = std::max(-y, 0); row < readHeight && y + row < levelHeight; ++row)
        for (int column = std::max(-x, 0); column < readWidth && x + column < levelWidth; ++column)
            pixels[size_t(row) * readWidth + column] =
                GetPixel(&levels[level][(size_t(y + row) * levelWidth + x + column) * bytes], format);
    return pixels;
}

void Texture::Write(int x, int y, int writeWidth, int writeHeight, std::span<const Color32> pixels) {
    if (!HasPixels() || writeWidth <= 0 || writeHeight <= 0 || pixels.size() < size_t(writeWidth) * size_t(writeHeight))
        return;
    for (int row = std::max(-y, 0); row < writeHeight && y + row < height; ++row)
        for (int column = std::max(-x, 0); column < writeWidth && x + column < width; ++column)
            SetPixel(&levels[0][(size_t(y + row) * width + x + column) * int(format)], format,
                     pixels[size_t(row) * writeWidth + column]);
    MarkChanged(x, y, writeWidth, writeHeight);
}

// The caller must supply writeWidth * writeHeight pixels without padding between rows, as the
// length can't be checked here. With x = -3 and a writeWidth of 10, each row skips three source
// pixels and copies up to seven.
void Texture::WriteBytes(int x, int y, int writeWidth, int writeHeight, const uint8_t* bytes) {
    const int left = std::max(x, 0), right = std::min(x + writeWidth, width);
    if (!HasPixels() || left >= right) return;
    for (int row = std::max(-y, 0); row < writeHeight && y + row < height; ++row)
        std::memcpy(&levels[0][(size_t(y + row) * width + left) * int(format)],
                    bytes + (size_t(row) * writeWidth + (left - x)) * int(format), size_t(right - left) * int(format));
    MarkChanged(x, y, writeWidth, writeHeight);
}

void Texture::UpdateMipmaps() {
    if (!HasPixels()) return;
    // Goes from large to small, because each level is made from the one before it.
    for (int level = 1; level < GetMipCount(); ++level) {
        const int fromWidth = LevelSize(width, level - 1), fromHeight = LevelSize(height, level - 1);
        const int toWidth = LevelSize(width, level), toHeight = LevelSize(height, level), bytes = int(format);
        for (int y = 0; y < toHeight; ++y)
            for (int x = 0; x < toWidth; ++x) {
                // Weights each pixel's colour by its alpha. Otherwise, transparent pixels would draw a dark seam around
                // the picture.
                int red = 0, green = 0, blue = 0, alpha = 0;
                // The two bits of `part` select the column and row of a 2 x 2 block. The clamp
                // matters when a side is already one pixel: that pixel is then counted twice.
                for (int part = 0; part < 4; ++part) {
                    const int fromX = std::min(x * 2 + (part & 1), fromWidth - 1),
                              fromY = std::min(y * 2 + (part >> 1), fromHeight - 1);
                    const Color32 from =
                        GetPixel(&levels[level - 1][(size_t(fromY) * fromWidth + fromX) * bytes], format);
                    red += from.r * from.a, green += from.g * from.a, blue += from.b * from.a, alpha += from.a;
                }
                // One opaque red pixel among three clear ones gives red (65025 + 127) / 255 = 255
                // and alpha (255 + 2) / 4 = 64, so the colour stays pure while the alpha fades.
                // The minimum of 1 avoids a division by zero when all four are clear.
                const int half = alpha / 2, whole = std::max(alpha, 1);
                SetPixel(&levels[level][(size_t(y) * toWidth + x) * bytes], format,
                         {uint8_t((red + half) / whole), uint8_t((green + half) / whole),
                          uint8_t((blue + half) / whole), uint8_t((alpha + 2) / 4)});
            }
    }
    // Smaller levels may differ anywhere, so the whole texture is marked.
    if (GetMipCount() > 1) MarkChanged(0, 0, width, height);
}

std::string Texture::EncodePng() const {
    return HasPixels() ? PngFile::Encode({width, height, format, {levels[0]}}) : std::string();
}

std::string Texture::EncodeJpeg(int quality) const {
    if (!HasPixels()) return {};
    std::unique_ptr<void, decltype(&tjDestroy)> writer(tjInitCompress(), tjDestroy);
    // JPEG has no alpha: Rgba drops it, and an Alpha texture is saved as grey levels.
    const int kind = format == PixelFormat::Rgb ? TJPF_RGB : format == PixelFormat::Rgba ? TJPF_RGBX : TJPF_GRAY;
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    const bool done = tjCompress2(writer.get(), levels[0].data(), width, 0, height, kind, &bytes, &size,
                                  format == PixelFormat::Alpha ? TJSAMP_GRAY : TJSAMP_420, std::clamp(quality, 1, 100),
                                  TJFLAG_BOTTOMUP) == 0;
    // TurboJPEG allocates the buffer, so tjFree must release it, after the bytes have been copied
    // into the string.
    std::unique_ptr<unsigned char, decltype(&tjFree)> freed(bytes, tjFree);
    return done ? std::string(bytes, bytes + size) : std::string();
}

// Keeps a single rectangle around all changes: columns 0 to 4 and then 10 to 12 become 0 to 12. A
// change wholly outside the texture leaves the version as it was.
void Texture::MarkChanged(int x, int y, int changedWidth, int changedHeight) {
    const int left = std::max(x, 0), bottom = std::max(y, 0);
    const int right = std::min(x + changedWidth, width), top = std::min(y + changedHeight, height);
    if (left >= right || bottom >= top) return;
    const bool first = changedLeft >= changedRight;
    changedLeft = first ? left : std::min(changedLeft, left);
    changedBottom = first ? bottom : std::min(changedBottom, bottom);
    changedRight = first ? right : std::max(changedRight, right);
    changedTop = first ? top : std::max(changedTop, top);
    ++version;
}

// An empty rectangle tells the next MarkChanged to start afresh. The version is not reset, so it
// can still be compared with an earlier one.
Texture::Change Texture::TakeChange() {
    const Change change{changedLeft, changedBottom, changedRight - changedLeft, changedTop - changedBottom};
    changedLeft = changedRight = changedBottom = changedTop = 0;
    return change;
}
