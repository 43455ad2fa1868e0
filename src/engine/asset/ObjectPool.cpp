/*
 * Lends copies of templates and nodes, and takes them back for reuse. A copy is listed in `used`
 * under its own id while it is lent, and in `idle` under its source's id while it waits. Lend
 * prefers an idle copy and makes a new one only if there is none; Park moves a copy back. Handlers
 * run in between and may call the pool again, so the lists are updated before or apart from those
 * calls.
 */
#include "engine/asset/ObjectPool.h"

#include <bit>

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"

DESCRIBE(PoolKind, void, FIELD(source), FIELD(limit))
DESCRIBE(ObjectPool, Component, FIELD(kinds))

namespace {

const std::string* NameOf(const Object* source) {
    if (!source) return nullptr;
    if (source->GetType().Is(Node::type)) return &static_cast<const Node*>(source)->name;
    return source->GetType().Is(Asset::type) ? &static_cast<const Asset*>(source)->name : nullptr;
}

// Calls `visit` for an object, everything below it and all their components.
template <class F>
void ForEachPart(Node& node, const F& visit) {
    visit(node);
    for (Component* component : node.GetComponents()) visit(*component);
    for (Node* child : node.GetChildren()) ForEachPart(*child, visit);
}

}  // namespace

void ObjectPool::Add(Object& source) {
    std::erase(sources, nullptr);
    if (std::find(sources.begin(), sources.end(), &source) == sources.end()) sources.push_back(source);
}

// Registered sources come before `kinds`, and the first match wins if two have the same name.
Object* ObjectPool::FindSource(std::string_view name) const {
    auto isNamed = [name](const Object* source) {
        const std::string* has = NameOf(source);
        return has && *has == name;
    };
    for (const Ref<Object>& source : sources)
        if (isNamed(source.Get())) return source.Get();
    for (const PoolKind& kind : kinds)
        if (isNamed(kind.source.Get())) return kind.source.Get();
    return nullptr;
}

Node* ObjectPool::Spawn(Object* source, const glm::vec3& position, const glm::quat& rotation, Node* parent,
                        const PrepareCopy& prepare) {
    const Pose pose{position, rotation};
    return Lend(source, &pose, parent, prepare);
}

Node* ObjectPool::Lend(Object* source, const Pose* pose, Node* parent, const PrepareCopy& prepare) {
    if (!source) return nullptr;
    Add(*source);
    if (!parent) parent = &GetNode();
    auto place = [pose](Node& node) {
        if (!pose) return;
        node.SetPosition(pose->position);
        node.SetRotation(pose->rotation);
    };

    std::vector<Copy>& spare = idle[source->GetId()];
    while (!spare.empty()) {
        Copy copy = std::move(spare.back());
        spare.pop_back();
        if (!copy.node) continue;  // other code has destroyed the instance
        Node& node = *copy.node;
        node.SetParent(parent, false);
        node.SetLocalPosition(copy.position);
        node.SetLocalRotation(copy.rotation);
        node.SetLocalScale(copy.scale);
        // Comes after the template's own pose is restored, so that a requested position and
        // rotation replace it. The scale stays the template's.
        place(node);
        // The copy is entered before OnSpawned is sent, so a handler can already despawn its own
        // instance.
        used.Set(node.GetId(), std::move(copy));
        ForEachPart(node, [](Object& part) { part.Lend(); });
        if (prepare) prepare(node);
        node.SetActive(true);
        Messages::SendBelow(node, "OnSpawned");
        return &node;
    }

    // Only a new copy needs this check. With a limit of 3 and three copies lent, the fourth spawn
    // returns null until one is returned or destroyed.
    if (IsAtLimit(*source)) return nullptr;
    Copy copy{.source = source->GetId()};
    Node* node = CopyObject(source, parent, [&](Node& made) {
        copy.node = made;
        // The pose is recorded before `place` and `prepare` can change it, since later spawns
        // restore it.
        copy.position = made.GetLocalPosition();
        copy.rotation = made.GetLocalRotation();
        copy.scale = made.GetLocalScale();
        place(made);
        if (prepare) prepare(made);
    });
    if (!node) return nullptr;
    node->SetActive(true);
    used.Set(node->GetId(), std::move(copy));
    ForEachPart(*node, [](Object& part) { part.Lend(); });
    Messages::SendBelow(*node, "OnSpawned");
    return node;
}

// Whether a template's limit is reached. Also removes destroyed instances from `used`.
bool ObjectPool::IsAtLimit(const Object& source) {
    const auto kind =
        std::find_if(kinds.begin(), kinds.end(), [&](const PoolKind& k) { return k.source.Get() == &source; });
    const int32_t limit = kind == kinds.end() ? 0 : kind->limit;
    // Without a limit, destroyed instances are removed only when `used` has 1, 2, 4, 8... entries. This saves time.
    if (limit <= 0 && !std::has_single_bit(size_t(used.size()))) return false;

    int lent = 0;
    // The ids are collected first, because removing entries inside the loop would disturb the
    // iteration.
    std::vector<int32_t> gone;  // instances that were destroyed outside the pool
    for (auto& [id, copy] : used) {
        if (!copy.node)
            gone.push_back(id);
        else if (copy.source == source.GetId())
            ++lent;
    }
    for (int32_t id : gone) used.Remove(id);
    return limit > 0 && lent >= limit;
}

bool ObjectPool::Despawn(Node& node) {
    Copy* found = used.Find(node.GetId());
    if (!found || !found->node) return false;
    // The entry leaves `used` before any handler runs. If an OnDespawned handler despawns the same
    // instance again, that call finds nothing and returns false.
    Copy copy = std::move(*found);
    used.Remove(node.GetId());
    Park(std::move(copy));
    return true;
}

void ObjectPool::Park(Copy copy) {
    Node& node = *copy.node;
    // Must come before SetActive(false), since messages skip inactive nodes.
    Messages::SendBelow(node, "OnDespawned");
    if (!copy.node) return;  // the instance destroyed itself
    node.SetActive(false);
    node.SetParent(&GetNode(), false);
    ForEachPart(node, [](Object& part) { part.TakeBack(); });
    idle[copy.source].push_back(std::move(copy));
}

void ObjectPool::DespawnAll() {
    // Takes the whole list out first. Handlers that spawn during the loop fill the new, empty
    // `used`, and their instances stay lent.
    Dict<int32_t, Copy> all = std::exchange(used, {});
    for (auto& [id, copy] : all)
        if (copy.node) Park(std::move(copy));
}

void ObjectPool::DestroyIdle() {
    for (auto& [source, copies] : std::exchange(idle, {}))
        for (Copy& copy : copies)
            if (copy.node) copy.node->Destroy();
}

int ObjectPool::CountUsed() const {
    // `used` can still hold entries of destroyed instances, so its size would be too high.
    return int(std::count_if(used.begin(), used.end(), [](auto& entry) { return bool(entry.second.node); }));
}
