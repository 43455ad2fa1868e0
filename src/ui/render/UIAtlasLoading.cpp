// Loads atlases from ".uiatlas" files. The file "NAME.pictures" in the same folder lists the pictures of an atlas. The
// atlas's texture is in this folder, too, or in the bundles "raw_ui_NAME.high" and "raw_ui_NAME.low". A ".uiatlas" file
// can have these lines:
//
//     twins                           the atlas gets a gray and a shining twin
//     root ICON                       the root atlas that has this atlas as a child
//     kind RootAtlas                  the atlas has children instead of pictures
//     children icon, luckybox         the child atlases of a root atlas
//     replacement ui                  shows the pictures of another atlas
//     pixelsize 0.5
//     halved                          in low quality, the texture has half the size
//     loads raw_Atlas icon            bundle and name of a material that is loaded only while sprites show the atlas
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/asset/TextLines.h"
#include "engine/base/Log.h"
#include "engine/gfx/AtlasIndex.h"
#include "ui/render/UIAtlas.h"

struct UIAtlasLoading {
    static std::vector<TextLine> Parse(const AssetFile& file) {
        return TextLines::Parse(file.content,
                                [&](int line, const std::string& problem) { Report(file, line, problem); });
    }
    static void Report(const AssetFile& file, int line, const std::string& problem) {
        LogError(file.path + ":" + std::to_string(line) + ": " + problem);
    }

    static Ref<Asset> Make(const AssetFile& file) {
        UIAtlas* atlas = new UIAtlas;
        atlas->name = file.name;
        return atlas;
    }

    // Reads the file into the atlas that Make() has created. These steps are separate so that two atlases can refer to
    // each other.
    static void Link(Asset& made, const AssetFile& file) {
        UIAtlas& atlas = static_cast<UIAtlas&>(made);
        bool twins = false;
        for (const TextLine& line : Parse(file)) {
            const auto find = [&](std::string_view wanted) {
                const Ref<UIAtlas> found = file.Load<UIAtlas>(wanted);
                if (!found) Report(file, line.number, "there is no atlas \"" + std::string(wanted) + "\"");
                return found;
            };
            std::string_view rest = line.rest;
            if (line.word == "twins") {
                twins = true;
            } else if (line.word == "halved") {
                atlas.IsCanApplyLowTexture = true;
            } else if (line.word == "root") {
                atlas.rootAtlas = find(rest);
            } else if (line.word == "replacement") {
                atlas.SetReplacement(find(rest));
                if (atlas.atlasType == AtlasType::Normal) atlas.atlasType = AtlasType::Reference;
            } else if (line.word == "children") {
                for (const std::string_view child : TextLines::Split(rest)) atlas.AddChildAtlas(find(child));
            } else if (const auto kind = TypeOf<AtlasType>().ValueOf(rest); line.word == "kind" && kind) {
                atlas.atlasType = AtlasType(*kind);
            } else if (float size = 1; line.word == "pixelsize" && FieldForms::TakeNumber(rest, size) && rest.empty()) {
                atlas.SetPixelSize(size);
            } else if (VtUIAtlasMaterialInfo& info = atlas.mUIAtlasMaterialInfo;
                       line.word == "loads" && TextLines::TakeWord(rest, info.MaterialAssetBundleName) &&
                       TextLines::TakeWord(rest, info.MaterialResourcesPath) && rest.empty()) {
                info.MaterialDestroyType = VtUIAtlasMaterialInfo::eDestroyType::AutoDestroy;
            } else {
                Report(file, line.number, "\"" + line.word + " " + line.rest + "\" means nothing here");
            }
        }
        if (atlas.HasOwnPictures() && !atlas.mReplacement) ReadSheet(atlas, file);
        if (twins) MakeTwins(atlas);
    }

    static void ReadSheet(UIAtlas& atlas, const AssetFile& file) {
        const Ref<DataAsset> list = file.Load<DataAsset>(file.name);
        const std::optional<AtlasIndex> index = list ? AtlasIndex::Parse(list->content) : std::nullopt;
        if (!index) return LogError(file.path + ": there is no list of its pictures");
        atlas.SetSpriteList(index->GetSprites<SpriteData>());
        list->Destroy();
        if (atlas.mUIAtlasMaterialInfo.MaterialDestroyType != VtUIAtlasMaterialInfo::eDestroyType::NoUse) return;
        atlas.material = file.Load<Material>(file.name);
        if (const Ref<Texture> texture = atlas.material ? nullptr : file.Load<Texture>(file.name))
            atlas.material = MakeMaterial(atlas, "Sprite", texture);
        if (!atlas.material) return UseQualityBundles(atlas);
        atlas.SettingShaderName();
    }

    static void UseQualityBundles(UIAtlas& atlas) {
        atlas.IsCanApplyLowTexture = true;
        VtUIAtlasMaterialInfo& info = atlas.mUIAtlasMaterialInfo;
        info.MaterialAssetBundleName = "raw_ui_" + atlas.name;
        info.MaterialResourcesPath = atlas.name;
        info.MaterialDestroyType = VtUIAtlasMaterialInfo::eDestroyType::AutoDestroy;
    }

    static Ref<Material> MakeMaterial(UIAtlas& owner, std::string_view shader, Ref<Texture> texture) {
        const Ref<Material> made = Material::Make(shader, std::move(texture));
        made->name = owner.name;
        owner.own.push_back(made);
        return made;
    }

    // Makes two twins of an atlas. One draws its pictures in grey, the other with a shine.
    static void MakeTwins(UIAtlas& atlas) {
        const auto make = [&](AtlasType kind, const char* ending, const char* shader) {
            UIAtlas* twin = new UIAtlas;
            twin->name = atlas.name + ending;
            twin->atlasType = kind;
            twin->SetReplacement(atlas);
            twin->useCustomMaterial = true;
            twin->customMaterial = MakeMaterial(atlas, shader, nullptr);
            twin->SettingShaderName();
            atlas.own.push_back(twin);
            return twin;
        };
        atlas.grayAtlas = make(AtlasType::GrayAtlas, "_gray", "Sprite Gray");
        atlas.shineAtlas = make(AtlasType::ShineAtlas, "_shine", "Sprite Shine");
    }
};

static const bool registered = [] {
    AssetKinds::Register(".uiatlas", {&UIAtlas::type, UIAtlasLoading::Make, UIAtlasLoading::Link});
    return true;
}();
