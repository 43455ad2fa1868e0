// The real bundles, for tests that need them.
#pragma once

#include "core/HookOverride.h"
#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/Assets.h"

class Content {
public:
    Content() { Assets::UseBuiltIn(std::string(CONTENT_PACKS) + "/builtin"); }
    ~Content() { Assets::Reset(); }
    std::shared_ptr<Bundle> Open(const std::string& name) {
        // The reference points into the map, so an open bundle is reused, while a failed one stays
        // null and is tried again on the next call. The plain name goes first, then, for example,
        // "raw_Atlas.high".
        std::shared_ptr<Bundle>& bundle = open[name];
        if (!bundle) bundle = Bundle::Open(CONTENT_PACKS, name);
        if (!bundle) bundle = Bundle::Open(CONTENT_PACKS, name + quality);
        return bundle;
    }

    std::string quality = ".high";  // ".high" or ".low", for bundles that exist in both qualities

private:
    std::map<std::string, std::shared_ptr<Bundle>> open;
    // Declared after the map, so it is destroyed before the map that its lambda reads.
    HookOverride load{
        Hooks::loadFromBundle,
        [this](const std::string& path, const std::string& name, bool, bool, const Type& type) -> Ref<Asset> {
            const std::shared_ptr<Bundle> bundle = Open(name);
            return bundle ? bundle->Load(path, type) : nullptr;
        }};
};
