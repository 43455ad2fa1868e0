/*
 * Walks and edits the scene tree, mostly by recursion over the children. FindChild is the base of
 * the functions that create, remove or number direct children. The searches begin below the given
 * node and never return that node itself. Changing a parent also sets a shared flag for the
 * duration of the move.
 */
#include "core/scene/VtUtilTree.h"

#include "engine/gfx/ParticleSystem.h"

namespace VtUtil {

Node* FindChild(const Node* node, std::string_view name, bool matchPart, bool recursive) {
    if (!node) return nullptr;
    for (Node* child : node->GetChildren()) {
        if (matchPart ? child->name.find(name) != std::string::npos : child->name == name) return child;
        // Descends before looking at the next sibling, so a deep match under the first child wins
        // over a direct second child.
        if (Node* found = recursive ? FindChild(child, name, matchPart, true) : nullptr) return found;
    }
    return nullptr;
}

Node& FindChildOrMake(Node& parent, std::string_view name, bool active) {
    if (Node* child = FindChild(&parent, name)) {
        child->SetActive(active);
        return *child;
    }
    // A new node gets its active state on creation, so an inactive one is not active even briefly.
    return active ? Node::Create(std::string(name), &parent) : Node::CreateInactive(std::string(name), &parent);
}

bool RemoveChild(const Node* node, std::string_view name) {
    Node* child = FindChild(node, name);
    if (child) child->Destroy();
    return child != nullptr;
}

Node* FindSimilarChild(const Node* node, std::string_view name) {
    if (!node) return nullptr;
    for (Node* child : node->GetChildren()) {
        // An effect node is passed over as a result, but the nodes below it are still searched.
        const bool isEffect = child->name.find("EffNode") != std::string::npos;
        if (!isEffect && child->name.find(name) != std::string::npos) return child;
        if (Node* found = FindSimilarChild(child, name)) return found;
    }
    return nullptr;
}

void FindChilds(const Node* node, std::string_view name, std::vector<Node*>& list) {
    if (!node) return;
    for (Node* child : node->GetChildren()) {
        if (child->name == name) list.push_back(child);
        // Continues below a match too, so a node comes before its own descendants in the list.
        FindChilds(child, name, list);
    }
}

std::string FindUnUsedChildNumberName(const Node* node, std::string_view startName) {
    // Gaps are filled first: with "Slot0" and "Slot2" present, the result is "Slot1". Only direct
    // children count.
    for (int number = 0;; ++number) {
        std::string name = std::string(startName) + std::to_string(number);
        if (!FindChild(node, name)) return name;
    }
}

std::string GetFullName(const Node* object) {
    if (!object) return {};
    return object->GetParent() ? GetFullName(object->GetParent()) + "/" + object->name : object->name;
}

void InitLocal(Node* node) {
    if (!node) return;
    node->SetLocalPosition(glm::vec3(0));
    // The quaternion's first argument is w, so this is the identity rotation.
    node->SetLocalRotation(glm::quat(1, 0, 0, 0));
    node->SetLocalScale(glm::vec3(1));
}

void SetParentTransform(Node* object, Node* newParent) {
    if (!object || !newParent || object->GetParent() == newParent) return;
    // The destructor puts back the earlier value instead of false, so a move started during
    // another move doesn't end the outer one's mode.
    struct Moving {
        bool before = std::exchange(IsParentChangeMode, true);
        ~Moving() { IsParentChangeMode = before; }
    } moving;
    object->SetParent(newParent);
}

void SetActiveChilds(const Node* node, bool active) {
    if (!node) return;
    // Iterates over a copy, so the loop stays valid if switching a child changes the child list.
    // The references are checked again before use.
    for (const Ref<Node>& child : std::vector<Ref<Node>>(node->GetChildren().begin(), node->GetChildren().end()))
        if (child) child->SetActive(active);
}

void SetLayerRecursively(Node* object, int layer) {
    if (object) object->SetLayer(layer, true);
}

void SetTagRecursively(Node* object, const std::string& tag) {
    if (!object) return;
    object->tag = tag;
    for (Node* child : object->GetChildren()) SetTagRecursively(child, tag);
}

float GetDistanceBetweenGO_X(const Node* a, const Node* b) {
    // A missing node gives 0, the same as two nodes with equal x.
    return a && b ? std::abs(a->GetPosition().x - b->GetPosition().x) : 0;
}

float GetParticlesMaxDuration(const Node* object) {
    float longest = 0;
    // The start delay counts: an effect of 2 seconds delayed by 0.5 gives 2.5 and outlasts one of
    // 2.2 without delay.
    if (object)
        for (const ParticleSystem* effect : object->GetAllBelow<ParticleSystem>(true))
            longest = std::max(longest, effect->duration + effect->startDelay);
    return longest;
}

}  // namespace VtUtil
