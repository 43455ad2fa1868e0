// Templates and other assets by path, from the bundles or from the resources that come with the program.
#pragma once

#include "engine/asset/Template.h"

enum class eBundleNameType : int32_t;

namespace VtUtil {

// An asset of a bundle; none when it is missing. UI code names assets by path (useObjPath), and what is wanted again
// soon is kept loaded (cache).
Ref<Asset> ResourcesLoad(const std::string& path, eBundleNameType bundle, bool useObjPath = false, bool cache = false,
                         const Type& type = Asset::type);
template <class T>
Ref<T> ResourcesLoad(const std::string& path, eBundleNameType bundle, bool useObjPath = false, bool cache = false) {
    return Ref<T>(static_cast<T*>(ResourcesLoad(path, bundle, useObjPath, cache, T::type).Get()));
}
// Whether start-up has got so far that bundles can be used.
bool CanUseBundles();

// Holds a bundle open while many of its assets are loaded one after another, until it is ended as often.
void BeginAssetBundle(const std::string& bundle);
void BeginAssetBundle(eBundleNameType bundle);
void EndAssetBundle(const std::string& bundle);
void EndAssetBundle(eBundleNameType bundle);
// The same as a guard.
class AssetBundleUse {
public:
    explicit AssetBundleUse(std::string bundle) : bundle(std::move(bundle)) { BeginAssetBundle(this->bundle); }
    explicit AssetBundleUse(eBundleNameType bundle);
    ~AssetBundleUse() { EndAssetBundle(bundle); }
    AssetBundleUse(const AssetBundleUse&) = delete;

private:
    std::string bundle;
};

// A template of the program's own resources, or none.
Ref<Template> LoadTemplate(const std::string& path);
// A copy of a template in the scene; null, with a line in the log, when it is missing.
Node* InstantiateTemplate(const std::string& path);
Node* InstantiateTemplate(const std::string& path, eBundleNameType bundle);
Node* InstantiateTemplate(const Ref<Template>& original, const std::string& path = {});

// "Tree01" of "Objects/Tree01.template".
std::string GetUnitTemplateName(const std::string& path);
// Where the resources have a template of a folder.
std::string GetUnitResourcePath(std::string_view name, std::string_view folder);

}  // namespace VtUtil
