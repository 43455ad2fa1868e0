// How an atlas's material is loaded and unloaded. A large atlas loads its material when the first sprite shows it,
// and unloads the material some time after the last sprite is gone (see VtUIAtlasMaterialMgr).
#pragma once

#include "engine/gfx/Material.h"

struct VtUIAtlasMaterialInfo {
    enum class eDestroyType : int32_t {
        NoUse = 0,        // the material is always loaded
        DontDestroy = 1,  // loaded on first use, then kept
        AutoDestroy = 2   // destroyed after a while without users
    };
    enum class eLoadType : int32_t { Resources = 0, AssetBundle = 1 };

    VtUIAtlasMaterialInfo();

    std::string ShaderName;  // if not empty, replaces the loaded material's shader
    std::string MaterialResourcesPath;
    std::string MaterialAssetBundleName;
    eDestroyType MaterialDestroyType = eDestroyType::NoUse;
    eLoadType LoadType = eLoadType::Resources;
    Ref<Material> LoadedMaterial;  // a copy of `stored`
    Ref<Material> stored;
    int64_t UserZeroTime;  // when UserCount last fell to 0, on the device's clock in UTC

    int UserCount() const { return m_UserCount; }
    bool IsUserZero() const { return m_UserCount < 1; }
    double UserZeroElapsedSeconds() const;
    void Register() { ++m_UserCount; }
    void UnRegister();  // extra calls are ignored
    // Destroys the material and its texture assets. They are loaded again when the material is next used.
    void DestoryInfo();

private:
    int32_t m_UserCount = 0;
};
