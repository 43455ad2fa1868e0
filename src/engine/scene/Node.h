// An object of the scene: a name, a place in the tree, a pose, and components.
//
//     Node& tree = Node::Create("Tree", &garden);
//     tree.SetPosition({2, 0, 0});
//     tree.Add<SpriteRenderer>().SetSprite("tree_big");
//
// Poses: y points up, rotations are unit quaternions, and scales may be negative (mirrored).
#pragma once

#include "engine/scene/Component.h"

class Node final : public Object {
public:
    using DescribedAs = Node;
    struct Description;
    static const Type type;
    const Type& GetType() const override { return type; }

    // Makes an active object below a parent. Without a parent, the object is at the top of the current scene.
    static Node& Create(std::string name, Node* parent = nullptr);
    // Makes an inactive object, so that components can be set up before any of their hooks runs.
    static Node& CreateInactive(std::string name, Node* parent = nullptr);
    ~Node() override;

    std::string name;
    std::string tag;

    // Destroy takes effect at the end of the frame, and the subtree is unchanged until then. DestroyNow is immediate.
    void Destroy();
    void DestroyNow();
    bool IsDestroyed() const { return destroyed; }
    // Moves the object to the root and keeps it when another scene is loaded.
    void KeepAcrossScenes();
    bool IsKeptAcrossScenes() const;

    // The place in the tree.
    Node* GetParent() const { return parent; }
    Node& GetRoot();
    const std::vector<Node*>& GetChildren() const { return children; }
    // Reparents the object, keeping either its world pose or its local pose. If `newParent` is null, the object has no
    // parent afterwards.
    void SetParent(Node* newParent, bool keepWorldPose = true);
    int GetIndex() const;
    void SetIndex(int index);
    bool IsBelow(const Node& other) const;  // also true for the object itself
    // Finds an object, active or not, by its path below this object, such as "Title" or "Panel/Title". May be null.
    Node* Find(std::string_view path) const;
    // Finds the first object with this name anywhere below, depth first. May be null.
    Node* FindDeep(std::string_view name) const;

    // IsActive is the object's own flag; IsActiveInScene also requires all its ancestors to be active.
    bool IsActive() const { return active; }
    bool IsActiveInScene() const { return activeInScene; }
    void SetActive(bool on);

    // A number from 0 to 31 that cameras and touches filter by. See Layers for the names.
    int GetLayer() const { return layer; }
    void SetLayer(int number, bool allBelow = false);

    // Components. Lookups match a class, a base class or an interface, and return the first match.
    template <class T>
    T& Add() {
        return static_cast<T&>(Adopt(Make<T>()));
    }
    Component* Add(const Type& componentType);  // null if the type is not a constructible component
    template <class T>
    T* Get() const {
        for (Component* component : components)
            if (T* found = As<T>(component)) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    // The component on this object or, if it has none, on the nearest object above.
    template <class T>
    T* GetAbove() const {
        for (const Node* at = this; at; at = at->parent)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }
    // The first component on this object or below it, depth first.
    template <class T>
    T* GetBelow(bool inactiveToo = false) const {
        if (!inactiveToo && !activeInScene) return nullptr;
        if (T* found = Get<T>()) return found;
        for (Node* child : children)
            if (T* found = child->GetBelow<T>(inactiveToo)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllBelow(bool inactiveToo = false) const {
        std::vector<T*> all;
        Collect(all, inactiveToo);
        return all;
    }
    const std::vector<Component*>& GetComponents() const { return components; }
    static void Destroy(Component& component);  // at the end of the frame
    static void DestroyNow(Component& component);

    // Calls `visit` for every component of the object and of all objects below it, inactive ones too.
    template <class F>
    void ForEachBelow(F&& visit) const {
        for (Component* component : std::vector(components)) visit(*component);
        for (Node* child : std::vector(children)) child->ForEachBelow(visit);
    }

    // The pose relative to the parent.
    const glm::vec3& GetLocalPosition() const { return position; }
    const glm::quat& GetLocalRotation() const { return rotation; }
    const glm::vec3& GetLocalScale() const { return scale; }
    void SetLocalPosition(const glm::vec3& value);
    void SetLocalRotation(const glm::quat& value);
    void SetLocalScale(const glm::vec3& value);
    // Degrees around each axis, applied in the order z, x, y.
    glm::vec3 GetLocalAngles() const;
    void SetLocalAngles(const glm::vec3& degrees);

    // The pose in the world.
    glm::vec3 GetPosition() const { return glm::vec3(GetMatrix()[3]); }
    void SetPosition(const glm::vec3& value);
    glm::quat GetRotation() const;
    void SetRotation(const glm::quat& value);
    glm::vec3 GetScale() const;  // negative if mirrored; only approximate if a rotated node has a stretched parent
    const glm::mat4& GetMatrix() const;  // local to world
    glm::vec3 ToWorld(const glm::vec3& local) const { return glm::vec3(GetMatrix() * glm::vec4(local, 1)); }
    glm::vec3 ToLocal(const glm::vec3& world) const;
    // Increases whenever the world pose may have changed.
    uint32_t GetPoseVersion() const {
        GetMatrix();
        return poseVersion;
    }
    // From now on, the node's components get OnPoseChanged, so the components needn't compare the results of
    // GetPoseVersion in every frame.
    void ReportPoseChanges() { reportsPose = true; }

private:
    friend class Component;
    friend class Engine;
    explicit Node(std::string name);

    template <class T>
    static T* As(Component* component) {
        if constexpr (requires { requires std::is_same_v<typename T::DescribedAs, T>; })
            return component->GetType().Is(T::type) ? static_cast<T*>(component) : nullptr;
        else
            return dynamic_cast<T*>(component);
    }
    template <class T>
    static T* Make() {
        T* component = new T();
        Component::Constructed(component);
        return component;
    }
    template <class T>
    void Collect(std::vector<T*>& all, bool inactiveToo) const {
        if (!inactiveToo && !activeInScene) return;
        for (Component* component : components)
            if (T* found = As<T>(component)) all.push_back(found);
        for (Node* child : children) child->Collect(all, inactiveToo);
    }
    static Node& Make(std::string name, Node* parent, bool active);
    Component& Adopt(Component* component);
    void UpdateActivity();
    void CreateComponents();
    void MarkMoved();
    void ParentChanged();
    void Tear();

    Node* parent = nullptr;
    std::vector<Node*> children;
    std::vector<Component*> components;
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    glm::vec3 scale{1};
    mutable glm::mat4 matrix{1};
    mutable uint32_t poseVersion = 0;
    mutable bool moved = true;
    bool reportsPose = false;
    int8_t layer = 0;
    bool active = true;
    bool activeInScene = false;
    bool kept = false;
    bool destroyed = false;
    bool dying = false;
};

template <class T>
T* Component::Get() const {
    return GetNode().Get<T>();
}
template <class T>
T* Component::GetAbove() const {
    return GetNode().GetAbove<T>();
}
template <class T>
T* Component::GetBelow(bool inactiveToo) const {
    return GetNode().GetBelow<T>(inactiveToo);
}
