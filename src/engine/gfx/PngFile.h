// Encodes pictures as PNG files. Encode can be called on any thread.
#pragma once

#include "engine/gfx/Texture.h"

namespace PngFile {

// The file's bytes; empty if encoding fails.
std::string Encode(const Bitmap& picture);

}  // namespace PngFile
