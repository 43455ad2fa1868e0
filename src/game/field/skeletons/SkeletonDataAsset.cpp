/*
 * Turns a skeleton's JSON text into shared data, reading it on a worker thread and finishing the
 * rest on demand. ReadSkeletonJson starts a Reading, and the first function that needs the result
 * calls TakeData, which waits for the worker or does the reading itself. GetSkeletonData then
 * initialises the data with the sprites, while GetAnimationStateData derives the cross-fade times
 * from the same data. MakeSplitSkins adds skins from separate files later, and Reset takes them
 * out again.
 */
#include "game/field/skeletons/SkeletonDataAsset.h"

#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/PackFile.h"
#include "engine/base/Log.h"
#include "engine/scene/MainThread.h"
#include "engine/skeleton/SkeletonJson.h"
#include "game/dress/VtPartsSkinInfo.h"

using namespace VtSkel;

DESCRIBE_EMPTY(VtSkeletonSplitSkinData, Asset)
DESCRIBE_EMPTY(SkeletonDataAsset, Asset)

SpriteCollectionAttachmentLoader SkeletonDataAsset::MakeAttachmentLoader() const {
    std::vector<Ref<SpriteCollection>> collections{&spriteCollection->inst()};
    for (const Ref<kit2dSpriteCollectionData>& further : spriteCollectionDataList)
        if (further) collections.emplace_back(&further->inst());
    return SpriteCollectionAttachmentLoader(std::move(collections));
}

float SkeletonDataAsset::GetScale() const {
    // With halfTargetHeight 400 and invOrthoSize 0.25, 100 pixels make one world unit, so the
    // result is 0.01. Neither factor may be 0.
    return 1 / (spriteCollection->halfTargetHeight * spriteCollection->invOrthoSize);
}

// Reads a skeleton on a worker thread. ReadSkeletonJson keeps this object alive until the worker has finished.
struct SkeletonDataAsset::Reading {
    // Copies what the worker needs, so that the worker doesn't touch the asset, which may change
    // meanwhile.
    Reading(const SkeletonDataAsset& asset, SplitSkins split)
        : name(asset.name),
          text(asset.skeletonJSON->content),
          scale(asset.GetScale()),
          loader(asset.MakeAttachmentLoader()),
          split(std::move(split)) {
        loader.DetachFromCollections();
    }

    // Reads the data, or waits if another thread is reading it already.
    void Finish() {
        // If the worker hasn't started yet, TakeData does the reading here, and the worker later
        // finds it done. call_once also makes `data` visible to the thread that waited.
        std::call_once(once, [this] { Read(); });
    }

    std::shared_ptr<SkeletonData> data;

private:
    void Read() {
        SkeletonJson reader(loader);
        reader.Scale = scale;
        const eDataKind kind = split.bundle.empty() ? eDataKind::Normal : eDataKind::SplitSkin;
        try {
            data = reader.ReadSkeletonData(text, kind, split.bundle, split.folder);
            data->name = name;
            if (split.bundle.empty()) return;
            // MakeSplitSkin loads only skins that are in this list, so the names of the separate
            // files must be in it.
            data->allSkinNames.insert(data->allSkinNames.end(), split.names.begin(), split.names.end());
        } catch (const SkeletonException& error) {
            LogError("The skeleton " + name + " can't be read: " + error.what());
        }
    }

    const std::string name, text;
    const float scale;
    SpriteCollectionAttachmentLoader loader;
    const SplitSkins split;
    std::once_flag once;
};

void SkeletonDataAsset::ReadSkeletonJson(SplitSkins split) {
    skeletonData = nullptr;
    stateData = nullptr;
    reading = nullptr;
    if (!spriteCollection || !skeletonJSON) return;
    reading = std::make_shared<Reading>(*this, std::move(split));
    // The first lambda has a plain pointer; the second exists only to own the Reading. So
    // `reading` can be dropped while the worker still runs.
    Workers::Run([job = reading.get()] { job->Finish(); }, [job = reading] {});
}

const std::shared_ptr<SkeletonData>& SkeletonDataAsset::TakeData() {
    // Emptying `reading` makes the move happen only once. Later calls return the stored pointer,
    // which is null if the reading failed.
    if (const std::shared_ptr<Reading> finished = std::exchange(reading, nullptr)) {
        finished->Finish();
        skeletonData = std::move(finished->data);
    }
    return skeletonData;
}

std::shared_ptr<SkeletonData> SkeletonDataAsset::GetSkeletonData(bool quiet) {
    if (!spriteCollection) {
        if (!quiet) LogError("SpriteCollection not set for SkeletonData asset: " + name, this);
        // This must come before Reset, whose TakeData would otherwise wait for the reading to
        // finish.
        reading = nullptr;
        skeletonData = nullptr;
        Reset();
        return nullptr;
    }
    if (!TakeData() || skeletonData->bones.empty()) return nullptr;
    if (!skeletonData->bInit) {
        SpriteCollectionAttachmentLoader loader = MakeAttachmentLoader();
        if (skeletonData->GetInst(&loader).bInitException)
            LogError("The skeleton " + name + " can't be used: " + skeletonData->initError, this);
    }
    return skeletonData->bInitException ? nullptr : skeletonData;
}

std::shared_ptr<const AnimationStateData> SkeletonDataAsset::GetAnimationStateData() {
    if (stateData || !TakeData()) return stateData;
    stateData = std::make_shared<AnimationStateData>(skeletonData);
    stateData->defaultMix = defaultMix;
    for (const auto& [from, to, duration] : mixes) {
        // Each mix has its own try block, so that a faulty one doesn't cost the others.
        try {
            if (!from.empty() && !to.empty()) stateData->SetMix(from, to, duration);
        } catch (const SkeletonException& error) {
            LogError("A mix of the skeleton " + name + " is left out: " + error.what(), this);
        }
    }
    return stateData;
}

void SkeletonDataAsset::GetSkinEffectInfo(std::string_view skinName, std::vector<VtSkinEffectInfo>& result) const {
    for (const VtSkinEffectInfo& effect : skinEffectInfoList)
        if (effect.SkinName == skinName) result.push_back(effect);
}

void SkeletonDataAsset::MakeSplitSkins(SkeletonData& data, std::string_view initialSkinName,
                                       std::span<const VtPartsSkinInfo> partsSkinInfos) {
    if (data.DataKind != eDataKind::SplitSkin || !spriteCollection) return;
    MakeSplitSkin(data, initialSkinName);
    for (const VtPartsSkinInfo& part : partsSkinInfos) MakeSplitSkin(data, part.CurrentSkinName);
}

void SkeletonDataAsset::MakeSplitSkin(SkeletonData& data, std::string_view skinName) {
    if (skinName.empty() || data.FindSkin(skinName) || !std::ranges::count(data.GetAllSkinNames(), skinName)) return;
    constexpr std::string_view sourceFolder = "assets/resourcesassetbundle/";
    // If ResourcesFolderPath is "Assets/ResourcesAssetBundle/Char/Body", the skin "hat" gets the
    // path "char/body/hat". The skin's name keeps its case.
    std::string path = PackFile::Lower(data.ResourcesFolderPath);
    for (size_t at; (at = path.find(sourceFolder)) != std::string::npos;) path.erase(at, sourceFolder.size());
    path += "/" + std::string(skinName);

    // Load the file by its whole path, because the front and the back of a figure have skins with the same names.
    const VtUtil::AssetBundleUse bundle(data.AssetBundleName);
    const auto file = Assets::Load<VtSkeletonSplitSkinData>("@" + data.AssetBundleName + "/" + path);
    // The name stays in allSkinNames here, so a later call tries again, unlike after a faulty
    // file.
    if (!file) return;
    SpriteCollectionAttachmentLoader loader = MakeAttachmentLoader();
    SkeletonJson reader(loader);
    reader.Scale = GetScale();
    try {
        const SplitSkin split = reader.ReadSplitSkin(file->json, data);
        // Checked before AddSplitSkinData, so that a skin with the wrong name isn't added.
        if (split.skin->name != skinName) throw SkeletonException("It holds the skin " + split.skin->name);
        data.AddSplitSkinData(loader, split, path);
    } catch (const SkeletonException& error) {
        LogError("The skin " + path + " can't be read: " + error.what(), this);
        std::erase(data.allSkinNames, skinName);  // don't try to load this skin again
    }
}

void SkeletonDataAsset::Reset() {
    if (TakeData()) {
        skeletonData->ClearSplitInfo();
        skeletonData->Initialize(nullptr);
    }
    // The next call of GetAnimationStateData builds this anew, with the mixes that are set then.
    stateData = nullptr;
}
