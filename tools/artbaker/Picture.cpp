/*
 * Holds the pixel work between painting a sprite and saving a texture: finding what is visible,
 * copying it into a sheet, filling in colours under transparent pixels, halving and writing PNG
 * files. The functions share no state and work on unmultiplied RGBA bytes. Halved leaves fully
 * transparent pixels black, so SpreadColours has to run after it, not just before, where the small
 * texture needs a colour there.
 */
#include "Picture.h"

#include <png.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <stdexcept>

Area VisibleArea(const Picture& picture) {
    // The bounds start inside out, so the first visible pixel sets all four. If `right` is still
    // -1 at the end, nothing was visible. Columns 3 to 7 give a width of 7 - 3 + 1 = 5.
    int left = picture.width, top = picture.height, right = -1, bottom = -1;
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            if (!picture.At(x, y)[3]) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            top = std::min(top, y);
            bottom = std::max(bottom, y);
        }
    }
    return right < 0 ? Area{} : Area{left, top, right - left + 1, bottom - top + 1};
}

// Clamping the source position repeats the edge: with a width of 5 and a bleed of 2, columns -2 to
// 6 read 0, 0, 0, 1, 2, 3, 4, 4, 4. `from` must hold at least one pixel, and the sheet must have
// room for the bleed on each side, since At checks no bounds.
void Place(Picture& sheet, const Picture& picture, Area from, int x, int y, int bleed) {
    for (int row = -bleed; row < from.height + bleed; row++) {
        for (int column = -bleed; column < from.width + bleed; column++) {
            const uint8_t* source = picture.At(from.x + std::clamp(column, 0, from.width - 1),
                                               from.y + std::clamp(row, 0, from.height - 1));
            std::memcpy(sheet.At(x + column, y + row), source, 4);
        }
    }
}

void SpreadColours(Picture& picture, int steps) {
    std::vector<uint8_t> known(size_t(picture.width) * picture.height);
    for (size_t i = 0; i < known.size(); i++) known[i] = picture.pixels[i * 4 + 3] != 0;
    for (int step = 0; step < steps; step++) {
        // Neighbours are looked up in this copy, so colour moves one pixel per step in each
        // direction, whatever the scan order. Alpha stays 0; `known` alone records which pixels
        // have a colour.
        std::vector<uint8_t> before = known;
        for (int y = 0; y < picture.height; y++) {
            for (int x = 0; x < picture.width; x++) {
                size_t index = size_t(y) * picture.width + x;
                if (before[index]) continue;
                int sum[3] = {}, count = 0;
                for (int v = std::max(0, y - 1); v <= std::min(picture.height - 1, y + 1); v++) {
                    for (int u = std::max(0, x - 1); u <= std::min(picture.width - 1, x + 1); u++) {
                        if (!before[size_t(v) * picture.width + u]) continue;
                        for (int c = 0; c < 3; c++) sum[c] += picture.At(u, v)[c];
                        count++;
                    }
                }
                if (!count) continue;
                for (int c = 0; c < 3; c++) picture.At(x, y)[c] = uint8_t(sum[c] / count);
                known[index] = 1;
            }
        }
    }
}

Picture Halved(const Picture& picture) {
    Picture half(picture.width / 2, picture.height / 2);
    for (int y = 0; y < half.height; y++) {
        for (int x = 0; x < half.width; x++) {
            // Transparent pixels don't affect the colour.
            int sum[4] = {};
            for (int part = 0; part < 4; part++) {
                const uint8_t* pixel = picture.At(x * 2 + (part & 1), y * 2 + (part >> 1));
                // Weights each colour by its alpha. One opaque pixel with red 200 beside three
                // transparent ones keeps red at 200, while alpha becomes (255 + 2) / 4 = 64. With
                // an odd width or height, the last column or row is dropped.
                for (int c = 0; c < 3; c++) sum[c] += pixel[c] * pixel[3];
                sum[3] += pixel[3];
            }
            for (int c = 0; c < 3 && sum[3]; c++) half.At(x, y)[c] = uint8_t((sum[c] + sum[3] / 2) / sum[3]);
            half.At(x, y)[3] = uint8_t((sum[3] + 2) / 4);
        }
    }
    return half;
}

void WritePng(const Picture& picture, const std::string& path) {
    std::filesystem::create_directories(std::filesystem::absolute(path).parent_path());
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(picture.width);
    image.height = png_uint_32(picture.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // Writes under another name first and renames when complete, so a failed write leaves an
    // existing file at `path` untouched.
    std::string beside = path + ".new";
    if (!png_image_write_to_file(&image, beside.c_str(), 0, picture.pixels.data(), 0, nullptr))
        throw std::runtime_error("cannot write " + path + ": " + image.message);
    std::filesystem::rename(beside, path);
}
