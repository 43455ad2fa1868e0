#include "ui/widgets/VtUtilUI.h"

#include "engine/ui/Label.h"

namespace VtUtil {

Node& FindChildOrMake(Node& parent, std::string_view name, bool active) {
    for (Node* child : parent.GetChildren()) {
        if (child->name != name) continue;
        child->SetActive(active);
        return *child;
    }
    return active ? Node::Create(std::string(name), &parent) : Node::CreateInactive(std::string(name), &parent);
}

void SetActive(const Component* component, bool active) {
    if (component) component->GetNode().SetActive(active);
}

void SetActive(Node* object, bool active) {
    if (object) object->SetActive(active);
}

// Walks the tree itself: lists do this for every cell that they fill, and make nothing new for it.
static bool InvalidateBelow(Node& node, bool nearestOnly) {
    bool found = false;
    for (Node* child : node.GetChildren()) {
        UIRect* rect = child->Get<UIRect>();
        if (rect) rect->Invalidate(false);
        if (!rect || !nearestOnly) found |= InvalidateBelow(*child, nearestOnly);
        found |= rect != nullptr;
    }
    return found;
}

bool InvalidateUI(Node& node, bool includeChildren) {
    UIRect* rect = node.Get<UIRect>();
    if (!rect) return InvalidateBelow(node, true);
    rect->Invalidate(false);
    if (includeChildren) InvalidateBelow(node, false);
    return true;
}

void SetLabelText(Label* label, const std::string& text) {
    if (label) label->SetText(text);
}

void SetChildLabelText(const Node* object, const std::string& text) {
    if (object) SetLabelText(object->GetBelow<Label>(), text);
}

}  // namespace VtUtil
