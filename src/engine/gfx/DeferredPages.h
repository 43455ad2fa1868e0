// For runs that draw only now and then, such as tests. Decoding the pages of sprite collections would take most of
// their time, so a page keeps its file until it is first drawn. Until then it reads as transparent.
#pragma once

#include "engine/gfx/Texture.h"

namespace DeferredPages {

// Applies to the pages that are loaded from now on. Damage behind a file's header is noticed only when it is drawn.
void SetEnabled(bool isEnabled);
bool IsEnabled();

// A page of the file's size, without pixels. Null when the file is no PNG file.
Ref<Texture> Make(std::string file);
// Decodes a waiting page into a texture of its own, which the caller uploads in its place. Null for any other texture.
Ref<Texture> Take(const Texture& page);

}  // namespace DeferredPages
