#include "engine/gfx/DeferredPages.h"

#include <png.h>

namespace {

std::atomic<bool> enabled = false;
std::unordered_map<int32_t, std::string> files;  // by the id of the page; a Ref would keep it from being unloaded

}  // namespace

void DeferredPages::SetEnabled(bool isEnabled) { enabled = isEnabled; }

bool DeferredPages::IsEnabled() { return enabled; }

Ref<Texture> DeferredPages::Make(std::string file) {
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&header, file.data(), file.size())) return nullptr;
    png_image_free(&header);
    Bitmap empty{.width = int(header.width), .height = int(header.height), .isPage = true};
    empty.levels.resize(2);  // more than one, so that it is drawn with the mipmaps that it will have
    const Ref<Texture> page = Texture::Make(std::move(empty));
    std::erase_if(files, [](const auto& entry) { return !Asset::Find(entry.first); });
    files[page->GetId()] = std::move(file);
    return page;
}

Ref<Texture> DeferredPages::Take(const Texture& page) {
    const auto entry = files.extract(page.GetId());
    std::optional<Bitmap> image = entry ? Bitmap::Decode(entry.mapped()) : std::nullopt;
    if (!image) return nullptr;
    image->MakePage();
    return Texture::Make(std::move(*image));
}
