// Fills a scrolling list, and scrolls to its rows. A layout may lack the list, so each function accepts null.
#pragma once

#include "ui/layout/VtUILayoutScrollView.h"

// Gives the list a row for each entry, with a RowData made from the entry and the further arguments.
template <class RowData, class Entries, class... Arguments>
void FillList(VtUILayoutScrollView* list, bool keepPosition, const Entries& entries, const Arguments&... arguments) {
    if (!list) return;
    std::vector<VtUILayout::Data> rows;
    for (const auto& entry : entries) rows.push_back(std::make_shared<RowData>(entry, arguments...));
    list->AutoSettingLayoutArray(keepPosition, int(rows.size()), &rows);
}

// Scrolls the first wanted row to the centre. False if there is none.
template <class RowData, class Predicate>
bool ScrollToFirst(VtUILayoutScrollView* list, const Predicate& isWanted, float seconds = 0) {
    if (!list) return false;
    for (const VtUILayout::Item& item : list->GetLayoutItems()) {
        if (const RowData* row = item->GetDrawData<RowData>(); !row || !isWanted(*row)) continue;
        list->FocusLayoutRect(item.get(), eVtLayoutAlign::Center, seconds);
        return true;
    }
    return false;
}

// Scrolls the first match to the start of the view. If there is only one match, scrolls it to the centre.
template <class Items>
void ScrollToMatches(VtUILayoutScrollView* list, const Items& matches, eVtLayoutAlign start = eVtLayoutAlign::Top) {
    if (list && !matches.empty())
        list->FocusLayoutRect(std::to_address(matches.front()), matches.size() == 1 ? eVtLayoutAlign::Center : start,
                              0);
}
