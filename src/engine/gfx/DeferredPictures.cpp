#include "engine/gfx/DeferredPictures.h"

#include <png.h>

namespace {

std::atomic<bool> enabled = false;
std::unordered_map<int32_t, std::string> files;  // by texture id, since a Ref would keep the texture loaded

}  // namespace

void DeferredPictures::SetEnabled(bool isEnabled) { enabled = isEnabled; }

bool DeferredPictures::IsEnabled() { return enabled; }

Ref<Texture> DeferredPictures::Make(std::string file, int levelCount) {
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&header, file.data(), file.size())) return Texture::Decode(file);
    png_image_free(&header);
    Bitmap empty{.width = int(header.width), .height = int(header.height), .isDrawnOnly = true};
    empty.levels.resize(size_t(levelCount));
    const Ref<Texture> picture = Texture::Make(std::move(empty));
    std::erase_if(files, [](const auto& entry) { return !Asset::Find(entry.first); });
    files[picture->GetId()] = std::move(file);
    return picture;
}

Ref<Texture> DeferredPictures::Take(const Texture& picture) {
    const auto entry = files.extract(picture.GetId());
    std::optional<Bitmap> image = entry ? Bitmap::Decode(entry.mapped()) : std::nullopt;
    if (!image) return nullptr;
    image->PrepareDrawing(picture.GetMipCount());
    return Texture::Make(std::move(*image));
}
