// Encodes pictures as PNG files. Any thread may do that with a copy of the pixels.
#pragma once

#include "engine/gfx/Texture.h"

namespace PngFile {

// The file's bytes; empty if encoding fails.
std::string Encode(const Bitmap& picture);

}  // namespace PngFile
