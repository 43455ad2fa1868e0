// Loads materials that are stored outside their sprite collections. A material that has had no users for a while is
// unloaded. With LoadType::Async, which the live service uses, materials are loaded in the background. With
// LoadType::Normal, Register loads them at once.
#pragma once

#include "engine/scene/Component.h"

class IKit2dMaterialUser;
class kit2dSpriteCollectionData;
class Material;
class VtKit2dMaterialInfo;

class VtKit2dMaterialMgr final : public Component {
    CLASS_TYPE(VtKit2dMaterialMgr)

public:
    enum class eLoadType : int32_t { Normal = 0, Async = 1 };

    // Returns the manager, and creates it on first use. Returns null while the application quits.
    static VtKit2dMaterialMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // Loads a material if it isn't loaded yet. If LoadType is Async, loads it in the background, and then notifies all
    // its users. Otherwise loads it at once, and notifies only `user`, and only if callOnLoaded is true.
    static void Register(kit2dSpriteCollectionData& collection, int materialId, IKit2dMaterialUser* user,
                         bool callOnLoaded);

    // Unloads unused materials. With chekUnloadWaitSeconds, only those that have been unused for UnLoadWaitSeconds.
    static void UnLoadProcess(bool chekUnloadWaitSeconds);
    // Unloads the unused materials of a collection at once, even if UnLoadWaitSeconds is below 0.
    static void UnLoadCollection(std::string_view name);

    // Frees the textures of all materials, so that the device's picture chooser has enough memory.
    // The sprites are blank until ForceReLoadingAll is called.
    static Routine _ForceUnLoadAll();
    static void ForceReLoadingAll();

    // Forgets all collections and the queue. Doesn't interrupt loading that has already begun.
    static void ClearAll();

    // A plain white material, for looking at the shapes of meshes.
    static Ref<Material> GetTestWhiteMaterial();

    // Set at start-up from the application's options.
    static inline eLoadType LoadType = eLoadType::Normal;
    static inline int32_t RawAsyncLoadingCount = 3;  // the maximum number of loads at a time
    static inline float UnLoadWaitSeconds = 1;       // if below 0, only UnLoadCollection unloads materials
    static inline bool AllowMaterialForceUnLoad = false;
    static inline bool AllowDestroyAssetMaterial = true;
    static inline bool UseLowTexture = false;
    // While this is false, hidden sprites keep their materials.
    static inline bool IsAllowUnRegister = true;

    static int CurrentAsyncLoadCount() { return int(LoadingBundleNames.size()); }
    // Whether any material is being loaded or is in the queue.
    static bool IsLoading() { return CurrentAsyncLoadCount() > 0 || !AsyncLoadWaitInfos.empty(); }

protected:
    void OnFrame() override;
    void OnQuit() override { m_Instance = nullptr; }

private:
    // Refers to a material's record. Info() returns null if the collection no longer exists.
    struct Page {
        Ref<kit2dSpriteCollectionData> collection;
        int materialId = 0;
        VtKit2dMaterialInfo* Info() const;
    };
    class RunningLoad;

    static std::vector<Page> FindPages(bool (*isWanted)(const VtKit2dMaterialInfo&));
    static void UnLoad(const Page& page);
    static Ref<Material> LoadNow(const VtKit2dMaterialInfo& info);
    static Routine _Load(Page page);
    static bool Install(const Page& page, const Ref<Material>& stored);
    void RunAsyncLoad();
    static std::optional<Page> GetNextAsyncLoadWaitInfo();
    static Routine _MaterialAsyncLoad(Page page);
    static Routine _ForceReLoadingAll();

    static constexpr size_t ForceUnLoadDivisionCount = 5;  // _ForceUnLoadAll takes about this many frames

    static Ref<VtKit2dMaterialMgr> m_Instance;
    static std::map<int32_t, Ref<kit2dSpriteCollectionData>> LoadInfoDic;  // maps ids to the collections used so far
    static std::vector<Page> AsyncLoadWaitInfos;
    static inline std::set<std::string> LoadingBundleNames;
    static inline int generation = 0;  // incremented by ClearAll
};
