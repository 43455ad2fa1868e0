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
    // The pool, created on first use; null once the application quits.
    static VtPrefabPool* Get();
    static bool IsInstancing() { return !Engine::IsQuitting() && m_Instance; }
    void Init() {}  // calling Get is enough

    // Whether returned copies are kept for reuse or destroyed.
    static bool UseSpawnPool() { return mUseSpawnPool; }
    static void SetUseSpawnPool(bool use);
    static inline bool UseCachingLoad = true;          // whether templates stay loaded
    static inline bool IsDestroyAllDespawned = false;  // whether to destroy unused copies before a field is loaded

    // A copy of an item's object, below a parent if there is one; null when there is no such item or template.
    Node* Spawn_FieldObjectForUI(Node* parent, int32_t Item_ID);
    // Like Spawn_FieldObjectForUI, for what grows on a farm.
    Node* Spawn_FarmObjectForUI(Node* parent, int32_t farmID);
    void Despawn_FieldObjectForUI(Node* fieldObj);
    void Despawn_FarmObjectForUI(Node* fieldObj) { Despawn_FieldObjectForUI(fieldObj); }
    // Both functions return all copies to the pool, those of items and those of farms.
    void DespawnAll_FieldObjectForUI();
    void DespawnAll_FarmObjectForUI() { DespawnAll_FieldObjectForUI(); }
    void DestroyAllDespawned() { FieldObjectForUI.DestroyAllDespawned(); }

    // Loads the templates of all items that can be placed, one a frame, and keeps them loaded.
    Routine ResourcesCashingProcess();

private:
    void OnCreated() override;
    Node* Spawn(Node* parent, int32_t id, const std::string& resId, eBundleNameType bundle, bool isFarm = false);
    static void MakeItemFunc_UI(Node& newItem);

    static inline Ref<VtPrefabPool> m_Instance;
    static inline bool mUseSpawnPool = true;
    VtUIPool FieldObjectForUI;
    std::unordered_map<int32_t, int32_t> kinds;  // the pool's kind number of each spawned object, by node id
};
