// Functions that load downloaded content; core/scene/VtUtilTemplate.h has more of them. They return null if an asset or
// its bundle is missing.
#pragma once

#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/Assets.h"
#include "engine/asset/ObjectPool.h"

namespace VtUtil {

// Whether assets can be loaded asynchronously.
bool IsCanLoadAsync();
// The implementation of BeginAssetBundle and EndAssetBundle.
void HoldAssetBundle(const std::string& bundle, bool hold);

// Between these two calls, most bundles stay open, so that assets load faster. With useUIBundleUnLoad, the UI bundle
// doesn't stay open.
void BeginAssetBundleAll(bool useUIBundleUnLoad);
void EndAssetBundleAll(bool useUIBundleUnLoad);
// The same as EndAssetBundle. Assets that were loaded from the bundle stay loaded.
void UnloadAssetBundle(const std::string& bundle);
void UnloadAssetBundle(eBundleNameType bundle);
void UnloadAllAssetBundle(bool unloadAllLoadedObjects);
// Closes every bundle and destroys the loaded assets, before the game is initialised again.
void DestroyAllAssetBundle();

// Load an asset by its file name. Folders in objPath are ignored, and so is the parameter useObjPath.
Ref<Asset> ResourcesLoad(const std::string& objPath, const std::string& bundle, bool useObjPath = false,
                         bool useCashing = false, const Type& type = Asset::type);
Ref<Asset> RawLoad(const std::string& objPath, const std::string& bundle, const Type& type = Asset::type);
template <class T>
Ref<T> RawLoad(const std::string& objPath, const std::string& bundle) {
    return Ref<T>(static_cast<T*>(RawLoad(objPath, bundle, T::type).Get()));
}
// Preloads an asset into the cache.
void ResourcesCashing(const std::string& objName, eBundleNameType bundle);
List<Ref<Asset>> ResourcesLoadAll(eBundleNameType bundle);
std::shared_ptr<AssetRequest> RawLoadAsync(const std::string& objPath, const std::string& bundle,
                                           const Type& type = Asset::type);
std::shared_ptr<AssetRequest> AssetbundleLoadAsync(const std::string& objPath, eBundleNameType bundle,
                                                   const Type& type = Asset::type);
std::shared_ptr<AssetRequest> AssetbundleLoadAsyncAll(eBundleNameType bundle);

// Spawns a copy from a pool. If the pool lacks the template, loads the template from the bundle first.
Node* SpawnWithBundle(ObjectPool& pool, const std::string& templateName, eBundleNameType bundle,
                      const PrepareCopy& prepare = {}, const glm::vec3& position = glm::vec3(0),
                      const glm::quat& rotation = glm::quat(1, 0, 0, 0), bool useObjPath = false,
                      bool useCashing = false);

// The MD5 digest of some bytes as 32 lower-case hex digits.
std::string Md5Sum(std::string_view bytes);
// Convert a path that starts with the application's folder into one that starts with "Assets", and back.
std::string DataPath_To_AssetPath(std::string path);
std::string AssetPath_To_DataPath(std::string path);

}  // namespace VtUtil
