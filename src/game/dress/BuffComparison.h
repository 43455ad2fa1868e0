// Compares the player's buffs before and after a change of clothes or perfumes.
#pragma once

#include <span>

#include "data/rules/VtUtilBuff.h"
#include "engine/scene/Object.h"

class CDChar;
class VtUIListView;
class VtUIListViewItem;

using BuffValues = std::vector<BuffValueInfo>;

// The buffs of a character's clothes.
BuffValues GetWornBuffs(const CDChar& look);
// The buffs of the clothes, the perfumes and the pet. `newPerfume`, if given, replaces the one in `replacedSlot`.
BuffValues GetPlayerBuffs(const CDChar& look, Row<DBC_ItemData> newPerfume = nullptr, int32_t replacedSlot = -1);
// Lists every buff that is in `before` or `after`, with the new value, the difference and the kind of change.
BuffValues CompareBuffs(const BuffValues& before, const BuffValues& after);

// Shows buffs in a list view of VtUIListViewItemBuff rows, the largest gain first.
class BuffRows {
public:
    void Show(VtUIListView* view, BuffValues buffs);
    // Writes a buff into a row of the list view. The window calls this function from OnListViewItemChanged.
    void Fill(VtUIListViewItem* row) const;

private:
    BuffValues shown;
};
