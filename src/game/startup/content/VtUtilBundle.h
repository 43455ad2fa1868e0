// The short ways to the downloaded content, beside those by kind of bundle in core/VtUtilTemplate.h. Each answers none
// when anything is missing on the way.
#pragma once

#include "core/VtUtilTemplate.h"
#include "engine/asset/Assets.h"
#include "engine/asset/ObjectPool.h"

namespace VtUtil {

// Whether assets can be loaded over several frames.
bool IsCanLoadAsync();
// What BeginAssetBundle and EndAssetBundle do.
void HoldAssetBundle(const std::string& bundle, bool hold);

// Holds all kinds of bundles open but those of single pictures, so that loads needn't open files; and the interface's
// own on demand.
void BeginAssetBundleAll(bool useUIBundleUnLoad);
void EndAssetBundleAll(bool useUIBundleUnLoad);
// Ends one hold. What was loaded stays.
void UnloadAssetBundle(const std::string& bundle);
void UnloadAssetBundle(eBundleNameType bundle);
void UnloadAllAssetBundle(bool unloadAllLoadedObjects);
// Closes every bundle and destroys what was loaded: before the game is prepared anew.
void DestroyAllAssetBundle();

// An asset by its name, or by a path that ends with it.
Ref<Asset> ResourcesLoad(const std::string& objPath, const std::string& bundle, bool useObjPath = false,
                         bool useCashing = false, const Type& type = Asset::type);
Ref<Asset> RawLoad(const std::string& objPath, const std::string& bundle, const Type& type = Asset::type);
template <class T>
Ref<T> RawLoad(const std::string& objPath, const std::string& bundle) {
    return Ref<T>(static_cast<T*>(RawLoad(objPath, bundle, T::type).Get()));
}
// Loads an asset only to have it at hand.
void ResourcesCashing(const std::string& objName, eBundleNameType bundle);
List<Ref<Asset>> ResourcesLoadAll(eBundleNameType bundle);
std::shared_ptr<AssetRequest> RawLoadAsync(const std::string& objPath, const std::string& bundle,
                                           const Type& type = Asset::type);
std::shared_ptr<AssetRequest> AssetbundleLoadAsync(const std::string& objPath, eBundleNameType bundle,
                                                   const Type& type = Asset::type);
std::shared_ptr<AssetRequest> AssetbundleLoadAsyncAll(eBundleNameType bundle);

// A copy from a pool, which gets the template from a bundle when it doesn't know it yet.
Node* SpawnWithBundle(ObjectPool& pool, const std::string& templateName, eBundleNameType bundle,
                      const glm::vec3& position = glm::vec3(0), const glm::quat& rotation = glm::quat(1, 0, 0, 0),
                      bool useObjPath = false, bool useCashing = false);

// The digest as 32 small hexadecimal digits.
std::string Md5Sum(std::string_view bytes);
// A path in the application's folder as one that begins with "Assets", and back.
std::string DataPath_To_AssetPath(std::string path);
std::string AssetPath_To_DataPath(std::string path);

}  // namespace VtUtil
