/*
 * Decodes picture files, but checks their size first: Read checks the length in bytes, and Decode
 * the number of pixels. Files that don't begin like a PNG are treated as JPEG.
 */
#include "game/timeline/images/PictureFiles.h"

#include <png.h>
#include <turbojpeg.h>

#include "engine/device/Files.h"

namespace {

// Reads only the header, so that a small file can't claim much memory. 0 when there is no valid header.
int64_t CountPixels(std::string_view file) {
    if (file.starts_with("\x89PNG")) {
        png_image image{.version = PNG_IMAGE_VERSION};
        if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return 0;
        png_image_free(&image);
        // The cast comes before the multiplication, since 100000 x 100000 pixels wouldn't fit in
        // 32 bits.
        return int64_t(image.width) * image.height;
    }
    const std::unique_ptr<void, decltype(&tjDestroy)> reader(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, space = 0;
    tjDecompressHeader3(reader.get(), reinterpret_cast<const uint8_t*>(file.data()), file.size(), &width, &height,
                        &sampling, &space);
    return int64_t(width) * height;
}

}  // namespace

std::optional<Bitmap> PictureFiles::Decode(std::string_view file, int64_t maxPixels) {
    const int64_t pixels = CountPixels(file);
    if (pixels <= 0 || pixels > maxPixels) return std::nullopt;
    return Bitmap::Decode(file);
}

std::optional<Bitmap> PictureFiles::Read(const std::string& path) {
    std::string file;
    // An unknown length counts as 0 and passes this check, so it is then up to Files::Read to
    // report the failure.
    if (Files::Length(path).value_or(0) > MaxBytes || Files::Read(path, file) != FileResult::Done) return std::nullopt;
    return Decode(file);
}
