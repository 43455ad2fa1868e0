// Reads pictures that come from outside: from the network, from the cache on the device, or from the player's photos.
// Can be called on any thread.
#pragma once

#include "engine/gfx/Texture.h"

namespace PictureFiles {

constexpr int64_t MaxBytes = 8 << 20;
constexpr int64_t MaxPixels = 4096 * 2048;
constexpr int64_t MaxDevicePixels = 8192 * 6144;

// Decodes a picture. Returns nullopt if the file is damaged, too large, or neither PNG nor JPEG.
std::optional<Bitmap> Decode(std::string_view file, int64_t maxPixels = MaxPixels);
std::optional<Bitmap> Read(const std::string& path);
// Decodes one of the player's own photos, and turns it upright. Shrinks a huge JPEG, which Decode would refuse.
std::optional<Bitmap> DecodePhoto(std::string_view file);

}  // namespace PictureFiles
