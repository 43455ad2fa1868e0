#include "engine/ui/SpriteSource.h"

#include <charconv>

#include "engine/asset/Assets.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Sprite.h"

DESCRIBE(SpriteData, void, FIELD(name), FIELD(x), FIELD(y), FIELD(width), FIELD(height), FIELD(borderLeft),
         FIELD(borderRight), FIELD(borderTop), FIELD(borderBottom), FIELD(paddingLeft), FIELD(paddingRight),
         FIELD(paddingTop), FIELD(paddingBottom))
DESCRIBE_EMPTY(SpriteSource, Asset)
DESCRIBE_EMPTY(SpriteSheet, SpriteSource)

void SpriteSource::MarkAsChanged() {
    for (Sprite* sprite : Engine::FindAll<Sprite>())
        if (sprite->GetAtlas() == this) sprite->Invalidate();
}

namespace {

std::string_view TakePart(std::string_view& line) {
    line.remove_prefix(std::min(line.find_first_not_of(" \t\r"), line.size()));
    const std::string_view part = line.substr(0, line.find_first_of(" \t\r"));
    line.remove_prefix(part.size());
    return part;
}

template <class T>
bool TakeNumber(std::string_view& line, T& number) {
    const std::string_view part = TakePart(line);
    return std::from_chars(part.data(), part.data() + part.size(), number).ec == std::errc();
}

}  // namespace

// Sheets as assets of bundles.
struct SheetLoading {
    static Ref<Asset> MakeSheet(const AssetFile& file) {
        SpriteSheet* sheet = new SpriteSheet;
        sheet->name = file.name;
        if (sheet->ReadIndex(file.content)) return sheet;
        sheet->Destroy();
        return nullptr;
    }
    static void LinkSheet(Asset& made, const AssetFile& file) {
        SpriteSheet& sheet = static_cast<SpriteSheet&>(made);
        sheet.material = Material::Make("Sprite", file.Load<Texture>(file.name));
    }
};

namespace {
const bool registered = [] {
    AssetKinds::Register(".atlas", {&SpriteSheet::type, SheetLoading::MakeSheet, SheetLoading::LinkSheet});
    return true;
}();
}  // namespace

SpriteSheet::~SpriteSheet() {
    if (material) material->Destroy();
}

Ref<SpriteSheet> SpriteSheet::Read(std::string_view index, Ref<Texture> texture, std::string_view shader) {
    SpriteSheet* sheet = new SpriteSheet;
    if (!texture || !sheet->ReadIndex(index)) {
        sheet->Destroy();
        return nullptr;
    }
    sheet->material = Material::Make(shader, std::move(texture));
    sheet->material->name = sheet->name;
    return sheet;
}

Ref<SpriteSheet> SpriteSheet::Load(const std::string& folder, const std::string& name) {
    std::string index, picture;
    if (Files::Read(folder + "/" + name + ".atlas", index) != FileResult::Done ||
        Files::Read(folder + "/" + name + ".png", picture) != FileResult::Done) {
        LogWarning("There is no atlas " + folder + "/" + name);
        return nullptr;
    }
    return Read(index, Texture::Decode(picture));
}

// "atlas NAME WIDTH HEIGHT UNIT", then a line a picture: name, place, borders, the margins that were cut off, pivot.
bool SpriteSheet::ReadIndex(std::string_view index) {
    bool first = true;
    while (!index.empty()) {
        std::string_view line = index.substr(0, index.find('\n'));
        index.remove_prefix(std::min(line.size() + 1, index.size()));
        if (first) {
            if (TakePart(line) != "atlas") return false;
            name = TakePart(line);
            int width, height;
            if (!TakeNumber(line, width) || !TakeNumber(line, height)) return false;
            first = false;
            continue;
        }
        SpriteData sprite;
        sprite.name = TakePart(line);
        if (sprite.name.empty()) continue;
        bool whole = true;
        for (int32_t* number : {&sprite.x, &sprite.y, &sprite.width, &sprite.height, &sprite.borderLeft,
                                &sprite.borderRight, &sprite.borderTop, &sprite.borderBottom, &sprite.paddingLeft,
                                &sprite.paddingRight, &sprite.paddingTop, &sprite.paddingBottom})
            whole = whole && TakeNumber(line, *number);
        if (!whole) return false;
        byName.emplace(sprite.name, sprites.size());
        sprites.push_back(std::move(sprite));
    }
    return !first;
}

const SpriteData* SpriteSheet::GetSprite(std::string_view wanted) {
    const auto found = byName.find(wanted);
    return found == byName.end() ? nullptr : &sprites[found->second];
}
