/*
 * Builds a skeleton's attachments from the sprites of one or more collections. The three public
 * creation functions share NewAttachment, which finds the sprite by its path, copies its name,
 * material, size and texture region and, for a sprite whose name ends in "_base", adds the dye and
 * the regions of its layers. The lookup goes through Source::Find, so it works alike on live
 * collections and on the copies that replace them after DetachFromCollections.
 */
#include "game/field/skeletons/SpriteCollectionAttachmentLoader.h"

#include "engine/asset/PackFile.h"
#include "engine/skeleton/SkeletonData.h"

using namespace VtSkel;

namespace {

constexpr std::string_view baseEnding = "_base";

// Starts from an inverted box, so the first UV between 0 and 1 replaces both corners. The larger V
// comes before the smaller one in the result: corners (0.25, 0.5) and (0.5, 0.75) give 0.25, 0.75,
// 0.5, 0.5.
TextureRegion RegionOf(const SpriteDefinition& sprite) {
    glm::vec2 min(1), max(0);
    for (const glm::vec2& uv : sprite.uvs) {
        min = glm::min(min, uv);
        max = glm::max(max, uv);
    }
    return {min.x, max.y, max.x, min.y, sprite.flip == SpriteDefinition::Flip::Turned};
}

// Dividing by texelSize turns lengths into pixels, and rounding removes the float error. With a
// texel of 0.01, a sprite 0.3 wide that starts 0.1 inside an untrimmed width of 0.5 gives offset
// 10, trimmed width 30 and whole width 50.
RegionSize SizeOf(const SpriteDefinition& sprite) {
    const auto pixels = [&](glm::vec3 length) { return glm::roundEven(glm::vec2(length) / sprite.texelSize); };
    const glm::vec2 offset = pixels(sprite.bounds.min - sprite.untrimmedBounds.min);
    const glm::vec2 trimmed = pixels(sprite.bounds.Size()), whole = pixels(sprite.untrimmedBounds.Size());
    return {offset.x, offset.y, trimmed.x, trimmed.y, whole.x, whole.y};
}

// Sets the attachment's dye, according to the first rule whose word occurs in the name.
void SetDye(Attachment& attachment, const std::string& lowerName) {
    using enum Attachment::eDyeingType;
    // The order decides: a name with both "hair" and "ca" becomes Hair. The empty word occurs in
    // every name, so it must stay last, and it guarantees that the search below finds a rule to
    // dereference.
    static constexpr std::pair<std::string_view, Attachment::eDyeingType> rules[] = {
        {"hacc", Hacc}, {"zaa", Zacca}, {"zab", Zaccb}, {"eye", Eye},
        {"hair", Hair}, {"ca", CA},     {"cb", CB},     {"", Body}};
    attachment.layerDyeingType = std::ranges::find_if(rules, [&](auto& rule) {
                                     return lowerName.find(rule.first) != std::string::npos;
                                 })->second;
    if (attachment.layerDyeingType != Zacca && attachment.layerDyeingType != Zaccb) return;
    // Takes the text before the first dash in its original case: "Hat01-zaa_base" gives the item
    // name "Hat01".
    const size_t dash = attachment.SpriteName.find('-');
    if (dash == std::string::npos)
        throw SkeletonException("An accessory's sprite needs its item's name and a dash: " + attachment.SpriteName);
    attachment.ItemName = attachment.SpriteName.substr(0, dash);
}

}  // namespace

SpriteCollectionAttachmentLoader::SpriteCollectionAttachmentLoader(std::vector<Ref<SpriteCollection>> collections) {
    // Skips null collections but keeps the order, because the first source that has a sprite wins.
    for (Ref<SpriteCollection>& collection : collections)
        if (collection) sources.push_back({std::move(collection)});
    if (sources.empty()) throw SkeletonException("sprites cannot be null.");
}

void SpriteCollectionAttachmentLoader::DetachFromCollections() {
    for (Source& source : sources) {
        if (source.collection) {
            // Iterates by value, so clearing the materials doesn't touch the collection's own
            // definitions.
            for (SpriteDefinition sprite : source.collection->GetSprites()) {
                sprite.material = sprite.subMaterial = nullptr;
                source.copies[sprite.name] = sprite;
            }
        }
        // From now on, Find uses the copies, and another call of this function skips the source.
        source.collection = nullptr;
    }
}

const SpriteDefinition* SpriteCollectionAttachmentLoader::Source::Find(std::string_view spriteName) const {
    if (collection) return collection->Find(spriteName);
    const auto copy = copies.find(spriteName);
    return copy == copies.end() ? nullptr : &copy->second;
}

// Searches for the part after the last slash or backslash. Without one, find_last_of returns npos,
// and npos + 1 wraps to 0, so the whole path is the name. An unusable sprite throws at once, even
// if a later source has a usable one of that name. The result refers into `sources`.
SpriteCollectionAttachmentLoader::Found SpriteCollectionAttachmentLoader::ProcessSpriteDefinition(
    std::string_view path) const {
    const std::string name(path.substr(path.find_last_of("/\\") + 1));
    for (const Source& source : sources) {
        const SpriteDefinition* sprite = source.Find(name);
        if (!sprite) continue;
        if (sprite->complex) throw SkeletonException("Complex geometry is not supported: " + name);
        if (sprite->flip == SpriteDefinition::Flip::TurnedBack)
            throw SkeletonException("Only the sprite kit's own atlases are supported: " + name);
        return {source, *sprite};
    }
    throw SkeletonException("Sprite not found in atlas: " + name);
}

template <class Kind>
std::shared_ptr<Kind> SpriteCollectionAttachmentLoader::NewAttachment(const std::string& name,
                                                                      const std::string& path) const {
    constexpr bool isRegion = std::is_same_v<Kind, RegionAttachment>;
    const auto [source, sprite] = ProcessSpriteDefinition(path);
    auto attachment = std::make_shared<Kind>(name);
    attachment->Path = path;
    attachment->SpriteName = sprite.name;
    attachment->MaterialId = sprite.materialId;
    attachment->size = SizeOf(sprite);
    if constexpr (isRegion)
        attachment->SetUVs(RegionOf(sprite));
    else
        attachment->region = RegionOf(sprite);

    const std::string lowerName = PackFile::Lower(sprite.name);
    if (!lowerName.ends_with(baseEnding)) return attachment;
    SetDye(*attachment, lowerName);
    for (int layer = 1; layer <= Attachment::MaxLayerKind; ++layer) {
        std::string layerName = sprite.name;
        // Ends because the replacement contains no "_base". For layer 2, "arm_base" becomes
        // "arm_layer2".
        for (size_t at; (at = layerName.find(baseEnding)) != std::string::npos;)
            layerName.replace(at, baseEnding.size(), "_layer" + std::to_string(layer));
        // Asks only the source of the base sprite, so layers from different collections never mix.
        const SpriteDefinition* layerSprite = source.Find(layerName);
        if (!layerSprite || layerSprite == &sprite) continue;
        if constexpr (isRegion)
            attachment->SetLayerUVs(layer, RegionOf(*layerSprite));
        else
            attachment->SetLayerRegionUVs(layer, RegionOf(*layerSprite));
    }
    return attachment;
}

std::shared_ptr<RegionAttachment> SpriteCollectionAttachmentLoader::NewRegionAttachment(const std::string& name,
                                                                                        const std::string& path) {
    return NewAttachment<RegionAttachment>(name, path);
}

std::shared_ptr<MeshAttachment> SpriteCollectionAttachmentLoader::NewMeshAttachment(const std::string& name,
                                                                                    const std::string& path) {
    return NewAttachment<MeshAttachment>(name, path);
}

std::shared_ptr<SkinnedMeshAttachment> SpriteCollectionAttachmentLoader::NewSkinnedMeshAttachment(
    const std::string& name, const std::string& path) {
    return NewAttachment<SkinnedMeshAttachment>(name, path);
}

// Searches by Path again. After DetachFromCollections, the collection assigned here is null.
void SpriteCollectionAttachmentLoader::SettingSpriteDefinition(Attachment& attachment) {
    attachment.SpriteCollection = ProcessSpriteDefinition(attachment.Path).source.collection;
}
