// Helpers that search and change the scene tree. Null arguments are ignored, and searches return null if nothing is
// found. Searches for components below a node skip inactive nodes. FindChildsInDepth doesn't skip them, and neither do
// the searches above a node.
#pragma once

#include "core/collections/VtUtilList.h"
#include "engine/base/Containers.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Node.h"

namespace VtUtil {

// The first child with that name. With matchPart, a part of the name is enough. The recursive search is depth first.
Node* FindChild(const Node* node, std::string_view name, bool matchPart = false, bool recursive = false);
// Finds the child with exactly this name, or creates it at the parent's origin. Sets the child's active flag.
Node& FindChildOrMake(Node& parent, std::string_view name, bool active);
// Destroys the first child of that name. False when there is none.
bool RemoveChild(const Node* node, std::string_view name);
// The first descendant that isn't an effect and whose name contains the text.
Node* FindSimilarChild(const Node* node, std::string_view name);
// Appends all descendants with exactly that name.
void FindChilds(const Node* node, std::string_view name, std::vector<Node*>& list);
// Appends the lowest free number to startName. For example, returns "Slot2" if there are children called "Slot0" and
// "Slot1".
std::string FindUnUsedChildNumberName(const Node* node, std::string_view startName);
// The node's path from the root, such as "Window/Panel/Title".
std::string GetFullName(const Node* object);

void InitLocal(Node* node);  // resets the local position, rotation and scale
// Reparents a node. IsParentChangeMode is true meanwhile, so that the node's components keep their resources.
void SetParentTransform(Node* object, Node* newParent);
inline bool IsParentChangeMode = false;
void SetActiveChilds(const Node* node, bool active);
void SetLayerRecursively(Node* object, int layer);
void SetTagRecursively(Node* object, const std::string& tag);

float GetDistanceBetweenGO_X(const Node* a, const Node* b);
// How many seconds the longest effect in the subtree takes. Inactive effects count, too.
float GetParticlesMaxDuration(const Node* object);

template <class T>
void FindChilds(const Node* node, std::string_view name, std::vector<T*>& list) {
    if (!node) return;
    for (T* found : node->GetAllBelow<T>())
        if (found->GetNode().name == name) list.push_back(found);
}
// Searches a node and everything below it. Returns the first component of class T whose node has this name, or null.
template <class T>
T* FindChild(const Node* node, std::string_view name) {
    std::vector<T*> found;
    FindChilds(node, name, found);
    return found.empty() ? nullptr : found.front();
}
// The first component on or below each child.
template <class T>
std::vector<T*> FindFirstChilds(const Node* node) {
    std::vector<T*> list;
    if (!node) return list;
    for (const Node* child : node->GetChildren())
        if (T* found = child->GetBelow<T>()) list.push_back(found);
    return list;
}
// Appends the components below a node to `list`. The node's children are at depth 0. If forcedDepth isn't negative,
// searches only that depth.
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
// The component on the object itself or, if it has none, on the nearest node above.
template <class T>
T* FindInParents(const Node* object) {
    return object ? object->GetAbove<T>() : nullptr;
}
// Returns only the node's own component if it has one. Otherwise returns the components of all nodes above, nearest
// first.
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
// All active components of a class in the scene.
template <class T>
std::vector<T*> FindActive() {
    return Engine::FindAll<T>();
}

}  // namespace VtUtil
