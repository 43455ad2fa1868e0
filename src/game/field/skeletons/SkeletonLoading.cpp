// Reads the files of skeletons, ".skeleton" and ".skin", which content/README.md describes.
#include "engine/asset/Fields.h"
#include "engine/asset/TextLines.h"
#include "engine/base/Log.h"
#include "game/field/skeletons/SkeletonDataAsset.h"

namespace {

// Reads flags such as "Bone|FollowPos". Returns nullopt if a word isn't a flag.
std::optional<int32_t> ParseAttachType(std::string_view text) {
    // A word's place in this list is its bit: "Bone" is 1, "Slot" is 2 and "FollowPos" is 16, so
    // "Bone|FollowPos" gives 17. Reordering the list changes the values.
    static constexpr std::string_view names[] = {"Bone",      "Slot",      "UsePos",  "UseRot",
                                                 "FollowPos", "FollowRot", "DrawBack"};
    int32_t flags = 0;
    while (!text.empty()) {
        const std::string_view word = text.substr(0, text.find('|'));
        const auto name = std::ranges::find(names, word);
        if (name == std::end(names)) return std::nullopt;
        flags |= 1 << (name - names);
        // Removes the word and its '|'. The last word may have no '|', so min keeps the count
        // within the text.
        text.remove_prefix(std::min(word.size() + 1, text.size()));
    }
    return flags;
}

// Fills one asset from the lines of one file. Most lines write straight into the asset, but `json`
// and `split` are collected until all lines are read. Call Read only once: it moves `split` away,
// and a second run would append the mixes and effects again.
class SkeletonFile {
public:
    // The JSON file goes by file.name unless a "json" line replaces it.
    SkeletonFile(SkeletonDataAsset& asset, const AssetFile& file) : asset(asset), file(file), json(file.name) {}

    void Read() {
        const auto report = [&](int line, const std::string& problem) {
            LogError(file.path + ":" + std::to_string(line) + ": " + problem);
        };
        // A faulty line is reported, and the lines after it are still read.
        for (const TextLine& line : TextLines::Parse(file.content, report))
            if (!ReadLine(line.word, line.rest))
                report(line.number, "\"" + line.word + " " + line.rest + "\" can't be used");
        asset.skeletonJSON = file.Load<DataAsset>(json);
        if (!asset.skeletonJSON) return LogError(file.path + ": there is no JSON file \"" + json + "\"");
        // This must come last, because ReadSkeletonJson copies the JSON text, the scale and the
        // sprite collections right away.
        asset.ReadSkeletonJson(std::move(split));
    }

private:
    bool ReadLine(const std::string& word, std::string_view rest) {
        // A missing word makes the line fail. The checks of rest.empty() below also reject surplus
        // words.
        const auto take = [&](std::string& to) { return TextLines::TakeWord(rest, to) && !to.empty(); };
        const auto takeLast = [&](float& to) { return FieldForms::TakeNumber(rest, to) && rest.empty(); };
        if (word == "sprites") return ReadCollections(rest);
        if (word == "json") return take(json) && rest.empty();
        if (word == "defaultMix") return takeLast(asset.defaultMix);
        if (word == "split") return take(split.bundle) && take(split.folder) && rest.empty();
        if (word == "skins") {
            for (const std::string_view skin : TextLines::Split(rest)) split.names.emplace_back(skin);
            return true;
        }
        if (word == "mix") {
            SkeletonDataAsset::Mix mix;
            if (!take(mix.fromAnimation) || !take(mix.toAnimation) || !takeLast(mix.duration)) return false;
            asset.mixes.push_back(std::move(mix));
            return true;
        }
        if (word == "effect") {
            std::string skin, effect, flags, target;
            if (!take(skin) || !take(effect) || !take(flags) || !take(target) || !rest.empty()) return false;
            const std::optional<int32_t> attachType = ParseAttachType(flags);
            // An effect with an unknown flag is left out as a whole, and Read reports its line.
            if (attachType) asset.skinEffectInfoList.push_back({skin, effect, *attachType, target});
            return attachType.has_value();
        }
        return false;
    }

    bool ReadCollections(std::string_view paths) {
        // With "sprites a b", a becomes spriteCollection, which also determines the scale, and b
        // goes into the list. If b can't be loaded, a is kept.
        for (const std::string_view path : TextLines::Split(paths)) {
            const Ref<kit2dSpriteCollectionData> collection = file.Load<kit2dSpriteCollectionData>(path);
            if (!collection) return false;
            if (asset.spriteCollection)
                asset.spriteCollectionDataList.push_back(collection);
            else
                asset.spriteCollection = collection;
        }
        return true;
    }

    SkeletonDataAsset& asset;
    const AssetFile& file;
    std::string json;
    SkeletonDataAsset::SplitSkins split;
};

Ref<Asset> MakeSkeleton(const AssetFile&) { return new SkeletonDataAsset; }

void LinkSkeleton(Asset& made, const AssetFile& file) {
    // The cast relies on the registration below, which pairs this function with MakeSkeleton.
    SkeletonFile(static_cast<SkeletonDataAsset&>(made), file).Read();
}

Ref<Asset> MakeSplitSkin(const AssetFile& file) {
    auto* skin = new VtSkeletonSplitSkinData;
    // The text stays unparsed until SkeletonDataAsset::MakeSplitSkin reads it together with the
    // data of its skeleton.
    skin->json = file.content;
    return skin;
}

// Initialising this constant runs the lambda, which registers both kinds without a call from
// elsewhere.
const bool registered = [] {
    AssetKinds::Register(".skeleton", {&SkeletonDataAsset::type, MakeSkeleton, LinkSkeleton});
    AssetKinds::Register(".skin", {&VtSkeletonSplitSkinData::type, MakeSplitSkin});
    return true;
}();

}  // namespace
