// Reads skeletons from JSON. README.md beside this file describes the format. The whole text is checked, and any error
// throws a SkeletonException. So a skeleton can be played without further checks.
#pragma once

#include "engine/skeleton/SkeletonData.h"

namespace VtSkel {

class SkeletonJson {
public:
    explicit SkeletonJson(AttachmentLoader& attachmentLoader) : attachmentLoader(attachmentLoader) {}

    // The last three parameters are just stored in the result. They tell where to find the skeleton's split skins.
    std::shared_ptr<SkeletonData> ReadSkeletonData(std::string_view text, eDataKind dataKind = eDataKind::Normal,
                                                   std::string assetBundleName = {},
                                                   std::string resourcesFolderPath = {}) const;
    // Reads a document that holds one skin and its deforms, for the bones and slots of the skeleton `data`.
    SplitSkin ReadSplitSkin(std::string_view text, const SkeletonData& data) const;

    float Scale = 1;                            // multiplies all lengths and positions
    const std::atomic<bool>* cancel = nullptr;  // reading stops if another thread sets this flag

private:
    class Reader;

    AttachmentLoader& attachmentLoader;
};

}  // namespace VtSkel
