// Which items can be sold. The game's item window and the stand-in server both use this rule.
#pragma once

struct DBC_ItemData;

// Whether an item can be sold. For tickets and placeable items, this depends on the column IsSell. All other items can
// be sold.
bool IsSellable(const DBC_ItemData& item);
