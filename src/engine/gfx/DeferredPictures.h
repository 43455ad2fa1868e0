// Decodes the pictures of asset bundles only when they are first drawn. Tests run much faster this way, since they draw
// few pictures. Texture::Read returns only transparent pixels for a deferred picture.
#pragma once

#include "engine/gfx/Texture.h"

namespace DeferredPictures {

// While this is enabled, loading a picture only checks the header. The picture is decoded when it is first drawn.
void SetEnabled(bool isEnabled);
bool IsEnabled();

// Makes a texture with the picture's width and height, but no pixels yet. Files other than PNG are decoded at once.
Ref<Texture> Make(std::string file, int levelCount);
// Returns the pixels of a deferred picture, as a new texture. Null if `picture` isn't deferred.
Ref<Texture> Take(const Texture& picture);

}  // namespace DeferredPictures
