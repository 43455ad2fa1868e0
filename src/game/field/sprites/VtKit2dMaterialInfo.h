// One page of a sprite collection: where its material comes from, how far it is loaded, and who uses it. The collection
// owns these records; VtKit2dMaterialMgr moves them through their states.
#pragma once

#include "engine/gfx/Material.h"

class IKit2dMaterialUser;
class kit2dSpriteCollectionData;
namespace VtUtil {
class AssetBundleUse;
}

class VtKit2dMaterialInfo {
public:
    enum class eState : int32_t {
        None = 0,
        WaitLoading = 1,  // in the queue
        Loading = 2,
        Complete = 3,
        WaitReLoading = 4,  // the material still exists, but _ForceUnLoadAll has freed its textures
        Failed = 5          // the load has failed, and isn't tried again
    };
    enum class eLoadType : int32_t { Resources = 0, AssetBundle = 1, WidgetAtlas = 2 };

    explicit VtKit2dMaterialInfo(std::string materialName = {});

    // Any object can be a user of a material. An IKit2dMaterialUser is also notified when the material is loaded.
    struct User {
        User(Object& object);
        User(IKit2dMaterialUser& listener);

        int32_t id;
        Ref<Object> object;
        IKit2dMaterialUser* listener;  // may be null; use it only while `object` isn't null
    };

    // Adds a user. False when the user is counted already.
    bool Register(const User& user);
    // Removes a user, if registered.
    void UnRegister(int32_t userId);
    // Removes all users. UserZeroElapsedSeconds then counts from `adjustSeconds` instead of 0.
    void UnRegisterAll(float adjustSeconds);
    // UserCount and IsUserZero ignore users that were destroyed without unregistering. ForgetDeadUsers removes them.
    int UserCount() const;
    bool IsUserZero() const;
    void ForgetDeadUsers();
    double UserZeroElapsedSeconds() const;  // the time since the number of users last fell to 0

    // Tells each User that the material is loaded.
    void OnMaterialLoaded(kit2dSpriteCollectionData& collection);
    // Destroys the textures and the material, or only the textures if onlyTexture is true. For an interface atlas,
    // ignores onlyTexture and destroys only the material.
    void DestoryInfo(bool onlyTexture, bool allowDestroyingAssetMaterial);

    std::string MaterialName;
    Ref<Material> LoadedMaterial;  // a copy of the stored material; null while it isn't loaded
    int32_t Index = -1;            // the material id; -1 until the path and bundle name below are set
    eState CurrentStatus = eState::None;
    eLoadType LoadType = eLoadType::Resources;
    std::string MaterialResourcesPath;
    std::string MaterialAssetBundleName;
    // Keeps the bundle open after a synchronous load, until the material is destroyed.
    std::shared_ptr<VtUtil::AssetBundleUse> bundleUse;
    // Whether VtUIAtlasMaterialMgr keeps an interface atlas loaded for this record.
    bool holdsAtlas = false;

private:
    std::map<int32_t, User> UserDic;
    int64_t UserZeroTime;  // UTC ticks
};
