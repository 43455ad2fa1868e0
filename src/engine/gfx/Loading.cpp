// Loads textures, materials and fonts from the files of bundles.
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/asset/TextLines.h"
#include "engine/base/Log.h"
#include "engine/gfx/DeferredPictures.h"
#include "engine/gfx/Font.h"
#include "engine/gfx/Material.h"

namespace {

// Calls `visit` with the name and the value of each setting in a material's file. Logs an error if `visit` returns
// false. Each setting is a line: "shader Sprite Additive", "queue 3100", "keyword FAST", "_TintColor #ff8800",
// "_Mirror -1", or "_MainTex leaf" (where "leaf" is a texture's name).
template <class F>
void ForEachValue(const AssetFile& file, F&& visit) {
    const auto report = [&](int line, const std::string& problem) {
        LogError(file.path + ":" + std::to_string(line) + ": " + problem);
    };
    for (const TextLine& line : TextLines::Parse(file.content, report)) {
        std::string value;
        if (!TextLines::Unquote(line.rest, value)) value = line.rest;
        if (!visit(line.word, value)) report(line.number, "\"" + line.word + " " + value + "\" means nothing here");
    }
}

bool IsTexture(const std::string& name) { return name == "_MainTex" || name == "_MaskTex"; }

Ref<Asset> MakeMaterial(const AssetFile& file) {
    Ref<Material> material = Material::Make();
    material->name = file.name;
    ForEachValue(file, [&](const std::string& name, std::string_view value) {
        glm::vec4 vector(0);
        std::string_view rest = value;
        if (name == "shader") {
            material->SetShader(Shader::Find(value));
            return Shader::Find(value) != nullptr;
        }
        if (name == "keyword") {
            material->SetKeyword(value, true);
            return true;
        }
        if (IsTexture(name)) return true;  // LinkMaterial sets it
        if (FieldForms::Find(TypeOf<Color>())->read(value, &vector)) {
            material->SetVector(PropertyId(name), vector);
            return true;
        }
        if (!FieldForms::TakeNumber(rest, vector.x) || !rest.empty()) return false;
        if (name == "queue")
            material->renderQueue = int(vector.x);
        else
            material->SetFloat(PropertyId(name), vector.x);
        return true;
    });
    return material;
}

void LinkMaterial(Asset& made, const AssetFile& file) {
    ForEachValue(file, [&](const std::string& name, std::string_view value) {
        if (IsTexture(name)) static_cast<Material&>(made).SetTexture(PropertyId(name), file.Load<Texture>(value));
        return true;
    });
}

constexpr int PageLevels = 4;  // mipmap levels; the art baker leaves enough space between sprites for this many

template <int LevelCount>
std::any DecodePicture(std::string_view content) {
    if (DeferredPictures::IsEnabled()) return std::string(content);
    std::optional<Bitmap> image = Bitmap::Decode(content);
    if (image) image->PrepareDrawing(LevelCount);
    return image;
}

template <int LevelCount>
Ref<Asset> MakeTexture(const AssetFile& file) {
    Ref<Texture> texture;
    if (std::string* deferred = std::any_cast<std::string>(&file.decoded))
        texture = DeferredPictures::Make(std::move(*deferred), LevelCount);
    else if (auto& image = std::any_cast<std::optional<Bitmap>&>(file.decoded))
        texture = Texture::Make(std::move(*image));
    if (texture) texture->name = file.name;
    return texture;
}

// Turns a PNG file into a page of a sprite collection: a material with a texture of its own.
Ref<Asset> MakePage(const AssetFile& file) {
    const Ref<Asset> texture = MakeTexture<PageLevels>(file);
    return texture ? Material::Make("Sprite", static_cast<Texture*>(texture.Get())) : nullptr;
}

Ref<Asset> MakeFont(const AssetFile& file) {
    Ref<Font> font = Font::Decode(file.content);
    if (font) font->name = file.name;
    return font;
}

const bool registered = [] {
    for (const char* ending : {".png", ".jpg", ".jpeg"})
        AssetKinds::Register(ending, {.type = &Texture::type, .make = MakeTexture<1>, .decode = DecodePicture<1>});
    AssetKinds::Register(".page", {.type = &Material::type, .make = MakePage, .decode = DecodePicture<PageLevels>});
    AssetKinds::Register(".material", {&Material::type, MakeMaterial, LinkMaterial});
    for (const char* ending : {".ttf", ".otf"}) AssetKinds::Register(ending, {&Font::type, MakeFont});
    return true;
}();

}  // namespace
