// Decodes the pictures of bundles only when they are first drawn; until then they read as transparent. This is for runs
// that draw only now and then, such as tests: decoding all pictures would take most of their time.
#pragma once

#include "engine/gfx/Texture.h"

namespace DeferredPictures {

// Sets whether pictures loaded from now on are decoded only when they are drawn. Loading then checks only the header.
void SetEnabled(bool isEnabled);
bool IsEnabled();

// Makes a texture with the picture's width and height, but no pixels yet. Files other than PNG are decoded at once.
Ref<Texture> Make(std::string file, int levelCount);
// Decodes a deferred picture. The caller uploads the result in its place. Null if the picture isn't deferred.
Ref<Texture> Take(const Texture& picture);

}  // namespace DeferredPictures
