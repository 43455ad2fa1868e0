#include "game/pictures/PictureFiles.h"

#include <png.h>
#include <turbojpeg.h>

#include <cstring>

#include "engine/device/Files.h"

namespace {

// Counts the pixels without decoding the picture, because decoding could take much memory. Returns 0 for a damaged
// file.
int64_t CountPixels(std::string_view file) {
    if (file.starts_with("\x89PNG")) {
        png_image image{.version = PNG_IMAGE_VERSION};
        if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return 0;
        png_image_free(&image);
        return int64_t(image.width) * image.height;
    }
    const std::unique_ptr<void, decltype(&tjDestroy)> reader(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, space = 0;
    tjDecompressHeader3(reader.get(), reinterpret_cast<const uint8_t*>(file.data()), file.size(), &width, &height,
                        &sampling, &space);
    return int64_t(width) * height;
}

// How to turn a photo upright: mirror it if `isMirrored`, then turn it clockwise by 90 degrees `turns` times.
struct Posture {
    bool isMirrored = false;
    int turns = 0;
};

// Reads from the file how the camera was held.
Posture ReadPosture(std::string_view file) {
    constexpr std::string_view heading("Exif\0\0", 6);
    constexpr size_t searched = 64 << 10;
    constexpr uint32_t orientation = 0x112;
    const size_t start = file.substr(0, searched).find(heading);
    if (start == std::string_view::npos) return {};
    const std::string_view notes = file.substr(start + heading.size());
    const auto read = [notes, isBigEndian = notes.starts_with("MM")](size_t at, size_t length) {
        uint32_t number = 0;
        for (size_t i = 0; i < length && at + i < notes.size(); ++i)
            number |= uint32_t(uint8_t(notes[at + i])) << 8 * (isBigEndian ? length - 1 - i : i);
        return number;
    };
    const size_t list = read(4, 4), count = read(list, 2);
    for (size_t entry = list + 2; entry < list + 2 + count * 12; entry += 12)
        if (read(entry, 2) == orientation) {
            // The posture for each value of the Exif orientation, which is 1 to 8.
            constexpr std::array<Posture, 9> postures{
                {{}, {}, {true}, {false, 2}, {true, 2}, {true, 3}, {false, 1}, {true, 1}, {false, 3}}};
            const uint32_t value = read(entry + 8, 2);
            return value < postures.size() ? postures[value] : Posture();
        }
    return {};
}

void Mirror(Bitmap& picture) {
    const size_t bytes = size_t(picture.format), row = size_t(picture.width) * bytes;
    std::vector<uint8_t>& pixels = picture.levels[0];
    for (size_t start = 0; start < pixels.size(); start += row)
        for (size_t left = start, right = start + row - bytes; left < right; left += bytes, right -= bytes)
            std::swap_ranges(&pixels[left], &pixels[left] + bytes, &pixels[right]);
}

void TurnClockwise(Bitmap& picture) {
    const size_t width = size_t(picture.width), height = size_t(picture.height), bytes = size_t(picture.format);
    std::vector<uint8_t> turned(width * height * bytes);
    const uint8_t* pixel = picture.levels[0].data();
    for (size_t y = 0; y < height; ++y)
        for (size_t x = 0; x < width; ++x, pixel += bytes)
            std::copy_n(pixel, bytes, &turned[((width - 1 - x) * height + y) * bytes]);
    picture.levels[0] = std::move(turned);
    std::swap(picture.width, picture.height);
}

// Decodes a JPEG. If the picture has too many pixels or a side is too long, shrinks it to a half, a quarter or an
// eighth of its size.
std::optional<Bitmap> DecodeReduced(std::string_view file) {
    const auto* bytes = reinterpret_cast<const uint8_t*>(file.data());
    const std::unique_ptr<void, decltype(&tjDestroy)> reader(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, space = 0;
    tjDecompressHeader3(reader.get(), bytes, file.size(), &width, &height, &sampling, &space);
    const auto isTooLarge = [&] {
        return int64_t(width) * height > PictureFiles::MaxDevicePixels || std::max(width, height) > Texture::MaxSize;
    };
    for (int halvings = 0; halvings < 3 && isTooLarge(); ++halvings) width = (width + 1) / 2, height = (height + 1) / 2;
    if (width < 1 || height < 1 || isTooLarge()) return std::nullopt;
    Bitmap photo{width, height, PixelFormat::Rgb};
    std::vector<uint8_t>& pixels = photo.levels.emplace_back(size_t(width) * size_t(height) * 3);
    const bool done = tjDecompress2(reader.get(), bytes, file.size(), pixels.data(), width, 0, height, TJPF_RGB,
                                    TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS) == 0;
    // A warning about a premature end means that the file is truncated. All other warnings are ignored, as in
    // Bitmap::Decode.
    if (!done && (tjGetErrorCode(reader.get()) != TJERR_WARNING || strstr(tjGetErrorStr2(reader.get()), "remature")))
        return std::nullopt;
    return photo;
}

}  // namespace

std::optional<Bitmap> PictureFiles::Decode(std::string_view file, int64_t maxPixels) {
    const int64_t pixels = CountPixels(file);
    if (pixels <= 0 || pixels > maxPixels) return std::nullopt;
    return Bitmap::Decode(file);
}

std::optional<Bitmap> PictureFiles::Read(const std::string& path) {
    std::string file;
    if (Files::Length(path).value_or(0) > MaxBytes || Files::Read(path, file) != FileResult::Done) return std::nullopt;
    return Decode(file);
}

std::optional<Bitmap> PictureFiles::DecodePhoto(std::string_view file) {
    std::optional<Bitmap> photo = Decode(file, MaxDevicePixels);
    if (!photo && !file.starts_with("\x89PNG")) photo = DecodeReduced(file);
    const Posture posture = photo ? ReadPosture(file) : Posture();
    if (posture.isMirrored) Mirror(*photo);
    for (int turns = posture.turns; turns > 0; --turns) TurnClockwise(*photo);
    return photo;
}
