/*
 * Encodes the first level of a bitmap through libpng's simplified interface, straight into the
 * string that is returned. A bitmap without pixels gives an empty string.
 */
#include "engine/gfx/PngFile.h"

#include <png.h>

std::string PngFile::Encode(const Bitmap& picture) {
    if (picture.levels.empty() || picture.levels[0].empty()) return {};
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = uint32_t(picture.width);
    image.height = uint32_t(picture.height);
    image.format = picture.format == PixelFormat::Rgb    ? PNG_FORMAT_RGB
                   : picture.format == PixelFormat::Rgba ? PNG_FORMAT_RGBA
                                                         : PNG_FORMAT_GRAY;
    image.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);  // asking for the exact size would encode the picture twice
    std::string file(size, 0);
    // The negative stride tells libpng that the bottom row comes first in memory. The pixel
    // format's value serves as its bytes per pixel.
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, picture.levels[0].data(),
                                   -picture.width * int(picture.format), nullptr))
        return {};
    // libpng has set size to the bytes really written, so the worst-case buffer is cut to that.
    file.resize(size);
    file.shrink_to_fit();
    return file;
}
