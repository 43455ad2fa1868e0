/*
 * Lends out copies of item and farm models for display in the UI, and takes them back for reuse.
 * Spawning loads a template if the pool has none for that kind, gets a copy from the pool, and
 * notes the kind under the node's id. Despawning needs that note to return the copy to the right
 * place. ResourcesCashingProcess can load the templates of placeable items beforehand.
 */
#include "game/startup/content/VtPrefabPool.h"

#include "core/scene/VtUtilTemplate.h"
#include "data/indexes/VtUtilItemTemplate.h"
#include "engine/physics/Collider.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/startup/content/VtUtilBundle.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Ref_ItemType.h"

DESCRIBE_EMPTY(VtPrefabPool, Component)

VtPrefabPool* VtPrefabPool::Get() {
    // No pool is created while the game quits, so callers must expect null.
    if (Engine::IsQuitting()) return nullptr;
    if (m_Instance) return m_Instance.Get();
    const std::string name = type.name;
    if (const Ref<Template> stored =
            VtUtil::ResourcesLoad<Template>("Singleton/" + name, eBundleNameType::Singleton_PrefabPool))
        m_Instance = stored->CopyAs(name).Get<VtPrefabPool>();
    // Also covers a stored template whose copy lacks this component.
    if (!m_Instance) m_Instance = Node::Create(name).Add<VtPrefabPool>();
    m_Instance->GetNode().KeepAcrossScenes();
    return m_Instance.Get();
}

void VtPrefabPool::OnCreated() {
    FieldObjectForUI.SetNodes(GetNode(), "UseNode", "UnUseNode");
    // Takes over a choice that was made before the pool existed.
    FieldObjectForUI.UseSpawnPool = mUseSpawnPool;
}

// Keeps the choice for a later pool and passes it to an existing one, without creating a pool.
void VtPrefabPool::SetUseSpawnPool(bool use) {
    mUseSpawnPool = use;
    if (m_Instance) m_Instance->FieldObjectForUI.UseSpawnPool = use;
}

Node* VtPrefabPool::Spawn_FieldObjectForUI(Node* parent, int32_t Item_ID) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(Item_ID, true);
    if (!item || item->ResId.empty()) return nullptr;
    // Only placeable items have a bundle of their own; others are loaded with None.
    const bool isPlaced = item->ItemType == Ref_ItemType::PLACEITEM;
    return Spawn(parent, Item_ID, item->ResId,
                 isPlaced ? VtUtil::GetFieldObjectTemplateBundleNameType(item) : eBundleNameType::None);
}

Node* VtPrefabPool::Spawn_FarmObjectForUI(Node* parent, int32_t farmID) {
    const Row<DBC_FarmData> farm = DBC_FarmData::GetData(farmID, true);
    return farm ? Spawn(parent, farmID, farm->ResId, eBundleNameType::FarmingObjs, true) : nullptr;
}

Node* VtPrefabPool::Spawn(Node* parent, int32_t id, const std::string& resId, eBundleNameType bundle, bool isFarm) {
    // Item 50 gets kind 50 and farm 50 gets kind -50, so they never share copies.
    const int32_t kind = isFarm ? -id : id;  // an item and a farm may have the same id
    Ref<Object> stored = FieldObjectForUI.GetPrefabGO<Component>(kind);
    if (!stored) stored = VtUtil::ResourcesLoad<Template>(resId, bundle, false, UseCachingLoad);
    Component* copy = FieldObjectForUI.UseItem<Component>(stored.Get(), glm::vec3(0), kind,
                                                          [](Component& made) { MakeItemFunc_UI(made.GetNode()); });
    if (!copy) return nullptr;
    Node& node = copy->GetNode();
    // Remember the signed kind, not `id`: the pool needs it to take the copy back.
    kinds[node.GetId()] = kind;
    VtFieldObject::SetSpawnedForUI(node, id);
    if (parent) node.SetParent(parent, false);
    return &node;
}

void VtPrefabPool::MakeItemFunc_UI(Node& newItem) {
    // Copies in the UI shouldn't take part in the physics of the field.
    for (Collider* collider : newItem.GetAllBelow<Collider>(true)) collider->SetEnabled(false);
    VtFieldObject::PrepareForUI(newItem);
}

void VtPrefabPool::Despawn_FieldObjectForUI(Node* fieldObj) {
    const auto kind = fieldObj ? kinds.find(fieldObj->GetId()) : kinds.end();
    // Ignores null, nodes from elsewhere and copies already returned, so a second call for the
    // same copy does nothing.
    if (kind == kinds.end()) return;
    // Read the kind before erasing, which makes the iterator invalid.
    const int32_t given = kind->second;
    kinds.erase(kind);
    FieldObjectForUI.UnUseItem(*fieldObj->Get<Component>(), given);
}

void VtPrefabPool::DespawnAll_FieldObjectForUI() {
    FieldObjectForUI.UnUseItemAll();
    // Forget the kinds too, or a later despawn would return a copy twice.
    kinds.clear();
}

Routine VtPrefabPool::ResourcesCashingProcess() {
    // Held for the whole routine, so that the bundles needn't be opened and closed for each item.
    const VtUtil::AssetBundleUse furnitures(eBundleNameType::furnitures), farmingObjs(eBundleNameType::FarmingObjs);
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        if (item->ItemType == Ref_ItemType::PLACEITEM)
            if (const auto bundle = VtUtil::GetFieldObjectTemplateBundleNameType(item); bundle != eBundleNameType::None)
                VtUtil::ResourcesCashing(item->ResId, bundle);
        // Spreads the work over one frame per row, placeable or not: 3000 rows take 3000 frames.
        co_await NextFrame();
    }
}
