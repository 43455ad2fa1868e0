// Finds and changes objects in the tree of the scene. What is missing is passed over, and searches answer null for what
// isn't there. Searches for components see active objects only.
#pragma once

#include "core/VtUtilList.h"
#include "engine/base/Containers.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Node.h"

namespace VtUtil {

// ---- Objects by name

// The first child of that name, or one whose name holds it. Recursive: what lies below a child comes before its next
// sibling.
Node* FindChild(const Node* node, std::string_view name, bool matchPart = false, bool recursive = false);
// The first child of that very name, or a new one at its parent's place. Switched on or off.
Node& FindChildOrMake(Node& parent, std::string_view name, bool active);
// Destroys the first child of that name. False when there is none.
bool RemoveChild(const Node* node, std::string_view name);
// The first object below whose name holds the text, without those of effects.
Node* FindSimilarChild(const Node* node, std::string_view name);
// Adds all objects below of that very name.
void FindChilds(const Node* node, std::string_view name, std::vector<Node*>& list);
// The first of "Slot0", "Slot1", ... that no child has.
std::string FindUnUsedChildNumberName(const Node* node, std::string_view startName);
// "Window/Panel/Title".
std::string GetFullName(const Node* object);

// ---- Changes

void InitLocal(Node* node);  // to its parent's place, unturned, in full size
// Moves an object below another parent. Hooks that run meanwhile see that it is only moved: they need not let go of
// what they use and take it again.
void SetParentTransform(Node* object, Node* newParent);
inline bool IsParentChangeMode = false;
void SetActiveChilds(const Node* node, bool active);
void SetLayerRecursively(Node* object, int layer);
void SetTagRecursively(Node* object, const std::string& tag);

// ---- Measures

float GetDistanceBetweenGO_X(const Node* a, const Node* b);
// Seconds until the last effect on an object and below it has had its round, inactive ones too.
float GetParticlesMaxDuration(const Node* object);

// ---- Components

template <class T>
void FindChilds(const Node* node, std::string_view name, std::vector<T*>& list) {
    if (!node) return;
    for (T* found : node->GetAllBelow<T>())
        if (found->GetNode().name == name) list.push_back(found);
}
// The first on an object of a name.
template <class T>
T* FindChild(const Node* node, std::string_view name) {
    std::vector<T*> found;
    FindChilds(node, name, found);
    return found.empty() ? nullptr : found.front();
}
// The first on or below each child.
template <class T>
std::vector<T*> FindFirstChilds(const Node* node) {
    std::vector<T*> list;
    if (!node) return list;
    for (const Node* child : node->GetChildren())
        if (T* found = child->GetBelow<T>()) list.push_back(found);
    return list;
}
// Adds those below an object, also inactive ones, level by level down each branch: to a depth (0: its children), or of
// one depth only. Below 0 there is no limit.
template <class T>
void FindChildsInDepth(const Node* node, std::vector<T*>& list, int depthLimit = -1, bool isSort = false,
                       int forcedDepth = -1, int currentDepth = 0) {
    if (!node) return;
    std::vector<Node*> children = node->GetChildren();
    if (isSort)
        std::stable_sort(children.begin(), children.end(), [](Node* a, Node* b) { return SortByName(*a, *b) < 0; });
    for (Node* child : children) {
        T* found = forcedDepth >= 0 && forcedDepth != currentDepth ? nullptr : child->Get<T>();
        if (found) list.push_back(found);
        if (depthLimit < 0 || currentDepth < depthLimit)
            FindChildsInDepth(child, list, depthLimit, isSort, forcedDepth, currentDepth + 1);
    }
}
// On the object or the nearest one above.
template <class T>
T* FindInParents(const Node* object) {
    return object ? object->GetAbove<T>() : nullptr;
}
// The object's own alone, or else all above it, nearest first. None without an object.
template <class T>
List<T*> FindInParentsAll(const Node* object) {
    if (!object) return {};
    if (T* own = object->Get<T>()) return {own};
    List<T*> list = List<T*>::Empty();
    for (const Node* at = object->GetParent(); at; at = at->GetParent())
        if (T* found = at->Get<T>()) list.push_back(found);
    return list;
}
template <class T>
T* FindInRoot(Node* object) {
    return object ? object->GetRoot().Get<T>() : nullptr;
}
// All in the scene.
template <class T>
std::vector<T*> FindActive() {
    return Engine::FindAll<T>();
}

}  // namespace VtUtil
