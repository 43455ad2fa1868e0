// Copies of furniture and farm objects for windows: previews of items, entries of lists. They can't be touched and do
// nothing by themselves. Given back, they wait for their next use.
//
//     Node* chair = VtPrefabPool::Get()->Spawn_FieldObjectForUI(&slot, itemId);
//     VtPrefabPool::Get()->Despawn_FieldObjectForUI(chair);
#pragma once

#include "core/Singleton.h"
#include "data/Neighbour.h"
#include "ui/widgets/VtUIPool.h"

enum class eBundleNameType : int32_t;

// What the pool needs of the rooms of the field, which know what a field object is made of.
class FieldObjectsForUI : public Neighbour<FieldObjectsForUI> {
public:
    // Quiets a new copy: its sprites keep their own bounds, those that only add light are off, and so are the
    // controllers of its actions.
    virtual void MakeItemFunc_UI(Node& newItem) = 0;
    // Tells a field object that a window shows it, and under which id (SpawnUI_ItemID).
    virtual void SetSpawnedForUI(Node& item, int32_t id) = 0;
};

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
