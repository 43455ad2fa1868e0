// Small things that windows, lists and pools do with objects and widgets. What is missing is passed over.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Node.h"

class Label;

namespace VtUtil {

// The first child of that very name, or a new one at its parent's place. Switched on or off.
Node& FindChildOrMake(Node& parent, std::string_view name, bool active);
// Switches the object of a component.
void SetActive(const Component* component, bool active);
void SetActive(Node* object, bool active);

// Has the object's rectangle find its place and be drawn anew, with all below it if wanted; or, where it has none, the
// nearest ones below it. False when there is none at all.
bool InvalidateUI(Node& node, bool includeChildren);

void SetLabelText(Label* label, const std::string& text);
// Of the first label on the object or below it.
void SetChildLabelText(const Node* object, const std::string& text);

}  // namespace VtUtil
