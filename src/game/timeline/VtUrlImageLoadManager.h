// Loads pictures by address, and caches them in memory and on disk.
#pragma once

#include "core/Singleton.h"

class Texture;

class VtUrlImageLoadManager final : public VtSingleton<VtUrlImageLoadManager> {
    CLASS_TYPE(VtUrlImageLoadManager)

public:
    // Fetches a picture into the disk cache, unless it is there.
    void ReserveLoadImage(const std::string& url);
    // Takes a picture that was obtained elsewhere as the one of an address.
    void ApplyURlImageLoadInfo(const std::string& url, Ref<Texture> texture);
};
