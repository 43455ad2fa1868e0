// Highlights rows in lists. A window sets IndicatorOption in a row's data, and the row's cell shows the highlight.
#pragma once

#include "engine/base/Flags.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

// Returns the highlight that a row asks for. A highlight that ends with a touch is returned only once, so that it
// doesn't come back when the row is drawn again.
template <class RowData>
eVtIndicatorOption TakeIndicator(RowData* row) {
    if (!row) return eVtIndicatorOption::None;
    const eVtIndicatorOption option = row->IndicatorOption;
    if (HasFlag(option, eVtIndicatorOption::DespawnByTouch)) row->IndicatorOption = eVtIndicatorOption::None;
    return option;
}

// Highlights a widget, in the style of a tutorial if tutorialStyle is set. The option None removes the highlight.
inline void ShowIndicator(UIWidget* widget, eVtIndicatorOption option,
                          const TIndicatorOption* tutorialStyle = nullptr) {
    VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get();
    if (!indicators) return;
    if (option == eVtIndicatorOption::None)
        indicators->DeSpawnIndicator(widget);
    else if (tutorialStyle)
        indicators->SpawnIndicator(widget, option, tutorialStyle);
    else
        indicators->SpawnIndicator(widget, option);
}
