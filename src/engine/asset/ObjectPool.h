// A pool of template instances, such as effects and sounds. An instance gets the message "OnSpawned" when it is
// spawned and "OnDespawned" when it is returned. Inactive nodes get neither message.
//
// When an instance is returned, all Refs to it that were taken since the spawn become null. Refs taken in OnCreated are
// kept, so a component should find the other parts of its instance in OnCreated.
#pragma once

#include "engine/asset/Template.h"

// A template, and how many of its instances may be in use at once; 0 for no limit.
struct PoolKind {
    Ref<Template> source;
    int32_t limit = 0;
    RECORD_TYPE(PoolKind)
};

class ObjectPool final : public Component {
    CLASS_TYPE(ObjectPool)

public:
    // Registers a template or a scene node, so that it can be spawned by name. Spawn(Object*) registers it, too.
    void Add(Object& source);
    // Whether copies can be spawned by this name.
    bool Has(std::string_view name) const { return FindSource(name) != nullptr; }

    // Returns an active instance of a template, or null if the template is unknown or its limit is reached. The default
    // parent is the pool's node. `position` and `rotation` are in world space. `prepare` is called before the instance
    // becomes active.
    Node* Spawn(Object* source, Node* parent = nullptr) { return Lend(source, nullptr, parent, {}); }
    Node* Spawn(Object* source, const glm::vec3& position, const glm::quat& rotation, Node* parent = nullptr,
                const PrepareCopy& prepare = {});
    Node* Spawn(std::string_view name, Node* parent = nullptr) { return Spawn(FindSource(name), parent); }
    Node* Spawn(std::string_view name, const glm::vec3& position, const glm::quat& rotation, Node* parent = nullptr,
                const PrepareCopy& prepare = {}) {
        return Spawn(FindSource(name), position, rotation, parent, prepare);
    }

    // Deactivates an instance and returns it to the pool. False if it is not in use or not from this pool.
    bool Despawn(Node& copy);
    void DespawnAll();
    // Destroys the unused instances.
    void DestroyIdle();
    int CountUsed() const;

    // The templates that are registered from the start, and how many instances of each may be in use at the same time.
    List<PoolKind> kinds;

private:
    struct Copy {
        Ref<Node> node;
        int32_t source;             // the template's id
        glm::vec3 position, scale;  // the template's pose, which every spawn restores
        glm::quat rotation;
    };
    struct Pose {
        glm::vec3 position;
        glm::quat rotation;
    };
    Object* FindSource(std::string_view name) const;
    Node* Lend(Object* source, const Pose* pose, Node* parent, const PrepareCopy& prepare);
    bool IsAtLimit(const Object& source);
    void Park(Copy copy);

    std::vector<Ref<Object>> sources;                     // in order of registration
    std::unordered_map<int32_t, std::vector<Copy>> idle;  // by template id
    Dict<int32_t, Copy> used;                             // by instance id
};
