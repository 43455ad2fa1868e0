// Which items can be sold. The game's item window and the stand-in server both use this rule.
#pragma once

struct DBC_ItemData;

// Whether an item can be sold. The column IsSell decides for tickets and placeable items; all others can be sold.
bool IsSellable(const DBC_ItemData& item);
