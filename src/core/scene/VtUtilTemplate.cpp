/*
 * Loads assets either through the bundle hooks or from the built-in resources, and copies
 * templates into the scene. The overloads that take a bundle type turn it into a name and pass it
 * on. InstantiateTemplate loads first, then copies, and a failed load ends in a log entry and
 * null.
 */
#include "core/scene/VtUtilTemplate.h"

#include "core/diagnostics/VtDebug.h"
#include "core/Hooks.h"
#include "core/settings/Constants.h"
#include "core/text/VtEnum.h"
#include "engine/asset/Assets.h"
#include "generated/enums/eBundleNameType.h"

namespace VtUtil {

// Without the hook, bundles count as ready.
bool CanUseBundles() { return !Hooks::areBundlesReady || Hooks::areBundlesReady(); }

void BeginAssetBundle(const std::string& bundle) { Hooks::holdBundle(bundle, true); }
void BeginAssetBundle(eBundleNameType bundle) { BeginAssetBundle(VtEnum::eBundleNameType_GetName(bundle)); }
void EndAssetBundle(const std::string& bundle) { Hooks::holdBundle(bundle, false); }
void EndAssetBundle(eBundleNameType bundle) { EndAssetBundle(VtEnum::eBundleNameType_GetName(bundle)); }

AssetBundleUse::AssetBundleUse(eBundleNameType bundle) : AssetBundleUse(VtEnum::eBundleNameType_GetName(bundle)) {}

Ref<Asset> ResourcesLoad(const std::string& path, eBundleNameType bundle, bool useObjPath, bool cache,
                         const Type& type) {
    // The built-in resources serve both assets without a bundle and a program that has set no
    // bundle hook.
    if (bundle == eBundleNameType::None || !Hooks::loadFromBundle) return Assets::Load(path, type);
    return Hooks::loadFromBundle(path, VtEnum::eBundleNameType_GetName(bundle), useObjPath, cache, type);
}

Ref<Template> LoadTemplate(const std::string& path) { return Assets::Load<Template>(path); }

Node* InstantiateTemplate(const std::string& path) { return InstantiateTemplate(path, eBundleNameType::None); }
Node* InstantiateTemplate(const std::string& path, eBundleNameType bundle) {
    // The path goes along only for the error message.
    return InstantiateTemplate(ResourcesLoad<Template>(path, bundle), path);
}
Node* InstantiateTemplate(const Ref<Template>& original, const std::string& path) {
    if (original) return &original->Copy();
    VtDebug::LogError(eVtDebug::Error, "There is no template '{0}'", path);
    return nullptr;
}

std::string GetUnitTemplateName(const std::string& path) {
    // If there is no slash, rfind returns npos, and adding 1 wraps it to 0.
    size_t start = path.rfind('/') + 1;  // 0 without a folder
    size_t end = path.rfind('.');
    // A dot before the last slash belongs to a folder and is ignored: for "v1.2/Tree", start is 5
    // and end is 2, so the result is "Tree".
    return path.substr(start, end == std::string::npos || end < start ? std::string::npos : end - start);
}

std::string GetUnitResourcePath(std::string_view name, std::string_view folder) {
    return std::string(Constants::TEMPLATE_ROOT).append(folder).append("/").append(name);
}

}  // namespace VtUtil
