/*
 * Keeps the tree of nodes, with their activity, their components and their poses. A change of
 * `active` or `parent` goes through UpdateActivity, which marks the nodes below, creates new
 * components and then lets each component start or stop. A change of the local pose only calls
 * MarkMoved, and GetMatrix computes the matrix when it is next read. Destroy leaves the work to
 * the end of the frame, while DestroyNow takes the node out of the tree at once; in both cases the
 * engine frees the memory later. Nodes without a parent are in the engine's list of roots.
 */
#include "engine/scene/Node.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/scene/Angles.h"
#include "engine/scene/Engine.h"

DESCRIBE(Node, Object, FIELD(name), FIELD(tag))

namespace {
// The list itself isn't const, so it may be changed through the cast.
std::vector<Node*>& Roots() { return const_cast<std::vector<Node*>&>(Engine::GetRoots()); }
glm::vec3 Inverse(const glm::vec3& scale) {
    // Gives 0 instead of infinity for an axis without extent: a scale of (2, 0, 4) becomes (0.5,
    // 0, 0.25).
    auto part = [](float s) { return std::abs(s) < 1e-12f ? 0.0f : 1 / s; };
    return {part(scale.x), part(scale.y), part(scale.z)};
}

// Calls `visit` for every component of an object and of all objects below it. `visit` may change the tree, so each
// object's lists of components and children are copied first. All copies go to one vector, which saves allocations.
template <class F>
void ForEachComponent(const Node& node, const F& visit) {
    // Works as a stack. A node with two components and one child gets the entries 0 to 2, and the
    // call for the child starts at 3 and cuts the vector back to 3 when it is done. Entries are
    // read by index, because nested calls may move the memory.
    static auto& noted = *new std::vector<Object*>;
    const size_t first = noted.size();
    noted.insert(noted.end(), node.GetComponents().begin(), node.GetComponents().end());
    const size_t middle = noted.size();
    noted.insert(noted.end(), node.GetChildren().begin(), node.GetChildren().end());
    const size_t last = noted.size();
    for (size_t i = first; i < middle; ++i) visit(static_cast<Component&>(*noted[i]));
    for (size_t i = middle; i < last; ++i) ForEachComponent(static_cast<Node&>(*noted[i]), visit);
    noted.resize(first);
}
}  // namespace

Node::Node(std::string name) : name(std::move(name)) {}
Node::~Node() = default;

Node& Node::Make(std::string name, Node* parent, bool active) {
    Node* node = new Node(std::move(name));
    node->active = active;
    node->parent = parent;
    (parent ? parent->children : Roots()).push_back(node);
    // Copied only here: a later SetParent leaves the layer as it is.
    if (parent) node->layer = parent->layer;
    node->UpdateActivity();
    return *node;
}

Node& Node::Create(std::string name, Node* parent) { return Make(std::move(name), parent, true); }
Node& Node::CreateInactive(std::string name, Node* parent) { return Make(std::move(name), parent, false); }

void Node::Destroy() {
    if (destroyed || dying) return;
    dying = true;
    Engine::Condemn(*this);
}

void Node::DestroyNow() {
    if (destroyed) return;
    // Disables everything below first, so that OnDisabled of the whole branch comes before the
    // first OnDestroyed.
    if (active) SetActive(false);
    Tear();
    std::vector<Node*>& siblings = parent ? parent->children : Roots();
    std::erase(siblings, this);
    parent = nullptr;
}

// Destroys the object and all below it, children first. Their memory is freed at the end of the frame, because one of
// their functions may still be running.
void Node::Tear() {
    if (destroyed) return;
    destroyed = true;
    while (!children.empty()) {
        Node* child = children.back();
        child->Tear();
        // Erases by value, because a hook may have added another child behind this one. The loop
        // then tears that child down too.
        std::erase(children, child);
        child->parent = nullptr;
    }
    // Empties the list before the hooks run, so that they can't change it during the loop.
    for (Component* component : std::exchange(components, {})) component->Tear();
    Retire();
    Engine::Bury(*this);
}

void Node::KeepAcrossScenes() {
    if (parent) SetParent(nullptr);
    kept = true;
}

bool Node::IsKeptAcrossScenes() const {
    const Node* root = this;
    while (root->parent) root = root->parent;
    return root->kept;
}

Node& Node::GetRoot() {
    Node* root = this;
    while (root->parent) root = root->parent;
    return *root;
}

void Node::SetParent(Node* newParent, bool keepWorldPose) {
    // Ignores a parent that is this node or lies below it, because the tree would become a ring
    // and walks up to the root would never end.
    if (newParent == parent || destroyed || (newParent && (newParent->destroyed || newParent->IsBelow(*this)))) return;
    // Must be read while the old parent is still set.
    glm::vec3 worldPosition = GetPosition(), worldScale = GetScale();
    glm::quat worldRotation = GetRotation();
    std::erase(parent ? parent->children : Roots(), this);
    parent = newParent;
    (parent ? parent->children : Roots()).push_back(this);
    if (keepWorldPose) {
        glm::vec3 above = parent ? parent->GetScale() : glm::vec3(1);
        // A node with a world scale of 2 gets a local scale of 0.5 below a parent with a scale of
        // 4.
        scale = worldScale * Inverse(above);
        rotation = parent ? glm::inverse(parent->GetRotation()) * worldRotation : worldRotation;
        position = parent ? parent->ToLocal(worldPosition) : worldPosition;
    }
    // Needed even if the local pose stays the same, because the matrix also depends on the parent.
    MarkMoved();
    UpdateActivity();
    ParentChanged();
}

void Node::ParentChanged() {
    ForEachComponent(*this, [](Component& component) {
        if (component.created && !component.torn)
            Engine::Guard("OnParentChanged", [&] { component.OnParentChanged(); });
    });
}

int Node::GetIndex() const {
    const std::vector<Node*>& siblings = parent ? parent->children : Engine::GetRoots();
    return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Node::SetIndex(int index) {
    std::vector<Node*>& siblings = parent ? parent->children : Roots();
    std::erase(siblings, this);
    // The index counts the siblings without this node: in A, B, C, SetIndex(1) on A gives B, A, C.
    // An index out of range means the first or last place.
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

// A node also counts as below itself, which SetParent relies on.
bool Node::IsBelow(const Node& other) const {
    for (const Node* at = this; at; at = at->parent)
        if (at == &other) return true;
    return false;
}

Node* Node::Find(std::string_view path) const {
    size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    for (Node* child : children) {
        if (child->name != first) continue;
        if (slash == std::string_view::npos) return child;
        // Siblings may share a name. If the first "A" has no "B", the search for "A/B" goes on
        // with the next "A".
        if (Node* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

// Searches depth first: a match deep below the first child wins over a match that is the second
// child itself.
Node* Node::FindDeep(std::string_view wanted) const {
    for (Node* child : children) {
        if (child->name == wanted) return child;
        if (Node* found = child->FindDeep(wanted)) return found;
    }
    return nullptr;
}

void Node::SetActive(bool on) {
    if (active == on || destroyed) return;
    active = on;
    UpdateActivity();
}

// Updates this object and all objects below it after a change of `active` or `parent`. Calls OnCreated of all new
// components before the first OnEnabled, so that components can use each other in OnEnabled.
void Node::UpdateActivity() {
    const bool isActive = active && (!parent || parent->activeInScene) && !destroyed;
    if (isActive == activeInScene) return;
    auto mark = [](auto& self, Node& node, bool on) -> void {
        // A child that is inactive itself stays off below an active parent. The walk ends at nodes
        // whose state doesn't change.
        on = on && node.active;
        if (node.activeInScene == on) return;
        node.activeInScene = on;
        for (Node* child : node.children) self(self, *child, on);
    };
    mark(mark, *this, isActive);
    // No hook has run up to here, so the first OnCreated already sees the new state of the whole
    // branch.
    if (isActive) CreateComponents();
    ForEachComponent(*this, [](Component& component) { component.UpdateRunning(); });
}

void Node::CreateComponents() {
    if (!activeInScene) return;
    // Uses an index, because OnCreated may add components. Adopt creates those at once, and the
    // loop then passes over them.
    for (size_t i = 0; i < components.size(); ++i) {
        Component* component = components[i];
        if (component->created || component->torn) continue;
        component->created = true;
        Engine::Guard("OnCreated", [component] { component->OnCreated(); });
    }
    for (size_t i = 0; i < children.size(); ++i) children[i]->CreateComponents();
}

void Node::SetLayer(int number, bool allBelow) {
    layer = int8_t(number);
    if (allBelow)
        for (Node* child : children) child->SetLayer(number, true);
}

// Returns null if the type isn't a component or can't be constructed, as with Component itself.
Component* Node::Add(const Type& componentType) {
    if (!componentType.Is(Component::type) || !componentType.construct) return nullptr;
    // Allocates the memory as `new` would, because `delete` frees it later.
    void* memory = componentType.align > __STDCPP_DEFAULT_NEW_ALIGNMENT__
                       ? ::operator new(componentType.size, std::align_val_t(componentType.align))
                       : ::operator new(componentType.size);
    componentType.construct(memory);
    void* object = memory;
    // Goes up the base classes one by one, because with several bases the Component part may lie
    // at another address than the object.
    for (const Type* at = &componentType; at != &Component::type; at = at->base) object = at->toBase(object);
    return &Adopt(static_cast<Component*>(object));
}

// Sets the node and lists the component before OnCreated, so that the hook can use both. On an
// inactive node, OnCreated waits until CreateComponents runs.
Component& Node::Adopt(Component* component) {
    component->node = this;
    components.push_back(component);
    if (activeInScene) {
        component->created = true;
        Engine::Guard("OnCreated", [component] { component->OnCreated(); });
        component->UpdateRunning();
    }
    return *component;
}

void Node::Destroy(Component& component) { Engine::Condemn(component); }

void Node::DestroyNow(Component& component) {
    if (component.torn) return;
    std::erase(component.GetNode().components, &component);
    component.Tear();
}

void Node::MarkMoved() {
    if (moved) return;  // all nodes below are marked already
    moved = true;
    if (reportsPose)
        for (Component* component : components) component->OnPoseChanged();
    for (Node* child : children) child->MarkMoved();
}

// Also brings all ancestors up to date. This keeps the rule that lets MarkMoved stop early: below
// a marked node, no node is up to date.
const glm::mat4& Node::GetMatrix() const {
    if (!moved) return matrix;
    glm::mat3 turn = glm::mat3_cast(rotation);
    // Each column is a turned axis times its scale, so a point is first scaled, then turned, then
    // moved.
    glm::mat4 local(glm::vec4(turn[0] * scale.x, 0), glm::vec4(turn[1] * scale.y, 0), glm::vec4(turn[2] * scale.z, 0),
                    glm::vec4(position, 1));
    matrix = parent ? parent->GetMatrix() * local : local;
    moved = false;
    ++poseVersion;
    return matrix;
}

void Node::SetLocalPosition(const glm::vec3& value) {
    if (position == value) return;
    position = value;
    MarkMoved();
}

void Node::SetLocalRotation(const glm::quat& value) {
    if (rotation == value) return;
    // The conversion to a matrix expects a length of 1, and rounding in repeated products would
    // slowly change it.
    rotation = glm::normalize(value);
    MarkMoved();
}

void Node::SetLocalScale(const glm::vec3& value) {
    if (scale == value) return;
    scale = value;
    MarkMoved();
}

glm::vec3 Angles::Of(const glm::quat& turn) {
    // Splits the rotation into angles for the axis order that ToTurn uses.
    glm::mat3 m = glm::mat3_cast(turn);
    // Rounding can push the value slightly beyond 1, for which asin gives no number. As asin only
    // covers -90 to 90 degrees, an x of 120 comes back as 60, with y and z turned by 180.
    float x = std::asin(std::clamp(-m[2][1], -1.0f, 1.0f));
    // When x is close to 90 or -90 degrees, y and z turn about the same axis and can't be told
    // apart. The whole turn then goes to y, and z is 0.
    glm::vec3 angles = std::abs(m[2][1]) < 0.99999f
                           ? glm::vec3(x, std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1]))
                           : glm::vec3(x, std::atan2(-m[0][2], m[0][0]), 0);
    angles = glm::degrees(angles);
    // Brings the angles into the range from 0 to 360: -30 becomes 330.
    for (int i = 0; i < 3; ++i)
        if (angles[i] < 0) angles[i] += 360;
    return angles;
}

glm::quat Angles::ToTurn(const glm::vec3& degrees) {
    glm::vec3 angle = glm::radians(degrees);
    // The rightmost factor acts first, so the order is z, x, y. Angles::Of must match this order.
    return glm::angleAxis(angle.y, glm::vec3(0, 1, 0)) * glm::angleAxis(angle.x, glm::vec3(1, 0, 0)) *
           glm::angleAxis(angle.z, glm::vec3(0, 0, 1));
}

glm::vec3 Node::GetLocalAngles() const { return Angles::Of(rotation); }
void Node::SetLocalAngles(const glm::vec3& degrees) { SetLocalRotation(Angles::ToTurn(degrees)); }

void Node::SetPosition(const glm::vec3& value) { SetLocalPosition(parent ? parent->ToLocal(value) : value); }

glm::quat Node::GetRotation() const { return parent ? parent->GetRotation() * rotation : rotation; }
void Node::SetRotation(const glm::quat& value) {
    SetLocalRotation(parent ? glm::inverse(parent->GetRotation()) * value : value);
}
glm::vec3 Node::GetScale() const { return parent ? parent->GetScale() * scale : scale; }

// Goes from the root down and undoes each node's move, turn and scale in turn. For an unturned
// root at (1, 0, 0) with a scale of 2, the world point (5, 0, 0) becomes (2, 0, 0).
glm::vec3 Node::ToLocal(const glm::vec3& world) const {
    // This also works for flat objects, because Inverse returns 0 for an axis with a scale of 0.
    glm::vec3 point = parent ? parent->ToLocal(world) : world;
    return glm::inverse(rotation) * (point - position) * Inverse(scale);
}
