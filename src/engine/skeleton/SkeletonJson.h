// Reads skeletons from JSON; README.md beside this file describes the format. The text may come from outside: whatever
// is accepted can be played without further checks, and everything else throws a SkeletonException.
#pragma once

#include "engine/skeleton/SkeletonData.h"

namespace VtSkel {

class SkeletonJson {
public:
    explicit SkeletonJson(AttachmentLoader& attachmentLoader) : attachmentLoader(attachmentLoader) {}

    // The last three values say where the data's split skins are found, and are only passed on to it.
    std::shared_ptr<SkeletonData> ReadSkeletonData(std::string_view text, eDataKind dataKind = eDataKind::Normal,
                                                   std::string assetBundleName = {},
                                                   std::string resourcesFolderPath = {}) const;
    // Reads a document of one skin and its deforms, whose bones and slots are those of `data`.
    SplitSkin ReadSplitSkin(std::string_view text, const SkeletonData& data) const;

    float Scale = 1;                            // multiplies all lengths and positions
    const std::atomic<bool>* cancel = nullptr;  // another thread sets it to make the read fail soon

private:
    class Reader;

    AttachmentLoader& attachmentLoader;
};

}  // namespace VtSkel
