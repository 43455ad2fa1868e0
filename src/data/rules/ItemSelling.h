// Which items can be sold. The game's item window and the stand-in server both use this rule.
#pragma once

struct DBC_ItemData;

// Whether an item can be sold. For tickets and items that can be placed, the column IsSell decides; all others can be.
bool IsSellable(const DBC_ItemData& item);
