/*
 * Turns an atlas index and a texture into a sheet whose pictures are looked up by name. Asset
 * bundles use two steps: MakeSheet parses the index, and LinkSheet then adds the material. Load
 * and Read do both at once. Either way the text goes through ReadIndex, and an invalid index gives
 * null.
 */
#include "engine/ui/SpriteSource.h"

#include "engine/asset/Assets.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/gfx/AtlasIndex.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Sprite.h"

DESCRIBE(SpriteData, void, FIELD(name), FIELD(x), FIELD(y), FIELD(width), FIELD(height), FIELD(borderLeft),
         FIELD(borderRight), FIELD(borderTop), FIELD(borderBottom), FIELD(paddingLeft), FIELD(paddingRight),
         FIELD(paddingTop), FIELD(paddingBottom))
DESCRIBE_EMPTY(SpriteSource, Asset)
DESCRIBE_EMPTY(SpriteSheet, SpriteSource)

void SpriteSource::MarkAsChanged() {
    // Compares the atlas assigned to each sprite, so it doesn't depend on AddUser having been
    // called.
    for (Sprite* sprite : Engine::FindAll<Sprite>())
        if (sprite->GetAtlas() == this) sprite->Invalidate();
}

// Loads the SpriteSheets in asset bundles.
struct SheetLoading {
    static Ref<Asset> MakeSheet(const AssetFile& file) {
        SpriteSheet* sheet = new SpriteSheet;
        sheet->name = file.name;
        if (sheet->ReadIndex(file.content)) return sheet;
        sheet->Destroy();
        return nullptr;
    }
    // The cast holds because the registration below pairs this function with MakeSheet. The
    // texture has the same name as the index.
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

// The sheet owns its material, which is null if reading failed or LinkSheet hasn't run.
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

bool SpriteSheet::ReadIndex(std::string_view text) {
    const std::optional<AtlasIndex> index = AtlasIndex::Parse(text);
    if (!index) return false;
    name = index->name;
    sprites = index->GetSprites<SpriteData>();
    // If two pictures share a name, emplace keeps the first: with "a" at 0 and 3, GetSprite finds
    // the one at 0.
    for (size_t i = 0; i < sprites.size(); ++i) byName.emplace(sprites[i].name, i);
    return true;
}

const SpriteData* SpriteSheet::GetSprite(std::string_view wanted) {
    const auto found = byName.find(wanted);
    return found == byName.end() ? nullptr : &sprites[found->second];
}
