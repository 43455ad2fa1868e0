// Reads sprite collections from ".sprites" files. First come settings, one a line:
//
//     link PathName_Group        where the materials are: an eVtMaterialLinkType, by default Normal
//     bundle raw_objs            the bundle of the materials, only for PathName_Group
//     folder field               the folder of the materials in their bundles
//     halved                     the atlas pages also exist at half their size
//     shader Sprite Additive
//     widgets @raw_Atlas/icons   takes the sprites from this atlas's children; no index follows
//
// After the settings comes the art baker's index of each atlas page.
#include "engine/asset/Assets.h"
#include "engine/asset/TextLines.h"
#include "engine/base/Log.h"
#include "engine/gfx/AtlasIndex.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "ui/render/UIAtlas.h"

namespace {

// The position at which the settings end and the index begins.
size_t FindIndex(std::string_view text) {
    if (text.starts_with("atlas ")) return 0;
    const size_t lineEnd = text.find("\natlas ");
    return lineEnd == std::string_view::npos ? text.size() : lineEnd + 1;
}

void AddPage(kit2dSpriteCollectionData& collection, const AtlasIndex& page) {
    page.AddTo(collection, int(collection.MaterialInfo.size()));
    collection.MaterialInfo.emplace_back(page.name);
}

bool AddWidgetAtlas(kit2dSpriteCollectionData& collection, const AssetFile& file, const std::string& path) {
    collection.widgetRootAtlas = file.Load<UIAtlas>(path);
    if (!collection.widgetRootAtlas) return false;
    collection.MaterialLink = eVtMaterialLinkType::WidgetAtlas;
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    for (const Ref<UIAtlas>& child : collection.widgetRootAtlas->GetChildAtlasList()) {
        const Ref<DataAsset> list = child ? file.Load<DataAsset>(folder + child->name) : nullptr;
        const std::optional<AtlasIndex> page = list ? AtlasIndex::Parse(list->content) : std::nullopt;
        if (!page) return false;
        AddPage(collection, *page);
    }
    return true;
}

bool ReadSetting(kit2dSpriteCollectionData& collection, const AssetFile& file, const TextLine& line) {
    if (line.word == "widgets") return AddWidgetAtlas(collection, file, line.rest);
    if (const auto link = TypeOf<eVtMaterialLinkType>().ValueOf(line.rest); line.word == "link" && link)
        collection.MaterialLink = eVtMaterialLinkType(*link);
    else if (line.word == "bundle")
        collection.MaterialAssetBundleName = line.rest;
    else if (line.word == "folder")
        collection.MaterialResourcesPath = line.rest;
    else if (line.word == "halved")
        collection.IsCreateLowTexture = true;
    else if (line.word == "shader" && Shader::Find(line.rest))
        collection.ShaderName = line.rest;
    else
        return false;
    return true;
}

Ref<Asset> MakeCollection(const AssetFile& file) {
    const std::string_view index = std::string_view(file.content).substr(FindIndex(file.content));
    const std::vector<AtlasIndex> pages = AtlasIndex::ParsePages(index);
    if (pages.empty() && !index.empty()) return nullptr;
    const Ref<kit2dSpriteCollectionData> collection = kit2dSpriteCollectionData::Make();
    collection->AllowCommonMesh = true;
    for (const AtlasIndex& page : pages) AddPage(*collection, page);
    return collection;
}

void LinkCollection(Asset& made, const AssetFile& file) {
    auto& collection = static_cast<kit2dSpriteCollectionData&>(made);
    const auto report = [&](int line, const std::string& problem) {
        LogError(file.path + ":" + std::to_string(line) + ": " + problem);
    };
    for (const TextLine& line :
         TextLines::Parse(std::string_view(file.content).substr(0, FindIndex(file.content)), report))
        if (!ReadSetting(collection, file, line))
            report(line.number, "\"" + line.word + " " + line.rest + "\" means nothing here");
    if (collection.MaterialLink == eVtMaterialLinkType::Normal) {
        int id = 0;
        for (const VtKit2dMaterialInfo& page : std::exchange(collection.MaterialInfo, {}))
            collection.SetMaterial(id++, file.Load<Material>(page.MaterialName));
    }
    collection.inst();
}

const bool registered =
    (AssetKinds::Register(".sprites", {&kit2dSpriteCollectionData::type, MakeCollection, LinkCollection}), true);

}  // namespace
