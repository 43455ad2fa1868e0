#include "engine/gfx/Texture.h"

#include <png.h>
#include <turbojpeg.h>

DESCRIBE_EMPTY(Texture, Asset)

namespace {

int LevelSize(int size, int level) { return std::max(size >> level, 1); }

Color32 GetPixel(const uint8_t* at, PixelFormat format) {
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

}  // namespace

Ref<Texture> Texture::Make(int width, int height, PixelFormat format, bool mipmaps) {
    Texture* made = new Texture;
    made->width = std::clamp(width, 1, MaxSize);
    made->height = std::clamp(height, 1, MaxSize);
    made->format = format;
    for (int level = 0; level == 0 || (mipmaps && std::max(made->width, made->height) >> level > 0); ++level)
        made->levels.emplace_back(size_t(LevelSize(made->width, level)) * LevelSize(made->height, level) *
                                  size_t(format));
    made->MarkChanged(0, 0, made->width, made->height);
    return made;
}

Ref<Texture> Texture::Decode(std::string_view file, bool mipmaps) {
    const std::span bytes(reinterpret_cast<const uint8_t*>(file.data()), file.size());
    if (bytes.size() < 8) return nullptr;
    if (png_sig_cmp(bytes.data(), 0, 8) == 0) {
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return nullptr;
        std::unique_ptr<png_image, decltype(&png_image_free)> freed(&image, png_image_free);
        if (image.width > uint32_t(MaxSize) || image.height > uint32_t(MaxSize)) return nullptr;
        image.format = PNG_FORMAT_RGBA;
        Ref<Texture> made = Make(int(image.width), int(image.height), PixelFormat::Rgba, mipmaps);
        if (!png_image_finish_read(&image, nullptr, made->levels[0].data(), -int(image.width * 4), nullptr)) {
            made->Destroy();
            return nullptr;
        }
        made->UpdateMipmaps();
        return made;
    }
    std::unique_ptr<void, decltype(&tjDestroy)> reader(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, space = 0;
    if (tjDecompressHeader3(reader.get(), bytes.data(), bytes.size(), &width, &height, &sampling, &space) != 0)
        return nullptr;
    if (width < 1 || height < 1 || width > MaxSize || height > MaxSize) return nullptr;
    Ref<Texture> made = Make(width, height, PixelFormat::Rgb, mipmaps);
    const bool clean = tjDecompress2(reader.get(), bytes.data(), bytes.size(), made->levels[0].data(), width, 0, height,
                                     TJPF_RGB, TJFLAG_BOTTOMUP) == 0;
    // Odd bytes around a whole picture are only warned of, but so is a file that was cut short.
    if (!clean && (tjGetErrorCode(reader.get()) != TJERR_WARNING || strstr(tjGetErrorStr2(reader.get()), "remature"))) {
        made->Destroy();
        return nullptr;
    }
    made->UpdateMipmaps();
    return made;
}

Ref<Texture> Texture::Copy(bool mipmaps) const {
    Ref<Texture> made = Make(width, height, format, mipmaps);
    made->name = name;
    made->smooth = smooth;
    made->repeats = repeats;
    made->levels[0] = levels[0];
    made->UpdateMipmaps();
    return made;
}

std::vector<Color32> Texture::Read(int level) const {
    return Read(0, 0, LevelSize(width, level), LevelSize(height, level), level);
}

std::vector<Color32> Texture::Read(int x, int y, int readWidth, int readHeight, int level) const {
    if (readWidth <= 0 || readHeight <= 0 || level < 0 || level >= GetMipCount()) return {};
    std::vector<Color32> pixels(size_t(readWidth) * size_t(readHeight));
    const int levelWidth = LevelSize(width, level), levelHeight = LevelSize(height, level), bytes = int(format);
    for (int row = std::max(-y, 0); row < readHeight && y + row < levelHeight; ++row)
        for (int column = std::max(-x, 0); column < readWidth && x + column < levelWidth; ++column)
            pixels[size_t(row) * readWidth + column] =
                GetPixel(&levels[level][(size_t(y + row) * levelWidth + x + column) * bytes], format);
    return pixels;
}

void Texture::Write(int x, int y, int writeWidth, int writeHeight, std::span<const Color32> pixels) {
    if (writeWidth <= 0 || writeHeight <= 0 || pixels.size() < size_t(writeWidth) * size_t(writeHeight)) return;
    for (int row = std::max(-y, 0); row < writeHeight && y + row < height; ++row)
        for (int column = std::max(-x, 0); column < writeWidth && x + column < width; ++column)
            SetPixel(&levels[0][(size_t(y + row) * width + x + column) * int(format)], format,
                     pixels[size_t(row) * writeWidth + column]);
    MarkChanged(x, y, writeWidth, writeHeight);
}

void Texture::WriteBytes(int x, int y, int writeWidth, int writeHeight, const uint8_t* bytes) {
    const int left = std::max(x, 0), right = std::min(x + writeWidth, width);
    if (left >= right) return;
    for (int row = std::max(-y, 0); row < writeHeight && y + row < height; ++row)
        std::memcpy(&levels[0][(size_t(y + row) * width + left) * int(format)],
                    bytes + (size_t(row) * writeWidth + (left - x)) * int(format), size_t(right - left) * int(format));
    MarkChanged(x, y, writeWidth, writeHeight);
}

void Texture::UpdateMipmaps() {
    for (int level = 1; level < GetMipCount(); ++level) {
        const int fromWidth = LevelSize(width, level - 1), fromHeight = LevelSize(height, level - 1);
        const int toWidth = LevelSize(width, level), toHeight = LevelSize(height, level), bytes = int(format);
        for (int y = 0; y < toHeight; ++y)
            for (int x = 0; x < toWidth; ++x) {
                // Clear pixels have no say in the colour, or they would draw a dark seam around the picture.
                int red = 0, green = 0, blue = 0, alpha = 0;
                for (int part = 0; part < 4; ++part) {
                    const int fromX = std::min(x * 2 + (part & 1), fromWidth - 1),
                              fromY = std::min(y * 2 + (part >> 1), fromHeight - 1);
                    const Color32 from =
                        GetPixel(&levels[level - 1][(size_t(fromY) * fromWidth + fromX) * bytes], format);
                    red += from.r * from.a, green += from.g * from.a, blue += from.b * from.a, alpha += from.a;
                }
                const int half = alpha / 2, whole = std::max(alpha, 1);
                SetPixel(&levels[level][(size_t(y) * toWidth + x) * bytes], format,
                         {uint8_t((red + half) / whole), uint8_t((green + half) / whole),
                          uint8_t((blue + half) / whole), uint8_t((alpha + 2) / 4)});
            }
    }
    if (GetMipCount() > 1) MarkChanged(0, 0, width, height);
}

std::string Texture::EncodePng() const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = uint32_t(width);
    image.height = uint32_t(height);
    image.format = format == PixelFormat::Rgb    ? PNG_FORMAT_RGB
                   : format == PixelFormat::Rgba ? PNG_FORMAT_RGBA
                                                 : PNG_FORMAT_GRAY;
    image.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = 0;
    const int stride = -width * int(format);
    if (!png_image_write_get_memory_size(image, size, 0, levels[0].data(), stride, nullptr)) return {};
    std::string file(size, 0);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, levels[0].data(), stride, nullptr)) return {};
    file.resize(size);
    return file;
}

std::string Texture::EncodeJpeg(int quality) const {
    std::unique_ptr<void, decltype(&tjDestroy)> writer(tjInitCompress(), tjDestroy);
    const int kind = format == PixelFormat::Rgb ? TJPF_RGB : format == PixelFormat::Rgba ? TJPF_RGBX : TJPF_GRAY;
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    const bool done = tjCompress2(writer.get(), levels[0].data(), width, 0, height, kind, &bytes, &size,
                                  format == PixelFormat::Alpha ? TJSAMP_GRAY : TJSAMP_420, std::clamp(quality, 1, 100),
                                  TJFLAG_BOTTOMUP) == 0;
    std::unique_ptr<unsigned char, decltype(&tjFree)> freed(bytes, tjFree);
    return done ? std::string(bytes, bytes + size) : std::string();
}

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

Texture::Change Texture::TakeChange() {
    const Change change{changedLeft, changedBottom, changedRight - changedLeft, changedTop - changedBottom};
    changedLeft = changedRight = changedBottom = changedTop = 0;
    return change;
}
