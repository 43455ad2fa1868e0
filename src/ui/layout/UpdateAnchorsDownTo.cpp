/*
 * Recurses to the root first, so ancestors' rects are updated before the node's.
 */
#include "ui/layout/UpdateAnchorsDownTo.h"

#include "engine/scene/Node.h"
#include "engine/ui/UIRect.h"

void UpdateAnchorsDownTo(Node& node) {
    if (Node* parent = node.GetParent()) UpdateAnchorsDownTo(*parent);
    if (UIRect* rect = node.Get<UIRect>()) rect->UpdateAnchors();
}
