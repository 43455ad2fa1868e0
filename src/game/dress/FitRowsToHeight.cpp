/*
 * Derives a list's number of rows from the height of its view, and rebuilds a filled list when
 * that number changes.
 */
#include "game/dress/FitRowsToHeight.h"

#include "engine/ui/Panel.h"
#include "ui/layout/UpdateAnchorsDownTo.h"
#include "ui/layout/VtUILayoutScrollView.h"

static int32_t CountRows(VtUILayoutScrollView& list) {
    const VtUILayoutBasePrefab* cell = list.GetBasePrefab(list.AutolayoutItemPrefabNum);
    const Panel* view = list.GetNode().Get<Panel>();
    if (!cell || !view) return list.AutoLayoutItemCountForLine;
    // Counts whole rows: a view of 500 with cells of 110 plus 10 gives 4. The minimum of 1 keeps a
    // row in a very low view.
    return std::max(int32_t(view->GetLocalRect().height / (cell->Height + cell->AdjustHeight)), 1);
}

void FitRowsToHeight(VtUILayoutScrollView& list) {
    // The prefab and the anchors come first, because CountRows reads the cell's size and the
    // view's height.
    list.InitBasePrefab(false);
    UpdateAnchorsDownTo(list.GetNode());
    list.AutoLayoutItemCountForLine = CountRows(list);
}

void KeepRowsFitting(VtUILayoutScrollView& list) {
    if (list.GetLayoutItems().empty() || CountRows(list) == list.AutoLayoutItemCountForLine) return;
    const Type* kind = list.GetBasePrefab(list.AutolayoutItemPrefabNum)->PrefabType;
    // Gathers the data before the list is set up again, and skips items of other prefab types.
    std::vector<VtUILayout::Data> cells;
    for (const VtUILayout::Item& item : list.GetLayoutItems())
        if (item->GetBasePrefabType() == kind) cells.push_back(item->mDrawData());
    FitRowsToHeight(list);
    list.AutoSettingLayoutArray(true, int(cells.size()), &cells);
}
