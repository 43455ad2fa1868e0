#include "game/dress/FitRowsToHeight.h"

#include "engine/ui/Panel.h"
#include "ui/layout/VtUILayoutScrollView.h"

// A window that has just been made has not followed its anchors yet.
static void UpdateAnchorsDownTo(Node& node) {
    if (Node* parent = node.GetParent()) UpdateAnchorsDownTo(*parent);
    if (UIRect* rect = node.Get<UIRect>()) rect->UpdateAnchors();
}

void FitRowsToHeight(VtUILayoutScrollView& list) {
    list.InitBasePrefab(false);
    const VtUILayoutBasePrefab* cell = list.GetBasePrefab(list.AutolayoutItemPrefabNum);
    const Panel* view = list.GetNode().Get<Panel>();
    if (!cell || !view) return;
    UpdateAnchorsDownTo(list.GetNode());
    const float rows = view->GetLocalRect().height / (cell->Height + cell->AdjustHeight);
    list.AutoLayoutItemCountForLine = std::max(int32_t(rows), 1);
}
