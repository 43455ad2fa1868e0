// Lends out copies of templates and takes them back for the next user: field objects, effects, sounds, balloons.
// A copy is told "OnSpawned" when it is lent and "OnDespawned" when it is taken back (see Messages). From then on
// every Ref that its user took reads as none.
//
// What parts of a copy keep of each other they take in OnCreated, once for all users, or in "OnSpawned" for one.
#pragma once

#include "engine/asset/Template.h"

// How many copies of a template there may be at a time; 0 for any number.
struct PoolKind {
    Ref<Template> source;
    int32_t limit = 0;
    RECORD_TYPE(PoolKind)
};

class ObjectPool final : public Component {
    CLASS_TYPE(ObjectPool)

public:
    // Makes a template known by its name, as the first spawn does. Objects of the scene can be templates, too.
    void Add(Object& source);
    // Whether copies can be spawned by this name.
    bool Has(std::string_view name) const { return FindSource(name) != nullptr; }

    // An active copy under a parent, or under the pool's own object, at the pose that the template names or at one in
    // the world. Null without a template, for an unknown name, and when all copies that there may be are in use.
    Node* Spawn(Object* source, Node* parent = nullptr) { return Lend(source, nullptr, parent); }
    Node* Spawn(Object* source, const glm::vec3& position, const glm::quat& rotation, Node* parent = nullptr);
    Node* Spawn(std::string_view name, Node* parent = nullptr) { return Spawn(FindSource(name), parent); }
    Node* Spawn(std::string_view name, const glm::vec3& position, const glm::quat& rotation, Node* parent = nullptr) {
        return Spawn(FindSource(name), position, rotation, parent);
    }

    // Switches a copy off and keeps it for its next user. False when it isn't in use or not of this pool.
    bool Despawn(Node& copy);
    void DespawnAll();
    // Destroys the copies that nobody uses.
    void DestroyIdle();
    int CountUsed() const;

    // The templates that are known from the start, with their limits.
    List<PoolKind> kinds;

private:
    struct Copy {
        Ref<Node> node;
        int32_t source;             // the template's number
        glm::vec3 position, scale;  // as the template has them
        glm::quat rotation;
    };
    struct Pose {
        glm::vec3 position;
        glm::quat rotation;
    };
    Object* FindSource(std::string_view name) const;
    Node* Lend(Object* source, const Pose* pose, Node* parent);
    void Park(Copy copy);

    std::vector<Ref<Object>> sources;                     // in the order in which they became known
    std::unordered_map<int32_t, std::vector<Copy>> idle;  // by the template's number
    Dict<int32_t, Copy> used;                             // by the copy's own number
};
