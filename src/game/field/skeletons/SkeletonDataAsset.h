// A skeleton as the bundles hold it: its data, the collections that its sprites come from, its cross-fade times and the
// effects of its skins. A ".skeleton" file describes one (see content/README.md). All renderers that use it share the
// data.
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

    // Where to find the skins that are read one by one.
    struct SplitSkins {
        std::string bundle, folder;
        std::vector<std::string> names;
    };
    // Reads skeletonJSON on a worker. A failure is logged and leaves the asset without data.
    void ReadSkeletonJson(SplitSkins split = {});
    // The initialised data; null when there is none that can be used.
    std::shared_ptr<VtSkel::SkeletonData> GetSkeletonData(bool quiet);
    // The data that animation states share, such as the cross-fade times. Null without skeleton data.
    std::shared_ptr<const VtSkel::AnimationStateData> GetAnimationStateData();
    // Appends the effects of a skin.
    void GetSkinEffectInfo(std::string_view skinName, std::vector<VtSkinEffectInfo>& result) const;
    // Loads those of the named skins that have files of their own, unless they are loaded already.
    void MakeSplitSkins(VtSkel::SkeletonData& data, std::string_view initialSkinName,
                        std::span<const VtPartsSkinInfo> partsSkinInfos);
    // Forgets the skins that were read one by one, and the cross-fade times.
    void Reset();

    // These need spriteCollection, the main collection.
    SpriteCollectionAttachmentLoader MakeAttachmentLoader() const;
    // How large one pixel of spriteCollection is in the world. The lengths in the JSON are in such pixels.
    float GetScale() const;

    Ref<kit2dSpriteCollectionData> spriteCollection;
    std::vector<Ref<kit2dSpriteCollectionData>> spriteCollectionDataList;
    Ref<DataAsset> skeletonJSON;
    float defaultMix = 0;
    std::vector<Mix> mixes;
    std::vector<VtSkinEffectInfo> skinEffectInfoList;

private:
    // Takes the data that the worker has read, and waits for the worker if need be.
    const std::shared_ptr<VtSkel::SkeletonData>& TakeData();
    void MakeSplitSkin(VtSkel::SkeletonData& data, std::string_view skinName);

    struct Reading;
    std::shared_ptr<Reading> reading;  // null once its result has been taken
    std::shared_ptr<VtSkel::SkeletonData> skeletonData;
    std::shared_ptr<VtSkel::AnimationStateData> stateData;
};
