/*
 * Keeps inactive objects ready and activates them on request. A popped clone leaves clonePool and
 * is available again only after a Push, while a named object stays in singlePool and is merely
 * switched on and off. The pool must be filled by init or by Push before the first Pop, since
 * Activate throws if it gets no object.
 */
#include "game/characters/PrefabObjectPool.h"

#include "engine/asset/Assets.h"

namespace {

Node& Activate(const Ref<Node>& object, glm::vec3 position, Node* parent) {
    if (!object) throw std::out_of_range("The pool has no such object");
    object->SetPosition(position);
    object->SetParent(parent);
    object->SetActive(true);
    return *object;
}

}  // namespace

void PrefabObjectPool::init() { type == PoolType::SINGLE_OBJECT ? initSingle() : initClone(); }

void PrefabObjectPool::initClone() {
    clonePool.clear();
    for (int32_t i = 0; sourceTemplate && i < poolSize; ++i) Push(sourceTemplate->Copy(defaultParent.Get()));
}

void PrefabObjectPool::initSingle() {
    singlePool.clear();
    if (PrefabPath.empty()) return;
    for (const Ref<Asset>& source : Assets::LoadAll(PrefabPath, Template::type))
        Push(source->name, static_cast<Template&>(*source).CopyAs(source->name, defaultParent.Get()));
}

Node& PrefabObjectPool::Pop(glm::vec3 position, Node* parent) {
    Ref<Node> clone;
    // Skips clones that were destroyed while they lay in the pool. The loop's step also removes
    // the clone that was just chosen, so it can't be handed out twice.
    for (; !clone && !clonePool.empty(); clonePool.pop_back()) clone = clonePool.back();
    return Activate(clone, position, parent);
}

Node& PrefabObjectPool::Pop(const std::string& key, glm::vec3 position, Node* parent) {
    const Ref<Node>* object = singlePool.Find(key);
    return Activate(object ? *object : nullptr, position, parent);
}

void PrefabObjectPool::Push(Node& obj) {
    obj.SetActive(false);
    clonePool.push_back(obj);
}

void PrefabObjectPool::Push(const std::string& key, Node& obj) {
    obj.SetActive(false);
    // An object that the pool already holds, under whatever key, just returns to its default
    // parent. This is the usual way back after a Pop by key.
    for (const auto& [name, held] : singlePool)
        if (held == &obj) return obj.SetParent(defaultParent.Get());
    if (!singlePool.Add(key, obj)) throw std::invalid_argument("The pool has another object named " + key);
}
