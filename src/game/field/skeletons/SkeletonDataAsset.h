// A skeleton from an asset bundle, with its sprite collections, its cross-fade times and the effects of its skins. It
// is described by a ".skeleton" file (see content/README.md). All renderers that show the skeleton share this asset.
#pragma once

#include "engine/asset/Assets.h"
#include "engine/skeleton/AnimationState.h"
#include "game/dress/VtSkinEffectInfo.h"
#include "game/field/skeletons/SpriteCollectionAttachmentLoader.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"

struct VtPartsSkinInfo;

// A ".skin" file: one skin with its deforms. It is loaded when a skeleton needs the skin.
class VtSkeletonSplitSkinData final : public Asset {
    CLASS_TYPE(VtSkeletonSplitSkinData)

public:
    std::string json;
};

class SkeletonDataAsset final : public Asset {
    CLASS_TYPE(SkeletonDataAsset)

public:
    using eDataKind = VtSkel::eDataKind;
    struct Mix {
        std::string fromAnimation, toAnimation;
        float duration = 0;
    };

    // Where to find the skins that are in separate files.
    struct SplitSkins {
        std::string bundle, folder;
        std::vector<std::string> names;
    };
    // Reads skeletonJSON on a worker thread. If this fails, the error is logged, and the asset has no data.
    void ReadSkeletonJson(SplitSkins split = {});
    // The initialised data, or null if they are missing or faulty.
    std::shared_ptr<VtSkel::SkeletonData> GetSkeletonData(bool quiet);
    // The data that animation states share, such as the cross-fade times. Null without skeleton data.
    std::shared_ptr<const VtSkel::AnimationStateData> GetAnimationStateData();
    // Appends the effects of a skin.
    void GetSkinEffectInfo(std::string_view skinName, std::vector<VtSkinEffectInfo>& result) const;
    // Some skins are in separate files. This function loads such skins if the parameters name them.
    void MakeSplitSkins(VtSkel::SkeletonData& data, std::string_view initialSkinName,
                        std::span<const VtPartsSkinInfo> partsSkinInfos);
    // Removes the skins that MakeSplitSkins has loaded, and the data that GetAnimationStateData has made.
    void Reset();

    // Call the next two functions only if spriteCollection is set.
    SpriteCollectionAttachmentLoader MakeAttachmentLoader() const;
    // The size of a sprite's pixel in the world. The skeleton's JSON gives all lengths in these pixels.
    float GetScale() const;

    Ref<kit2dSpriteCollectionData> spriteCollection;
    std::vector<Ref<kit2dSpriteCollectionData>> spriteCollectionDataList;
    Ref<DataAsset> skeletonJSON;
    float defaultMix = 0;
    std::vector<Mix> mixes;
    std::vector<VtSkinEffectInfo> skinEffectInfoList;

private:
    // Finishes reading the data if need be, and returns it.
    const std::shared_ptr<VtSkel::SkeletonData>& TakeData();
    void MakeSplitSkin(VtSkel::SkeletonData& data, std::string_view skinName);

    struct Reading;
    std::shared_ptr<Reading> reading;  // null after TakeData
    std::shared_ptr<VtSkel::SkeletonData> skeletonData;
    std::shared_ptr<VtSkel::AnimationStateData> stateData;
};
