// Loads node templates and other assets by path, from the bundles or from the resources that come with the program.
#pragma once

#include "engine/asset/Template.h"

enum class eBundleNameType : int32_t;

namespace VtUtil {

// Loads an asset of a bundle; null if it is missing. `cache` keeps the asset in memory for reuse. `useObjPath` has no
// effect.
Ref<Asset> ResourcesLoad(const std::string& path, eBundleNameType bundle, bool useObjPath = false, bool cache = false,
                         const Type& type = Asset::type);
template <class T>
Ref<T> ResourcesLoad(const std::string& path, eBundleNameType bundle, bool useObjPath = false, bool cache = false) {
    return Ref<T>(static_cast<T*>(ResourcesLoad(path, bundle, useObjPath, cache, T::type).Get()));
}
// Whether bundles can be used yet. Early during start-up, they can't.
bool CanUseBundles();

// Keeps a bundle open while many of its assets are loaded. Each call needs a matching call of EndAssetBundle.
void BeginAssetBundle(const std::string& bundle);
void BeginAssetBundle(eBundleNameType bundle);
void EndAssetBundle(const std::string& bundle);
void EndAssetBundle(eBundleNameType bundle);
// A scope guard for BeginAssetBundle.
class AssetBundleUse {
public:
    explicit AssetBundleUse(std::string bundle) : bundle(std::move(bundle)) { BeginAssetBundle(this->bundle); }
    explicit AssetBundleUse(eBundleNameType bundle);
    ~AssetBundleUse() { EndAssetBundle(bundle); }
    AssetBundleUse(const AssetBundleUse&) = delete;

private:
    std::string bundle;
};

// A built-in template, or null.
Ref<Template> LoadTemplate(const std::string& path);
// Copies a template into the scene. Logs and returns null if it is missing.
Node* InstantiateTemplate(const std::string& path);
Node* InstantiateTemplate(const std::string& path, eBundleNameType bundle);
Node* InstantiateTemplate(const Ref<Template>& original, const std::string& path = {});

// The name of a template without folder and extension: "Tree01" for "Objects/Tree01.template".
std::string GetUnitTemplateName(const std::string& path);
// The path of a built-in template, made from its name and folder.
std::string GetUnitResourcePath(std::string_view name, std::string_view folder);

}  // namespace VtUtil
