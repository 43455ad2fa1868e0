// A small pool, independent of the field's ObjectPoolManager. It holds a stack of clones of one template, or one
// instance of each of several templates, by name.
#pragma once

#include "engine/asset/Template.h"

class PrefabObjectPool {
public:
    enum class PoolType : int32_t { CLONE_OBJECT = 0, SINGLE_OBJECT = 1 };

    // Fills the pool as its `type` says. The instances begin inactive, as children of defaultParent.
    void init();
    void initClone();
    // Throws std::invalid_argument when two templates have one name.
    void initSingle();

    // Without a key, takes a clone out of the pool. With a key, returns the instance of that name, which stays in the
    // pool. Either is activated. Throws std::out_of_range when there is none.
    Node& Pop(glm::vec3 position = {}) { return Pop(position, defaultParent.Get()); }
    Node& Pop(glm::vec3 position, Node* parent);
    Node& Pop(const std::string& key) { return Pop(key, {}, nullptr); }
    Node& Pop(const std::string& key, glm::vec3 position) { return Pop(key, position, defaultParent.Get()); }
    Node& Pop(const std::string& key, glm::vec3 position, Node* parent);

    // Deactivates an object and puts it into the pool. Throws std::invalid_argument when another one has its name.
    void Push(Node& obj);
    void Push(const std::string& key, Node& obj);

    PoolType type = PoolType::SINGLE_OBJECT;
    Ref<Template> sourceTemplate;  // what a CLONE pool clones
    int32_t poolSize = 10;
    std::string PrefabPath;  // the folder of the built-in templates for a SINGLE_OBJECT pool
    Ref<Node> defaultParent;

private:
    std::vector<Ref<Node>> clonePool;
    Dict<std::string, Ref<Node>> singlePool;
};
