/*
 * Lends out copies of templates and takes them back, with one record for each pair of component
 * type and kind. A request runs through Take, which finds or makes a node, and then Show, which
 * places it and lists it as used. A return runs through GiveBack or GiveBackAll to Park. SetNodes
 * supplies the two parents between which the copies move.
 */
#include "ui/widgets/VtUIPool.h"

#include "core/diagnostics/VtDebug.h"
#include "engine/asset/Messages.h"
#include "ui/widgets/VtUtilUI.h"

static void ResetPose(Node& node) {
    node.SetLocalPosition(glm::vec3(0));
    node.SetLocalRotation(glm::quat(1, 0, 0, 0));
    node.SetLocalScale(glm::vec3(1));
}

void VtUIPool::SetNodes(Node& owner, std::string_view useNode, std::string_view unUseNode) {
    m_ItemUseNode = VtUtil::FindChildOrMake(owner, useNode, true);
    m_ItemUnUnseNode = VtUtil::FindChildOrMake(owner, unUseNode, true);
    m_ItemUnUnseNode->SetPosition(UnUsedItemWorldPos);
}

// Takes an unused copy from the pool, or creates a new copy.
Node* VtUIPool::Take(const Type& type, Object* source, int kind, bool (*fits)(const Node&), bool& isNew) {
    if (!source) return nullptr;
    PoolData& pool = mTypeDic[&type][kind];
    // The first source stays in force: a later call with another source still gets copies of this
    // one, until DestroyAllDespawned removes the kind.
    if (!pool.PrefabGO) pool.PrefabGO = source;
    while (UseSpawnPool && !pool.Remain.empty()) {
        // The copy parked longest is tried first. One that was destroyed meanwhile, or has lost
        // its component, drops out of the list and the next is tried.
        const Ref<Node> parked = pool.Remain.front();
        pool.Remain.erase(pool.Remain.begin());
        if (parked && fits(*parked)) return parked.Get();
    }
    Node* made = CopyObject(pool.PrefabGO.Get(), m_ItemUseNode ? m_ItemUseNode.Get() : m_ItemUnUnseNode.Get());
    if (made && !fits(*made)) {
        VtDebug::LogError(eVtDebug::UI, made, "VtUIPool.MakeItem: '{0}' has no {1}", made->name, type.name);
        made->DestroyNow();
        return nullptr;
    }
    isNew = true;
    if (!made) return nullptr;
    made->SetActive(true);
    ResetPose(*made);
    return made;
}

void VtUIPool::Show(const Type& type, int kind, Node& node, glm::vec3 localPos) {
    if (m_ItemUseNode) node.SetParent(m_ItemUseNode.Get(), false);
    ResetPose(node);
    node.SetLocalPosition(localPos);
    mTypeDic[&type][kind].Used.push_back(node);
    node.SetActive(true);
    // Sent last, so that handlers find the copy placed, active and listed as used.
    Messages::SendBelow(node, "OnSpawned");
}

bool VtUIPool::GiveBack(const Type& type, int kind, Node& node) {
    PoolData* pool = GetPoolData(type, kind);
    if (!pool) return false;
    const auto found = std::find(pool->Used.begin(), pool->Used.end(), &node);
    // A copy that is returned twice, or under the wrong kind, isn't in this list, so it can't be
    // parked a second time.
    if (found == pool->Used.end()) return false;
    pool->Used.erase(found);
    Park(*pool, node);
    return true;
}

void VtUIPool::Park(PoolData& pool, const Ref<Node>& node) {
    if (!node) return;
    if (m_ItemUnUnseNode) node->SetParent(m_ItemUnUnseNode.Get(), false);
    Messages::SendBelow(*node, "OnDespawned");
    if (!node) return;  // it destroyed itself
    node->SetActive(false);
    ResetPose(*node);
    if (UseSpawnPool)
        pool.Remain.push_back(node);
    else
        node->Destroy();
}

void VtUIPool::GiveBackAll(PoolData& pool) {
    // The exchange empties Used first. Handlers of "OnDespawned" that take or return copies then
    // change the new list, not the one in this loop.
    for (const Ref<Node>& node : std::exchange(pool.Used, {})) Park(pool, node);
}

void VtUIPool::UnUseItemAll() {
    for (auto& [type, kinds] : mTypeDic)
        for (auto& [kind, pool] : kinds) GiveBackAll(pool);
}

void VtUIPool::DestroyAllDespawned() {
    for (auto& [type, kinds] : mTypeDic) {
        // The kinds are removed after the inner loop, so that the dictionary doesn't change while
        // it is iterated.
        std::vector<int> unused;
        for (auto& [kind, pool] : kinds) {
            for (const Ref<Node>& node : std::exchange(pool.Remain, {}))
                if (node) node->Destroy();
            // A kind with copies in use keeps its record, because GiveBack needs it to find them.
            if (pool.Used.empty()) unused.push_back(kind);
        }
        for (int kind : unused) kinds.Remove(kind);
    }
}
