// Any thread may encode a picture, if it has a copy of the pixels.
#pragma once

#include "engine/gfx/Texture.h"

namespace PngFile {

// The file's bytes; empty if encoding fails.
std::string Encode(const Bitmap& picture);

}  // namespace PngFile
