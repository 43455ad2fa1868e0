// Copies of furniture and farm objects for windows: previews of items, entries of lists. They can't be touched and do
// nothing by themselves. Given back, they wait for their next use.
//
//     Node* chair = VtPrefabPool::Get()->Spawn_FieldObjectForUI(&slot, itemId);
//     VtPrefabPool::Get()->Despawn_FieldObjectForUI(chair);
#pragma once

#include "core/Singleton.h"
#include "ui/widgets/VtUIPool.h"

enum class eBundleNameType : int32_t;

class VtPrefabPool final : public Component {
    CLASS_TYPE(VtPrefabPool)

public:
    // The pool, made when first asked for; null once the application quits.
    static VtPrefabPool* Get();
    static bool IsInstancing() { return !Engine::IsQuitting() && m_Instance; }
    void Init() {}  // to ask for the pool is enough

    // Whether copies wait for their next use. Otherwise they are destroyed when they are given back.
    static bool UseSpawnPool() { return mUseSpawnPool; }
    static void SetUseSpawnPool(bool use);
    static inline bool UseCachingLoad = true;          // templates stay loaded
    static inline bool IsDestroyAllDespawned = false;  // waiting copies go before a field is loaded

    // A copy of an item's object, below a parent if there is one; null when there is no such item or template.
    Node* Spawn_FieldObjectForUI(Node* parent, int32_t Item_ID);
    // The same of what grows on a farm.
    Node* Spawn_FarmObjectForUI(Node* parent, int32_t farmID);
    void Despawn_FieldObjectForUI(Node* fieldObj);
    void Despawn_FarmObjectForUI(Node* fieldObj) { Despawn_FieldObjectForUI(fieldObj); }
    // Both take back all copies, of items and of farms.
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
    std::unordered_map<int32_t, int32_t> kinds;  // under which the pool lent each object
};
