// A pool of the furniture and farm objects that windows of the interface show, for example in item previews and lists.
// The copies are inert and can't be touched.
//
//     Node* chair = VtPrefabPool::Get()->Spawn_FieldObjectForUI(&slot, itemId);
//     VtPrefabPool::Get()->Despawn_FieldObjectForUI(chair);
#pragma once

#include "core/state/Singleton.h"
#include "ui/widgets/VtUIPool.h"

enum class eBundleNameType : int32_t;

class VtPrefabPool final : public Component {
    CLASS_TYPE(VtPrefabPool)

public:
    // The pool. It is created on first use. Null while the application quits.
    static VtPrefabPool* Get();
    static bool IsInstancing() { return !Engine::IsQuitting() && m_Instance; }
    void Init() {}  // does nothing, because Get already creates the pool

    // Whether copies that are returned to the pool are kept for reuse. Otherwise, they are destroyed.
    static bool UseSpawnPool() { return mUseSpawnPool; }
    static void SetUseSpawnPool(bool use);
    static inline bool UseCachingLoad = true;          // whether templates stay loaded
    static inline bool IsDestroyAllDespawned = false;  // whether to destroy unused copies before a field is loaded

    // Spawns a copy of an item's object below `parent`, which may be null. Returns null if the item has no template.
    Node* Spawn_FieldObjectForUI(Node* parent, int32_t Item_ID);
    // Like Spawn_FieldObjectForUI, but for a crop.
    Node* Spawn_FarmObjectForUI(Node* parent, int32_t farmID);
    void Despawn_FieldObjectForUI(Node* fieldObj);
    void Despawn_FarmObjectForUI(Node* fieldObj) { Despawn_FieldObjectForUI(fieldObj); }
    // Return all copies to the pool. The two functions do the same.
    void DespawnAll_FieldObjectForUI();
    void DespawnAll_FarmObjectForUI() { DespawnAll_FieldObjectForUI(); }
    void DestroyAllDespawned() { FieldObjectForUI.DestroyAllDespawned(); }

    // Preloads the templates of all items that can be placed. This takes a frame for each item in the item table.
    Routine ResourcesCashingProcess();

private:
    void OnCreated() override;
    Node* Spawn(Node* parent, int32_t id, const std::string& resId, eBundleNameType bundle, bool isFarm = false);
    static void MakeItemFunc_UI(Node& newItem);

    static inline Ref<VtPrefabPool> m_Instance;
    static inline bool mUseSpawnPool = true;
    VtUIPool FieldObjectForUI;
    std::unordered_map<int32_t, int32_t> kinds;  // maps each copy's node id to the copy's kind in FieldObjectForUI
};
