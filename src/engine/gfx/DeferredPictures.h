// Decodes the pictures of bundles only when they are first drawn; until then they read as transparent. This is for runs
// that draw only now and then, such as tests: decoding all pictures would take most of their time.
#pragma once

#include "engine/gfx/Texture.h"

namespace DeferredPictures {

// Decides about the pictures loaded from now on. Damage behind a file's header is noticed only when the file is drawn.
void SetEnabled(bool isEnabled);
bool IsEnabled();

// A texture of the file's size, without pixels. Other files than PNG are decoded at once.
Ref<Texture> Make(std::string file, int levelCount);
// Decodes a waiting picture into a texture of its own, which the caller uploads in its place. Null for any other.
Ref<Texture> Take(const Texture& picture);

}  // namespace DeferredPictures
