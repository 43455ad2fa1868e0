// A small pool of objects, independent of the field's ObjectPoolManager. A CLONE_OBJECT pool holds clones of one
// template. A SINGLE_OBJECT pool holds one object for each template in a folder, and finds it by the template's name.
#pragma once

#include "engine/asset/Template.h"

class PrefabObjectPool {
public:
    enum class PoolType : int32_t { CLONE_OBJECT = 0, SINGLE_OBJECT = 1 };

    // Fills the pool as its `type` says. The instances begin inactive, as children of defaultParent.
    void init();
    void initClone();
    // Throws std::invalid_argument if two templates have the same name.
    void initSingle();

    // Activates an object and returns it. Without a key, takes a clone out of the pool. With a key, the object stays in
    // the pool, so the next call with this key returns the same object. Throws std::out_of_range if no object is found.
    Node& Pop(glm::vec3 position = {}) { return Pop(position, defaultParent.Get()); }
    Node& Pop(glm::vec3 position, Node* parent);
    Node& Pop(const std::string& key) { return Pop(key, {}, nullptr); }
    Node& Pop(const std::string& key, glm::vec3 position) { return Pop(key, position, defaultParent.Get()); }
    Node& Pop(const std::string& key, glm::vec3 position, Node* parent);

    // Deactivates an object and puts it into the pool. Throws std::invalid_argument if another object has the same key.
    void Push(Node& obj);
    void Push(const std::string& key, Node& obj);

    PoolType type = PoolType::SINGLE_OBJECT;
    Ref<Template> sourceTemplate;  // what a CLONE pool clones
    int32_t poolSize = 10;
    std::string PrefabPath;  // the folder whose built-in templates fill a SINGLE_OBJECT pool
    Ref<Node> defaultParent;

private:
    std::vector<Ref<Node>> clonePool;
    Dict<std::string, Ref<Node>> singlePool;
};
