// A pool for copies of small templates, such as balloons, flying rewards, indicators and popup list entries. A class
// that needs such copies has a pool as a member. The class chooses a number (`kind`) for each template.
//
//     pool.SetNodes(GetNode(), "UseNode", "UnUseNode");
//     VtUIBalloon* balloon = pool.UseItem<VtUIBalloon>(BalloonTemplate.Get(), place, kind);
//     pool.UnUseItem(*balloon, kind);
//
// Copies get the message "OnSpawned" when taken and "OnDespawned" when returned (see Messages).
#pragma once

#include "engine/asset/Template.h"

class VtUIPool {
public:
    // An off-screen position for unused items.
    static constexpr glm::vec3 UnUsedItemWorldPos{-1000, -1000, -1000};

    Ref<Node> m_ItemUseNode, m_ItemUnUnseNode;  // the parents of the copies in use and of the unused copies
    bool UseSpawnPool = true;                   // if false, unused copies are destroyed

    // Looks up two children of `owner` by name, and keeps them as m_ItemUseNode and m_ItemUnUnseNode. Creates missing
    // children.
    void SetNodes(Node& owner, std::string_view useNode, std::string_view unUseNode);

    // Places a copy of a template under m_ItemUseNode, and returns the copy's component T. Returns null if the template
    // has no T. All copies of one kind are made from the first `source`. `make` is called only for new copies, not for
    // reused ones.
    template <class T>
    T* UseItem(Object* source, glm::vec3 localPos, int kind, const std::function<void(T&)>& make = {}) {
        bool isNew = false;
        Node* node = Take(T::type, source, kind, [](const Node& at) { return at.Get<T>() != nullptr; }, isNew);
        if (!node) return nullptr;
        const Ref<T> item = node->Get<T>();
        if (isNew && make) make(*item);
        Show(T::type, kind, *node, localPos);
        return item.Get();
    }
    // Puts a copy back into the pool. `kind` must be the same as in UseItem; otherwise returns false.
    template <class T>
    bool UnUseItem(T& item, int kind) {
        return GiveBack(T::type, kind, item.GetNode());
    }
    template <class T>
    void UnUseItemAll(int kind) {
        if (PoolData* pool = GetPoolData(T::type, kind)) GiveBackAll(*pool);
    }
    void UnUseItemAll();
    // Destroys the unused copies. If no copies of a kind are left, the kind can get a new template.
    void DestroyAllDespawned();

    template <class T>
    Object* GetPrefabGO(int kind) const {
        const PoolData* pool = GetPoolData(T::type, kind);
        return pool ? pool->PrefabGO.Get() : nullptr;
    }
    template <class T>
    int GetUsedCount(int kind) const {
        const PoolData* pool = GetPoolData(T::type, kind);
        return pool ? int(pool->Used.size()) : 0;
    }
    template <class T>
    int GetUsedCount() const {
        int count = 0;
        if (const Kinds* kinds = mTypeDic.Find(&T::type))
            for (const auto& [kind, pool] : *kinds) count += int(pool.Used.size());
        return count;
    }
    template <class T>
    std::vector<T*> GetUsedItems() const {
        std::vector<T*> items;
        if (const Kinds* kinds = mTypeDic.Find(&T::type))
            for (const auto& [kind, pool] : *kinds)
                for (const Ref<Node>& node : pool.Used)
                    if (T* item = node ? node->Get<T>() : nullptr) items.push_back(item);
        return items;
    }

private:
    struct PoolData {
        Ref<Object> PrefabGO;
        std::vector<Ref<Node>> Used, Remain;
    };
    using Kinds = Dict<int, PoolData>;

    const PoolData* GetPoolData(const Type& type, int kind) const {
        const Kinds* kinds = mTypeDic.Find(&type);
        return kinds ? kinds->Find(kind) : nullptr;
    }
    PoolData* GetPoolData(const Type& type, int kind) {
        return const_cast<PoolData*>(static_cast<const VtUIPool*>(this)->GetPoolData(type, kind));
    }
    Node* Take(const Type& type, Object* source, int kind, bool (*fits)(const Node&), bool& isNew);
    void Show(const Type& type, int kind, Node& node, glm::vec3 localPos);
    bool GiveBack(const Type& type, int kind, Node& node);
    void GiveBackAll(PoolData& pool);
    void Park(PoolData& pool, const Ref<Node>& node);

    Dict<const Type*, Kinds> mTypeDic;
};
